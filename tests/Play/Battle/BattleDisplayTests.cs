using System.Numerics;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Battle;
using Runemarch.Engine;
using Xunit;

namespace Runemarch.Tests.Play;

/// <summary>A battle played by hand in its head-up display.</summary>
public sealed class BattleDisplayTests : IDisposable
{
    private readonly GameRun game = new();

    public BattleDisplayTests() => Start(game);

    public void Dispose() => game.Dispose();

    private static CharObject Hero => SceneBattle.Instance.CurrentPlayer!;

    private static PanelBattle Display => PanelManager.Instance.GetPanel<PanelBattle>(PanelBattle.PanelName)!;

    [Fact]
    public void A_skill_is_aimed_and_put_away_with_its_button_or_its_key()
    {
        Assert.Equal([1, -1, 2, 1, -1], new Action[]
        {
            () => game.Click("SkillButton00"),
            () => game.Click("SkillButton00"),
            () => game.Press(Key.W),
            () => game.Press(Key.Q),
            () => game.Press(Key.Q),
        }.Select(press =>
        {
            press();
            return game.In(() => Hero.activeSkillIndex);
        }));

        // The end of the turn puts it away too, and its frame with it.
        game.Press(Key.W);
        Assert.True(game.Shows("skillSelect"));
        game.Click("UIBtnTurn");
        game.Wait(1);
        Assert.False(game.Shows("skillSelect"));
    }

    [Fact]
    public void What_is_pressed_while_the_hero_walks_is_lost()
    {
        var end = game.In(static () => Hero.chessPosition + MapVector.up * 3);
        new MousePlayer(game).Tap(end);
        new MousePlayer(game).Tap(end);
        Assert.False(game.In(static () => Hero.IsActionDone));
        game.Press(Key.Q);
        Assert.True(game.WaitUntil(static () => Hero.IsActionDone, 5));
        game.Wait(1);
        Assert.Equal((end, -1), game.In(static () => (Hero.chessPosition, Hero.activeSkillIndex)));
    }

    [Fact]
    public void Whoever_holds_a_skill_reads_its_card_however_hastily_the_last_one_was_closed()
    {
        var places = Array.ConvertAll(["SkillButton00", "SkillButton01", "SkillButton02"], game.PlaceOf);
        var input = game.Host.Input;
        for (var frames = 0; frames < 8; frames++)
        {
            foreach (var (place, held) in places.Zip([0.8, frames % 2 * 0.8, 0]))
            {
                input.PointerDown(Input.LeftButton, place.X, place.Y);
                game.Wait(held);
                game.Step();
                input.PointerUp(Input.LeftButton, place.X, place.Y);
                game.Step(frames);
            }
            game.Wait(1);
            Assert.False(game.Shows("Panel_SkillInfo"), $"{frames} frames");
            // Aimed and put away, which leaves the cards alone.
            game.Click(places[0]);
            game.Click(places[0]);
            input.PointerDown(Input.LeftButton, places[1].X, places[1].Y);
            game.Wait(1.2);
            Assert.True(game.Shows("Panel_SkillInfo"), $"{frames} frames");
            input.PointerUp(Input.LeftButton, places[1].X, places[1].Y);
            game.Wait(0.5);
            Assert.False(game.Shows("Panel_SkillInfo"), $"{frames} frames");
        }
    }

    [Fact]
    public void Who_reads_that_the_turn_has_come_can_act()
    {
        var words = game.Find("turnEffect").GetAllBelow<Label>();
        for (var turn = 0; turn < 5; turn++)
        {
            game.Click("UIBtnTurn");
            Assert.True(game.WaitUntil(static () => !BattleGlobal.Instance.IsMyTurn, 60), game.Read());
            Assert.True(game.WaitUntil(() => words.Exists(static word => word is { Alpha: >= 1, Object.ActiveInHierarchy: true }), 60), game.Read());
            Assert.True(game.In(static () => SceneBattle.Instance is { isPlayerControl: true } battle && battle.isReadyForControlNew()), $"turn {turn}");
        }
    }

    [Theory]
    [InlineData(false, 4)]
    [InlineData(true, 15)]
    public void One_press_ends_the_turn_beside_a_computer_too(bool isOrderOnItsWay, int seconds)
    {
        using var pair = StartPair();
        if (isOrderOnItsWay)
        {
            Assert.True(pair.WaitUntil(static () => SceneBattle.Instance is { isPlayerControl: true, isReadyForControl: true } battle && !battle.chessFactory.processor.isIdle && Hero.IsActionDone, 60), pair.Read());
            pair.In(static () => Hero.RequestMove([Hero.chessPosition, Hero.chessPosition + MapVector.up]));
            Assert.True(pair.In(static () => NetBattleQueue.Instance.isSending));
        }
        pair.Click("UIBtnTurn");
        Assert.True(pair.WaitUntil(static () => !BattleGlobal.Instance.IsMyTurn, seconds), pair.Read());
    }

