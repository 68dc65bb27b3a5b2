using System.Collections;
using System.Numerics;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Battle;

// What the hero could buy now, and buying it without a visit to the store.
public sealed partial class PanelBattle
{
    private const string StorePanel = "Panel_battle_store";
    private const int UniqueRarity = 4;
    private const double QuickBuyPause = 0.8;

    public SceneObject btnBuyWeapon = null!;
    public TweenRotation TweenBuyWeapon = null!;
    public SceneObject remindBuyWeapon = null!;
    public WeaponSmallHandler weaponCardSmall = null!;

    /// <summary>Lies over the card while the store is open; weapons fly from here.</summary>
    public SceneObject quickBuyTipFx = null!;
    public SceneObject quickBuyFlyFx = null!;

    /// <summary>Copies of effects that fly hang here.</summary>
    public SceneObject dynamicPanel = null!;
    public PYXUIPlaysound seQuickBuy = null!;
    public PYXUIPlaysound seQuickBuy2 = null!;

    private bool _isHaveEquipRecommend;

    /// <summary>A second tap on the card is meant for the weapon that was bought, not for the next one.</summary>
    private double _nextQuickBuy;
    private int quickBuyFlyFxCount;

    // What the advice was given for
    private int playerMoney;
    private int playerHp;
    private readonly int[] playerEquip = new int[CharObject.EQUIP_WEAPONS];

    /// <summary>Starts the flight of a bought weapon from its card to the hero.</summary>
    public void QuickBuyFlyFx(bool isUnique)
    {
        if (_curPlayer is not { } hero)
            return;
        quickBuyFlyFxCount++;
        (isUnique ? seQuickBuy2 : seQuickBuy).Play();
        CoroutineWorker.AddParalleledTask(coQuickBuyFlyFxMove(quickBuyTipFx.Position, Battle.WorldToGridPoint(Map.Instance.MapToWorldPoint(hero.chessPosition, 1))));
    }

    private static CharObject.BattleStoreItem? OfferAt(CharObject hero, int index) =>
        index == CharObject.RENT_INDEX ? hero.rentWeapon : hero.storeWeapon.ElementAtOrDefault(index);

    /// <summary>A weapon that is both lent and on offer is taken from the lender.</summary>
    private static int FindOffer(CharObject hero, int weaponID)
    {
        var index = CharObject.RENT_INDEX;
        while (index >= 0 && !(OfferAt(hero, index) is { isBuy: false } offer && offer.weaponID == weaponID))
            index--;
        return index;
    }

    private void ShowWeaponAdvice(CharObject hero, bool isOtherHero)
    {
        if (isOtherHero || hero.Money != playerMoney || hero.hpBase != playerHp || !playerEquip.AsSpan().SequenceEqual(hero.equipWeapon))
        {
            (playerMoney, playerHp) = (hero.Money, hero.hpBase);
            hero.equipWeapon.CopyTo(playerEquip, 0);
            Advise(hero);
        }
        var isShown = _isHaveEquipRecommend && !IsTutorialRunning && GameGlobal.Instance.RecommendWeapon
            && !SceneBattle.isNotMainPlayer && !ManagerMatch.Instance.isTutorial;
        var isOpen = Battle.CanUseBattleStore();
        weaponCardSmall.SetActive(isShown);
        quickBuyTipFx.Active = isShown && isOpen;
        if (isShown)
            weaponCardSmall.SetEnoughMoney(isOpen);
    }

