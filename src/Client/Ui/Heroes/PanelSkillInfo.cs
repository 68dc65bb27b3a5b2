/*
 * Shows one ShowSkillParam as a sheet whose height follows its text. OnSetActive stores the
 * parameter, starts the opening animation, sets widths with LayOut and marks the panel dirty.
 * OnPanelDirty then fills in texts and icons, lets ShowOffers choose the buttons, and ends with
 * ShowRange, which stacks picture, buttons and hints below the text and fits the paper around
 * them. Clicks, Escape and the tutorial close it through CloseWithAnimation.
 */
using System.Numerics;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Ui.Battle;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Heroes;

/// <summary>Explains a skill or a buff: what it does, in words, and where it reaches, in a picture.</summary>
public sealed partial class PanelSkillInfo : PanelAnimate
{
    private const int LetGo = 31;
    private const int TapAnywhere = 32;
    private const int Cooldown = 202;
    /// <summary>
    /// Filled with the skill's NeedMp, not with a price in the shop.
    /// </summary>
    private const int Price = 206;
    private const int Gap = 20;
    private const int Margin = 36;

    public SceneObject root = null!;
    public SceneObject[] btnClose = [];
    public Sprite spSkillIcon = null!;
    public Label lbSkillName = null!;
    public Label lbSkillContent = null!;
    public Label lbCloseHint = null!;

    /// <summary>How words explain themselves, where the text has any and the player's finger is free.</summary>
    public Label lbHoldHint = null!;
    public Label lbSkillState = null!;
    public Label lbCooldown = null!;
    public Sprite spSkillRange = null!;
    public Widget manualPage = null!;
    public PYXShowTooltip toolTip = null!;
    public Sprite blackBg = null!;
    public Sprite blackBgDark = null!;

    /// <summary>How far the dark ground is stretched outside battles, where it covers the window of any shape.</summary>
    public float campStretch = 1;

    /// <summary>Grows with all that stands on it.</summary>
    public Widget paper = null!;

    /// <summary>
    /// Null until the first valid opening; kept after closing and replaced by the next one.
    /// </summary>
    private ShowSkillParam? _curParam;

    private static bool IsInBattle => SceneController.Instance.CurScene?.SceneName == "battle";

    public void CloseWithAnimation() => ClosePanelAnimation(posCurve, scaleCurve);

    public override void onPanelRecvKeyCode(Key key)
    {
        // Escape is ignored while a coroutine is under way, such as the request for a practice
        // battle.
        if (key == Key.Escape && CoroutineWorker.isDone)
            CloseWithAnimation();
    }

    public override void onPanelTutorial(int[] parm)
    {
        // Matches when the first number is 1, whatever follows; an empty array doesn't match.
        if (parm is [1, ..])
            CloseWithAnimation();
    }

    protected override void OnPanelAwake() => SetUIStringType(PanelUiDefine.PANEL_MSGBOX);

    protected override void OnPanelStart()
    {
        if (!IsInBattle)
            blackBgDark.Object.LocalScale = new Vector3(campStretch, campStretch, 1);
        foreach (var place in btnClose)
            UIEvent(place).onClick = _ => CloseWithAnimation();
        UIEvent(lbSkillContent).onClick = _ => OnClickContent();
        BindOffers();
    }

    protected override void OnPanelEnable()
    {
    }

    protected override void OnPanelDisable()
    {
        // A battle panel that is open behind this one is redrawn once this one goes away.
        if (PanelManager.Instance.PanelIsActive(PanelBattle.PanelName))
            PanelManager.Instance.MarkPanelDirty(PanelBattle.PanelName);
        manualPage.Object.Active = false;
    }

    protected override void OnPanelDestroy()
    {
    }

    protected override void OnSetActive(bool active, object? value)
    {
        if (value is not ShowSkillParam parm)
            return;
        // Has to be stored before the panel is marked dirty, since a redraw without it logs an
        // error and closes the page.
        _curParam = parm;
        OpenPanelAnimation(posCurve, scaleCurve);
        LayOut(isNarrow: parm.showType is SkillShowMode.Skill or SkillShowMode.SideSkill or SkillShowMode.SideBuff);
        MarkUIDirty();
    }

