using Runemarch.Client.Framework;

namespace Runemarch.Client.Battle.Flow;

/// <summary>The battle statistics of a unit, a player or a team.</summary>
public sealed class CharRecord
{
    private readonly PtInt32[] RecordData = new PtInt32[(int)RecordType.Max];

    public CharRecord() => Array.Fill(RecordData, 0);

    public void AddRecordData(RecordType type, int value)
    {
        if (IsCounter(type))
            RecordData[(int)type] = unchecked(RecordData[(int)type] + value);
    }

    /// <summary>Keeps the larger of the counter and the value.</summary>
    public void SetMaxRecordData(RecordType type, int value)
    {
        if (IsCounter(type) && value > RecordData[(int)type])
            RecordData[(int)type] = value;
    }

    public void SetRecordData(RecordType type, int value)
    {
        if (IsCounter(type))
            RecordData[(int)type] = value;
    }

    public int GetRecordData(RecordType type) => IsCounter(type) ? RecordData[(int)type] : 0;

    private static bool IsCounter(RecordType type) => (uint)type < (uint)RecordType.Max;
}
