/*
 * Declares lobby sub-scenes, which mostly just give the base class a name, the handsOn setting and
 * the panels to show. Those with a body add a step around the base's enabling or disabling, such
 * as hiding banners or raising a flag. MatchAITime and ShowItemPack are static, so other code can
 * use them without holding the sub-scene.
 */
using Runemarch.Client.State;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Lobby;

public sealed class SubSceneEquipRune() : LobbySubScene("equip_rune", handsOn: true, "Panel_equip_rune");

public sealed class SubSceneEquipWeapon() : LobbySubScene("equip_weapon", handsOn: true, "Panel_equip_weapon");

/// <summary>
/// Two panels belong to this one sub-scene; the base takes as many names as are listed.
/// </summary>
public sealed class SubSceneFriend() : LobbySubScene("friend", handsOn: false, "Panel_friend", "Panel_friend_Add");

public sealed class SubSceneGuild() : LobbySubScene("guild", handsOn: true, "Panel_guild", "Panel_guild_war");

public sealed class SubSceneGuildLegend() : LobbySubScene("guild_legend", handsOn: true, "Panel_guild_Legend");

/// <summary>
/// The panel names go to the base exactly as written, capitals included, so a change of case hands
/// over a different name.
/// </summary>
public sealed class SubSceneHeadIcon() : LobbySubScene("head_icon", handsOn: false, "PANEL_head_icon");

public sealed class SubSceneHero() : LobbySubScene("hero", handsOn: true, "Panel_hero");

public sealed class SubSceneHeroEquip() : LobbySubScene("heroequip", handsOn: true, "Panel_hero_equip");

public sealed class SubSceneHeroStatus() : LobbySubScene("herostatus", handsOn: true, "Panel_hero_status");

public sealed class SubSceneJourney() : LobbySubScene("journey", handsOn: false, "Panel_journey");

public sealed class SubSceneLoginBonus() : LobbySubScene("login_bonus", handsOn: false, "Panel_login_bonus");

public sealed class SubSceneLottery() : LobbySubScene("lottery", handsOn: false, "Panel_lottery");

public sealed class SubSceneMail() : LobbySubScene("mail", handsOn: false, "Panel_mail");

public sealed class SubSceneNews() : LobbySubScene("news", handsOn: true, "Panel_news");

public sealed class SubScenePlayerInfo() : LobbySubScene("playerinfo", handsOn: true, "Panel_Playerinfo");

public sealed class SubSceneRune() : LobbySubScene("rune", handsOn: false, "Panel_rune");

public sealed class SubSceneSkill() : LobbySubScene("skill", handsOn: false, "Panel_skill");

public sealed class SubSceneWeapon() : LobbySubScene("weapon", handsOn: false, "Panel_weapon");

/// <summary>Shows nothing: the shop for money is a tab of the shop.</summary>
public sealed class SubSceneShopCash() : LobbySubScene("shopcash", handsOn: false)
{
    /// <summary>
    /// No panel is named, so there is nothing to load: progress is set to 1 at once and the base's
    /// enabling is not run.
    /// </summary>
    protected override void OnSceneEnabled() => Progress = 1;
}

public sealed class SubSceneShowVs() : LobbySubScene("showvs", handsOn: false, "Panel_showvs")
{
    /// <summary>
    /// Reached only through MatchAITime, which passes the number on unchanged and checks no range.
    /// A limit of 5 seconds is written as 5000.
    /// </summary>
    private static readonly WorldValue<int> matchAITime = new();

    /// <summary>Milliseconds that the search for players may take before the computer steps in.</summary>
    public static int MatchAITime
    {
        get => matchAITime.Value;
        set => matchAITime.Value = value;
    }
}

public sealed class SubSceneDailyBonus() : LobbySubScene("dailybonus", handsOn: true, "PANEL_daily_bonus")
{
    protected override void OnSceneEnabled()
    {
        // The banners go before the base's enabling starts.
        PanelFrame.HideBanners();
        base.OnSceneEnabled();
    }
}

public sealed class SubSceneItemPack() : LobbySubScene("itempack", handsOn: true, "Panel_item_pack")
{
    /// <summary>Card packs are being opened, and the lobby's events wait.</summary>
    public static bool ShowItemPack
    {
        // The flag is kept in ShopState, not here, so this property and direct readers of
        // ShopState see the same value.
        get => ShopState.Instance.ShowItemPack;
        set => ShopState.Instance.ShowItemPack = value;
    }

    protected override void OnSceneEnabled()
    {
        // Raised before the base's enabling, so whatever that runs sees the flag already. It is a
        // plain yes or no, not a count: enabling twice still needs only one disabling to lower it.
        ShowItemPack = true;
        PanelFrame.HideBanners();
        base.OnSceneEnabled();
    }

    protected override void OnSceneDisabled()
    {
        // This is the counterpart of OnSceneEnabled. Without it the flag would stay up after the
        // sub-scene has gone.
        ShowItemPack = false;
        base.OnSceneDisabled();
    }
}
