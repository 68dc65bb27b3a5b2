using Runemarch.Client.Battle.Board;
using Runemarch.Client.Data;

namespace Runemarch.Client.Battle.Ai;

/// <summary>
/// What to buy and what to say. The candidates of each family are compared in a tree of their own; only the winner
/// enters the decision.
/// </summary>
public sealed partial class AITable
{
    /// <summary>More rows than this are not looked at.</summary>
    private const int MaxOffers = 12;
    private const int CheapestSlot = 7;
    private const int Stats = 7;

    /// <summary>Adds the weapon that the unit wants most, when it can be bought now.</summary>
    public void AddBuyWeapon(AINode buyNode, int flag)
    {
        var offers = FindOffers(flag);
        if (!offers.Exists(row => actor.CheckWeaponMoney(row.if_value)))
        {
            // The hero can pay for none, so nothing is weighed. Its random numbers are drawn all the same, or all later ones would change.
            foreach (var _ in offers)
                random.Next(100);
            return;
        }
        if (GetMostWantWeapon(offers, flag) is not { } want || FindBuySlot(want) is not { } slot)
            return;
        var node = buyNode.AddSubNode(turn, (int)AIRule.BuyWeapon, want.DataParm, want.DataParm2, flag, (float)want.GetPercentValue(turn), 1, slot);
        if (node is not null)
            node.isLeaf = true;
    }

    /// <summary>Of equally wanted weapons the first that can be bought; when none can, simply the first.</summary>
    public AINode? GetMostWantWeapon(int flag) => GetMostWantWeapon(FindOffers(flag), flag);

    private AINode? GetMostWantWeapon(List<NodeaiGameData> offers, int flag)
    {
        var wants = new AINode(rules);
        AddOffers(wants, offers, flag);
        if (wants.GetMaxSubNode(turn) is not { } best)
            return null;
        var score = best.GetNormalValue(turn);
        foreach (var offer in wants.AISubNode)
        {
            if (offer.GetNormalValue(turn) == score && FindBuySlot(offer) is not null)
                return offer;
        }
        return best;
    }

    /// <summary>Adds something to say, when it fits and hasn't been said this turn.</summary>
    public void AddUseEmote(AINode emoteNode, int usedEmote, int flag)
    {
        if (!rules.Has((int)AIRule.UseEmote) || !actor.chessPosition.isValid)
            return;
        var lines = new AINode(rules);
        var hero = FindEnemyHero(false);
        var rows = rules.Of((int)AIRule.UseEmote);
        for (var i = rows.Length - 1; i >= 0; i--)
        {
            var row = rows[i];
            if (row.turn_s > turn || turn > row.turn_e || (usedEmote >> (row.if_value & 31) & 1) != 0)
                continue;
            if (lines.AddSubNode(turn, (int)AIRule.UseEmote, row.if_value, row.if_parm, flag, 1, 1) is { } line)
                AddMood(line, hero, row.if_value, row.if_parm, flag);
        }
        if (lines.GetMaxSubNode(turn) is not { } best || best.GetNormalValue(turn) <= 0)
            return;
        var node = emoteNode.AddSubNode(turn, (int)AIRule.UseEmote, best.DataParm, best.DataParm2, flag, (float)best.GetPercentValue(turn), 1);
        if (node is not null)
            node.isLeaf = true;
    }

    /// <summary>The rows of the weapons that the unit doesn't have yet.</summary>
    private List<NodeaiGameData> FindOffers(int flag)
    {
        var offers = new List<NodeaiGameData>(MaxOffers);
        if (!actor.chessPosition.isValid)
            return offers;
        var seen = 0;
        foreach (var row in rules.Of((int)AIRule.BuyWeapon))
        {
            if (row.turn_s > turn || turn > row.turn_e)
                continue;
            if (++seen > MaxOffers)
                break;
            var weapon = row.if_value;
            if (actor.GetEquipWeapon(weapon) < 0 && !actor.CheckAlreadyBuy(weapon) && rules.Find(turn, (int)AIRule.BuyWeapon, weapon, row.if_parm, 1, flag) is not null)
                offers.Add(row);
        }
        return offers;
    }

