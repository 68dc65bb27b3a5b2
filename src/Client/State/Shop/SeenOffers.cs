using System.Runtime.InteropServices;
using Runemarch.Client.Framework;

namespace Runemarch.Client.State;

/// <summary>The announced offers of one page of the shop that the player has seen, kept in the preferences.</summary>
internal sealed class SeenOffers(int page)
{
    private readonly HashSet<int> ids = Decode(ClientPrefs.GetNewProductsViewedInfo(page));

    public int CountNew(IEnumerable<int> announced) => announced.Count(id => !ids.Contains(id));

    public void See(IEnumerable<int> announced) => ids.UnionWith(announced);

    public void Forget(IEnumerable<int> offers) => ids.ExceptWith(offers);

    public void Save(int underPage)
    {
        var bytes = MemoryMarshal.AsBytes<int>([.. ids.Order()]).ToArray();
        ClientPrefs.SetNewProductsViewedInfo(underPage, bytes, bytes.Length);
    }

    private static HashSet<int> Decode(byte[]? stored) =>
        stored is not null && stored.Length % sizeof(int) == 0 ? [.. MemoryMarshal.Cast<byte, int>(stored)] : [];
}
