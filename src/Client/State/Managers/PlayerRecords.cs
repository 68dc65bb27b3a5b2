/*
 * Passes each question on to the manager that holds the answer and keeps nothing itself, so
 * results always reflect the managers' present state and their rules for unknown ids apply here
 * too.
 */
using Runemarch.Client.Data;

namespace Runemarch.Client.State;

/// <summary>The managers, as the records below ask for each other.</summary>
internal sealed class PlayerRecords : IRecords
{
    public IReadOnlyList<SingleHero> Heroes => ManagerHero.Instance.GetItems();

    public IReadOnlyList<SingleWeapon> Weapons => ManagerWeapon.Instance.GetItems();

    public IReadOnlyList<SingleRune> Runes => ManagerRune.Instance.GetItems();

    public SingleHero? GetHero(int id) => ManagerHero.Instance.GetItem(id);

    public SingleSkin? GetSkin(int skinID) => ManagerHero.Instance.GetSkin(skinID);

    /// <summary>
    /// The pair (-1, -1) means that the shop has no offer for the hero. ManagerHero compares with
    /// exactly this pair to put such heroes first among those equal in ownership and wins, so both
    /// places must change together.
    /// </summary>
    public (int Gold, int Money) GetHeroPrice(int heroID) =>
        ManagerShop.Instance.GetItemByHero(heroID) is { } offer ? (offer.nGoldPrice, offer.nMoneyPrice) : (-1, -1);

    public bool CheckSlotLimit(int pos) => ManagerHero.Instance.CheckSlotLimit(pos);

    public void AutoEquip() => ManagerHero.Instance.AutoEquip();

    public SingleWeapon? GetWeapon(int id) => ManagerWeapon.Instance.GetItem(id);

    public int GetUniqueWeaponID(int OrignalID) => ManagerWeapon.Instance.GetUniqueWeaponID(OrignalID);

    public SingleRune? GetRune(int id) => ManagerRune.Instance.GetItem(id);

    public SingleSkill? GetSkill(int id) => ManagerSkill.Instance.GetItem(id);

    public SingleStage? GetStage(int id) => StageManager.Instance.GetItem(id);
}
