using System.Collections;
using System.Globalization;
using System.Numerics;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Stages;

/// <summary>A legend: the hunt for a famous weapon, with a friend or alone. Once there is a room, its legend is settled.</summary>
public sealed partial class PanelLobby_Legend : StagePage
{
    private const int HuntActivities = 7;
    private const int LockGroup = 5;
    private const int AloneText = 23;
    private const int FifthChapterText = 36;
    private const int NoHuntText = 38;
    private const int HuntDoneText = 39;
    private const int TutorialShowWeapon = 1;

    public SceneObject bottomAnchor = null!;
    public SceneObject btnWeaponHuntInfo = null!;
    public SceneObject btnSelectHeroWeaponHunt = null!;
    public SceneObject WeaponHunt = null!;
    public Label WeaponHuntTitle = null!;
    public StageIconHandler stageIcon = null!;
    public Label lbWeaponHuntEnergy = null!;
    public SceneObject Group_Level = null!;
    public MenuHandler[] btnWeaponHuntLevel = [];
    public SceneObject[] WeaponHuntSpriteback = [];
    public InfoPageHandler infoPage = null!;

    public Label lbWeaponHuntText = null!;
    public Label lbWeaponHuntScore = null!;
    public Label lbWeaponHuntScoreAdd = null!;
    public WeaponSmallHandler btnReward = null!;

    /// <summary>The legend's chest, closed and open. It rocks as long as a hunt is on, and shines until the hunt is done.</summary>
    public Sprite[] smrLegenBox = [];
    public TweenComponent animLegendBox = null!;
    public Widget fxLegenBox = null!;

    private readonly List<int> _selectHeroList = [];
    private readonly List<int> _selectHeroSkinList = [];
    private MenuColumn _column = null!;
    private List<SingleActivity> _weaponActivityList = [];
    private List<int> _weaopnOpenGroupList = [];
    private int _selectLegendGroup;
    private bool _isHeroDisable;
    private bool _isHuntingAlone;

    private int _selectLegentStage => FirstStageOf(_selectLegendGroup);

    /// <summary>No room has settled anything yet.</summary>
    private static bool IsChoosing => !Match.isMapStateBattle;

    public override void onPanelTutorial(int[] parm)
    {
        if (parm[0] == TutorialShowWeapon && _weaponActivityList is [{ Thenv2: > 0 and var weapon }, ..]
            && !PanelManager.Instance.PanelIsActive(ShowWeaponPram.PanelName))
            Prizes.ShowWeapon(weapon);
    }

    public void AddUseHero(int heroID, int skinIndex)
    {
        _selectHeroList.Add(heroID);
        _selectHeroSkinList.Add(skinIndex);
    }

    public void PopUseHero()
    {
        if (_selectHeroList.Count == 0)
            return;
        _selectHeroList.RemoveAt(_selectHeroList.Count - 1);
        _selectHeroSkinList.RemoveAt(_selectHeroSkinList.Count - 1);
    }

    public void ClearUseHero()
    {
        _selectHeroList.Clear();
        _selectHeroSkinList.Clear();
    }

    protected override void InitEventListener()
    {
        base.InitEventListener();
        _column = new MenuColumn(btnWeaponHuntLevel, WeaponHuntSpriteback, selectIndicator);
        _column.Bind(OnWeaponHuntLevelCmd);
        UIEventListener.Get(btnWeaponHuntInfo).onClick = OnWeaponHuntInfoPage;
        SetButtonText(btnSelectHeroWeaponHunt, GetUIString(AloneText));
        UIEventListener.Get(btnSelectHeroWeaponHunt).onClick = OnHuntAlone;
        InitRoom();
    }

    protected override void OnSetActive(bool active, object? value)
    {
        if (!active)
            return;
        Carousel.isLockHero = false;
        _column.Reset();
        if (IsChoosing)
            _ = CoroutineWorker + coLegendInit();
    }

