/*
 * Shows the items of one drop as cards, lets the player pick one and sends the pick to the server.
 * The gift's id comes from LobbyState.ChoiceID when the panel is enabled; Deal lays the cards face
 * down and TurnUp flips them one after another. A first click on a card selects it and puts the
 * button below it, a second one opens its details. The button runs OnChoice, and after the reply,
 * or the lack of one, Close clears the id and hides the panel.
 */
using System.Collections;
using System.Numerics;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Fx;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Kit;

/// <summary>Deals the cards of a gift of which the player keeps one. Left open, the gift is offered again.</summary>
public sealed class PanelChoice : PanelBase
{
    public const string PanelName = "Panel_choice";

    private const int None = -1;
    private const float DealDelay = 0.1f;
    private const float TurnSeconds = 0.3f;

    private static readonly Vector3 belowCard = new(0, -270, 0);

    public Label lbText = null!;
    /// <summary>
    /// Shares its index with rewardItems and ownedMarks: entry i of each belongs to card i, so
    /// neither may be shorter than rewardItems.
    /// </summary>
    public TweenComponent[] tweeners = [];
    public RewardItemHandler[] rewardItems = [];
    public Grid gridItems = null!;

    /// <summary>On the cards: a hero that is chosen twice becomes material.</summary>
    public SceneObject[] ownedMarks = [];

    /// <summary>The cards and the button, whose lines stand around the middle.</summary>
    public SceneObject table = null!;

    public SceneObject btnChoice = null!;

    /// <summary>The card that the player has picked, -1 for none.</summary>
    public int CheckChoice { get; private set; } = None;

    /// <returns>-1 for what isn't counted.</returns>
    public static int GetOwnItemCount(int type, int id) => type switch
    {
        GameDef.REWARD_TYPE_HERO => ManagerHero.Instance.GetItem(id) is { isBought: true } ? 1 : 0,
        GameDef.REWARD_TYPE_WEAPON => ManagerWeapon.Instance.GetItem(id)?.Count ?? 0,
        GameDef.REWARD_TYPE_RUNE => ManagerRune.Instance.GetItem(id)?.Count ?? 0,
        _ => -1,
    };

    protected override void OnPanelAwake()
    {
        UIEvent(btnChoice).runClick = OnChoice;
        for (var i = 0; i < rewardItems.Length; i++)
        {
            // The card's index travels with the listener, and OnClickCard reads it back to know
            // which card was hit.
            var listener = UIEvent(rewardItems[i]);
            (listener.parameter, listener.onClick) = (i, OnClickCard);
        }
    }

    protected override void OnPanelStart()
    {
    }

    protected override void OnPanelEnable()
    {
        SceneGlobal.Instance.SetMissionNoteLock(true, eMissionNoteLock.CHOICE);
        // The panel can be enabled again for another gift, so the last pick and its button must
        // not carry over.
        CheckChoice = None;
        btnChoice.Active = false;
        // An id of 0 means that no gift is waiting and closes the panel quietly; an id without
        // drop data is logged first.
        var gift = LobbyState.Instance.ChoiceID;
        if (gift != 0 && GameData.Instance.GetDropData(gift) is { } drop)
        {
            Deal(drop);
            return;
        }
        if (gift != 0)
            Log.Error($"No gift {gift} to choose from");
        Close();
    }

    protected override void OnPanelDisable()
    {
        // Deal leaves the delayed TurnUp with this worker, so a panel that closes early has to
        // clear it. The note lock taken in OnPanelEnable is given back here too.
        CoroutineWorker.Clear();
        SceneGlobal.Instance.SetMissionNoteLock(false, eMissionNoteLock.CHOICE);
    }

    protected override void OnPanelDirty()
    {
    }

    protected override void OnPanelDestroy()
    {
    }

    protected override void OnSetActive(bool active, object? value)
    {
    }

    private void Deal(DropGameData drop)
    {
        // Items beyond the number of cards aren't dealt, and cards beyond the number of items are
        // switched off.
        var count = Math.Min(drop.GetItemCount(), rewardItems.Length);
        lbText.Text = drop.name;
        for (var i = 0; i < rewardItems.Length; i++)
        {
            rewardItems[i].Object.Active = i < count;
            ownedMarks[i].Active = false;
            if (i >= count)
                continue;
            tweeners[i].ResetToBeginning();
            LayDown(rewardItems[i], drop.itemtype[i], drop.itemid[i], drop.itemcount[i]);
        }
        gridItems.Reposition();
        // Moves the table up by half a cell for each line after the first. With 3 cards to a line,
        // 5 cards give 4 / 3 = 1 further line in whole numbers, hence half a cell height, while 3
        // cards give 0.
        table.LocalPosition = new Vector3(0, (count - 1) / gridItems.maxPerLine * gridItems.cellHeight / 2, 0);
        _ = CoroutineWorker / TweenForCoroutine.WaitAndDo(DealDelay, () => TurnUp(count));
    }

