namespace Runemarch.Client.Data;

/// <summary>A hero as the collection shows it; the unit it fights as comes from the skin it wears.</summary>
public class HeroGameData : DesignDataItem
{
    [DesignText(IsRequired = true)] public string LocalTitle = "";
    public int Sort;
    public int chooseSound;
    public int HeroType;
    [DesignDataMapping(arraySize: 3), DesignReference(typeof(AutoWeaponDataPacket))] public int[] EquipCase = new int[3];
    [DesignIcon(IconDefineGameData.ICON_DEF_WEAPON)] public int[] EquipCasePic = [];
    public int Health, AbilityPower, AttackPower;
    [DesignText] public string OperationDifficulty = "";
    [DesignText] public string Story = "";
}

public sealed class HeroDataPacket : DesignDataTable<HeroDataPacket, HeroGameData>;
