/*
 * Holds a fixed table of text numbers, grouped by the PanelUiDefine value they belong to. There is
 * no logic here: a check can walk All and look up each pair of group and number among the texts
 * that were built. The list is kept by hand, so it has to change together with the screens: a
 * number that is left out goes unchecked, and one that no screen uses any more still demands its
 * text.
 */
using Runemarch.Client.Data;

namespace Runemarch.Tools.Content.Design;

/// <summary>
/// The numbers of the texts that the screens ask for. A missing one would only leave an empty place, so the build looks for them.
/// Texts that only layouts or other tables name stand beside these and aren't listed.
/// </summary>
internal static class NeededTexts
{
    /// <summary>
    /// A number means something only within its group: 1 under COMMON and 1 under PANEL_FRAME are
    /// two texts. Gaps are meant to be there, as PANEL_MAIL asks for 3 and 5 and says nothing of 4.
    /// Each group has one entry and its numbers rise without repeats; keep it so, since then a new
    /// number has one place to go and a double is easy to see. The compiler checks the names of the
    /// groups but not the numbers, which are plain integers. "readonly" guards the reference alone,
    /// so whoever reads the arrays must leave their elements as they are.
    /// </summary>
    public static readonly (PanelUiDefine Group, int[] Numbers)[] All =
    [
        (PanelUiDefine.COMMON, [1, 2, 4, 6, 8, 9, 11, 12, 13, 14, 15, 16, 17, 18, 19, 20, 21, 24, 27, 28, 32, 33, 34, 35, 37, 38, 39, 40, 42, 44, 45, 46, 49, 50, 51, 52, 53, 54, 55, 56, 57, 58, 59, 60, 61, 62, 63, 65, 66, 67, 68, 69, 76, 81, 82, 83, 84, 86, 87, 88, 89, 90]),
        (PanelUiDefine.PANEL_FRAME, [1, 2, 3, 4, 6, 7, 9, 13]),
        (PanelUiDefine.PANEL_SHOW_WEAPON, [1, 2, 3, 4, 5, 7]),
        (PanelUiDefine.PANEL_SHOP_CASH, [2, 3, 5, 6, 7, 11, 12, 14]),
        (PanelUiDefine.PANEL_SHOP, [1, 2, 3, 4, 9, 13, 18, 19, 20, 21, 22, 23, 27]),
        (PanelUiDefine.PANEL_MSGBOX, [1, 2, 3, 6, 7, 8, 9, 20, 21, 23, 24, 25, 26, 27, 29, 31, 32, 33, 34, 35, 42, 44, 45, 47, 48, 55, 56, 57]),
        (PanelUiDefine.PANEL_CONFIG, [35, 41, 42, 43, 44, 45, 46, 47, 48, 53, 54, 66, 67, 68, 70]),
        (PanelUiDefine.PANEL_RUNE, [1, 2, 4, 5, 6, 7, 8, 9]),
        (PanelUiDefine.PANEL_ITEM_PACK, [1, 2, 4, 5, 7, 8, 9, 10]),
        (PanelUiDefine.PANEL_LOBBY_CENTER, [1, 5, 6, 7, 8, 9, 15, 19, 20, 21, 22, 23, 25, 26, 27, 28, 29, 30, 35, 36, 37, 38, 39, 40, 41, 42, 43, 44, 45, 46, 47, 48, 50, 51, 52, 53, 54, 55, 56, 57, 58, 59, 60, 61, 72, 73, 76, 77, 78, 80, 87, 88, 89, 90, 96, 98, 99, 100, 101, 104, 105, 106, 107, 108, 109, 110, 111, 112, 113, 114]),
        (PanelUiDefine.PANEL_EQUIP_RUNE, [2, 5, 6, 7, 8, 9]),
        (PanelUiDefine.PANEL_HERO_EQUIP, [1, 2, 3, 4, 10, 11, 12, 14, 15, 16, 18, 19, 20, 21, 22, 24, 25, 28, 29, 30, 31, 32, 33, 36, 37, 38, 39, 42]),
        (PanelUiDefine.PANEL_BATTLE, [14, 17, 20, 21, 22, 24, 25, 30, 31, 61, 63, 64, 85, 120, 121, 122, 123, 124, 125, 126, 130, 131, 133, 141, 142, 143, 144, 145, 146, 147, 148, 149, 150, 151, 152, 161, 162, 163, 164, 165]),
        (PanelUiDefine.PANEL_WEAPON, [1, 2, 5, 6, 7, 8, 9, 10, 11]),
        (PanelUiDefine.PANEL_HERO, [2, 3, 4, 5, 14, 15]),
        (PanelUiDefine.PANEL_HERO_STATUS, [9, 10]),
        (PanelUiDefine.PANEL_BATTLE_SUB, [5, 14]),
        (PanelUiDefine.PANEL_BATTLE_STORE, [1, 3, 7, 8, 9, 10, 11, 12, 13]),
        (PanelUiDefine.PANEL_PLAYER_INFO, [4, 5, 6, 14, 17, 20, 23, 24, 25, 26, 27, 28, 29, 30, 34, 36, 37, 38]),
        (PanelUiDefine.PANEL_MISSION, [1, 2, 3, 5, 6]),
        (PanelUiDefine.PANEL_MISSION_NOTE, [1, 2, 3, 4, 5, 6, 7, 8, 9]),
        (PanelUiDefine.PANEL_LOGIN_BONUS, [3, 4, 6, 10, 11, 12, 21, 22, 23, 24, 25, 26, 27, 29, 30, 31, 32, 33, 34, 35]),
        (PanelUiDefine.PANEL_LOTTERY, [3, 4, 5, 6, 8, 9]),
        (PanelUiDefine.PANEL_CHAT, [1, 2]),
        (PanelUiDefine.PANEL_MAIL, [3, 5]),
        (PanelUiDefine.PANEL_FRIEND, [3, 4, 6, 8, 9, 11, 13, 17, 18, 19, 20, 21, 24, 26, 27, 28, 29, 32, 38, 39]),
        (PanelUiDefine.PANEL_BATTLE_TUTORIAL, [1, 2, 3, 14, 15, 16, 17, 18, 19, 20, 21]),
        (PanelUiDefine.PANEL_LOGIN, [4, 7, 10, 11, 12, 31, 32, 47]),
        (PanelUiDefine.PANEL_AD, [6]),
        (PanelUiDefine.PANEL_PVP_REWARD, [1, 2, 3, 4, 5, 6, 8, 9, 10, 11, 12, 13, 14, 15, 17, 25]),
        (PanelUiDefine.PANEL_GUILD, [3, 14, 15, 20, 21, 40, 43, 44, 45, 46, 47, 49, 60, 61, 63, 67, 104, 105, 106, 107]),
        (PanelUiDefine.PANEL_DAILY_BONUS, [1]),
        (PanelUiDefine.PANEL_RANK_RESULT, [1, 2]),
        (PanelUiDefine.PANEL_PVP_EVENT, [1, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16, 17, 19, 20, 24]),
        (PanelUiDefine.FIGHT_MODE, [1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16, 17, 18, 19, 20]),
        (PanelUiDefine.RUNE_ABILLITY, [1, 3, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16, 17, 18, 19, 20, 21, 22, 23, 24, 25, 26, 27]),
        (PanelUiDefine.RUNE_ABILLITY_TITLE, [1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16, 17, 18, 19, 20, 21]),
        (PanelUiDefine.PAYMENT_ERROR, [1, 4]),
        (PanelUiDefine.RANK_NAME, [1, 2, 3, 4, 5, 6]),
        (PanelUiDefine.RANK_LEVEL, [1, 2, 3, 4, 5]),
        (PanelUiDefine.LOGIN_ERROR, [1, 2, 3, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16, 17, 18, 19, 20, 21, 22, 23, 24, 25, 26]),
        (PanelUiDefine.ABILLITY_TITLE_SHORT, [21, 22, 23, 24, 51, 52, 53, 54]),
        (PanelUiDefine.GUILD_ERROR, [1, 2, 3, 4, 5, 6, 7, 9, 10, 11, 12, 13]),
        (PanelUiDefine.GUILD_GRADE, [1, 2, 3, 4, 5]),
        (PanelUiDefine.GUILD_NOTIFY, [1, 2, 3, 4, 5, 6, 7, 11, 12, 13, 14]),
        (PanelUiDefine.LOCAL_NOTIFICATION, [1, 2]),
        (PanelUiDefine.NOTICE_TYPE_PLAYER, [1, 2, 3]),
        (PanelUiDefine.TUTORIAL_MAIN, [13]),
    ];
}
