namespace Runemarch.Client.Data;

/// <summary>A look of a hero, and the unit that a hero with this look fights as.</summary>
public class SkinGameData : DesignDataItem
{
    [DesignText(IsRequired = true)] public string SkinName = "";
    [DesignIcon(IconDefineGameData.ICON_DEF_HERO_SKIN)] public int Icon;
    [DesignIcon(IconDefineGameData.ICON_DEF_HERO_FX)] public int SelectIcon;
    [DesignReference(typeof(AudioDataPacket))] public int ChooseSound;
    /// <summary>-1: a picture that belongs to no hero.</summary>
    [DesignReference(typeof(HeroDataPacket))] public int HeroID;
    public int IndexInHero;
    [DesignReference(typeof(MonsterDataPacket))] public int MonsterID;
}

public sealed class SkinDataPacket : DesignDataTable<SkinDataPacket, SkinGameData>
{
    public const int SKIN_MAXNUM = 10;

    private readonly Dictionary<int, SkinGameData?[]> _heroSkin = [];
    private readonly List<SkinGameData> _otherSkin = [];

    public override void OnInit()
    {
        base.OnInit();
        _heroSkin.Clear();
        _otherSkin.Clear();
        // Backwards, so that of two rows with the same place the earlier one stays.
        for (var i = DataList.Count - 1; i >= 0; i--)
            Index(DataList[i]);
    }

    /// <summary>The hero's skin at that index; a negative index names a skin by its id, whatever the hero.</summary>
    public SkinGameData? GetHeroSkin(int heroID, int index)
    {
        if (index < 0)
            return GetData(-index);
        return index < SKIN_MAXNUM && _heroSkin.TryGetValue(heroID, out var skins) ? skins[index] : null;
    }

    public List<SkinGameData> GetOtherSkin() => _otherSkin;

    private void Index(SkinGameData row)
    {
        if (row.HeroID == 0 || row.IndexInHero < 0)
            return;
        if (row.HeroID == -1)
        {
            _otherSkin.Add(row);
            return;
        }
        if (!_heroSkin.TryGetValue(row.HeroID, out var skins))
            _heroSkin[row.HeroID] = skins = new SkinGameData?[SKIN_MAXNUM];
        if (row.IndexInHero < SKIN_MAXNUM)
            skins[row.IndexInHero] = row;
    }
}
