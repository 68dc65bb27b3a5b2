using System.Collections;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.Platform;
using Runemarch.Engine;

namespace Runemarch.Client.State;

// The way into a battle against the computer.
public sealed partial class StageManager
{
    private const int PlaceTeam = 3;
    private const int PlaceUnit = 4;
    private const int FirstTower = 1001;
    private const int SecondTower = 1002;

    /// <summary>The team that the stage gives to the player; 0 for an unknown stage.</summary>
    public int GetPlayerDefaultTeam(int stageID)
    {
        if (GameData.Instance.GetStageData(stageID) is not { } row)
            return 0;
        var team = ScriptOf(row).Find(static entry => entry.action_type == PlaceTeam) is { } entry ? entry.action_arg[1] : 1;
        return Math.Max(1, team);
    }

    public int GetStageTowerNum(int stageID) => GameData.Instance.GetStageData(stageID) is { } row
        ? ScriptOf(row).Count(static entry => entry.action_type == PlaceUnit && entry.action_arg[0] is FirstTower or SecondTower)
        : 0;

    /// <summary>Whether the player can pay for the stage; says so when not.</summary>
    public IEnumerator CheckStageCost(int stageID)
    {
        var stage = GetItem(stageID);
        var player = PlayerGlobal.Instance;
        int? held = stage?.CostType switch
        {
            GameDef.REWARD_TYPE_CRAFTING => player.Crafting,
            GameDef.REWARD_TYPE_UPGRADE_STONE => player.UpgradeStone,
            GameDef.REWARD_TYPE_MONEY => player.Money,
            GameDef.REWARD_TYPE_GOLD => ManagerPayStore.Instance.nTotalPoint,
            _ => null,
        };
        if (held < stage?.CostNum)
        {
            yield return MsgboxCase.Instance.coRewardNotEnough(stage.CostType);
            yield return PyxCoroutine.Return(false);
            yield break;
        }
        yield return PyxCoroutine.Return(true);
    }

    public List<MatchPlayer> FillAIPlayer(int fightType, IReadOnlyList<int> AISkin, int AIScore, int teamMode) =>
        ManagerMatch.FillAIPlayer(fightType, AISkin, AIScore, teamMode);

    public FlashAsyncRequest coPayReborn(int stageID, int forMonsterID, int rebornTime)
    {
        var request = new FlashAsyncRequest(Protocol.CMD_PAY_REBORN);
        request.WriteInt32(forMonsterID);
        request.WriteInt32(stageID);
        request.WriteUInt8(rebornTime);
        NetManager.Instance.SendAsync(request);
        return request;
    }

    /// <summary>Asks the server for a stage and begins its battle. What speaks against it is said in a box.</summary>
    /// <param name="isReBattle">Straight from the result of another battle.</param>
    public IEnumerator coRequestEnterStage(int stageID, int[] useHeroID, int[] useSkinIndex, int fightType, bool isReBattle)
    {
        // On the scene's tasks: those of a page stand still once it is left, and would begin the battle when it is next opened.
        var scene = SceneController.Instance.CurScene ?? SceneGlobal.Instance;
        yield return new PyxWaitForCoroutine(scene.CoroutineWorker.AddParalleledTask(coEnterStage(stageID, useHeroID, useSkinIndex, fightType, isReBattle)));
    }

    private IEnumerator coEnterStage(int stageID, int[] useHeroID, int[] useSkinIndex, int fightType, bool isReBattle)
    {
        var match = ManagerMatch.Instance;
        var isOpen = CheckStage(stageID, fightType, isReBattle);
        yield return isOpen;
        if (!PyxCoroutine.GetResult<bool>(isOpen))
            yield break;

        match.InitFightInfo();
        match.FightType = fightType;
        // Who practises a skill gets its hero, and needn't have one that may play here.
        var areReady = CheckHeroes(GetItem(stageID)!.defaultHero.Length > 0 ? [] : useHeroID, fightType);
        yield return areReady;
        if (!PyxCoroutine.GetResult<bool>(areReady))
            yield break;

        var request = new FlashAsyncRequest(Protocol.CMD_SINGLE_BATTLE_STAGE);
        request.WriteInt32(stageID);
        request.WriteInt32(fightType);
        yield return request;
        var answer = TakeStage(request.response);
        yield return answer;
        if (PyxCoroutine.GetResult<SingleStage>(answer) is not { } given)
            yield break;

        // The lobby then opens at this stage's page, not at that of an earlier match.
        (lastCompleteStage, LobbyState.Instance.BackToPvpLobby) = (0, false);
        // Another page may have chosen its own meanwhile.
        match.FightType = fightType;
        SetUpMatch(match, given, useHeroID, useSkinIndex);
        if (isReBattle)
            match.GoNextStage = stageID;
        match.SwitchMapState(ManagerMatch.MAP_STATE_READY);
        while (!match.isMapStateBattle)
            yield return null;
    }

