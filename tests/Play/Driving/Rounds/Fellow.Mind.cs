using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.Ui.Lobby;

namespace Runemarch.Tests.Play;

// What a player does next: follows a plan, answers what is asked, plays on, or looks for the way home.
public sealed partial class Fellow
{
    /// <summary>After so many seconds at home the plan has come to nothing, and is begun again.</summary>
    private const double Patience = 20;

    private const string leave = "btnLeave";

    private const string quitKey = "Escape";

    /// <summary>What is answered first, wherever the player is.</summary>
    private static readonly string[] boxes = ["heroInfoPage.btnHeroInfoClose", "_conformPageBtnYes", "_conformPageClose", "_friendPageBtnNo", "Panel_reward blackback", "btnGameStart"];

    private static readonly string[] onwards =
    [
        "_InvitePageBtnYes", "Panel_frame btnInvite", "Panel_lobby_Match btnBattleReady", "Panel_lobby_Legend btnBattleStart", "Btn_start", "btnNext",
    ];

    private static readonly string[] waysHome =
    [
        "_InvitePageBtnNo", "Panel_showvs btnBack", "Panel_lobby_Match btnExit", "Panel_lobby_Match btnCancel", "Panel_lobby_Legend btnExit",
        "Panel_lobby_Legend btnCancel", "btnNext", "btnLeave", "Btn_start", "btnFriendBack", "btnBack", "btnReturn", "btnView", "btnClose", "Panel_guild_Legend btnExit", "Panel_guild btnHome", "btnBattleExit", "btnModelBackGround", "barHome",
    ];

    /// <summary>Presses that bring up a question which is meant.</summary>
    private static readonly string[] meant = [quitKey, "option0", "btnView", "btnClose", "btnJoinFree", "btnBuyStageEnergy", "btnRemove"];

    private string[] plan = [];
    private Fellow? watched;
    private int stage;
    private int attempts;
    private double nextLook;
    private double atHomeSince;
    private string lastPress = "";

    /// <summary>From now on the player only wants to be home.</summary>
    public bool IsGoingHome { get; private set; }

    /// <summary>What the player presses on the next result page; later ones are just left.</summary>
    public string LeavesBy { get; set; } = leave;

    /// <summary>There is something that the player can still do for the plan.</summary>
    public bool HasPlan => stage < plan.Length && watched?.IsFighting != false;

    /// <summary>Presses these one after another, as soon as each can be pressed.</summary>
    public void SetOut(params string[] buttons) => (plan, stage, attempts) = (buttons, 0, 0);

    /// <summary>As soon as that friend fights.</summary>
    public void Watch(Fellow friend)
    {
        watched = friend;
        SetOut("btnFriend", $"svFriends @{friend.Name}");
    }

    /// <summary>The last plan, the wish to be home, and what happened in the last match.</summary>
    public void Forget()
    {
        (IsGoingHome, watched, plan) = (false, null, []);
        (Mishaps, Confidant) = (0, null);
        Written.Clear();
    }

    public void GoHome()
    {
        Note("wants to go home");
        IsGoingHome = true;
    }

    public void Hesitate(double seconds)
    {
        Note($"looks away for {seconds:0} s");
        nextLook = now + seconds;
    }

    /// <summary>The lobby's first page stands, with nothing before it.</summary>
    public bool IsHome() => !isClosed && moves.Count == 0 && game.In(static () => GameRun.IsLobbyAtRest() && !NetManager.Instance.IsBlocking
        && SceneLobby.Current?.SubSceneName == LobbyWays.Home && SubSceneHome.LobbyShowType == SubSceneHome.LobbyType.Home
        && !PanelManager.Instance.PanelIsActive("Panel_Msgbox"))
        && PlaceOf("btnHeroPvp") is not null;

    /// <summary>Looks and acts, if it is time.</summary>
    public void Act()
    {
        if (isClosed || moves.Count > 0 || now < nextLook || now < asleepUntil)
            return;
        // Mostly at once, now and then after a long thought.
        nextLook = now + (chance.Next(12) == 0 ? chance.Next(3, 12) : 0.2 + 1.5 * chance.NextDouble());
        // A lost link is told also over a picture that waits for the others, and for this player.
        _ = Answer() || (!game.In(static () => SceneController.Instance.isLoading) && (IsGoingHome ? Leave() : Follow() || onwards.Any(Try) || Play() || LeaveResult()));
    }

    private bool Try(string button)
    {
        if (!Press(button))
            return false;
        lastPress = button.Split(' ')[^1];
        return true;
    }

    private bool LeaveResult()
    {
        if (!Try(LeavesBy) && !Try(leave))
            return false;
        LeavesBy = leave;
        return true;
    }

    private bool Answer()
    {
        if (boxes.Any(Try))
            return true;
        return Shows("_yesnoPageBtnYes") && Press(meant.Contains(lastPress) ? "_yesnoPageBtnYes" : "_yesnoPageBtnNo");
    }

    private bool Follow()
    {
        if (IsHome())
            RestartPlan();
        else
            atHomeSince = now;
        if (!HasPlan || !Try(plan[stage]))
            return false;
        stage++;
        return true;
    }

    private void RestartPlan()
    {
        const int most = 2;
        if (stage == 0 || now - atHomeSince < Patience || attempts == most)
            return;
        Note("tries again");
        (stage, attempts, atHomeSince) = (0, attempts + 1, now);
    }

    /// <summary>In a battle: mostly just ends the turn.</summary>
    private bool Play()
    {
        if (!game.In(MousePlayer.MayAct) || game.In(static () => SceneBattle.isNotMainPlayer))
            return false;
        if (chance.Next(3) > 0 || game.In(static () => SceneBattle.Instance.CurrentPlayer is null))
            return Try("UIBtnTurn");
        new MousePlayer(game).Act();
        return true;
    }

    private bool Leave()
    {
        if (game.In(static () => SceneBattle.Instance is { isGamePlaying: true } && !SceneBattle.isNotMainPlayer))
            return Try("option0") || Try("btnMenuClose") || (chance.Next(3) == 0 && Try("btnMenu")) || Play();
        return waysHome.Any(Try);
    }
}
