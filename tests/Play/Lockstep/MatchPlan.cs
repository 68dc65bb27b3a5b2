using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Engine;

namespace Runemarch.Tests.Play;

/// <summary>A match as the server arranges it: the same for all its clients, drawn from one seed.</summary>
public sealed class MatchPlan
{
    private readonly List<(uint Player, int Team, int Skin)> _people = [];
    private readonly List<(int Team, int Skin)> _computers = [];

    public MatchPlan(int seed, int humansInTeam = 1, int computersInTeam = 0)
    {
        Seed = seed;
        var chance = new Random(seed);
        var skins = Read(static () => SkinDataPacket.Instance.DataList.Where(static skin => skin is { HeroID: > 0, IndexInHero: >= 0 }).Select(static skin => skin.id).ToArray());
        for (var i = 0; i < humansInTeam * 2; i++)
            _people.Add((101 + (uint)i, i % 2 + 1, skins[chance.Next(skins.Length)]));
        for (var i = 0; i < computersInTeam * 2; i++)
            _computers.Add((i % 2 + 1, skins[chance.Next(skins.Length)]));
        FightType = humansInTeam + computersInTeam > 1 ? ManagerMatch.FIGHT_FREE_2V2 : ManagerMatch.FIGHT_FREE_1V1;
        Stage = FightType == ManagerMatch.FIGHT_FREE_2V2 ? chance.Next(105, 110) : chance.Next(101, 105);
        Weapons = Read(static () => WeaponDataPacket.Instance.DataList.Where(static row => row.Rarity < GameDef.WEAPON_RARITY_UNIQUE).Select(static row => row.id).ToArray());
        Runes = Read(static () => RunesDataPacket.Instance.DataList.Select(static row => row.id).ToArray());
        Skills = Read(static () => Enumerable.Range(1, 50).Where(static id => GameData.Instance.GetSkillData(id) is not null).ToArray());
    }

    /// <summary>One player against the stage's own opponents.</summary>
    public static MatchPlan AgainstComputer(int seed, int stage = 3, int screens = 0)
    {
        var plan = new MatchPlan(seed) { Stage = stage, FightType = FightTypeOf(stage), Screens = screens };
        plan._people.RemoveAt(1);
        var row = Read(() => GameData.Instance.GetStageData(stage)!);
        if (row.default_hero.Length > 0)
            plan._people[0] = plan._people[0] with { Skin = row.default_hero[0] };
        else if (row.needhero is [> 0 and var hero, ..])
            plan._people[0] = plan._people[0] with { Skin = Read(() => SkinDataPacket.Instance.GetHeroSkin(hero, 0)!.id) };
        return plan;
    }

    /// <summary>Through the server, but against computers: two people on a legend's or a match's stage, or one whom nobody has joined.</summary>
    public static MatchPlan Company(int seed)
    {
        int[][] stages = [[2001, 2002, 2003, 2011, 2012, 2013], [105, 106, 107, 108, 109], [101, 102, 103, 104], [105, 106, 107, 108, 109]];
        var kind = seed % stages.Length;
        var plan = new MatchPlan(seed)
        {
            Stage = stages[kind][seed / stages.Length % stages[kind].Length],
            FightType = kind switch { 0 => ManagerMatch.FIGHT_FRIEND_WEAPON, 2 => ManagerMatch.FIGHT_RANK_1V1, _ => ManagerMatch.FIGHT_RANK_2V2 },
            TeamMode = kind == 3 ? 3 : 2,
        };
        if (kind >= 2)
            plan._people.RemoveAt(1);
        else
            plan._people[1] = plan._people[1] with { Team = 1 };
        return plan;
    }

    /// <summary>Every stage on which the computer fights; lessons have no battle of their own.</summary>
    public static List<int> FindStages() => Read(static () =>
        StageDataPacket.Instance.DataList.FindAll(static row => row.showboss.Length > 0 && row.id is < 61 or > 63).ConvertAll(static row => row.id));

    public int Seed { get; }

    public int Stage { get; private init; }

    public int FightType { get; init; }

    /// <summary>So many of the players see and hear their battle.</summary>
    public int Screens { get; init; }

    /// <summary>The players hesitate, shop at any time and change their minds.</summary>
    public bool HasHabits { get; set; }

