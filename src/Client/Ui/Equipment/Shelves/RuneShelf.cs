using System.Numerics;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Ui.Heroes;
using Runemarch.Client.Ui.Kit;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Equipment;

/// <summary>Pages of runes.</summary>
public abstract class RuneShelf : EquipmentPanel
{
    /// <summary>The rune that the lessons craft and put on a page.</summary>
    public const int LessonRune = 302;

    protected const int EpicSwitch = 2;

    private const float FallSpeed = 900;

    public RuneListHandler btnRuneTemplate = null!;

    /// <summary>The light around each unique rune is one of these.</summary>
    public Color[] runeFlowRnd = [];

    public RuneListHandler[] btnPopWindow { get; private set; } = [];

    protected override EquipmentKind Kind => EquipmentKind.Runes;

    protected override ePanelHeroMode HeroList => ePanelHeroMode.HeroEquipRune;

    protected override ModeTexts Texts => Mode switch
    {
        ePageMode.COMPOSE => new(2, 5, 4),
        ePageMode.DESTORY => new(7, 9, 5),
        _ => new(1, 6, 8),
    };

    protected static void ShowLessonRune()
    {
        PanelManager.Instance.SetPanelActive(ShowWeaponPram.PanelName, false);
        ItemCells.ShowDetails(new ShowWeaponPram { ItemId = LessonRune, ItemType = eShowItemType.RUNE, ShowType = eShowType.EQUIP });
    }

    /// <summary>Copies that the screen has put to use: a card counts the others.</summary>
    protected virtual int CountUsed(int runeID) => 0;

    protected override SceneObject[] MakeCards()
    {
        btnPopWindow = CellCopies.CopyToAll(btnRuneTemplate, rootsBtnCard);
        return Array.ConvertAll(btnPopWindow, static card => card.Object);
    }

    protected override void OnPanelEnable()
    {
        base.OnPanelEnable();
        foreach (var card in btnPopWindow)
        {
            if (card.RuneFlow?.Get<Widget>() is { } flow)
                flow.Color = runeFlowRnd[World.Current.Chance.Range(0, runeFlowRnd.Length)];
        }
    }

    protected override void ShowCard(int index, IEquipment item)
    {
        var card = btnPopWindow[index];
        var spare = item.Count - CountUsed(item.ID);
        var isToCraft = Mode == ePageMode.COMPOSE && spare < 1;
        var look = isToCraft ? PlayerGlobal.Instance.Crafting >= item.Fusion ? EnumRuneDisplayMode.Enabled : EnumRuneDisplayMode.Disabled
            : Mode == ePageMode.DESTORY ? EnumRuneDisplayMode.Choice
            : EnumRuneDisplayMode.Normal;
        card.SetRuneID(item.ID, isToCraft ? item.Count : spare, look, eShowType.EQUIP);
        card.SetCountShow(!isToCraft);
        card.SetDragEnable(Mode != ePageMode.DESTORY);
        card.Get<RuneCaption>()!.Show((SingleRune)item);
        BindCard(card, card.btnSelect, item, spare, isChoice => card.InitClickEvent(isChoice ? EnumRuneDisplayMode.Choice : EnumRuneDisplayMode.Normal));
    }

    protected override void ColorTexts(Color color, bool isBack) => lbCraft.Color = color;

    /// <summary>Runes are stones: they roll off to the sides and bounce.</summary>
    protected override void ThrowOff(SceneObject copy, int index)
    {
        const int aside = 380;
        var place = copy.LocalPosition;
        var side = place.X + World.Current.Chance.Range(-200, 200);
        var floor = cardsFlyoutParent.Object.ToLocalPoint(PanelFrame.GetWorldBottomAnchor()).Y;
        var seconds = MathF.Abs(floor - place.Y) / FallSpeed;
        copy.MoveLocalTo(0, side + (side > 0 ? aside : -aside), seconds).SetEase(Ease.InSine);
        copy.MoveLocalTo(1, floor, seconds).SetEase(Ease.OutBounce);
        copy.TurnLocalBy(new Vector3(0, 0, side > 0 ? -90 : 90), seconds).SetDelay(0.01f).OnComplete(copy.Destroy);
        foreach (var label in copy.GetAllBelow<Label>(true))
            label.Enabled = false;
        if (index > 0)
            return;
        cardsFlyoutParent.Alpha = 1;
        cardsFlyoutParent.FadeTo(0, 1).SetEase(Ease.InExpo);
    }

    protected override Tween WindUp(SceneObject card, float seconds)
    {
        (card.LocalPosition, card.LocalEuler) = (new Vector3(0, 770 - card.Parent!.LocalPosition.Y, 0), new Vector3(0, 0, 180));
        return card.TurnLocalBy(new Vector3(0, 0, -180), seconds);
    }
}
