using Runemarch.Client.Data;
using Runemarch.Client.Net;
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
        Weapons = Read(static () => WeaponDataPacket.Instance.DataList.Where(static row => row.Rarity < GameDef.WEAPON_RARITY_UNIQUE).Select(static row => row.id).ToArray());
        Runes = Read(static () => RunesDataPacket.Instance.DataList.Select(static row => row.id).ToArray());
        Skills = Read(static () => Enumerable.Range(1, 50).Where(static id => GameData.Instance.GetSkillData(id) is not null).ToArray());
    }

    /// <summary>One player against the stage's own opponents.</summary>
    public static MatchPlan AgainstComputer(int seed)
    {
        var plan = new MatchPlan(seed) { FightType = ManagerMatch.FIGHT_1V1_AI };
        plan._people.RemoveAt(1);
        return plan;
    }

    public int Seed { get; }

    public int Stage { get; init; } = 3;

    public int FightType { get; init; }

    /// <summary>So many of the players see and hear their battle.</summary>
    public int Screens { get; init; }

    public double SleepRate { get; init; }

    public double SurrenderRate { get; init; }

    public int[] Weapons { get; }

    public int[] Runes { get; }

    public int[] Skills { get; }

    public IEnumerable<uint> Players => _people.Select(static person => person.Player);

    public bool HasComputers => _computers.Count > 0;

    /// <summary>The stage's opponents are found through the player's records.</summary>
    public bool NeedsRecords => FightType == ManagerMatch.FIGHT_1V1_AI;

    /// <summary>Puts the match into the session of one player's client.</summary>
    public void SetUp(uint me)
    {
        var match = ManagerMatch.Instance;
        match.InitFightInfo();
        match.FightType = FightType;
        GameGlobal.Instance.StageID = Stage;
        GameGlobal.Instance.RandSeed = Seed;
        GameGlobal.Instance.BattleName = $"match {Seed}";
        foreach (var (player, team, skin) in _people)
        {
            var entry = Fighter(skin, team, player, 0);
            match.PlayerList.Add(entry);
            if (player == me)
                match.Self = entry;
        }
        for (var i = 0; i < _computers.Count; i++)
            match.PlayerList.Add(Fighter(_computers[i].Skin, _computers[i].Team, 0, (uint)i + 1));
        if (!NeedsRecords)
            return;
        const int inSecondTeam = 2;
        match.TeamMode = inSecondTeam;
        match.AddComputerPlayers();
    }

    private static MatchPlayer Fighter(int skinID, int team, uint player, uint computer)
    {
        var skin = GameData.Instance.GetSkinData(skinID)!;
        var entry = new MatchPlayer { PlayerID = player, AIControlID = computer, TeamID = team, isLock = true, Loading = 100, PlayerName = $"{player}{computer}" };
        entry.HeroID[0] = skin.HeroID;
        entry.SkinIndex[0] = skin.IndexInHero;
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
