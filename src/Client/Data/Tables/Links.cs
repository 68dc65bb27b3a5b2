using Runemarch.Engine;

namespace Runemarch.Client.Data;

/// <summary>What the records ask of the managers that keep them. The managers register themselves at start.</summary>
public interface IRecords
{
    IReadOnlyList<SingleHero> Heroes { get; }
    SingleHero? GetHero(int id);
    SingleSkin? GetSkin(int skinID);
    /// <summary>What the shop asks for the hero in gold and in money; -1 where it doesn't sell it.</summary>
    (int Gold, int Money) GetHeroPrice(int heroID);
    /// <summary>The player's mask of open rune slots has this one.</summary>
    bool CheckSlotLimit(int pos);
    /// <summary>Fills the loadouts that still need it, once everything they are made of has arrived.</summary>
    void AutoEquip();

    /// <summary>By ascending id, like the runes.</summary>
    IReadOnlyList<SingleWeapon> Weapons { get; }
    SingleWeapon? GetWeapon(int id);
    /// <summary>The first owned record of a unique weapon, whatever its prefix; 0 when there is none.</summary>
    int GetUniqueWeaponID(int OrignalID);

    IReadOnlyList<SingleRune> Runes { get; }
    SingleRune? GetRune(int id);

    SingleSkill? GetSkill(int id);
    SingleStage? GetStage(int id);
}

public static class Records
{
    private static readonly WorldValue<IRecords> current = new(static () => new NoRecords());

    public static IRecords Current { get => current.Value; set => current.Value = value; }

    /// <summary>Without a player the tables alone answer: a battle still knows what every weapon does.</summary>
    private sealed class NoRecords : IRecords
    {
        private readonly Dictionary<int, SingleWeapon> weapons = [];

        public IReadOnlyList<SingleHero> Heroes => [];
        public IReadOnlyList<SingleWeapon> Weapons => [];
        public IReadOnlyList<SingleRune> Runes => [];
        public SingleHero? GetHero(int id) => null;
        public SingleSkin? GetSkin(int skinID) => null;
        public (int Gold, int Money) GetHeroPrice(int heroID) => (-1, -1);
        public bool CheckSlotLimit(int pos) => false;
        public void AutoEquip() { }
        public int GetUniqueWeaponID(int OrignalID) => 0;
        public SingleRune? GetRune(int id) => null;
        public SingleSkill? GetSkill(int id) => null;
        public SingleStage? GetStage(int id) => null;

        public SingleWeapon? GetWeapon(int id)
        {
            if (!weapons.TryGetValue(id, out var weapon) && WeaponDataPacket.Instance.GetData(id) is { } row)
                weapons[id] = weapon = new SingleWeapon(row, null);
            return weapon;
        }
    }
}

/// <summary>The few things that the player's data sends by itself. The connection registers itself at start.</summary>
public interface IDataSender
{
    void SendSimpleCommand2(int type, int value1, int value2);
    /// <summary>Uploads one synchronised value without waiting for an answer.</summary>
    void SendSyncValue(int index, ReadOnlySpan<byte> value);
}

public static class DataSender
{
    private static readonly WorldValue<IDataSender?> current = new();

    public static IDataSender? Current { get => current.Value; set => current.Value = value; }
}

/// <summary>Turns the server's seconds into the player's time. The clock that follows the server registers itself.</summary>
public static class ServerClock
{
    private static readonly WorldValue<Func<long, DateTime>> toLocalTime =
        new(static () => static seconds => DateTime.UnixEpoch.AddSeconds(seconds).ToLocalTime());

    public static Func<long, DateTime> ToLocalTime { get => toLocalTime.Value; set => toLocalTime.Value = value; }
}
