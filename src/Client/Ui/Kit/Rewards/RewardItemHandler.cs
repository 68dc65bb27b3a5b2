/*
 * Fills one cell with a reward of any type, in a big or a small layout. SetInfo clears the face
 * with Hide, stores the reward, puts up the frame and hands over to ShowHero, ShowWeapon, ShowRune
 * or, for the rest, ShowItem. These read the stored Size through IsBig, so it has to be set before
 * they run. Parts of the template may be null; the helpers Show and Fit pass over them. Hide
 * empties the face but not the stored reward, and the tints and colliders have setters of their
 * own that SetInfo doesn't call.
 */
using Runemarch.Client.Data;
using Runemarch.Client.State;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Kit;

public enum LayoutSize
{
    /// <summary>A card with a frame and a back.</summary>
    Big = 0,
    Small = 1,
    /// <summary>
    /// Laid out like Small, since the code mostly asks whether a size is Big. It drops the names of
    /// skills, weapons and runes; other pictures keep theirs.
    /// </summary>
    SmallNoName = 2,
}

public enum CardBackSprite
{
    Weapon = 0,
    Rune = 1,
}

/// <summary>Any reward: heroes, weapons and runes in their own cells, everything else as a picture with a name. Whatever the template lacks is left out.</summary>
public sealed partial class RewardItemHandler : Component
{
    /// <summary>
    /// Also tints the frame of a disabled card, so the frame turns partly transparent as well as
    /// grey.
    /// </summary>
    private static readonly Color disabledName = new(0.5f, 0.5f, 0.5f, 0.75f);

    // The card, and the tile of small layouts
    public SceneObject? m_cardBig;
    public Sprite? m_cardBigBackSprite;
    public Sprite? m_cardBigContentBorderSprite;
    public SceneObject? m_cardSmall;

    public HeroBigHandler? m_heroBig;
    public HeroHandler? m_heroSmall;
    public WeaponCardHandler? m_weaponCardBig;
    public WeaponSmallHandler? m_weaponCardSmall;

    // Parts that take the scale of one of two others, by layout
    public RuneListHandler? m_runeList;

    /// <summary>What a rune gives. Only cards have room for it.</summary>
    public Label? m_runeGift;
    public SceneObject? m_runeXForm;
    public SceneObject? m_runeXForm_big;
    public SceneObject? m_runeXForm_small;
    public Sprite? m_itemSprite;
    public Label? m_itemName;
    public Label? m_itemCount;
    public SceneObject? m_itemXForm;
    public SceneObject? m_itemXForm_big;
    public SceneObject? m_itemXForm_small;
    public SceneObject? m_itemSkillFrame;

    public SceneObject? m_onSelectFxBig;
    public SceneObject? m_onSelectFxSmall;
    public SceneObject? m_onShowContentFxBig;
    public SceneObject? m_onShowContentFxSmall;

    /// <summary>Amounts as numbers alone, runes by how rare they are.</summary>
    public bool m_shortenName;

    /// <summary>
    /// Type, id and count are written by SetInfo alone and outlast Hide, because a later touch
    /// reads them to open the details.
    /// </summary>
    public int RewardType { get; private set; }

    public int RewardID { get; private set; }

    public int RewardCount { get; private set; }

    /// <summary>Of a weapon or rune; -1 for everything else.</summary>
    public int Rarity { get; private set; } = -1;

    public LayoutSize Size { get; private set; }

    private bool IsBig => Size == LayoutSize.Big;

    /// <summary>The tables know the reward.</summary>
    public static bool CheckRewardInfo(int type, int id) => type switch
    {
        GameDef.REWARD_TYPE_HERO => ManagerHero.Instance.GetItem(id) is not null,
        GameDef.REWARD_TYPE_WEAPON => ManagerWeapon.Instance.GetItem(id) is not null,
        GameDef.REWARD_TYPE_RUNE => ManagerRune.Instance.GetItem(id) is not null,
        GameDef.REWARD_TYPE_DROP => GameData.Instance.GetDropData(id) is not null,
        GameDef.REWARD_TYPE_SKIN => ManagerHero.Instance.GetSkin(id) is not null,
        GameDef.REWARD_TYPE_SKILL => ManagerSkill.Instance.GetItem(id) is not null,
        GameDef.REWARD_TYPE_GASHA => ManagerGashapon.Instance.GetItem(id) is not null,
        GameDef.REWARD_TYPE_CHEST => GameData.Instance.GetChestData(id) is not null,
        _ => true,
    };

