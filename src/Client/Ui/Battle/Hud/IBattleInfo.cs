namespace Runemarch.Client.Ui.Battle;

/// <summary>The page with everything about one unit, "Panel_battle_info".</summary>
public interface IBattleInfo
{
    /// <param name="type">1 for the unit of the own card, 2 for that of the enemy's.</param>
    void SetClickHeroData(uint type);
}