    private static void Start(GameRun run)
    {
        run.EnterSkirmish(hero: 1);
        Assert.True(run.WaitUntil(() => run.Shows("Btn_start"), 60), run.Read());
        run.Wait(1);
        run.Click("Btn_start");
        Assert.True(run.WaitUntil(static () => SceneBattle.Instance is { isPlayerControl: true } && BattleGlobal.Instance.IsMyTurn, 60), run.Read());
        run.Wait(1);
    }

    private static GameRun StartPair()
    {
        const int pairs = 81;
        var pair = GameRun.Seeded(static (_, player) => player.State.Stages[pairs] = new() { IsOpen = true });
        pair.EnterStage(pairs, ManagerMatch.FIGHT_2V2_AI, 2);
        Assert.True(pair.WaitUntil(() => pair.Shows("Btn_start"), 60), pair.Read());
        pair.Wait(1);
        pair.Click("Btn_start");
        Assert.True(pair.WaitUntil(static () => BattleGlobal.Instance.IsMyControl, 120), pair.Read());
        pair.Wait(1);
        return pair;
    }

    [Fact]
    public void Why_a_skill_rests_stands_on_its_card_and_more_behind_the_sign_beside_the_hero()
    {
        const int silence = 103;
        game.In(static () => Hero.AddBuff(silence, Hero));
        game.Wait(1);
        var skill = game.PlaceOf("SkillButton00");
        game.Host.Input.PointerDown(Input.LeftButton, skill.X, skill.Y);
        game.Wait(1.5);
        Assert.Contains("Silenced: your hero can't use skills this turn.", game.Read(), StringComparison.Ordinal);
        game.Host.Input.PointerUp(Input.LeftButton, skill.X, skill.Y);
        game.Wait(1);

        var icon = game.In(static () => Display.playerHeroInfo.spBuff.Last(static sprite => sprite.Object.Active).Object);
        game.Click(game.In(() => GameRun.PlaceOf(game.Host, icon)), held: 1.5);
        game.Wait(1);
        Assert.True(game.Shows("Panel_SkillInfo"), game.Read());
        Assert.Contains("until its turn has ended", game.Read(), StringComparison.Ordinal);
    }

    [Fact]
    public void Keys_leave_alone_what_the_menu_covers()
    {
        game.Press(Key.Escape);
        Assert.True(game.Shows("tfMenuPage"));
        game.Press(Key.Q);
        game.Press(Key.Space);
        game.Press(Key.B);

        Assert.Equal((-1, true), game.In(() => (Hero.activeSkillIndex, BattleGlobal.Instance.IsMyControl)));
        game.Click("btnMenuClose");
        Assert.False(game.Shows("tfMenuPage"));
        game.Press(Key.Space);
        Assert.True(game.WaitUntil(() => !BattleGlobal.Instance.IsMyTurn));
        Assert.True(game.WaitUntil(() => game.Text("EndTurnText") == "Others' turn"));
    }

    [Fact]
    public void Switches_of_the_menu_work_at_once_and_sounds_come_back_as_loud_as_they_were()
    {
        const int lines = 1;
        const int music = 2;
        const int advice = 7;
        game.In(static () => ClientPrefs.VolumeBgm = 0.4f);
        game.Click("btnMenu");
        (bool, float, bool) Switch()
        {
            foreach (var option in (ReadOnlySpan<int>)[lines, music, advice])
            {
                game.In(() => Input.SendClick(Display.btnMenuOption[option]));
                game.Step(2);
            }
            return (game.Shows("grid"), game.In(static () => ClientPrefs.VolumeBgm), game.Shows("weaponCardSmall"));
        }

        Assert.Equal((false, 0, false), Switch());
        Assert.Equal((true, 0.4f, true), Switch());
    }

