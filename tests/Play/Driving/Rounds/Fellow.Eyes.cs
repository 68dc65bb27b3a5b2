using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Boot;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Engine;

namespace Runemarch.Tests.Play;

// Where the player is.
public sealed partial class Fellow
{
    public bool IsFighting => !isClosed && Reached is Leg.Turn && !game.In(static () => SceneBattle.isNotMainPlayer);

    /// <summary>In the lobby, and in no room.</summary>
    public bool IsIdle => !isClosed && Reached == Leg.Home && game.In(static () => GameRun.IsLobbyAtRest());

    public Leg Reached => isClosed ? Leg.Home : game.In(static () => SceneController.Instance switch
    {
        { isLoading: true, Destination: "battle" } => Leg.Loading,
        { isLoading: true } => SceneBattle.Instance is null ? Leg.Home : Leg.WayBack,
        { CurScene: SceneBattle battle } => LegIn(battle),
        { CurScene: SceneLobby } => ManagerMatch.Instance.MapState switch
        {
            ManagerMatch.MAP_STATE_NONE => Leg.Home,
            ManagerMatch.MAP_STATE_LOOK => Leg.Search,
            >= ManagerMatch.MAP_STATE_READY => Leg.Found,
            _ => Leg.Room,
        },
        _ => Leg.Home,
    });

    /// <summary>
    /// The result page tells of a victory that has cost points, or of a defeat that has brought some. Only who gives up before hearing that
    /// the others did so first wins with a defeat.
    /// </summary>
    public bool ReadsTwoResults => Reached == Leg.Result && Shows("lbExpAdd") && int.TryParse(game.Text("lbExpAdd"), out var points) && points != 0
        && points > 0 != Shows("objYouWin") && !(points > 0 && game.In(static () => BattleGlobal.Instance.MyPlayer is { HasGivenUp: true }));

    /// <summary>Has given up, or was given up, and found no way out of the battle for a minute and a half.</summary>
    public bool IsHeldInBattle()
    {
        const double longestEnd = 90;
        var isOut = !isClosed && !IsAway && now >= asleepUntil && Reached == Leg.Turn && game.In(static () => ManagerMatch.Instance.isMultiPlayer && !SceneBattle.isNotMainPlayer)
            && OnServer(static (_, player) => player.Battle?.Fighters.FirstOrDefault(one => one.Player == player) is not { HasLost: false });
        if (!isOut)
            inBattleTill = now + longestEnd;
        return now > inBattleTill;
    }

    public void DecideIn(int turn, int winner)
    {
        if (!isClosed)
            Party.DecideIn(game, turn, winner);
    }

    public string Whereabouts()
    {
        var there = OnServer(static (_, player) => $"online: {player.IsOnline}, activity {player.Activity}"
            + (player.Room is { } room ? $", room {room.State} of type {room.FightType} with {string.Join(" and ", room.Seats.Select(static seat => seat.Player.Name))}" : "")
            + (player.Battle is { } battle ? $", battle of type {battle.SetUp.FightType} with {string.Join(", ", battle.Fighters.Select(static one => $"{one.Player.Name}{(one.IsGone ? " (gone)" : "")}"))}" : ""));
        return isClosed ? $"closed; {there}" : game.In(static () =>
        {
            var scene = SceneController.Instance.CurScene;
            var place = scene is SceneBattle battle ? $"battle {battle.CurBattleState}, turn {BattleGlobal.Instance.CurTurnNumber}" : $"{scene?.SceneName} {scene?.SubSceneName} {SubSceneHome.LobbyShowType}";
            return $"{place}, {SceneGlobal.LoginState}, room {ManagerMatch.Instance.MapState} of type {ManagerMatch.Instance.FightType}, loading: {SceneController.Instance.isLoading}, asking: {NetManager.Instance.IsBlocking}";
        }) + $"; server: {there}";
    }

    private static Leg LegIn(SceneBattle battle) =>
        PanelManager.Instance.PanelIsActive("Panel_battle_sub") ? Leg.Result
        : battle.isGamePlaying ? Leg.Turn
        : Host.Current.FindObject("Btn_start") is not null ? Leg.HeroPage
        : Leg.SetUp;
}
