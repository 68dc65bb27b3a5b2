/*
 * Turns a design row into a rune that can be searched, scored and shown, and adds the player's
 * holdings to it. The base constructor passes each stat through Add, which records it both as bits
 * in AbilityFlag and as an entry in Ability. CalRuneScore rates those bits against the row of an
 * equip case, and GetAttrValue looks through the entries. SingleRune adds the count, the marks and
 * the list of heroes that wear the rune, which change while the design values stay fixed.
 */
namespace Runemarch.Client.Data;

/// <summary>A rune as its design row describes it.</summary>
public class SingleRuneBase
{
    private const int QUEST = 1;

    public SingleRuneBase(RunesGameData row)
    {
        ID = row.id;
        Name = row.Name;
        Description = row.Description;
        Cost = row.Cost;
        Rarity = row.Rarity;
        Division = row.Division;
        Fusion = row.Fusion;
        RuneFlag = row.Flag;
        Shape = row.Shape;
        UniqueHeroID = row.HeroID;
        Type = row.Type;

        // Most stats carry two bits, one shared by the v and p forms and one of their own, so a
        // search for uHp finds either form. With vHp 50 and pHp 0 only uHp and vHp are set. The
        // order of these calls is the order of Ability, and so decides which entry GetAttrValue
        // meets first.
        vHp = Add(EnumSearchRuneFlags.uHp | EnumSearchRuneFlags.vHp, row.vHp);
        pHp = Add(EnumSearchRuneFlags.uHp | EnumSearchRuneFlags.pHp, row.pHp);
        vAttackDamage = Add(EnumSearchRuneFlags.uAttackDamage | EnumSearchRuneFlags.vAttackDamage, row.vAttackDamage);
        pAttackDamage = Add(EnumSearchRuneFlags.uAttackDamage | EnumSearchRuneFlags.pAttackDamage, row.pAttackDamage);
        vAttackResistance = Add(EnumSearchRuneFlags.uAttackResistance | EnumSearchRuneFlags.vAttackResistance, row.vAttackResistance);
        pAttackResistance = Add(EnumSearchRuneFlags.uAttackResistance | EnumSearchRuneFlags.pAttackResistance, row.pAttackResistance);
        vAttackPenetration = Add(EnumSearchRuneFlags.uAttackPenetration | EnumSearchRuneFlags.vAttackPenetration, row.vAttackPenetration);
        pAttackPenetration = Add(EnumSearchRuneFlags.uAttackPenetration | EnumSearchRuneFlags.pAttackPenetration, row.pAttackPenetration);
        vMagicDamage = Add(EnumSearchRuneFlags.uMagicDamage | EnumSearchRuneFlags.vMagicDamage, row.vMagicDamage);
        pMagicDamage = Add(EnumSearchRuneFlags.uMagicDamage | EnumSearchRuneFlags.pMagicDamage, row.pMagicDamage);
        vMagicResistance = Add(EnumSearchRuneFlags.uMagicResistance | EnumSearchRuneFlags.vMagicResistance, row.vMagicResistance);
        pMagicResistance = Add(EnumSearchRuneFlags.uMagicResistance | EnumSearchRuneFlags.pMagicResistance, row.pMagicResistance);
        vMagicPenetration = Add(EnumSearchRuneFlags.uMagicPenetration | EnumSearchRuneFlags.vMagicPenetration, row.vMagicPenetration);
        pMagicPenetration = Add(EnumSearchRuneFlags.uMagicPenetration | EnumSearchRuneFlags.pMagicPenetration, row.pMagicPenetration);
        // From here on a stat has a single form and therefore only its own bit.
        vLifeRecover = Add(EnumSearchRuneFlags.vLifeRecover, row.vLifeRecover);
        vLifeSteal = Add(EnumSearchRuneFlags.vLifeSteal, row.vLifeSteal);
        vAttackReflect = Add(EnumSearchRuneFlags.vAttackReflect, row.vAttackReflect);
        vJumpDollor = Add(EnumSearchRuneFlags.vJumpDollor, row.vJumpDollor);
        vTrueDamage = Add(EnumSearchRuneFlags.vTrueDamage, row.vRealHurt);
        vShield = Add(EnumSearchRuneFlags.vShield, row.vShield);
        vPCriticalStrike = Add(EnumSearchRuneFlags.vPCriticalStrike, row.pCriticalStrike);

        // Joins the rarity to the stat bits, so one mask can ask for both. A rarity not named here
        // counts as zCommon.
        AbilityFlag |= Rarity switch
        {
            GameDef.RUNE_RARITY_RARE => EnumSearchRuneFlags.zRare,
            GameDef.RUNE_RARITY_EPIC => EnumSearchRuneFlags.zEpic,
            GameDef.RUNE_RARITY_UNIQUE => EnumSearchRuneFlags.zUnique,
            _ => EnumSearchRuneFlags.zCommon,
        };
    }