    private void Advise(CharObject hero)
    {
        var canBuy = false;
        for (var i = 0; i <= CharObject.RENT_INDEX && !canBuy; i++)
            canBuy = OfferAt(hero, i) is { isBuy: false } offer && hero.CheckBuyWeapon(offer.weaponID, -1);
        TweenBuyWeapon.Enabled = canBuy;
        remindBuyWeapon.Active = canBuy;

        _isHaveEquipRecommend = false;
        if (!canBuy || hero.CanBuyEquipWeapon() < 0 || hero.FindRecommendWeapon() is not (>= 0 and var best)
            || ManagerWeapon.Instance.GetItem(OfferAt(hero, best)?.weaponID ?? 0) is not { } weapon)
            return;
        _isHaveEquipRecommend = true;
        if (weaponCardSmall.GetWeaponID() != weapon.ID)
        {
            Tweens.Complete(weaponCardSmall);
            weaponCardSmall.Object.PunchScale(new Vector3(0.25f), 0.25f);
        }
        weaponCardSmall.SetInfo(weapon.ID, true);
        UIEvent(weaponCardSmall).parameter = weapon.ID;
    }

    private void OnClickQuickBuy(SceneObject card)
    {
        const int closed = 7;
        const int noPlace = 8;
        if (_curPlayer is not { } hero || Time.Now < _nextQuickBuy)
            return;
        if (!Battle.CanUseBattleStore())
        {
            WarnOfStore(closed, 1);
            return;
        }
        var id = IndexOf(card);
        if (FindOffer(hero, id) is not (>= 0 and var index))
            return;
        if (ManagerWeapon.Instance.GetItem(id) is not { } weapon)
            return;
        if (!weapon.IsConsumable && hero.CanBuyEquipWeapon() < 0)
        {
            WarnOfStore(noPlace, 3);
            return;
        }
        _nextQuickBuy = Time.Now + QuickBuyPause;
        hero.RequestBuyWeapon(id, index, -1);
        QuickBuyFlyFx(weapon.Rarity == UniqueRarity);
        PanelManager.Instance.MarkPanelDirty(StorePanel);
        MarkUIDirty();
    }

    private static void WarnOfStore(int text, int seconds) =>
        SceneGlobal.RequestMsgbox_Warning(GameData.GetUIString(PanelUiDefine.PANEL_BATTLE_STORE, text), seconds);

    private void OnLongPressQuickBuy(SceneObject card)
    {
        if (weaponCardSmall.GetWeaponID() is > 0 and var id)
            PanelManager.Instance.SetPanelActive(ShowWeaponPram.PanelName, true, new ShowWeaponPram { ItemId = id, count = 1 });
    }

    private void OnClickBuyWeapon(SceneObject button)
    {
        BattleGlobal.Instance.MyPlayer?.UpdateActionState();
        if (!Battle.isGamePlaying || _curPlayer is null || SceneBattle.isNotMainPlayer)
            return;
        if (Tutorial is { isBuyMode: true } tutorial)
            tutorial.stepClear();
        PanelManager.Instance.SetPanelActive(StorePanel, true, weaponCardSmall.Object.Active ? weaponCardSmall.GetWeaponID() : null);
    }

    /// <summary>Winds its way from one point to the other, every second flight on the other side.</summary>
    private IEnumerator coQuickBuyFlyFxMove(Vector3 start, Vector3 end)
    {
        var effect = quickBuyFlyFx.Copy(start, Quaternion.Identity, dynamicPanel);
        effect.Active = true;
        var way = end - start;
        var distance = way.Length();
        var across = distance > 0 ? new Vector3(-way.Y, way.X, 0) / distance : Vector3.Zero;
        if (quickBuyFlyFxCount % 2 == 0)
            across = -across;
        var phase = (float)Time.Now;
        var width = World.Current.Chance.Range(0.05f, 0.2f);
        var speed = 3 + 0.5f / Math.Max(distance, 1e-3f);
        for (var t = 0f; t <= 1; t += (float)Time.Delta * speed)
        {
            effect.Position = Vector3.Lerp(start, end, t) + across * (MathF.Sin(phase + MathF.Tau * t) * width * (1 - MathF.Abs(2 * t - 1)));
            yield return null;
        }
        foreach (var particles in effect.GetAllBelow<ParticleSystem>())
            particles.Stop(below: false);
        while (effect.GetAllBelow<ParticleSystem>().Exists(static particles => particles.Count > 0))
            yield return new PyxWaitForSeconds(0.1f);
        effect.Destroy();
    }
}
