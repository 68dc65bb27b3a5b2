using System.Numerics;
using Runemarch.Engine;
using Xunit;

namespace Runemarch.Tests.Client.Fx;

/// <summary>An empty game for effects, stepped by the test.</summary>
public abstract class FxTest : IDisposable
{
    private readonly World.Scope scope;

    protected FxTest() => scope = Host.Enter();

    protected Host Host { get; } = new();

    public void Dispose()
    {
        Host.Dispose();
        scope.Dispose();
        GC.SuppressFinalize(this);
    }

    /// <summary>A component with its values set before it wakes, as a template has them.</summary>
    protected static T Put<T>(T component, SceneObject? on = null) where T : Component => (T)(on ?? new SceneObject(typeof(T).Name)).Add(component);

    protected static void Near(Vector3 expected, Vector3 actual, float within = 0.001f) =>
        Assert.True(Vector3.Distance(expected, actual) <= within, $"{actual} is not {expected}");

    protected void Wait(double seconds, double frame = 0.05)
    {
        for (var frames = Math.Round(seconds / frame); frames > 0; frames--)
            Host.Step(frame);
    }
}
