using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Battle.Skills;
using Runemarch.Client.Data;
using Runemarch.Client.Net;

namespace Runemarch.Client.Battle.Board;

// What a way, a strike or a cast would bring upon the unit itself, told before it is too late.
internal sealed partial class Hand
{
    private const int FATAL_WAY_TEXT = 255;
    private const int FATAL_TAUNT_TEXT = 260;
    private const int FATAL_BLOW_TEXT = 265;
    private const int NOBODY_TEXT = 261;
    private const int HURTS = 1;
    private const int TAUNTS = 6;
    private const int SUMMONS = 14;
    private const int MOVES_CASTER = 15;

    /// <summary>Whoever drew the way has read that the unit would fall on it.</summary>
    public bool IsWayDeadly => IsDeadly(_pathRecord);

    /// <summary>Who turns to something else has to read a warning anew before doing what it was about.</summary>
    public void ForgetPerils()
    {
        _fatalStrike = (MapVector.error, 0);
        _taps = (unit.chessPosition, Answer.None, 0, 0);
        if (IsWayDeadly)
            CancelMove();
    }

    // The warning goes when a safe way is drawn, or the hero gains life.
    private bool WarnOfFall(List<MapVector> way, bool isCast = false)
    {
        if (!IsDeadly(way, isCast))
            return false;
        Warn(FATAL_WAY_TEXT, () => IsDeadly(way, isCast));
        return true;
    }

    /// <summary>What to say of a cast that would fell the unit in its own turn; 0 for none.</summary>
    private int FindFatalText(SkillSlot slot, MapVector pos) => slot switch
    {
        _ when FindHook(slot) is { } hook && IsDeadly([unit.chessPosition, hook], isCast: true) => FATAL_WAY_TEXT,
        { skillData: { } row } when FindLanding(row, pos) is { } end && IsDeadly([unit.chessPosition, end], isCast: true) => FATAL_WAY_TEXT,
        { skillData.DamageLogic: TAUNTS, actionData: { } taunt } when InvitesDeath(taunt.GetCastTarget(unit.chessPosition, pos, false)) => FATAL_TAUNT_TEXT,
        { actionData: SequenceSkill cuts } when StepsToDeath(cuts.FindSteps(pos)) => FATAL_WAY_TEXT,
        { skillData: { } row } when FindBlow(slot) is { skillData: { } edge, actionData: { } blow } && FellsItself(edge, blow, pos, FindLanding(row, pos) ?? unit.chessPosition) => FATAL_BLOW_TEXT,
        _ => 0,
    };

    private bool WarnOfCast(SkillSlot slot, MapVector pos)
    {
        if (!checkSkill.Contains(pos) || FindFatalText(slot, pos) is not (> 0 and var warning))
            return false;
        Warn(warning, () => IsAiming && checkSkill.Contains(pos));
        return true;
    }

    /// <summary>Who has read it strikes with the next tap.</summary>
    private bool WarnOfStrike(MapVector pos)
    {
        if (ManagerMatch.Instance.isTutorial || !IsFatal())
            return false;
        _fatalStrike = (pos, BattleGlobal.Instance.CurSubTurnNumber);
        Warn(FATAL_BLOW_TEXT, () => !IsAiming && pos == _fatalStrike.Cell && CanStrike(pos) && IsFatal());
        return true;

        bool IsFatal() => unit.GetAttackSkill() is { skillData: { } row, actionData: { } blow } && FellsItself(row, blow, pos, unit.chessPosition);
    }

    /// <summary>Some give a share of a strike back, and some burst when they fall.</summary>
    private bool FellsItself(SkillGameData row, SkillAction blow, MapVector pos, MapVector place)
    {
        var hits = new List<int>();
        // What strikes in a row hits nobody before it has an end.
        blow.SetPos(pos);
        var thrown = (blow as CarrySkill)?.Carried ?? FindPrey();
        var struck = blow.GetCastTarget(unit.chessPosition, pos, false).Union(FindStruckAround(row, pos)).Union(thrown).Union((blow as SequenceSkill)?.FindStruck(pos) ?? []);
        foreach (var other in struck.Where(other => other != unit && !other.IsInvisible(unit, false)))
        {
            if (other.attackReflect > 0 && !other.isTower() && row.IsSkillType(SkillGameData.FLAG_NORMALATTACK))
                hits.AddRange(blow.FindHits(other).Select(_ => Math.Max(0, other.FindAnswer(DamageGroup.CreateSkillDamageGroup(row, unit, other)) - unit.lifeSteal)));
            if (blow.FindLostLife(other) >= other.hpBase)
                hits.AddRange(other.GetAllBuff().SelectMany(last => last.FindLastHits(unit, place, thrown.Contains(other) ? pos : other.chessPosition)));
        }
        // Neither is a strike: who tumbles is hurt all the same.
        return hits.Count > 0 && unit.CalLostLife([.. hits], AttackType.Skill) >= unit.hpBase;
    }

    // A fallen hero takes a tower along, and the last one, as a boss does, the whole battle.
    private bool StepsToDeath(List<MapVector> steps) =>
        steps.Count > 0 && steps.TrueForAll(end => FindVisibleUnit(end) is { } fallen && !fallen.IsStatusBoss()
            && (!fallen.isHero() || BattleEventManager.LivesOf(fallen.ownTeamID) > 1)
            && IsDeadly([unit.chessPosition, end], isCast: true, without: fallen.isHero() ? fallen.GetRebornTokens() : []));

