/*
 * Keeps a yes or no as one of two marker bytes, XORed with the low byte of ProtectUtils.Key, and
 * converts to and from bool implicitly.
 */
using System.Diagnostics.CodeAnalysis;

namespace Runemarch.Client.Framework;

/// <summary>A masked yes or no.</summary>
public struct PtBool(bool value) : IEquatable<PtBool>
{
    private const byte True = 0xB6;
    private const byte False = 0x4D;

    private byte _value = (byte)((value ? True : False) ^ ProtectUtils.Key);

    public static implicit operator PtBool(bool value) => new(value);

    public static implicit operator bool(PtBool value) => value.Decrypt();

    /// <summary>
    /// Whatever doesn't unmask to True reads as false; no error tells that a byte was masked under
    /// an earlier key.
    /// </summary>
    public readonly bool Decrypt() => (byte)(_value ^ ProtectUtils.Key) == True;

    public readonly bool Equals(PtBool other) => _value == other._value;

    public override readonly bool Equals([NotNullWhen(true)] object? obj) => obj switch
    {
        PtBool masked => Equals(masked),
        bool plain => Decrypt() == plain,
        _ => false,
    };

    /// <summary>
    /// Hashes the plain value, so that a PtBool and the bool it equals share a hash.
    /// </summary>
    public override readonly int GetHashCode() => Decrypt().GetHashCode();

    public override readonly string ToString() => Decrypt().ToString();
}
