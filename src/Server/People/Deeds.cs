namespace Runemarch.Server.People;

/// <summary>What a player can do that quests count. Each says what a deed's id and detail are.</summary>
public enum DeedKind
{
    /// <summary>The first login of a day.</summary>
    DayBegun,

    /// <summary>Id: the level; once for each.</summary>
    LevelReached,

    /// <summary>Count: how many. A new level brings them.</summary>
    FeaturesOpened,

    /// <summary>Id: the reward type; detail: the thing's id. The purse reports it.</summary>
    Gained,

    /// <summary>Id: the currency's reward type. The purse reports it.</summary>
    Spent,

    /// <summary>Id: the stage; detail: the fight type. Won or not.</summary>
    StagePlayed,

    /// <summary>Given up early, which brings nothing. Id: the stage.</summary>
    BattleLeft,

    /// <summary>Id: the stage; detail: the fight type.</summary>
    StageWon,

    /// <summary>Id: the stage; count: stars that are new.</summary>
    StarsEarned,

    /// <summary>Id: the hero; detail: the fight type. Won or not.</summary>
    MatchPlayed,

    /// <summary>Id: the hero; detail: the fight type.</summary>
    MatchWon,

    /// <summary>Id: the rank; detail: the fight type. After every ranked match.</summary>
    RankHeld,

    /// <summary>Id: the chest type.</summary>
    ChestOpened,

    /// <summary>Id: the weapon or rune; detail: its reward type.</summary>
    Crafted,

    /// <summary>Id: the weapon or rune; detail: its reward type.</summary>
    Broken,

    /// <summary>Id: the new weapon.</summary>
    Refined,

    /// <summary>Id: the shop's offer.</summary>
    Bought,

    /// <summary>Id: the pack.</summary>
    PackOpened,

    LotteryTurned,

    BonusTaken,

    /// <summary>Id: the friend.</summary>
    FriendMade,

    /// <summary>Id: the weapon.</summary>
    WeaponBorrowed,

    /// <summary>Id: the guild.</summary>
    GuildJoined,

    /// <summary>Id: the tutorial's bit; detail: 2 of a feature, 3 of a screen. Once for each.</summary>
    TutorialDone,
}

public readonly record struct Deed(DeedKind Kind, int Id = 0, int Count = 1, int Detail = 0);

/// <summary>Desks report what players do, and others count it. Listeners hear when the handler is through, within its step.</summary>
public sealed class Deeds
{
    private readonly Queue<(Player Player, Deed Deed)> _reported = new();

    public event Action<Player, Deed>? Done;

    public void Report(Player player, DeedKind kind, int id = 0, int count = 1, int detail = 0)
    {
        if (count > 0)
            _reported.Enqueue((player, new Deed(kind, id, count, detail)));
    }

    internal void Deliver()
    {
        while (_reported.TryDequeue(out var next))
            Done?.Invoke(next.Player, next.Deed);
    }

    internal void Forget() => _reported.Clear();
}
