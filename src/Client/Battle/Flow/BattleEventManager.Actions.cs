using Runemarch.Client.Battle.Board;
using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Engine;

namespace Runemarch.Client.Battle.Flow;

// What the lines of a script do.
public sealed partial class BattleEventManager
{
    private const int PlaceUnits = 1;
    private const int PlaceHeroes = 3;
    private const int DefineTag = 4;
    private const int TeamWins = 5;
    private const int NobodyWins = 6;
    private const int TowersDecide = 7;
    private const int ChangeMoney = 8;
    private const int AddToCounter = 9;
    private const int SetCounter = 10;
    private const int ResetLevel = 11;
    private const int Tutorial = 12;

    private const int RangeOfCells = 1;
    private const int TagOfCells = 3;

    private static readonly int[] firstTeamTowers = [1001, 1002];
    private static readonly int[] secondTeamTowers = [2001, 2002];

    /// <summary>Where the units of one line go; each placing starts from what the one before left.</summary>
    private struct Place
    {
        public MapVector Cell;
        public int Team;
        public int Tag;
    }

    /// <summary>Runs one line. True ends the scan that came to it.</summary>
    public bool DoEventAction(int index)
    {
        if (_isResulted)
            return true;
        var row = _eventList[index];
        var place = new Place { Team = BattleGlobal.Instance.CurTeamID };
        switch (row.action_type)
        {
            case PlaceUnits:
                SpawnUnits(row, ref place);
                return false;
            case PlaceHeroes:
                SpawnHeroes(row, ref place);
                return false;
            case DefineTag:
                AddTag(row);
                return false;
            case TeamWins:
                Decide(row.action_arg[1]);
                return false;
            case NobodyWins:
                Decide(null);
                return false;
            case TowersDecide:
                Decide(CompareTowers(), isByTowers: true);
                return false;
            case ChangeMoney:
                _currTurnDollar = Math.Max(0, _currTurnDollar + row.action_arg[0]);
                return false;
            case AddToCounter:
            case SetCounter:
                return ChangeCounter(row);
            case ResetLevel:
                return StartAgain();
            case Tutorial:
                ShowTutorial(row.action_arg[0]);
                return false;
            default:
                return false;
        }
    }

    /// <summary>The battle stands still while the tutorial plays. The one about hunts is seen once.</summary>
    private static void ShowTutorial(int tutorialID)
    {
        const int aboutHunts = 10012;
        if (tutorialID <= 0 || SceneBattle.isNotMainPlayer)
            return;
        if (tutorialID == aboutHunts)
        {
            var seen = FunctionStateManager.Instance;
            if (!ManagerMatch.Instance.isWeaponHuntMode || seen.CheckUITutorial(FunctionStateManager.TUTORIAL_TYPE_LEGEND_STAGE))
                return;
            seen.SetUITutorial(FunctionStateManager.TUTORIAL_TYPE_LEGEND_STAGE);
        }
        SceneBattle.Instance.chessFactory.processor.AddParalleledTask(new TutorialAction(tutorialID).Start());
    }

    private void Decide(int? winner, bool isByTowers = false)
    {
        var battle = SceneBattle.Instance;
        if (battle.CurBattleResult != -1 || battle.HasLeft)
            return;
        _isResulted = true;
        if (winner is { } team)
        {
            End = Explain(team, isByTowers);
            battle.SetBattleResult(team);
        }
        battle.stopBattle();
    }

    private void SpawnUnits(MapEventGameData row, ref Place place)
    {
        if (row.action_arg[1] > 0)
            place.Team = row.action_arg[1];
        for (var left = Math.Max(1, row.action_arg[2]); left > 0; left--)
        {
            ChoosePlace(row, ref place);
            if (SpawnUnit(row.action_arg[0], place) is not { } unit)
                continue;
            unit.chessTag = place.Tag;
            ShowAsEnemy(unit);
        }
    }

    /// <summary>A hero belongs to the team's computer player when there is one, all else to nobody.</summary>
    private static CharObject? SpawnUnit(int id, Place place)
    {
        var board = SceneBattle.Instance.chessFactory;
        var isHero = GameData.Instance.GetMonsterData(id) is { chartype: TARGET_TYPE.HERO } data && (data.flag & MonsterGameData.FLAG_NO_TEAM) == 0;
        var owner = isHero ? ManagerMatch.Instance.PlayerList.Find(player => player.PlayerID == 0 && player.TeamID == place.Team) : null;
        if (owner is null)
            return board.PreloadComObject(id, place.Cell, place.Team);
        var unit = board.PreloadPlayerObject(id, place.Cell, BattleGlobal.Instance.GetBattlePlayer(owner.PlayerID, owner.AIControlID));
        if (unit is not null)
            (unit.heroID, unit.skinIndex) = (owner.HeroID[0], owner.SkinIndex[0]);
        return unit;
    }

    private static void ShowAsEnemy(CharObject unit)
    {
        var battle = SceneBattle.Instance;
        var myTeam = BattleGlobal.Instance.MyPlayerTeamID;
        if (battle.CurrentEnemy?.isHero() != true && !unit.IsInTeam(myTeam) && unit.isCharType(TARGET_TYPE.HERO | TARGET_TYPE.MINION)
            && !unit.IsInvisible(myTeam, false) && !unit.IsStatusHideInfo())
            battle.UpdateCurrentEnemy(unit, true);
    }