    // Who leaps or lays something down needs nobody there.
    private bool HitsNobody(SkillSlot slot, MapVector pos) =>
        slot is { skillData: { DamageLogic: HURTS } row, actionData: { } cast }
        && !row.IsSkillType(SkillGameData.FLAG_NEED_MOVE) && !IsDisplacing(slot)
        && (row.Target & TARGET_TYPE.SPACE) != 0 && (row.Target & TARGET_TYPE.HERO) != 0
        && !cast.GetCastTarget(unit.chessPosition, pos, false).Concat(FindStruckAround(row, pos)).Any(other => !other.IsInvisible(unit, false));

    private void WarnOfNobody(MapVector pos)
    {
        _emptyCell = pos;
        Warn(NOBODY_TEXT, () => IsAiming && checkSkill.Contains(pos));
    }

    /// <summary>Whom the first step was to grab is there no longer.</summary>
    private bool HasLostPrey() => IsGrabbing() && !FindPrey().Exists(other => !other.IsInvisible(unit, false));

    private bool IsGrabbing() =>
        _activeSkillPosList.Count > 0 && AimedSlot?.skillData is { } row && row.IsSkillType(SkillGameData.FLAG_MULTISTEPS_NEW) && (row.Target & TARGET_TYPE.SPACE) == 0;

    private List<CharObject> FindPrey() => IsGrabbing() ? AimedSlot!.actionData!.GetCastTarget(unit.chessPosition, _activeSkillPosList[0][0], false) : [];

    /// <summary>What hurts: the skill itself, or what follows a move.</summary>
    private SkillSlot? FindBlow(SkillSlot slot) =>
        slot.skillData?.DamageLogic == HURTS ? slot : slot.RefskillData is { DamageLogic: HURTS } edge ? unit.GetSkillState(edge.id) : null;

    /// <summary>Whom it hits that bursts where the cast ends. What follows the blow itself finds nobody else.</summary>
    private IEnumerable<CharObject> FindStruckAround(SkillGameData row, MapVector pos) =>
        row.ShiftSkill.Select(unit.GetSkillState).Where(static next => next?.skillData is { DamageLogic: HURTS, FireRange: > 0 })
            .SelectMany(next => next!.actionData!.GetCastTarget(pos, pos, false));

    /// <summary>Where a skill that has turned into its own way back leads.</summary>
    private MapVector? FindHook(SkillSlot slot) =>
        slot.skillID == slot.orgSkillID || GameData.Instance.GetSkillData(slot.orgSkillID) is not { } first
            ? null
            : unit.chessFactory.CharList.Find(mark => mark.isSpace() && !mark.isDead && mark.dataID == first.SkillParam1 && mark.creater == unit)?.chessPosition;

    private MapVector? FindLanding(SkillGameData row, MapVector pos)
    {
        if (!row.IsSkillType(SkillGameData.FLAG_NEED_MOVE))
            return null;
        // Who changes places with somebody, or slips past, names that unit.
        if (row.DamageLogic == MOVES_CASTER)
            return new DamageLogic0015(unit).GetMovedPos((DamageLogic0015.eMoveType)row.SkillParam1, unit.chessPosition, pos, row.SkillParam2);
        return (row.Target & TARGET_TYPE.SPACE) != 0 ? pos : null;
    }

    private bool InvitesDeath(List<CharObject> taunted)
    {
        var blows = taunted
            .Where(foe => !foe.IsInvisible(unit, false) && foe.attackAction is { } blow && blow.IsCastTarget(unit, false) && blow.IsInCastRange(unit.chessPosition))
            .SelectMany(foe => foe.attackAction!.FindHits(unit));
        return unit.CalLostLife([.. blows], AttackType.Attack) >= unit.hpBase;
    }

    public bool IsDeadly(List<MapVector> way, bool isCast = false, List<CharObject>? without = null)
    {
        var (shots, pricks) = FindHitsOnWay(way, isCast, without);
        return unit.CalLostLife([.. shots], [.. pricks]) >= unit.hpBase;
    }

    private int FindHealOnWay(List<MapVector> way) =>
        unit.chessFactory.CharList.Where(thing => way.Skip(1).Any(thing.IsOnPosition)).Sum(thing => thing.FindDraught(unit));

    // A shield is worth something, too: what it would take counts.
    private int FindHurtOnWay(List<MapVector> way)
    {
        var (shots, pricks) = FindHitsOnWay(way, false);
        return shots.Sum() + pricks.Sum();
    }

    private (List<int> Shots, List<int> Pricks) FindHitsOnWay(List<MapVector> way, bool isCast, List<CharObject>? without = null)
    {
        var (shots, pricks) = (new List<int>(), new List<int>());
        foreach (var other in unit.chessFactory.CharList)
        {
            if (other.isDead || other.IsInTeam(unit.ownTeamID) || without?.Contains(other) == true)
                continue;
            if (other.isTrap() && !other.IsInvisible(unit, false))
            {
                foreach (var _ in way.Skip(1).Where(cell => other.IsOnPosition(cell)))
                    pricks.AddRange(other.GetAllBuff().SelectMany(thorn => other.GetSkillState(GameData.Instance.GetBuffData(thorn.buffID)!.TriggerSkill)?.actionData?.FindHits(unit) ?? []));
            }
            // Towers shoot at each step within their reach, as long as they can.
            else if (other is ReactionTower { attackAction: { } shot } && other.CanActionAttack(false))
            {
                var reach = shot.GetAttackRange(other.chessPosition);
                // Who was hidden is seen after the first step, or at once by a cast.
                var steps = way.Skip(!isCast && unit.IsInvisible(other, false) ? 2 : 1).Count(cell => reach.Exists(node => node.position == cell));
                for (var i = Math.Min(steps, other.GetAttackTime()); i > 0; i--)
                    shots.AddRange(shot.FindHits(unit));
            }
        }
        return (shots, pricks);
    }
}
