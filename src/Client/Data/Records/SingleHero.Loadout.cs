using System.Buffers.Binary;
using System.Text;
using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.Data;

public sealed partial class SingleHero
{
    private const int FirstDefaultSkill = 9;
    private const int SecondDefaultSkill = 15;

    private bool _isLoaded;
    private bool _isNeedAutoEquip;

    /// <summary>Stores the loadout here and on the server. A hero that the player can't use keeps what is stored.</summary>
    public void Save()
    {
        if (!isEnable)
            return;
        _isLoaded = true;
        try
        {
            var blob = WriteLoadout();
            SyncValueSystem.SetHeroEquip(ID, blob, blob.Length);
            Upload(blob);
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
        }
    }

    /// <summary>
    /// Takes off all pages what the player no longer has, for good: it doesn't come back with the next copy. Nothing happens before
    /// everything has arrived that decides about it.
    /// </summary>
    public void CheckEquipped()
    {
        if (!PlayerGlobal.Instance.IsServerModuleTouched(eServerModule.sEquip, 0) || !FunctionStateManager.Instance.HasFunctionState)
            return;
        var before = CountEquipped();
        _weaponPage.ForEach(static page => page.CheckEquippedList());
        _runePage.ForEach(static page => page.CheckEquipVaild());
        if (CountEquipped() < before)
            Save();
    }

    /// <summary>Reads the stored loadout, once a login unless forced. Without a good one the hero waits for the automatic one.</summary>
    public void Load(bool force)
    {
        if (_isLoaded && !force)
            return;
        _isLoaded = true;
        _isNeedAutoEquip = SyncValueSystem.GetHeroEquip(ID) is not { Length: > 0 } blob || !TryReadLoadout(blob);
    }

    /// <summary>
    /// Reads the stored loadout again when it, or what decides about it, arrived after the hero did. A hero that hasn't
    /// arrived yet reads it then.
    /// </summary>
    public void LoadAgain()
    {
        if (_isLoaded)
            Load(true);
    }

    /// <summary>The server's loadouts of these heroes have been stored; heroes that arrived earlier have read older ones.</summary>
    public static void OnSynchronised(IEnumerable<int> heroIDs)
    {
        foreach (var id in heroIDs)
            Records.Current.GetHero(id)?.LoadAgain();
        PlayerGlobal.Instance.TouchServerModule(eServerModule.SyncData);
        SaveAllAgain();
        Records.Current.AutoEquip();
    }

    /// <summary>The link was lost, or the game closed, and with it perhaps the last change.</summary>
    public static void SaveAllAgain()
    {
        foreach (var hero in Records.Current.Heroes)
        {
            if (SyncValueSystem.IsUnconfirmed(hero.ID) && SyncValueSystem.GetHeroEquip(hero.ID) is { } blob)
                hero.Upload(blob);
        }
    }

    /// <summary>In a stored loadout: one copy of a weapon has become another. Pages that can do with the copies left keep theirs.</summary>
    /// <returns>Whether a page has changed.</returns>
    public static bool ReplaceWeapon(byte[] loadout, int old, int refined, long left)
    {
        var isChanged = false;
        TryRead(loadout, reader =>
        {
            ReadIds(reader, static (_, _) => { });
            for (var pages = reader.ReadByte(); pages > 0; pages--)
            {
                reader.ReadString();
                var copies = new List<int>();
                ReadIds(reader, (_, id) =>
                {
                    if (id == old)
                        copies.Add((int)reader.BaseStream.Position - sizeof(int));
                });
                if (copies.Count <= left)
                    continue;
                BinaryPrimitives.WriteInt32LittleEndian(loadout.AsSpan(copies[0]), refined);
                isChanged = true;
            }
        });
        return isChanged;
    }

    public void AutoEquip()
    {
        // Before the open features are known every rune would be refused, and the empty page stored.
        if (!_isNeedAutoEquip || !isEnable || !FunctionStateManager.Instance.HasFunctionState)
            return;
        _isNeedAutoEquip = false;
        AutoEquipSkill();
        AutoEquipWeapon();
        AutoEquipRune();
        Save();
    }