    protected override void OnPanelEnable() => bottomAnchor.LocalPosition = PanelFrame.GetBottomAnchor();

    protected override void OnPanelDisable()
    {
        base.OnPanelDisable();
        EndPress();
        PopFriendPage.Hide();
        PlayerInfo.Active = spHeroIcon.Object.Active = false;
        spWhoIcon.Object.Active = true;
    }

    protected override void OnPanelDirty()
    {
        if (_isHuntingAlone)
            return;
        // A search that goes on keeps its own.
        if (Page == SubSceneHome.LobbyType.Legend_Friend && IsChoosing)
            Match.FightType = ManagerMatch.FIGHT_FRIEND_WEAPON;
        Group_Level.Active = IsChoosing;
        _weaponActivityList = ManagerActivity.Instance.GetListPostType(HuntActivities);
        _weaopnOpenGroupList = Stages.GetAllOpenLengendGroupID();
        FindGroup();
        foreach (var (index, row) in btnWeaponHuntLevel.Index())
        {
            var stage = Stages.GetItem(FirstStageOf(_weaopnOpenGroupList.ElementAtOrDefault(index)));
            row.SetActive(stage is not null);
            row.text = stage?.Name ?? "";
        }
        UpdateRoom();
        UpdateLevelReward();
        UpdateWeaponHuntStage();
    }

    protected override void HeroButtonUpdate()
    {
        ChatButtonUpdate();
        if (Carousel.IsSwipeing())
        {
            HideHeroButtons();
            return;
        }
        if (CentreHero is not { } hero)
            return;
        FriendRoom.ShowAwaited(lbAwaited);
        if (_isHeroDisable == hero.isEnablePVE)
            SlideColumn();
        if (_isHeroDisable || !Match.isFriendWeaponMode)
            HideHeroButtons();
        else
            ShowRoomButtons();
    }

    private IEnumerator coLegendInit()
    {
        LegendInit();
        yield return SubSceneHome.coWaitHeroScrollerComplete();
    }

    private void LegendInit()
    {
        ClearUseHero();
        WeaponHunt.Active = true;
        FadeIn(WeaponHunt);
        (WeaponHuntTitle.Text, lbWeaponHuntEnergy.Text) = (GetUIString(NoHuntText), NoCost);
        ForgetEnergy();
        SlideColumn();
        MarkUIDirty();
    }

    private void SlideColumn()
    {
        _isHeroDisable = CentreHero is not { isEnablePVE: true };
        if (_isHeroDisable)
            _column.SlideOut(ClientPrefs.weaponHuntLevel);
        else
            _column.SlideIn(ClientPrefs.weaponHuntLevel);
    }

    /// <summary>The legend of the room, else the one that was chosen last: without a room the stage is that of some earlier battle.</summary>
    private void FindGroup()
    {
        if (IsChoosing || !Match.isFriendWeaponMode || GameGlobal.Instance.StageID == 0)
        {
            if (_weaopnOpenGroupList.ElementAtOrDefault(ClientPrefs.weaponHuntLevel) is > 0 and var known)
                _selectLegendGroup = known;
            else if (_weaopnOpenGroupList.Count > 0)
                ChooseGroup(0);
        }
        else if (GameData.Instance.GetStageData(GameGlobal.Instance.StageID) is { group: var group })
        {
            if (_weaopnOpenGroupList.IndexOf(group) is >= 0 and var index)
                ChooseGroup(index);
            else
                Log.Error("Invite Group Not Found Error {0}", group);
        }
    }

    private void ChooseGroup(int index)
    {
        ClientPrefs.weaponHuntLevel = index;
        _selectLegendGroup = _weaopnOpenGroupList[index];
        _column.Choose(index);
    }

    private void OnWeaponHuntLevelCmd(int index)
    {
        if (index >= _weaopnOpenGroupList.Count)
            return;
        ChooseGroup(index);
        MarkUIDirty();
    }

