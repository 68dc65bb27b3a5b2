using System.Numerics;

namespace Runemarch.Engine;

/// <summary>Easing by strength: the same path at every frame rate.</summary>
public static class Spring
{
    /// <summary>Goes from one value towards another; e^(-strength · dt) of the way is left.</summary>
    public static float Interpolate(float from, float to, float strength, float dt) => to + (from - to) * MathF.Exp(-strength * dt);

    public static Vector3 Interpolate(Vector3 from, Vector3 to, float strength, float dt) => to + (from - to) * MathF.Exp(-strength * dt);

    /// <summary>What is left of a velocity.</summary>
    public static float Damp(float velocity, float strength, float dt) => velocity * MathF.Exp(-strength * dt);

    public static Vector2 Damp(Vector2 velocity, float strength, float dt) => velocity * MathF.Exp(-strength * dt);
}
