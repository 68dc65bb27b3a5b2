using System.Numerics;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;
using static Runemarch.Client.Data.FunctionStateManager;
using static Runemarch.Client.Net.ManagerMatch;
using static Runemarch.Client.Ui.Lobby.SubSceneHome;

namespace Runemarch.Client.Ui.Lobby;

// The rows of the open mode, and the marker on the chosen one.
public sealed partial class PanelLobby
{
    private const float RowHeight = 80;
    private const float RowTime = 0.25f;
    private const float ClosedRowX = -270;

    private static readonly Color dimPlate = new(0.3f, 0.3f, 0.3f);

    /// <summary>Grey, but still to be read on a dim plate.</summary>
    private static readonly Color dimInk = new(0.75f, 0.75f, 0.75f);

    public SceneObject subMenuPvp = null!;
    public SceneObject subMenuStage = null!;
    public SceneObject subMenuEvent = null!;
    public SceneObject subMenuPvpEvent = null!;
    public MenuHandler btnLadder1v1Select = null!;
    public MenuHandler btnFree1v1Select = null!;
    public MenuHandler btnPvpTutorialSelect = null!;
    public MenuHandler btnLadder2v2Select = null!;
    public MenuHandler btnFree2v2Select = null!;

    /// <summary>Practice, adventure, challenge.</summary>
    public MenuHandler[] btnAdventureCmd = [];

    public MenuHandler btnEventSelect = null!;
    public MenuHandler btnDailySelect = null!;
    public MenuHandler btnWeaponHuntSelect = null!;
    public MenuHandler btnMissionDaily = null!;
    public MenuHandler btnMissionExpert = null!;
    public MenuHandler btnMissionAchievement = null!;
    public MenuHandler btnTutorial = null!;
    public MenuHandler[] btnPvpEvent = [];
    public SceneObject selectIndicator = null!;
    public ParticleSystem psIndicator = null!;
    public Widget[] uiIndicator = [];

    private SceneObject? curIndication;

    private static List<SingleChallenge> PvpEvents => ManagerChallenge.Instance.GetAllChallenge();

    private static bool PaysDouble => ManagerActivity.Instance.IsActivityImpact(ManagerActivity.ACTIVITY_PVP_REWARD_GOLD_DOUBLE);

    private MenuHandler? RowOfFightType =>
        Match.isFreeMode || Match.isFriendMode ? (Match.isTwoPlayer ? btnFree1v1Select : btnFree2v2Select)
        : Match.isRankMode ? (Match.isTwoPlayer ? btnLadder1v1Select : btnLadder2v2Select)
        : Match.isAIMode ? btnPvpTutorialSelect
        : null;

    /// <summary>The first line of a group lies at 10; line -1 above it.</summary>
    private static float RowY(int line) => 10 - RowHeight * line;

    /// <summary>Rows come one after another, and go in the opposite order.</summary>
    private static void MoveGroup(SceneObject group, bool active, params (MenuHandler Row, float Y)[] rows)
    {
        const float pause = 0.05f;
        ActiveAnimateObject(group, active, 0.5f);
        for (var i = 0; i < rows.Length; i++)
        {
            var (row, y) = rows[i];
            row.Object.Glide(active ? 0 : ClosedRowX, y, RowTime).SetEase(Ease.OutCubic).SetDelay(pause * (active ? i + 1 : rows.Length - i));
            row.Object.Size(Vector3.One);
            if (active)
                Light(row, false);
        }
    }

    /// <summary>Shown at once, hidden after a while.</summary>
    private static void ActiveAnimateObject(SceneObject obj, bool active, float time)
    {
        if (active)
        {
            Tweens.Stop(obj);
            obj.Active = true;
        }
        else if (obj.Active)
        {
            Tweens.Call(time, () => obj.Active = false, obj);
        }
    }

    private static void Light(MenuHandler row, bool isLit)
    {
        row.textColor = isLit ? Color.White : dimInk;
        row.SpriteBack!.Color = isLit ? Color.White : dimPlate;
    }

