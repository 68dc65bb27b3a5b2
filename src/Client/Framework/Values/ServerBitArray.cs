/*
 * Stores flags in a list of 32-bit words, where flag n is bit n % 32 of word n / 32. SetBit and
 * SetData write through SetRawDataValue, which lengthens the list as needed and marks the
 * remembered emptiness as stale. Words past the end read as 0, which lets CompareTo and XOR
 * combine sets of different lengths. GetData and SetData carry the words as little-endian bytes.
 */
using System.Buffers.Binary;
using System.Numerics;

namespace Runemarch.Client.Framework;

/// <summary>A growing set of flags in 32-bit words, as the server sends it. Bits behind the last word are clear.</summary>
public sealed class ServerBitArray
{
    private const int WordBits = 32;

    /// <summary>
    /// Change the words through the methods below: a direct write doesn't set _needCheckEmpty, and
    /// isEmpty may then repeat its last answer.
    /// </summary>
    public readonly List<uint> DwordRawData = [];

    private bool _needCheckEmpty = true;
    private bool _isEmpty;

    public int GetRawDataNum() => DwordRawData.Count;

    /// <summary>Makes room; no bit changes.</summary>
    public void SetRawDataNum(int num) => DwordRawData.EnsureCapacity(Math.Max(0, num));

    /// <summary>
    /// As uint a negative index becomes a huge one, so one comparison covers both ends.
    /// </summary>
    public uint GetRawDataValue(int index) => (uint)index < (uint)DwordRawData.Count ? DwordRawData[index] : 0;

    public void SetRawDataValue(int index, uint value)
    {
        if (index < 0)
            return;
        // Index 3 on an empty list adds four zero words, and the last of them then takes the
        // value.
        while (DwordRawData.Count <= index)
            DwordRawData.Add(0);
        DwordRawData[index] = value;
        _needCheckEmpty = true;
    }

    /// <summary>
    /// Bit 37 is bit 5 of word 1. Without the sign test, -1 would read bit 31 of word 0, as -1 / 32
    /// is 0.
    /// </summary>
    public bool GetBit(int n) => n >= 0 && (GetRawDataValue(n / WordBits) >> (n % WordBits) & 1) != 0;

    public void SetBit(int n, bool bitValue)
    {
        if (n < 0)
            return;
        var word = GetRawDataValue(n / WordBits);
        var mask = 1u << (n % WordBits);
        // Clearing a bit past the end lengthens the list as well, with zero words.
        SetRawDataValue(n / WordBits, bitValue ? word | mask : word & ~mask);
    }

    public int GetBitCount()
    {
        var count = 0;
        foreach (var word in DwordRawData)
            count += BitOperations.PopCount(word);
        return count;
    }

    /// <summary>The lowest set bit, or -1.</summary>
    public int GetFirstBitIndex()
    {
        for (var i = 0; i < DwordRawData.Count; i++)
        {
            // The first word that isn't 0 decides: 0x20 in word 1 gives 32 + 5 = 37.
            if (DwordRawData[i] != 0)
                return i * WordBits + BitOperations.TrailingZeroCount(DwordRawData[i]);
        }
        return -1;
    }

    public bool isEmpty()
    {
        if (_needCheckEmpty)
        {
            _needCheckEmpty = false;
            _isEmpty = GetFirstBitIndex() < 0;
        }
        return _isEmpty;
    }

    public void Clear()
    {
        DwordRawData.Clear();
        _needCheckEmpty = true;
    }

    /// <summary>The bits that are set here and not there.</summary>
    public ServerBitArray CompareTo(ServerBitArray other) => Combine(other, static (here, there) => here & ~there);

    public ServerBitArray XOR(ServerBitArray other) => Combine(other, static (here, there) => here ^ there);

    public byte[] GetData()
    {
        var data = new byte[DwordRawData.Count * sizeof(uint)];
        for (var i = 0; i < DwordRawData.Count; i++)
            BinaryPrimitives.WriteUInt32LittleEndian(data.AsSpan(i * sizeof(uint)), DwordRawData[i]);
        return data;
    }

    /// <summary>Overwrites as many words as the bytes hold; words behind them stay.</summary>
    public void SetData(byte[] value)
    {
        // The division drops an incomplete last word: 10 bytes overwrite two words.
        for (var i = 0; i < value.Length / sizeof(uint); i++)
            SetRawDataValue(i, BinaryPrimitives.ReadUInt32LittleEndian(value.AsSpan(i * sizeof(uint))));
    }

    public void copy(ServerBitArray other) => SetData(other.GetData());

    private ServerBitArray Combine(ServerBitArray other, Func<uint, uint, uint> combine)
    {
        var result = new ServerBitArray();
        // The longer set gives the length, and the shorter one counts as 0 behind its end. Neither
        // of the two is changed.
        var words = Math.Max(GetRawDataNum(), other.GetRawDataNum());
        result.SetRawDataNum(words);
        for (var i = 0; i < words; i++)
            result.SetRawDataValue(i, combine(GetRawDataValue(i), other.GetRawDataValue(i)));
        return result;
    }
}