    public void AutoEquipSkill()
    {
        _summonSkill[0] = FirstDefaultSkill;
        _summonSkill[1] = SecondDefaultSkill;
    }

    public void AutoEquipWeapon()
    {
        SetWeaponPageCount(Math.Max(1, GetWeaponPageCount()));
        _weaponPage[0].AutoEquip(0);
    }

    public void AutoEquipRune()
    {
        RunePageCount = Math.Max(1, RunePageCount);
        _runePage[0].AutoEquip(0);
    }

    private int CountEquipped() => _weaponPage.Sum(static page => page.EquipList.Count) + _runePage.Sum(static page => page.EquipCount);

    private void Upload(byte[] blob)
    {
        DataSender.Current?.SendSyncValue((int)SyncIndex.HeroEquipStart + ID, blob);
        SyncValueSystem.OnSent(ID);
    }

    private byte[] WriteLoadout()
    {
        using var stream = new MemoryStream();
        using var writer = new BinaryWriter(stream, Encoding.UTF8);
        WriteIds(writer, _summonSkill);
        writer.Write((byte)_weaponPage.Count);
        foreach (var page in _weaponPage)
        {
            writer.Write(page.GivenName);
            WriteIds(writer, page.EquipList);
        }
        writer.Write((byte)_runePage.Count);
        foreach (var page in _runePage)
        {
            writer.Write(page.GivenName);
            WriteIds(writer, page.equipRuneID);
        }
        writer.Write((byte)UseWeaponPage);
        writer.Write((byte)UseRunePage);
        writer.Write((byte)UseSkinIndex);
        return stream.ToArray();
    }

    /// <summary>What was read before a damaged place stays.</summary>
    private bool TryReadLoadout(byte[] blob)
    {
        if (TryRead(blob, ReadLoadout) is not { } fault)
            return true;
        Log.Warn("The stored loadout of hero {0} is damaged: {1}", ID, fault.Message);
        return false;
    }

    private static Exception? TryRead(byte[] blob, Action<BinaryReader> read)
    {
        try
        {
            using var reader = new BinaryReader(new MemoryStream(blob), Encoding.UTF8);
            read(reader);
            return null;
        }
        catch (Exception exception) when (exception is IOException or FormatException or ArgumentException)
        {
            return exception;
        }
    }

    private void ReadLoadout(BinaryReader reader)
    {
        ReadIds(reader, SetSummonSkill);

        var weaponPages = reader.ReadByte();
        if (weaponPages > _weaponPage.Count)
            return;
        for (var i = 0; i < weaponPages; i++)
            ReadWeaponPage(reader, _weaponPage[i]);

        var runePages = reader.ReadByte();
        if (runePages > _runePage.Count)
            return;
        // All at once: a rune's hero list follows its last page.
        _runePage.ForEach(page => page.ClearAllEquip());
        for (var i = 0; i < runePages; i++)
            ReadRunePage(reader, _runePage[i]);

        UseWeaponPage = Within(reader.ReadByte(), _weaponPage.Count);
        UseRunePage = Within(reader.ReadByte(), _runePage.Count);
        UseSkinIndex = Within(reader.ReadByte(), SkinList.Count);
    }

    private static void ReadWeaponPage(BinaryReader reader, SingleEquipWeapon page)
    {
        page.PageName = reader.ReadString();
        page.EquipList.Clear();
        ReadIds(reader, (place, id) =>
        {
            if (place < page.SlotLimit)
                page.SetWeapon(id);
        });
    }

    private static void ReadRunePage(BinaryReader reader, SingleEquipRune page)
    {
        page.PageName = reader.ReadString();
        ReadIds(reader, (slot, id) => page.SetRuneID(slot, id));
    }

    private static void WriteIds(BinaryWriter writer, IReadOnlyCollection<int> ids)
    {
        writer.Write((byte)ids.Count);
        foreach (var id in ids)
            writer.Write(id);
    }

    /// <summary>There may be more ids than places: the caller drops the rest.</summary>
    private static void ReadIds(BinaryReader reader, Action<int, int> take)
    {
        var count = reader.ReadByte();
        for (var place = 0; place < count; place++)
            take(place, reader.ReadInt32());
    }

    private static int Within(int index, int count) => index < count ? index : 0;
}
