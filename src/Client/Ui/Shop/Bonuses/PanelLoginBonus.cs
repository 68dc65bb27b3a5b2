/*
 * Runs the bonus game between the player, the server and the card animations. A tap sends a
 * request; its reply updates Game, and Animate stores the outcome in coming, sets WaitForAnim and
 * starts a sequence. Arrive ends that sequence: it hands over the prize, sets the next state and
 * marks the panel dirty, and OnPanelDirty then redraws buttons and texts from Game.State. The
 * state proper lives in Game, while _BonusState is only the state last drawn. Closing the panel
 * also goes through Arrive, so an interrupted animation still reaches its outcome.
 */
using System.Collections;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Engine;
using static Runemarch.Client.State.ManagerLoginBonusCard;

namespace Runemarch.Client.Ui.Shop;

/// <summary>The guild's card table: one of six cards is free, and for gold the rest are shuffled and offered again.</summary>
public sealed partial class PanelLoginBonus : PanelBase
{
    private const string Unfinished = "尚未完成";
    /// <summary>
    /// Numbers of texts, looked up by GetUIString under the type that OnPanelAwake sets.
    /// </summary>
    private const int YouWon = 3;
    private const int AgainFor = 4;
    private const int NextGameIn = 6;
    private const int PickOne = 10;
    private const int Tip = 11;
    private const int GamesToday = 12;

    /// <summary>
    /// The index in this array is the slot number that is sent to the server and asked of Game, so
    /// the order matters.
    /// </summary>
    public RewardItemHandler[] rewardItems = [];
    public SceneObject btnBack = null!;
    public SceneObject BtnRetry = null!;
    public Label txtDayTimes = null!;
    public Label txtClick = null!;
    public Label txtTip = null!;
    public Label txtRewardInfo0 = null!;
    public Label txtRewardInfo1 = null!;
    public Label txtRetryDiamond = null!;
    public Grid grid_btn = null!;

    /// <summary>
    /// Copy of Game.State from the last redraw. The difference between the two is what
    /// HasMissedAMove looks at.
    /// </summary>
    private eBonusState _BonusState = eBonusState.WaitForPick;

    /// <summary>The state that the running animation leads to, and the prize that is shown then.</summary>
    private (eBonusState State, SingleReward? Prize)? coming;

    private static ManagerLoginBonusCard Game => ManagerLoginBonusCard.Instance;

    /// <summary>The reply to a move was lost with its connection, and the server's table has come instead.</summary>
    private bool HasMissedAMove => (_BonusState, Game.State)
        is (eBonusState.WaitForPick or eBonusState.WaitForStart, eBonusState.WaitForGet) or (eBonusState.WaitForGet, eBonusState.WaitForPick);

    public override void onPanelTutorial(int[] parm)
    {
        // A tutorial step that starts with 1 picks the first card for the player, but only when no
        // waiting time is left.
        if (parm is [1, ..] && Game.GetResetTime() == 0)
            _ = CoroutineWorker + coCardPick(0);
    }

    public override void onPanelWaitTutorial(int[] parm)
    {
        // Step 3 is done once the reward panel is closed and the table shows WaitForGet; step 2 as
        // soon as the game has left WaitForStart.
        if ((parm is [3, ..] && !PanelManager.Instance.PanelIsActive(PanelReward.PanelName) && _BonusState == eBonusState.WaitForGet)
            || (parm is [2, ..] && Game.State != eBonusState.WaitForStart))
            CompleteTutorialStep();
    }

    protected override void OnPanelAwake()
    {
        SetUIStringType(PanelUiDefine.PANEL_LOGIN_BONUS);
        // Must happen before Enter, which moves the cards away from these positions.
        places = [.. rewardItems.Select(static card => card.Object.LocalPosition)];
        // Shuffled backs swing over the cards that lie open.
        foreach (var card in rewardItems)
            card.m_cardBigBackSprite!.Depth = card.Get<Widget>()!.Depth;
    }

    protected override void OnPanelStart()
    {
        UIEvent(btnBack).onClick = _ => OnBack();
        UIEvent(BtnRetry).runClick = _ => coCardRetry();
        // Each pass has its own slot variable, so each handler keeps the number of its own card.
        foreach (var (slot, card) in rewardItems.Index())
            UIEvent(card).runClick = _ => coCardPick(slot);
    }

    protected override void OnSetActive(bool active, object? value)
    {
        if (active)
            Game.notice = false;
    }

    protected override void OnPanelEnable()
    {
        SceneGlobal.Instance.SetMissionNoteLock(true, eMissionNoteLock.LOGIN_BONUS);
        PanelFrame.bannerTopActive = true;
        PanelFrame.bannerBottomMode = eFrameBottom.Show;
        // Set before the first redraw, so that a change made while the panel was closed does not
        // count as a missed move; ShowPickedCard below already draws the current cards.
        _BonusState = Game.State;
        ShowPickedCard();
        txtRewardInfo0.Object.Active = txtRewardInfo1.Object.Active = false;
        _ = CoroutineWorker + coPanelUpdate();
        Enter();
    }

