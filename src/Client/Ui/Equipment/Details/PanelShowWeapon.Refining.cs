using System.Collections;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Equipment;

// A copy of a unique weapon becomes another of its nine variants, also on the pages where it stands.
public sealed partial class PanelShowWeapon
{
    /// <param name="Before">The page's weapons when the request left: the server's news takes the old copy off before the reply names the new one.</param>
    private sealed record PagePatch(SingleHero Hero, SingleEquipWeapon Page, int[] Before);

    private const int RefineWarning = 2;

    public PYXUIPlaysound seRefine = null!;

    private static int RefinePrice(int way) => GameData.GetUseNumValue(
        way == Refine_ACK.Diamond ? UseNumGameData.USE_NUM_TYPE_CHANGE_WEAPON_GOLD : UseNumGameData.USE_NUM_TYPE_CHANGE_WEAPON_UPGRADE_STONE, 0);

    private IEnumerator coClickRefine(IEquipment record, int way)
    {
        if (IsLastLentCopy)
            yield return SceneGlobal.RequestMsgbox_Confirm(GetUIString(LentText));
        else if (record is not SingleWeapon { IsUnique: true } || Count == 0)
            yield break;
        else if (way == Refine_ACK.UpgradeStone && PlayerGlobal.Instance.UpgradeStone < RefinePrice(way))
            yield return MsgboxCase.Instance.coRewardNotEnough(GameDef.REWARD_TYPE_UPGRADE_STONE);
        else if (way == Refine_ACK.Diamond && ManagerPayStore.Instance.nTotalPoint < RefinePrice(way))
            yield return MsgboxCase.Instance.coGoldNotEnough();
        else
            yield return coWarnAndRefine(way);
    }

    private IEnumerator coWarnAndRefine(int way)
    {
        if (!ClientPrefs.NotificationWeapon)
        {
            var warning = SceneGlobal.RequestMsgbox_Disassemble(RefineWarning, HeroesInNeed());
            yield return warning;
            if (warning.ack != MsgboxAck.Yes)
                yield break;
        }
        yield return coRefine(way);
        MarkLists();
    }

    /// <summary>A lesson doesn't wait for the server to show what happens.</summary>
    private void RefineForLesson()
    {
        seRefine.Play();
        PlayerGlobal.Instance.UpgradeStone -= RefinePrice(Refine_ACK.UpgradeStone);
        _ = CoroutineWorker + coRefine(Refine_ACK.UpgradeStone);
        PlayEffectRefine(fxRefine0);
    }

    private IEnumerator coRefine(int way)
    {
        if (NetManager.Instance.IsBlocking)
            yield break;
        var (old, patches, copies) = (ItemId, ListPatches(), CopiesOfVariants());
        var request = new FlashAsyncRequest(Protocol.CMD_WEAPON);
        request.WriteUInt8(WEAPON_ACK.WEAPON_CMD_CHANGETYPE);
        request.WriteUInt32((uint)ItemId);
        request.WriteUInt8((byte)way);
        isPlayingFx = true;
        var isRefined = false;
        yield return MsgboxCase.coAskServer(request, () => isRefined = true);
        if (!isRefined)
        {
            if (request.response is null)
                _ = SceneGlobal.Instance.CoroutineWorker + coFindRefined(old, patches, copies, SceneGlobal.Instance.Stay, Time.Frame);
            isPlayingFx = false;
            yield break;
        }
        TakeRefined(old, (int)request.response!.ReadUInt32(), patches);
        seRefine.Play();
        PlayEffectRefine(way == Refine_ACK.Diamond ? fxRefine1 : fxRefine0);
    }

    /// <summary>The link broke under the answer. Once it is back, the copies tell whether the weapon was refined, and into what.</summary>
    private IEnumerator coFindRefined(int old, List<PagePatch> patches, Dictionary<int, int> before, int stay, int since)
    {
        while (stay == SceneGlobal.Instance.Stay && !PlayerGlobal.Instance.IsServerModuleTouched(eServerModule.Weapon, since))
            yield return null;
        if (stay != SceneGlobal.Instance.Stay || before.Keys.FirstOrDefault(id => CopiesOf(id) > before[id]) is not (> 0 and var refined))
            yield break;
        TakeRefined(old, refined, patches);
        PanelManager.Instance.MarkPanelDirty(ShowWeaponPram.PanelName);
    }

    private void TakeRefined(int old, int refined, List<PagePatch> patches)
    {
        patches.ForEach(patch => Replace(patch, old, refined));
        if (ItemId == old)
            (item.ItemId, Count) = (refined, CopiesOf(refined));
    }

    private Dictionary<int, int> CopiesOfVariants() => Record is SingleWeapon weapon
        ? Enumerable.Range(weapon.GetOrignalID() + 1, GameDef.WEAPON_PREFIX_NUM).ToDictionary(static id => id, CopiesOf)
        : [];

    private static int CopiesOf(int weapon) => ManagerWeapon.Instance.GetItem(weapon)?.Count ?? 0;

    private List<PagePatch> ListPatches() =>
    [
        .. from hero in ManagerHero.Instance.GetSortHeros(0, true, false)
           from index in Enumerable.Range(0, hero.GetWeaponPageCount())
           let page = hero.GetWeaponPage(index)!
           where page.EquipList.Contains(ItemId) && (IsBeingFilled(hero, index) || HoldsEveryCopy(page))
           select new PagePatch(hero, page, [.. page.EquipList]),
    ];

    private static void Replace(PagePatch patch, int old, int refined)
    {
        var (hero, page, weapons) = patch;
        weapons[Array.IndexOf(weapons, old)] = refined;
        page.EquipList.Clear();
        page.EquipList.AddRange(weapons);
        hero.Save();
    }
}
