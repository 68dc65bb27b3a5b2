/*
 * Writes a battle down as text so that two runs can be compared: Describe lists the state, Digest
 * shrinks it to one number, and Difference shows where two texts part. BattleRun digests the
 * description when its play ends. Wording and order of the fields are part of the digest, so a
 * change to either changes the number for the same battle.
 */
using System.Runtime.CompilerServices;
using System.Text;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Framework;

namespace Runemarch.Tests.Play;

/// <summary>All that the rules know of a battle, one line a thing: equal on all clients that play the same one.</summary>
public static class BattleState
{
    /// <summary>
    /// Reads the current BattleGlobal beside the given scene, so both must belong to the same
    /// battle.
    /// </summary>
    public static string Describe(SceneBattle scene)
    {
        var battle = BattleGlobal.Instance;
        var text = new StringBuilder(8192);
        text.Append($"turn {battle.CurTurnNumber}.{battle.CurSubTurnNumber} team {battle.CurTeamID} result {scene.CurBattleResult} resulted {battle.IsEventResulted}");
        // The seed betrays runs that have drawn differently from the random numbers, even while
        // their boards still look alike.
        text.Append($" seed {SeedOf(scene.RandNum)} money {battle.CurTurnDollar} counters {string.Join(',', battle.GetCounterList())}\n");
        foreach (var player in battle.PlayerList)
            text.Append($"player {player.playerID}/{player.npcID} team {player.teamID} lost {player.isLose()} {Counts(player.Record)}\n");
        // Kept in list order, not sorted: the same things in another order count as a different
        // state.
        foreach (var thing in scene.chessFactory.ObjList)
        {
            text.Append($"{thing.objID} at {thing.chessPosition} removed {thing.IsRemoved()}");
            if (thing is CharObject unit)
                Add(text, unit);
            text.Append('\n');
        }
        return text.ToString();
    }

    public static ulong Digest(string state)
    {
        var sum = 14695981039346656037UL;
        // Works as FNV-1a does, but on whole UTF-16 characters instead of bytes, and relies on the
        // product wrapping at 64 bits. Order counts, as each step builds on the last.
        foreach (var sign in state)
            sum = (sum ^ sign) * 1099511628211UL;
        return sum;
    }

    /// <summary>The lines in which two states differ.</summary>
    public static string Difference(string one, string other)
    {
        var (a, b) = (one.Split('\n'), other.Split('\n'));
        var lines = new StringBuilder();
        // Lines are matched by position, so one extra line makes those after it differ too: "a, b,
        // c" against "a, c" reports b with c, then c with a blank.
        for (var i = 0; i < Math.Max(a.Length, b.Length); i++)
        {
            if (a.ElementAtOrDefault(i) != b.ElementAtOrDefault(i))
                lines.Append($"  {a.ElementAtOrDefault(i)}\n  {b.ElementAtOrDefault(i)}\n");
        }
        return lines.ToString();
    }

    /// <summary>
    /// Reads the private field without drawing a number, which would disturb the battle. The name
    /// is a string, so renaming the field breaks this at run time, not in the build.
    /// </summary>
    [UnsafeAccessor(UnsafeAccessorKind.Field, Name = "_seed")]
    private static extern ref int SeedOf(PyxRandom random);

    /// <summary>
    /// Continues the line that Describe has begun and will end; a line break in here would upset
    /// the one line a thing that Difference relies on.
    /// </summary>
    private static void Add(StringBuilder text, CharObject unit)
    {
        text.Append($" data {unit.dataID} owner {unit.ownPlayerID}/{unit.ownNpcID}/{unit.ownTeamID} tag {unit.chessTag} dead {unit.isDead} soul {unit.isSoul}");
        text.Append($" hp {unit.hpBase}/{unit.maxHp}+{unit.shield} mana {unit.Mana}/{unit.maxMana} money {unit.Money} move {unit.moveSpeed}/{unit.moveMax} attacks {unit.GetAttackTime()}");
        text.Append($" phys {unit.physicalDamage},{unit.physicalResist},{unit.physicalPenetration} magic {unit.magicDamage},{unit.magicResist},{unit.magicPenetration} true {unit.trueDamage}");
        // One sign an offer: a bought one, an empty place and an unsold one give "x--".
        text.Append($" sold {string.Concat(unit.storeWeapon.Select(static offer => offer is { isBuy: true } ? 'x' : '-'))}");
        text.Append(" skills");
        for (var i = 0; i < CharObject.SKILL_SLOTS; i++)
        {
            // Empty slots are skipped and no slot number is written, so a gap between skills does
            // not show.
            if (unit.GetOwnSkill(i) is { } slot)
                text.Append($" {slot.skillID}:{(int)slot.cooldownTurns}");
        }
        text.Append(" buffs");
        foreach (var buff in unit.GetAllBuff())
        {
            // The flag over a fallen tower shows victory to one side and defeat to the other.
            if (buff.buffID is not (40 or 41))
                text.Append($" {buff.buffID}:{buff.duration}:{buff.durability}:{buff.stack}");
        }
        text.Append($" weapons {string.Join(',', unit.equipWeapon)} {Counts(unit.Record)}");
    }

    /// <summary>Without the revivals: a replay takes back what the player paid for.</summary>
    private static string Counts(CharRecord record) =>
        string.Join(',', Enumerable.Range(0, (int)RecordType.Max).Where(static type => type != (int)RecordType.PayReborn).Select(type => record.GetRecordData((RecordType)type)));
}