    protected override void OnPanelDisable()
    {
        SceneGlobal.Instance.SetMissionNoteLock(false, eMissionNoteLock.LOGIN_BONUS);
        // The worker is cleared first, so that no delayed step of the sequence runs later; Arrive
        // then does at once what the sequence would have ended with. Without it Game would stay in
        // WaitForAnim.
        CoroutineWorker.Clear();
        Arrive();
    }

    protected override void OnPanelDestroy()
    {
    }

    protected override void OnPanelDirty()
    {
        if (!ManagerGuild.Instance.HasGuild())
            OnBack();
        txtDayTimes.Text = GetUIString(GamesToday, Game.GetResetCount().ToText());
        txtTip.Text = GetUIString(Tip);
        // Has to stand before the assignment below, since it compares the state last drawn with
        // the new one.
        if (HasMissedAMove)
            ShowPickedCard();
        _BonusState = Game.State;
        switch (_BonusState)
        {
            case eBonusState.WaitForPick or eBonusState.WaitForStart:
                ShowReady();
                break;
            case eBonusState.WaitForGet:
                ShowRetry();
                break;
            case eBonusState.WaitForAnim:
                BtnRetry.Active = txtRewardInfo1.Object.Active = txtClick.Object.Active = txtTip.Object.Active = false;
                EnableCards(false);
                break;
            // The panel can become dirty again while the cards fold, and Game.State remains Reset
            // until Arrive. The check on coming keeps a second fold from starting.
            case eBonusState.Reset when coming is null:
                coming = (eBonusState.WaitForStart, null);
                FoldAllCardsAnimation();
                break;
        }
        grid_btn.Reposition();
    }

    private static void OnBack()
    {
        // Falls back to the home screen when there is no earlier screen to return to.
        if (!LobbyWays.Back())
            LobbyWays.Go(LobbyWays.Home);
    }

    private void ShowReady()
    {
        // Undoes the lock that Animate put on the panel's input.
        SetColliderEnable(true);
        BtnRetry.Active = txtRewardInfo0.Object.Active = txtRewardInfo1.Object.Active = false;
        txtClick.Object.Active = txtTip.Object.Active = true;
        EnableCards(true);
        foreach (var card in rewardItems)
            card.SetCardEnabledState(true);
        ShowCountdown();
    }

    private void ShowRetry()
    {
        SetColliderEnable(true);
        var picks = Game.GetPickCount();
        // Another round is offered only while picks are left for the day.
        BtnRetry.Active = txtRewardInfo1.Object.Active = picks < MAX_DAILY_BONUS_CARD_NUM;
        if (BtnRetry.Active)
        {
            // The price list starts at 0 while at least one pick has been made here: after the
            // first pick entry 0 is asked for, after the second entry 1.
            var price = GameData.GetUseNumValue(UseNumGameData.USE_NUM_TYPE_LOGIN_BONUS_GOLD, picks - 1);
            txtRewardInfo1.Text = "[FFFF00]" + GetUIString(AgainFor, $"[FF3DFE]{price}[-][FFFF00]");
            txtRetryDiamond.Text = $"[FF3DFE]{price}";
        }
        (txtClick.Object.Active, txtTip.Object.Active) = (true, false);
        // Only the cards stop reacting; the retry and back buttons stay usable.
        EnableCards(false);
    }

    private void EnableCards(bool isEnabled)
    {
        foreach (var card in rewardItems)
            card.Get<Collider>()!.Enabled = isEnabled;
    }

    private IEnumerator coPanelUpdate()
    {
        // Has no end of its own: it runs until OnPanelDisable clears the worker.
        while (true)
        {
            ShowCountdown();
            yield return new PyxWaitForSeconds(0.1f);
        }
    }

    // A try that was paid for is taken now, however long the next game is away.
    private void ShowCountdown() => txtClick.Text = Game.GetResetTime() is > 0 and var seconds && _BonusState != eBonusState.WaitForPick
        ? GetUIString(NextGameIn, PYXTimeCost.GetTimeString(seconds, 0))
        : GetUIString(PickOne);

    private void ShowPickedCard()
    {
        foreach (var (slot, card) in rewardItems.Index())
        {
            // An untaken card (State below 0) lies face down, except in WaitForGet, where the
            // player also sees what he did not win. The selection mark further down tells the
            // taken ones apart.
            if (Game.GetCard(slot) is not { } shown || (shown.State < 0 && Game.State != eBonusState.WaitForGet))
            {
                card.ShowCardBack(CardBackSprite.Weapon);
                continue;
            }
            card.SetInfo(shown.RewardType, shown.RewardID, shown.RewardNum, LayoutSize.Big, active: true);
            card.SetSelection(shown.State >= 0);
        }
    }

