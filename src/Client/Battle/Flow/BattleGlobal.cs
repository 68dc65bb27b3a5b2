using Runemarch.Client.Battle.Board;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;

namespace Runemarch.Client.Battle.Flow;

/// <summary>What every part of a battle asks about: who takes part, whose turn it is, on which stage.</summary>
public sealed partial class BattleGlobal : SingletonBase<BattleGlobal>
{
    private readonly List<BattlePlayer> _playerList = [];
    private readonly List<BattleTeam> _teamList = [];
    private BattleEventManager? _eventManager;
    private BattlePlayer? _myPlayer;
    private StageGameData? _curStageData;
    private int _curTeamIndex = -1;

    public StageGameData? CurStageData => _curStageData;

    public int CurStageID => _curStageData?.id ?? 0;

    public IReadOnlyList<BattlePlayer> PlayerList => _playerList;

    public IReadOnlyList<BattleTeam> TeamList => _teamList;

    /// <summary>The stage's script; none before a battle is built.</summary>
    public BattleEventManager? EventManager => _eventManager;

    /// <summary>The participant of this client; none for a spectator.</summary>
    public BattlePlayer? MyPlayer => _myPlayer;

    public uint MyPlayerID => _myPlayer?.playerID ?? 0;

    public int MyPlayerTeamID => _myPlayer?.teamID ?? 0;

    public BattleTeam? CurTeam => (uint)_curTeamIndex < (uint)_teamList.Count ? _teamList[_curTeamIndex] : null;

    /// <summary>The team whose sub-turn it is; 0 when there is none.</summary>
    public int CurTeamID => CurTeam?.teamID ?? 0;

    public int CurTurnNumber => _eventManager?.GetTurnNumber() ?? 0;

    public int CurSubTurnNumber => _eventManager?.GetSubTurnNumber() ?? 0;

    /// <summary>Money that every hero earns this turn.</summary>
    public int CurTurnDollar => _eventManager?.GetTurnDollar() ?? 0;

    /// <summary>The stage's script has decided the battle.</summary>
    public bool IsEventResulted => _eventManager?.IsResulted() ?? false;

    /// <summary>A lesson: nothing is counted, and some checks are off.</summary>
    public bool IsTutorial => ManagerMatch.Instance.isTutorial;

    public bool IsMyTurn => _myPlayer is not null && _myPlayer.ownTeam == CurTeam;

    /// <summary>The local player steers units now.</summary>
    public bool IsMyControl => IsMyTurn && SceneBattle.Instance?.isPlayerControl == true;

    /// <summary>The board is drawn turned by half a turn.</summary>
    public bool IsUpsideDown => MyPlayerTeamID != 2;

    /// <summary>Starts a battle on a stage: two teams without members, team 1 to begin. Without a stage there are no teams.</summary>
    public void BeginBattle(StageGameData? stage)
    {
        _playerList.Clear();
        _teamList.Clear();
        _myPlayer = null;
        _eventManager = null;
        _curStageData = stage;
        _curTeamIndex = -1;
        if (stage is null)
            return;
        _eventManager = new BattleEventManager(stage);
        _teamList.Add(new BattleTeam(1));
        _teamList.Add(new BattleTeam(2));
        _curTeamIndex = 0;
    }

    /// <summary>Lets a participant join a team. False when there is no such team.</summary>
    public bool AddPlayer(BattlePlayer player, int teamID, bool isMyPlayer)
    {
        if (GetBattleTeam(teamID) is not { } team)
            return false;
        team.AddMember(player);
        _playerList.Add(player);
        if (isMyPlayer)
            _myPlayer = player;
        return true;
    }

    /// <summary>By the computer player's number when there is one, else by the account.</summary>
    public BattlePlayer? GetBattlePlayer(uint playerID, uint npcID) =>
        _playerList.Find(player => npcID != 0 ? player.npcID == npcID : player.playerID == playerID);

    public BattleTeam? GetBattleTeam(int teamID)
    {
        foreach (var team in _teamList)
        {
            if (team.teamID == teamID)
                return team;
        }
        return null;
    }

    public BattleTeam? GetEnemyTeam(int teamID) => _teamList.Find(team => team.teamID != teamID);

    public int GetRealPlayerCount() => _teamList.Sum(static team => team.GetRealPlayerCount());

    /// <summary>The other team's sub-turn; after the last team a new turn.</summary>
    public void SwitchToNextTeam()
    {
        _curTeamIndex++;
        if (_curTeamIndex < _teamList.Count)
        {
            OnEventNextSubTurn();
            return;
        }
        _curTeamIndex = 0;
        OnEventNextTurn();
    }

    public void OnEventNextTurn() => _eventManager?.NextTurn();

    public void OnEventNextSubTurn() => _eventManager?.NextSubTurn();

    public void OnEventStartTurn() => _eventManager?.OnStartTurn();

    public void OnEventEndTurn() => _eventManager?.OnEndTurn();

    public void OnEventCharDie(CharObject unit) => _eventManager?.OnCharDie(unit);

    /// <summary>Told before the unit's mana changes by the value.</summary>
    public void OnEventManaChanged(CharObject unit, int value) => _eventManager?.OnManaChanged(unit, value);

    /// <summary>Where units with a tag are placed. A place off the board falls back to the tag's plain position.</summary>
    public MapVector GetTagPosition(int tag, BattleEventTagMode mode)
    {
        if (_eventManager is null)
            return MapVector.zero;
        var cell = _eventManager.GetTagPosition(tag, mode);
        return mode != BattleEventTagMode.None && !cell.isValid
            ? _eventManager.GetTagPosition(tag, BattleEventTagMode.None)
            : cell;
    }
}
