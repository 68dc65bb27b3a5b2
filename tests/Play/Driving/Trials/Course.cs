using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Heroes;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Engine;
using Runemarch.Server;
using Runemarch.Server.Bonuses;
using Runemarch.Server.Goods;
using Runemarch.Server.Guilds;
using Runemarch.Server.People;
using static Runemarch.Client.Data.FunctionStateManager;

namespace Runemarch.Tests.Play;

/// <summary>A lesson or a screen tutorial, with the way in which a player comes to it.</summary>
/// <param name="Id">The stage of a lesson, or the group of the tutorial table.</param>
/// <param name="Prepare">Who it is meant for.</param>
/// <param name="Begin">What that player does in the lobby. A feature's tutorial comes by itself.</param>
public sealed record Course(int Id, Action<Realm, Player>? Prepare, Action<GameRun> Begin)
{
    private const int Lessons = 3;
    private const int Corin = 2;

    /// <summary>How each is met at a first visit, and the mark that a player has who has seen it.</summary>
    private static readonly Dictionary<int, (int Mark, Action<GameRun> Way)> visits = new()
    {
        [8] = (0, static game => AskForHelp(game, 8)),
        [9] = (0, static game => AskForHelp(game, 9)),
        [TUTORIAL_DEFINE_PLAYERINFO] = (TUTORIAL_TYPE_PLAYERINFO, static game => game.Click("btnPlayerInfo")),
        [TUTORIAL_DEFINE_HERO_PREPARE] = (TUTORIAL_TYPE_HERO_PREPARE, static game => game.EnterSkirmish()),
        [TUTORIAL_DEFINE_ADVENTURE_SPECIAL] = (TUTORIAL_TYPE_ADVENTURE_SPECIAL, OpenFirstRoad),
        [TUTORIAL_DEFINE_PVP_SPECIAL] = (TUTORIAL_TYPE_PVP_SPECIAL, static game => game.Click("btnPvpReward")),
        [TUTORIAL_DEFINE_FRIEND_WEAPON] = (TUTORIAL_TYPE_FRIEND_WEAPON, static game => game.EnterMatch(ManagerMatch.FIGHT_FREE_1V1, Corin)),
        [TUTORIAL_DEFINE_GUILD_MOBILE] = (TUTORIAL_TYPE_GUILD, static game => game.Click("barGuild")),
        [TUTORIAL_DEFINE_GUILD_PC] = (TUTORIAL_TYPE_GUILD, AnswerGuild),
        [TUTORIAL_DEFINE_PVE] = (TUTORIAL_TYPE_PVE, static game => game.Click("btnMenuStage")),
        [TUTORIAL_DEFINE_FRAME_TIP] = (TUTORIAL_TYPE_FRAME_TIP, TakeBonus),
        [TUTORIAL_DEFINE_LEGEND_STAGE] = (TUTORIAL_TYPE_LEGEND_STAGE, Hunt),
    };

    public bool IsLesson => Id is >= GameDef.STAGE_TUTORIAL_MAP and < GameDef.STAGE_TUTORIAL_MAP + Lessons;

    /// <summary>The lessons, and all that the table has.</summary>
    public static IReadOnlyList<Course> All()
    {
        using var host = new Host();
        using var scope = host.Enter();
        RuleBook.Open();
        var groups = TutorialDataPacket.Instance.DataList.Select(static row => row.group).Distinct();
        return [.. Enumerable.Range(0, Lessons).Select(LessonOf), .. groups.Select(ScriptOf)];
    }

    private static Course LessonOf(int number) => new(GameDef.STAGE_TUTORIAL_MAP + number, Seeds.Seasoned, game => game.In(() => PanelLobby.goTutLevel(number)));

