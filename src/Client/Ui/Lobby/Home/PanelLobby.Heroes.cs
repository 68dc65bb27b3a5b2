using System.Collections;
using System.Numerics;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Fx;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Heroes;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;
using static Runemarch.Client.Ui.Lobby.SubSceneHome;

namespace Runemarch.Client.Ui.Lobby;

// The hero in the middle goes into battle, or is offered for sale when the player doesn't own it.
public sealed partial class PanelLobby
{
    private const float PurchaseShowTime = 1.25f;

    private static readonly Color moneyInk = new(1, 0.92f, 0.016f);
    private static readonly Color goldInk = new(1, 0, 1);
    private static readonly Curve bounceUpCurve = Curve.Flat((0, 0), (0.5f, 1), (1, 0));

    public SceneObject HeroScrollerObj = null!;
    public HeroScroll HeroScroller = null!;
    public PYXUIPlaysound seTypeHero = null!;
    public AnimateList HeroButtonAnim = null!;

    /// <summary>For money, and for gold.</summary>
    public SceneObject btnBuyHeroGold = null!;
    public SceneObject btnBuyHeroDiamon = null!;

    public SceneObject btnHeroPvp = null!;
    public Label lbGoldDouble = null!;
    public SceneObject fxBuyHeroOK = null!;
    public UiPanel fxBuyHeroOKPanel = null!;
    public SceneObject fxBuyHeroOKLightning = null!;

    /// <summary>Streaks of light that cross the card from the side of the button.</summary>
    public Widget fxBuyHeroOKLF_L = null!;
    public Widget fxBuyHeroOKLF_R = null!;

    private double panelShowForAWhileTime;
    private Vector3 buyBtnPosition;
    private int announcements;

    /// <summary>The groups of <see cref="HeroButtonAnim"/>.</summary>
    private enum HeroButtons
    {
        None = 0,
        Buy = 1,
        Home = 7,
    }

    /// <summary>Shows an object anew, and hides it again after some seconds.</summary>
    public static void ActiveObjectInSeconds(SceneObject obj, float sec)
    {
        Tweens.Complete(obj);
        obj.Active = false;
        obj.Active = true;
        Tweens.Call(sec, () => obj.Active = false, obj);
    }

    protected override void OnSetActive(bool active, object? value)
    {
        // A player who is ready in a room keeps that hero, even after picking another one from the list.
        if (HeroScrollControler.IsReady)
        {
            value = null;
            (ClientPrefs.LastUseHeroID, ClientPrefs.LastUseHeroSkinIndex) = (Match.Self!.HeroID[0], Match.Self.SkinIndex[0]);
        }
        if (value is not int && ChooseHeroID == ClientPrefs.LastUseHeroID)
            return;
        ChooseHeroID = value as int? ?? ClientPrefs.LastUseHeroID;
        // A carousel without cards finds the hero when it gets them.
        if (HeroScroller.empty())
            return;
        HeroScroller.SlideTo(ChooseHeroID, 0.5f, false);
        CoroutineWorker.AddOrderedTask(coWaitHeroScrollerComplete());
    }

    private static bool IsForSale(SingleHero hero) =>
        !hero.isBought && !isSystemMode()
        && !(hero.isEnablePVP && LobbyShowType is LobbyType.Home or LobbyType.Match or LobbyType.Match_Friend or LobbyType.PvpEvent)
        && !(hero.isEnablePVE && LobbyShowType is LobbyType.Adventure or LobbyType.Daily or LobbyType.Legend_Friend or LobbyType.Event);

    private static void OnPressHero(int HeroID) =>
        LobbyWays.Open("heroequip", new HeroEquipPram { HeroID = HeroID, entranceMode = PanelHeroEquip.eEntranceMode.Story });

    /// <summary>While the player flicks on, nothing is sent: the hero at which the ring stops is announced, as soon as the link is free.</summary>
    private IEnumerator coChooseHero(int heroID, int skinIndex)
    {
        var number = ++announcements;
        yield return new PyxWaitForSeconds(0.4f);
        while (number == announcements && (NetManager.Instance.IsBlocking || LobbyHeroScroller.IsSwipeing()))
            yield return null;
        if (number != announcements)
            yield break;
        var request = new FlashAsyncRequest(Protocol.CMD_CHOICE_HERO);
        request.WriteUInt16(heroID);
        request.WriteUInt8(skinIndex);
        yield return request;
    }