    private void BindRows()
    {
        (MenuHandler Row, int Text, Action Click)[] rows =
        [
            (btnLadder1v1Select, 26, () => OnFightType(btnLadder1v1Select, FUNCTION_TYPE_LEGEND_2, FIGHT_RANK_1V1)),
            (btnFree1v1Select, 27, () => OnFightType(btnFree1v1Select, FUNCTION_TYPE_FREE_2, FIGHT_FREE_1V1)),
            (btnLadder2v2Select, 28, () => OnFightType(btnLadder2v2Select, FUNCTION_TYPE_LEGEND_4, FIGHT_RANK_2V2)),
            (btnFree2v2Select, 29, () => OnFightType(btnFree2v2Select, FUNCTION_TYPE_FREE_4, FIGHT_FREE_2V2)),
            (btnPvpTutorialSelect, 98, () => ChooseFightType(FIGHT_2V2_AI)),
            (btnAdventureCmd[0], 87, () => OnAdventureCmd(0)),
            (btnAdventureCmd[1], 88, () => OnAdventureCmd(1)),
            (btnAdventureCmd[2], 89, () => OnAdventureCmd(2)),
            (btnEventSelect, 35, OnEventSelect),
            (btnDailySelect, 509, OnDailySelect),
            (btnWeaponHuntSelect, 519, OnWeaponHunSelect),
            (btnMissionDaily, 510, () => OnMission(btnMissionDaily, eActivityMode.Daily)),
            (btnMissionExpert, 72, () => OnMission(btnMissionExpert, eActivityMode.Expert)),
            (btnMissionAchievement, 73, () => OnMission(btnMissionAchievement, eActivityMode.Achievement)),
            (btnTutorial, 511, static () => SceneLobby.Current?.ShowPanel(SceneLobby.TutorialListPanel)),
        ];
        foreach (var (row, text, click) in rows)
        {
            row.text = GetUIString(text);
            OnClick(row, click);
        }
        foreach (var (index, row) in btnPvpEvent.Index())
            OnClick(row, () => OnPvpEventCmd(index));
    }

    private void CheckBtnAccessible()
    {
        btnMenuPvp.Active = true;
        lbMenuPvp.Color = Features.CheckFunctionState(FUNCTION_TYPE_PVP) ? Color.White : Color.Gray;
        lbMenuPvpEvent.Color = Features.CheckFunctionState(FUNCTION_TYPE_CHALLENGE) ? Color.White : Color.Gray;
        btnFree1v1Select.SetActive(Features.CheckFunctionState(FUNCTION_TYPE_FREE_2));
        btnLadder1v1Select.SetActive(Features.CheckFunctionState(FUNCTION_TYPE_LEGEND_2));
        btnFree2v2Select.SetActive(Features.CheckFunctionState(FUNCTION_TYPE_FREE_4));
        btnLadder2v2Select.SetActive(Features.CheckFunctionState(FUNCTION_TYPE_LEGEND_4));
        btnMissionExpert.enable = Features.CheckFunctionState(FUNCTION_TYPE_EXPERT_MISSION);
        btnMissionDaily.enable = Features.CheckFunctionState(FUNCTION_TYPE_DAILY_MISSION);
        btnDailySelect.enable = Features.CheckFunctionState(FUNCTION_TYPE_DAILY_STAGE);
        btnWeaponHuntSelect.enable = Features.CheckFunctionState(FUNCTION_TYPE_LEGEND_STAGE);
        btnEventSelect.enable = Features.CheckFunctionState(FUNCTION_TYPE_ACTIVITY_STAGE);
        btnLottery.enable = Features.CheckFunctionState(FUNCTION_TYPE_LOTTERY);
        btnLoginBonus.enable = Features.CheckFunctionState(FUNCTION_TYPE_LOGIN_BONUS);
        // The table of cards sends away who has no guild.
        btnLoginBonus.Object.Active = ManagerGuild.Instance.HasGuild();
    }