    [Fact]
    public void A_hand_that_slips_still_taps_and_a_way_begins_where_it_was_put_down()
    {
        Vector2 At(MapVector cell) => game.Pixels(109 * (cell.x - 2.5f), 109 * (cell.y - 3.35f));
        var home = game.In(static () => Hero.chessPosition);
        var next = home + MapVector.up;
        foreach (var slip in (int[])[10, 35])
        {
            game.Drag(At(next), At(next) + new Vector2(slip, 8), 3);
            Assert.Equal([home, next], game.In(static () => Hero._pathRecord));
            game.In(static () => Hero.CancelMove());
            game.Wait(1);
        }

        game.Drag(At(home) + new Vector2(0, 50), At(next));
        Assert.Equal([home, next], game.In(static () => Hero._pathRecord));

        // The figure stands there already, and yet the hero hasn't walked.
        Assert.Equal((true, "Tap again to walk"), (game.Shows("lbTapAgain"), game.Text("lbTapAgain")));
        game.Click("UIBtnTurn");
        Assert.True(game.WaitUntil(static () => !BattleGlobal.Instance.IsMyTurn, 60));
    }

    /// <summary>A quick hand is seen in few places, and passes corners between two of them.</summary>
    [Theory]
    [InlineData(1, 0, 0, 1)]
    [InlineData(-1, 0, 0, 1)]
    [InlineData(0, 1, 1, 0)]
    [InlineData(0, 1, -1, 0)]
    public void A_way_leads_over_every_cell_that_the_hand_has_crossed(int x, int y, int thenX, int thenY)
    {
        var home = new MapVector(2, 3);
        var (side, turn) = (new Vector2(x, y), new Vector2(thenX, thenY));
        game.In(() => Hero.SetPos(home));
        game.Step(3);
        var input = game.Host.Input;
        Vector2 PlaceOf(Vector2 cells) => game.Pixels(109 * (home.x + cells.X - 2.5f), 109 * (home.y + cells.Y - 3.35f));
        input.PointerDown(Input.LeftButton, PlaceOf(default).X, PlaceOf(default).Y);
        foreach (var seen in (ReadOnlySpan<Vector2>)[side * 0.3f, side * 1.3f + turn * 0.7f, turn])
        {
            input.PointerMoved(Input.LeftButton, PlaceOf(seen).X, PlaceOf(seen).Y);
            game.Step();
        }
        input.PointerUp(Input.LeftButton, PlaceOf(turn).X, PlaceOf(turn).Y);
        game.Step(2);
        MapVector At(Vector2 cells) => home + new MapVector((int)cells.X, (int)cells.Y);
        Assert.Equal([home, At(side), At(side + turn), At(turn)], game.In(static () => Hero._pathRecord));
    }

    /// <summary>Each side sees the board from its own end.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void A_tip_stands_inside_the_picture_in_every_corner(int team)
    {
        game.In(() =>
        {
            BattleGlobal.Instance.MyPlayer!.ownTeam = BattleGlobal.Instance.TeamList.First(side => side.teamID == team);
            MapVector[] corners = [new(0, 0), new(5, 0), new(0, 7), new(5, 7)];
            var towers = Hero.chessFactory.CharList.FindAll(static unit => GameData.Instance.GetMonsterData(unit.dataID)!.tooltip.Length > 0);
            for (var i = 0; i < corners.Length; i++)
                towers[i].chessPosition = corners[i];
        });
        foreach (var corner in (ReadOnlySpan<Vector2>)[new(-272, -365), new(272, -365), new(-272, 398), new(272, 398)])
        {
            var pointer = game.Pixels(corner.X, corner.Y);
            game.Host.Input.PointerMoved(Input.LeftButton, pointer.X, pointer.Y);
            game.Host.Input.PointerDown(Input.LeftButton, pointer.X, pointer.Y);
            game.Step(3);
            var box = game.In(static () => Display.battlTip.Object.Active ? Display.battlTip.background.WorldCorners : []);
            Assert.Equal(4, box.Length);
            Assert.All(box, static point => Assert.True(MathF.Abs(point.X) < 360 / 640f && MathF.Abs(point.Y) < 1, $"{point}"));
            game.Host.Input.PointerUp(Input.LeftButton, pointer.X, pointer.Y);
            game.Step(3);
        }
    }

    [Fact]
    public void Tab_turns_the_page_about_a_hero_over_and_Escape_leaves_it()
    {
        string[] Names(params Key[] keys) => keys.Select(key =>
        {
            game.Press(key);
            return game.Shows("heroInfoPage.lbHeroName") ? game.Text("heroInfoPage.lbHeroName") : "";
        }).ToArray();
        var (own, enemy) = game.In(static () => (Hero.GetBattlePlayer()!.playerName, SceneBattle.Instance.CurrentEnemy!.GetBattlePlayer()!.playerName));

        // What the page covers hears no key.
        Assert.Equal([enemy, enemy, own, enemy, enemy], Names(Key.Tab, Key.Q, Key.Tab, Key.Tab, Key.Escape));
        Assert.Equal((-1, false), (game.In(static () => Hero.activeSkillIndex), game.Shows("tfMenuPage")));
    }

