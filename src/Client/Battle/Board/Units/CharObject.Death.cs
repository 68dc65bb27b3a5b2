using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Data;
using Runemarch.Client.Net;

namespace Runemarch.Client.Battle.Board;

// How a unit dies, what its killer's side gets for it, and how it comes back.
public partial class CharObject
{
    private const int BodyLife = 4;
    private const float PairShare = 0.7f;

    // A unit that falls when the battle is already decided leaves a sign of who has won.
    private const int ResultSign = 1000;
    private const int WonSignBuff = 40;
    private const int LostSignBuff = 41;
    private const float ResultSignTime = 1.5f;

    private const int SurrenderByPlayer = 2;
    private const int SurrenderText = 130;

    private static readonly MapVector OffBoard = new(-5, -5);

    /// <summary>Kills the unit, once.</summary>
    public void Dead(CharObject? killer, byte KillType)
    {
        if (_isMarkDead)
            return;
        // A fallen hero leaves the board at once; what is shown of its fall stays here.
        var place = chessPosition;
        _isMarkDead = true;
        isSoul = false;
        ClearAllAction();
        curMoveAction?.OnMoveEnd();
        curMoveAction = null;
        OnDieAfter(killer);
        BattleGlobal.Instance.OnEventCharDie(this);
        DisablePassiveSkill();
        if (isTower())
            SceneBattle.Instance.Shake(1.5f, 3);
        if (BattleGlobal.Instance.IsEventResulted)
            LeaveResultSign();
        if (SceneBattle.Instance.CurrentPlayer == this)
            chessFactory.SetControlUI(null);
        var dying = new DeadAction(this) { KillType = KillType };
        dying.SetKiller(killer);
        AddChainAction(null, dying);

        if (GameData.Instance.GetMonsterData(dataID) is not { } row)
            return;
        if (row.deadbody > 0)
            chessFactory.CreateComObject(row.deadbody, chessPosition, ownTeamID, null)?.SetRemoveTime(BodyLife);
        if (isHero())
            LoseHero();
        if (isTower())
            _ownPlayer?.ownTeam?.Record.AddRecordData(RecordType.LoseTower, 1);
        if (killer is not null && !killer.IsInTeam(this))
            RewardKiller(killer, row, place);
    }

    /// <summary>The end of dying: heroes stay in the battle, all others leave.</summary>
    public void ProcessOnDead(CharObject? killer, byte KillType)
    {
        if (!_isMarkDead)
            return;
        if (!isHero())
            SetRemoveTime(0);
        BattleScreens.Instance.CleanChat(this);
        if (KillType == SurrenderByPlayer)
            BattleScreens.Instance.AddNewChat(this, GameData.GetUIString(PanelUiDefine.PANEL_BATTLE, SurrenderText), -1);
        UpdateHpBar();
        CheckInvisibleHide();
    }

    /// <summary>Tells and counts a kill. What a summoned unit kills also counts for its summoner.</summary>
    public void OnKillChar(CharObject victim, Damage damage)
    {
        onKillChar?.Invoke(victim, damage);
        if (victim.IsStatusKillNoCount())
            return;
        var counter = victim.CountByKind(RecordType.KillHero, RecordType.KillMinion, RecordType.KillTower, RecordType.KillDragon);
        if (creater != this)
            creater.AddRecordData(counter, 1);
        AddRecordData(counter, 1);
    }

    /// <summary>The moment at which a team's fallen heroes come back.</summary>
    public void OnRebornTurn(int teamid)
    {
        if (!IsInTeam(teamid))
            return;
        if (_isMarkDead && _isMarkReborn && !IsRemoved())
            Reborn();
        onBuffRebornTurn?.Invoke(teamid);
    }

    public void Reborn()
    {
        if (!_isMarkDead)
            return;
        _isMarkDead = false;
        _isMarkReborn = false;
        var place = BattleGlobal.Instance.GetTagPosition(chessTag, BattleEventTagMode.CantStop);
        // Its resident buffs may cast their skills at once, and from there.
        chessPosition = place;
        DisablePassiveSkill();
        EnablePassiveSkill();
        // Healed before the board hears that it stands there: a trap beside the place strikes at once.
        ForceUpdateCharAbility();
        DoFullHP();
        SetChessPos(place);
        MarkUpdateCharAbility();
        SetAnim(ANIM_DEF.INTO, false, 1, true);
        OnCharReborn();
    }

