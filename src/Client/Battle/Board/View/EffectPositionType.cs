namespace Runemarch.Client.Battle.Board;

/// <summary>Where an effect hangs on a figure.</summary>
public enum EffectPositionType
{
    Root = 0,
    Default_2D = 1,
    Default_3D = 2,
    Head_2D = 3,
    Head_3D = 4,
    LeftHand_2D = 5,
    LeftHand_3D = 6,
    RightHand_2D = 7,
    RightHand_3D = 8,
}
