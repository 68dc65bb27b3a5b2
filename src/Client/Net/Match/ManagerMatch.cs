using Runemarch.Client.Framework;

namespace Runemarch.Client.Net;

/// <summary>The battle that the client is about to play, plays or watches: its kind, its room and who takes part.</summary>
public sealed partial class ManagerMatch : SingletonBase<ManagerMatch>
{
    public const int FIGHT_NONE = 0;
    public const int FIGHT_FRIEND_1V1 = 1;
    public const int FIGHT_RANK_1V1 = 2;
    public const int FIGHT_FREE_1V1 = 3;
    public const int FIGHT_FRIEND_2V2 = 4;
    public const int FIGHT_RANK_2V2 = 5;
    public const int FIGHT_FREE_2V2 = 6;
    public const int FIGHT_TUTORIAL = 7;
    public const int FIGHT_HERO_ADVENTURE = 8;
    public const int FIGHT_DAILY = 9;
    public const int FIGHT_WEAPON_HUNT = 10;
    public const int FIGHT_FRIEND_WEAPON = 11;
    public const int FIGHT_HERO_CHALLENGE = 12;
    public const int FIGHT_EVENT_CHALLENGE = 13;
    public const int FIGHT_PVP_TUTORIAL = 14;
    public const int FIGHT_VIEW = 15;
    public const int FIGHT_1V1_AI = 16;
    public const int FIGHT_CHALLENGE_1V1 = 17;
    public const int FIGHT_CHALLENGE_2V2 = 18;
    public const int FIGHT_PRACTICE = 19;
    public const int FIGHT_2V2_AI = 20;

    public const int MAP_STATE_NONE = 0;
    public const int MAP_STATE_INIT = 1;
    public const int MAP_STATE_LOOK = 2;
    public const int MAP_STATE_MATCH = 3;
    public const int MAP_STATE_CHAR = 4;
    public const int MAP_STATE_READY = 5;
    public const int MAP_STATE_DONE = 7;

    public const int NG_CLIENT_SYNCSEED = 101;
    public const int NG_CLIENT_EVENET = 102;
    public const int NG_SERVER_SKILL = 201;
    public const int NG_SERVER_WEAPON = 202;
    public const int NG_SERVER_RUNE = 203;
    public const int NG_SERVER_WINTEAM = 204;

    public const int LEAVE_BATTLE_RESET = 1;
    public const int LEAVE_BATTLE_DONE = 2;
    public const int LEAVE_BATTLE_NG = 3;
    public const int LEAVE_BATTLE_TIME_OUT = 4;
    public const int LEAVE_BATTLE_BREAK = 5;
    public const int LEAVE_BATTLE_SURRENDER = 6;

    /// <summary>Fight type of the last battle, for the way back to its lobby page.</summary>
    public int lastFightType { get; set; }

    public int FightType { get; set; }

    /// <summary>The friend whose battle is watched.</summary>
    public int ViewID { get; set; }

    public int ViewTeam { get; set; }

    /// <summary>The friend invited from the match page.</summary>
    public int InvitePlayerID { get; set; }

    public int MapState { get; set; }

    /// <summary>Weapon borrowed for the next match; 0 for none.</summary>
    public int rentWeapon { get; set; }

    /// <summary>Who lends it.</summary>
    public int rentFriend { get; set; }

    /// <summary>Another number whenever a player of the room or match has come back, or has left.</summary>
    public int PresenceNews { get; set; }

    /// <summary>Size of the room.</summary>
    public int MaxPlayerNum { get; set; }

    /// <summary>The own entry; while watching, that of the watched player.</summary>
    public MatchPlayer? Self { get; set; }

    /// <summary>Players in room order, then the computer's.</summary>
    public List<MatchPlayer> PlayerList { get; } = [];

    /// <summary>Heroes whose equipment is still awaited, by unit id.</summary>
    public HashSet<int> PlayerHeroSetting { get; } = [];

    /// <summary>0 without computer players; 3 means the stage's whole list.</summary>
    public int TeamMode { get; set; }

    /// <summary>Group of computer opponents; 0 takes those of the stage.</summary>
    public int AIid { get; set; }

    public int AIscore { get; set; }

    public int AInum { get; set; }

    public IEnumerable<MatchPlayer> GetPlayers() => PlayerList.Where(player => player.PlayerID != 0);

    /// <summary>The room is full and everybody has locked in.</summary>
    public bool AllReady() =>
        GetPlayers().Count() == MaxPlayerNum && PlayerList.Take(MaxPlayerNum).All(player => player.isLock);

    public bool isMaster() => Self is not null && PlayerList.Count > 0 && PlayerList[0] == Self;

    public IEnumerable<MatchPlayer> GetMatchPartners() =>
        Self is { } self ? PlayerList.Where(player => player != self && player.TeamID == self.TeamID) : [];

    public IEnumerable<MatchPlayer> GetMatchEnemies() =>
        Self is { } self ? PlayerList.Where(player => player.TeamID != 0 && player.TeamID != self.TeamID) : [];

    public IEnumerable<MatchPlayer> GetMatchViewers() => PlayerList.Where(player => player.TeamID == 0);

    public MatchPlayer? GetPlayerByID(uint id) => PlayerList.Find(player => player.PlayerID == id);

    public MatchPlayer? GetAIByID(uint id) => PlayerList.Find(player => player.AIControlID == id);

    /// <param name="players">Who is about to take the place of the present ones.</param>
    /// <returns>0 when no computer plays.</returns>
    public int GetAITeam(List<MatchPlayer>? players = null) => (players ?? PlayerList).Find(static player => player.PlayerID == 0)?.TeamID ?? 0;

    public bool CheckPlayerLoading() => GetPlayers().All(player => player.Loading >= 100);

    /// <summary>Forgets the match. The computer's set-up, the borrowed weapon and the invitations stay.</summary>
    public void InitFightInfo()
    {
        FightType = FIGHT_NONE;
        ViewID = 0;
        ViewTeam = 0;
        MaxPlayerNum = 0;
        Self = null;
        MapState = MAP_STATE_NONE;
        InvitePlayerID = 0;
        PlayerList.Clear();
        PlayerHeroSetting.Clear();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        InitFightInfo();
    }
}