    private void BindHeroes()
    {
        HeroScroller.SetHeroChooseCallback(OnChooseHero);
        HeroScroller.SetHeroClickCallback(OnClickHero);
        HeroScroller.SetHeroPressCallback(OnPressHero);
        UIEvent(btnBuyHeroGold).onClick = btn => BuyHero(btn, GameDef.REWARD_TYPE_MONEY);
        UIEvent(btnBuyHeroDiamon).onClick = btn => BuyHero(btn, GameDef.REWARD_TYPE_GOLD);
    }

    private void UpdateHeroListDirty()
    {
        // On a slow link the camp may be there before the heroes.
        if (LobbyState.Instance.IsHeroListDue && ManagerHero.Instance.GetSortHerosByWins() is { Count: > 0 } heroes)
        {
            LobbyState.Instance.IsHeroListDue = false;
            HeroScroller.SetHeroList(heroes);
            HeroScroller.SetRank(PlayerGlobal.Instance.Rank_Grade);
            HeroScroller.SlideTo(ChooseHeroID, HeroScroller.IsSpriteLoaded);
        }
        HeroScroller.EnableFree(EnableFree);
    }

    private void OnChooseHero(int HeroID, int skinIndex)
    {
        UpdateMatchPartnerIcon(HeroID, skinIndex);
        (ChooseHeroID, ChooseHeroSkinIndex) = (HeroID, skinIndex);
        (Match.rentWeapon, Match.rentFriend) = (0, 0);
        (ClientPrefs.LastUseHeroID, ClientPrefs.LastUseHeroSkinIndex) = (HeroID, skinIndex);
        MarkDirtyIfActive(PanelName, AdventurePanel, MatchPanel);
    }

    private void OnClickHero(int HeroID)
    {
        ClientPrefs.LastUseHeroID = ChooseHeroID = HeroID;
        if (ManagerHero.Instance.GetItem(HeroID) is not { } hero)
            return;
        ClientPrefs.LastUseHeroSkinIndex = hero.UseSkinIndex;
        OpenLoadout(new HeroEquipPram { HeroID = HeroID, entranceMode = hero.isEnable ? PanelHeroEquip.eEntranceMode.Equipment : PanelHeroEquip.eEntranceMode.Story });
    }

    private void OpenLoadout(HeroEquipPram what)
    {
        seTypeHero.Play();
        LobbyWays.Open("heroequip", what);
    }

    /// <summary>Tells the partner of a new choice; for hero 0 of the present one, as long as the room lacks a hero.</summary>
    private void UpdateMatchPartnerIcon(int HeroID, int skinIndex)
    {
        if (!(Match.isFriendWeaponMode || Match.isFourPlayer) || Match.GetMatchPartners().FirstOrDefault() is not { } partner)
            return;
        if (HeroID == 0 && (partner.HeroID[0] == 0 || Match.Self is { HeroID: [0, ..] }))
            (HeroID, skinIndex) = (ChooseHeroID, ChooseHeroSkinIndex);
        if (HeroID != 0)
            CoroutineWorker.AddParalleledTask(coChooseHero(HeroID, skinIndex));
    }

    private void HideHeroButtons() => HeroButtonAnim.HideGroup(0);

    private void HeroButtonUpdate()
    {
        if (HeroButtonAnim.Locked || Time.Now < panelShowForAWhileTime)
            return;
        var hero = HeroScroller.IsSwipeing() ? null : ManagerHero.Instance.GetItem(HeroScroller.GetCurHeroID());
        var buttons = hero is null ? HeroButtons.None : IsForSale(hero) ? WritePrices(hero) : isHome() ? HeroButtons.Home : HeroButtons.None;
        lbGoldDouble.Object.Active = PaysDouble;
        if (buttons == HeroButtons.None)
            HideHeroButtons();
        else
            HeroButtonAnim.ShowGroupOnly((int)buttons);
    }

