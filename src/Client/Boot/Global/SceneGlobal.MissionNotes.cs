using System.Collections;
using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.Boot;

public sealed partial class SceneGlobal
{
    private const string MissionNotePanelName = "Panel_mission_note";
    private const string RewardPanelName = "Panel_reward";

    /// <summary>The screens that hold back mission notes now.</summary>
    public int nLockMissionNote;

    private PyxCoroutine? _missionnoteWorker;

    /// <summary>Queues a note.</summary>
    public void ShowMissionNote(MissionNoteParam note)
    {
        _missionnoteWorker ??= CoroutineWorker.NewParalleledTask();
        _missionnoteWorker.AddOrderedTask(coShowMissionNote(note, Stay));
    }

    public void SetMissionNoteLock(bool needLock, eMissionNoteLock lockBit) =>
        nLockMissionNote = needLock ? nLockMissionNote | (int)lockBit : nLockMissionNote & ~(int)lockBit;

    public bool isMissionNoteEmpty() => _missionnoteWorker is null or { isDone: true };

    /// <summary>Makes the panels of boxes and notes anew, unless they are in use.</summary>
    public void LoadGlobalPanel()
    {
        if (isMsgboxEmpty())
            LoadAnew(MsgboxPanelName);
        if (isMissionNoteEmpty())
            LoadAnew(MissionNotePanelName);
    }

    private void LoadAnew(string panelName)
    {
        PanelManager.Instance.RemoveAndDestroyPanel(panelName);
        CoroutineWorker.AddParalleledTask(LoadPanel(panelName));
    }

    private IEnumerator coShowMissionNote(MissionNoteParam note, int stay)
    {
        // Rewards hold their bit only as far as they were asked for: others come by themselves.
        while ((nLockMissionNote != 0 || PanelManager.Instance.PanelIsActive(RewardPanelName)) && stay == Stay)
            yield return null;
        // The player has left: the next one must not get the heroes that it brings.
        if (stay != Stay)
            yield break;
        yield return ShowPanel(MissionNotePanelName);
        if (PanelManager.Instance.GetPanel<IMissionNotePanel>(MissionNotePanelName) is { } panel)
            yield return panel.ShowMissionNote(note);
        else
            Log.Error("There is no panel for mission note {0}.", note.nID);
    }
}
