/*
 * Fills a rune cell that can be used again and again. SetRuneID is the main way in: it clears the
 * cell, stores the id, count and show type, and then brings back what applies to the new rune. The
 * static row supplies the icon, while the rune from ManagerRune supplies texts, rarity and
 * selection, so a cell can have an icon without texts. The other methods adjust single parts and
 * belong after SetRuneID, which resets most of them. A click or long press opens the details with
 * the values stored at that moment.
 */
using System.Globalization;
using System.Numerics;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.State;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Kit;

/// <summary>A rune, in a list or in the place of a rune page.</summary>
public sealed class RuneListHandler : Component
{
    public enum NameFormat
    {
        Hidden = 0,
        /// <summary>Only how rare it is.</summary>
        Shorten = 1,
        Full = 2,
    }

    /// <summary>
    /// The short titles follow this number by rarity: rarity 2 reads text 52.
    /// </summary>
    private const int FirstShortTitle = 50;
    private const float GrowTime = 0.2f;

    public SceneObject runeLabelID = null!;
    public SceneObject runeLabelCount = null!;

    /// <summary>The name; the description stands in the second one.</summary>
    public SceneObject runeLabelName1 = null!;
    public SceneObject runeLabelName2 = null!;
    public Label lbNeedLv = null!;
    public SceneObject runeSprite = null!;
    public Sprite spRuneBack = null!;

    /// <summary>Flows around unique runes.</summary>
    public SceneObject? runeFlow;
    public Sprite runeShadow = null!;
    public UISwitch? btnSelect;

    /// <summary>
    /// Only kept to be handed to the details panel.
    /// </summary>
    private eShowType _showType;

    public int RuneID { get; private set; }

    public int RuneCount { get; private set; }

    /// <summary>0 without a rune.</summary>
    public int Rarity { get; private set; }

    public SceneObject? RuneFlow => runeFlow;

    private Sprite Icon => runeSprite.Get<Sprite>()!;

    public void SetRuneID(int id, int count, EnumRuneDisplayMode mode, eShowType type)
    {
        // First of all, so that nothing of the previous rune is left when the new one lacks a
        // part.
        Clear();
        (RuneID, RuneCount, _showType) = (id, count, type);
        var row = GameData.Instance.GetRunesData(id);
        var rune = row is null ? null : ManagerRune.Instance.GetItem(id);
        Rarity = rune?.Rarity ?? 0;
        if (row is not null)
            ShowIcon(row, mode, rune is { IsSelected: true });
        if (rune is not null)
            ShowTexts(rune);
        if (runeFlow is not null)
            runeFlow.Active = rune is { IsUnique: true };
        // A negative count leaves the label empty. Otherwise the number is written, but Clear has
        // hidden the label, so it appears only after SetCountShow(true).
        if (count >= 0)
            Write(runeLabelCount, count.ToString(CultureInfo.InvariantCulture));
        // Keeps the icon square at the width it has now.
        Icon.Height = Icon.Width;
        runeSprite.Active = row is not null;
        // An empty place can't be dragged.
        SetDragEnable(row is not null);
    }

    /// <summary>A negative count changes nothing.</summary>
    public void SetRuneCount(int count)
    {
        if (count < 0)
            return;
        RuneCount = count;
        Write(runeLabelCount, count.ToString(CultureInfo.InvariantCulture));
    }

    public void SetCountShow(bool show) => runeLabelCount.Active = show;

    public void SetDescriptionShow(bool show) => runeLabelName2.Active = show;

    public void SetNameShow(bool show) => runeLabelName1.Active = show;

    public void SetNameShow(NameFormat state)
    {
        // Full needs a rune known to ManagerRune and Shorten a rarity above 0; failing that, the
        // label keeps its text and is still shown.
        runeLabelName1.Active = state != NameFormat.Hidden;
        if (state == NameFormat.Full && ManagerRune.Instance.GetItem(RuneID) is { } rune)
            Write(runeLabelName1, rune.Name);
        else if (state == NameFormat.Shorten && Rarity > 0)
            Write(runeLabelName1, GameData.GetUIString(PanelUiDefine.ABILLITY_TITLE_SHORT, FirstShortTitle + Rarity));
    }

    public void SetNeedLv(bool state, string text)
    {
        lbNeedLv.Object.Active = state;
        lbNeedLv.Text = text;
    }

    public void SetBackColor(Color c) => spRuneBack.Color = c;

    /// <summary>The place under the rune: 0 locked, 1 open, and the same for the golden one.</summary>
    public void SetRuneSlotType(byte type) => spRuneBack.SpriteName = type switch
    {
        0 => "eq_RuneRootLock",
        2 => "eq_RuneRootLock_gold",
        3 => "goldRuneBack",
        _ => "eq_RuneRoot",
    };

