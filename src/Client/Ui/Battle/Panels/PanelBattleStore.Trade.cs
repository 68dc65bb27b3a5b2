using System.Collections;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Boot;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Client.Ui.Tutorial;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Battle;

// What taps and drags do: choose, buy, put in another one's place, throw away. The unit keeps the rules and says what it refuses.
public sealed partial class PanelBattleStore
{
    private const int ThrowAway = 1;
    private const int Replace = 3;
    private const int NoPlace = 8;

    private void OnSelectWeapon(SceneObject cell)
    {
        var index = IndexOf(cell);
        if (index < 0 || _curPlayer is not { } hero || WeaponAt(hero, index) <= 0)
            return;
        _curSelectIndex = index;
        UpdateWeaponSelect(hero);
    }

    /// <summary>The first tap selects, the second one buys.</summary>
    private void OnClickWeapon(SceneObject cell)
    {
        if (IndexOf(cell) == _curSelectIndex)
            Buy(_curSelectIndex);
        else
            OnSelectWeapon(cell);
    }

    private void Buy(int index)
    {
        if (index is < 0 or > Rent || _curPlayer is not { } hero || !CanBuy || !MayBuy(index))
            return;
        var id = WeaponAt(hero, index);
        if (HasPlace(hero, id))
            hero.RequestBuyWeapon(id, index, -1);
    }

    /// <summary>A lesson asks for the first offer.</summary>
    private static bool MayBuy(int index) => PanelBattleTutorial.Current is not { isBuyMode: true } lesson || lesson.Buy(index);

    private bool HasPlace(CharObject hero, int id)
    {
        if (IsConsumable(id) || hero.CanBuyEquipWeapon() >= 0)
            return true;
        SceneGlobal.RequestMsgbox_Warning(GetUIString(NoPlace), 3);
        return false;
    }

    private static string NameOf(int id) => ManagerWeapon.Instance.GetItem(id)?.Name ?? "";

    private static bool IsConsumable(int id) => ManagerWeapon.Instance.GetItem(id) is { IsConsumable: true };

    private void OnDragWeapon(SceneObject dragged)
    {
        var cell = UIDragDropContainer.current?.Object;
        if (cell?.Get<WeaponSmallHandler>() is not { } from || from.GetWeaponID() < 1 || IndexOf(cell) < 0)
            dragged.Get<UIDragDropItem>()?.StopDragging(null);
        else
            OnSelectWeapon(cell);
    }

    /// <summary>An offer comes onto the hero's side.</summary>
    private void OnDropBuyEquip(SceneObject dragged)
    {
        if (_curSelectIndex is < 0 or > Rent || _curPlayer is not { } hero || !CanBuy || !MayBuy(_curSelectIndex))
            return;
        var place = UIDragDropContainer.current?.parameter as int? ?? Nothing;
        var (id, index) = (WeaponAt(hero, _curSelectIndex), _curSelectIndex);
        if (place < 0)
        {
            if (HasPlace(hero, id))
                hero.RequestBuyWeapon(id, index, -1);
            return;
        }
        var inPlace = hero.equipWeapon[place];
        var isPart = ManagerWeapon.Instance.GetItem(id) is { IsCrafting: true } weapon && weapon.Units.Contains(inPlace);
        if (inPlace == 0 || isPart || IsConsumable(id))
            hero.RequestBuyWeapon(id, index, place);
        else
            CoroutineWorker.AddOrderedTask(coDropBuyEquip(hero, id, index, place));
    }

    /// <summary>A weapon that the hero carries is dropped on the smith: it is thrown away.</summary>
    private void OnDropEquip(SceneObject dragged)
    {
        if (_curSelectIndex >= FirstEquip && _curPlayer is { } hero && CanBuy)
            CoroutineWorker.AddOrderedTask(coDropEquip(hero, _curSelectIndex - FirstEquip));
    }

    private IEnumerator coDropBuyEquip(CharObject hero, int buyWeapon, int buyIndex, int equipIndex)
    {
        var box = SceneGlobal.RequestMsgbox_YesNo(GetUIString(Replace, NameOf(buyWeapon), NameOf(hero.equipWeapon[equipIndex])), true);
        yield return box;
        // The battle has gone on meanwhile.
        if (box.ack == MsgboxAck.Yes && CanBuy)
            hero.RequestBuyWeapon(buyWeapon, buyIndex, equipIndex);
    }

    private IEnumerator coDropEquip(CharObject hero, int place)
    {
        var box = SceneGlobal.RequestMsgbox_YesNo(GetUIString(ThrowAway, NameOf(hero.equipWeapon[place])));
        yield return box;
        if (box.ack == MsgboxAck.Yes && CanBuy)
            hero.RequestThrowWeapon(place);
    }

    private void OnClickBack()
    {
        if (PanelBattleTutorial.Current is not { isBuyMode: true } lesson || lesson.LeaveStore())
            HideUI();
    }
}
