/*
 * Plays random battles with hero ids 1 to 11 and checks that hints keep their promises, that a
 * chosen skill isn't dropped without a word, and that quick tapping neither kills the hero nor
 * makes it walk after a deed. Begin starts a practice battle and hooks the hero's events, which
 * write into deeds; Arrange sets the board before a round; then come the taps. deeds has to be
 * cleared before the taps that are judged, since it keeps what happened earlier. The generator is
 * seeded with the hero id, and story gathers the choices for the failure message.
 */
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Xunit;

namespace Runemarch.Tests.Play;

/// <summary>Somebody who taps anywhere, however the hero stands, and then does what the game says.</summary>
public sealed class HintTests : IDisposable
{
    private const int Battles = 2;
    private const int Rounds = 20;
    /// <summary>
    /// Ids of battle texts: Text looks them up, and TapAndRead goes back from the text on the
    /// screen to the id.
    /// </summary>
    private const int TapToWalk = 206, TapToCast = 207, TapToStrike = 209, HasStruck = 240, PutAway = 246, WalkInstead = 251, WalkTwice = 252;
    private const int FatalWay = 255, FatalTaunt = 260, Nobody = 261, FatalBlow = 265, HasWalked = 267;
    private const int Keg = 3001, Thorns = 2131, Minion = 1114;
    /// <summary>
    /// Buff ids. Arrange puts on one of the first five at most, and takes all six off both heroes
    /// before it sets a new state.
    /// </summary>
    private const int Rooted = 102, Silenced = 103, Slowed = 106, Warded = 114, Tumbling = 141, Swapped = 142;
    /// <summary>
    /// GormId is compared with the hero ids from Heroes, while Gorm and Corin go into showboss; the
    /// two kinds of number can't be exchanged.
    /// </summary>
    private const int GormId = 7, Gorm = 74, Corin = 24;
    private const int Den = 814;
    private const int LittleLife = 30;
    private static readonly int[] hints =
        [TapToWalk, TapToCast, TapToStrike, HasStruck, PutAway, WalkInstead, WalkTwice, FatalWay, FatalTaunt, Nobody, FatalBlow, HasWalked];

    /// <summary>
    /// Filled by the handlers from Begin with "cast", "struck" and "fell", in the order in which
    /// they happen.
    /// </summary>
    private readonly List<string> deeds = [];
    private GameRun? run;
    private Random random = null!;
    private CharObject hero = null!;
    private CharObject foe = null!;

    public static TheoryData<int> Heroes() => new(Enumerable.Range(1, 11));

    private GameRun Game => run!;

    /// <summary>
    /// xUnit makes a new instance per test case and disposes of it afterwards. Begin closes the run
    /// of an earlier battle itself, so only the last is left for this.
    /// </summary>
    public void Dispose() => run?.Dispose();

    [Theory]
    [MemberData(nameof(Heroes))]
    public void Whoever_does_what_a_hint_says_gets_what_it_promises(int heroId)
    {
        random = new Random(heroId);
        for (var battle = 0; battle < Battles; battle++)
        {
            Begin(heroId);
            for (var round = 0; round < Rounds && Game.In(() => !hero.isDead); round++)
                PlayRound();
        }
    }

