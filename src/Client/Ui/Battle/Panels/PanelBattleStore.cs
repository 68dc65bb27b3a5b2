using System.Collections;
using System.Globalization;
using System.Numerics;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Battle;

/// <summary>
/// The smith of a battle: the weapons of the hero's page, a borrowed one, and those that the hero carries. One number stands for each:
/// 0 to 11 the offers, 12 the borrowed weapon, from 13 on the places of the hero.
/// </summary>
public sealed partial class PanelBattleStore : PanelBase, IBattleStore
{
    private const int Rent = CharObject.STORE_WEAPONS;
    private const int FirstEquip = Rent + 1;
    private const int Nothing = -1;
    private const int NoDeadline = 999;

    public SceneObject btnBack = null!;
    public SceneObject BlockBuy = null!;
    public Label lbCountDown = null!;
    public Label lbMoney = null!;
    public SceneObject fxSelectWeapon = null!;
    public WeaponSmallHandler handlerTemplate = null!;
    public WeaponSmallHandler[] equipHandler = [];
    public UIDragDropContainer equipContainer = null!;
    public SceneObject[] rootsWeaponNormalHandler = [];
    public UIDragDropContainer weaponContainer = null!;
    public WeaponSmallHandler rentWeaponHandler = null!;
    public Widget fxFriendRentSmall = null!;
    public WeaponCardHandler WeaponPage = null!;

    private WeaponSmallHandler[] weaponNormalHandler = [];
    private CharObject? _curPlayer;
    private int _curSelectIndex = Nothing;

    private static SceneBattle Battle => SceneBattle.Instance;

    private static bool CanBuy => Battle.CanUseBattleStore();

    /// <summary>Shows what lies in a place of the hero; a negative place selects nothing.</summary>
    public void SetSelectEquip(int index) => Select(index < 0 ? index : index + FirstEquip);

    public void SelectEquip(int equipIndex) => SetSelectEquip(equipIndex);

    public void UpdateTurnTime()
    {
        var left = Battle.GetTurnRemainSeconds();
        lbCountDown.Object.Active = left is >= 0 and not NoDeadline;
        lbCountDown.Text = left.ToString(CultureInfo.InvariantCulture);
        BlockBuy.Active = !CanBuy;
    }

    protected override void OnPanelAwake() => SetUIStringType(PanelUiDefine.PANEL_BATTLE_STORE);

    protected override void OnPanelStart()
    {
        weaponNormalHandler = CellCopies.CopyToAll(handlerTemplate, rootsWeaponNormalHandler);
        handlerTemplate.SetActive(false);
        foreach (var cell in weaponNormalHandler)
            BindOffer(cell, Nothing);
        BindOffer(rentWeaponHandler, Rent);
        for (var place = 0; place < equipHandler.Length; place++)
        {
            var cell = equipHandler[place];
            UIEvent(cell).parameter = FirstEquip + place;
            UIEvent(cell).onClick = OnSelectWeapon;
            BindDrag(cell, place, OnDropBuyEquip);
        }
        weaponContainer.onDropped = OnDropEquip;
        equipContainer.parameter = Nothing;
        equipContainer.onDropped = OnDropBuyEquip;
        UIEvent(btnBack).onClick = _ => OnClickBack();
    }

    protected override void OnSetActive(bool active, object? value)
    {
        _curPlayer = Battle.CurrentPlayer;
        if (!active || _curPlayer is not { } hero)
            return;
        if (value is int id)
            SelectOffer(hero, id);
        MarkUIDirty();
    }

    protected override void OnPanelEnable() => CoroutineWorker.AddParalleledTask(coPanelUpdate());

    protected override void OnPanelDisable() => CoroutineWorker.Clear();

    protected override void OnPanelDestroy()
    {
    }

    protected override void OnPanelDirty()
    {
        _curPlayer = Battle.CurrentPlayer;
        if (_curPlayer is not { } hero)
        {
            Log.Error("curPlayer is null");
            return;
        }
        UpdateTurnTime();
        UpdateStore(hero);
    }

    private void BindOffer(WeaponSmallHandler cell, int index)
    {
        UIEvent(cell).parameter = index;
        UIEvent(cell).onClick = OnClickWeapon;
        BindDrag(cell, index, OnDropEquip);
    }

    private void BindDrag(WeaponSmallHandler cell, int parameter, UIEventListener.VoidDelegate drop)
    {
        var place = UIDragDropContainer.Get(cell);
        place.parameter = parameter;
        place.onDragged = OnDragWeapon;
        place.onDropped = drop;
    }

