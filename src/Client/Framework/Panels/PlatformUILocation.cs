using System.Numerics;
using Runemarch.Engine;

namespace Runemarch.Client.Framework;

/// <summary>A place that content may set apart for another kind of device. This client uses the one for phones.</summary>
public sealed class PlatformUILocation : Component
{
    public enum PlatformEmulation
    {
        None = 0,
        Mobile = 1,
        Standalone = 2,
    }

    [SavedRecord]
    public sealed class Location
    {
        public Vector3 position;

        /// <summary>Degrees.</summary>
        public Vector3 rotation;

        public Vector3 scale;

        public bool Empty => position == default && rotation == default && scale == default;
    }

    public Location mobile = new();
    public Location standalone = new();
    public PlatformEmulation tmp_platformEmulation;

    public Location location
    {
        get => mobile;
        set => mobile = value;
    }

    public void Apply(Location val)
    {
        Object.LocalPosition = val.position;
        Object.LocalEuler = val.rotation;
        Object.LocalScale = val.scale;
    }

    protected override void OnCreated() => Apply(mobile);
}
