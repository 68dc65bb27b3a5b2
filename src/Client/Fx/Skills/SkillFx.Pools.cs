using System.Collections;
using System.Numerics;
using Runemarch.Engine;

namespace Runemarch.Client.Fx;

// Copies of effect templates: taken, let go, taken again.
public sealed partial class SkillFx
{
    private const double FadeCheckSeconds = 0.1;

    /// <summary>By the template's number.</summary>
    private readonly Dictionary<int, Pool> objectPool = [];

    private bool enablePool = true;

    /// <summary>Off makes a new copy for every appearance.</summary>
    public static bool EnablePool
    {
        get => Initialize().enablePool;
        set => Initialize().enablePool = value;
    }

    public static SceneObject GetObjectFromPool(int controlId, SceneObject template, string name, Vector3 position, Quaternion rotation, string tag)
    {
        var player = Initialize();
        if (!player.objectPool.TryGetValue(template.InstanceId, out var pool))
            player.objectPool[template.InstanceId] = pool = new Pool(template, player.Object);
        var copy = pool.Get(controlId, position, rotation);
        copy.Name = tag.Length == 0 ? name + "(SkillFx)" : $"{name}(SkillFx)[{tag}]";
        if (template.Layer == Layers.UI)
            ApplyOverlayLayer(copy);
        return copy;
    }

    /// <summary>Gives a copy back, unless another cast has it by now.</summary>
    public static void ReleaseToPool(int controlId, SceneObject copy)
    {
        var player = Initialize();
        if (player.PoolOf(controlId, copy) is { } pool)
            pool.Release(copy, player.enablePool);
    }

    /// <summary>Gives a copy back after some seconds, once its last particles have gone; at once when no time runs here.</summary>
    public static void ReleaseToPool(int controlId, SceneObject copy, float afterSeconds)
    {
        var player = Initialize();
        if (player.IsActiveAndEnabled)
            player.StartRoutine(player.ReleaseToPoolDelay(controlId, copy, afterSeconds));
        else
            ReleaseToPool(controlId, copy);
    }

    /// <summary>Takes a copy back into its pool, also one that is still in use.</summary>
    public static void ForceReleaseToPool(SceneObject copy)
    {
        var player = Initialize();
        foreach (var pool in player.objectPool.Values)
        {
            if (pool.Holds(copy))
                pool.Release(copy, player.enablePool);
        }
    }

    /// <summary>Says at its appearance how long a copy stays: a while, or until its cast is stopped.</summary>
    private void DetermineRelease(int controlId, float duration, SceneObject copy)
    {
        if (copy.Get<SkillFxDurationOverrider>() is { } own)
            duration = own.duration;
        var cast = controlObjects[controlId];
        if (duration > 0)
        {
            cast.effects.Add(copy);
            ReleaseToPool(controlId, copy, duration);
        }
        else
        {
            cast.effectsUndead.Add(copy);
        }
    }

    private IEnumerator ReleaseToPoolDelay(int controlId, SceneObject copy, float afterSeconds)
    {
        yield return new WaitSeconds(afterSeconds);
        if (!IsHeld(controlId, copy))
            yield break;
        if (!copy.Name.Contains(ForceDelete, StringComparison.Ordinal))
        {
            var particles = copy.GetAllBelow<ParticleSystem>(true);
            foreach (var system in particles)
                system.Stop(false);
            do
                yield return new WaitSeconds(FadeCheckSeconds);
            while (IsHeld(controlId, copy) && particles.Exists(static system => system.IsAlive() && system.IsAlive(false)));
        }
        ReleaseToPool(controlId, copy);
    }

    private bool IsHeld(int controlId, SceneObject copy) => PoolOf(controlId, copy) is not null;

    /// <summary>The pool whose copy it is, while this cast holds it.</summary>
    private Pool? PoolOf(int controlId, SceneObject copy)
    {
        if (copy.IsDestroyed)
            return null;
        foreach (var pool in objectPool.Values)
        {
            if (pool.IsHeld(controlId, copy))
                return pool;
        }
        return null;
    }
}
