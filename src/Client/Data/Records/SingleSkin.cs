namespace Runemarch.Client.Data;

/// <summary>A look that the player has or could buy. A hero's first look comes with the hero.</summary>
public sealed class SingleSkin
{
    private bool _isBought;

    public SingleSkin(SingleHero? owner, SkinGameData row)
    {
        Hero = owner;
        ID = row.id;
        heroID = row.HeroID;
        monID = row.MonsterID;
        name = row.SkinName;
        // A look without a place among a hero's looks is found by its own id instead.
        indexInHero = row.IndexInHero < 0 || row.HeroID == 0 ? -row.id : row.IndexInHero;
        Icon = row.Icon;
        SelectIcon = row.SelectIcon;
    }

    public int ID { get; }
    public SingleHero? Hero { get; }
    public int heroID { get; set; }
    public int monID { get; set; }
    public string name { get; set; }
    public int indexInHero { get; set; }
    public int Icon { get; set; }
    public int SelectIcon { get; set; }

    public bool isBought
    {
        get => _isBought;
        set => _isBought = value || indexInHero == 0;
    }

    public void Clear() => isBought = false;

    public bool GetIsHeroBought() => Records.Current.GetHero(heroID) is { isBought: true };
}
