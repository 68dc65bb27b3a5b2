namespace Runemarch.Client.Data;

/// <summary>A rune of a hero's rune page.</summary>
public class RunesGameData : DesignDataItem
{
    [DesignIcon(IconDefineGameData.ICON_DEF_RUNE)] public int Shape;
    public int Rarity;
    [DesignText(IsRequired = true)] public string Name = "";
    [DesignText] public string Description = "";
    public int Flag;
    /// <summary>The only hero that can use it; 0 any.</summary>
    [DesignReference(typeof(HeroDataPacket))] public int HeroID;
    public int Type;
    [DesignReference(typeof(BuffDataPacket))] public int[] Buff = [];
    /// <summary>Above 0: the entry (from 1) of the unit's passive skills that takes the passive's place.</summary>
    public int InsteadSpot;
    public int Cost;

    public int vHp, pHp;
    public int vAttackDamage, pAttackDamage, vAttackResistance, pAttackResistance, vAttackPenetration, pAttackPenetration;
    public int vMagicDamage, pMagicDamage, vMagicResistance, pMagicResistance, vMagicPenetration, pMagicPenetration;
    public int vRealHurt, vLifeSteal, vLifeRecover, vAttackReflect, vJumpDollor, vShield;
    public int pCriticalStrike;
    public int Division, Fusion;
}

public sealed class RunesDataPacket : DesignDataTable<RunesDataPacket, RunesGameData>;

/// <summary>Which rune stats an automatic loadout prefers, best first. The id is the equip case.</summary>
public class AutoRunesGameData : DesignDataItem
{
    [DesignDataMapping(arraySize: 20)] public int[] Parameters = new int[20];
}

public sealed class AutoRunesDataPacket : DesignDataTable<AutoRunesDataPacket, AutoRunesGameData>;
