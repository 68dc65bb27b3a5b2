/*
 * Shows a reward, or an icon that the caller picks, as a picture with a name, and answers a touch
 * on it. ShowItem is the last step of the reward's SetInfo, when type, id, count and size are
 * already stored: LookOf turns them into an ItemLook, and ShowPicture puts that on the sprite. The
 * SetInfo here is given its icon directly and goes past LookOf. One card can be filled many times,
 * so ShowPicture also undoes the size and scale of the reward before. A touch reads the stored
 * reward at that moment and opens a panel for it.
 */
using System.Numerics;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.State;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Kit;

/// <summary>Rewards that are a picture with a name.</summary>
public sealed partial class RewardItemHandler
{
    private const int SkillSize = 119;
    private const int LargestIcon = 210;
    private const int BigIcon = 180;
    private const int SmallIcon = 134;
    private const int BigNameWidth = 200;
    private const float TreasureScale = 1.3f;

    /// <summary>Of the picture, as its template has it.</summary>
    private (int Width, int Height)? ownSize;

    /// <summary>
    /// A limit belongs to the higher picture: a count equal to REWARD_LEVEL_MONEY_2 already gets
    /// REWARD_ICON_MONEY_2. The arms are tested from the top, so the levels have to rise.
    /// </summary>
    public static int GetMoneyNumSprite(int RewardNum) => RewardNum switch
    {
        < GameDef.REWARD_LEVEL_MONEY_2 => GameDef.REWARD_ICON_MONEY_1,
        < GameDef.REWARD_LEVEL_MONEY_3 => GameDef.REWARD_ICON_MONEY_2,
        _ => GameDef.REWARD_ICON_MONEY_3,
    };

    public static int GetCraftingNumSprite(int RewardNum) => RewardNum switch
    {
        < GameDef.REWARD_LEVEL_CRAFT_2 => GameDef.REWARD_ICON_CRAFT_1,
        < GameDef.REWARD_LEVEL_CRAFT_3 => GameDef.REWARD_ICON_CRAFT_2,
        _ => GameDef.REWARD_ICON_CRAFT_3,
    };

    public static int GetUpgradeStoneNumSprite(int RewardNum) => RewardNum switch
    {
        < GameDef.REWARD_LEVEL_UPSTONE_2 => GameDef.REWARD_ICON_UPSTONE_1,
        < GameDef.REWARD_LEVEL_UPSTONE_3 => GameDef.REWARD_ICON_UPSTONE_2,
        _ => GameDef.REWARD_ICON_UPSTONE_3,
    };

    /// <summary>Any picture of the icon table under a name of the screen's own. What a touch explains stays the reward set before.</summary>
    public void SetInfo(int IconType, int IconID, string ItemName, LayoutSize size, bool active)
    {
        Hide();
        (Rarity, Size) = (-1, size);
        ShowFrame(active);
        // The count isn't among the parts that Hide clears, so an "x3" of the last pack would
        // stay.
        Show(m_itemCount, false);
        Show(m_itemXForm, active);
        WriteName(ItemName.Replace('_', '\n'));
        if (m_itemSprite is not null)
        {
            // Of a hero a small picture shows the face.
            var isFace = !IsBig && IconType == IconDefineGameData.ICON_DEF_HERO_SKIN;
            m_itemSprite.type = isFace ? UIBasicSprite.Type.Inner : UIBasicSprite.Type.Simple;
            PanelBase.SetUIIcon(m_itemSprite, IconType, IconID, resize: true, changeSize: true, LargestIcon, isFace ? SmallIcon : BigIcon);
            // This has to follow SetUIIcon, which is told to resize the picture and would
            // otherwise decide the size of the face.
            if (isFace)
                m_itemSprite.SetSize(SmallIcon, SmallIcon);
            ListenToTouch(m_itemSprite);
        }
        Fit(m_itemXForm, m_itemXForm_big, m_itemXForm_small);
    }

