using Runemarch.Client.Data;
using Runemarch.Engine;
using Runemarch.Server;
using Runemarch.Server.People;

namespace Runemarch.Tests.Play;

// Who wanders, what they type, and what is no fault.
public sealed partial class Wanderer
{
    /// <summary>By the seed, in turn. Null is a newcomer. After the last come two together.</summary>
    private static readonly Action<Realm, Player>?[] kinds = [null, Rich, Poor, Untaught, InGuild];

    /// <summary>Logged as errors, though all goes as it should.</summary>
    private static readonly string[] refusals =
    [
        // A press while an answer is missing is dropped.
        "Error : IsBlocking",
        "request in process.",
        // The server has refused a battle, or the link was cut before it said yes.
        "進入失敗",
        // The server counts less energy than the client.
        "energy not enough",
        // The day has turned, and with it the legends, while a room stood open for one of yesterday's.
        "Invite Group Not Found Error",
        // The link was cut: a name isn't sent, a result has no numbers, a profile no heroes.
        "not in login state",
        "response NULL!!!",
        "完整資料沒有被載入",
    ];

    private static readonly string[] outOfReach =
    [
        // No button leads there.
        "Panel_hero_status", "Panel_skill", "Panel_journey",
        // These need a server with banners, a device without a cache, or another edition.
        "Panel_news", "Panel_pre_init", "Panel_mail_account", "PANEL_QQvip", "Panel_webview",
    ];

    private static readonly string[] words =
    [
        "Ada", "Tansy", "Mo", "Wanderer", "a", "7", "100001", "-1", "99999999999999999999", " ", "月下獨行的旅人", "[ff0000]Red", "[", "[-][/b]", "{0}{", "%s'\";--", "😀👍",
        "/help", "a\nb", new('W', 300),
    ];

    private static readonly Key[] keys =
        [Key.Escape, Key.Escape, Key.Escape, Key.Return, Key.Tab, Key.Space, Key.Backspace, Key.Delete, Key.Up, Key.Down, Key.Left, Key.Right, Key.F1];

    /// <summary>The guild's form also logs the hint that it shows under a forbidden word.</summary>
    internal static bool IsRefusal(string error) =>
        Array.Exists(refusals, error.Contains) || Enumerable.Range(66, 3).Any(hint => error == GameData.GetUIString(PanelUiDefine.PANEL_CONFIG, hint));

    /// <summary>The company, and accounts that the wanderer makes, begin as everybody does.</summary>
    internal static Action<Realm, Player> FirstOnly(Action<Realm, Player>? prepare) => (realm, player) => Interlocked.Exchange(ref prepare, null)?.Invoke(realm, player);

    /// <summary>Through the first steps, with no more than a newcomer owns, and every bonus and quest still to come.</summary>
    private static void Poor(Realm realm, Player player)
    {
        var state = player.State;
        state.Name = $"Walker_{player.Id}";
        state.Features.UnionWith(Enumerable.Range(1, FunctionStateManager.FUNCTION_TYPE_CHALLENGE));
        state.FeatureTutorials.UnionWith(Enumerable.Range(1, FunctionStateManager.FUNCTION_GUIDE_1V1_RANK));
        state.ScreenTutorials.UnionWith(Enumerable.Range(1, FunctionStateManager.TUTORIAL_TYPE_FRAME_TIP));
        state.Energy = 8;
    }

    private static void Rich(Realm realm, Player player)
    {
        Poor(realm, player);
        var state = player.State;
        FirstSteps.GiveEverything(state, realm.Rules);
        (state.Money, state.FreeGold, state.Crafting, state.UpgradeStones, state.Energy, state.Exp) = (300_000, 30_000, 20_000, 500, 200, 20_000);
        state.OneOnOne.Score = state.TwoOnTwo.Score = 1495;
        // Or they would pop up for minutes.
        state.Quests.Done = Seeds.WithoutQuests().Done;
        Company.GiveFriends(realm, player, friends: 5, askers: 2);
        Company.GiveMails(realm, player, 4);
    }

    private static void InGuild(Realm realm, Player player)
    {
        Rich(realm, player);
        player.State.Chests.Won = [1, 2, 3, 1];
        Guildsman.Seed(realm, player, "Wayfarers", strangers: 6);
    }

    /// <summary>Every screen still has its tutorial to show, and a gift waits to be chosen.</summary>
    private static void Untaught(Realm realm, Player player)
    {
        Rich(realm, player);
        player.State.ScreenTutorials.Clear();
        player.State.Choices.Add(3);
    }
}
