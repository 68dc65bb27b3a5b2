using Runemarch.Client.Data;
using Runemarch.Engine;

namespace Runemarch.Server;

/// <summary>The game's own tables, as the server plays by them.</summary>
public sealed class RuleBook : IDisposable
{
    /// <summary>From this place in the order on, a hero is shown as coming.</summary>
    private const int Announced = 50;

    // Groups of computer opponents by how well they play.
    public const int UsualComputers = 1;
    public const int BeginningComputers = 2;
    public const int CraftyComputers = 3;

    private const string Language = "en";

    // Summon skills have the lowest numbers of all skills.
    private const int LastSummonSkill = 50;

    // The grounds on which players meet; the last of each row serves until the others are there.
    private static readonly int[] duelGrounds = [101, 102, 103, 104, 3];
    private static readonly int[] teamGrounds = [105, 106, 107, 108, 109, 17001];

    /// <param name="contentFolder">Empty for a relay, which plays by no rules.</param>
    /// <exception cref="StartException">The game's content isn't there.</exception>
    public RuleBook(string contentFolder)
    {
        if (contentFolder.Length == 0)
            return;
        if (ContentFolder.IsBuilt(contentFolder))
        {
            using var scope = World.Enter();
            World.Assets.Open(contentFolder);
            if (GameData.Instance.LoadDesignDataFromBundle(Language))
                return;
        }
        World.Dispose();
        throw new StartException($"The folder {contentFolder} doesn't hold the game's content: leave out --content, or name the folder of a finished build.");
    }

    /// <summary>Holds the tables; the realm's thread lives in it.</summary>
    public Host World { get; } = new();

    public IEnumerable<int> Heroes => HeroDataPacket.Instance.DataList.Select(row => row.id);

    /// <summary>Without those who are only announced.</summary>
    public IEnumerable<int> PlayableHeroes => HeroDataPacket.Instance.DataList.Where(static row => row.Sort < Announced).Select(static row => row.id);

    public IEnumerable<int> SummonSkills =>
        SkillDataPacket.Instance.DataList.Select(row => row.id).Where(id => id is > 0 and <= LastSummonSkill);

    public IReadOnlyList<StageGameData> Stages => StageDataPacket.Instance.DataList;

    /// <summary>The group of heroes that computer opponents come from; 0 takes those of the stage.</summary>
    public int GetComputerGroup(int skill) => AIPlayerDataPacket.Instance.GetData(skill)?.id ?? 0;

    /// <summary>A relay may run without the game's content: then everything goes.</summary>
    public bool HasTables => WeaponDataPacket.Instance.DataList.Count > 0;

    public StageGameData? GetStage(int id) => GameData.Instance.GetStageData(id);

    /// <summary>Somebody who is made up lends it.</summary>
    public bool IsNeighboursWeapon(int id) => GameData.Instance.GetNeighboursWeapons().Contains(id);

    /// <summary>What the next use costs after that many earlier ones.</summary>
    public int GetPrice(int column, int earlierUses) => GameData.GetUseNumValue(column, earlierUses);

    public int MatchMoneyOfDay => GetPrice(50, 0);

    public int MatchEnergyOfDay => GetPrice(51, 0);

    public bool IsAllowed(string text) => !GameData.CheckStrFilter(text);

    /// <summary>A ground for a match of this kind.</summary>
    public int PickMatchStage(bool isTeamFight, Random chance)
    {
        var grounds = isTeamFight ? teamGrounds : duelGrounds;
        var known = Array.FindAll(grounds[..^1], id => GetStage(id) is not null);
        return known.Length > 0 ? known[chance.Next(known.Length)] : grounds[^1];
    }

    /// <summary>Experience at which each level begins; the first begins at 0.</summary>
    public (int Level, long From, long To) GetLevel(long exp)
    {
        var steps = LevelExpDataPacket.Instance.DataList is [var row, ..] ? row.exp : [];
        long from = 0;
        for (var level = 1; level < byte.MaxValue; level++)
        {
            long to = level <= steps.Length && steps[level - 1] > from ? steps[level - 1] : from + 100 * level;
            if (exp < to)
                return (level, from, to);
            from = to;
        }
        return (byte.MaxValue, from, long.MaxValue);
    }

    public void Dispose() => World.Dispose();
}