    private bool ShowItem(bool active, bool resize)
    {
        Show(m_itemSkillFrame, RewardType == GameDef.REWARD_TYPE_SKILL);
        Fit(m_itemXForm, m_itemXForm_big, m_itemXForm_small);
        // Without a look the picture's root stays as Hide left it. Just an unknown pack is
        // reported to the caller; an unknown skill, drop or chest still returns true.
        if (LookOf(resize) is not { } look)
            return RewardType != GameDef.REWARD_TYPE_GASHA;
        Show(m_itemXForm, active);
        if (m_itemName is not null)
            m_itemName.Width = IsBig ? BigNameWidth : look.NameWidth;
        WriteName(look.Name);
        if (m_itemSprite is not null)
            ShowPicture(m_itemSprite, look);
        // SetInfo has turned the count off, so a single pack shows no number; three packs show
        // "x3".
        if (RewardType == GameDef.REWARD_TYPE_GASHA && RewardCount > 1 && m_itemCount is not null)
        {
            m_itemCount.Text = $"x{RewardCount}";
            Show(m_itemCount, true);
        }
        return true;
    }

    private void ShowPicture(Sprite picture, ItemLook look)
    {
        var isFace = !IsBig && look.IconType == IconDefineGameData.ICON_DEF_HERO_SKIN;
        picture.type = isFace ? UIBasicSprite.Type.Inner : UIBasicSprite.Type.Simple;
        // Taken once, before this method first changes the size. Taken later, the 119 of a skill
        // or the size of some icon would become the measure for the rewards after it.
        ownSize ??= (picture.Width, picture.Height);
        // The card may have shown a skill before.
        var (width, height) = RewardType == GameDef.REWARD_TYPE_SKILL ? (SkillSize, SkillSize) : ownSize.Value;
        // A picture that stays keeps the size that it took for itself.
        if (!look.TakesOwnSize || isFace)
            picture.SetSize(width, height);
        PanelBase.SetUIIcon(picture, look.IconType, look.Icon, look.TakesOwnSize);
        // The sprite's name is read after SetUIIcon, so that it is the name of the new picture.
        // The scale is written for other rewards too, or the 1.3 of a treasure would stay on the
        // next one.
        var isTreasure = RewardType == GameDef.REWARD_TYPE_CHEST && picture.SpriteName.Contains("treasure", StringComparison.Ordinal);
        picture.Object.LocalScale = new Vector3(isTreasure ? TreasureScale : 1);
        ListenToTouch(picture);
    }

    /// <summary>
    /// Null stands for an id that its table doesn't know. Types without a case of their own go to
    /// Amount, with the type itself as the icon number, so they are never null.
    /// </summary>
    private ItemLook? LookOf(bool resize)
    {
        switch (RewardType)
        {
            case GameDef.REWARD_TYPE_SKILL:
                return ManagerSkill.Instance.GetItem(RewardID) is { } skill
                    ? new ItemLook(IconDefineGameData.ICON_DEF_SKILL, RewardID, Size == LayoutSize.SmallNoName ? "" : Lines(skill.Name), 360, false)
                    : null;
            // A drop with icontype 0 has no icon of its own and borrows the picture of its reward
            // type; then the caller's resize decides about the size. A drop's own icon keeps its
            // own size whatever the caller asks.
            case GameDef.REWARD_TYPE_DROP or GameDef.REWARD_TYPE_DROP_CHOICE:
                return GameData.Instance.GetDropData(RewardID) switch
                {
                    null => null,
                    { icontype: 0 } drop => new ItemLook(IconDefineGameData.ICON_DEF_REWARD, RewardType, Lines(drop.name), 280, resize),
                    var drop => new ItemLook(drop.icontype, drop.iconid, Lines(drop.name), 280, true),
                };
            // As with drops, nIcon 0 falls back to the picture of the reward type, but a pack's
            // picture takes its own size in both cases.
            case GameDef.REWARD_TYPE_GASHA:
                return ManagerGashapon.Instance.GetItem(RewardID) switch
                {
                    null => null,
                    { nIcon: 0 } pack => new ItemLook(IconDefineGameData.ICON_DEF_REWARD, RewardType, Lines(pack.szName), 280, true),
                    var pack => new ItemLook(IconDefineGameData.ICON_DEF_SHOP_AND_GASHA, pack.nIcon, Lines(pack.szName), 280, true),
                };
            case GameDef.REWARD_TYPE_CHEST:
                return GameData.Instance.GetChestData(RewardID) is { } chest
                    ? new ItemLook(IconDefineGameData.ICON_DEF_CHEST, chest.ShapeClose, chest.Name, 190, resize)
                    : null;
            // For crafting material, money and upgrade stones the count chooses the picture too,
            // not just the text.
            case GameDef.REWARD_TYPE_CRAFTING:
                return Amount(IconDefineGameData.ICON_DEF_REWARD_ICON, GetCraftingNumSprite(RewardCount));
            case GameDef.REWARD_TYPE_MONEY:
                return Amount(IconDefineGameData.ICON_DEF_REWARD_ICON, GetMoneyNumSprite(RewardCount));
            case GameDef.REWARD_TYPE_UPGRADE_STONE:
                return Amount(IconDefineGameData.ICON_DEF_REWARD_ICON, GetUpgradeStoneNumSprite(RewardCount));
            default:
                return Amount(IconDefineGameData.ICON_DEF_REWARD, RewardType);
        }
    }

