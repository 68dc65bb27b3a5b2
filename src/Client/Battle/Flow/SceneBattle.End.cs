using System.Collections;
using System.Globalization;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Engine;

namespace Runemarch.Client.Battle.Flow;

// The end of a battle: announced to all, recorded, reported, shown.
public sealed partial class SceneBattle
{
    private const int WatchAgain = 56;
    private const int WatchAgainYes = 34;
    private const int WatchAgainNo = 33;
    private const int WonBy = 241;
    private const int LostBy = 242;
    private const int DrawText = 243;
    private const int BrokenOffText = 244;
    private const int LargestPayload = 65532;

    private static readonly RecordType[] heroRecords =
    [
        RecordType.Skill1, RecordType.Skill2, RecordType.Skill3, RecordType.SSkill1, RecordType.SSkill2, RecordType.BasicAttack,
        RecordType.PhysicalDamage, RecordType.PhysicalResist, RecordType.PhysicalPenetration,
        RecordType.MagicDamage, RecordType.MagicResist, RecordType.MagicPenetration,
        RecordType.Mana, RecordType.MoveSpeed, RecordType.HP, RecordType.LifeRecover, RecordType.LifeSteal, RecordType.AttackRefiect,
        RecordType.TrueDamage, RecordType.TotalMoney,
    ];

    private static readonly RecordType[] playerRecords =
    [
        RecordType.KillHero, RecordType.KillMinion, RecordType.KillTower, RecordType.KillDragon, RecordType.HurtPoint, RecordType.AttackPoint,
        RecordType.HealPoint, RecordType.AttackPointHero, RecordType.AttackPointMinion, RecordType.AttackPointTower,
        RecordType.AttackPointDragon, RecordType.TotalMoney, RecordType.TotalUseMana, RecordType.TotalMove,
    ];

    private static readonly RecordType[] teamRecords =
    [
        RecordType.KillHero, RecordType.KillMinion, RecordType.KillTower, RecordType.HurtPoint, RecordType.AttackPoint,
        RecordType.HealPoint, RecordType.TotalMoney, RecordType.TotalUseMana, RecordType.TotalMove,
    ];

    /// <summary>Tells everybody that this client has come to the end.</summary>
    public void stopBattle()
    {
        if (_curState != PhaseState.GameResult && !isNotMainPlayer)
            SendBattleEnd(_resultWinTeam);
    }

    public void SendBattleEnd(int winteam)
    {
        var pass = NetBattleQueue.Instance.MakeFightPassRequest(ProtocolFight.FIGHT_PASS_BATTLE_END);
        pass.WriteInt8(winteam);
        pass.WriteUInt8(BattleGlobal.Instance.MyPlayerTeamID);
        NetBattleQueue.Instance.AddSendQueue(pass);
    }

    public void ReceiveBattleEnd(uint playerID, int winteam)
    {
        if (isNotMainPlayer)
            return;
        if (playerID == BattleGlobal.Instance.MyPlayerID)
            CloseBattle();
        else if (winteam == -1)
            return;
        else if (!BattleGlobal.Instance.IsEventResulted)
            NoteAnnouncedResult(BattleGlobal.Instance.GetBattlePlayer(playerID, 0), winteam);
        else if (_resultWinTeam != winteam)
            Log.Error("NG");
    }

    /// <summary>Clears the battle away, before the client goes somewhere else.</summary>
    public void clearBattle()
    {
        _curState = PhaseState.Gameover;
        // The switch to it may still run, and the next one waits behind that.
        (_isAbandoned, Progress) = (true, 1);
        Map.Destory();
        BattleTime.Stop();
        chessFactory.RemoveAll();
        CoroutineWorker.Clear();
        chessFactory.processor.Clear();
    }

    private void CloseBattle()
    {
        _curState = PhaseState.GameResult;
        var match = ManagerMatch.Instance;
        var replay = ManagerReplay.Instance;
        NetBattleQueue.Instance.SaveReplayLog();
        if (match.isSinglePlayer)
        {
            match.SwitchMapState(ManagerMatch.MAP_STATE_DONE);
            UploadReplay(replay.ReplayData);
        }
        replay.ReplayLog.Clear();
    }

    private static void UploadReplay(byte[]? replay)
    {
        if (replay is null)
            return;
        if (replay.Length + 2 > LargestPayload)
        {
            Log.Warn("The replay is too long to be uploaded: {0} bytes", replay.Length);
            return;
        }
        var message = new FlashBaseRequest(Protocol.CMD_BATTLE_UPLOAD_LOG);
        message.WriteBytes(replay, replay.Length);
        NetManager.Instance.Send(message);
    }

