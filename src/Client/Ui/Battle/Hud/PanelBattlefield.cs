using System.Numerics;
using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Battle;

/// <summary>Lies over the board and holds the hit-point bars of its units.</summary>
public sealed class PanelBattlefield : PanelBase
{
    public HPHandler _hpInstance = null!;
    public SceneObject _hpContainer = null!;

    public HPHandler? RequestHP()
    {
        var bar = _hpInstance.Object.Copy(_hpContainer);
        bar.LocalPosition = Vector3.Zero;
        bar.LocalScale = Vector3.One;
        return bar.Get<HPHandler>();
    }

    protected override void OnPanelAwake()
    {
    }

    protected override void OnPanelStart()
    {
    }

    protected override void OnPanelEnable()
    {
    }

    protected override void OnPanelDisable()
    {
    }

    protected override void OnPanelDestroy()
    {
    }
}