    public void SetColor(Color c)
    {
        // The back of the cell isn't included; SetBackColor sets that.
        Icon.Color = c;
        foreach (var label in (ReadOnlySpan<SceneObject>)[runeLabelName1, runeLabelName2, runeLabelCount])
            label.Get<Label>()!.Color = c;
    }

    /// <summary>The details pop up out of the cell, and go back into it.</summary>
    public void ShowRuneAnime(bool isShow)
    {
        if (isShow)
        {
            // The shadow waits until the icon has its full size.
            runeSprite.ScaleTo(1, GrowTime).OnComplete(() => runeShadow.Object.Active = true);
            return;
        }
        // A growth still running would go on changing the scale that is set next.
        Object.Host!.Tweens.Stop(runeSprite, TweenKind.Scale);
        runeSprite.LocalScale = Vector3.One;
        runeShadow.Object.Active = false;
    }

    /// <summary>
    /// The id is read when the event fires, so a cell that gets another rune needs no new call for
    /// it, only for a change of mode.
    /// </summary>
    public void InitClickEvent(EnumRuneDisplayMode mode) =>
        ItemCells.ShowDetailsOn(this, mode == EnumRuneDisplayMode.Choice, _ => ShowDetails());

    public void SetDragEnable(bool enable)
    {
        // Cells without the drag component pass through here unchanged.
        if (Get<UIDragDropRune>() is { } drag)
            drag.interactable = enable;
    }

    public void SetActive(bool active) => Object.Active = active;

    protected override void OnCreated()
    {
        runeSprite.LocalScale = Vector3.One;
        // Chinese and Japanese names are short and need height, English ones need one line.
        var isEnglish = VynGlobal.Instance.languageMode == VynGlobal.eLanguageMode.ENG;
        var (width, height) = isEnglish ? (155, 25) : (170, 50);
        runeLabelName1.Get<Label>()!.SetSize(width, height);
    }

    /// <summary>
    /// Empties and hides the optional parts; callers of SetRuneID must show the count, the
    /// description and the needed level again if they want them.
    /// </summary>
    private void Clear()
    {
        Icon.SpriteName = "";
        Write(runeLabelID, "");
        foreach (var label in (ReadOnlySpan<SceneObject>)[runeLabelName1, runeLabelName2, runeLabelCount])
        {
            Write(label, "");
            label.Active = false;
        }
        lbNeedLv.Object.Active = false;
        runeShadow.Object.Active = false;
        if (btnSelect is not null)
            btnSelect.Object.Active = false;
    }

    private void ShowIcon(RunesGameData row, EnumRuneDisplayMode mode, bool isSelected)
    {
        Write(runeLabelID, row.id.ToString(CultureInfo.InvariantCulture));
        var isGray = mode is EnumRuneDisplayMode.Enabled or EnumRuneDisplayMode.Disabled;
        // Enabled and Disabled ask for the picture under the negated shape number, so shape 7
        // becomes -7, and they go without the shadow.
        PanelBase.SetUIIcon(Icon, IconDefineGameData.ICON_DEF_RUNE, isGray ? -row.Shape : row.Shape);
        runeShadow.Object.Active = !isGray;
        // The mode's tint wins over the count. In the other modes a count of exactly 0 darkens the
        // cell, while a negative one leaves it white.
        SetColor(mode switch
        {
            EnumRuneDisplayMode.Enabled => ItemCells.EnabledTint,
            EnumRuneDisplayMode.Disabled => ItemCells.DisabledTint,
            _ => RuneCount == 0 ? ItemCells.darkCard : Color.White,
        });
        // The switch was hidden by Clear and returns only in Choice mode, set to the rune's
        // current selection.
        if (btnSelect is null || mode != EnumRuneDisplayMode.Choice)
            return;
        btnSelect.Object.Active = true;
        btnSelect.SetToggle(isSelected);
    }

    private void ShowTexts(SingleRune rune)
    {
        Write(runeLabelName1, rune.Name);
        runeLabelName1.Active = true;
        // Written but left hidden until SetDescriptionShow(true).
        Write(runeLabelName2, rune.Description);
        runeLabelName2.Get<Label>()!.FontSize = 34;
    }

    /// <summary>
    /// ItemCells drops the request for an id of 0 or less, or when the panel is already open. The
    /// cell's position and scale go along for the panel's animation.
    /// </summary>
    private void ShowDetails() => ItemCells.ShowDetails(new ShowWeaponPram
    {
        ItemId = RuneID,
        ItemType = eShowItemType.RUNE,
        ShowType = _showType,
        count = RuneCount,
        useAnim = true,
        oPos = Object.Position,
        oScale = Object.LocalScale,
    });

    /// <summary>
    /// The object must carry a Label itself; one on a child isn't looked for.
    /// </summary>
    private static void Write(SceneObject label, string text) => label.Get<Label>()!.Text = text;
}
