using System.Collections;
using System.Numerics;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Equipment;

// Several items are chosen, and broken with all their copies.
public abstract partial class EquipmentPanel
{
    private const int BreakQuestion = 56;
    private const int NothingChosen = 57;
    private const float EffectSeconds = 2;

    private bool isBreaking;

    /// <summary>A click on the card of an item that the player has: it opens the details, or chooses while a long press opens them.</summary>
    /// <param name="shown">The count on the card: copies on a hero's page aren't offered.</param>
    protected void BindCard(Component card, UISwitch? tick, IEquipment item, int shown, Action<bool> bindDetails)
    {
        var listener = UIEventListener.Get(card);
        listener.onLongPress = null;
        var isChoice = Mode == ePageMode.DESTORY;
        bindDetails(isChoice);
        if (isChoice)
            listener.onClick = _ => OnClickChoice(tick!, item, shown);
    }

    private void OnClickChoice(UISwitch tick, IEquipment item, int shown)
    {
        if (shown < 1)
            return;
        item.IsSelected = !tick.Value;
        tick.SetToggle(item.IsSelected);
        _displayTotalCrafting += (item.IsSelected ? 1 : -1) * item.Division * item.Count;
        UpdateCrafting(_displayTotalCrafting);
    }

    private void OnClickBatchDestory()
    {
        if (Kind.GetChosen() is { Count: > 0 } chosen)
            _ = CoroutineWorker / BreakAck(chosen);
        else
            SceneGlobal.RequestMsgbox_Confirm(GameData.GetUIString(PanelUiDefine.PANEL_MSGBOX, NothingChosen));
    }

    private IEnumerator BreakAck(IReadOnlyList<IEquipment> list)
    {
        // The cards of a hero's page count only what isn't on it.
        var copies = list.Sum(static item => item.Count).ToText();
        var box = SceneGlobal.RequestMsgbox_YesNo(GameData.GetUIString(PanelUiDefine.PANEL_MSGBOX, BreakQuestion, copies));
        yield return box;
        if (box.ack != MsgboxAck.Yes || NetManager.Instance.IsBlocking)
            yield break;
        PlayEffect(Kind.BreakEffect + "_fullscreen", Object.Position);
        // A hidden screen's tasks rest: the rest would be broken at the next visit, with whatever copies had come by then.
        isBreaking = true;
        _ = SceneGlobal.Instance.CoroutineWorker + coBreakAll(list);
        while (isBreaking)
            yield return null;
    }

    private IEnumerator coBreakAll(IReadOnlyList<IEquipment> list)
    {
        foreach (var item in list.TakeWhile(_ => !IsDestroyed && !NetManager.Instance.IsBlocking))
        {
            var card = _currList.IndexOf(item) - _curPage * cards.Length;
            if (IsActive && card >= 0 && card < cards.Length)
                PlayEffect(Kind.BreakEffect, cards[card].Position);
            yield return WorkshopOrder.Break(Kind, item.ID, item.Count);
            item.IsSelected = false;
            MarkUIDirty();
        }
        isBreaking = false;
    }

    private void PlayEffect(string path, Vector3 place)
    {
        if (Object.Host!.Assets.Load<SceneObject>(path) is not { } template)
            return;
        var effect = template.Copy(place, Quaternion.Identity, Object);
        effect.SetLayerBelow(Object.Layer);
        effect.Active = true;
        effect.Destroy(EffectSeconds);
    }
}