    /// <summary>One that nobody has shown a way to is played over the camp.</summary>
    private static Course ScriptOf(int group)
    {
        if (FunctionDataPacket.Instance.DataList.Find(row => row.tut == group)?.id is { } feature)
            return new Course(group, feature < FUNCTION_GUIDE_NEW_PLAYER ? (realm, player) => MeetFeature(realm, player, feature) : (_, player) => LeadTo(player.State, feature), static _ => { });
        var (mark, way) = visits.GetValueOrDefault(group, (0, game => game.In(() => SceneLobby.Current!.GMTutorialID = group)));
        return new Course(group, (realm, player) => MeetScreen(realm, player, mark), way);
    }

    private static void MeetFeature(Realm realm, Player player, int feature)
    {
        Seeds.Seasoned(realm, player);
        player.State.FeatureTutorials.Remove(feature);
    }

    /// <summary>A newcomer who has come so far.</summary>
    private static void LeadTo(PlayerState state, int step)
    {
        int[] way = [FUNCTION_GUIDE_NEW_PLAYER, FUNCTION_GUIDE_1V1_PC, FUNCTION_GUIDE_FIRST_GASHA, FUNCTION_GUIDE_HERO_EQUIP, FUNCTION_GUIDE_1V1_RANK];
        state.FeatureTutorials.UnionWith(way.Where(one => one < step));
        state.Features.UnionWith(step > FUNCTION_GUIDE_1V1_PC ? way : way.Where(one => one <= step));
        if (step > FUNCTION_GUIDE_NEW_PLAYER)
            state.ScreenTutorials.UnionWith([TUTORIAL_TYPE_LEVEL_1, TUTORIAL_TYPE_LEVEL_2, TUTORIAL_TYPE_LEVEL_3]);
    }

    private static void MeetScreen(Realm realm, Player player, int mark)
    {
        Seeds.Seasoned(realm, player);
        player.State.ScreenTutorials.Remove(mark);
        switch (mark)
        {
            case TUTORIAL_TYPE_ADVENTURE_SPECIAL:
                foreach (var stage in new[] { 4021, 4022, 4023 })
                    player.State.Stages[stage] = new StageProgress { IsOpen = true, Stars = [true, true, true] };
                break;
            case TUTORIAL_TYPE_PVP_SPECIAL:
                realm.Purse.Give(player, [new Reward(GameDef.REWARD_TYPE_CHEST, 2, 1)]);
                break;
            case TUTORIAL_TYPE_FRAME_TIP:
                player.State.Calendars.Remove(CalendarDesk.EveryDay);
                break;
        }
    }

    private static void AskForHelp(GameRun game, int tutorial)
    {
        game.Open("heroequip", new HeroEquipPram { HeroID = Corin, entranceMode = PanelHeroEquip.eEntranceMode.Story });
        game.Click("BtnPopInfo");
        game.Wait(0.5);
        game.Click(game.In(() => GameRun.PlaceOf(game.Host, game.Find("Panel_hero_equip").Get<PanelHeroEquip>()!.btnTUT.First(entry => entry.tutorialID == tutorial).btnReplay)));
    }

    private static void OpenFirstRoad(GameRun game)
    {
        game.In(static () => SubSceneHome.LobbyHeroScroller.SlideTo(Corin, 0, false));
        game.TurnTo(SubSceneHome.LobbyType.Adventure);
        game.Await("btnAdvStart");
        game.Click("btnAdvStart");
    }

    private static void TakeBonus(GameRun game)
    {
        var party = new Party(game);
        party.Click("btnTake");
        party.TakeRewards();
        party.Click("PANEL_daily_bonus btnBack");
    }

    private static void AnswerGuild(GameRun game)
    {
        game.OnServer(static (realm, player) => player.Send(GuildPushes.Invitation(realm.Desk<GuildDesk>().Find(2)!)));
        var party = new Party(game);
        party.Click(Party.Yes);
        party.Click("Panel_guild btnBack");
        party.Click("btnFirstTutorial");
    }

    private static void Hunt(GameRun game)
    {
        const int hunt = 2001;
        game.EnterStage(game.In(static () => StageManager.Instance.IsStageOpen(hunt)) ? hunt : hunt + 10, ManagerMatch.FIGHT_WEAPON_HUNT, Corin);
    }
}
