using System.Numerics;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Fx;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Battle;

// What has happened lately, the newest on top.
public sealed partial class PanelBattle
{
    private const float HISTORY_DIR = -1;
    private const float HISTORY_SPACING = 60;
    private const int RECORD_NUM = 6;
    private const int NoLine = -1;

    public SceneObject historySmallParent = null!;
    public HistorySmallHandler historySmallTemplate = null!;
    public HistoryHandler historyBig = null!;

    private readonly List<HistorySmallHandler> historySmallInstances = [];
    private List<ArrangeHEvent> _events = [];
    private int preHistoryID = -1;

    public void UpdateHistory()
    {
        var log = Battle.recordManager;
        if (log.arrangedID == preHistoryID)
            return;
        preHistoryID = log.arrangedID;
        var lines = log.GetRecordList();
        var newNum = CountNew(lines);
        _events = lines;
        if (newNum == 0)
            return;
        HistoryMoveUp(newNum);
        for (var i = 0; i < newNum; i++)
            HistoryAddNew(_events[i], i);
    }

    private void ForgetHistory()
    {
        foreach (var row in historySmallInstances)
            row.SetActive(false);
        historyBig.SetActive(false);
        _events = [];
        preHistoryID = -1;
    }

    private static Vector3 PlaceInStrip(int position) => new(0, HISTORY_DIR * HISTORY_SPACING * position, 0);

    /// <summary>How many lines stand above the one that was on top; -1 when the log was emptied.</summary>
    private int CountNew(List<ArrangeHEvent> lines)
    {
        if (_events.Count == 0)
            return Math.Min(lines.Count, RECORD_NUM);
        if (lines.Count == 0)
            return -1;
        var known = lines.IndexOf(_events[0], 0, Math.Min(lines.Count, RECORD_NUM));
        return known >= 0 ? known : Math.Min(lines.Count, RECORD_NUM);
    }

    private void HistoryMoveUp(int newNum)
    {
        foreach (var row in historySmallInstances)
        {
            if (!row.Object.Active)
                continue;
            Tweens.Complete(row);
            var position = newNum < 0 ? RECORD_NUM : row.serialNumber + newNum;
            if (newNum >= 0)
                row.Object.MoveLocalTo(PlaceInStrip(position), HistorySmallHandler.ANIM_DURATION).SetEase(Ease.OutCubic);
            if (position >= RECORD_NUM && row.serialNumber < RECORD_NUM)
                ShrinkOut(row);
            var hasLine = position < RECORD_NUM && position < _events.Count;
            UIEvent(row).parameter = hasLine ? position : NoLine;
            if (hasLine)
                row.SetInfo(position, _events[position]);
            else
                row.serialNumber = position;
        }
    }

    private void ShrinkOut(HistorySmallHandler row) => CoroutineWorker.AddParalleledTask(TweenForCoroutine.To(
        this, scale => row.Object.LocalScale = new Vector3(scale), 1, 0.001f, HistorySmallHandler.ANIM_DURATION, HistorySmallHandler.ANIM_DURATION, Ease.OutCubic,
        () => row.SetActive(false)));

    private void HistoryAddNew(ArrangeHEvent line, int offset)
    {
        var row = historySmallInstances.Find(row => !row.Object.Active && !Tweens.IsRunning(row)) ?? CreateRow();
        UIEvent(row).parameter = offset;
        row.SetActive(true);
        row.SetInfo(offset, line);
        row.Object.LocalPosition = PlaceInStrip(offset);
        row.Object.LocalScale = new Vector3(0.001f);
        row.Object.ScaleTo(1, HistorySmallHandler.ANIM_DURATION).SetEase(Ease.OutCubic);
    }

    private HistorySmallHandler CreateRow()
    {
        var row = historySmallTemplate.Object.Copy(historySmallParent).Get<HistorySmallHandler>()!;
        historySmallInstances.Add(row);
        var listener = UIEvent(row);
        listener.onPress = OnPressHistory;
        listener.onDragOver = OnOverHistory;
        listener.onDragOut = OnOutHistory;
        return row;
    }

    private void OnPressHistory(SceneObject row, bool press)
    {
        if (press)
            OnOverHistory(row);
        else
            OnOutHistory(row);
    }

    private void OnOverHistory(SceneObject row)
    {
        var index = IndexOf(row);
        if ((uint)index >= (uint)_events.Count)
            return;
        historyBig.SetInfo(_events[index]);
        historyBig.Object.Position = historyBig.Object.Position with { Y = row.Position.Y };
        historyBig.SetActive(true);
    }

    private void OnOutHistory(SceneObject row) => historyBig.SetActive(false);
}
