using System.Collections;

namespace Runemarch.Client.Ui.Battle;

/// <summary>The result screen, "Panel_battle_sub", which notes what the player had before the battle.</summary>
public interface IBattleResult
{
    IEnumerator Preload();
}