    private static void LayDown(RewardItemHandler card, int type, int id, int count)
    {
        var own = GetOwnItemCount(type, id);
        // The card gets the owned number where there is one, otherwise the gift's: with 5 of a
        // rune owned it gets 5, with none, or for a type that isn't counted (-1), the count from
        // the drop.
        card.SetInfo(type, id, own < 1 ? count : own, LayoutSize.Big, false);
        if (own > 0 && type == GameDef.REWARD_TYPE_RUNE)
            card.m_runeList?.SetCountShow(true);
        card.ShowCardBack(type == GameDef.REWARD_TYPE_RUNE ? CardBackSprite.Rune : CardBackSprite.Weapon);
    }

    private void TurnUp(int count)
    {
        for (var i = 0; i < count; i++)
        {
            // Cards flip 0.12 s apart: the third starts at 0.54 s and its mark is decided at 0.84
            // s. These locals belong to one turn of the loop, so each callback keeps its own card
            // and mark.
            var (card, mark, turnsAt) = (rewardItems[i], ownedMarks[i], 0.3f + 0.12f * i);
            tweeners[i].PlayForward();
            card.FlipCard(i == CheckChoice, turnsAt, false, true, false);
            Object.Host!.Tweens.Call(
                turnsAt + TurnSeconds,
                () => mark.Active = card.RewardType == GameDef.REWARD_TYPE_HERO && GetOwnItemCount(card.RewardType, card.RewardID) > 0,
                Object);
        }
    }

    private void OnClickCard(SceneObject btn)
    {
        var clicked = (int)PyxEventListener.Get(btn).parameter!;
        var card = rewardItems[clicked];
        // Clicks on a card that is still opening are dropped, so it can be neither picked nor
        // inspected yet.
        if (card.opening)
            return;
        if (clicked == CheckChoice)
        {
            ShowDetail(card);
            return;
        }
        // With nothing picked yet the index is -1 and there is no card to deselect.
        if (CheckChoice != None)
            rewardItems[CheckChoice].SetSelection(false);
        CheckChoice = clicked;
        card.SetSelection(true);
        btnChoice.Active = true;
        // Takes over the card's local position, so the button only lines up while both are placed
        // from the same origin.
        btnChoice.LocalPosition = (card.Object.LocalPosition + belowCard) with { Z = 0 };
    }

    private static void ShowDetail(RewardItemHandler card)
    {
        // Heroes and other types have no details here, and details that are already open aren't
        // opened again.
        if (card.RewardType is not (GameDef.REWARD_TYPE_WEAPON or GameDef.REWARD_TYPE_RUNE) || PanelManager.Instance.PanelIsActive(ShowWeaponPram.PanelName))
            return;
        PanelManager.Instance.SetPanelActive(ShowWeaponPram.PanelName, true, new ShowWeaponPram
        {
            ItemType = card.RewardType == GameDef.REWARD_TYPE_WEAPON ? eShowItemType.WEAPON : eShowItemType.RUNE,
            ItemId = card.RewardID,
            count = card.RewardCount,
            ShowType = eShowType.INFO,
        });
    }

    private IEnumerator OnChoice(SceneObject btn)
    {
        const int connectionLost = 2;
        if (CheckChoice == None)
            yield break;
        var request = new FlashAsyncRequest(Protocol.CMD_CHOICE);
        // The server gets the gift's id first, then the card's index from 0, which is also the
        // item's index in the drop because Deal keeps that order.
        request.WriteInt32(LobbyState.Instance.ChoiceID);
        request.WriteInt32(CheckChoice);
        yield return request;
        if (request.response is not { } reply)
        {
            SceneGlobal.RequestMsgbox_Confirm(GameData.GetUIString(PanelUiDefine.LOGIN_ERROR, connectionLost));
            // The choice may have been made all the same. The next login offers what is still to be chosen from.
            Close();
            yield break;
        }
        // A first byte of 0 means that the choice was refused. The player is warned, and the panel
        // closes as it does after success.
        if (reply.ReadUInt8() == 0)
        {
            Log.Warn("ChoiceCard Error");
            SceneGlobal.ShowServernWarning(MsgboxCase.ACK_TYPE_DATA_ERROR);
        }
        Close();
    }

    private void Close()
    {
        // Without this reset, the next enabling would deal the same gift again.
        LobbyState.Instance.ChoiceID = 0;
        HideUI();
    }
}
