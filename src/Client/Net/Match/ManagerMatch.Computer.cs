using Runemarch.Client.Data;

namespace Runemarch.Client.Net;

// The computer's players of a match. Every client makes the same ones from the seed.
public sealed partial class ManagerMatch
{
    private const int AllFirstTeam = 1;
    private const int FirstAgainstOthers = 3;
    private const int OthersAgainstFirst = 4;
    private const int BossesUnlessWholeList = 2;
    private const int ComputerNameText = 14;

    /// <summary>Watching is a kind of match of its own, but a legend's computers have the same names for watchers as for players.</summary>
    private int KindOfNames => isViewMode && Records.Current.GetStage(GameGlobal.Instance.StageID)?.IsWeaponHuntStage == true ? FIGHT_FRIEND_WEAPON : FightType;

    /// <summary>Adds the computer's players of the present set-up.</summary>
    public void AddComputerPlayers()
    {
        if (AIid == 0)
            AddBosses(TeamMode == FirstAgainstOthers, TeamMode);
        else if (Records.Current.GetStage(GameGlobal.Instance.StageID) is not null
            && GameData.Instance.GetAIs(AIid, AInum, GameGlobal.Instance.RandSeed) is { } skins)
            PlayerList.AddRange(FillAIPlayer(KindOfNames, skins, AIscore, TeamMode));
    }

    /// <summary>Adds the stage's own opponents.</summary>
    public void AddBosses(bool wholeList, int teamMode)
    {
        if (Records.Current.GetStage(GameGlobal.Instance.StageID) is not { } stage)
            return;
        var skins = wholeList ? stage.ShowBoss : stage.ShowBoss[..Math.Min(BossesUnlessWholeList, stage.ShowBoss.Length)];
        PlayerList.AddRange(FillAIPlayer(KindOfNames, skins, stage.ShowBossScore, teamMode));
    }

    /// <summary>A player for each skin, in their order; empty places give none.</summary>
    public static List<MatchPlayer> FillAIPlayer(int fightType, IReadOnlyList<int> AISkin, int AIScore, int teamMode)
    {
        var players = new List<MatchPlayer>();
        for (var i = 0; i < AISkin.Count; i++)
        {
            if (AISkin[i] != 0)
                players.Add(MakeComputerPlayer(fightType, i, AISkin[i], AIScore, teamMode));
        }
        return players;
    }

    private static MatchPlayer MakeComputerPlayer(int fightType, int index, int skinID, int score, int teamMode)
    {
        var seed = unchecked(GameGlobal.Instance.RandSeed + index);
        var player = new MatchPlayer
        {
            AIControlID = (uint)index + 1,
            TeamID = TeamOf(index, teamMode),
            isLock = true,
            Loading = 100,
            PlayerName = IsAny(HiddenBehindNames, fightType)
                ? RandomNameDataPacket.Instance.GetRandomName(seed, RandomNameDataPacket.ANY_GROUP)
                : GameData.GetUIString(PanelUiDefine.PANEL_HERO, ComputerNameText),
        };
        if (Records.Current.GetSkin(skinID) is { } skin)
        {
            player.Score = GameData.Instance.GetAIScore(score, seed);
            player.Rank = PlayerRank.GetRank(player.Score);
            player.HeroID[0] = skin.heroID;
            player.SkinIndex[0] = skin.indexInHero;
            player.isNeedSetEquip[0] = false;
        }
        return player;
    }

    private static int TeamOf(int index, int teamMode) => teamMode switch
    {
        OthersAgainstFirst => index == 0 ? 2 : 1,
        FirstAgainstOthers => index == 0 ? 1 : 2,
        AllFirstTeam => 1,
        _ => 2,
    };
}
