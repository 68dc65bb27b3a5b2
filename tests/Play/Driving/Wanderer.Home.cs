/*
 * Brings a wanderer back to the lobby's home screen and checks there that client and server agree
 * on what the player owns. GoHome repeats Follow or TryWayOut until IsHome holds, a fault is set,
 * or time or tries run out; in that last case it fails with a report from Whereabouts.
 * CompareBooks has Stored read the server's side and Shown the client's, both laid out by Books
 * under the same names, so that they can be compared entry by entry.
 */
using System.Text.RegularExpressions;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Server;
using Runemarch.Server.Goods;
using Runemarch.Server.People;

namespace Runemarch.Tests.Play;

// The way home, by the buttons that a player would try, and what must be true there.
public sealed partial class Wanderer
{
    /// <summary>Seconds: enough for a newcomer's lessons, or a battle that can't be left.</summary>
    private const double LongestWayHome = 900;

    /// <summary>A button that is pressed so often leads nowhere.</summary>
    private const int MostTries = 200;

    private void GoHome()
    {
        // A mishap that still waits for its request is called off, so that it doesn't break the
        // link on the way.
        losesNextAnswer = false;
        Note("go home");
        // Counts of this way home alone, apart from presses, which go on through the whole wander.
        var tries = new Dictionary<string, int>();
        var lastBattle = "";
        for (var end = Now + LongestWayHome; fault is null && !IsHome(); game.Wait(0.5))
        {
            // On the result page one may go on to the next battle, whose buttons are pressed anew.
            var battle = game.In(static () => GameGlobal.Instance.BattleName);
            if (battle != lastBattle)
                tries.Clear();
            lastBattle = battle;
            // The time limit is set once at the start, while the tries begin again with each new
            // battle. The 201st press of one name gives up.
            if (Now > end || tries.Values.Any(static count => count > MostTries))
            {
                isStuck = true;
                Fail($"no way home from {game.In(Whereabouts)}\nin reach: {string.Join(", ", Targets().Select(static target => target.Name).Distinct())}");
            }
            else if (game.Host.QuitRequested)
            {
                // Once the client has asked to quit, a new one must be started before any button
                // can help.
                StartAnew("the player has quit");
            }
            else if (chance.Next(8) == 0 || !Follow())
            {
                // Reached when Follow finds nothing to do, and one time in eight without asking
                // it, so that a Follow which leads in a circle can't hold the loop.
                TryWayOut(tries);
            }
        }
    }

    private void TryWayOut(Dictionary<string, int> tries)
    {
        var isInLobby = game.In(static () => SceneLobby.Current is not null);
        // A way out is tried 19 times in 20 in the lobby, but 3 in 4 elsewhere, where Play gets
        // the rest. The tries serve as weights, so a button that didn't help gives way to others.
        if (chance.Next(isInLobby ? 20 : 4) > 0 && Choose(Targets().Where(static target => WaysOut().IsMatch(target.Name)), tries) is { } way)
        {
            tries[way.Name] = tries.GetValueOrDefault(way.Name) + 1;
            Click(way);
        }
        else if (isInLobby ? chance.Next(3) == 0 : !Play())
        {
            ActAtRandom();
        }
    }

    /// <summary>The camp stands, with nothing before it, and stays so.</summary>
    private bool IsHome()
    {
        // Both buttons must be in reach of a press: a panel lying over either of them makes the
        // count less than 2, even if the lobby itself is at rest.
        bool Stands() => game.In(static () => GameRun.IsLobbyAtRest() && !NetManager.Instance.IsBlocking
            && SceneLobby.Current?.SubSceneName == LobbyWays.Home && SubSceneHome.LobbyShowType == SubSceneHome.LobbyType.Home
            && PanelFrame.Loaded!.CoroutineWorker.isDone)
            && Targets().Count(static target => target.Name is "Panel_lobby btnMenuStage" or "Panel_frame barHero") == 2;
        if (!Stands())
            return false;
        // Something may still open just after the lobby comes to rest, so it is looked at again a
        // second later. Each call that gets this far therefore costs game time.
        game.Wait(1);
        return Stands();
    }