    [Theory]
    [MemberData(nameof(Heroes))]
    public void A_skill_that_an_impatient_player_has_chosen_stays_lit_until_it_is_cast_or_put_away_with_a_word(int heroId)
    {
        random = new Random(heroId);
        Begin(heroId);
        for (var round = 0; round < Rounds && Game.In(() => !hero.isDead); round++)
        {
            var story = Arrange();
            var button = random.Next(5);
            bool MayCast() => Game.In(() => hero.GetOwnSkill(button + 1)?.CanUseSkill() == true);
            bool IsLit() => Game.In(() => hero.activeSkillIndex == button + 1);
            // In half the rounds the hero may walk first, to the last cell in range that it can
            // stop on and isn't standing on. The first tap chooses the cell, the second confirms
            // it.
            if (random.Next(2) == 0 && Game.In(() => hero.mapMoveRange.FindLast(node => !node.isPassOnly && node.position != hero.chessPosition)) is { } node)
            {
                story += $", walks to {node.position}";
                Tap(node.position);
                Tap(node.position);
            }
            Game.Wait(random.NextDouble() * 0.4);
            deeds.Clear();
            story += $", wants {Game.In(() => hero.GetOwnSkill(button + 1)?.SkillName)}";
            Game.Click($"SkillButton0{button}");
            Game.Wait(0.3 + random.NextDouble() * 0.4);
            if (!IsLit())
            {
                story += ", presses again";
                Game.Click($"SkillButton0{button}");
            }
            Game.Wait(1.5);
            // An unlit skill is accepted here only if it can't be cast or if something was done
            // meanwhile.
            Assert.True(IsLit() || !MayCast() || deeds.Count > 0, story);
            if (!IsLit())
                continue;
            var hint = "";
            // The second tap is made only while the skill is still lit, so hint holds the answer
            // to the tap that put it out.
            for (var tap = 0; tap < 2 && IsLit(); tap++)
            {
                Game.In(static () => BattleScreens.Instance.SetBigTip(""));
                Tap(Game.In(() => foe.chessPosition), 0.5);
                hint = Game.Shows("lbBigTip") ? Game.Text("lbBigTip") : "";
            }
            Game.Wait(1.5);
            Assert.True(IsLit() || deeds.Contains("cast") || hint.Length > 0, $"{story}, taps {foe.name}: {string.Join(", ", deeds)}");
        }
    }

    /// <summary>One tap strikes, two walk, two or three cast, and many a player doesn't count.</summary>
    [Theory]
    [MemberData(nameof(Heroes))]
    public void Whoever_taps_on_quickly_neither_falls_nor_walks_after_its_deed(int heroId)
    {
        random = new Random(heroId);
        Begin(heroId);
        for (var round = 0; round < Rounds && Game.In(() => !hero.isDead); round++)
        {
            var story = Arrange();
            var isWalkOneTap = random.Next(2) == 0;
            Game.In(() =>
            {
                GameGlobal.Instance.UseFastMove = isWalkOneTap;
                foreach (var unit in hero.chessFactory.CharList.FindAll(unit => !unit.isHero() && !unit.isTower() && !unit.IsInTeam(hero)))
                    unit.hpBase = 1;
                // Offsets run from -1 to 1 both ways. (0, 0) is the hero's own cell, which is
                // occupied, so no minion is made then.
                var beside = hero.chessPosition + new MapVector(random.Next(-1, 2), random.Next(-1, 2));
                if (beside.isValid && hero.chessFactory.GetCharObjsByPos(beside).Count == 0)
                    hero.chessFactory.CreateComObject(Minion, beside, hero.ownTeamID, hero)!.hpBase = LittleLife;
            });
            var button = random.Next(8);
            if (button < 5)
            {
                story += $", takes {Game.In(() => hero.GetOwnSkill(button + 1)?.SkillName)}";
                Press(button);
            }
            var lit = Game.In(() => hero.IsSkillActived() ? hero.mapSkillRange : hero.mapMoveRange.ConvertAll(static node => node.position));
            var others = Game.In(() => hero.chessFactory.CharList.FindAll(unit => !unit.isDead && unit != hero && !unit.isTower()).ConvertAll(static unit => unit.chessPosition));
            var target = random.Next(3) == 0 && lit.Count > 0 ? lit[random.Next(lit.Count)] : others[random.Next(others.Count)];
            story += $", taps {target} again and again{(isWalkOneTap ? ", and walks by one tap" : "")}";
            var from = Game.In(() => hero.chessPosition);
            deeds.Clear();
            // Waits below 0.08 keep the taps coming while a deed is still under way. Once deeds
            // has an entry, no path may be left in _pathRecord, except while Den is cooling down.
            for (var tap = 0; tap < 4; tap++)
            {
                Tap(target, random.NextDouble() * 0.08);
                // Nix rakes leaves to walk into them.
                Assert.True(deeds.Count == 0 || Game.In(() => hero._pathRecord.Count == 0 || hero.GetOwnSkillState(Den)?.cooldownTurns > 0), story);
            }
            Game.Wait(1.5);
            Assert.True(!deeds.Contains("fell"), story);
            // A strike without a cast must leave the hero where it began; a cast is let off, since
            // a skill may move it.
            Assert.True(!deeds.Contains("struck") || deeds.Contains("cast") || Game.In(() => hero.chessPosition == from), story);
        }
    }

