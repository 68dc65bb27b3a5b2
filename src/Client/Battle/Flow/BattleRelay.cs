using System.Collections;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Skills;
using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Engine;

namespace Runemarch.Client.Battle.Flow;

/// <summary>
/// Reads the commands that come back through the relay and hands them to the battle. Whatever doesn't fit the board or its
/// sender is dropped here, before anything is paid or moved, by the same tests on every client.
/// </summary>
public sealed class BattleRelay : IRelayBattle
{
    private const int MostLists = 16;

    public bool hasPlayers => BattleGlobal.Instance.PlayerList.Count > 0;

    public bool isRunning => SceneBattle.Instance is not null;

    public bool isNotMainPlayer => SceneBattle.isNotMainPlayer;

    public bool isReadyForRecv => SceneBattle.Instance?.isReadyForRecv == true;

    public bool isResulted => BattleGlobal.Instance.IsEventResulted;

    public int CurSyncTurnNumber => BattleGlobal.Instance.CurSyncTurnNumber;

    public uint MyPlayerID => BattleGlobal.Instance.MyPlayerID;

    private static SceneBattle Scene => SceneBattle.Instance;

    public IRelayPlayer? GetPlayer(uint playerID) => BattleGlobal.Instance.GetBattlePlayer(playerID, 0);

    /// <summary>
    /// Units are moved in the heroes' phase alone: at any other place a command would meet each client, and each replay, at another
    /// moment. With a partner still at it, one may go shopping after the end of the own turn. A lesson has phases of its own.
    /// </summary>
    public bool MayAct(uint playerID, int turn)
    {
        const int heroes = 2;
        if (BattleGlobal.Instance.IsTutorial)
            return true;
        var halfTurn = turn / BattleGlobal.StepsOfATurn;
        if (turn % BattleGlobal.StepsOfATurn != heroes || BattleGlobal.Instance.GetBattlePlayer(playerID, 0) is not { } player || player.closedTurn >= halfTurn)
            return false;
        var team = BattleGlobal.Instance.GetBattleTeam(halfTurn % 2 == 1 ? 1 : 2);
        return !player.isSyncTurn(team?.GetRealPlayerCount() > 1 ? turn + 1 : turn);
    }

    public void ReceivePlayerSyncTurn(uint playerID, int turn, int draw) => Scene.ReceivePlayerSyncTurn(playerID, turn, draw);

    public void ReceiveChat(uint playerID, int stringID, int objID) => Scene.ReceiveChat(playerID, stringID, objID);

    public void ReceivePingSpot(uint playerID, int stringID, int objID, int x, int y) =>
        Scene.ReceivePingSpot(playerID, stringID, objID, new MapVector(x, y));

    public IEnumerator WaitForBattleTime(float seconds) => new WaitForBattleTime(seconds);

    public void RegisterReaders(NetBattleQueue relay)
    {
        relay.SetNetFPCallbackFunc(ProtocolFight.FIGHT_PASS_HERO_SET, OnHeroSet);
        relay.SetNetFPCallbackFunc(ProtocolFight.FIGHT_PASS_AI_THINK, static (_, _) => Scene.ReceiveAiThink());
        relay.SetNetFPCallbackFunc(ProtocolFight.FIGHT_PASS_MOVE, OnMove);
        relay.SetNetFPCallbackFunc(ProtocolFight.FIGHT_PASS_SURRENDER, OnSurrender);
        relay.SetNetFPCallbackFunc(ProtocolFight.FIGHT_PASS_SKILL_POS, static (id, prt) => OnSkill(id, prt, false));
        relay.SetNetFPCallbackFunc(ProtocolFight.FIGHT_PASS_SKILL_NEW, static (id, prt) => OnSkill(id, prt, true));
        relay.SetNetFPCallbackFunc(ProtocolFight.FIGHT_PASS_BUY_WEAPON, OnBuyWeapon);
        relay.SetNetFPCallbackFunc(ProtocolFight.FIGHT_PASS_ATTACK_NEW, OnAttackNew);
        relay.SetNetFPCallbackFunc(ProtocolFight.FIGHT_PASS_BATTLE_END, static (id, prt) => Scene.ReceiveBattleEnd(id, prt.ReadC_Char()));
        relay.SetNetFPCallbackFunc(ProtocolFight.FIGHT_PASS_THROW_WEAPON, OnThrowWeapon);
        relay.SetNetFPCallbackFunc(ProtocolFight.FIGHT_PASS_PLAYER_STATE, OnPlayerState);
    }