    private ItemLook Amount(int iconType, int icon) => new(iconType, icon, Lines(AmountText()), 190, true);

    private string AmountText()
    {
        var name = GameData.GetRewardName(RewardType, 0);
        // Whole division: a count of 150 is written as 2, and one below 60 as 0.
        if (RewardType == GameDef.REWARD_TYPE_CHEST_TIME)
            return $"{name} {RewardCount / 60}";
        // A negative count leaves the name alone. Zero is still written as an amount.
        if (RewardCount < 0)
            return name;
        // With a count of 5 a card reads "name 5" and a small tile "name x 5".
        if (!m_shortenName)
            return IsBig ? $"{name} {RewardCount}" : $"{name} x {RewardCount}";
        // In short form these types show the bare number, and the others the bare name without
        // their count.
        var isCurrency = RewardType is GameDef.REWARD_TYPE_ENERGY or GameDef.REWARD_TYPE_CRAFTING or GameDef.REWARD_TYPE_UPGRADE_STONE
            or GameDef.REWARD_TYPE_MONEY or GameDef.REWARD_TYPE_GOLD;
        return isCurrency ? $"{RewardCount}" : name;
    }

    /// <summary>
    /// An underscore in a name marks a line break.
    /// </summary>
    private static string Lines(string name) => name.Replace('_', '\n');

    private void WriteName(string name)
    {
        if (m_itemName is not null)
            m_itemName.Text = name;
    }

    /// <summary>
    /// The listener is assigned, not added, so filling the card again doesn't make one touch count
    /// twice.
    /// </summary>
    private void ListenToTouch(Sprite picture) => UIEventListener.Get(picture).onClick = OnBtnShowReward;

    private void OnBtnShowReward(SceneObject go)
    {
        var panels = PanelManager.Instance;
        // The type is 0 until a reward has been set, as on a card that got just an icon, and then
        // there is nothing to explain.
        if (RewardType < 1)
            return;
        if (RewardType == GameDef.REWARD_TYPE_SKILL && !panels.PanelIsActive(ShowSkillParam.PanelName))
        {
            // A skill that the table doesn't know opens nothing, not even the general panel.
            if (ManagerSkill.Instance.GetItem(RewardID) is { } skill)
                panels.SetPanelActive(ShowSkillParam.PanelName, true, new ShowSkillParam
                {
                    ID = RewardID,
                    title = skill.Name,
                    content = GameData.Instance.GetSkillFormatDes(RewardID, null),
                    showType = SkillShowMode.Equip,
                });
        }
        else if (!panels.PanelIsActive(ShowRewardParam.PanelName))
        {
            panels.SetPanelActive(ShowRewardParam.PanelName, true, new ShowRewardParam { rewardType = RewardType, rewardID = RewardID, rewardCount = RewardCount });
        }
    }

    /// <summary>
    /// NameWidth counts in small layouts; a big card uses BigNameWidth. TakesOwnSize lets SetUIIcon
    /// choose the size instead of the template's.
    /// </summary>
    private readonly record struct ItemLook(int IconType, int Icon, string Name, int NameWidth, bool TakesOwnSize);
}
