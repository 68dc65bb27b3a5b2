/*
 * Runs one quest note from its entrance to its exit. ShowMissionNote is the coroutine that drives
 * it: it fills the panel through SetMissionNote, slides it in, waits for a click or for the time
 * to pass, and slides it out. While the cards are filled, ShowReward also puts new heroes and
 * skins into list 0 of ManagerReward. After the note is hidden, ShowUnlocked opens the reward
 * panel if that list has entries.
 */
using System.Collections;
using System.Numerics;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.State;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Kit;

/// <summary>Slides in over any screen to say that a quest is done, with what it brings, and goes by itself.</summary>
public sealed class PanelMissionNote : PanelAnimate, IMissionNotePanel
{
    private const int YouGet = 9;
    private const int SentByMail = 200;
    private const float ShowTime = 3;

    /// <summary>
    /// Where the content sits when there are no rewards: 80 units lower.
    /// </summary>
    private static readonly Vector3 besideNothing = new(0, -80, 0);

    public Label lbTitle = null!;
    public Label lbContent = null!;
    public UiPanel panelContent = null!;
    public Label lbGet = null!;
    public RewardItemHandler[] rewardItem = [];
    public Grid gridLayout = null!;
    public SceneObject btnClose = null!;
    public SceneObject rewardLayout = null!;
    public SceneObject contentLayout = null!;
    public SceneObject bgDefault = null!;
    public SceneObject bgReward = null!;
    public PYXUIPlaysound seMissionClear = null!;

    public IEnumerator ShowMissionNote(MissionNoteParam curNote)
    {
        // An activity that isn't in the tables has nothing to show, so the panel closes at once
        // without sound or animation.
        if (GameData.Instance.GetActivityData(curNote.nID) is null)
        {
            HideUI();
            yield break;
        }
        var clicks = new UIEventCollector(btnClose);
        SetTopPanel(true);
        SetMissionNote(curNote);
        seMissionClear.Play();
        yield return coPanelIn(Object, posCurve, scaleCurve);

        // Forgets clicks made while the note was sliding in; otherwise one of them would end the
        // wait immediately.
        clicks.Reset();
        // Whichever comes first ends the wait: a click on the button or the three seconds.
        yield return PyxCoroutine.WhenAny(clicks.Wait(UIEventCollector.Trigger.Any), new PyxWaitForSeconds(ShowTime));
        clicks.DetachAll();

        Object.Host!.Input.Leave(btnClose);
        yield return coPanelOut(Object, posCurve, scaleCurve);
        bgDefault.Active = bgReward.Active = false;
        SetTopPanel(false);
        // The panel is hidden before the reward panel may open, so that the two don't overlap.
        HideUI();
        ShowUnlocked();
    }

    /// <summary>
    /// More than a display method: it may add rewards to ManagerReward through ShowReward, so a
    /// second call for the same note would add them again.
    /// </summary>
    public void SetMissionNote(MissionNoteParam curNote)
    {
        var name = GameData.Instance.GetActivityName(curNote.nID);
        // Gives the number of the title's string; the content is the next one, with the activity's
        // name put in. Type 9 takes strings 5 and 6. Types not listed give 0, which leaves both
        // labels as they are.
        var title = curNote.type switch
        {
            6 => 1,
            9 => 5,
            11 => 3,
            13 => 7,
            _ => 0,
        };
        if (title > 0)
            (lbTitle.Text, lbContent.Text) = (GetUIString(title), GetUIString(title + 1, name));

        // Counts the rewards shown so far and thus names the next free card. If the first and
        // third slots hold rewards and the second doesn't, they take cards 0 and 1 without a gap.
        var cards = 0;
        ShowReward(curNote.thenType, curNote.thenV1, curNote.thenV2, curNote.thenV3, ref cards);
        ShowReward(curNote.then2Type, curNote.then2V1, curNote.then2V2, curNote.then2V3, ref cards);
        ShowReward(curNote.then3Type, curNote.then3V1, curNote.then3V2, curNote.then3V3, ref cards);
        // Cards may still be on from an earlier note, so the unused ones are switched off before
        // the grid is laid out.
        for (var i = cards; i < rewardItem.Length; i++)
            rewardItem[i].Object.Active = false;
        gridLayout.Reposition();
        lbGet.Object.Active = bgReward.Active = cards > 0;
        // The first slot alone decides between the two wordings, whatever the kinds of the second
        // and third.
        lbGet.Text = GetUIString(curNote.thenType == SingleActivity.THENTYPE_MAIL ? SentByMail : YouGet);
        bgDefault.Active = cards == 0;
        // A height scale of 0 folds the reward area away when there are no cards.
        rewardLayout.LocalScale = new Vector3(1, cards > 0 ? 1 : 0, 1);
        contentLayout.LocalPosition = cards > 0 ? Vector3.Zero : besideNothing;
    }

    protected override void OnPanelAwake() => SetUIStringType(PanelUiDefine.PANEL_MISSION_NOTE);

    protected override void OnPanelStart()
    {
    }

    protected override void OnPanelEnable()
    {
    }

    protected override void OnPanelDisable()
    {
    }

    protected override void OnPanelDestroy()
    {
    }

    private void ShowReward(int kind, int type, int id, int count, ref int cards)
    {
        // Slots of any other kind are skipped and don't count as a card.
        if (kind is not (SingleActivity.THENTYPE_MAIL or SingleActivity.THENTYPE_REWARD))
            return;
        if (cards < rewardItem.Length)
        {
            var card = rewardItem[cards];
            card.Object.Active = true;
            card.SetInfo(type, id, count, LayoutSize.Small, true);
            card.SetEventListener(false);
            if (IsUnlocked(type, id))
                ManagerReward.Instance.AddReward(0, new SingleReward(type, id, count));
        }
        // Counts a reward even if no card was left for it, so the panel still takes its layout
        // with rewards.
        cards++;
    }

    /// <summary>Somebody to meet: the pages of rewards introduce them after the note.</summary>
    private static bool IsUnlocked(int type, int id) => type switch
    {
        GameDef.REWARD_TYPE_HERO => ManagerHero.Instance.GetItem(id) is not null,
        GameDef.REWARD_TYPE_SKIN => ManagerHero.Instance.GetSkin(id) is { heroID: > 0 },
        _ => false,
    };

    /// <summary>The next note waits until those pages are closed, if there are any in this scene.</summary>
    private static void ShowUnlocked()
    {
        // The list was filled in ShowReward. If the scene has no reward panel, the entries stay in
        // it and the lock isn't set.
        if (ManagerReward.Instance.GetRewardCount(0) == 0 || !PanelManager.Instance.PanelIsExist(PanelReward.PanelName))
            return;
        // The lock is set before the panel opens, so that no note can slip in between.
        SceneGlobal.Instance.SetMissionNoteLock(true, eMissionNoteLock.REWARD);
        PanelManager.Instance.SetPanelActive(PanelReward.PanelName, true, PanelReward.eRewardMode.UnlockSkin);
    }
}
