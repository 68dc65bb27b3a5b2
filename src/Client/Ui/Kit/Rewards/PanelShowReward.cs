/*
 * Shows a single reward, or the contents of a choice, on a paper sized to fit. OnSetActive stores
 * the parameter, derives _showMode from it and marks the panel dirty; OnPanelDirty then does the
 * drawing. It lets ShowOne or ShowChoice fill its group and shows that group only if the method
 * returns true. The labels, the paper and the back button are set afterwards, because they depend
 * on which group is shown and on the card size that ShowOne chose.
 */
using System.Numerics;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Kit;

/// <summary>One reward on its own; a choice among several lies open.</summary>
public sealed class PanelShowReward : PanelBase
{
    private enum eShowRewardMode
    {
        Default = 0,
        Choice9S1 = 1,
        ChoiceDrop = 2,
    }

    private const int NineRunes = 1001;
    private const int OneOfThese = 6;
    private const int FirstOfTwoLines = 165;
    private const int OnlyLine = 60;

    /// <summary>
    /// Base of the tooltip numbers for uses: a rewardUse of 7 reads text 307, and without a
    /// rewardUse the reward type is added instead.
    /// </summary>
    private const int FirstUse = 300;
    private const int AboveUse = 44;

    private static readonly Vector2 smallPaper = new(440, 420);
    private static readonly Vector2 paperWithUse = new(480, 480);
    private static readonly Vector2 largePaper = new(600, 700);

    public RewardItemHandler[] reward9S1 = [];
    public RewardItemHandler rewardItem = null!;
    public SceneObject btnClose = null!;
    public SceneObject btnBack = null!;
    public SceneObject grp9S1 = null!;
    public SceneObject grpDefault = null!;
    public Grid gridItem = null!;
    public Label lb9S1Info = null!;
    public Label lbRewardTitle = null!;

    /// <summary>What it is, where its name alone doesn't say so.</summary>
    public Label lbKind = null!;

    /// <summary>What it is good for, where no card of its own says so.</summary>
    public Label lbUse = null!;
    public Widget paper = null!;

    private ShowRewardParam? _curParam;
    private eShowRewardMode _showMode;

    public override void onPanelRecvKeyCode(Key key)
    {
        if (key == Key.Escape)
            HideUI();
    }

    protected override void OnPanelAwake()
    {
    }

    protected override void OnPanelStart()
    {
        UIEvent(btnClose).onClick = _ => HideUI();
        UIEvent(btnBack).onClick = _ => HideUI();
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

    protected override void OnSetActive(bool active, object? value)
    {
        // Both groups go dark on hiding as well as on showing, so an old reward doesn't flash up
        // before the panel is redrawn.
        grp9S1.Active = grpDefault.Active = false;
        if (value is not ShowRewardParam param)
            return;
        _curParam = param;
        // Of the plain drops, just the one numbered NineRunes is a choice; the others are shown as
        // one reward.
        _showMode = param switch
        {
            { rewardType: GameDef.REWARD_TYPE_DROP, rewardID: NineRunes } => eShowRewardMode.Choice9S1,
            { rewardType: GameDef.REWARD_TYPE_DROP_CHOICE } => eShowRewardMode.ChoiceDrop,
            _ => eShowRewardMode.Default,
        };
        MarkUIDirty();
    }

    protected override void OnPanelDirty()
    {
        if (_curParam is not { } param)
            return;
        // Must come before ShowChoice, which may switch the title on again.
        lbRewardTitle.Object.Active = false;
        grpDefault.Active = _showMode == eShowRewardMode.Default && ShowOne(param);
        lbKind.Text = grpDefault.Active && param.rewardType is (GameDef.REWARD_TYPE_RUNE or GameDef.REWARD_TYPE_SKILL) ? GameData.Instance.GetRewardTypeName(param.rewardType) : "";
        grp9S1.Active = _showMode != eShowRewardMode.Default && GameData.Instance.GetDropData(param.rewardID) is { } drop && ShowChoice(param, drop);
        lbUse.Text = grpDefault.Active ? GameData.GetUIString(PanelUiDefine.TOOLTIP_LABEL, FirstUse + (param.rewardUse > 0 ? param.rewardUse : param.rewardType)) : "";
        // An empty text means that there is no use to tell, so the reward stays in the middle on a
        // smaller paper.
        var isUseTold = lbUse.Text.Length > 0;
        grpDefault.LocalPosition = new Vector3(0, isUseTold ? AboveUse : 0, 0);
        // A choice or a big hero card takes the large paper, whether or not a use is told.
        var size = _showMode != eShowRewardMode.Default || rewardItem.Size == LayoutSize.Big ? largePaper : isUseTold ? paperWithUse : smallPaper;
        paper.SetSize((int)size.X, (int)size.Y);
        // Half the paper less 28 each way keeps the button at the corner: 440 by 420 gives (192,
        // 182).
        btnBack.LocalPosition = new Vector3(size / 2 - new Vector2(28), 0);
    }

    /// <summary>False for a reward that the tables don't know.</summary>
    private bool ShowOne(ShowRewardParam param)
    {
        // Here info9S1 serves as a marker. The icon and title come straight from the parameter, so
        // the check against the tables is skipped.
        if (param.info9S1 == ShowRewardParam.DailyBonus)
        {
            rewardItem.SetInfo(param.rewardIconType, param.rewardIconID, param.rewardTitle, LayoutSize.Small, true);
            return true;
        }
        if (!RewardItemHandler.CheckRewardInfo(param.rewardType, param.rewardID))
            return false;
        // A bundle with a hero's face shows the hero.
        if (param.rewardType == GameDef.REWARD_TYPE_DROP && GameData.Instance.GetDropData(param.rewardID) is { icontype: IconDefineGameData.ICON_DEF_HERO_SKIN } drop)
            rewardItem.SetInfo(GameDef.REWARD_TYPE_HERO, drop.iconid, 0, LayoutSize.Big, true);
        else
            rewardItem.SetInfo(param.rewardType, param.rewardID, param.rewardCount, LayoutSize.Small, true);
        return true;
    }

    private bool ShowChoice(ShowRewardParam param, DropGameData drop)
    {
        var count = 0;
        // The drop's three arrays must be at least as long as reward9S1. Empty or unknown entries
        // hide their card and aren't counted.
        for (var i = 0; i < reward9S1.Length; i++)
        {
            var isItem = drop.itemtype[i] > 0 && RewardItemHandler.CheckRewardInfo(drop.itemtype[i], drop.itemid[i]);
            reward9S1[i].Object.Active = isItem;
            if (!isItem)
                continue;
            reward9S1[i].SetInfo(drop.itemtype[i], drop.itemid[i], drop.itemcount[i], LayoutSize.Small, true);
            count++;
        }
        // A ChoiceDrop brings its own text in info9S1 and shows the drop's name as title; the nine
        // runes use a fixed text and no title.
        var isNamed = _showMode == eShowRewardMode.ChoiceDrop;
        lb9S1Info.Text = isNamed ? param.info9S1 : GameData.GetUIString(PanelUiDefine.PANEL_MISSION, OneOfThese);
        lbRewardTitle.Text = drop.name;
        lbRewardTitle.Object.Active = isNamed;
        // Three items fit the single-line position; from the fourth on, the grid starts higher to
        // make room for a second line.
        gridItem.Object.LocalPosition = new Vector3(0, count >= 4 ? FirstOfTwoLines : OnlyLine, 0);
        gridItem.Reposition();
        return true;
    }
}