    private static string Text(int hint) => GameData.GetUIString(PanelUiDefine.PANEL_BATTLE, hint, "");

    private static bool IsFatal(int hint) => hint is FatalWay or FatalTaunt or FatalBlow;

    private MapVector AnyCell() => new(random.Next(6), random.Next(8));

    private void Begin(int heroId)
    {
        run?.Dispose();
        run = new GameRun();
        run.Step(3);
        var stage = run.In(() => PracticeRun.FindStages().First(row => row.needhero.Contains(heroId)));
        // Gorm gives a part of each strike back.
        stage.showboss[0] = heroId == GormId || random.Next(2) == 0 ? Corin : Gorm;
        // The opponent has to be in the row before PracticeRun gets it. Hero 7 always meets Corin,
        // the others Corin or Gorm by chance.
        _ = new PracticeRun(run, stage);
        run.In(() =>
        {
            hero = SceneBattle.Instance.CurrentPlayer!;
            foe = hero.chessFactory.CharList.First(unit => unit.isHero() && !unit.IsInTeam(hero));
            // Without this the foe would act on its own and upset the arranged position.
            foe.isAIControl = false;
            hero.onUseSkill += _ => deeds.Add("cast");
            hero.onAttack += _ => deeds.Add("struck");
            hero.onDieAfter += _ => deeds.Add("fell");
        });
    }

    private void PlayRound()
    {
        var story = Arrange();
        Assert.True(Game.In(MousePlayer.MayAct), story);
        var isWarned = false;
        // Half the rounds take a skill, a quarter tap a random cell first, and a quarter go
        // straight to the target.
        if (random.Next(2) == 0)
        {
            var button = random.Next(5);
            story += $", takes {Game.In(() => hero.GetOwnSkill(button + 1)?.SkillName)}";
            Press(button);
        }
        else if (random.Next(2) == 0)
        {
            var cell = AnyCell();
            story += $", taps {cell}";
            // A fatal hint here may already be the warning for the next tap, so isWarned keeps a
            // death after it from counting as a surprise.
            isWarned = IsFatal(TapAndRead(cell));
        }
        var lit = Game.In(() => hero.IsSkillActived() ? hero.mapSkillRange : hero.mapMoveRange.ConvertAll(static node => node.position));
        var target = random.Next(3) switch
        {
            0 => AnyCell(),
            1 when lit.Count > 0 => lit[random.Next(lit.Count)],
            _ => Game.In(() => foe.chessPosition),
        };
        deeds.Clear();
        var hint = TapAndRead(target);
        var isKept = Obey(hint, target);
        story += $", taps {target}, reads \"{(hint > 0 ? Game.In(() => Text(hint)) : "")}\" and does so: {string.Join(", ", deeds)}";
        Assert.True(isKept, story);
        Assert.True(isWarned || IsFatal(hint) || !deeds.Contains("fell"), story);
    }

