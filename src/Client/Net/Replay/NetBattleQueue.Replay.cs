using Runemarch.Client.Data;
using Runemarch.Engine;

namespace Runemarch.Client.Net;

// Recording a battle and playing it again.
public sealed partial class NetBattleQueue
{
    public const string BuiltInFolder = "asset/battlereplay/";

    private const int TypeAt = 10;
    private const int BodyAt = 12;

    private readonly Queue<bool> _answers = new();

    /// <summary>The numbering began anew in the middle: what is recorded can't be played.</summary>
    public bool isLevelReset { get; private set; }

    /// <summary>Records what the player answered in the middle of the battle, in a pass that does nothing else.</summary>
    public void RecordAnswer(bool isYes)
    {
        if (isLevelReset)
            return;
        var cmd = MakeFightPassRequest(ProtocolFight.FIGHT_PASS_VOID);
        cmd.WriteUInt8(isYes ? 1 : 0);
        Stamp(cmd, 0);
        ManagerReplay.Instance.ReplayLog.Add(MakeReturn(Battle?.MyPlayerID ?? 0, cmd).GetBuffer().ToArray());
    }

    /// <summary>The next answer of the replay that is played; none in recordings without answers.</summary>
    public bool? TakeAnswer() => _answers.TryDequeue(out var isYes) ? isYes : null;

    /// <summary>Packs the set-up and the recorded passes.</summary>
    public void SaveReplayLog()
    {
        var replay = ManagerReplay.Instance;
        if (replay.ReplayLog.Count == 0)
            return;
        var match = ManagerMatch.Instance;
        var blob = new ReplayBlob
        {
            FightType = match.FightType,
            StageID = GameGlobal.Instance.StageID,
            RandSeed = GameGlobal.Instance.RandSeed,
            TeamMode = match.TeamMode,
            AIid = match.AIid,
            AIscore = match.AIscore,
            AInum = match.AInum,
        };
        blob.Players.AddRange(match.GetPlayers());
        blob.Log.AddRange(replay.ReplayLog);
        replay.ReplayData = blob.Pack();
    }

    public void SaveBattleLog(string name) => ManagerReplay.Instance.ReplayLog.Clear();

    /// <summary>Sets the match up from the packed battle. False, and nothing has changed, when it is damaged.</summary>
    public bool LoadReplayLog()
    {
        if (ManagerReplay.Instance.ReplayData is not { Length: > 0 } data)
            return false;
        if (ReplayBlob.Unpack(data) is not { } blob)
        {
            Log.Warn("replay is damaged");
            return false;
        }
        var match = StartReplay(blob);
        match.TeamMode = blob.TeamMode;
        match.AIid = blob.AIid;
        match.AIscore = blob.AIscore;
        match.AInum = blob.AInum;
        match.MaxPlayerNum = blob.Players.Count;
        foreach (var player in blob.Players)
        {
            player.isLock = true;
            player.Loading = 100;
            TakeDefaultHeroes(player);
            if (match.Self is null || player.TeamID == match.ViewTeam)
                match.Self = player;
            match.PlayerList.Add(player);
        }
        if (match.TeamMode != 0)
            match.AddComputerPlayers();
        return true;
    }

    /// <summary>Sets the match up from a battle in the older form, seen from one team.</summary>
    public bool LoadBattleLog(Stream st, int team)
    {
        var copy = new MemoryStream();
        st.CopyTo(copy);
        if (ReplayBlob.UnpackBattleLog(copy.ToArray()) is not { } blob)
        {
            Log.Warn("replay is damaged");
            return false;
        }
        var match = StartReplay(blob);
        foreach (var player in blob.Players)
        {
            player.Loading = 100;
            player.isNeedSetEquip.AsSpan().Clear();
            if (player.TeamID == team)
                match.Self = player;
            match.PlayerList.Add(player);
        }
        if (blob.TeamMode != 0)
            match.AddBosses(wholeList: true, team == 1 ? 2 : 1);
        return true;
    }

    public static bool ComesWithTheGame(string name) => BuiltIn(name) is not null;

    /// <summary>Plays one of the battles that come with the game.</summary>
    public void LoadBattleLog(string name, int team)
    {
        if (BuiltIn(name) is not { } data)
        {
            Log.Warn("no battle {0} comes with the game", name);
            return;
        }
        ManagerReplay.Instance.ReplayData = data;
        if (LoadBattleLog(new MemoryStream(data, writable: false), team))
            GameGlobal.Instance.Flow?.EnterBattle();
    }

    /// <summary>Hands the passes of a replay to the relay when the battle scene starts.</summary>
    public void ProcessBattleLog()
    {
        var replay = ManagerReplay.Instance;
        if (replay.ReplayMode)
        {
            foreach (var pass in replay.ReplayLog)
            {
                if (pass.Length > BodyAt && pass[TypeAt] == ProtocolFight.FIGHT_PASS_VOID)
                    _answers.Enqueue(pass[BodyAt] != 0);
                else
                    AddRecvQueue(new FlashResponseBase(pass, pass.Length));
            }
        }
        if (!ManagerMatch.Instance.isViewMode)
            replay.ReplayLog.Clear();
    }

    // A developer may type the name, so it must not lead out of the folder.
    private static bool IsPlainName(string name) => name.Length > 0 && !name.Contains("..") && name.AsSpan().IndexOfAny("/\\:") < 0;

    private static ManagerMatch StartReplay(ReplayBlob blob)
    {
        var replay = ManagerReplay.Instance;
        replay.ReplayMode = true;
        replay.ReplayLog.Clear();
        replay.ReplayLog.AddRange(blob.Log);
        GameGlobal.Instance.StageID = blob.StageID;
        GameGlobal.Instance.RandSeed = blob.RandSeed;
        var match = ManagerMatch.Instance;
        match.InitFightInfo();
        match.FightType = blob.FightType;
        return match;
    }

    /// <summary>A stage may play with heroes of its own.</summary>
    private static void TakeDefaultHeroes(MatchPlayer player)
    {
        if (Records.Current.GetStage(GameGlobal.Instance.StageID) is not { } stage)
            return;
        var slots = Math.Min(player.HeroCount, stage.defaultHero.Length);
        for (var slot = 0; slot < slots; slot++)
        {
            if (Records.Current.GetSkin(stage.defaultHero[slot]) is not { } skin)
                continue;
            player.HeroID[slot] = skin.heroID;
            player.SkinIndex[slot] = skin.indexInHero;
            player.isNeedSetEquip[slot] = false;
        }
    }

    private static byte[]? BuiltIn(string name) => IsPlainName(name) ? Host.Current.Assets.Load<byte[]>(BuiltInFolder + name) : null;
}
