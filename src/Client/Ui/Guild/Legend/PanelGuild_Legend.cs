using System.Collections;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Client.Ui.Stages;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Guild;

/// <summary>The legend of the week, to be hunted with a member of the guild: its levels, who waits there, and its prize.</summary>
public sealed partial class PanelGuild_Legend : PanelBase
{
    private const float EnergySeconds = 0.5f;
    private const int FirstChapterText = 50;
    private const int ChapterCount = 4;

    public SceneObject btnExit = null!;
    public SceneObject btnWeaponHuntInfo = null!;
    public Label WeaponHuntTitle = null!;
    public Sprite HeroIcon = null!;
    public RewardItemHandler rewardItem = null!;
    public StageIconHandler[] btnWeaponHuntLevel = [];
    public InfoPageHandler infoPage = null!;
    public Label lbPlayerEnergy = null!;
    public UIEnergyWater uiEnergyWater = null!;
    public SceneObject btnPopEnergy = null!;

    /// <summary>A bar with its share in words. Nothing fills it, so the template hides it.</summary>
    public Slider Percent = null!;

    private readonly NoteLock _notes = new();
    private List<int> _weaopnOpenGroupList = [];
    private int _selectLegendGroup;
    private int _targetEnergy = -1;

    private static StageManager Stages => StageManager.Instance;

    private SingleStage? ChosenStage => FirstStageOf(_selectLegendGroup);

    protected override void OnPanelAwake()
    {
        SetUIStringType(PanelUiDefine.PANEL_LOBBY_CENTER);
        UIEvent(btnExit).onClick = static _ => OnBack();
        UIEvent(btnWeaponHuntInfo).onClick = _ => OnInfoPage();
        UIEvent(btnPopEnergy).runClick = MsgboxCase.showPopEnergy;
        foreach (var (index, level) in btnWeaponHuntLevel.Index())
        {
            UIEvent(level).onClick = _ => OnLevelCmd(index);
            UIEvent(level.btnSpecialReward!).onClick = _ => SpecialRewards.TakeOrShow(level.StageID, this, _notes);
        }
        Percent.onChange = () => Percent.Object.GetBelow<Label>(true)!.Text = $"{((int)MathF.Round(100 * Percent.Value)).ToText()}%";
        BindInvitations();
    }

    protected override void OnPanelStart() => _ = CoroutineWorker + coWatchEnergy();

    protected override void OnPanelEnable()
    {
        (PanelFrame.bannerTopActive, PanelFrame.bannerBottomMode) = (false, eFrameBottom.Show);
        PopFriendPage.Active = false;
    }

    /// <summary>An invitation that hasn't gone out yet doesn't wait for the page to come back.</summary>
    protected override void OnPanelDisable()
    {
        CoroutineWorker.ClearTask();
        _notes.Release();
    }

    protected override void OnPanelDirty()
    {
        if (!ManagerGuild.Instance.HasGuild())
            OnBack();
        _weaopnOpenGroupList = Stages.GetAllOpenLengendGroupID();
        if (_weaopnOpenGroupList.Count > 0)
        {
            if ((uint)ClientPrefs.weaponHuntLevel >= _weaopnOpenGroupList.Count)
                ClientPrefs.weaponHuntLevel = 0;
            _selectLegendGroup = _weaopnOpenGroupList[ClientPrefs.weaponHuntLevel];
        }
        ShowStage(_weaopnOpenGroupList.Count > 0 ? ChosenStage : null);
        foreach (var (index, level) in btnWeaponHuntLevel.Index())
            ShowLevel(level, _weaopnOpenGroupList.ElementAtOrDefault(index));
    }

    protected override void OnPanelDestroy() => _notes.Release();

    private static SingleStage? FirstStageOf(int group) => group > 0 ? Stages.GetItemsByGroup(group).FirstOrDefault() : null;

    private static void OnBack() => LobbyWays.Go("guild");

    private void ShowStage(SingleStage? stage)
    {
        WeaponHuntTitle.Text = stage?.Name ?? "";
        var boss = stage?.ShowBoss.FirstOrDefault() ?? 0;
        HeroIcon.Object.Active = GameData.Instance.GetSkinData(boss) is not null;
        GuildHandler.ShowPicture(HeroIcon, boss);

        rewardItem.Object.Active = stage is { SpecialRewardType: not 0 };
        if (stage is not { SpecialRewardType: not 0 and var type })
            return;
        rewardItem.SetInfo(type, stage.SpecialRewardID, stage.SpecialRewardNum, type == GameDef.REWARD_TYPE_WEAPON ? LayoutSize.Big : LayoutSize.Small, true);
        rewardItem.m_weaponCardBig?.InitClickEvent(EnumWeaponDisplayMode.Normal);
    }

    private void ShowLevel(StageIconHandler level, int group)
    {
        var stage = FirstStageOf(group);
        level.Object.Active = stage is not null;
        if (stage is null)
            return;
        level.ShowPlace(stage.ID, ManagerMatch.FIGHT_FRIEND_WEAPON);
        level.isSelect = group == _selectLegendGroup;
    }

    private void OnLevelCmd(int index)
    {
        if (index >= _weaopnOpenGroupList.Count)
            return;
        (_selectLegendGroup, ClientPrefs.weaponHuntLevel) = (_weaopnOpenGroupList[index], index);
        MarkUIDirty();
    }

    private void OnInfoPage()
    {
        if (ChosenStage is not { } stage)
        {
            Log.Warn("stageInfo {0} = NULL!!", 0);
            return;
        }
        var isTold = stage.Description.Length >= ChapterCount;
        if (!isTold)
            Log.Warn("stageInfo Descriptio is too SMALL!!");
        var chapters = Enumerable.Range(0, ChapterCount).Select(index =>
            isTold ? new InfoPageHandler.Info(GetUIString(FirstChapterText + index), GetUIString(stage.Description[index])) : new("", ""));
        infoPage.SetInfo(WeaponHuntTitle.Text, [.. chapters], null, null);
        infoPage.Show();
    }

    private IEnumerator coWatchEnergy()
    {
        while (true)
        {
            UpdateEnergy();
            yield return new PyxWaitForSeconds(EnergySeconds);
        }
    }

    private void UpdateEnergy()
    {
        var player = PlayerGlobal.Instance;
        if (_targetEnergy == player.Energy)
            return;
        _targetEnergy = player.Energy;
        lbPlayerEnergy.Text = FormattableString.Invariant($"{_targetEnergy}/{player.MaxEnergy}");
        uiEnergyWater.SetValue(player.GetEnergyPercent());
    }
}