    private IEnumerator reportBattle()
    {
        var battle = BattleGlobal.Instance;
        if (GameGlobal.Instance.TestMode)
        {
            // It runs without a server, which would never answer.
            ShowBattleResult(new BattleSubPram { nBattleStageID = battle.CurStageID, winType = MyWinType });
            yield break;
        }
        yield return coSendBattleRecord();
        if (!NetBattleQueue.Instance.isLevelReset)
            ManagerReplay.Instance.SendReplayData(battle.CurSubTurnNumber, battle.CurStageID, BattleOffice.Instance.ServerTime);
        yield return ManagerMatch.Instance.isSinglePlayer ? coSendSingleBattleEnd() : coSendPVPBattleEnd();
    }

    private FlashAsyncRequest coSendBattleRecord()
    {
        var battle = BattleGlobal.Instance;
        var message = new FlashAsyncRequest(Protocol.CMD_BATTLE_RECORD);
        message.WriteInt32(battle.CurStageID);
        message.WriteUInt8(MyWinType);
        message.WriteUInt8(battle.CurSubTurnNumber);
        var heroes = chessFactory.GetHeroByPID(battle.MyPlayerID);
        message.WriteUInt8(heroes.Count);
        foreach (var hero in heroes)
            WriteHero(message, hero);
        WriteRecords(message, battle.MyPlayer?.Record, playerRecords);
        WriteRecords(message, battle.MyPlayer?.ownTeam?.Record, teamRecords);
        message.WriteInt32(battle.MyPlayer?.Record.GetRecordData(RecordType.HealPotion) ?? 0);
        NetManager.Instance.SendAsync(message);
        return message;
    }

    private IEnumerator coSendSingleBattleEnd()
    {
        var battle = BattleGlobal.Instance;
        var stage = battle.CurStageID;
        var message = new FlashAsyncRequest(Protocol.CMD_SINGLE_BATTLE_END) { autoResend = true };
        message.WriteInt32(stage);
        message.WriteUInt8(BattleOffice.Instance.GetStageTowerNum(stage));
        message.WriteUInt8(MyWinType);
        var heroes = chessFactory.GetHeroByPID(battle.MyPlayerID);
        message.WriteUInt8(heroes.Count);
        foreach (var hero in heroes)
            message.WriteInt32(hero.dataID);
        message.WriteUInt8(battle.CurSubTurnNumber);
        var team = battle.MyPlayer?.ownTeam;
        message.WriteInt32(team?.Record.GetRecordData(RecordType.LoseTower) ?? 0);
        message.WriteInt32(battle.GetEnemyTeam(team?.teamID ?? 0)?.Record.GetRecordData(RecordType.LoseTower) ?? 0);
        WriteCounters(message);
        NetManager.Instance.SendAsync(message);
        yield return message;

        var (winType, isFirst, stars) = (0, false, 0);
        if (message.response is { } reply)
        {
            WarnOf(reply.ReadUInt8());
            (winType, isFirst, stars) = (reply.ReadUInt8(), reply.ReadUInt8() != 0, reply.ReadUInt8());
        }
        else
        {
            Log.Error("response NULL!!!");
        }
        ShowBattleResult(new BattleSubPram { nBattleStageID = stage, winType = winType, nResultStar = stars, bIsFirstFinish = isFirst });
    }

    private IEnumerator coSendPVPBattleEnd()
    {
        var battle = BattleGlobal.Instance;
        var message = new FlashAsyncRequest(Protocol.CMD_PVP_BATTLE_END) { autoResend = true };
        message.WriteInt32(battle.CurStageID);
        message.WriteInt32(MyWinType);
        message.WriteInt32(battle.MyPlayer?.Record.GetRecordData(RecordType.KillHero) ?? 0);
        message.WriteInt32(battle.MyPlayer?.Record.GetRecordData(RecordType.KillMinion) ?? 0);
        WriteCounters(message);
        NetManager.Instance.SendAsync(message);
        yield return message;

        var self = ManagerMatch.Instance.Self;
        var (oldRank, oldScore) = (self?.Rank ?? 0, self?.Score ?? 0);
        var (newRank, newScore) = (oldRank, oldScore);
        if (message.response is not { } reply)
            Log.Error("response NULL!!!");
        else if (!WarnOf(reply.ReadUInt8()))
            (newRank, newScore) = (reply.ReadInt32(), reply.ReadInt32());
        ShowBattleResult(new BattleSubPram
        {
            nBattleStageID = battle.CurStageID,
            winType = MyWinType,
            oldrank = oldRank,
            newrank = newRank,
            oldScore = oldScore,
            addScore = newScore - oldScore,
        });
    }

