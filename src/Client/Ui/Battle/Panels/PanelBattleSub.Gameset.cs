/*
 * Builds the closing page of the panel and handles the ways out of it. ShowGameset runs as a
 * coroutine once the mode has become Gameset: it sets up the buttons, moves the reason line, has
 * ShowPlayers fill and place the rows, and may end with an offer of friendship. OnNextBattle
 * either enters the current stage again through GoNextStage or leaves the next fight to the lobby.
 * It shares isEntering with Leave, so neither acts while an entry request is under way.
 */
using System.Collections;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Battle;

// The last page: what everybody did, and where to go from here.
public sealed partial class PanelBattleSub
{
    private const int OwnRow = 0;
    private const int PartnerRow = 1;
    private const int FirstEnemyRow = 2;
    private const float RowHeight = 214;
    private const float RowsMiddle = -20;

    /// <summary>The player, the partner and the opponents.</summary>
    public BattlePlayerHandler[] BattlePlayer = [];
    public SceneObject btnLeave = null!;
    public SceneObject btnNextBattle = null!;
    public SceneObject btnReplay = null!;
    public Grid gridBtn = null!;

    /// <summary>The next battle was asked for: asked twice it would be paid twice, and who left now would have paid for nothing.</summary>
    private bool isEntering;

    public void GoNextStage(int stageID)
    {
        // Raised before the request is queued, so that a second click is turned away even if the
        // coroutine has not begun.
        isEntering = true;
        _ = CoroutineWorker / coGoNextStage(stageID);
    }

    private IEnumerator coGoNextStage(int stageID)
    {
        yield return StageManager.Instance.coRequestEnterStage(
            stageID, [ClientPrefs.LastUseHeroID], [ClientPrefs.LastUseHeroSkinIndex], Match.FightType, true);
        // When the request ends without a scene load the flag falls and the buttons answer again.
        // During a load it stays up.
        isEntering = SceneController.Instance.isLoading;
    }

    private void OnNextBattle()
    {
        if (isEntering)
            return;
        switch (Match.FightType)
        {
            case ManagerMatch.FIGHT_HERO_ADVENTURE or ManagerMatch.FIGHT_DAILY:
                // Returns without Leave, which would refuse anyway now that isEntering is set.
                GoNextStage(BattleGlobal.Instance.CurStageID);
                return;
            case ManagerMatch.FIGHT_RANK_1V1 or ManagerMatch.FIGHT_FREE_1V1:
                // The lobby needs these before the scene changes. Only the first hero and skin are
                // passed on, and 0 where Match.Self is null.
                LobbyState.Instance.AutoNextFight = Match.FightType;
                LobbyState.Instance.AutoNextHero = Match.Self?.HeroID[0] ?? 0;
                LobbyState.Instance.AutoNextSkin = Match.Self?.SkinIndex[0] ?? 0;
                break;
        }
        Leave(GameGlobal.Instance.SwitchLobby);
    }

    /// <summary>
    /// A stage that GetItem doesn't find fails the last pattern as null, so the 1v1 fights need a
    /// known current stage too.
    /// </summary>
    private static bool CanPlayAgain() =>
        !FunctionStateManager.Instance.CheckFunctionTutorialPlay()
        && Match.FightType is ManagerMatch.FIGHT_HERO_ADVENTURE or ManagerMatch.FIGHT_DAILY or ManagerMatch.FIGHT_RANK_1V1 or ManagerMatch.FIGHT_FREE_1V1
        && StageManager.Instance.GetItem(BattleGlobal.Instance.CurStageID) is { IsPVPTutorialStage: false };