    /// <param name="active">False for a card that is turned over later.</param>
    /// <param name="resize">Pictures of chests and drops take their own size.</param>
    /// <returns>False for a pack that doesn't exist.</returns>
    public bool SetInfo(int type, int id, int count, LayoutSize size, bool active, bool resize = false)
    {
        // Hiding comes first because the last reward may have used another cell or layout, which
        // the steps below wouldn't turn off.
        Hide();
        (RewardType, RewardID, RewardCount, Rarity, Size) = (type, id, count, -1, size);
        ShowFrame(active);
        Show(m_itemCount, false);
        switch (type)
        {
            case GameDef.REWARD_TYPE_HERO:
                ShowHero(id, 0, null, active);
                return true;
            case GameDef.REWARD_TYPE_SKIN:
                // An id without a skin leaves the frame empty, yet the result is still true. A
                // known skin gives the hero and its place among that hero's looks for the big
                // cell, while the small cell takes the skin id.
                if (ManagerHero.Instance.GetSkin(id) is { } skin)
                    ShowHero(skin.heroID, skin.indexInHero, id, active);
                return true;
            case GameDef.REWARD_TYPE_WEAPON:
                ShowWeapon(active);
                return true;
            case GameDef.REWARD_TYPE_RUNE:
                ShowRune(active);
                return true;
            default:
                return ShowItem(active, resize);
        }
    }

    /// <summary>The face is bare: nothing of the last reward is left.</summary>
    public void Hide()
    {
        // A list of nullable parts lets one loop serve every template. The count isn't in it, so
        // both SetInfo methods turn that off themselves.
        foreach (var part in (ReadOnlySpan<SceneObject?>)
            [m_itemSkillFrame, m_cardBig, m_cardBigBackSprite?.Object, m_cardBigContentBorderSprite?.Object, m_cardSmall, m_heroBig?.Object, m_heroSmall?.Object,
             m_weaponCardBig?.Object, m_weaponCardSmall?.Object, m_runeXForm, m_itemXForm, m_onSelectFxBig, m_onSelectFxSmall])
            Show(part, false);
    }

    /// <summary>What can't be taken is grey.</summary>
    public void SetItemEnable(bool enable)
    {
        // The picture goes grey but stays opaque, while the name also becomes partly transparent.
        if (m_itemSprite is not null)
            m_itemSprite.Color = enable ? Color.White : Color.Gray;
        if (m_itemName is not null)
            m_itemName.Color = enable ? Color.White : disabledName;
    }

    public void SetCardEnabledState(bool enabledState)
    {
        foreach (var sprite in (ReadOnlySpan<Sprite?>)[m_cardBigBackSprite, m_cardBigContentBorderSprite])
        {
            if (sprite is not null)
                sprite.Color = enabledState ? Color.White : disabledName;
        }
    }

    /// <summary>Whether heroes, weapons and runes take touches.</summary>
    public void EnableCollider(bool val)
    {
        // Both layouts are covered, whichever is showing, so the setting still holds when the size
        // changes. The item picture isn't in the list: its touches come through ListenToTouch.
        foreach (var cell in (ReadOnlySpan<Component?>)[m_heroBig, m_heroSmall, m_weaponCardBig, m_weaponCardSmall, m_runeList])
        {
            if (cell?.Get<Collider>() is { } collider)
                collider.Enabled = val;
        }
    }

    public void SetEventListener(bool active) => EnableCollider(active);

    private static void Show(SceneObject? part, bool show)
    {
        if (part is not null)
            part.Active = show;
    }

    private static void Show(Component? part, bool show) => Show(part?.Object, show);

