using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Skills;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Engine;

namespace Runemarch.Client.Battle.Flow;

// What players order their units to do. An order takes effect when it comes back through the relay, on every client alike;
// the computer's orders take the same way in, without the relay.
public sealed partial class SceneBattle
{
    private const string PanelStore = "Panel_battle_store";
    private const float PurchaseTime = 0.3f;

    public void SendMoveRequest(int senderID, MapVector[] path)
    {
        if (NetBattleQueue.Instance.isSending)
            return;
        var pass = BeginPass(ProtocolFight.FIGHT_PASS_MOVE, senderID);
        WriteCells(pass, path);
        NetBattleQueue.Instance.AddSendQueue(pass);
    }

    public void SendSkillRequest(int senderID, int skillID, List<MapVector[]> posList)
    {
        if (NetBattleQueue.Instance.isSending)
            return;
        var pass = BeginPass(ProtocolFight.FIGHT_PASS_SKILL_POS, senderID);
        pass.WriteInt32(skillID);
        pass.WriteUInt8(posList.Count);
        foreach (var cells in posList)
            WriteCells(pass, cells);
        NetBattleQueue.Instance.AddSendQueue(pass);
    }

    public void SendAttackRequest(int senderID, MapVector attackPos)
    {
        if (NetBattleQueue.Instance.isSending)
            return;
        var pass = BeginPass(ProtocolFight.FIGHT_PASS_ATTACK_NEW, senderID);
        pass.WriteUInt8(attackPos.x);
        pass.WriteUInt8(attackPos.y);
        NetBattleQueue.Instance.AddSendQueue(pass);
    }

    public void SendBuyWeapon(int senderID, int weaponID, int buyIndex, int equipIndex)
    {
        if (NetBattleQueue.Instance.isSending)
            return;
        var pass = BeginPass(ProtocolFight.FIGHT_PASS_BUY_WEAPON, senderID);
        pass.WriteUInt16(weaponID);
        pass.WriteUInt8(buyIndex);
        pass.WriteInt8(equipIndex);
        NetBattleQueue.Instance.AddSendQueue(pass);
    }

    public void SendThrowWeapon(int senderID, int equipIndex)
    {
        if (NetBattleQueue.Instance.isSending)
            return;
        var pass = BeginPass(ProtocolFight.FIGHT_PASS_THROW_WEAPON, senderID);
        pass.WriteUInt8(equipIndex);
        NetBattleQueue.Instance.AddSendQueue(pass);
    }

    public void ReceiveMoveResponse(int senderID, MapVector[] path)
    {
        if (FindUnit(senderID) is not { } unit || (unit.moveSpeed < path.Length && !BattleGlobal.Instance.IsTutorial))
        {
            Log.Error("移動失敗");
            return;
        }
        unit.AddExclusiveAction(unit.ResiveMoveInstruction(path));
    }

    public void ReceiveAttackResponse(int senderID, MapVector attackPos)
    {
        if (FindUnit(senderID) is { } unit && unit.Attack(attackPos) is { } attack)
            unit.AddExclusiveAction(attack);
    }

    /// <summary>Casts a skill: one list of cells for each of its steps.</summary>
    public void ReceiveSkillResponse(int senderID, int skillID, List<MapVector[]> posList)
    {
        if (FindUnit(senderID) is not { } unit || unit.GetOwnSkillState(skillID) is not { } slot || !slot.CanUseSkill())
            return;
        // A replay shows the skill's ranges instead of its name.
        var shown = ManagerReplay.Instance.ReplayMode && BoardScene.IsShown ? new ShowSkillRangeAction(unit, slot) : null;
        if (shown is null)
            BattleScreens.Instance.AddText(unit.chessPosition, unit.volume, slot.SkillName, BattleColors.Yellow, UITextType.Skill);
        var (index, steps) = (slot.indexInChar, slot.skillData!.ShiftSkill);
        slot.DeductSkillCost();
        unit.OnUseSkill(skillID);

        // From the last step to the first: each runs before the one that was queued ahead of it.
        SkillAction? next = null;
        for (var k = posList.Count - 1; k >= 0; k--)
        {
            var step = k == 0 ? slot : k <= steps.Length ? unit.GetSkillState(steps[k - 1]) : null;
            if (step?.GetAction(AttackType.Skill) is not { } action)
                break;
            action.indexInChar = index;
            Aim(action, unit, posList[k]);
            unit.AddExclusiveAction(action);
            next?.executor!.InsertOrderedTask(new PyxWaitForComplete(action.executor!));
            next = action;
            shown?.AddPosList(posList[k]);
            shown?.AddSkillAction(action);
        }
        if (shown is not null)
            unit.AddExclusiveAction(shown);
    }

