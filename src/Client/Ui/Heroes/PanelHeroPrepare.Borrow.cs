/*
 * Offers the weapons of other players for a match and records which one comes along.
 * BindBorrowPage makes the cells once, and InitBorrowPage then fills them for each hero from
 * ListLenders and SortLenders and takes the first usable offer through Borrow. The choice is kept
 * twice: as the rent pair in ManagerMatch, and as the isSelected mark on the cells, from which
 * UpdateBorrowPage draws the current weapon. Both are written in Borrow, so a change of the choice
 * has to go through it.
 */
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Heroes;

// In a match one weapon of somebody else comes along, beside those of the hero's page.
public sealed partial class PanelHeroPrepare
{
    private const int Lenders = 12;
    private const int NameTries = 20;

    private static readonly Color strangerName = new(0.5f, 1, 1);

    public WeaponSmallHandler btnPickBorrowWeaponTemplate = null!;
    public SceneObject[] rootsBtnBorrowWeapon = [];
    public WeaponSmallHandler btnCurrentBorrowWeapon = null!;

    private WeaponSmallHandler[] btnOnBorrowWeapon = [];

    /// <summary>Those whose weapon the hero can use come first, friends before others, unique weapons before plain ones, and what suits the hero before the rest.</summary>
    public static List<SinglePlayer> SortLenders(IEnumerable<SinglePlayer> lenders, int heroID)
    {
        var weapons = ManagerWeapon.Instance;
        var equipCase = ManagerHero.Instance.GetItem(heroID)?.EquipCase ?? 0;
        // True ranks above false in a descending sort, so a usable weapon of a stranger still
        // beats an unusable one of a friend. The sort is stable: lenders equal in all four keys
        // keep the order they came in.
        return [.. lenders
            .OrderByDescending(lender => weapons.isWeaponUseful(lender.nWeapon, heroID))
            .ThenByDescending(static lender => lender.nRelationType == SinglePlayer.FRIEND_RELATION_TYPE_FRIEND)
            .ThenByDescending(lender => weapons.isUniqueUseful(lender.nWeapon, heroID))
            .ThenBy(lender => weapons.GetItem(lender.nWeapon)?.CalWeaponScore(equipCase, SingleWeapon.ATTACK_LIST, shoes: false))];
    }

    /// <summary>Friends and recommended players who have a weapon to lend; where they are too few, neighbours without a game of their own.</summary>
    public static List<SinglePlayer> ListLenders()
    {
        var people = ManagerFriend.Instance;
        var lenders = people.FriendList.Concat(people.ReCommendList).Where(static player => player is { nWeapon: > 0, bWeaponCanUse: true }).ToList();
        var weapons = GameData.Instance.GetNeighboursWeapons();
        // With 5 real lenders, 7 made-up ones are added. More than 12 real ones are not cut here,
        // since the number of cells limits what is shown. Without neighbours' weapons the list
        // stays short instead of looping forever.
        while (lenders.Count < Lenders && weapons.Length > 0)
            lenders.Add(new SinglePlayer { szName = FindName(lenders), nWeapon = weapons[PyxRandom.Randrange(0, weapons.Length)] });
        return lenders;
    }

    /// <summary>
    /// Draws up to 20 random names until one is not taken. If all are, the last one gets a number:
    /// with 7 lenders in the list it ends in " 8".
    /// </summary>
    private static string FindName(List<SinglePlayer> taken)
    {
        var name = "";
        for (var i = 0; i < NameTries; i++)
        {
            name = RandomNameDataPacket.Instance.GetRandomName(PyxRandom.Randrange(0, int.MaxValue), RandomNameDataPacket.ANY_GROUP);
            if (!taken.Exists(lender => lender.szName == name))
                return name;
        }
        return $"{name} {taken.Count + 1}";
    }

    private void BindBorrowPage()
    {
        btnOnBorrowWeapon = CellCopies.Spread(btnPickBorrowWeaponTemplate, rootsBtnBorrowWeapon);
        btnCurrentBorrowWeapon.InitPressEvent();
    }

    /// <summary>The first offer is taken unless the player chooses another one.</summary>
    private void InitBorrowPage(int heroID)
    {
        // Where nothing can be borrowed the page is hidden, and the rent pair is left untouched.
        if (!CanBorrow)
            return;
        (ManagerMatch.Instance.rentWeapon, ManagerMatch.Instance.rentFriend) = (0, 0);
        btnCurrentBorrowWeapon.SetActive(false);
        var lenders = SortLenders(ListLenders(), heroID);
        for (var i = 0; i < btnOnBorrowWeapon.Length; i++)
        {
            var cell = btnOnBorrowWeapon[i];
            // A lender whose weapon has no record leaves its cell hidden, and the later offers do
            // not move up.
            var isOffer = i < lenders.Count && ManagerWeapon.Instance.GetItem(lenders[i].nWeapon) is not null;
            cell.SetActive(isOffer);
            cell.isSelected = false;
            if (!isOffer)
                continue;
            // Declared inside the loop, so that each click handler keeps its own cell and lender.
            var lender = lenders[i];
            var canUse = ManagerWeapon.Instance.isWeaponUseful(lender.nWeapon, heroID);
            ShowOffer(cell, lender, canUse);
            UIEvent(cell).onClick = _ => OnBorrowWeaponItem(cell, lender, canUse);
            // Usable weapons are sorted to the front, so if the first one doesn't suit the hero,
            // nothing is borrowed in advance.
            if (i == 0 && canUse)
                Borrow(cell, lender);
        }
    }

    private static void ShowOffer(WeaponSmallHandler cell, SinglePlayer lender, bool canUse)
    {
        cell.SetInfo(lender.nWeapon, true);
        // The name is shown letter by letter, so that brackets in it can't act as markup.
        cell.lbName.UsesMarkup = false;
        cell.SetName(lender.szName);
        cell.SetNameColor(lender.nRelationType == SinglePlayer.FRIEND_RELATION_TYPE_NONE ? strangerName : Color.White);
        // The cell's mark for what can be paid serves here for what the hero can use.
        cell.SetEnoughMoney(canUse);
    }

    /// <summary>A tap takes the weapon along, another one tells what it does.</summary>
    private void OnBorrowWeaponItem(WeaponSmallHandler cell, SinglePlayer lender, bool canUse)
    {
        if (cell.isSelected || !canUse)
            ItemCells.ShowDetails(new ShowWeaponPram { ItemId = lender.nWeapon, count = 1 });
        else
            Borrow(cell, lender);
    }

    private void Borrow(WeaponSmallHandler cell, SinglePlayer lender)
    {
        (ManagerMatch.Instance.rentWeapon, ManagerMatch.Instance.rentFriend) = (lender.nWeapon, (int)lender.dwPlayerID);
        // At most one cell stays selected; UpdateBorrowPage relies on that when it takes the first
        // one it finds.
        foreach (var other in btnOnBorrowWeapon)
            other.isSelected = other == cell;
        MarkUIDirty();
    }

    private void UpdateBorrowPage()
    {
        var chosen = Array.Find(btnOnBorrowWeapon, static cell => cell.isSelected);
        btnCurrentBorrowWeapon.SetActive(chosen is not null);
        if (chosen is not null)
            btnCurrentBorrowWeapon.SetInfo(chosen.GetWeaponID(), true);
    }
}
