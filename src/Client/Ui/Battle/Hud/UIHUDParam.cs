using System.Numerics;
using Runemarch.Client.Battle.Board;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Battle;

/// <summary>Kinds of floating items; also the index of a kind's template and pool.</summary>
public enum UIHUDType
{
    Text = 0,
    Weapon = 1,
    Max = 2,
}

/// <summary>Something that is to float up over a unit.</summary>
public class UIHUDParam
{
    public UIHUDType type;

    /// <summary>Middle of the unit's footprint in half cells.</summary>
    public MapVector hashPos;

    /// <summary>Point of the board above the unit.</summary>
    public Vector3 pos;

    public UIHUDParam(MapVector p, int vol, UIHUDType t)
    {
        type = t;
        SetPos(p, vol);
    }

    public void SetPos(MapVector p, int vol)
    {
        hashPos = new MapVector(2 * p.x + vol - 1, 2 * p.y + vol - 1);
        pos = Map.Instance.MapToWorldPoint(p, vol) - new Vector3(0.5f * (vol - 1));
    }

    /// <summary>What floats over the same place waits for one another.</summary>
    public int GetPosHash() => hashPos.x | hashPos.y << 3;
}

public sealed class UIHUDTextParam(MapVector p, int vol) : UIHUDParam(p, vol, UIHUDType.Text)
{
    public UITextType textType;
    public Color textColor;
    public string content = "";
}

public sealed class UIHUDWeaponParam(MapVector p, int vol) : UIHUDParam(p, vol, UIHUDType.Weapon)
{
    public int weaponID;
}
