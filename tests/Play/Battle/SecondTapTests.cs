using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Xunit;

namespace Runemarch.Tests.Play;

/// <summary>Somebody who taps anywhere, however the hero stands, and once more where the game says so.</summary>
public sealed class SecondTapTests : IDisposable
{
    private const int Battles = 2;
    private const int Rounds = 20;
    private const int Keg = 3001, Thorns = 2131, Minion = 1114;
    private const int Rooted = 102, Silenced = 103, Slowed = 106, Warded = 114, Tumbling = 141, Swapped = 142;

    private readonly List<string> deeds = [];
    private GameRun? run;
    private Random random = null!;
    private CharObject hero = null!;
    private CharObject foe = null!;

    public static TheoryData<int> Heroes() => new(Enumerable.Range(1, 11));

    private GameRun Game => run!;

    public void Dispose() => run?.Dispose();

    [Theory]
    [MemberData(nameof(Heroes))]
    public void Whoever_taps_again_walks_or_casts(int heroId)
    {
        random = new Random(heroId);
        var waited = 0;
        for (var battle = 0; battle < Battles; battle++)
        {
            Begin(heroId);
            for (var round = 0; round < Rounds && Game.In(() => !hero.isDead); round++)
                waited += PlayRound() ? 1 : 0;
        }
        Assert.InRange(waited, Rounds / 4, Battles * Rounds);
    }

    private MapVector AnyCell() => new(random.Next(6), random.Next(8));

    private void Begin(int heroId)
    {
        run?.Dispose();
        run = new GameRun();
        run.Step(3);
        _ = new PracticeRun(run, run.In(() => PracticeRun.FindStages().First(row => row.needhero.Contains(heroId))));
        run.In(() =>
        {
            hero = SceneBattle.Instance.CurrentPlayer!;
            foe = hero.chessFactory.CharList.First(unit => unit.isHero() && !unit.IsInTeam(hero));
            foe.isAIControl = false;
            hero.onUseSkill += _ => deeds.Add("cast");
            hero.onDieAfter += _ => deeds.Add("fell");
        });
    }

    /// <summary>False when nothing waited for a second tap.</summary>
    private bool PlayRound()
    {
        var story = Arrange();
        Assert.True(Game.In(MousePlayer.MayAct), story);
        if (random.Next(2) == 0)
        {
            var button = random.Next(5);
            story += $", takes {Game.In(() => hero.GetOwnSkill(button + 1)?.SkillName)}";
            Game.Click($"SkillButton0{button}");
            Game.Wait(0.4);
        }
        var lit = Game.In(() => hero.IsSkillActived() ? hero.mapSkillRange : hero.mapMoveRange.ConvertAll(static node => node.position));
        var target = random.Next(3) switch
        {
            0 => AnyCell(),
            1 when lit.Count > 0 => lit[random.Next(lit.Count)],
            _ => Game.In(() => foe.chessPosition),
        };
        deeds.Clear();
        new MousePlayer(Game).Tap(target);
        if (!Game.Shows("lbTapAgain"))
            return false;
        var (caption, from, mark) = (Game.Text("lbTapAgain"), Game.In(() => hero.chessPosition), Game.In(() => hero.AwaitedTap!.Value));
        new MousePlayer(Game).Tap(mark);
        Game.Wait(2);
        var isKept = caption == "Tap again to walk" ? Game.In(() => hero.chessPosition) != from : deeds.Contains("cast");
        Assert.True(isKept || deeds.Contains("fell"), $"{story}, taps {target}, reads \"{caption}\" and taps {mark}: {string.Join(", ", deeds)}");
        return true;
    }

    /// <summary>Both heroes stand near each other, and one thing is out of the ordinary.</summary>
    private string Arrange()
    {
        var at = new MapVector(random.Next(6), random.Next(1, 7));
        var there = at;
        while (there == at)
            there = new MapVector(Math.Clamp(at.x + random.Next(-3, 4), 0, 5), Math.Clamp(at.y + random.Next(-3, 4), 1, 6));
        Game.In(() =>
        {
            hero.CancelUseSkill(true);
            hero.CancelMove();
            hero.DoFullHP();
            foreach (var unit in hero.chessFactory.CharList.FindAll(static unit => !unit.isDead && !unit.isHero() && !unit.isTower()))
                unit.Dead(null, 0);
        });
        // Kegs burst.
        Game.Wait(1);
        var state = random.Next(12);
        Game.In(() =>
        {
            foreach (var unit in new[] { hero, foe })
            {
                foreach (var buff in unit.GetAllBuff().FindAll(static buff => buff.buffID is Rooted or Silenced or Slowed or Warded or Tumbling or Swapped))
                    unit.RemoveBuff(buff.buffID, -1);
                unit.DoFullHP();
            }
            foe.SetChessPos(new(5, 7));
            hero.SetChessPos(at);
            foe.SetChessPos(there);
            for (var i = 1; i < 6; i++)
            {
                hero.GetOwnSkill(i)?.ResetChangeSkill();
                hero.GetOwnSkill(i)?.ClearCD();
                hero.GetOwnSkill(i)?.ClearUsedTimes();
            }
            hero.DoResetCharTurnAbility(true);
            hero.SetMana(10);
            if (state == 1)
                hero.isActionMoved = true;
            if (state == 2)
            {
                hero.isActionAttacked = true;
                hero.AddAttackTime(-1);
            }
            if (state is >= 3 and < 8)
                hero.AddBuff(new[] { Rooted, Silenced, Slowed, Warded, Tumbling }[state - 3], foe);
            if (state == 8)
                foe.AddBuff(Tumbling, hero);
            var cell = AnyCell();
            if (random.Next(2) == 0 && cell != at && cell != there)
                hero.chessFactory.CreateComObject(new[] { Keg, Thorns, Minion }[random.Next(3)], cell, 2, foe)!.isAIControl = false;
            hero.ForceUpdateCharAbility();
            foe.ForceUpdateCharAbility();
        });
        // Towers shoot at whoever appears beside them.
        Game.Wait(1.2);
        return $"{Game.In(() => hero.name)} in state {state} at {at}, {foe.name} at {there}";
    }
}
