using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Net;

namespace Runemarch.Client.State;

/// <summary>A weapon page that isn't full goes into a battle only when the player says so.</summary>
public static class ShortPages
{
    private const int PageNotFull = 55;

    /// <summary>None when there is nothing to ask.</summary>
    public static PYXKelmMsgbox? Question(int heroID, int fightType) =>
        CountsIn(fightType) && ManagerHero.Instance.GetItem(heroID) is { } hero
            && hero.GetWeaponPage(hero.UseWeaponPage) is { EquipList.Count: < GameDef.MIN_HERO_WEAPON_NUM }
                ? SceneGlobal.RequestMsgbox_YesNo(GameData.GetUIString(PanelUiDefine.PANEL_MSGBOX, PageNotFull))
                : null;

    /// <summary>Some battles bring weapons of their own, and a newcomer doesn't know the pages yet.</summary>
    private static bool CountsIn(int fightType) =>
        fightType is not (ManagerMatch.FIGHT_TUTORIAL or ManagerMatch.FIGHT_HERO_CHALLENGE or ManagerMatch.FIGHT_PRACTICE or ManagerMatch.FIGHT_VIEW)
        && FunctionStateManager.Instance.CheckFunctionTutorial(FunctionStateManager.FUNCTION_GUIDE_1V1_RANK);
}
