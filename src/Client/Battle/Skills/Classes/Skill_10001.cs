using Runemarch.Client.Battle.Board;

namespace Runemarch.Client.Battle.Skills;

/// <summary>Hits only units that stand in unbroken rows or columns of enough units, through one in the affected area.</summary>
public sealed class Skill_10001(CharObject actor) : PickySkill(actor)
{
    /// <summary>Only units that stand in a line can be aimed at: a cast on others would do nothing.</summary>
    protected internal override void KeepCastCells(MapVector from, List<MapVector> cells) =>
        cells.RemoveAll(cell => FindLines(V_CalcSkillFireRange(from, cell)).Members.Count == 0);

    public override void V_CalcAttackPos()
    {
        _targetPos = FindTargetPos();
        (_affectPos, _affectObj) = FindLines(FindAffectPos(_targetPos));
    }

    protected internal override void KeepHits(MapVector from, MapVector target, List<CharObject> units)
    {
        if (units.Count == 0)
            return;
        units.Clear();
        units.AddRange(FindLines(V_CalcSkillFireRange(from, target)).Members);
    }

    /// <summary>Units outside of a line aren't struck.</summary>
    protected internal override int[] FindHits(CharObject unit) =>
        FindLines(V_CalcSkillFireRange(Caster.chessPosition, _targetPos)).Members.Contains(unit) ? base.FindHits(unit) : [];

    private (List<MapNode> Cells, List<CharObject> Members) FindLines(List<MapNode> area)
    {
        var lines = new UnitLines(_skillData.SkillParam1);
        var members = new List<CharObject>();
        foreach (var unit in Units)
        {
            if (!IsAffectTarget(unit) || !IsInBand(unit, area, out var inArea))
                continue;
            members.Add(unit);
            lines.Add(unit, inArea);
        }
        var cells = lines.FindHitCells();
        members.RemoveAll(unit => !cells.Exists(node => unit.IsOnPosition(node.position)));
        return (cells, members);
    }

    /// <summary>Only a unit that shares a row or a column with the area can be part of a line.</summary>
    private static bool IsInBand(CharObject unit, List<MapNode> area, out bool inArea)
    {
        inArea = false;
        var inBand = false;
        foreach (var node in area)
        {
            if (inArea = unit.IsOnPosition(node.position))
                return true;
            var dir = unit.GetFinalDirection(node.position);
            inBand |= dir.x == 0 || dir.y == 0;
        }
        return inBand;
    }

    /// <summary>The units by cell, and the cells that lie in a line that is long enough.</summary>
    private sealed class UnitLines(int needed)
    {
        private readonly int[,] codes = new int[MapVector.MAP_WIDTH, MapVector.MAP_HEIGHT];
        private readonly List<MapVector> seeds = [];
        private readonly List<MapNode> hit = [];
        private readonly List<MapVector> run = [];

        public void Add(CharObject unit, bool isSeed)
        {
            for (var x = 0; x < unit.volume; x++)
            {
                for (var y = 0; y < unit.volume; y++)
                {
                    var cell = unit.chessPosition + new MapVector(x, y);
                    if (!cell.isValid)
                        continue;
                    // Units that share a cell make a number that stands for both.
                    codes[cell.x, cell.y] = unchecked(codes[cell.x, cell.y] * 512 + unit.objID);
                    if (isSeed)
                        seeds.Add(cell);
                }
            }
        }

        public List<MapNode> FindHitCells()
        {
            foreach (var seed in seeds)
            {
                Scan(seed, new MapVector(0, seed.y), MapVector.right);
                Scan(seed, new MapVector(seed.x, 0), MapVector.up);
            }
            return hit;
        }

        /// <summary>Marks the run of occupied cells through the seed when it holds enough different units.</summary>
        private void Scan(MapVector seed, MapVector start, MapVector step)
        {
            run.Clear();
            var found = false;
            var passed = false;
            for (var cell = start; cell.isValid; cell += step)
            {
                passed |= cell == seed;
                if (CodeAt(cell) == 0)
                {
                    if (passed)
                        return;
                    run.Clear();
                    continue;
                }
                if (run.Exists(other => CodeAt(other) == CodeAt(cell)))
                    continue;
                run.Add(cell);
                if (found)
                {
                    Mark(cell);
                }
                else if (run.Count >= needed && passed)
                {
                    found = true;
                    run.ForEach(Mark);
                }
            }
        }

        private int CodeAt(MapVector cell) => Math.Abs(codes[cell.x, cell.y]);

        private void Mark(MapVector cell)
        {
            if (codes[cell.x, cell.y] < 0)
                return;
            codes[cell.x, cell.y] = -codes[cell.x, cell.y];
            hit.Add(new MapNode(cell, 0) { isSkillUseable = true });
        }
    }
}