    private void SelectOffer(CharObject hero, int weapon)
    {
        if (hero.rentWeapon is { isBuy: false } rent && rent.weaponID == weapon)
            _curSelectIndex = Rent;
        if (Array.FindIndex(hero.storeWeapon, offer => !offer.isBuy && offer.weaponID == weapon) is >= 0 and var index)
            _curSelectIndex = index;
    }

    private void Select(int index)
    {
        if (index == _curSelectIndex)
            return;
        _curSelectIndex = index;
        MarkUIDirty();
    }

    private IEnumerator coPanelUpdate()
    {
        while (true)
        {
            UpdateTurnTime();
            yield return new PyxWaitForSeconds(0.5f);
        }
    }

    private void UpdateStore(CharObject hero)
    {
        lbMoney.Text = hero.Money.ToString(CultureInfo.InvariantCulture);
        var first = Nothing;
        var isValid = false;
        var shown = 0;
        for (var index = 0; index < hero.storeWeapon.Length && shown < weaponNormalHandler.Length; index++)
        {
            if (hero.storeWeapon[index] is not { isBuy: false, weaponID: > 0 and var id })
                continue;
            ShowOffer(weaponNormalHandler[shown++], hero, id, index);
            Note(index);
        }
        for (; shown < weaponNormalHandler.Length; shown++)
        {
            UIEvent(weaponNormalHandler[shown]).parameter = Nothing;
            weaponNormalHandler[shown].SetActive(false);
        }

        var isRenting = hero.rentWeapon is { isBuy: false, weaponID: > 0 };
        rentWeaponHandler.SetActive(isRenting);
        fxFriendRentSmall.Object.Active = isRenting;
        if (isRenting)
        {
            ShowOffer(rentWeaponHandler, hero, hero.rentWeapon.weaponID, Rent);
            Note(Rent);
        }

        for (var place = 0; place < equipHandler.Length; place++)
        {
            equipHandler[place].SetActive(place < hero.equipWeapon.Length);
            if (place >= hero.equipWeapon.Length)
                continue;
            equipHandler[place].SetInfo(hero.equipWeapon[place], true);
            if (hero.equipWeapon[place] > 0)
                Note(FirstEquip + place);
        }
        if (!isValid)
            _curSelectIndex = first;
        UpdateWeaponSelect(hero);

        void Note(int index)
        {
            first = first == Nothing ? index : first;
            isValid |= index == _curSelectIndex;
        }
    }

    private void ShowOffer(WeaponSmallHandler cell, CharObject hero, int id, int index)
    {
        cell.SetInfo(id, true);
        cell.SetEnoughMoney(CanPay(hero, id, index));
        cell.SetActive(true);
        UIEvent(cell).parameter = index;
    }

    /// <summary>A borrowed weapon is lit by its price alone.</summary>
    private static bool CanPay(CharObject hero, int id, int index) =>
        ManagerWeapon.Instance.GetItem(id) is { } weapon && (weapon.IsCrafting && index != Rent ? hero.CheckCraftWeapon(id) : hero.Money >= weapon.Price);

    private void UpdateWeaponSelect(CharObject hero)
    {
        var id = WeaponAt(hero, _curSelectIndex);
        var cell = id > 0 ? CellOf(_curSelectIndex) : null;
        if (cell is null)
            _curSelectIndex = Nothing;
        WeaponPage.Object.Active = fxSelectWeapon.Active = cell is not null;
        if (cell is null)
            return;
        WeaponPage.SetInfo(id, -1, EnumWeaponDisplayMode.Normal, eShowType.EQUIP);
        fxSelectWeapon.SetParent(cell.Object, keepWorldPose: false);
        fxSelectWeapon.LocalPosition = Vector3.Zero;
        fxSelectWeapon.LocalScale = Vector3.One;
    }

    private WeaponSmallHandler? CellOf(int index) => index switch
    {
        >= FirstEquip => equipHandler[index - FirstEquip],
        Rent => rentWeaponHandler,
        _ => Array.Find(weaponNormalHandler, cell => cell.Object.Active && IndexOf(cell.Object) == index),
    };

    /// <summary>0 for an empty place and for what was bought.</summary>
    private static int WeaponAt(CharObject hero, int index)
    {
        if (index >= FirstEquip)
            return hero.equipWeapon.ElementAtOrDefault(index - FirstEquip);
        var offer = index == Rent ? hero.rentWeapon : hero.storeWeapon.ElementAtOrDefault(index);
        return offer is { isBuy: false } ? offer.weaponID : 0;
    }

    private int IndexOf(SceneObject cell) => UIEvent(cell).parameter as int? ?? Nothing;
}