    private void SpawnHeroes(MapEventGameData row, ref Place place)
    {
        if (row.action_arg[1] > 0)
            place.Team = row.action_arg[1];
        var battle = SceneBattle.Instance;
        var board = battle.chessFactory;
        var fallback = row.action_arg[0] > 0 ? row.action_arg[0] : GameGlobal.Instance.TestHeroID;
        var team = place.Team;
        CharObject? last = null;
        foreach (var entry in ManagerMatch.Instance.PlayerList)
        {
            if (entry.TeamID != team || BattleGlobal.Instance.GetBattlePlayer(entry.PlayerID, entry.AIControlID) is not { } owner)
                continue;
            for (var slot = 0; slot < MatchPlayer.HeroSlots; slot++)
            {
                if (entry.HeroID[slot] <= 0)
                    continue;
                ChoosePlace(row, ref place);
                if (board.PreloadPlayerObject(entry.HeroID[slot], entry.SkinIndex[slot], place.Cell, owner) is not { } hero)
                    continue;
                hero.chessTag = place.Tag;
                if (entry.isNeedSetEquip[slot])
                    ManagerMatch.Instance.PlayerHeroSetting.Add(hero.objID);
                last = hero;
            }
            if (last is null && fallback > 0)
            {
                ChoosePlace(row, ref place);
                last = board.PreloadPlayerObject(fallback, 0, place.Cell, owner);
                if (last is not null)
                    last.chessTag = place.Tag;
            }
            if (last is null)
                continue;
            if (last.isMyPlayerControl)
                battle.UpdateCurrentPlayer(last);
            else if (!last.IsInTeam(BattleGlobal.Instance.MyPlayerTeamID))
                battle.UpdateCurrentEnemy(last, false);
        }
        if (last is not null)
            return;
        if (GameGlobal.Instance.TestMode && fallback > 0)
            battle.UpdateCurrentEnemy(board.PreloadComObject(fallback, 0, place.Cell, place.Team), false);
        else
            Log.Error("BattleEventManager: no hero created.");
    }

    private void AddTag(MapEventGameData row)
    {
        var (tag, team, cells) = (row.action_arg[0], row.action_arg[1], row.pos_arg);
        if (row.pos_type != RangeOfCells)
        {
            AddTagPosition(tag, MapVector.zero, team);
            return;
        }
        for (var x = cells[0]; x <= cells[2]; x++)
        {
            for (var y = cells[1]; y <= cells[3]; y++)
                AddTagPosition(tag, new MapVector(x, y), team);
        }
    }

    private void ChoosePlace(MapEventGameData row, ref Place place)
    {
        var cells = row.pos_arg;
        var random = SceneBattle.Instance.RandNum;
        if (row.pos_type == RangeOfCells)
        {
            var x = cells[0] < cells[2] ? random.Next(cells[0], cells[2] + 1) : cells[0];
            var y = cells[1] < cells[3] ? random.Next(cells[1], cells[3] + 1) : cells[1];
            place.Cell = new MapVector(x, y);
        }
        else if (row.pos_type == TagOfCells && _tagList.TryGetValue(cells[0], out var records) && records.Count > 0)
        {
            var free = records.FindAll(record => !IsTaken(record.pos, cells[0], BattleEventTagMode.CantStop));
            if (free.Count == 0)
                free = records;
            var chosen = free[free.Count > 1 ? random.Next(free.Count) : 0];
            place.Cell = chosen.pos;
            place.Tag = cells[0];
            if (chosen.team > 0)
                place.Team = chosen.team;
        }
    }

    /// <summary>More towers win, then more hit points in them; else it is a draw.</summary>
    private static int CompareTowers()
    {
        var (first, second) = (TowersOf(1), TowersOf(2));
        var order = first.CompareTo(second);
        return order == 0 ? 0 : order > 0 ? 1 : 2;
    }

    private static int[] TowerTags(int team) => team == 1 ? firstTeamTowers : secondTeamTowers;

    private static (int Towers, int Hp) TowersOf(int team)
    {
        var (tags, towers, hp) = (TowerTags(team), 0, 0);
        foreach (var unit in SceneBattle.Instance.chessFactory.CharList)
        {
            if (unit.isDead || !unit.isTower() || Array.IndexOf(tags, unit.chessTag) < 0)
                continue;
            towers++;
            hp += unit.hpBase;
        }
        return (towers, hp);
    }

    private bool ChangeCounter(MapEventGameData row)
    {
        var index = row.action_arg[1];
        if (index is < 1 or >= Counters)
            return false;
        var before = _counterList[index];
        _counterList[index] = row.action_type == AddToCounter ? before + row.action_arg[0] : row.action_arg[0];
        return OnCounterChanged(index, before, _counterList[index]);
    }

    /// <summary>The board is cleared and set up again, in the middle of a battle.</summary>
    private bool StartAgain()
    {
        var battle = SceneBattle.Instance;
        if (battle.CurBattleState != PhaseState.Start)
            return false;
        _tagList.Clear();
        foreach (var unit in battle.chessFactory.CharList)
            unit.SetLifeTurn(0);
        battle.chessFactory.ClearDestroyList();
        foreach (var player in BattleGlobal.Instance.PlayerList)
            player.OnTurnReset();
        NetBattleQueue.Instance.ResetQueue();
        battle.recordManager.ClearRecord();
        SceneBattle.Hud?.PlayResetLevel();
        _currTurn = 0;
        _currSubTurn = 0;
        ScanTurn(TurnStart);
        ScanTurn(TurnEnd);
        NextTurn();
        ScanTurn(TurnStart);
        return true;
    }
}
