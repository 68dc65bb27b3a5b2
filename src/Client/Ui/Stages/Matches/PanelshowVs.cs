/*
 * Runs the screen between choosing a match and entering the battle. Enabling the panel starts
 * ShowVsReset on the CoroutineWorker; it places the cells in Init, then either polls the match
 * state in MatchBattle or skips the wait in NoMatch, and ends with the switch to battle. Both ways
 * call BringOwnTeam first, for it fills the two cells of the own side and resets numPlayerIn,
 * which coBringTheRest then goes on from. OnPanelDirty runs beside this chain and renews only the
 * waiting time and the back button. Disabling the panel clears the worker.
 */
using System.Collections;
using System.Numerics;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Battle;
using Runemarch.Client.Ui.Kit;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Stages;

/// <summary>The search for a match: the players come in one by one, and when all are there the battle begins.</summary>
public sealed class PanelshowVs : PanelBase
{
    /// <summary>
    /// These four index ShowVsPlayer, and numPlayerIn is compared with them too, so their order is
    /// also the order in which the cells come in.
    /// </summary>
    private const int Own = 0;
    private const int Partner = 1;
    private const int FirstEnemy = 2;
    private const int LastEnemy = 3;
    private const int ArenaBackground = 1;
    private const int OneIsMissing = 413;
    private const int ThreeAreMissing = 424;
    private const int OpponentsAreMissing = 425;
    private const float Gap = 0.2f;
    private const float DuelDelay = 1.1f;

    private static readonly Vector3 TEAM1_1V1_POS_P1 = new(-482, -179, 0);
    private static readonly Vector3 TEAM2_1V1_POS_P1 = new(382, -852, 0);
    private static readonly Vector3 TEAM1_2V2_POS_P1 = new(-482, -89, 0);
    private static readonly Vector3 TEAM1_2V2_POS_P2 = new(-482, -333, 0);
    private static readonly Vector3 TEAM2_2V2_POS_P1 = new(382, -762, 0);
    private static readonly Vector3 TEAM2_2V2_POS_P2 = new(382, -1004, 0);

    public SceneObject btnBack = null!;
    public SceneObject TutMessageObject = null!;
    public UISwitch btnEndMessage = null!;
    public SceneObject findPlayerMessage = null!;
    public SceneObject page_topAnchor = null!;
    public PYXLabel MatchTime = null!;
    public UiPanel AniRolling = null!;

    /// <summary>The player, the partner and the opponents.</summary>
    public ShowVsPlayerHandler[] ShowVsPlayer = [];
    public SoundSource audioHeroSlide = null!;

    /// <summary>
    /// How many cells have come in during a four-player match, and so also the index of the next
    /// one. BringOwnTeam sets it to 1, and coBringTheRest leaves it at 4. In a duel the opponent is
    /// brought in without being counted.
    /// </summary>
    private int numPlayerIn;

    private static ManagerMatch Match => ManagerMatch.Instance;

    private static bool IsDuel => Match.isTwoPlayer || Match.isPVEMode;

    protected override void OnPanelAwake()
    {
        const int cancelText = 6;
        UIEvent(btnBack).runClick = OnClickBack;
        SetButtonText(btnBack, GameData.GetCommonString(cancelText));
        UIEvent(btnEndMessage).onClick = OnClickPushButton;
        page_topAnchor.LocalPosition = PanelFrame.GetTopAnchor();
    }

    protected override void OnPanelStart()
    {
    }

    protected override void OnPanelEnable()
    {
        // One of the two messages is up, never both. The choice is read here, so a tap on the
        // switch tells at the next opening.
        TutMessageObject.Active = ClientPrefs.showTutMessage;
        findPlayerMessage.Active = !ClientPrefs.showTutMessage;
        btnEndMessage.SetToggle(ClientPrefs.showTutMessage);
        PanelManager.Instance.SetPanelActive("Panel_frame", false);
        (PanelFrame.bannerTopActive, PanelFrame.bannerBottomMode) = (false, eFrameBottom.Hide);
        CoverSides(true);
        // Both start hidden: MatchBattle brings the button back, and UpdateMatchInfo the time, so
        // a mode without a search doesn't show them.
        MatchTime.Object.Active = btnBack.Active = false;
        _ = CoroutineWorker + ShowVsReset();
    }

    protected override void OnPanelDirty()
    {
        UpdateMatchInfo();
        if (Match.isMapStateMatch)
            btnBack.Active = false;
    }

    protected override void OnPanelDisable()
    {
        // Stops the search along with entrances still under way; otherwise ShowVsReset could go on
        // to switch to the battle from a closed panel.
        CoroutineWorker.Clear();
        foreach (var cell in ShowVsPlayer)
            cell.Object.Active = false;
        CoverSides(false);
    }

