using Runemarch.Client.Data;

namespace Runemarch.Tests.Client.BoardActions;

/// <summary>Weapons that a test makes up; the player owns nothing else.</summary>
internal sealed class Armoury(params WeaponGameData[] rows) : IRecords
{
    private readonly SingleWeapon[] weapons = Array.ConvertAll(rows, row => new SingleWeapon(row, null));

    public IReadOnlyList<SingleHero> Heroes => [];

    public IReadOnlyList<SingleWeapon> Weapons => weapons;

    public IReadOnlyList<SingleRune> Runes => [];

    public SingleHero? GetHero(int id) => null;

    public SingleSkin? GetSkin(int skinID) => null;

    public (int Gold, int Money) GetHeroPrice(int heroID) => (-1, -1);

    public bool CheckSlotLimit(int pos) => true;

    public void AutoEquip()
    {
    }

    public SingleWeapon? GetWeapon(int id) => Array.Find(weapons, weapon => weapon.ID == id);

    public int GetUniqueWeaponID(int OrignalID) => 0;

    public SingleRune? GetRune(int id) => null;

    public SingleSkill? GetSkill(int id) => null;

    public SingleStage? GetStage(int id) => null;
}
