using Runemarch.Engine;
using Runemarch.Engine.Drawing;

namespace Runemarch.Client.Framework;

public enum FogMode
{
    Linear = 1,
    Exponential = 2,
    ExponentialSquared = 3,
}

/// <summary>Light and fog of a scene, as its content names them.</summary>
public sealed class SceneRenderSettingConfig : Component
{
    public Texture? LightMapTexture;
    public bool Fog;
    public Color FogColor;
    public FogMode FogMode = FogMode.Linear;
    public float FogDensity;
    public float FogStartDistance;
    public float FogEndDistance;
}