    /// <summary>Sets a tutorial battle up without the server.</summary>
    public void RequestTutorialStage(int stageID)
    {
        const int firstTutorial = 61;
        const int tutorialHero = 2;
        const int nameless = 19;
        if (GetItem(stageID) is not { } stage)
        {
            Log.Error("No tut stage data!");
            return;
        }
        var match = ManagerMatch.Instance;
        match.InitFightInfo();
        GameGlobal.Instance.StageID = stageID;
        match.FightType = ManagerMatch.FIGHT_TUTORIAL;
        var computer = FillAIPlayer(ManagerMatch.FIGHT_TUTORIAL, stage.ShowBoss, stage.ShowBossScore, 2);
        var player = new MatchPlayer();
        if (stageID is >= firstTutorial and <= firstTutorial + 2)
        {
            player.PlayerID = 1;
            player.PlayerName = GameData.GetCommonString(nameless);
            player.isLock = true;
            player.HeroID[0] = tutorialHero;
            player.SkinIndex[0] = 1;
            player.TeamID = stageID == firstTutorial ? 1 : 2;
            if (player.TeamID == 2 && computer.Count > 0)
                computer[0].TeamID = 1;
        }
        match.Self = player;
        match.PlayerList.Add(player);
        match.PlayerList.AddRange(computer.Take(1));
        match.SwitchMapState(ManagerMatch.MAP_STATE_READY);
    }

    /// <summary>Whether the player may play the stage now, and can pay for it.</summary>
    private IEnumerator CheckStage(int stageID, int fightType, bool isReBattle)
    {
        const int unknown = 37;
        const int closed = 38;
        const int dailyRunsUsedUp = 40;
        const int tooTired = 42;

        if (GetItem(stageID) is not { } stage)
        {
            SceneGlobal.RequestMsgbox_Warning(GameData.GetCommonString(unknown), -1);
            yield break;
        }
        if (NetManager.Instance.IsBlocking || (!isReBattle && ManagerMatch.Instance.isMapStateBattle))
        {
            Log.Error("request in process.");
            yield break;
        }
        var cost = CheckStageCost(stageID);
        yield return cost;
        if (!PyxCoroutine.GetResult<bool>(cost))
            yield break;
        if (stage.CostAP > PlayerGlobal.Instance.Energy)
        {
            // The result screen goes on at once; a page waits for the answer.
            if (SceneController.Instance.CurScene?.SceneName == "battle")
                SceneGlobal.RequestMsgbox_Confirm(GameData.GetCommonString(tooTired));
            else
                yield return MsgboxCase.Instance.coEnergyNotEnough();
            yield break;
        }
        if (!IsStageOpen(stageID))
        {
            SceneGlobal.RequestMsgbox_Warning(GameData.GetCommonString(closed), -1);
            yield break;
        }
        if (fightType == ManagerMatch.FIGHT_DAILY && DailyCompleteTime >= MaxDailyStageTime)
        {
            SceneGlobal.RequestMsgbox_Warning(GameData.GetCommonString(dailyRunsUsedUp), -1);
            yield break;
        }
        yield return PyxCoroutine.Return(true);
    }