    /// <summary>The two buttons are one group together. One that has no price steps out, and the other takes the middle.</summary>
    private HeroButtons WritePrices(SingleHero hero)
    {
        const float apart = 120;
        if (ManagerShop.Instance.GetItemByHero(hero.ID) is not { bIsNoSale: false } offer || (offer.nMoneyPrice < 0 && offer.nGoldPrice < 0))
            return HeroButtons.None;
        Write(btnBuyHeroGold, offer.nMoneyPrice, moneyInk, offer.nGoldPrice >= 0 ? -apart : 0);
        Write(btnBuyHeroDiamon, offer.nGoldPrice, goldInk, offer.nMoneyPrice >= 0 ? apart : 0);
        return HeroButtons.Buy;

        static void Write(SceneObject button, int price, Color ink, float x)
        {
            button.Active = price >= 0;
            button.Put(x, 0);
            SetButtonText(button, price.ToText(), ink);
        }
    }

    private void BuyHero(SceneObject btn, int priceType)
    {
        if (ManagerShop.Instance.GetItemByHero(HeroScroller.GetCurHeroID()) is not { } offer)
            return;
        buyBtnPosition = btn.Position;
        CoroutineWorker.AddParalleledTask(ManagerShop.Instance.coBuyItem(offer.nID, priceType, cbBuyHeroEvent));
    }

    private void cbBuyHeroEvent(List<List<ShopBuyData>> list)
    {
        var bought = list.SelectMany(static items => items).ToList();
        foreach (var hero in bought.Where(static item => item.nType == GameDef.REWARD_TYPE_HERO))
            PlayHeroAudio(hero.nID, 0);
        if (bought.Count == 0)
            return;
        PlayBuyHeroOKEffect();
        MarkDirtyLobbyActivePanel();
        // Until now nobody could play this hero, so the partner still sees the one before.
        UpdateMatchPartnerIcon(HeroScroller.GetCurHeroID(), HeroScroller.GetCurSkinIndex());
    }

    private void PlayBuyHeroOKEffect()
    {
        const float flashTime = 0.2f;
        var flash = fxBuyHeroOKLightning;
        flash.Position = buyBtnPosition with { Z = flash.Position.Z };
        flash.Size(new Vector3(0.1f));
        flash.Glide(0, 0, flashTime);
        flash.Grow(Vector3.One, flashTime);
        ActiveObjectInSeconds(fxBuyHeroOK, PurchaseShowTime);
        PlayFlare(flash.LocalPosition.X < 0 ? fxBuyHeroOKLF_L : fxBuyHeroOKLF_R, flash.LocalPosition.X < 0 ? -1 : 1);

        fxBuyHeroOKPanel.Alpha = 0;
        fxBuyHeroOKPanel.FadeTo(1, flashTime);
        fxBuyHeroOKPanel.FadeTo(0, 0.7f).SetEase(Ease.InExpo).SetDelay(flashTime);
        if (HeroScroller.GetCurHeroHandler() is { } card)
            Bounce(CopyOf(card));
    }

    private static void PlayFlare(Widget flare, int side)
    {
        flare.Enabled = true;
        flare.Object.Put(side * flare.Width / 2f, 0);
        flare.Object.GlideX(-side * flare.Width / 2f, PurchaseShowTime).SetEase(Ease.Linear).OnComplete(() => flare.Enabled = false);
    }

    /// <summary>The card's picture without its frame and its life, where the card stands.</summary>
    private SceneObject CopyOf(HeroBigHandler card)
    {
        var copy = card.Object.Copy(fxBuyHeroOK);
        // A card that comes to life begins empty.
        copy.Get<HeroBigHandler>()!.SetHero(HeroScroller.GetCurHeroID(), HeroScroller.GetCurSkinIndex());
        foreach (var part in copy.Components.Where(static part => part is Collider or Button or HeroBigHandler).ToList())
            part.Destroy();
        copy.GetBelow<Label>()?.Color = new Color(1, 0.9f, 0);
        copy.Find("Sprite_Frame")?.Destroy();
        copy.Position = card.Position;
        return copy;
    }

    private void Bounce(SceneObject copy)
    {
        HeroScroller.Enabled = false;
        copy.ScaleTo(copy.LocalScale * 1.15f, 0.74f).SetEase(bounceUpCurve).SetDelay(0.16f).OnComplete(() =>
        {
            copy.Destroy();
            HeroScroller.Enabled = true;
        });
    }
}
