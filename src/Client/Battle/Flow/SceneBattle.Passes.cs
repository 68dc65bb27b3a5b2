using System.Collections;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Data;
using Runemarch.Client.Net;

namespace Runemarch.Client.Battle.Flow;

// Commands that concern more than one unit's turn: equipping, giving up, talking.
public sealed partial class SceneBattle
{
    private const int BattleChat = 1;
    private const int PingSpot = 3;
    private const int TakesOver = 133;

    private bool _isRecordingOver;

    /// <summary>Sends how a hero is equipped. A rented weapon goes along once.</summary>
    public void SendHeroInfo(int senderID, IReadOnlyList<int>? skill, IReadOnlyList<int>? weapon, IReadOnlyList<int>? rune)
    {
        var match = ManagerMatch.Instance;
        var pass = BeginPass(ProtocolFight.FIGHT_PASS_HERO_SET, senderID);
        WriteIds(pass, skill, CharObject.EQUIP_SKILLS);
        WriteIds(pass, weapon, CharObject.STORE_WEAPONS);
        var rents = match.isFriendMode || match.isRankMode || match.isFreeMode;
        pass.WriteUInt32(rents ? (uint)match.rentWeapon : 0);
        pass.WriteUInt32(rents ? (uint)match.rentFriend : 0);
        if (rents && match.rentWeapon != 0)
            BattleOffice.Instance.OnWeaponBorrowed((uint)match.rentFriend);
        if (rents)
            (match.rentWeapon, match.rentFriend) = (0, 0);
        WriteIds(pass, rune, CharObject.EQUIP_RUNES);
        NetBattleQueue.Instance.AddSendQueue(pass);
    }

    public void ReceiveHeroInfo(int senderID, int[] skill, int[] weapon, int[] rune, int rentWeapon)
    {
        ManagerMatch.Instance.PlayerHeroSetting.Remove(senderID);
        if (FindUnit(senderID) is not { } hero)
            return;
        skill.CopyTo(hero.equipSkill, 0);
        if (!hero.isDefaultEquip)
            hero.storeWeapon = Array.ConvertAll(weapon, static id => new CharObject.BattleStoreItem { weaponID = id });
        hero.rentWeapon = new CharObject.BattleStoreItem { weaponID = rentWeapon };
        hero.CalcEquipWeaponScore();
        rune.CopyTo(hero.equipRune, 0);
        hero.MarkUpdateCharAbility();
        hero.MarkNeedFullHP();
    }

    public void SendSurrender(int objID)
    {
        var pass = NetBattleQueue.Instance.MakeFightPassRequest(ProtocolFight.FIGHT_PASS_SURRENDER);
        pass.WriteUInt16(BattleGlobal.Instance.MyPlayer?.syncState ?? 0);
        pass.WriteUInt16(objID);
        pass.WriteUInt8(0);
        NetBattleQueue.Instance.AddSendQueue(pass);
    }

    /// <summary>A player gives up: a teammate takes over its heroes, or the whole side falls.</summary>
    public void ReceiveHeroInfo(uint playerID, int objID)
    {
        var battle = BattleGlobal.Instance;
        if (battle.GetBattlePlayer(playerID, 0) is not { ownTeam: { } team } player)
            return;
        if (ManagerMatch.Instance.isHeroChallengeMode && ManagerReplay.Instance.ReplayMode)
        {
            EndRecording();
            return;
        }
        ManagerMatch.Instance.PresenceNews++;
        player.SetLose();
        player.HasGivenUp = true;
        if (ManagerMatch.Instance.isHeroChallengeMode)
        {
            stopBattle();
        }
        else if (team.GetAlivePlayer() is not { } heir)
        {
            team.HasGivenUp = true;
            foreach (var unit in chessFactory.GetObjectByTeam(team.teamID))
                unit.Dead(null, unit.objID == objID ? (byte)2 : (byte)1);
        }
        else
        {
            // The leaver's own client hands over too: the partner may give up before it has gone.
            if (heir == battle.MyPlayer && !isNotMainPlayer)
                CoroutineWorker.AddParalleledTask(BattleScreens.Instance.Tell(GameData.GetUIString(PanelUiDefine.PANEL_BATTLE, TakesOver), () => isGameResult));
            foreach (var hero in chessFactory.CharList)
            {
                if (hero.isHero() && hero.GetBattlePlayer() == player)
                    hero.GiveUp(heir);
            }
            if (player == battle.MyPlayer && !isNotMainPlayer)
            {
                stopBattle();
                HasLeft = true;
            }
        }
    }

    public void SendChat(int stringId, int objID)
    {
        if (!ManagerMatch.Instance.isMultiPlayer)
        {
            ReceiveChat(BattleGlobal.Instance.MyPlayerID, stringId, objID);
            return;
        }
        var message = NetSenderGlobal.Instance.MakeMapPass(BattleChat);
        message.WriteInt32(stringId);
        message.WriteInt32(objID);
        NetManager.Instance.Send(message);
    }

    /// <summary>A player says one of the phrases over one of its own living units. A unit that is hidden from this client's player isn't heard, either.</summary>
    public void ReceiveChat(uint send, int stringId, int objID)
    {
        if (FindUnit(objID) is { isDead: false, IsHiddenFromPlayer: false } unit && BelongsTo(unit, send))
            Hud?.AddChat(unit, stringId);
    }

    public void SendPingSpot(int stringId, int objID, MapVector pos)
    {
        if (!ManagerMatch.Instance.isMultiPlayer)
        {
            ReceivePingSpot(BattleGlobal.Instance.MyPlayerID, stringId, objID, pos);
            return;
        }
        var message = NetSenderGlobal.Instance.MakeMapPass(PingSpot);
        message.WriteInt32(stringId);
        message.WriteInt32(objID);
        message.WriteInt32(pos.x);
        message.WriteInt32(pos.y);
        NetManager.Instance.Send(message);
    }

    /// <summary>Only teammates see where somebody points.</summary>
    public void ReceivePingSpot(uint send, int stringId, int objID, MapVector pos)
    {
        var battle = BattleGlobal.Instance;
        if (battle.GetBattlePlayer(send, 0) is { } sender && sender.teamID == battle.MyPlayerTeamID
            && FindUnit(objID) is { isDead: false } unit && BelongsTo(unit, send))
            Hud?.AddPingSpot(unit, stringId, pos);
    }

    /// <summary>In a match a command counts only for the sender's own units, on every client alike.</summary>
    internal static bool BelongsTo(CharObject unit, uint playerID)
    {
        var match = ManagerMatch.Instance;
        return match.isSinglePlayer || match.isTutorial || unit.ownPlayerID == playerID;
    }

    private static void WriteIds(FlashBaseRequest pass, IReadOnlyList<int>? ids, int count)
    {
        if (ids is null)
        {
            pass.WriteUInt8(0);
            return;
        }
        pass.WriteUInt8(count);
        for (var i = 0; i < count; i++)
            pass.WriteUInt16(i < ids.Count ? ids[i] : 0);
    }

    /// <summary>
    /// What was recorded is over, but the battle isn't: a practice was given up, or the recording breaks off. What it has shown stays
    /// in view a while.
    /// </summary>
    private void EndRecording()
    {
        if (_isRecordingOver)
            return;
        _isRecordingOver = true;
        CoroutineWorker.AddParalleledTask(coEndRecording());
    }

    private IEnumerator coEndRecording()
    {
        const float lastLook = 2;
        yield return new WaitForBattleTime(lastLook);
        _curState = PhaseState.GameResult;
    }
}