    /// <summary>Ranked duels have no row in view: quests and invitations lead to them.</summary>
    private void UpdatePvpMenu(bool active)
    {
        const float outOfView = -5000;
        var first = isFunctionActive(FUNCTION_TYPE_LEGEND_4) ? 1 : 0;
        (MenuHandler, float)[] ranked = first > 0 ? [(btnLadder2v2Select, RowY(0))] : [];
        MoveGroup(subMenuPvp, active,
            [(btnLadder1v1Select, outOfView), (btnFree1v1Select, RowY(first + 1)), (btnPvpTutorialSelect, RowY(first + 2)), .. ranked, (btnFree2v2Select, RowY(first))]);
        if (!active)
            return;
        foreach (var row in (ReadOnlySpan<MenuHandler>)[btnLadder1v1Select, btnFree1v1Select, btnLadder2v2Select, btnFree2v2Select])
            row.setBackSpriteColor(false, isBlueback: !PaysDouble);
        Highlight(RowOfFightType);
    }

    private void UpdateStageMenu(bool active)
    {
        var hasAdventure = Features.CheckFunctionState(FUNCTION_TYPE_ADV_2);
        var next = hasAdventure ? 1 : 0;
        btnAdventureCmd[1].SetActive(hasAdventure);
        MoveGroup(subMenuStage, active,
            (btnAdventureCmd[0], RowY(-1)), (btnAdventureCmd[1], RowY(0)), (btnAdventureCmd[2], RowY(next)),
            (btnEventSelect, RowY(next + 1)), (btnDailySelect, RowY(next + 2)), (btnWeaponHuntSelect, RowY(next + 3)));
        if (!active)
            return;
        var (stages, hero) = (StageManager.Instance, HeroScroller.GetCurHeroID());
        btnAdventureCmd[0].isClearNotice(stages.IsAllPracticeStageClear(hero));
        btnAdventureCmd[1].isClearNotice(stages.IsAllAdventureStageClear(hero));
        btnAdventureCmd[2].isClearNotice(stages.IsAllChallengeStageClear(hero));
        btnAdventureCmd[1].enable = hasAdventure;
        btnAdventureCmd[2].enable = Features.CheckFunctionState(FUNCTION_TYPE_ADV_3);
        Highlight(LobbyShowType switch
        {
            LobbyType.Event => btnEventSelect,
            LobbyType.Daily => btnDailySelect,
            _ => btnAdventureCmd.ElementAtOrDefault(ClientPrefs.adventureLevel),
        });
    }

    private void UpdateEventMenu(bool active)
    {
        (PanelMission.Active, HeroScrollerObj.Active) = (active, !active);
        MoveGroup(subMenuEvent, active, (btnMissionDaily, RowY(-1)), (btnMissionExpert, RowY(0)), (btnMissionAchievement, RowY(1)), (btnTutorial, RowY(2)));
        if (!active)
            return;
        // The board doesn't greet a beginner with a list that is still locked.
        if (activityMode == eActivityMode.Expert && !Features.CheckFunctionState(FUNCTION_TYPE_EXPERT_MISSION))
            ShowQuests(eActivityMode.Daily);
        if (activityMode != eActivityMode.Daily)
            btnShowAllMission.Active = activityMode == eActivityMode.Achievement;
        Highlight(activityMode switch
        {
            eActivityMode.Expert => btnMissionExpert,
            eActivityMode.Achievement => btnMissionAchievement,
            _ => Match.isTutorial ? btnTutorial : btnMissionDaily,
        });
    }

    private void UpdatePvpEventMenu(bool active)
    {
        MoveGroup(subMenuPvpEvent, active, [.. btnPvpEvent.Select(static (row, line) => (row, RowY(line)))]);
        if (!active)
            return;
        var events = PvpEvents;
        foreach (var (index, row) in btnPvpEvent.Index())
        {
            row.SetActive(index < events.Count);
            if (index >= events.Count)
                continue;
            var shown = events[index];
            (row.text, row.enable) = (shown.szName, shown.bStatus);
            row.setBackSpriteColor(false, isBlueback: !ManagerChallenge.Instance.IsJoinChallenge(shown.nGroup));
            if (shown.bStatus)
                ClientPrefs.SetNewPVPEventsViewedInfo(index, shown.nGroup);
        }
        Highlight(btnPvpEvent.ElementAtOrDefault(ClientPrefs.PvpEventSelect));
    }

