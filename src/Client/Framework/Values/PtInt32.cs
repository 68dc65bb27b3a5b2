/*
 * Holds an int XORed with ProtectUtils.Key and converts both ways implicitly, so that arithmetic
 * runs on plain numbers and the result is masked again when it is stored.
 */
using System.Diagnostics.CodeAnalysis;

namespace Runemarch.Client.Framework;

/// <summary>A number that never stands in memory as it is. Give it a value before you read it.</summary>
public struct PtInt32(int value) : IEquatable<PtInt32>, IFormattable
{
    /// <summary>
    /// With the key 0x40000020, 5 is stored as 0x40000025, and the same XOR gives 5 back.
    /// </summary>
    private int _value = value ^ ProtectUtils.Key;

    public static implicit operator PtInt32(int value) => new(value);

    public static implicit operator int(PtInt32 value) => value.Decrypt();

    /// <summary>
    /// Wraps at the end of the range: int.MaxValue becomes int.MinValue.
    /// </summary>
    public static PtInt32 operator ++(PtInt32 value) => new(unchecked(value.Decrypt() + 1));

    public static PtInt32 operator --(PtInt32 value) => new(unchecked(value.Decrypt() - 1));

    /// <summary>
    /// A default struct holds a raw 0 and therefore reads as the key itself.
    /// </summary>
    public readonly int Decrypt() => _value ^ ProtectUtils.Key;

    public readonly bool Equals(PtInt32 other) => _value == other._value;

    public override readonly bool Equals([NotNullWhen(true)] object? obj) => obj switch
    {
        PtInt32 masked => Equals(masked),
        int plain => Decrypt() == plain,
        _ => false,
    };

    public override readonly int GetHashCode() => Decrypt().GetHashCode();

    public override readonly string ToString() => Decrypt().ToString();

    public readonly string ToString(string? format, IFormatProvider? formatProvider) =>
        Decrypt().ToString(format, formatProvider);
}