    /// <summary>
    /// With active false, nothing of the frame appears, though the content is still filled in for
    /// the moment when the card is turned.
    /// </summary>
    private void ShowFrame(bool active)
    {
        Show(m_cardBig, IsBig && active);
        Show(m_cardBigContentBorderSprite, IsBig && active);
        Show(m_cardSmall, !IsBig && active);
    }

    /// <summary>
    /// The big cell needs the hero and the number of the look; the small one takes a skin id, or
    /// the hero when skinID is null. A template without the cell for this layout shows no hero.
    /// </summary>
    private void ShowHero(int heroID, int look, int? skinID, bool active)
    {
        if (IsBig && m_heroBig is not null)
        {
            m_heroBig.Object.Active = active;
            // A cell may be used again, so a lock from earlier use is taken off before the hero is
            // set.
            m_heroBig.isLock = false;
            m_heroBig.SetHero(heroID, look);
        }
        else if (!IsBig && m_heroSmall is not null)
        {
            m_heroSmall.Object.Active = active;
            if (skinID is { } skin)
                m_heroSmall.SetSkin(skin);
            else
                m_heroSmall.SetHero(heroID);
        }
    }

    /// <summary>Weapons bring their own frame.</summary>
    private void ShowWeapon(bool active)
    {
        // SetInfo has already put up the frame for this size, so it has to be taken away again
        // here.
        Show(m_cardBig, false);
        Show(m_cardSmall, false);
        if (IsBig && m_weaponCardBig is not null)
        {
            m_weaponCardBig.SetActive(active);
            m_weaponCardBig.SetInfo(RewardID, RewardCount, EnumWeaponDisplayMode.Normal, eShowType.INFO);
            m_weaponCardBig.InitClickEvent(EnumWeaponDisplayMode.Normal);
            // Rarity is read after SetInfo, when the cell knows its weapon. If the template has no
            // such cell, it stays at the -1 that was set before.
            Rarity = m_weaponCardBig.Rarity;
        }
        else if (!IsBig && m_weaponCardSmall is not null)
        {
            m_weaponCardSmall.SetActive(active);
            m_weaponCardSmall.SetInfo(RewardID, true);
            m_weaponCardSmall.SetNameShow(Size != LayoutSize.SmallNoName);
            m_weaponCardSmall.InitPressEvent();
            Rarity = m_weaponCardSmall.Rarity;
        }
    }

    private void ShowRune(bool active)
    {
        Show(m_runeXForm, active);
        Fit(m_runeXForm, m_runeXForm_big, m_runeXForm_small);
        Show(m_runeGift, IsBig);
        // The abilities are joined as "first, second". An unknown rune gives an empty text, which
        // also removes the text of the rune before. Without the label the right side isn't
        // evaluated at all.
        m_runeGift?.Text = string.Join(", ", ManagerRune.Instance.GetItem(RewardID)?.Ability.Select(static ability => ability.AbilityText) ?? []);
        if (m_runeList is null)
            return;
        // The rune has to be set before Rarity is read from the list below.
        m_runeList.SetRuneID(RewardID, RewardCount, EnumRuneDisplayMode.Normal, eShowType.INFO);
        m_runeList.InitClickEvent(EnumRuneDisplayMode.Normal);
        Rarity = m_runeList.Rarity;
        // Hiding the name wins over shortening it, so m_shortenName has no effect on the name in
        // SmallNoName.
        if (Size == LayoutSize.SmallNoName)
            m_runeList.SetNameShow(RuneListHandler.NameFormat.Hidden);
        else if (m_shortenName)
            m_runeList.SetNameShow(RuneListHandler.NameFormat.Shorten);
    }

    /// <summary>
    /// Copies the scale alone, not the position. Where the part or the model for this layout is
    /// missing, the old scale stays.
    /// </summary>
    private void Fit(SceneObject? part, SceneObject? big, SceneObject? small)
    {
        if (part is not null && (IsBig ? big : small) is { } model)
            part.LocalScale = model.LocalScale;
    }
}
