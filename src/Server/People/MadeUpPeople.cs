using Runemarch.Client.Data;
using Runemarch.Server.Goods;

namespace Runemarch.Server.People;

/// <summary>
/// The folk of the marches, who keep a lone player company as friends, guild mates and rivals. Their names say what they are.
/// </summary>
public static class MadeUpPeople
{
    public const uint FirstId = 2_000_000_000;

    private const int BestScore = 1720;
    private const int ScoreStep = 30;

    public static IEnumerable<uint> Ids => Enumerable.Range(0, MadeUpNames.People.Length).Select(static index => FirstId + (uint)index);

    public static PlayerState MakeState(uint id, RuleBook rules, long now)
    {
        var index = (int)(id - FirstId);
        var fromLast = MadeUpNames.People.Length - index;
        var state = new PlayerState
        {
            Name = MadeUpNames.Sign(MadeUpNames.People[index]),
            Created = now,
            Exp = 300L * fromLast,
            TwoOnTwo = LadderAt(BestScore - ScoreStep * index),
            OneOnOne = LadderAt(BestScore - ScoreStep * (index * 7 % MadeUpNames.People.Length)),
            Free = CountsOf(2 * fromLast + index % 5),
            Ranked = CountsOf(3 * fromLast + index % 3),
        };
        if (rules.PlayableHeroes.ToArray() is { Length: > 0 } heroes)
            GiveFavourite(state, heroes[index * 5 % heroes.Length]);
        if (GameData.Instance.GetNeighboursWeapons() is { Length: > 0 } weapons)
        {
            state.LentWeapon = weapons[index % weapons.Length];
            state.Weapons[state.LentWeapon] = 1;
        }
        return state;
    }

    private static void GiveFavourite(PlayerState state, int hero)
    {
        state.Heroes[hero] = new OwnedHero { IsBought = true };
        state.HeroWins[hero] = state.Free.Wins + state.Ranked.Wins;
        state.ShownSkin = SkinDataPacket.Instance.GetHeroSkin(hero, 0)?.id ?? 0;
    }

    private static Ladder LadderAt(int score) => new() { Score = score, SeasonHigh = score, LifeHigh = score };

    private static MatchCounts CountsOf(int wins) => new() { Wins = wins, HeroKills = 3 * wins, MinionKills = 11 * wins };
}