    private void CompareBooks()
    {
        if (fault is not null)
            return;
        // An entry that one side lacks counts as 0: a rune with count 0 here and none there is no
        // difference, but a hero on one side only is 1 against 0.
        var stored = game.OnServer(Stored);
        var shown = game.In(Shown);
        // Energy grows by two clocks that are set to the second.
        var differences = stored.Keys.Union(shown.Keys).Select(name => (name, shown: shown.GetValueOrDefault(name), stored: stored.GetValueOrDefault(name)))
            .Where(static entry => Math.Abs(entry.shown - entry.stored) > (entry.name == "energy" ? 1 : 0)).ToList();
        // Company may have signed in to this account a moment ago.
        if (differences.Count > 0 && IsHome())
            Fail($"the books differ: {string.Join(", ", differences.Select(static entry => $"{entry.name} {entry.shown}, stored {entry.stored}"))}");
    }

    private static Dictionary<string, long> Stored(Realm realm, Player player)
    {
        var state = player.State;
        // The balances go by position and must keep the order of the names in Books, as in Shown.
        // Energy is worked out for the server's present second, and heroes that are listed but not
        // owned are left out.
        return Books(
            [state.Money, state.Gold, state.Crafting, state.UpgradeStones, state.Exp, EnergyRules.At(state, realm.Agenda.Seconds)],
            state.Weapons.Select(static entry => (entry.Key, entry.Value)),
            state.Runes.Select(static entry => (entry.Key, entry.Value)),
            state.Heroes.Keys.Where(state.OwnsHero));
    }

    private static Dictionary<string, long> Shown()
    {
        var player = PlayerGlobal.Instance;
        // The same order as in Stored. Experience loses its fraction in the cast, and heroes that
        // aren't bought are left out, as only owned ones are stored.
        return Books(
            [player.Money, ManagerPayStore.Instance.nTotalPoint, player.Crafting, player.UpgradeStone, (long)player.exp, player.Energy],
            ManagerWeapon.Instance.GetItems().Select(static weapon => (weapon.ID, weapon.Count)),
            ManagerRune.Instance.GetItems().Select(static rune => (rune.ID, rune.Count)),
            ManagerHero.Instance.GetItems().Where(static hero => hero.isBought).Select(static hero => hero.ID));
    }

    private static Dictionary<string, long> Books(long[] balances, IEnumerable<(int Id, int Count)> weapons, IEnumerable<(int Id, int Count)> runes, IEnumerable<int> heroes)
    {
        string[] names = ["money", "gold", "crafting", "stones", "experience", "energy"];
        // Zip stops at the shorter list, so a new balance without a name would drop out unnoticed.
        // The prefixes keep weapon 5 apart from rune 5; the same id twice in one list makes
        // ToDictionary throw.
        return names.Zip(balances)
            .Concat(weapons.Select(static weapon => ($"weapon {weapon.Id}", (long)weapon.Count)))
            .Concat(runes.Select(static rune => ($"rune {rune.Id}", (long)rune.Count)))
            .Concat(heroes.Select(static hero => ($"hero {hero}", 1L)))
            .ToDictionary();
    }

    /// <summary>
    /// Reads the client's state directly, so it is to be called through game.In, as GoHome does. A
    /// panel whose coroutines still run is marked busy.
    /// </summary>
    private string Whereabouts()
    {
        var scene = SceneController.Instance.CurScene;
        var panels = screens.Where(PanelManager.Instance.PanelIsActive).Select(static name => PanelManager.Instance.GetPanel(name)!.CoroutineWorker.isDone ? name : $"{name} (busy)");
        return $"{scene?.SceneName} {scene?.SubSceneName} {(scene is SceneBattle battle ? $"{battle.CurBattleState}, moving: {!battle.chessFactory.processor.isIdle}, sending: {!battle.isReadyForControl}" : SubSceneHome.LobbyShowType)}, {SceneGlobal.LoginState},"
            + $" room {ManagerMatch.Instance.MapState} of type {ManagerMatch.Instance.FightType}, loading: {SceneController.Instance.isLoading}, asking: {NetManager.Instance.IsBlocking}, with {string.Join(", ", panels)}";
    }

    /// <summary>
    /// Matched against Reach's names, with case. The first group needs a space before it and the
    /// end after it, so it covers the thing's whole name: "Panel_friend btnClose" fits,
    /// "Panel_lobby btnMenuStage" doesn't. On the choice and item pack panels anything counts as a
    /// way out.
    /// </summary>
    [GeneratedRegex(@" (barHome|blackback|btnTake|btnDailyBonus|btnGameStart|Btn_start|btnNext|option0|SkipBtn|_reNamePageBtn\w+|\w*(Close|Leave|Exit|Cancel|BtnYes|BtnNo)\w*|\w*(btn|Btn|Go)Back\w*)$|Panel_battle_main btnMenu$|^Panel_(choice|item_pack) ")]
    private static partial Regex WaysOut();
}
