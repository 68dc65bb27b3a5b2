/*
 * Holds a byte XORed with the low byte of ProtectUtils.Key and converts both ways implicitly, so
 * that callers use it like a plain byte.
 */
using System.Diagnostics.CodeAnalysis;

namespace Runemarch.Client.Framework;

/// <summary>A masked byte.</summary>
public struct PtUInt8(byte value) : IEquatable<PtUInt8>, IFormattable
{
    private byte _value = (byte)(value ^ ProtectUtils.Key);

    public static implicit operator PtUInt8(byte value) => new(value);

    public static implicit operator byte(PtUInt8 value) => value.Decrypt();

    /// <summary>
    /// Steps the plain value and masks it anew; the cast wraps 255 to 0, as the decrement wraps 0
    /// to 255.
    /// </summary>
    public static PtUInt8 operator ++(PtUInt8 value) => new(unchecked((byte)(value.Decrypt() + 1)));

    public static PtUInt8 operator --(PtUInt8 value) => new(unchecked((byte)(value.Decrypt() - 1)));

    public readonly byte Decrypt() => (byte)(_value ^ ProtectUtils.Key);

    /// <summary>
    /// Compares without unmasking, which holds as long as both were masked under the same key.
    /// </summary>
    public readonly bool Equals(PtUInt8 other) => _value == other._value;

    /// <summary>
    /// Only a boxed byte compares as plain; a boxed int 5 is unequal to a masked 5.
    /// </summary>
    public override readonly bool Equals([NotNullWhen(true)] object? obj) => obj switch
    {
        PtUInt8 masked => Equals(masked),
        byte plain => Decrypt() == plain,
        _ => false,
    };

    public override readonly int GetHashCode() => Decrypt().GetHashCode();

    public override readonly string ToString() => Decrypt().ToString();

    public readonly string ToString(string? format, IFormatProvider? formatProvider) =>
        Decrypt().ToString(format, formatProvider);
}
