using Runemarch.Engine;

namespace Runemarch.Client.Framework;

/// <summary>
/// The key under which battle numbers stand in memory. It changes when a battle starts, before anything of that battle
/// exists: a value that was masked before is worth nothing afterwards.
/// </summary>
public static class ProtectUtils
{
    private const byte LowByteMark = 0x20;
    private const byte HighByteMark = 0x40;

    internal static int Key => _sharedKey4;

    private static ref int _sharedKey4 => ref World.Current.NumberKey;

    public static void SetEncryptKey()
    {
        var chance = World.Current.Chance;
        if (_sharedKey4 == World.FirstNumberKey)
            chance.Seed(Time.Ticks);

        int first = chance.NextByte() | LowByteMark;
        int second = chance.NextByte();
        int third = chance.NextByte();
        int fourth = chance.NextByte() | HighByteMark;
        _sharedKey4 = first | second << 8 | third << 16 | fourth << 24;
    }
}