    /// <summary>
    /// The order counts: ShowRange measures the text and looks at which buttons and hints are
    /// active, so all of these must be set before it runs.
    /// </summary>
    protected override void OnPanelDirty()
    {
        if (_curParam is not { } parm)
        {
            Log.Error("PanelSkillInfo _curParam is null");
            CloseWithAnimation();
            return;
        }
        lbSkillName.Text = parm.title;
        // Wraps the links in a colour: "[link=5]fire[/link]" becomes
        // "[b03a10][link=5]fire[/link][-]".
        lbSkillContent.Text = Highlight(parm.content);
        var isBuff = parm.showType is SkillShowMode.Buff or SkillShowMode.SideBuff;
        if (isBuff)
            SetUIIcon(spSkillIcon, IconDefineGameData.ICON_DEF_BATTLE_BUFF, parm.ID);
        else if (GameData.Instance.GetSkillData(parm.ID) is { } row)
            ShowSkill(row);
        lbSkillState.Object.Active = !isBuff;
        var isDark = parm.showType is SkillShowMode.Equip or SkillShowMode.Status or SkillShowMode.BattleSkill;
        blackBgDark.Object.Active = isDark;
        blackBg.Object.Active = !isDark;
        lbCloseHint.Text = GetUIString(parm.closeType ? LetGo : TapAnywhere);
        lbHoldHint.Object.Active = !parm.closeType && parm.content.Contains("[link=");
        ShowOffers(parm, isOffered: !isBuff && !IsInBattle);
        // A buff has no picture, and neither has a skill whose range sprite is left without a
        // name.
        ShowRange(!isBuff && spSkillRange.SpriteName.Length > 0);
    }

    /// <summary>Words that explain themselves while they are held stand out.</summary>
    private static string Highlight(string text) => text.Replace("[link=", "[b03a10][link=").Replace("[/link]", "[/link][-]");

    /// <summary>A tap on a word that explains itself doesn't close.</summary>
    private void OnClickContent()
    {
        if (!toolTip.isClickShow)
            CloseWithAnimation();
    }

    /// <summary>
    /// The narrow form shifts the page left and makes both grounds fully transparent, even the one
    /// that OnPanelDirty activates.
    /// </summary>
    private void LayOut(bool isNarrow)
    {
        root.LocalPosition = new Vector3(isNarrow ? -40 : 0, 92, -3000);
        blackBg.Width = blackBgDark.Width = isNarrow ? 625 : 1000;
        blackBg.Alpha = blackBgDark.Alpha = isNarrow ? 0 : 1;
        lbSkillContent.Width = isNarrow ? 590 : 740;
        spSkillIcon.Object.LocalPosition = new Vector3(isNarrow ? -241 : -315, 372, 0);
    }

    private void ShowSkill(SkillGameData row)
    {
        SetUIIcon(spSkillRange, IconDefineGameData.ICON_DEF_SKILL_RANGE, row.DescriptionIcon, resize: true);
        SetUIIcon(spSkillIcon, IconDefineGameData.ICON_DEF_SKILL, row.Icon);
        lbSkillState.Text = row.TypeDescription;
        // A cost or cooldown of 0 is left out. The separator appears only when both remain, and
        // with neither the label is empty.
        string[] terms = [row.NeedMp > 0 ? GetUIString(Price, row.NeedMp.ToText()) : "", row.ColdDown > 0 ? GetUIString(Cooldown, row.ColdDown.ToText()) : ""];
        lbCooldown.Text = string.Join(" · ", terms.Where(static term => term.Length > 0));
    }

    /// <summary>The picture stands below the text, however long that is.</summary>
    private void ShowRange(bool isShown)
    {
        // Heights fall downwards, and end is the lower edge of what has been placed so far. Text
        // at 300 with a height of 200 ends at 100; a picture of 150 below it, after the gap of 20,
        // moves end to -70.
        var end = (int)lbSkillContent.Object.LocalPosition.Y - lbSkillContent.Height;
        manualPage.Object.LocalPosition = new Vector3(manualPage.Object.LocalPosition.X, end - Gap, 0);
        manualPage.Object.Active = isShown;
        if (isShown)
            end -= Gap + manualPage.Height;
        end = PlaceOffers(end);
        if (lbHoldHint.Object.Active)
        {
            // Placed by its centre, hence the half height. Only the height is taken off end, not
            // the gap, so the closing hint follows directly below.
            lbHoldHint.Object.LocalPosition = lbHoldHint.Object.LocalPosition with { Y = end - Gap - lbHoldHint.Height / 2f };
            end -= lbHoldHint.Height;
        }
        var hint = lbCloseHint.Object;
        hint.LocalPosition = hint.LocalPosition with { Y = end - Gap - lbCloseHint.Height / 2f };
        var top = paper.Object.LocalPosition.Y;
        // Adds a margin on both sides, so a text 740 wide gives 812. With top 400, end -70 and a
        // closing hint 30 high, the height is 470 + 40 + 30 = 540: the paper reaches 20 below the
        // hint.
        paper.SetSize(lbSkillContent.Width + 2 * Margin, (int)(top - end) + 2 * Gap + lbCloseHint.Height);
    }
}