    private static void OnHeroSet(uint playerID, FlashResponseBase prt)
    {
        int hero = prt.ReadC_WORD();
        var skills = ReadIds(prt, CharObject.EQUIP_SKILLS);
        var weapons = ReadIds(prt, CharObject.STORE_WEAPONS);
        var rented = (int)prt.ReadC_DWORD();
        prt.ReadC_DWORD();
        var runes = ReadIds(prt, CharObject.EQUIP_RUNES);
        if (Scene.chessFactory.GetObjectByID(hero) is null || (IsAwaited(hero) && IsAllowed(playerID, hero)))
            Scene.ReceiveHeroInfo(hero, skills, weapons, runes, rented);
    }

    /// <summary>In a match everybody equips a hero once: it would come out of the middle of a battle healed.</summary>
    private static bool IsAwaited(int hero)
    {
        var match = ManagerMatch.Instance;
        return match.isSinglePlayer || match.PlayerHeroSetting.Contains(hero);
    }

    private static void OnMove(uint playerID, FlashResponseBase prt)
    {
        int unit = prt.ReadC_WORD();
        var path = ReadCells(prt);
        if (!IsAllowed(playerID, unit))
            return;
        if (Scene.chessFactory.GetObjectByID(unit) is { } walker && path is { Length: > 0 } && IsWay(walker.chessPosition, path))
            Scene.ReceiveMoveResponse(unit, path);
        else
            Log.Error("移動失敗");
    }

    private static void OnSurrender(uint playerID, FlashResponseBase prt)
    {
        // Behind the end it would reach only those clients that haven't closed the battle yet.
        if (BattleGlobal.Instance.IsEventResulted)
            return;
        prt.ReadC_WORD();
        Scene.ReceiveHeroInfo(playerID, prt.ReadC_WORD());
    }

    private static void OnSkill(uint playerID, FlashResponseBase prt, bool isOldForm)
    {
        int unit = prt.ReadC_WORD();
        var skill = isOldForm ? prt.ReadC_WORD() : prt.ReadC_Int();
        int count = prt.ReadC_BYTE();
        var lists = new List<MapVector[]>();
        while (lists.Count < count && ReadCells(prt) is { Length: > 0 } cells && Array.TrueForAll(cells, static cell => cell.isValid))
            lists.Add(cells);
        if (count is > 0 and <= MostLists && lists.Count == count && IsAllowed(playerID, unit) && IsInReach(unit, skill, lists))
            Scene.ReceiveSkillResponse(unit, skill, lists);
    }

    /// <summary>
    /// Each step of a skill is aimed at a cell that a person could aim at from there. Those that are drawn like a walk lead from cell to
    /// cell, and no farther than the unit could draw them.
    /// </summary>
    private static bool IsInReach(int objID, int skillID, List<MapVector[]> lists)
    {
        if (Scene.chessFactory.GetObjectByID(objID) is not CharObject unit || unit.GetOwnSkillState(skillID) is not { skillData: { } first } slot)
            return true;
        var start = unit.chessPosition;
        for (var k = 0; k < lists.Count && k <= first.ShiftSkill.Length; k++)
        {
            if ((k == 0 ? slot : unit.GetSkillState(first.ShiftSkill[k - 1])) is not { skillData: { } step, actionData: { } action })
                continue;
            if (k > 0 && step.IsSkillType(SkillGameData.FLAG_AFTERMOVE))
                start = lists[k - 1][^1];
            if (!step.IsSkillType(SkillGameData.FLAG_DISPLACE))
            {
                if (!MayAim(k == 0 ? action : action.After(lists[k - 1][^1]), start, lists[k][0]))
                    return false;
                continue;
            }
            var way = lists[k].AsSpan(lists[k][0] == start ? 1 : 0);
            var isShortEnough = step.IsSkillType(SkillGameData.FLAG_NOLENGTHLIMIT) || way.Length <= unit.moveSpeed + step.SkillParam1;
            if (!isShortEnough || !IsWay(start, way))
                return false;
        }
        return true;
    }

