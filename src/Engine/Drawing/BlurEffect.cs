namespace Runemarch.Engine.Drawing;

/// <summary>On a camera: while enabled it blurs what is drawn up to that camera.</summary>
public sealed class BlurEffect : Component
{
    private readonly Material material = new("blur");
    private Camera? camera;

    /// <summary>Every backend can.</summary>
    public bool IsSupported => true;

    /// <summary>0 is sharp, 2.5 very soft.</summary>
    public float Size
    {
        get => material.GetFloat("_Size");
        set => material.SetFloat("_Size", value);
    }

    protected internal override void OnEnabled()
    {
        camera = Get<Camera>();
        camera?.Effects.Add(material);
    }

    protected internal override void OnDisabled() => camera?.Effects.Remove(material);
}
