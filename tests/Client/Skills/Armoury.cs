using Runemarch.Client.Data;

namespace Runemarch.Tests.Client.Skills;

/// <summary>Knows every weapon of the game and nothing else of a player.</summary>
internal sealed class Armoury : IRecords
{
    private readonly Dictionary<int, SingleWeapon> weapons = [];

    public IReadOnlyList<SingleHero> Heroes => [];
    public IReadOnlyList<SingleWeapon> Weapons => [];
    public IReadOnlyList<SingleRune> Runes => [];

    public SingleWeapon? GetWeapon(int id)
    {
        if (!weapons.TryGetValue(id, out var weapon) && WeaponDataPacket.Instance.GetData(id) is { } row)
            weapons[id] = weapon = new SingleWeapon(row, null);
        return weapon;
    }

    public SingleHero? GetHero(int id) => null;
    public SingleSkin? GetSkin(int skinID) => null;
    public (int Gold, int Money) GetHeroPrice(int heroID) => (-1, -1);
    public bool CheckSlotLimit(int pos) => false;
    public void AutoEquip()
    {
    }

    public int GetUniqueWeaponID(int OrignalID) => 0;
    public SingleRune? GetRune(int id) => null;
    public SingleSkill? GetSkill(int id) => null;
    public SingleStage? GetStage(int id) => null;
}
