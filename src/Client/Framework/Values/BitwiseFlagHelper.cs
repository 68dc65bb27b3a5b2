/*
 * Tests, sets and clears bits by mask, where a mask of several bits counts as present only when
 * all are set.
 */
namespace Runemarch.Client.Framework;

/// <summary>Flags in a plain number.</summary>
public static class BitwiseFlagHelper
{
    public static bool HasFlag(int value, int flag) => (value & flag) == flag;

    public static int SetFlag(int value, int flag) => value | flag;

    public static int UnsetFlag(int value, int flag) => value & ~flag;
}
