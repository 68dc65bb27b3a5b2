using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Tests.Client.Data;

/// <summary>A signed-in player with records made from whatever rows a test fills in, and a server that only listens.</summary>
internal sealed class TestPlayer : IRecords, IDataSender, IDisposable
{
    private readonly Host host = new();
    private readonly World.Scope scope;

    public TestPlayer()
    {
        scope = host.Enter();
        Records.Current = this;
        DataSender.Current = this;
        host.Step(0.1);
        Log.Written += line => Lines.Add(line.Text);
    }

    public List<string> Lines { get; } = [];
    public List<SingleHero> Heroes { get; private set; } = [];
    public List<SingleWeapon> Weapons { get; private set; } = [];
    public List<SingleRune> Runes { get; private set; } = [];
    public int RuneSlots { get; set; } = GameDef.MAX_HERO_RUNE_SLOT;

    /// <summary>Loadouts that were sent, by index.</summary>
    public List<int> Uploads { get; } = [];
    public List<(int Type, int First, int Second)> Commands { get; } = [];

    IReadOnlyList<SingleHero> IRecords.Heroes => Heroes;
    IReadOnlyList<SingleWeapon> IRecords.Weapons => Weapons;
    IReadOnlyList<SingleRune> IRecords.Runes => Runes;

    public void MakeRecords()
    {
        Heroes = [.. HeroDataPacket.Instance.DataList.Select(static row => new SingleHero(row))];
        Weapons = [.. WeaponDataPacket.Instance.DataList.Select(static row => new SingleWeapon(row, null))];
        Runes = [.. RunesDataPacket.Instance.DataList.Select(static row => new SingleRune(row))];
    }

    public static void OpenFeatures(params IEnumerable<int> features)
    {
        var set = new ServerBitArray();
        foreach (var feature in features)
            set.SetBit(feature, true);
        FunctionStateManager.Instance.SetFunctionStateData(set);
    }

    public void Wait(double seconds) => host.Step(seconds);

    public SingleHero? GetHero(int id) => Heroes.Find(hero => hero.ID == id);
    public SingleSkin? GetSkin(int skinID) => Heroes.SelectMany(static hero => hero.SkinList).FirstOrDefault(skin => skin.ID == skinID);
    public (int Gold, int Money) GetHeroPrice(int heroID) => (-1, -1);
    public bool CheckSlotLimit(int pos) => (RuneSlots >> pos & 1) != 0;
    public SingleWeapon? GetWeapon(int id) => Weapons.Find(weapon => weapon.ID == id);
    public int GetUniqueWeaponID(int OrignalID) => 0;
    public SingleRune? GetRune(int id) => Runes.Find(rune => rune.ID == id);
    public SingleSkill? GetSkill(int id) => null;
    public SingleStage? GetStage(int id) => null;

    public void AutoEquip()
    {
        if (!PlayerGlobal.Instance.IsServerModuleTouched(eServerModule.sEquip, 0))
            return;
        Heroes.ForEach(static hero => hero.AutoEquip());
        Heroes.ForEach(static hero => hero.CheckEquipped());
    }

    public void SendSimpleCommand2(int type, int value1, int value2) => Commands.Add((type, value1, value2));

    public void SendSyncValue(int index, ReadOnlySpan<byte> value) => Uploads.Add(index);

    public void Dispose() => scope.Dispose();
}