    /// <summary>A skill on the spot acts where its caster stands, wherever that was when it was ordered.</summary>
    private static bool MayAim(SkillAction action, MapVector from, MapVector at) =>
        action.SkillData.UseRange == RangeCode.Self || action.V_CalcSkillUseRange(from, false).Exists(node => node.position == at);

    private static void OnBuyWeapon(uint playerID, FlashResponseBase prt)
    {
        int unit = prt.ReadC_WORD();
        int weapon = prt.ReadC_WORD();
        int offer = prt.ReadC_BYTE();
        int slot = prt.ReadC_Char();
        if (offer <= CharObject.RENT_INDEX && slot < CharObject.EQUIP_WEAPONS && IsAllowed(playerID, unit))
            Scene.ReceiveBuyWeapon(unit, weapon, offer, slot);
    }

    private static void OnAttackNew(uint playerID, FlashResponseBase prt)
    {
        int unit = prt.ReadC_WORD();
        var cell = new MapVector(prt.ReadC_BYTE(), prt.ReadC_BYTE());
        if (cell.isValid && IsAllowed(playerID, unit) && MayStrike(unit, cell))
            Scene.ReceiveAttackResponse(unit, cell);
    }

    /// <summary>With an attack left, and as far as it reaches: who stood there may have gone since it was ordered.</summary>
    private static bool MayStrike(int objID, MapVector cell) => Scene.chessFactory.GetObjectByID(objID) is not CharObject unit
        || (unit.CanActionAttack(false) && unit.attackAction?.V_CalcSkillUseRange(unit.chessPosition, false).Exists(node => node.position == cell) == true);

    private static void OnThrowWeapon(uint playerID, FlashResponseBase prt)
    {
        int unit = prt.ReadC_WORD();
        int slot = prt.ReadC_BYTE();
        if (slot < CharObject.EQUIP_WEAPONS && IsAllowed(playerID, unit))
            Scene.ReceiveThrowWeapon(unit, slot);
    }

    private static void OnPlayerState(uint playerID, FlashResponseBase prt)
    {
        var player = BattleGlobal.Instance.GetBattlePlayer(prt.ReadC_DWORD(), 0);
        var sets = prt.ReadC_BYTE() != 0;
        var bits = prt.ReadC_Int();
        if (player is null)
            return;
        player.syncState = sets ? player.syncState | bits : player.syncState & ~bits;
        if (player.isServerSyncTurn())
            player.closedTurn = BattleGlobal.Instance.CurSubTurnNumber;
    }

    private static bool IsAllowed(uint playerID, int objID)
    {
        // The battle is decided. A client that hadn't seen the end yet may still have sent something: all drop it.
        if (BattleGlobal.Instance.IsEventResulted)
            return false;
        if (Scene.chessFactory.GetObjectByID(objID) is not CharObject unit || SceneBattle.BelongsTo(unit, playerID))
            return true;
        Log.Warn("player {0} gave a command to unit {1} of player {2}", playerID, objID, unit.ownPlayerID);
        return false;
    }

    /// <summary>Step by step over the board, from beside a cell.</summary>
    private static bool IsWay(MapVector at, ReadOnlySpan<MapVector> path)
    {
        foreach (var cell in path)
        {
            if (!cell.isValid || MapVector.MoveDistance(at, cell) != 1)
                return false;
            at = cell;
        }
        return true;
    }

    private static MapVector[]? ReadCells(FlashResponseBase prt)
    {
        int count = prt.ReadC_BYTE();
        if (!prt.CheckReadLength(count * 2))
            return null;
        var cells = new MapVector[count];
        for (var i = 0; i < count; i++)
            cells[i] = new MapVector(prt.ReadC_BYTE(), prt.ReadC_BYTE());
        return cells;
    }

    /// <summary>What is missing is 0, what is too much is read over.</summary>
    private static int[] ReadIds(FlashResponseBase prt, int size)
    {
        var ids = new int[size];
        int count = prt.ReadC_BYTE();
        for (var i = 0; i < count && prt.Left > 0; i++)
        {
            int id = prt.ReadC_WORD();
            if (i < size)
                ids[i] = id;
        }
        return ids;
    }
}
