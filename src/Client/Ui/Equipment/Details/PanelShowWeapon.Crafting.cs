using System.Collections;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;

namespace Runemarch.Client.Ui.Equipment;

// The last craft or break is shown at once but held back, so that it can be undone. It goes to the server with the next one, or at closing.
public sealed partial class PanelShowWeapon
{
    private const int LastCopyText = 5;
    private const int LentText = 7;
    private const int LimitText = 33;
    private const int BreakWarning = 1;

    public PYXUIPlaysound seCraft = null!;
    public PYXUIPlaysound seCraftRecover = null!;
    public PYXUIPlaysound seCardBreak = null!;
    public PYXUIPlaysound seCardBreakRecover = null!;

    private bool IsLastLentCopy => !IsRune && ItemId == ManagerWeapon.Instance.SupportWeaponID && Count == 1;

    private bool IsAtLimit => Record switch
    {
        SingleWeapon { IsUnique: true } weapon => weapon.GetTotalCount() - weapon.Count + Count >= GameDef.WEAPON_UNIQUE_MAX_NUM,
        SingleWeapon => Count >= GameDef.WEAPON_COMMON_MAX_NUM,
        SingleRune { IsUnique: true } => Count >= GameDef.MAX_ONE_UNIQUE_RUNE_NUM,
        _ => Count >= GameDef.MAX_ONE_RUNE_NUM,
    };

    public override void onPanelTutorial(int[] parm)
    {
        switch (parm)
        {
            case [1, ..]:
                item.ItemId = RuneShelf.LessonRune;
                if (!isPlayingFx && Record is { } rune)
                    _ = CoroutineWorker + coCraft(rune);
                break;
            case [2, ..]:
                _ = CoroutineWorker + coClickClose();
                break;
            case [3, ..] when Record is SingleWeapon:
                RefineForLesson();
                break;
        }
    }

    public override void onPanelWaitTutorial(int[] parm)
    {
        if (parm is [4, ..] && !isPlayingFx)
            CompleteTutorialStep();
    }

    private static PYXKelmMsgbox ExplainLock(int feature) => SceneGlobal.RequestMsgbox_Confirm(FunctionStateManager.GetFunctionComment(feature));

    private void BindWorkshop()
    {
        Bind(btnFuncJoin, FunctionStateManager.FUNCTION_TYPE_MARK, coClickJoin);
        Bind(btnFuncBreak, FunctionStateManager.FUNCTION_TYPE_BREAK, coClickBreak);
        Bind(btnFuncRefine0, FunctionStateManager.FUNCTION_TYPE_WEAPON_REFINE, record => coClickRefine(record, Refine_ACK.UpgradeStone));
        Bind(btnFuncRefine1, FunctionStateManager.FUNCTION_TYPE_WEAPON_REFINE, record => coClickRefine(record, Refine_ACK.Diamond));

        void Bind(aFuncButton button, int feature, Func<IEquipment, IEnumerator> work) => UIEvent(button.buttonObject).runClick = _ => coClick(feature, work);
    }

    private IEnumerator coClick(int feature, Func<IEquipment, IEnumerator> work)
    {
        if (isPlayingFx)
            yield break;
        if (!IsOpen(feature))
            yield return ExplainLock(feature);
        else if (Record is { } record)
            yield return work(record);
    }

    private IEnumerator coClickJoin(IEquipment record)
    {
        if (ShowType == eShowType.DESTORY_RECOVER)
        {
            UndoBreak(record);
            PlayEffectRevert(IsRune ? fxRevertBreakRn : fxRevertBreakWp);
            yield break;
        }
        yield return coCraft(record);
    }

    private IEnumerator coCraft(IEquipment record)
    {
        if (IsAtLimit)
        {
            yield return SceneGlobal.RequestMsgbox_Confirm(GameData.GetCommonString(LimitText));
            yield break;
        }
        if (m_craft < record.Fusion)
        {
            yield return MsgboxCase.Instance.coRewardNotEnough(GameDef.REWARD_TYPE_CRAFTING);
            yield break;
        }
        seCraft.Play();
        yield return coHold(eShowType.COMPOSE_RECOVER, 1, -record.Fusion, PlayEffectJoin);
    }

