/*
 * Opens features by level and records finished tutorials, both as sets in the player's state.
 * OpenByLevel does the opening, and is used on entry as well as by FollowLevel, which reacts to a
 * new level, tells the client and reports the number opened as a deed. EndTutorial adds what the
 * client reports to one of two sets.
 */
using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Server.Messages;
using Runemarch.Server.People;
using Runemarch.Server.Quests;

namespace Runemarch.Server.Entry;

/// <summary>Opens features as a player's level rises, and remembers which tutorials were seen.</summary>
public sealed class GateDesk
{
    private const int LastTutorial = 255;
    private const int NewLevelNote = 23;

    private readonly Realm _realm;

    public GateDesk(Realm realm)
    {
        _realm = realm;
        realm.Commands.OnTell(Protocol.CMD_SIMP_CMD2, Protocol.CSIMP_CMD_UI_TUT_END, EndTutorial);
        realm.Deeds.Done += FollowLevel;
    }

    /// <summary>False when nothing new opens.</summary>
    public static bool OpenByLevel(PlayerState state, RuleBook rules)
    {
        // The level is worked out from the experience each time, so calling this again is harmless
        // and catches up on whatever is missing.
        var level = rules.GetLevel(state.Exp).Level;
        var before = state.Features.Count;
        state.Features.UnionWith(FunctionDataPacket.Instance.DataList
            .Where(row => row.lv <= level && FunctionStateManager.isFunctionActive(row.id))
            .Select(static row => row.id));
        // The client would ask for a tutorial that isn't there.
        state.FeatureTutorials.UnionWith(FunctionDataPacket.Instance.DataList.Where(static row => row.tut == 0).Select(static row => row.id));
        // UnionWith only adds, so a larger count means something new. Tutorials marked as seen
        // above don't count.
        return state.Features.Count > before;
    }

    private void FollowLevel(Player player, Deed deed)
    {
        // This also stops the deed that is reported below from coming round again, since it is of
        // another kind.
        if (deed.Kind != DeedKind.LevelReached)
            return;
        // Of several at once only the last is told.
        if (deed.Id == _realm.Rules.GetLevel(player.State.Exp).Level)
            player.Send(PlayerPushes.Notice(NewLevelNote));
        // A copy, because OpenByLevel changes the set in place; the difference gives the features
        // to announce.
        var before = player.State.Features.ToArray();
        if (!OpenByLevel(player.State, _realm.Rules))
            return;
        player.Send(PlayerPushes.Features(player.State));
        var opened = player.State.Features.Except(before).ToArray();
        Array.ForEach(opened, player.Announce);
        _realm.Deeds.Report(player, DeedKind.FeaturesOpened, count: opened.Length);
    }

    private void EndTutorial(Session from, FlashAsyncResponse body)
    {
        var (kind, bit) = (body.ReadInt32(), body.ReadInt32());
        var state = from.Player!.State;
        var seen = kind switch
        {
            FunctionStateManager.SUB_TYPE_FUNCTION_FUN => state.FeatureTutorials,
            FunctionStateManager.SUB_TYPE_FUNCTION_TUT => state.ScreenTutorials,
            _ => null,
        };
        // Tutorials 0 to 255 are accepted, which bounds how far a client can make the sets grow.
        if (seen is null || bit is < 0 or > LastTutorial)
            return;
        // Add is false for a tutorial already seen, so the deed is reported once, while the
        // features are sent back either way.
        if (seen.Add(bit))
            _realm.Deeds.Report(from.Player, DeedKind.TutorialDone, bit, detail: kind);
        from.Send(PlayerPushes.Features(state));
    }
}