    public int ID { get; }
    public string Name { get; }
    public string Description { get; }
    public int Cost { get; }
    public int Rarity { get; }
    public int Division { get; }
    public int Fusion { get; }
    public int RuneFlag { get; }
    public int Shape { get; }
    public int UniqueHeroID { get; }
    public int Type { get; }

    public int vHp { get; }
    public int pHp { get; }
    public int vAttackDamage { get; }
    public int pAttackDamage { get; }
    public int vAttackResistance { get; }
    public int pAttackResistance { get; }
    public int vAttackPenetration { get; }
    public int pAttackPenetration { get; }
    public int vMagicDamage { get; }
    public int pMagicDamage { get; }
    public int vMagicResistance { get; }
    public int pMagicResistance { get; }
    public int vMagicPenetration { get; }
    public int pMagicPenetration { get; }
    public int vLifeRecover { get; }
    public int vLifeSteal { get; }
    public int vAttackReflect { get; }
    public int vJumpDollor { get; }
    public int vTrueDamage { get; }
    public int vShield { get; }
    public int vPCriticalStrike { get; }

    public EnumSearchRuneFlags AbilityFlag { get; private set; }
    public List<cRuneAbility> Ability { get; } = [];

    /// <summary>
    /// Tests one bit, so other flags don't disturb it: RuneFlag 3 is a quest rune, 2 is not.
    /// </summary>
    public bool isQuest => (RuneFlag & QUEST) != 0;
    public bool IsUnique => Rarity == GameDef.RUNE_RARITY_UNIQUE;

    /// <summary>The value of the first ability that is one of these; 0 when there is none.</summary>
    public int GetAttrValue(EnumSearchRuneFlags flag)
    {
        // A mask may name several stats; the values aren't summed, the earliest match in Ability
        // wins.
        foreach (var ability in Ability)
        {
            if ((ability.AttrFlag & flag) != 0)
                return ability.AttrValue;
        }
        return 0;
    }

    public bool IsMatch(IEnumerable<string> matches) => SearchWords.AllIn(Name, matches);

    /// <summary>How well the rune suits an equip case: lower is better, <see cref="EquipScore.Unsuitable"/> not at all.</summary>
    public float CalRuneScore(int equipCase) =>
        GameData.Instance.GetAutoRuneData(equipCase) is not { } row
            ? EquipScore.Unsuitable
            : EquipScore.Rate(
                (int)AbilityFlag, row.Parameters, (int)(EnumSearchRuneFlags.zAll | EnumSearchRuneFlags.uAll), allowedEntries: 15);

    /// <summary>
    /// Hands the value back in either case, so the constructor can record a stat and assign its
    /// property in one step.
    /// </summary>
    private int Add(EnumSearchRuneFlags flag, int value)
    {
        // A stat of zero leaves no bit and no entry, which keeps searches and ability lists to
        // what the rune really changes. Negative values are recorded.
        if (value == 0)
            return value;
        AbilityFlag |= flag;
        var ability = new cRuneAbility();
        ability.SetAbility(flag, value);
        // TextOf needs the ability's AttrFlag, so SetAbility has to come first. Both texts begin
        // as the same string.
        ability.AbilityText = ability.FormatText = cRuneAbility.TextOf(ability.AttrFlag, value);
        Ability.Add(ability);
        return value;
    }
}

/// <summary>With what the player has of it.</summary>
public sealed class SingleRune(RunesGameData row) : SingleRuneBase(row), IEquipment
{
    /// <summary>
    /// Ids of the heroes that wear the rune, each at most once, however many of a hero's pages hold
    /// it.
    /// </summary>
    private readonly List<int> _equipHeroList = [];

    public int Count { get; set; }
    public bool Lock { get; set; }
    public bool IsOwned { get; set; }
    public bool IsSelected { get; set; }

    /// <summary>
    /// Reachable only through IEquipment; gives the same bits that CalRuneScore rates.
    /// </summary>
    int IEquipment.AbilityBits => (int)AbilityFlag;

    public void Clear()
    {
        Count = 0;
        IsOwned = false;
        IsSelected = false;
        _equipHeroList.Clear();
    }

    public void AddEquipList(int heroId)
    {
        // Without this check a second page would add the hero again, and a single removal would
        // leave one entry behind.
        if (!_equipHeroList.Contains(heroId))
            _equipHeroList.Add(heroId);
    }

    /// <summary>
    /// Removes the hero altogether, even if it was added for two pages; an id that isn't listed
    /// changes nothing.
    /// </summary>
    public void RemoveEquipList(int heroId) => _equipHeroList.Remove(heroId);

    /// <summary>
    /// This is the live list, not a copy: Clear empties it for whoever holds it, and adding or
    /// removing a hero during a foreach over it makes the loop throw.
    /// </summary>
    public List<int> GetEquipList() => _equipHeroList;
}
