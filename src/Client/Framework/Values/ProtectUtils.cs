using Runemarch.Engine;

namespace Runemarch.Client.Framework;

/// <summary>
/// The key under which battle numbers stand in memory. It changes when a battle starts, before anything of that battle
/// exists: a value that was masked before is worth nothing afterwards.
/// </summary>
public static class ProtectUtils
{
    private const int InitialKey = 0x5A17C3E9;
    private const byte LowByteMark = 0x20;
    private const byte HighByteMark = 0x40;

    private static readonly WorldValue<int> _sharedKey4 = new(static () => InitialKey);

    internal static int Key => _sharedKey4.Value;

    public static void SetEncryptKey()
    {
        var chance = World.Current.Chance;
        if (_sharedKey4.Value == InitialKey)
            chance.Seed(Time.Ticks);

        int first = chance.NextByte() | LowByteMark;
        int second = chance.NextByte();
        int third = chance.NextByte();
        int fourth = chance.NextByte() | HighByteMark;
        _sharedKey4.Value = first | second << 8 | third << 16 | fourth << 24;
    }
}
