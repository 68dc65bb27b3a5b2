using System.Numerics;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Battle.Skills;
using Runemarch.Client.Data;

namespace Runemarch.Client.Battle.Board;

/// <summary>
/// How much this unit could deal to each cell this turn: from where it stands, and after any move it could make.
/// Computer players weigh danger and chances by these maps.
/// </summary>
public partial class CharObject
{
    private const int TOWER_WEIGHT = 3;

    public void ClearAttackTable()
    {
        Array.Clear(AttackTableNoMove);
        Array.Clear(AttackTable);
    }

    public void CacuAttackTable()
    {
        ClearAttackTable();
        var reachable = FindStops();
        AddBasicAttack(reachable);
        var (stay, move) = WeighMana();
        for (var i = 0; i < HERO_SKILLS; i++)
        {
            if (GetHeroSkill(i)?.skillData is { } row && row.NeedMp < _maxMana + _turnMana)
                AddSkill(row, reachable, stay, move);
        }
        for (var i = 0; i < SUMMONER_SKILLS; i++)
        {
            if (GetSummonerSkill(i) is { } slot && slot.CanUseSkill())
                AddSkill(slot.skillData!, reachable, 1, move);
        }
        BattleGlobal.Instance.GetBattleTeam(ownTeamID)?.CacuAttackTable();
    }

    /// <summary>Writes what one cast from a cell could deal into a map. Overlapping areas don't add up.</summary>
    public void ai_AddSkillList(SkillGameData skillData, MapVector pos, int[,] table, double c)
    {
        var value = WeighDamage(skillData, c);
        for (var cells = new ThreatRange(this, skillData).From(pos); cells != 0; cells &= cells - 1)
        {
            var cell = BitOperations.TrailingZeroCount(cells);
            table[cell & 7, cell >> 3] = value;
        }
    }

    // The cells on which the unit could end a full move, as the bits of one number.
    private ulong FindStops()
    {
        if (!_isMarkReborn)
            return FindStops(chessPosition);
        // A fallen hero that comes back acts first, from one of the places where it can rise.
        var stops = 0UL;
        foreach (var place in BattleGlobal.Instance.GetAllTagPosition(chessTag, BattleEventTagMode.None))
            stops |= FindStops(place);
        return stops;
    }

    private ulong FindStops(MapVector start)
    {
        var stops = 0UL;
        foreach (var cell in chessFactory.FindMoveCells(this, start, _moveSpeed, false))
        {
            if (!cell.isPassOnly)
                stops |= CellBits.Of(cell.position);
        }
        return stops;
    }

    private void AddBasicAttack(ulong reachable)
    {
        if (GetAttackSkill()?.skillData is not { } row)
            return;
        var range = new ThreatRange(this, row);
        var value = WeighDamage(row, 1);
        if (_remainAttackTime >= 1)
            AddThreat(AttackTableNoMove, range.From(chessPosition), unchecked(value * _remainAttackTime));
        AddThreat(AttackTable, range.FromAny(reachable), unchecked(value * Math.Max(_attackTime, _remainAttackTime)));
    }

    private void AddSkill(SkillGameData row, ulong reachable, double stay, double move)
    {
        var range = new ThreatRange(this, row);
        if (stay != 0)
            AddThreat(AttackTableNoMove, range.From(chessPosition), WeighDamage(row, stay));
        if (move != 0)
            AddThreat(AttackTable, range.FromAny(reachable), WeighDamage(row, move));
    }

    // The share of a full round of hero skills that the mana pays for, now and next turn.
    private (double Stay, double Move) WeighMana()
    {
        if (_maxMana < 1)
            return (0, 0);
        var sum = 0;
        for (var i = 0; i < HERO_SKILLS; i++)
        {
            if (GetHeroSkill(i)?.skillData is { } row && row.NeedMp < _maxMana + _turnMana)
                sum += row.MaxUse * row.NeedMp;
        }
        if (sum <= 0)
            return (0, 0);
        sum = Math.Max(sum, _maxMana);
        return ((double)_mana / sum, (double)_maxMana / sum);
    }

    private int WeighDamage(SkillGameData row, double weight)
    {
        if (SkillSimulation.FindRefSkillData(row) is not { } damageRow)
            return 0;
        var damage = DamageGroup.CreateSkillDamageGroup(damageRow, this, null).GetBaseTotalDamage();
        var value = (int)(damage * weight);
        return isTower() ? unchecked(value * TOWER_WEIGHT) : value;
    }

    private static void AddThreat(int[,] table, ulong cells, int value)
    {
        for (; cells != 0; cells &= cells - 1)
        {
            var cell = BitOperations.TrailingZeroCount(cells);
            table[cell & 7, cell >> 3] = unchecked(table[cell & 7, cell >> 3] + value);
        }
    }
}