    private IEnumerator ShowGameset()
    {
        if (BattleGlobal.Instance.CurStageData is { CanSkipGameset: true })
        {
            // Such a stage goes to the lobby before any of the page is built.
            Leave(GameGlobal.Instance.SwitchLobby);
            yield break;
        }
        btnReplay.Active = ManagerReplay.Instance.ReplayData is { Length: > 0 } && !NetBattleQueue.Instance.isLevelReset;
        btnNextBattle.Active = CanPlayAgain();
        gridBtn.Reposition();
        // The way on ends here. At the next opening ResetAnimPosition shows the button again and
        // PanelInAnimation gives back its collider.
        btnNext.Get<Collider>()!.Enabled = false;
        btnNext.Active = false;
        rewardObj.Active = lbExpOnly.Object.Active = advStarGroup.Object.Active = false;
        foreach (var page in Pages)
            page.Active = page == GamesetPage;
        var result = _battleSubPram?.winType ?? Draw;
        PlaceReason(OverTheRows);
        ShowReason(result);
        ShowPlayers(isWon: result != Lose, isLost: result != Win);
        StampAnim(result != Lose ? objYouWin : objYouLose, 5, 0.3f);
        if (ManagerFriend.Instance.InvitePlayer is { } lender)
            yield return coOfferFriend(lender);
    }

    /// <summary>The stranger whose weapon was borrowed.</summary>
    private static IEnumerator coOfferFriend(SinglePlayer lender)
    {
        const int lentYou = 230;
        var box = SceneGlobal.RequestMsgbox_Friend(GameData.GetUIString(PanelUiDefine.PANEL_FRIEND, lentYou));
        yield return box;
        if (box.ack == MsgboxAck.Yes)
            yield return ManagerFriend.Instance.coInvite(lender.dwPlayerID);
        // Cleared after either answer, so that the same offer isn't made again after a later
        // battle.
        ManagerFriend.Instance.InvitePlayer = null;
    }

    /// <summary>A draw has winners on both sides.</summary>
    private void ShowPlayers(bool isWon, bool isLost)
    {
        var battle = BattleGlobal.Instance;
        var isDuel = Match.isTwoPlayer || Match.isPVEMode;
        if (!isDuel && !Match.isFourPlayer)
            return;
        foreach (var row in BattlePlayer)
            row.Object.Active = false;
        // Opponents take rows 2, 3 and on in list order, while the player and the partner have
        // fixed rows. In a duel rows 0 and 2 are filled and row 1 stays hidden.
        var enemies = FirstEnemyRow;
        var filled = new List<int>();
        foreach (var player in battle.PlayerList)
        {
            var row = player.playerID == battle.MyPlayerID ? OwnRow
                : player.teamID == battle.MyPlayerTeamID ? PartnerRow
                : enemies++;
            // An opponent without a row is left out, and the others keep theirs.
            if (row >= BattlePlayer.Length)
                continue;
            BattlePlayer[row].SetInfo(player);
            BattlePlayer[row].btnFunction.Active = false;
            filled.Add(row);
        }
        // The list of players may come in another order than the rows, and the places below go by
        // position in this list.
        filled.Sort();
        for (var i = 0; i < filled.Count; i++)
        {
            var row = filled[i];
            var cell = BattlePlayer[row];
            // Centres the filled rows around RowsMiddle without a gap for hidden ones. Two rows
            // stand at -20 + 107 = 87 and -20 - 107 = -127; four start at -20 + 321 = 301.
            cell.Object.LocalPosition = cell.Object.LocalPosition with { Y = RowsMiddle + RowHeight * ((filled.Count - 1) / 2f - i) };
            var isEnemy = row >= FirstEnemyRow;
            // With four players the rows follow each other by 0.05 seconds, from 0.1 to 0.25. In a
            // duel the player comes at 0.1 and the opponent in row 2 at 0.4.
            var delay = !isDuel ? 0.1f + 0.05f * row : isEnemy ? 0.1f + 0.15f * row : 0.1f;
            CoroutineWorker.AddParalleledTask(cell.coPlayAnimation(isEnemy ? isLost : isWon, delay, cell.Object));
        }
    }
}
