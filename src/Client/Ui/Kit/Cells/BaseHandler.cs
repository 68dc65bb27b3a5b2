using Runemarch.Engine;

namespace Runemarch.Client.Ui.Kit;

public delegate void ClickCallbackFunc(BaseHandler item);

public delegate void PressCallbackFunc(BaseHandler item);

/// <summary>A cell that tells whoever filled it of clicks and long presses, and carries a value of theirs.</summary>
public class BaseHandler : Component
{
    /// <summary>The one on the cell's own object unless set.</summary>
    public Button? ButtonComponent;

    [NotSaved] public object? parameter;

    private ClickCallbackFunc? _ccb;
    private PressCallbackFunc? _pcb;

    public void SetData(object? data) => parameter = data;

    public void SetClickCallback(ClickCallbackFunc? callback) => _ccb = callback;

    public void SetPressCallback(PressCallbackFunc? callback) => _pcb = callback;

    protected virtual void OnAwake()
    {
    }

    protected override void OnCreated() => OnAwake();

    protected override void OnStart()
    {
        ButtonComponent = ButtonComponent.OrNull() ?? Get<Button>();
        var listener = UIEventListener.Get(this);
        // Who has wired the cell before keeps it.
        listener.onLongPress ??= _ => _pcb?.Invoke(this);
        listener.onClick ??= _ => _ccb?.Invoke(this);
    }
}