    /// <summary>A cast on one cell, as the scripts of lessons order it.</summary>
    public void ReceiveSkillResponse(int senderID, int skillid, MapVector pos) => ReceiveSkillResponse(senderID, skillid, [[pos]]);

    public void ReceiveSkillResponse(int senderID, int skillid, MapVector[] poss) => ReceiveSkillResponse(senderID, skillid, [poss]);

    /// <summary>An attack on a unit, wherever it stands.</summary>
    public void ReceiveAttackResponse(int senderID, int attackedID)
    {
        if (FindUnit(attackedID) is { } target)
            ReceiveAttackResponse(senderID, target.chessPosition);
    }

    public void ReceiveBuyWeapon(int senderID, int weaponID, int buyIndex, int equipIndex)
    {
        if (FindUnit(senderID) is not { } unit)
            return;
        var slot = unit.BuyWeapon(weaponID, buyIndex, equipIndex);
        unit.AddExclusiveAction(new WaitAction(unit, PurchaseTime));
        if (slot >= 0 && unit.isMyPlayerControl && BoardScene.IsShown && PanelManager.Instance.PanelIsActive(PanelStore))
            PanelManager.Instance.GetPanel<IBattleStore>(PanelStore)?.SelectEquip(slot);
    }

    public void ReceiveThrowWeapon(int senderID, int equipIndex)
    {
        if (FindUnit(senderID) is not { } unit)
        {
            Log.Warn("{0} Throw weapon_{1} Failed", senderID, equipIndex);
            return;
        }
        unit.RemoveEquipWeapon(equipIndex);
        if (unit.isMyPlayerControl)
            BattlePanels.MarkStoreDirty();
    }

    /// <summary>Not only gestures on the board count as playing: one may spend a turn on shopping.</summary>
    private static FlashBaseRequest BeginPass(uint type, int senderID)
    {
        BattleGlobal.Instance.MyPlayer?.UpdateActionState();
        var pass = NetBattleQueue.Instance.MakeFightPassRequest(type);
        pass.WriteUInt16(senderID);
        return pass;
    }

    private static void WriteCells(FlashBaseRequest pass, MapVector[] cells)
    {
        pass.WriteUInt8(cells.Length);
        foreach (var cell in cells)
        {
            pass.WriteUInt8(cell.x);
            pass.WriteUInt8(cell.y);
        }
    }

    private static void Aim(SkillAction action, CharObject caster, MapVector[] cells)
    {
        var row = action.SkillData;
        if (row.IsSkillType(SkillGameData.FLAG_DISPLACE))
        {
            action.SetPosList(cells);
            return;
        }
        action.SetPos(cells[0]);
        // A unit that casts on itself can't miss, even when the order has moved it already.
        if (row.FireRange != RangeCode.Self && !action.IsCastPosition(cells[0]) && (row.Target & TARGET_TYPE.SPACE) == 0)
            BattleScreens.Instance.AddText(caster.chessPosition, caster.volume, "Miss!!", BattleColors.Cyan, UITextType.Skill);
    }

    private CharObject? FindUnit(int objID) => chessFactory.GetObjectByID(objID) as CharObject;
}
