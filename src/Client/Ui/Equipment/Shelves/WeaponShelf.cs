using System.Numerics;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Heroes;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Equipment;

/// <summary>Pages of weapon cards, and the place for the one weapon that other players may borrow.</summary>
public abstract class WeaponShelf : EquipmentPanel
{
    private const int NothingLentText = 8;

    public WeaponCardHandler btnCardTemplate = null!;
    public WeaponSmallHandler btnRent = null!;
    public UIDragDropContainer dropRent = null!;
    public Label txtRefineStone = null!;
    public PYXUIPlaysound seWeaponRent = null!;

    public WeaponCardHandler[] btnCard { get; private set; } = [];

    protected override EquipmentKind Kind => EquipmentKind.Weapons;

    protected override ePanelHeroMode HeroList => ePanelHeroMode.HeroEquip;

    protected override ModeTexts Texts => Mode switch
    {
        ePageMode.COMPOSE => new(2, 6, 5),
        ePageMode.DESTORY => new(9, 11, 6),
        _ => new(1, 7, 10),
    };

    /// <summary>The weapon under the finger.</summary>
    protected static SingleWeapon? WeaponOf(SceneObject dragged) =>
        ManagerWeapon.Instance.GetItem(dragged.GetBelow<WeaponSmallHandler>(true)?.GetWeaponID() ?? 0);

    /// <summary>Copies that the screen has put to use: a card counts the others.</summary>
    protected virtual int CountUsed(int weaponID) => 0;

    protected override SceneObject[] MakeCards()
    {
        btnCard = CellCopies.CopyToAll(btnCardTemplate, rootsBtnCard);
        return Array.ConvertAll(btnCard, static card => card.Object);
    }

    protected override void OnPanelAwake()
    {
        base.OnPanelAwake();
        UIEvent(dropRent).onClick = _ => OnClickRent();
        dropRent.onDropped = OnDropRent;
    }

    protected override void OnPanelEnable()
    {
        base.OnPanelEnable();
        TurnToFirstPage();
    }

    protected override void OnModeChanged() => TurnToFirstPage();

    protected override bool IsListed(IEquipment item) =>
        Mode == ePageMode.COMPOSE ? item is SingleWeapon { Count: 0, IsQuest: false, isFusible: true } : item.Count > 0;

    protected override void UpdateScreen()
    {
        // What is crafted, broken or refined in the details shows behind them.
        if (PanelManager.Instance.PanelIsActive(ShowWeaponPram.PanelName))
            MarkUIDirty();
        txtRefineStone.Text = PlayerGlobal.Instance.UpgradeStone.ToText();
        var lent = ManagerWeapon.Instance.SupportWeaponID;
        btnRent.SetActive(lent > 0);
        if (lent < 1)
            return;
        btnRent.SetInfo(lent, true);
        NetSenderGlobal.Instance.SendSimpleCommand2(Protocol.CSIMP_CMD_SET_PLAYER_INFO, PLAYER_INFO_ACK.WEAPON, lent);
    }

    protected override void ShowCard(int index, IEquipment item)
    {
        var card = btnCard[index];
        var used = CountUsed(item.ID);
        var spare = item.Count > 0 ? Math.Max(0, item.Count - used) : -1;
        card.SetInfo(item.ID, spare, LookOf(item), eShowType.EQUIP);
        card.IsTmpWeaponCount = used > 0;
        card.SetDragEnable(Mode == ePageMode.NORMAL && !IsSearchOpen);
        BindCard(card, card.btnSelect, item, spare, isChoice => card.InitClickEvent(isChoice ? EnumWeaponDisplayMode.Choice : EnumWeaponDisplayMode.Normal));
    }

    protected override void ColorTexts(Color color, bool isBack) => titleLabel.Color = lbCraft.Color = color;

    protected override void DressTitle() => titleLabel.HasGradient = Mode != ePageMode.NORMAL;

    protected override void ThrowOff(SceneObject copy, int index)
    {
        var (seconds, delay) = (FlightOf(index), DelayOf(index));
        copy.MoveLocalTo(new Vector3(-300, 300, 0), seconds).SetDelay(delay).SetEase(Ease.InExpo);
        Swell(copy, index).SetDelay(delay);
        copy.TurnLocalTo(new Vector3(55, 90, 55), seconds).SetDelay(delay + 0.01f).SetEase(Ease.InExpo).OnComplete(copy.Destroy);
    }

    protected override Tween WindUp(SceneObject card, float seconds)
    {
        (card.LocalPosition, card.LocalEuler) = (new Vector3(800, 300, 0), new Vector3(45, -90, -45));
        return card.TurnLocalTo(Vector3.Zero, seconds);
    }

    private EnumWeaponDisplayMode LookOf(IEquipment item) => Mode switch
    {
        ePageMode.COMPOSE => PlayerGlobal.Instance.Crafting >= item.Fusion ? EnumWeaponDisplayMode.Enabled : EnumWeaponDisplayMode.Disabled,
        ePageMode.DESTORY => EnumWeaponDisplayMode.Choice,
        _ => EnumWeaponDisplayMode.Normal,
    };

    private void OnDropRent(SceneObject dragged)
    {
        if (WeaponOf(dragged) is not { Count: > 0 } weapon)
            return;
        ManagerWeapon.Instance.SupportWeaponID = weapon.ID;
        seWeaponRent.Play();
        MarkUIDirty();
    }

    private void OnClickRent()
    {
        if (ManagerWeapon.Instance.SupportWeaponID is > 0 and var lent)
            ItemCells.ShowDetails(new ShowWeaponPram { ItemId = lent, count = 1 });
        else
            SceneGlobal.RequestMsgbox_Confirm(Text(NothingLentText));
    }
}
