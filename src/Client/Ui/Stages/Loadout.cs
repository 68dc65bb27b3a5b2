using Runemarch.Client.Framework;
using Runemarch.Client.Ui.Heroes;
using Runemarch.Client.Ui.Lobby;

namespace Runemarch.Client.Ui.Stages;

internal static class Loadout
{
    /// <summary>The weapons of the hero who is about to fight; "back" leads to the map again.</summary>
    public static void Open() =>
        LobbyWays.Open("heroequip", new HeroEquipPram { HeroID = ClientPrefs.LastUseHeroID, heroEqMode = PanelHeroEquip.eheroEqMode.Weapon });
}