    /// <summary>Both heroes stand near each other, and one thing is out of the ordinary.</summary>
    private string Arrange()
    {
        var at = new MapVector(random.Next(6), random.Next(1, 7));
        var there = at;
        // Drawn again until the cells differ. From (0, 1) an offset of (-2, -3) is clamped back to
        // (0, 1), so equal cells do come up.
        while (there == at)
            there = new MapVector(Math.Clamp(at.x + random.Next(-3, 4), 0, 5), Math.Clamp(at.y + random.Next(-3, 4), 1, 6));
        Game.In(() =>
        {
            hero.CancelUseSkill(true);
            hero.CancelMove();
            // Life is refilled before the other units are removed, so that a bursting keg doesn't
            // meet a weakened hero.
            hero.DoFullHP();
            foreach (var unit in hero.chessFactory.CharList.FindAll(static unit => !unit.isDead && !unit.isHero() && !unit.isTower()))
                unit.Dead(null, 0);
        });
        // Kegs burst.
        Game.Wait(1);
        // 0 changes nothing, 1 has the hero already moved, 2 already struck, 3 to 7 give it one
        // buff, 8 puts Tumbling on the foe, and 9 to 11 leave the hero 30 life.
        var state = random.Next(12);
        Game.In(() =>
        {
            foreach (var unit in new[] { hero, foe })
            {
                foreach (var buff in unit.GetAllBuff().FindAll(static buff => buff.buffID is Rooted or Silenced or Slowed or Warded or Tumbling or Swapped))
                    unit.RemoveBuff(buff.buffID, -1);
                unit.DoFullHP();
            }
            // The foe first steps aside, since it may stand on the hero's new cell. Both chosen
            // cells have a y of 6 at most, so (5, 7) is never one of them.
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
        // The life is lowered only after the towers have had their shot; done earlier, that shot
        // could kill the hero before the round starts.
        if (state > 8)
        {
            Game.In(() =>
            {
                hero.hpBase = LittleLife;
                hero.ForceUpdateCharAbility();
            });
            Game.Wait(0.3);
        }
        return $"{Game.In(() => $"{hero.name} with {hero.hpBase} life")} in state {state} at {at}, {foe.name} at {there}";
    }

    private void Press(int button)
    {
        Game.Click($"SkillButton0{button}");
        Game.Wait(0.4);
    }

    private int TapAndRead(MapVector cell)
    {
        // Emptying the tip makes sure that the text read belongs to this tap. The result is 0 when
        // there is no hint or one that isn't in hints.
        Game.In(static () => BattleScreens.Instance.SetBigTip(""));
        Tap(cell, 1);
        var text = Game.Shows("lbBigTip") ? Game.Text("lbBigTip") : "";
        return Game.In(() => hints.FirstOrDefault(hint => Text(hint) == text));
    }

    private void Tap(MapVector cell, double seconds = 0.2)
    {
        new MousePlayer(Game).Tap(cell);
        Game.Wait(seconds);
    }

    /// <summary>Does what the hint says; false when it doesn't come true.</summary>
    private bool Obey(int hint, MapVector target)
    {
        const double deed = 2;
        var from = Game.In(() => hero.chessPosition);
        bool HasLeft() => deeds.Contains("fell") || Game.In(() => hero.chessPosition) != from;
        switch (hint)
        {
            // This hint and the next two only state a fact, so they are checked against the hero
            // without another tap.
            case HasStruck:
                return Game.In(() => !hero.CanActionAttack(false));
            case HasWalked:
                return Game.In(() => !hero.CanActionMove(0));
            case WalkTwice:
                return Game.In(() => hero.CanActionMove(0));
            case TapToWalk:
                Tap(target, deed);
                return HasLeft();
            case TapToCast or Nobody:
                Tap(target, deed);
                return deeds.Contains("cast");
            // The tap must bring a strike or the FatalBlow hint; in the latter case the test stops
            // short of the tap that would kill.
            case TapToStrike:
                // What would fell the hero is asked once more.
                var isFatal = TapAndRead(target) == FatalBlow;
                Game.Wait(deed);
                return isFatal || deeds.Contains("struck");
            case PutAway:
                // activeSkillIndex counts from 1 and the buttons from 0: skill 3 is put away with
                // button 2.
                Press(Game.In(() => hero.activeSkillIndex) - 1);
                Tap(target, deed);
                return deeds.Contains("struck");
            case WalkInstead:
                Press(Game.In(() => hero.activeSkillIndex) - 1);
                Tap(target);
                Tap(target, deed);
                return HasLeft();
            case FatalWay or FatalTaunt or FatalBlow:
                Tap(target, deed);
                return deeds.Contains("fell");
            default:
                // Without a known hint nothing was promised, unless a path is recorded; then the
                // next tap has to walk it.
                if (Game.In(() => hero._pathRecord.Count == 0))
                    return true;
                Tap(target, deed);
                return HasLeft();
        }
    }
}
