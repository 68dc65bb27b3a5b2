using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Lobby;

namespace Runemarch.Tests.Play;

// The lobby as a starting point: its screens by name, and its ways into a battle without the clicks that lead there.
public sealed partial class GameRun
{
    private const int Duel = 2;

    /// <summary>Beginners, as the computer plays them.</summary>
    private static readonly int[] skins = [24, 54, 64, 14];

    /// <summary>Until the lobby stands and takes clicks: the bar has slid in, the menu and the heroes are at rest.</summary>
    public void WaitForLobby()
    {
        if (!WaitUntil(IsLobbyAtRest, 60))
            throw new InvalidOperationException($"The lobby doesn't come to rest.\n{Read()}");
    }

    /// <summary>The lobby is taken away as by a match that begins, and made anew as after it.</summary>
    public void LeaveAndReturn()
    {
        In(static () => SceneController.Instance.SwitchScene("lobby", null, showLoading: false));
        Step(3);
        WaitForLobby();
    }

    /// <summary>Switches to a sub-scene, with a way back, and lets it come in.</summary>
    public void Open(string subScene, object? value = null)
    {
        In(() => LobbyWays.Open(subScene, value));
        WaitUntil(static () => SceneLobby.Current?.Progress == 1);
        Wait(1);
    }

    public void TurnTo(SubSceneHome.LobbyType page)
    {
        In(() => LobbyWays.GoToPage(page));
        Wait(1);
    }

    /// <summary>Asks for a stage as its page would, and returns at once.</summary>
    public void EnterStage(int stage, int fightType, int hero) =>
        In(() => SceneLobby.Current!.CoroutineWorker.AddParalleledTask(SubSceneHome.coRequestBattle(stage, fightType, [hero, 0], [ManagerHero.Instance.GetItem(hero)?.UseSkinIndex ?? 0, 0])));

    /// <summary>Asks for a match as its page would, and returns at once.</summary>
    public void EnterMatch(int fightType, int hero) =>
        In(() => SceneLobby.Current!.CoroutineWorker.AddParalleledTask(SubSceneHome.coRequestPVPMatch(hero, 0, fightType)));

    /// <summary>An easy battle against the computer; heroes and foes count from 0, in the order of their lists. The ground is drawn by lot.</summary>
    public void EnterSkirmish(int hero = 0, int foe = 0)
    {
        In(() =>
        {
            GameData.Instance.GetStageData(Duel)!.time = 0;
            StageManager.Instance.GetItem(Duel)!.ShowBoss = [skins[foe], 0, 0];
        });
        EnterStage(Duel, ManagerMatch.FIGHT_1V1_AI, In(() => HeroDataPacket.Instance.DataList.OrderBy(static row => row.Sort).ElementAt(hero).id));
    }

    public static bool IsLobbyAtRest() =>
        SceneGlobal.LoginState == eLoginState.Map_Ok && !SceneController.Instance.isLoading
        && PanelFrame.Loaded is { IsActive: true, isPanelInReady: true }
        && PanelManager.Instance.GetPanel(PanelLobby.PanelName) is { IsActive: false } or { CoroutineWorker.isDone: true }
        && !SubSceneHome.LobbyHeroScroller.IsSwipeing();
}