    /// <summary>Reads the server's answer: which stage is played, and with which seed.</summary>
    private IEnumerator TakeStage(FlashAsyncResponse? reply)
    {
        const int noAnswer = 40;
        const int badAnswer = 48;

        if (reply is null)
        {
            SceneGlobal.RequestMsgbox_Confirm(GameData.GetUIString(PanelUiDefine.PANEL_LOBBY_CENTER, noAnswer));
            Log.Error("進入失敗");
            yield break;
        }
        int result = reply.ReadUInt8();
        if (result != 0)
        {
            yield return MsgboxCase.Instance.coShowMsgBoxAck(result);
            yield break;
        }
        var stageID = reply.ReadInt32();
        if (GetItem(stageID) is not { } stage)
        {
            SceneGlobal.RequestMsgbox_Confirm(GameData.GetUIString(PanelUiDefine.PANEL_LOBBY_CENTER, badAnswer, $"{stageID}"));
            yield break;
        }
        GameGlobal.Instance.StageID = stageID;
        GameGlobal.Instance.RandSeed = reply.ReadInt32();
        GameGlobal.Instance.BattleName = reply.ReadString();
        yield return PyxCoroutine.Return(stage);
    }

    /// <summary>Every hero can be used, and the player accepts pages that aren't full.</summary>
    private static IEnumerator CheckHeroes(int[] useHeroID, int fightType)
    {
        const int notForThis = 39;
        foreach (var id in useHeroID)
        {
            if (id < 1)
                continue;
            if (ManagerHero.Instance.GetItem(id) is not { } hero)
            {
                Log.Error("NO HERO: {0} DATA!!!", id);
                yield return PyxCoroutine.Return(false);
                yield break;
            }
            if (!hero.isEnablePVE)
            {
                SceneGlobal.RequestMsgbox_Warning(GameData.GetCommonString(notForThis, GameData.GetRewardName(GameDef.REWARD_TYPE_HERO, id)), -1);
                yield return PyxCoroutine.Return(false);
                yield break;
            }
            if (ShortPages.Question(id, fightType) is not { } box)
                continue;
            yield return box;
            if (box.ack != MsgboxAck.Yes)
            {
                yield return PyxCoroutine.Return(false);
                yield break;
            }
        }
        yield return PyxCoroutine.Return(true);
    }

    private void SetUpMatch(ManagerMatch match, SingleStage stage, int[] useHeroID, int[] useSkinIndex)
    {
        var profile = PlayerGlobal.Instance;
        var player = new MatchPlayer
        {
            PlayerID = profile.playerID,
            PlayerName = profile.Name,
            TeamID = GetPlayerDefaultTeam(stage.ID),
            Rank = profile.Rank_Rank,
            MasterCount = profile.MasterCount,
            BlueVip = ManagerQQGame.Instance.BlueVipLevel,
            isYearVip = ManagerQQGame.Instance.IsYearVip,
            isSuperVip = ManagerQQGame.Instance.IsSuperVip,
            isLock = true,
        };
        var isForced = stage.defaultHero.Length > 0;
        var heroes = Math.Min(MatchPlayer.HeroSlots, isForced ? stage.defaultHero.Length : useHeroID.Length);
        for (var slot = 0; slot < heroes; slot++)
        {
            var skin = isForced ? ManagerHero.Instance.GetSkin(stage.defaultHero[slot]) : null;
            player.HeroID[slot] = skin?.heroID ?? useHeroID.ElementAtOrDefault(slot);
            player.SkinIndex[slot] = skin?.indexInHero ?? useSkinIndex.ElementAtOrDefault(slot);
            player.isNeedSetEquip[slot] = !isForced;
        }
        match.Self = player;
        match.PlayerList.Add(player);
        // A replay finds its opponents by these; those of the last match must not be left.
        (match.TeamMode, match.AIid, match.AIscore, match.AInum) = (ComputerTeams(match, player.TeamID), 0, 0, 0);
        match.PlayerList.AddRange(FillAIPlayer(match.FightType, stage.ShowBoss, stage.ShowBossScore, match.TeamMode));
    }

    private static int ComputerTeams(ManagerMatch match, int team) => match.is2V2AI
        ? team == 1 ? 3 : 4
        : team == 1 ? 2 : 1;

    private static List<MapEventGameData> ScriptOf(StageGameData row) =>
        row.event_group < 1 ? [] : MapEventDataPacket.Instance.GetMapEvent(row.event_group, row.event_difficulty);
}
