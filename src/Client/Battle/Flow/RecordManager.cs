using Runemarch.Client.Battle.Board;

namespace Runemarch.Client.Battle.Flow;

/// <summary>The log of a battle: who did what to whom. An action writes into its record until the log is next arranged
/// for the screen, when nothing runs any more.</summary>
public sealed class RecordManager
{
    /// <summary>Arranged records that are kept.</summary>
    public const int MaxRecord = 9;

    private readonly List<BattleRecord> _recordList = [];
    private int _curRecordNum;

    /// <summary>The newest record that has been arranged.</summary>
    public int arrangedID { get; private set; }

    /// <summary>A record for what the unit does now; none for a unit that hides its doings.</summary>
    public BattleRecord? GetNewRecord(CharObject actor)
    {
        if (actor.IsStatusHideInfo())
            return null;
        var record = new BattleRecord(++_curRecordNum, actor);
        _recordList.Add(record);
        return record;
    }

    public BattleRecord? GetRecord(int id)
    {
        // Numbers start at 1 and grow along the list.
        for (var i = _recordList.Count - 1; i >= 0 && _recordList[i].id >= id; i--)
        {
            if (_recordList[i].id == id)
                return _recordList[i];
        }
        return null;
    }

    /// <summary>Closes the open records and keeps the newest ones that have something to show.</summary>
    public void ArrangeRecord()
    {
        if (_curRecordNum == arrangedID)
            return;
        for (var i = _recordList.Count - 1; i >= 0 && _recordList[i].id > arrangedID; i--)
        {
            _recordList[i].ArrangeEvent();
            if (_recordList[i].aEvents.Count == 0)
                _recordList.RemoveAt(i);
        }
        if (_recordList.Count > MaxRecord)
            _recordList.RemoveRange(0, _recordList.Count - MaxRecord);
        arrangedID = _curRecordNum;
        BattlePanels.MarkDirty();
    }

    /// <summary>Lines for the screen, newest record first: whole records until there are more than enough.</summary>
    public List<ArrangeHEvent> GetRecordList()
    {
        var lines = new List<ArrangeHEvent>();
        for (var i = _recordList.Count - 1; i >= 0 && lines.Count <= MaxRecord; i--)
        {
            if (_recordList[i].id <= arrangedID)
                lines.AddRange(_recordList[i].aEvents);
        }
        return lines;
    }

    public void ClearRecord()
    {
        _curRecordNum = 0;
        _recordList.Clear();
        arrangedID = 0;
        BattlePanels.MarkDirty();
    }
}