    private void AddOffers(AINode wants, List<NodeaiGameData> offers, int flag)
    {
        var danger = Threat(enemy?.AttackTable, actor.chessPosition);
        var hero = FindEnemyHero(true);
        foreach (var row in offers)
        {
            var weapon = row.if_value;
            if (wants.AddSubNode(turn, (int)AIRule.BuyWeapon, weapon, row.if_parm, flag, 1, 1) is not { } offer)
                continue;
            Add(offer, AIBuy.Damger, weapon, row.if_parm, danger, life, flag);
            if (danger >= life)
                Add(offer, AIBuy.Die, weapon, row.if_parm, 1, 1, flag);
            Add(offer, AIBuy.Random, weapon, row.if_parm, random.Next(100), 100, flag);
            AddEnemyStatusList(offer, hero, (int)AIRule.BuyWeapon + (int)AIBuy.EnemyHeroHP, weapon, flag);
        }
    }

    /// <summary>The slot to buy into plus one, 0 for any free one; none when the weapon can't be had.</summary>
    private int? FindBuySlot(AINode want)
    {
        var (weapon, code) = (want.DataParm, want.DataParm2);
        if (actor.CanBuyEquipWeapon() >= 0 && actor.CheckBuyWeapon(weapon, -1))
            return 0;
        if (code is >= 1 and < CheapestSlot)
            return actor.CheckBuyWeapon(weapon, code - 1) ? code : null;
        if (code != CheapestSlot || actor.GetCheapWeapon() is not (>= 0 and var cheapest))
            return null;
        var slot = actor.GetEquipWeapon(cheapest);
        return slot >= 0 && actor.CheckBuyWeapon(weapon, slot) ? slot + 1 : null;
    }

    private void AddMood(AINode line, CharObject? hero, int emote, int parm, int flag)
    {
        var pos = actor.chessPosition;
        if (Threat(enemy?.AttackTable, pos) >= life)
            Add(line, AIEmote.Die, emote, parm, 1, 1, flag);
        if (Threat(enemy?.AttackTableNoMove, pos) >= life)
            Add(line, AIEmote.DieByNoMove, emote, parm, 1, 1, flag);
        if (hero is not null && hero.chessPosition.isValid)
        {
            if (Threat(actor.AttackTable, hero.chessPosition) >= hero.hpBase)
                Add(line, AIEmote.KillHero, emote, parm, 1, 1, flag);
            if (Threat(actor.AttackTableNoMove, hero.chessPosition) >= hero.hpBase)
                Add(line, AIEmote.KillHeroNoMove, emote, parm, 1, 1, flag);
        }
        Add(line, AIEmote.Random, emote, parm, random.Next(100), 100, flag);
        AddOwnBuffs(line, (int)AIRule.UseEmote + (int)AIEmote.SelfBuff, emote, flag);
        AddEnemyStatusList(line, hero, (int)AIRule.UseEmote + (int)AIEmote.EnemyHeroHP, emote, flag);
    }

    /// <summary>How far an enemy hero is ahead: each of its stats alone, and less each of the unit's own.</summary>
    private void AddEnemyStatusList(AINode node, CharObject? hero, int firstRule, int subject, int flag)
    {
        if (hero is null)
            return;
        for (var stat = 0; stat < Stats; stat++)
        {
            if (!rules.Has(firstRule + stat))
                continue;
            var theirs = GetStat(hero, stat);
            for (var mine = 0; mine <= Stats; mine++)
                node.AddSubNode(turn, firstRule + stat, subject, mine, flag, theirs - (mine == 0 ? 0 : GetStat(actor, mine - 1)), theirs);
        }
    }

    private static int GetStat(CharObject unit, int stat) => stat switch
    {
        0 => unit.hpBase,
        1 => unit.physicalDamage,
        2 => unit.physicalResist,
        3 => unit.physicalPenetration,
        4 => unit.magicDamage,
        5 => unit.magicResist,
        _ => unit.magicPenetration,
    };

    /// <summary>The first living hero of another side, or the last.</summary>
    private CharObject? FindEnemyHero(bool last)
    {
        CharObject? found = null;
        foreach (var unit in units)
        {
            if (!unit.isHero() || unit.isDead || unit.IsInTeam(actor))
                continue;
            found = unit;
            if (!last)
                break;
        }
        return found;
    }

    private void Add(AINode node, AIBuy rule, int weapon, int parm, int value, int max, int flag) =>
        node.AddSubNode(turn, (int)AIRule.BuyWeapon + (int)rule, weapon, parm, flag, value, max);

    private void Add(AINode node, AIEmote rule, int emote, int parm, int value, int max, int flag) =>
        node.AddSubNode(turn, (int)AIRule.UseEmote + (int)rule, emote, parm, flag, value, max);
}
