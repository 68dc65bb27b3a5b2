using System.Numerics;
using Runemarch.Engine;

namespace Runemarch.Client.Framework;

/// <summary>A place in a ranking, in pictures of digits. The first three have larger ones.</summary>
public sealed class RankNum : Component
{
    private const int LastMedal = 3;

    private static readonly Vector3 Tens = new(-35, -10, 0);
    private static readonly Vector3 Hundreds = new(-75, -10, 0);

    /// <summary>Ones, tens, hundreds.</summary>
    public Sprite[] spRank = [];

    /// <summary>Shows a rank; one that doesn't fit shows nothing.</summary>
    public void SetInfo(int rank)
    {
        if (rank < 1 || rank >= Math.Pow(10, spRank.Length))
        {
            SetSpRankActive(false);
            return;
        }

        var unit = 1;
        foreach (var digit in spRank)
        {
            digit.SpriteName = RankNumSprite(rank / unit % 10);
            digit.Object.Active = digit.Enabled = rank >= unit;
            unit *= 10;
        }
        Place(rank);
        spRank[0].MakePixelPerfect();
    }

    public string RankNumSprite(int num) => $"rank_{num}";

    public void SetSpRankActive(bool atcive)
    {
        foreach (var digit in spRank)
            digit.Object.Active = atcive;
    }

    private void Place(int rank)
    {
        if (rank <= LastMedal)
            spRank[0].SpriteName += "S";
        spRank[0].Object.LocalPosition = rank switch
        {
            <= LastMedal => new Vector3(-11, 0, 0),
            < 10 => new Vector3(-11, -10, 0),
            _ => new Vector3(6, -10, 0),
        };
        if (spRank.Length > 1)
            spRank[1].Object.LocalPosition = Tens;
        if (spRank.Length > 2)
            spRank[2].Object.LocalPosition = Hundreds;
    }
}