    [Fact]
    public void Hits_on_one_unit_come_one_after_the_other()
    {
        game.In(() =>
        {
            for (var i = 0; i < 3; i++)
                UIHUDManager.Instance.AddText(new MapVector(2, 4), 1, $"-{i}", Color.White, UITextType.Normal);
            UIHUDManager.Instance.AddText(new MapVector(0, 4), 1, "elsewhere", Color.White, UITextType.Normal);
        });
        var seen = new List<string>();
        for (var i = 0; i < 6; i++)
        {
            seen.Add(string.Join(' ', game.In(static () => UIHUDManager.Instance.Object.GetAllBelow<UIHUDText>().Select(static text => text.textNormal.Text).Order(StringComparer.Ordinal).ToArray())));
            game.Wait(0.35);
        }

        Assert.Equal(["-0 elsewhere", "-0 elsewhere", "-0 -1 elsewhere", "-1 -2", "-2", "-2"], seen);
    }

    [Fact]
    public void Phrases_stand_over_their_speaker_for_a_while_and_wrong_numbers_say_nothing()
    {
        game.In(() =>
        {
            Display.AddChat(Hero, -1);
            Display.AddChat(Hero, Display.lbChatMsg.Length);
            Display.AddPingSpot(Hero, -1, MapVector.zero);
            Display.AddPingSpot(Hero, 0, new MapVector(6, 0));
        });
        Assert.Empty(Spoken());

        game.In(() => Display.AddChat(Hero, 0));
        game.Wait(1.2);
        game.In(() => Display.CleanChat(Hero));
        Assert.Empty(Spoken());
        game.In(() => Display.AddChat(Hero, 2));
        // The first phrase would end now.
        game.Wait(1);
        Assert.Equal(["Well played!"], Spoken());
        game.Wait(1.2);
        Assert.Empty(Spoken());

        game.In(() =>
        {
            Display.AddChat(Hero, 0);
            Display.AddChat(SceneBattle.Instance.CurrentEnemy!, 1);
        });
        Assert.Equal(["Hello!", "Thank you!"], Spoken());
    }

    [Fact]
    public void Equal_buffs_share_a_place_on_the_card_and_stay_apart_on_the_unit()
    {
        var (before, after) = game.In(() =>
        {
            var count = Hero.GetAllBuff().Count;
            Hero.AddBuff(Independent, Hero);
            Hero.AddBuff(Independent, Hero);
            return (count, Hero.GetAllBuff().Count);
        });
        game.Step(2);

        Assert.Equal(after, game.In(() => Hero.GetAllBuff().Count(static buff => buff is not null)));
        Assert.Single(game.In(() => Display.playerHeroInfo.showBuffID.FindAll(static id => id == Independent)));
        Assert.True(after > before);
    }

    [Fact]
    public void The_card_of_a_fallen_soldier_makes_room_for_their_hero_when_the_turn_ends()
    {
        game.In(static () =>
        {
            var battle = SceneBattle.Instance;
            var hero = battle.CurrentEnemy!;
            var soldier = battle.chessFactory.PreloadComObject(1113, hero.chessPosition - new MapVector(0, 1), hero.ownTeamID)!;
            battle.UpdateCurrentEnemy(soldier, false);
            soldier.Dead(null, 0);
        });
        game.Step(2);
        Assert.True(game.In(static () => SceneBattle.Instance.CurrentEnemy!.isDead));
        game.Click("UIBtnTurn");
        Assert.True(game.WaitUntil(static () => !BattleGlobal.Instance.IsMyTurn, 10));
        game.Wait(0.5);
        Assert.True(game.In(static () => SceneBattle.Instance.CurrentEnemy!.isHero()));
    }

    [Fact]
    public void What_happens_is_listed_with_the_newest_on_top()
    {
        string[] Strip() => game.In(() => Display.historySmallParent.GetAllBelow<HistorySmallHandler>()
            .OrderBy(static row => row.serialNumber).Select(static row => $"{row.serialNumber}@{(int)MathF.Round(-row.Object.LocalPosition.Y)}").ToArray());
        void Log(int records) => game.In(() =>
        {
            var log = SceneBattle.Instance.recordManager;
            for (var i = 0; i < records; i++)
                log.GetNewRecord(Hero)!.hType = HistoryHType.Counter;
            log.ArrangeRecord();
        });
        game.In(() => SceneBattle.Instance.recordManager.ClearRecord());
        game.Wait(1);
        Log(2);
        game.Wait(1);
        Assert.Equal(["0@0", "1@60"], Strip());

        Log(5);
        game.Wait(1);
        Assert.Equal(["0@0", "1@60", "2@120", "3@180", "4@240", "5@300"], Strip());
    }

