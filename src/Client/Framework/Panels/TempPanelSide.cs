using Runemarch.Engine;

namespace Runemarch.Client.Framework;

/// <summary>Pictures for the sides of a wide window, as the content names them. It hides itself.</summary>
public sealed class TempPanelSide : TempPanelAd
{
    public SceneObject? gpBackground_New;
    public Picture? uiBackground_Left;
    public Picture? uiBackground_Right;
    public Picture? uiBackground_Left1;
    public Picture? uiBackground_Right1;
    public SceneObject? gpBackground_Old;
    public SceneObject? gpBackground_Battle;
    public int backGround;
    public int playGround;
    public int loadingMode;
    public bool _isFrameAnim;
}