    private void Highlight(MenuHandler? row)
    {
        if (row is null)
        {
            ClearIndicator();
            return;
        }
        SetIndicator(row.Object);
        Light(row, true);
    }

    private void SetIndicator(SceneObject btn)
    {
        var x = btn.LocalPosition.X;
        Tweens.Complete(btn);
        btn.Put(x, btn.LocalPosition.Y);
        btn.Size(new Vector3(1.1f));
        btn.GlideX(6, RowTime);
        if (btn == curIndication)
            return;
        curIndication?.Grow(Vector3.One, RowTime);
        curIndication = btn;
        Tweens.Complete(selectIndicator);
        selectIndicator.SetParent(btn);
        selectIndicator.Grow(new Vector3(1.05f), RowTime);
        if (selectIndicator.Active)
        {
            if (selectIndicator.LocalPosition.X < 0)
                selectIndicator.Put(selectIndicator.LocalPosition.X, 0);
            selectIndicator.Glide(0, 0, RowTime);
            return;
        }
        selectIndicator.Active = true;
        selectIndicator.Put(0, 0);
        Tweens.Value(selectIndicator, static () => 0f, FadeSelectIndicator, 1, RowTime);
    }

    private void FadeSelectIndicator(float val)
    {
        psIndicator.StartColor = Color.Lerp(Color.Clear, Color.White, val);
        foreach (var widget in uiIndicator)
            widget.Alpha = val;
    }

    private void ClearIndicator() => (selectIndicator.Active, curIndication) = (false, null);

    private bool IsChosen(MenuHandler row) => curIndication == row.Object;

    private void OnFightType(MenuHandler row, int gate, int fightType)
    {
        if (LobbyWays.Passes(gate) && !IsChosen(row))
            ChooseFightType(fightType);
    }

    private void ChooseFightType(int fightType)
    {
        ResetTutorial();
        // An open room keeps its own, and so does one that is being asked for: the pages go by it.
        if (!Match.isMapStateBattle && !NetManager.Instance.IsBlocking)
            Match.FightType = fightType;
        PanelManager.Instance.MarkPanelDirty(MatchPanel);
        MarkUIDirty();
    }

    private void OnAdventureCmd(int level)
    {
        if (!LobbyWays.Passes(FUNCTION_TYPE_ADV_1 + level))
            return;
        ClientPrefs.adventureLevel = level;
        SetLobbyShowType(LobbyType.Adventure);
        PanelManager.Instance.MarkPanelDirty(AdventurePanel);
        UpdateStageMenu(true);
    }

    private void OnEventSelect()
    {
        if (LobbyWays.Passes(FUNCTION_TYPE_ACTIVITY_STAGE))
            TurnTo(LobbyType.Event);
    }

    private void OnDailySelect()
    {
        if (LobbyWays.Passes(FUNCTION_TYPE_DAILY_STAGE) && !IsChosen(btnDailySelect))
            TurnTo(LobbyType.Daily);
    }

    private void OnWeaponHunSelect()
    {
        if (LobbyWays.Passes(FUNCTION_TYPE_LEGEND_STAGE))
            TurnTo(LobbyType.Legend_Friend);
    }

    private void OnMission(MenuHandler row, eActivityMode mode)
    {
        var gate = mode == eActivityMode.Daily ? FUNCTION_TYPE_DAILY_MISSION : FUNCTION_TYPE_EXPERT_MISSION;
        if (!IsChosen(row) && (mode == eActivityMode.Achievement || LobbyWays.Passes(gate)))
            ShowQuests(mode);
    }

    private void OnPvpEventCmd(int index)
    {
        ClientPrefs.PvpEventSelect = index;
        UpdatePvpEventMenu(true);
        PanelManager.Instance.MarkPanelDirty(PvpEventPanel);
    }
}