    protected override void OnPanelDestroy()
    {
    }

    /// <summary>
    /// Must be called in pairs, true on enabling and false on disabling, or the lobby's sides stay
    /// hidden and locked. Without a current lobby it does nothing.
    /// </summary>
    private static void CoverSides(bool isCovered)
    {
        if (SceneLobby.Current is not { } lobby)
            return;
        lobby.SceneLobbySideMode = isCovered ? SceneLobby.eSceneLobbySide.Hide : SceneLobby.eSceneLobbySide.Show;
        lobby.SetSideEventLock(isCovered, eSideLock.SHOW_VS);
    }

    /// <summary>How long it may take. Only a game master is told more than "half a minute".</summary>
    private void UpdateMatchInfo()
    {
        const int waitText = 20;
        const int usualSeconds = 30;
        var isSearch = !Match.isFriendMode && (Match.isTwoPlayer || Match.isFourPlayer);
        MatchTime.Object.Active = isSearch && !ManagerReplay.Instance.ReplayMode;
        MatchTime.SetUIStringID(Match.isTwoPlayer ? OneIsMissing : FriendRoom.Partner is null ? ThreeAreMissing : OpponentsAreMissing);
        var online = Match.isTwoPlayer ? VynGlobal.Instance.RankNum : VynGlobal.Instance.Rank2Num;
        // Fewer players online mean a longer estimate: 200 give 18 seconds, 60 give 60. With
        // nobody online the division is avoided and the usual 30 stands.
        var seconds = online > 0 ? 3600 / online : usualSeconds;
        var isMaster = PlayerGlobal.Instance.isGM();
        // Up to 30 seconds the text chosen above stays. At an estimate of 60, an ordinary player
        // reads 30 and a game master 60.
        if (!isSearch || (!isMaster && seconds <= usualSeconds))
            return;
        MatchTime.enableUIString = false;
        MatchTime.Text = GameData.GetUIString(PanelUiDefine.PANEL_LOBBY_CENTER, waitText, (isMaster ? seconds : usualSeconds).ToText());
    }

    private IEnumerator ShowVsReset()
    {
        if (Match.isFriendWeaponMode)
            AddLegendBosses();
        yield return Init();
        // NoMatch is for modes in which nobody has to be waited for. Either routine runs to its
        // end before ShowEnd starts.
        yield return Match.isSinglePlayer || Match.isFriendWeaponMode || ManagerReplay.Instance.ReplayMode ? NoMatch() : MatchBattle();
        yield return ShowEnd();
    }

    private static void AddLegendBosses()
    {
        const int noStageText = 37;
        const int allSecondTeam = 2;
        if (StageManager.Instance.GetItem(GameGlobal.Instance.StageID) is null)
            SceneGlobal.RequestMsgbox_Warning(GameData.GetCommonString(noStageText), -1);
        else
            Match.AddBosses(wholeList: true, allSecondTeam);
    }

    private IEnumerator Init()
    {
        // A duel has three places for the cells, and Zip stops at the shorter list, so a fourth
        // cell keeps its position.
        Vector3[] places = IsDuel ? [TEAM1_1V1_POS_P1, TEAM1_2V2_POS_P2, TEAM2_1V1_POS_P1] : [TEAM1_2V2_POS_P1, TEAM1_2V2_POS_P2, TEAM2_2V2_POS_P1, TEAM2_2V2_POS_P2];
        foreach (var (cell, place) in ShowVsPlayer.Zip(places))
            cell.Object.LocalPosition = place;
        // Who the opponents are is shown on the way into the battle.
        ShowVsPlayer[FirstEnemy].ShowFake(true, true);
        ShowVsPlayer[LastEnemy].ShowFake(true, true);
        (AniRolling.Object.Active, AniRolling.Alpha) = (true, 1);
        audioHeroSlide.Volume = ClientPrefs.VolumeSfx;
        PanelFrame.displaybackGround = ArenaBackground;
        yield return new PyxWaitForSeconds(0.35f);
    }

