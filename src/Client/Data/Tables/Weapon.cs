namespace Runemarch.Client.Data;

/// <summary>A weapon of the battle store.</summary>
public class WeaponGameData : DesignDataItem
{
    public const int FLAG_SHOSE = 1;
    public const int FLAG_QUEST_CARD = 2;
    public const int FLAG_CONSUMABLE = 4;

    [DesignIcon(IconDefineGameData.ICON_DEF_WEAPON)] public int Shape;
    [DesignText(IsRequired = true)] public string Name = "";
    public int Flag;
    public int Price;

    public int vRealHurt, vHp;
    public int vAttackDamage, vAttackResistance, vAttackPenetration;
    public int vMagicDamage, vMagicResistance, vMagicPenetration;
    public int vLifeRecover, vLifeSteal, vAttackReflect;
    public int vSpeed, vMp;

    public int Rarity;
    /// <summary>The only hero that can use it; 0 any.</summary>
    [DesignReference(typeof(HeroDataPacket))] public int Hero;
    public int Type;
    [DesignReference(typeof(BuffDataPacket))] public int[] Buff = [];

    /// <summary>The skill slot that the weapon takes over.</summary>
    public int InsteadSkill;
    /// <summary>Which entry (from 1) of the unit's skills goes there.</summary>
    public int InsteadSpot;
    /// <summary>Weapons that this one is made of.</summary>
    [DesignReference(typeof(WeaponDataPacket))] public int[] Units = [];
    [DesignText] public string Description = "";
    public int Division, Fusion;
}

public sealed class WeaponDataPacket : DesignDataTable<WeaponDataPacket, WeaponGameData>;

/// <summary>A prefix of unique weapons, with what it adds.</summary>
public class HeadWeaponGameData : DesignDataItem
{
    [DesignText(IsRequired = true)] public string Prefix = "";
    public int vRealHurt, vHp;
    public int vAttackDamage, vAttackResistance, vAttackPenetration;
    public int vMagicDamage, vMagicResistance, vMagicPenetration;
    public int vLifeRecover, vLifeSteal, vAttackReflect;
    public int vSpeed, vMp, vShield;
}

public sealed class HeadWeaponDataPacket : DesignDataTable<HeadWeaponDataPacket, HeadWeaponGameData>;

/// <summary>Which weapons an automatic loadout prefers. The id is the equip case.</summary>
public class AutoWeaponGameData : DesignDataItem
{
    [DesignText] public string EquipCase = "";
    [DesignDataMapping(arraySize: 5), DesignReference(typeof(WeaponDataPacket))] public int[] Equip = new int[5];
    [DesignDataMapping(arraySize: 15)] public int[] AtkParameters = new int[15];
    [DesignDataMapping(arraySize: 15)] public int[] DefParameters = new int[15];
}

public sealed class AutoWeaponDataPacket : DesignDataTable<AutoWeaponDataPacket, AutoWeaponGameData>;
