using System.Numerics;

namespace Runemarch.Client.Ui.Kit;

public enum eShowItemType
{
    WEAPON = 0,
    RUNE = 1,
}

/// <summary>What the pop-up with an item's details offers to do with it.</summary>
public enum eShowType
{
    INFO = 0,
    EQUIP = 1,
    COMPOSE_RECOVER = 2,
    DESTORY_RECOVER = 3,
}

/// <summary>Opens "Panel_show_weapon" with the details of a weapon or a rune.</summary>
public sealed class ShowWeaponPram
{
    public const string PanelName = "Panel_show_weapon";

    public int ItemId;
    public eShowItemType ItemType;
    public eShowType ShowType;
    public int count;

    /// <summary>The item flies out of the cell that was touched.</summary>
    public bool useAnim;

    /// <summary>That cell's place in the world and its local scale.</summary>
    public Vector3 oPos;
    public Vector3 oScale;

    public int HeroID;
    public int EquipID;
}
