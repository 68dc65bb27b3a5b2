using Runemarch.Client.Battle.Board;

namespace Runemarch.Client.Battle.Flow;

/// <summary>What a battle tells its head-up display. Found by the panel's name; without one the battle runs the same.</summary>
public interface IBattleHud
{
    /// <summary>The camera goes over the board before the first turn.</summary>
    void OnBattleSetCamera();

    /// <summary>Marks the units whose players the others wait for.</summary>
    void WaitPlayerSync(bool wait);

    /// <summary>One of the phrases, over a unit of the player who says it.</summary>
    void AddChat(CharObject unit, int stringId);

    /// <summary>A teammate points at a cell.</summary>
    void AddPingSpot(CharObject unit, int stringId, MapVector cell);

    void PlayResetLevel();
}

/// <summary>The screen on which a player equips a hero before the battle.</summary>
public interface IHeroPreparation
{
    /// <summary>This player is done; the others aren't yet.</summary>
    void ShowWaitOtherPlayers();
}

/// <summary>The store of a running battle, when it is open.</summary>
public interface IBattleStore
{
    void SelectEquip(int equipIndex);
}

/// <summary>The controls of a replay.</summary>
public interface IReplayControls
{
    void ListSwitch(bool show);
}

/// <summary>What the preparation of one hero is opened with.</summary>
public sealed class PanelHeroEqParm
{
    public int objID;
    public int heroID;
    public int skinIndex;
    public List<int> enemyID = [];
    public List<int> enemySkinIndex = [];
    public List<string> enemyName = [];
    public List<int> enemyRank = [];
    public int pvpEqMode;
}

/// <summary>What the result screen shows.</summary>
public sealed class BattleSubPram
{
    public int nBattleStageID;
    public int winType;
    public int oldrank;
    public int newrank;
    public int oldScore;
    public int addScore;
    public int nResultStar;
    public bool bIsFirstFinish;
}