    [Fact]
    public void The_log_shows_heroes_on_both_sides_of_what_they_do_to_themselves()
    {
        var (left, right) = game.In(static () =>
        {
            var log = SceneBattle.Instance.recordManager;
            var record = log.GetNewRecord(Hero)!;
            (record.hType, record.param) = (HistoryHType.Skill, Hero.GetHeroSkill(0)!.skillID);
            record.AddEvent(Hero, HistoryCType.Heal, 30);
            log.ArrangeRecord();
            var card = Display.historyBig;
            card.SetInfo(log.GetRecordList()[0]);
            return (card.spLeftChar, card.spRightChar);
        });
        Assert.True(right.Object.Active);
        Assert.Equal(left.SpriteName, right.SpriteName);
    }

    [Fact]
    public void The_recommended_weapon_is_bought_with_one_press_and_paid_once()
    {
        Assert.True(game.WaitUntil(() => game.Shows("weaponCardSmall")));
        var (weapon, left) = game.In(static () =>
        {
            var id = Display.weaponCardSmall.GetWeaponID();
            return (id, Hero.Money - ManagerWeapon.Instance.GetItem(id)!.Price);
        });

        game.Press(Key.B);
        game.Wait(2);
        Assert.Equal((1, left), game.In(() => (Hero.equipWeapon.Count(id => id == weapon), Hero.Money)));

        // Nothing can be paid now, so there is no card for the key.
        Assert.False(game.Shows("weaponCardSmall"));
        game.Press(Key.B);
        game.Wait(1);
        Assert.Single(game.In(static () => Hero.BuyWeaponList));
    }

    [Fact]
    public void A_double_click_on_the_recommended_weapon_doesnt_buy_the_next_one_as_well()
    {
        game.In(static () => Hero.AddMoney(5000, false));
        Assert.True(game.WaitUntil(() => game.Shows("weaponCardSmall")));
        game.Click("weaponCardSmall");
        game.Wait(0.2);
        game.Click("weaponCardSmall");
        game.Wait(2);
        Assert.Single(game.In(static () => Hero.BuyWeaponList));
    }

    /// <summary>Also where nothing is left to pierce.</summary>
    [Fact]
    public void Each_weapon_that_a_newcomer_is_recommended_gives_something()
    {
        const int pikeling = 1113;
        Assert.Equal("", game.In(static () =>
        {
            foreach (var weapon in Records.Current.Weapons)
                weapon.Count = weapon.Rarity == GameDef.WEAPON_RARITY_COMMON ? 2 : 0;
            var page = new SingleEquipWeapon(1, Hero.heroID);
            page.AutoEquip(0);
            for (var i = 0; i < page.EquipList.Count; i++)
                Hero.storeWeapon[i] = new CharObject.BattleStoreItem { weaponID = page.EquipList[i] };
            Hero.CalcEquipWeaponScore();

            var dearest = page.EquipList.Max(static id => GameData.Instance.GetWeaponsData(id)!.Price);
            var target = Hero.chessFactory.CreateComObject(pikeling, new MapVector(5, 5), 2, null)!;
            var useless = "";
            for (var slot = 0; slot < CharObject.EQUIP_WEAPONS; slot++)
            {
                var before = Worth();
                Hero.Money = dearest;
                var best = Hero.FindRecommendWeapon();
                Hero.BuyWeapon(Hero.storeWeapon[best].weaponID, best, -1);
                Hero.ForceUpdateCharAbility();
                if (Worth() <= before)
                    useless += $"{slot}: {ManagerWeapon.Instance.GetItem(Hero.equipWeapon[slot])!.Name}; ";
            }
            return useless;

            int Worth()
            {
                var blow = new DamageGroup(Hero);
                blow.AddInfo(Hero.physicalDamage, DamageType.Physical);
                return target.CalTotalDamage(Hero, blow) + Hero.maxHp + Hero.moveMax + Hero.lifeSteal;
            }
        }));
    }

    private const int Independent = 107;

    private string[] Spoken() => game.In(() =>
        Display.ChatList.Where(static bubble => bubble.charObj is not null).Select(static bubble => bubble.lbMsgBubbleText.Text).ToArray());
}