    private void UpdateLevelReward()
    {
        var gain = lbWeaponHuntScoreAdd.Object;
        Object.Host!.Tweens.Complete(gain);
        (gain.Active, gain.LocalScale) = (true, Vector3.One);
        gain.ShakeScale(1, 1);
    }

    private void UpdateWeaponHuntStage()
    {
        var stage = Stages.GetItem(_selectLegentStage);
        WeaponHuntTitle.Text = stage?.Name ?? "";
        lbWeaponHuntEnergy.Text = stage is null ? NoCost : CostOf(stage);
        stageIcon.Object.Active = lbInfoText.Object.Parent!.Active = stage is not null;
        lbInfoText.Text = GoalOf(stage) ?? "";
        if (stage is null)
            return;
        stageIcon.ShowPlace(stage.ID, ManagerMatch.FIGHT_FRIEND_WEAPON);
        TweenComponent.RestartAll(WeaponHuntTitle.Object);
        ShowHunt(_weaponActivityList is [{ InActivityTime: true } hunt, ..] ? hunt : null);
    }

    private void ShowHunt(SingleActivity? hunt)
    {
        var (isOn, isDone) = (hunt is not null, hunt is { Impact: true });
        lbWeaponHuntText.Text = GetUIString(isDone ? HuntDoneText : NoHuntText);
        lbWeaponHuntText.Object.Active = !isOn || isDone;
        lbWeaponHuntScore.Object.Active = lbWeaponHuntScoreAdd.Object.Active = fxLegenBox.Object.Active = isOn && !isDone;
        btnReward.Object.Active = animLegendBox.Enabled = isOn;
        (smrLegenBox[0].Object.Active, smrLegenBox[1].Object.Active) = (!isDone, isDone);
        smrLegenBox[0].Color = isOn ? Color.White : Color.Gray;
        if (hunt is null)
            return;
        var progress = hunt.IfNum == 0 ? hunt.MatchNum : Math.Round(100.0 * hunt.MatchNum / hunt.IfNum);
        lbWeaponHuntScore.Text = progress.ToString(CultureInfo.InvariantCulture);
        btnReward.SetInfo(hunt.Thenv2, true);
        btnReward.InitPressEvent();
    }

    private void OnWeaponHuntInfoPage(SceneObject btn)
    {
        if (StageToExplain(_selectLegentStage) is not { } stage)
            return;
        var chapters = ChaptersOf(stage, 5);
        if (chapters[^1].content.Length > 0)
            chapters[^1] = chapters[^1] with { subTitle = GetUIString(FifthChapterText) };
        InfoPageHandler.Reward weapon = new(PrizeChapter, GameDef.REWARD_TYPE_WEAPON, btnReward.GetWeaponID(), 1, new Vector2(0, -100), 1, bigSize: true);
        infoPage.SetInfo(WeaponHuntTitle.Text, chapters, weapon.id > 0 ? [weapon] : null, null);
        infoPage.Show();
    }

    private void OnHuntAlone(SceneObject btn)
    {
        if (!IsAtRest || _isHuntingAlone)
            return;
        ClearUseHero();
        AddUseHero(Carousel.GetCurHeroID(), Carousel.GetCurSkinIndex());
        _ = CoroutineWorker + coRequestBattle();
    }

    private IEnumerator coRequestBattle()
    {
        if (!LobbyWays.IsFree() || NetManager.Instance.IsBlocking)
        {
            Log.Warn("In Battle !!!");
            yield break;
        }
        if (_selectLegentStage < 1)
            yield break;
        // A redraw meanwhile would make a fight with a friend of it.
        _isHuntingAlone = true;
        yield return Stages.coRequestEnterStage(_selectLegentStage, [.. _selectHeroList], [.. _selectHeroSkinList], ManagerMatch.FIGHT_WEAPON_HUNT, false);
        _isHuntingAlone = Match.isMapStateBattle;
        MarkUIDirty();
    }
}