    private IEnumerator coCardPick(int slot)
    {
        // A card already taken cannot be picked again in the same game. In WaitForStart the check
        // does not apply, so a card still marked as taken can open the new game.
        if (Game.GetCard(slot) is { State: >= 0 } && Game.State == eBonusState.WaitForPick)
            yield break;
        // Kept for coCardRetry, which sends the same slot again.
        Game.NowClick = slot;
        var pick = new BonusRequest(Protocol.CMD_LOGIN_BONUS, LOGINBONUS_ACK.PICK, slot);
        yield return pick.coSend(Unfinished, reply => TakePick(reply, slot));
        // A positive Ack is a refusal by the server, and its number chooses the message.
        if (pick.Ack is > 0 and var refusal)
            yield return MsgboxCase.Instance.coShowMsgBoxAck(refusal);
    }

    private void TakePick(FlashAsyncResponse reply, int slot)
    {
        // The reads follow the layout of the reply and must keep their order: three single bytes,
        // four signed 32-bit numbers, then the unsigned reset time, 23 bytes together.
        Game.SetPickIndex(reply.ReadUInt8());
        Game.SetPickCount(reply.ReadUInt8());
        Game.SetResetCount(reply.ReadUInt8());
        // Arguments are evaluated from left to right, so the fourth number read goes into the last
        // parameter, after the two constants.
        var prize = new SingleReward(reply.ReadInt32(), reply.ReadInt32(), reply.ReadInt32(), GameDef.REWARD_TYPE_CRAFTING, 0, reply.ReadInt32());
        Game.SetResetTime(reply.ReadUInt32());
        Game.PlayerPickCard(slot);
        // Comes after all changes to Game, because the sequence reads the pick count and the cards
        // from there.
        Animate(eBonusState.WaitForGet, prize, () => FlipPickedCard(slot, prize));
    }

    private IEnumerator coCardRetry()
    {
        var retry = new BonusRequest(Protocol.CMD_LOGIN_BONUS, LOGINBONUS_ACK.RETRY, Game.NowClick);
        // A retry brings no prize; it only leads back to WaitForPick once the shuffle is over.
        yield return retry.coSend(Unfinished, _ => Animate(eBonusState.WaitForPick, null, FoldResettableCardsAnimation));
        if (retry.Ack is > 0 and var refusal)
            yield return MsgboxCase.Instance.coShowMsgBoxAck(refusal);
    }

    /// <param name="begin">Starts what ends in <see cref="Arrive"/>.</param>
    private void Animate(eBonusState to, SingleReward? prize, Action begin)
    {
        // Set before anything else, as Arrive does nothing without it.
        coming = (to, prize);
        // The reply may come after the player has left. The outcome is then applied without an
        // animation.
        if (IsDestroyed || !IsActive)
        {
            Arrive();
            return;
        }
        SetColliderEnable(false);
        // While this state lasts, a redraw hides the retry button and the texts and switches the
        // cards off. Arrive replaces it with the state in coming.
        Game.SetState(eBonusState.WaitForAnim);
        txtRewardInfo0.Object.Active = false;
        MarkUIDirty();
        begin();
    }

    /// <summary>Ends an animation, also one that nobody watches any more: its prize then waits to be shown.</summary>
    private void Arrive()
    {
        // The pattern fails on null, so a call with no animation under way, as on an ordinary
        // closing of the panel, changes nothing.
        if (coming is not var (state, prize))
            return;
        // Cleared before the prize is handed over, so that another call to Arrive cannot give it
        // twice.
        coming = null;
        if (prize is not null && !IsDestroyed && IsActive)
            Game.GetReward(prize);
        else if (prize is not null)
            ManagerReward.Instance.KeepPrize(prize);
        Game.SetState(state);
        MarkUIDirty();
    }

    private void DisplayRewardTip(SingleReward prize)
    {
        // Weapons and runes are named by their ID, with a blank when the item is not found; other
        // rewards are named by type alone.
        var name = prize.RewardType switch
        {
            GameDef.REWARD_TYPE_WEAPON => ManagerWeapon.Instance.GetItem(prize.RewardID)?.Name ?? " ",
            GameDef.REWARD_TYPE_RUNE => ManagerRune.Instance.GetItem(prize.RewardID)?.Name ?? " ",
            _ => GameData.GetRewardName(prize.RewardType, 0),
        };
        txtRewardInfo0.Text = "[00FF18]" + GetUIString(YouWon, name.Replace('\n', ' '), $"[FFFF00]{prize.RewardCount}");
        txtRewardInfo0.Object.Active = true;
    }
}