    private IEnumerator MatchBattle()
    {
        btnBack.Active = !Match.isMapStateMatch;
        BringOwnTeam(delay: 1);
        // The two later countdowns split MatchAITime, in milliseconds, into thirds given in
        // seconds: 30000 would give 10 and 20. The first keeps the screen up for at least a
        // second, even if all are ready at once.
        var (least, third, twoThirds) = (Countdown(1), Countdown(SubSceneShowVs.MatchAITime / 3000), Countdown(SubSceneShowVs.MatchAITime / 1500));
        // Left only when the match is in its battle state, all are ready and the first second is
        // over. The state is tested again inside, since losing it means that the match is off.
        while (!Match.isMapStateBattle || !Match.AllReady() || !least.IsTimeUp())
        {
            if (!Match.isMapStateBattle)
            {
                GoHome();
                // A plain yield break would end only this routine, and ShowVsReset would go on to
                // ShowEnd and the battle.
                yield return PyxCoroutine.Break;
            }
            // While the wait lasts, cells come in by the clock and not by real arrivals: the
            // partner after a third, the first opponent after two thirds. The count goes up with
            // each, so neither comes twice, and coBringTheRest skips them.
            if (Match.isFourPlayer && numPlayerIn == Partner && third.IsTimeUp())
                Bring(numPlayerIn++, 0, fromLeft: true);
            if (Match.isFourPlayer && numPlayerIn == FirstEnemy && twoThirds.IsTimeUp())
                Bring(numPlayerIn++, 0, fromLeft: false);
            yield return null;
        }
        btnBack.Active = false;
        yield return coBringTheRest(duelGaps: 6, lastFromLeft: false);
    }

    private IEnumerator NoMatch()
    {
        BringOwnTeam(DuelDelay);
        yield return coBringTheRest(duelGaps: 1, lastFromLeft: true);
    }

    private static IEnumerator ShowEnd()
    {
        yield return new PyxWaitForSeconds(0.3f);
        GameGlobal.Instance.SwitchBattle();
    }

    /// <summary>The player comes in; the partner's cell is filled, and waits for its turn.</summary>
    private void BringOwnTeam(float delay)
    {
        if (Match.Self is { } self)
            ShowVsPlayer[Own].SetInfo(self, true);
        Bring(Own, delay, fromLeft: true);
        // A placeholder stands in the cell if there is no partner. The cell is only filled here;
        // Bring moves it later, and only in a four-player match.
        ShowVsPlayer[Partner].ShowFake(FriendRoom.Partner is null, true);
        if (FriendRoom.Partner is { } partner)
            ShowVsPlayer[Partner].SetInfo(partner, true);
        numPlayerIn = 1;
    }

    /// <summary>
    /// Brings in the cells that are still out, then waits until they have had time to arrive. In a
    /// duel duelGaps only lengthens that wait: 6 gives 2.2 seconds, 1 gives 1.2.
    /// </summary>
    private IEnumerator coBringTheRest(int duelGaps, bool lastFromLeft)
    {
        var gaps = 0;
        if (IsDuel)
        {
            Bring(FirstEnemy, DuelDelay, fromLeft: true);
            gaps = duelGaps;
        }
        // With only the player in, cells 1, 2 and 3 start after 0, 0.2 and 0.4 seconds, and the
        // wait below is 1.6. If just the last is left, it starts at once, with a wait of 1.2.
        for (; Match.isFourPlayer && numPlayerIn <= LastEnemy; numPlayerIn++)
            Bring(numPlayerIn, gaps++ * Gap, numPlayerIn < LastEnemy || lastFromLeft);
        if (gaps > 0)
            yield return new PyxWaitForSeconds(gaps * Gap + 1);
    }

    /// <summary>
    /// Starts the entrance and returns at once, so whoever needs it finished has to wait by itself.
    /// </summary>
    private void Bring(int cell, float delay, bool fromLeft) =>
        _ = CoroutineWorker + ShowVsPlayer[cell].coPlayAnimation(delay, ShowVsPlayer[cell].Object, fromLeft, true);

    private static PYXTimeCost Countdown(int seconds)
    {
        var countdown = new PYXTimeCost();
        countdown.Start(seconds);
        return countdown;
    }

    private static void GoHome() => LobbyWays.Go(LobbyWays.Home);

    private static IEnumerator OnClickBack(SceneObject btn)
    {
        if (NetManager.Instance.IsBlocking || Match.isMapStateMatch)
            yield break;
        var cancel = new CallBackSimpleCommand1(Protocol.CSIMP_CMD_CANCEL_BATTLE, 0);
        if (!cancel.Send())
            yield break;
        // MatchBattle keeps polling during this wait. Without a response the player stays in the
        // search.
        yield return cancel;
        // The match may have been found while the request was on its way: then it is played.
        if (cancel.response is not null && !Match.isMapStateReady)
            GoHome();
    }

    private void OnClickPushButton(SceneObject btn)
    {
        btnEndMessage.SetToggle(!btnEndMessage.Value);
        ClientPrefs.showTutMessage = btnEndMessage.Value;
    }
}