    private static void ShowBattleResult(BattleSubPram result)
    {
        BattleOffice.Instance.OnBattleDone(result.nBattleStageID);
        if (ManagerMatch.Instance.isPVPMode || ManagerReplay.Instance.ReplayMode)
            Host.Current.Device.KeepAwake = false;
        if (!BoardScene.IsShown)
            return;
        PanelManager.Instance.SetPanelActive(PanelMain, false);
        PanelManager.Instance.SetPanelActive(PanelField, false);
        if (PanelManager.Instance.PanelIsExist(PanelSub))
            PanelManager.Instance.SetPanelActive(PanelSub, true, result);
        else
            GameGlobal.Instance.SwitchLobby();
    }

    private IEnumerator stopView()
    {
        NetBattleQueue.Instance.SaveReplayLog();
        ManagerReplay.Instance.ReplayLog.Clear();
        Time.Scale = 1;
        yield return OfferReplay();
    }

    private IEnumerator stopReplay()
    {
        Time.Scale = 1;
        PanelManager.Instance.GetPanel<IReplayControls>(PanelReplay)?.ListSwitch(true);
        yield return OfferReplay();
    }

    private IEnumerator OfferReplay()
    {
        var asked = BattleScreens.Instance.Ask(Outcome() + GameData.GetCommonString(WatchAgain),
            GameData.GetUIString(PanelUiDefine.PANEL_MSGBOX, WatchAgainYes), GameData.GetUIString(PanelUiDefine.PANEL_MSGBOX, WatchAgainNo));
        yield return asked;
        if (PyxCoroutine.GetResult<bool>(asked))
            GameGlobal.Instance.SwitchReplay();
        else
            GameGlobal.Instance.SwitchLobby();
    }

    /// <summary>
    /// A line for those who didn't play; nothing when a recording was left. A player who gave up hasn't won with the others. Against a stage's
    /// soldiers only one side has names.
    /// </summary>
    private string Outcome()
    {
        if (_resultWinTeam < 0)
            return ManagerReplay.Instance.ReplayMode ? "" : GameData.GetUIString(PanelUiDefine.PANEL_BATTLE, BrokenOffText) + "\n";
        var sides = ManagerMatch.Instance.PlayerList.Where(player => player.TeamID != _resultWinTeam || !HasGivenUp(player)).ToLookup(player => player.TeamID == _resultWinTeam, static player => player.PlayerName);
        var (text, names) = _resultWinTeam == 0 ? (DrawText, []) : sides[true].Any() ? (WonBy, sides[true]) : (LostBy, sides[false]);
        return GameData.GetUIString(PanelUiDefine.PANEL_BATTLE, text, string.Join(", ", names)) + "\n";
    }

    private static bool HasGivenUp(MatchPlayer player) => BattleGlobal.Instance.GetBattlePlayer(player.PlayerID, player.AIControlID) is { HasGivenUp: true };

    private static bool WarnOf(int code)
    {
        if (code != 0)
            Log.Warn("結算失敗 {0}", code);
        return code != 0;
    }

    private static void WriteCounters(FlashAsyncRequest message)
    {
        foreach (var counter in BattleGlobal.Instance.GetCounterList())
            message.WriteInt32(counter);
    }

    private static void WriteHero(FlashAsyncRequest message, CharObject hero)
    {
        message.WriteInt32(hero.dataID);
        foreach (var skill in hero.equipSkill)
            message.WriteInt32(skill);
        foreach (var weapon in hero.equipWeapon)
            message.WriteInt32(weapon);
        message.WriteString(Join(hero.equipRune));
        message.WriteString(Join(hero.storeWeapon.Select(static offer => offer.weaponID)));
        message.WriteString(Join(hero.BuyWeaponList));
        foreach (var count in CountByRarity(hero.BuyWeaponList))
            message.WriteInt32(count);
        WriteRecords(message, hero.Record, heroRecords);
    }

    private static void WriteRecords(FlashAsyncRequest message, CharRecord? record, RecordType[] types)
    {
        foreach (var type in types)
            message.WriteInt32(record?.GetRecordData(type) ?? 0);
    }

    private static string Join(IEnumerable<int> ids) =>
        string.Join(',', ids.Where(static id => id > 0).Select(static id => id.ToString(CultureInfo.InvariantCulture)));

    /// <summary>Rarity 1 to 3, then unique weapons of nobody, then those bound to a hero.</summary>
    private static int[] CountByRarity(List<int> weapons)
    {
        const int unique = 4;
        var counts = new int[unique + 1];
        foreach (var id in weapons)
        {
            if (Records.Current.GetWeapon(id) is { Rarity: >= 1 and <= unique } weapon)
                counts[weapon.Rarity == unique && weapon.Hero != 0 ? unique : weapon.Rarity - 1]++;
        }
        return counts;
    }
}