    private IEnumerator coClickBreak(IEquipment record)
    {
        var undoes = ShowType == eShowType.COMPOSE_RECOVER;
        if (!undoes && !ClientPrefs.NotificationWeapon)
        {
            var warning = SceneGlobal.RequestMsgbox_Disassemble(BreakWarning, HeroesInNeed());
            yield return warning;
            if (warning.ack != MsgboxAck.Yes)
                yield break;
        }
        if (IsLastLentCopy)
        {
            yield return SceneGlobal.RequestMsgbox_Confirm(GetUIString(LentText));
        }
        else if (undoes)
        {
            seCraftRecover.Play();
            Apply(eShowType.EQUIP, -1, record.Fusion);
            PlayEffectRevert(IsRune ? fxRevertJoinRn : fxRevertJoinWp);
        }
        else if (Count > 0)
        {
            seCardBreak.Play();
            yield return coHold(eShowType.DESTORY_RECOVER, -1, record.Division, PlayEffectBreak);
        }
    }

    /// <summary>Sends what was held before and holds the new thing. When the old one didn't come through, the server's numbers are back instead.</summary>
    private IEnumerator coHold(eShowType mode, int copies, int material, Action playEffect)
    {
        if (SendHeld() is { } order)
        {
            yield return order;
            if (!order.IsDone)
            {
                (Count, m_craft) = (Record?.Count ?? 0, PlayerGlobal.Instance.Crafting);
                MarkUIDirty();
                yield break;
            }
        }
        Apply(mode, copies, material);
        playEffect();
    }

    private WorkshopOrder? SendHeld()
    {
        var order = ShowType switch
        {
            eShowType.COMPOSE_RECOVER => WorkshopOrder.Craft(Kind, ItemId),
            eShowType.DESTORY_RECOVER => WorkshopOrder.Break(Kind, ItemId, 1),
            _ => null,
        };
        if (order is not null)
            ShowType = eShowType.EQUIP;
        return order;
    }

    private void Apply(eShowType mode, int copies, int material) => (ShowType, Count, m_craft) = (mode, Count + copies, m_craft + material);

    private void UndoBreak(IEquipment record)
    {
        seCardBreakRecover.Play();
        Apply(eShowType.EQUIP, 1, -record.Division);
    }

    private IEnumerator coClickClose()
    {
        if (isPlayingFx)
            yield break;
        // Only the first variant of a unique weapon can be crafted from nothing.
        if (ShowType == eShowType.DESTORY_RECOVER && Count == 0 && Record is SingleWeapon { IsUnique: true, PrefixID: not 1 } variant)
        {
            var box = SceneGlobal.RequestMsgbox_YesNo(GetUIString(LastCopyText));
            yield return box;
            if (box.ack != MsgboxAck.Yes)
            {
                UndoBreak(variant);
                MarkUIDirty();
                yield break;
            }
        }
        // With the answer the records are up to date, for whatever is opened next.
        if (SendHeld() is { } order)
            yield return order;
        yield return coFlyOut();
    }

    /// <summary>Heroes with a page that holds every copy. The page that is being filled doesn't count.</summary>
    private int[] HeroesInNeed() => [.. ManagerHero.Instance.GetSortHeros(0, true, false).Where(NeedsEveryCopy).Select(static hero => hero.ID)];

    private bool NeedsEveryCopy(SingleHero hero) => IsRune
        ? Enumerable.Range(0, hero.RunePageCount).Any(page => hero.GetRunePage(page)!.GetEquipCountByRuneID(ItemId, GameDef.MAX_HERO_RUNE_EQUIP_NUM) >= Count)
        : Enumerable.Range(0, hero.GetWeaponPageCount()).Any(page => !IsBeingFilled(hero, page) && HoldsEveryCopy(hero.GetWeaponPage(page)!));

    private bool IsBeingFilled(SingleHero hero, int page) => hero.ID == item.HeroID && page == item.EquipID;

    private bool HoldsEveryCopy(SingleEquipWeapon page) => page.GetEquippedCount(ItemId) >= Count;
}