    /// <summary>The local player may buy this lost unit back.</summary>
    public bool IsValidPayReborn()
    {
        var battle = BattleGlobal.Instance;
        // Matches have no paid revival, and people who only watch have none either.
        if (battle.CurStageData?.CanPayReBorn != true || ManagerMatch.Instance is { isMultiPlayer: true } or { isViewMode: true })
            return false;
        if ((!isHero() && !isTower()) || !IsInTeam(battle.MyPlayerTeamID))
            return false;

        var (first, second) = RebornTags;
        var (towers, living) = (0, 0);
        foreach (var unit in chessFactory.CharList)
        {
            if (!unit.isTower() || (unit.chessTag != first && unit.chessTag != second))
                continue;
            towers++;
            living += unit.isDead ? 0 : 1;
        }
        return towers > 0 ? living < 2 : isHero() && isMyPlayerControl;
    }

    /// <summary>Changes the unit's money. Below 0 it stays until the next rebuild.</summary>
    public virtual void AddMoney(int money, bool show)
    {
        if (money == 0)
            return;
        if (show)
            ShowMoney(money);
        _money = unchecked(_money + money);
        if (money > 0)
            AddRecordData(RecordType.TotalMoney, money);
        MarkUpdateCharAbility();
        BattlePanels.MarkStoreDirty();
    }

    /// <summary>Another player takes the unit over.</summary>
    public void GiveUp(BattlePlayer player)
    {
        _broughtBy ??= _ownPlayer;
        _ownPlayer = player;
    }

    /// <summary>Units of these tags die in a hero's place and let it come back.</summary>
    private (int First, int Second) RebornTags => IsInTeam(1) ? (1001, 1002) : (2001, 2002);

    private void LeaveResultSign()
    {
        if (chessFactory.CreateComObject(ResultSign + volume, chessPosition, ownTeamID, null) is not { } sign)
            return;
        var hasWon = SceneBattle.Instance.CurBattleResult == BattleGlobal.Instance.MyPlayerTeamID;
        sign.AddBuff(hasWon ? WonSignBuff : LostSignBuff, sign);
        sign.AddChainAction(null, new WaitAction(sign, ResultSignTime));
    }

    private void LoseHero()
    {
        var tokens = GetRebornTokens();
        if (tokens.Count == 0)
        {
            if (_ownPlayer is not null && chessFactory.FindNextPlayer(_ownPlayer.playerID, TARGET_TYPE.HERO) is null)
                _ownPlayer.SetLose();
        }
        else
        {
            foreach (var token in tokens)
                token.Dead(null, 0);
            _isMarkReborn = true;
        }
        DisablePassiveSkill();
        chessPosition = OffBoard;
        CacuAttackTable();
        if (SceneBattle.Instance.CurrentEnemy != this && !IsInTeam(BattleGlobal.Instance.MyPlayerTeamID))
            SceneBattle.Instance.UpdateCurrentEnemy(this, false);
    }

    private List<CharObject> GetRebornTokens()
    {
        var (first, second) = RebornTags;
        var tokens = chessFactory.GetObjectsByTag(first);
        if (tokens.Count == 0 || _ownPlayer?.ownTeam?.IsLose() == true)
            tokens.AddRange(chessFactory.GetObjectsByTag(second));
        return tokens;
    }

    private void RewardKiller(CharObject killer, MonsterGameData row, MapVector place)
    {
        var receiver = killer.isHero() ? killer
            : killer.creater.isHero() && killer.creater.IsInTeam(killer) ? killer.creater
            : null;
        var amount = receiver is null ? row.deathmoney : row.killminionmoney;
        var heroes = chessFactory.CharList.FindAll(unit => unit.isHero() && unit.IsInTeam(killer));
        if (heroes.Count == 2)
            amount = (int)MathF.Floor(amount * PairShare);
        if (heroes.Count > 0 && receiver is not null)
            PayReceiver(receiver, amount, place);
        foreach (var hero in heroes)
        {
            if (hero != receiver)
                hero.AddMoney(amount, true);
        }
        if (row.killminionhprecover >= 1)
            (killer.charType == TARGET_TYPE.MINION ? killer : killer.creater).Heal(row.killminionhprecover);
    }

    private void PayReceiver(CharObject receiver, int amount, MapVector place)
    {
        var before = receiver.Money;
        receiver.AddMoney(amount, true);
        if (BoardScene.IsShown && receiver._ownPlayer is not null && receiver._ownPlayer == BattleGlobal.Instance.MyPlayer)
            BattleScreens.Instance.PlayCoinFlyAnimation(receiver, Map.Instance.MapToWorldPoint(place, volume), amount, before, receiver.Money);
    }
}