    public double SleepRate { get; init; }

    public double SurrenderRate { get; init; }

    /// <summary>The first player's program is not an honest one.</summary>
    public double MischiefRate { get; init; }

    public int[] Weapons { get; }

    public int[] Runes { get; }

    public int[] Skills { get; }

    public IEnumerable<uint> Players => _people.Select(static person => person.Player);

    public int TeamOf(uint player) => _people.Find(person => person.Player == player).Team;

    public bool HasComputers => _computers.Count > 0 || TeamMode > 0;

    /// <summary>The stage's opponents are found through the player's records.</summary>
    public bool NeedsRecords => _people.Count == 1 || TeamMode > 0;

    /// <summary>Where the server puts computers into a match: 2 against its players, 3 also beside the only one.</summary>
    private int TeamMode { get; init; }

    /// <summary>Puts the match into the session of one player's client.</summary>
    public void SetUp(uint me)
    {
        var match = ManagerMatch.Instance;
        match.InitFightInfo();
        match.FightType = FightType;
        GameGlobal.Instance.StageID = Stage;
        GameGlobal.Instance.RandSeed = Seed;
        GameGlobal.Instance.BattleName = $"match {Seed}";
        // Nobody here taps the words about a first hunt away.
        var seen = new ServerBitArray();
        seen.SetBit(FunctionStateManager.TUTORIAL_TYPE_LEGEND_STAGE, true);
        FunctionStateManager.Instance.SetUITutData(seen);
        foreach (var (player, team, skin) in _people)
        {
            var entry = Fighter(skin, team, player, 0);
            match.PlayerList.Add(entry);
            if (player == me)
                match.Self = entry;
        }
        for (var i = 0; i < _computers.Count; i++)
            match.PlayerList.Add(Fighter(_computers[i].Skin, _computers[i].Team, 0, (uint)i + 1));
        if (TeamMode > 0)
        {
            (match.TeamMode, match.AIid, match.AInum, match.AIscore) = (TeamMode, 0, 0, 0);
            match.AddComputerPlayers();
        }
        if (TeamMode > 0 || !NeedsRecords)
            return;
        match.Self!.isNeedSetEquip[0] = GameData.Instance.GetStageData(Stage)!.default_hero.Length == 0;
        var own = match.Self.TeamID = StageManager.Instance.GetPlayerDefaultTeam(Stage);
        match.TeamMode = match.is2V2AI ? own + 2 : 3 - own;
        match.AddComputerPlayers();
    }

    private static int FightTypeOf(int stage) => stage switch
    {
        > 80 and < 100 => ManagerMatch.FIGHT_PVP_TUTORIAL,
        > 104 and < 110 => ManagerMatch.FIGHT_2V2_AI,
        > 1000 and < 2000 => ManagerMatch.FIGHT_DAILY,
        > 2000 and < 3000 => ManagerMatch.FIGHT_WEAPON_HUNT,
        > 3000 and < 4000 => ManagerMatch.FIGHT_EVENT_CHALLENGE,
        > 4000 and < 10000 => ManagerMatch.FIGHT_HERO_ADVENTURE,
        > 15000 and < 16000 => ManagerMatch.FIGHT_PRACTICE,
        > 16000 and < 17000 => ManagerMatch.FIGHT_HERO_CHALLENGE,
        > 17000 and < 19000 => ManagerMatch.FIGHT_2V2_AI,
        _ => ManagerMatch.FIGHT_1V1_AI,
    };

    private static MatchPlayer Fighter(int skinID, int team, uint player, uint computer)
    {
        var skin = GameData.Instance.GetSkinData(skinID)!;
        var entry = new MatchPlayer { PlayerID = player, AIControlID = computer, TeamID = team, isLock = true, Loading = 100, PlayerName = $"{player}{computer}" };
        entry.HeroID[0] = skin.HeroID;
        entry.SkinIndex[0] = skin.IndexInHero < 0 ? -skinID : skin.IndexInHero;
        entry.isNeedSetEquip[0] = player != 0;
        return entry;
    }

    private static T Read<T>(Func<T> read)
    {
        using var host = new Host();
        using var scope = host.Enter();
        RuleBook.Open();
        return read();
    }
}
