using Runemarch.Client.Net;
using Runemarch.Server.Messages;
using Runemarch.Server.People;
using static Runemarch.Client.Data.FunctionStateManager;

namespace Runemarch.Server.Entry;

/// <summary>
/// Leads a newcomer: welcome, lessons, the first adventure, and what follows the first battle. Each step is a feature,
/// whose tutorial the client plays as soon as it is open.
/// </summary>
public sealed class GuideDesk
{
    private const int Welcome = FUNCTION_GUIDE_NEW_PLAYER;
    private const int FirstAdventure = FUNCTION_GUIDE_1V1_PC;

    // How much help a newcomer wants.
    private const int WithLessons = 1;
    private const int WithoutHelp = 3;

    /// <summary>Of quests and shop, and of the loadout.</summary>
    private static readonly int[] tours = [FUNCTION_GUIDE_FIRST_GASHA, FUNCTION_GUIDE_HERO_EQUIP];

    private static readonly int[] afterFirstBattle = [.. tours, FUNCTION_GUIDE_1V1_RANK];

    public GuideDesk(Realm realm)
    {
        realm.Commands.OnTell(Protocol.CMD_NEW_PLAYER_TUTORIAL, static (from, body) => Choose(from.Player!, body.ReadInt32()));
        realm.Commands.OnAsk(Protocol.CMD_NEW_PLAYER_TUTORIAL, static (from, body, question) =>
        {
            Choose(from.Player!, body.ReadInt32());
            question.Reply(Ack.Done);
        });
        realm.Deeds.Done += Follow;
        realm.Events.Entered.Change += PickUp;
    }

    public static void Begin(PlayerState state) => state.Features.Add(Welcome);

    private static bool IsLed(PlayerState state) =>
        state.Features.Contains(Welcome) && !state.Features.Contains(FUNCTION_GUIDE_1V1_RANK) && !state.FeatureTutorials.Contains(FUNCTION_GUIDE_1V1_RANK);

    private static void Choose(Player player, int level)
    {
        Advance(player, seen: level == WithoutHelp ? [Welcome, .. tours] : [Welcome], open: level == WithLessons ? [] : [FirstAdventure]);
    }

    private static void Follow(Player player, Deed deed)
    {
        if (deed is { Kind: DeedKind.TutorialDone, Detail: SUB_TYPE_FUNCTION_TUT, Id: TUTORIAL_TYPE_LEVEL_3 })
        {
            player.Send(PlayerPushes.LessonsDone());
            Advance(player, seen: [Welcome], open: [FirstAdventure]);
        }
        else if (deed.Kind is DeedKind.StagePlayed or DeedKind.MatchPlayed or DeedKind.BattleLeft)
        {
            Advance(player, seen: [Welcome, FirstAdventure], open: afterFirstBattle);
        }
    }

    /// <summary>A player who closed the game during the first steps is led again: to the first lesson, or else to the first adventure.</summary>
    private static void PickUp(Player player)
    {
        if (!IsLed(player.Glance) || !player.Glance.FeatureTutorials.Contains(Welcome))
            return;
        var state = player.State;
        var step = state.Features.Contains(FirstAdventure) || state.ScreenTutorials.Contains(TUTORIAL_TYPE_LEVEL_1) ? FirstAdventure : Welcome;
        state.FeatureTutorials.Remove(step);
        Advance(player, seen: [], open: [step]);
    }

    private static void Advance(Player player, int[] seen, int[] open)
    {
        var state = player.State;
        if (!IsLed(state))
            return;
        state.FeatureTutorials.UnionWith(seen);
        state.Features.UnionWith(open);
        player.Send(PlayerPushes.Features(state));
    }
}
