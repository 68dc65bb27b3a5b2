using Runemarch.Engine;

namespace Runemarch.Client.Fx;

/// <summary>Where copies appear, and how many.</summary>
public enum Location
{
    Caster = 0,
    /// <summary>One a target, or one that visits them all.</summary>
    Target = 1,
    /// <summary>The aimed cell.</summary>
    GroundCenter = 2,
    /// <summary>Every affected cell.</summary>
    GroundGrid = 3,
    GroundGridExceptCaster = 4,
    GroundGridExceptCenter = 5,
    /// <summary>One for each cell of the way from the caster to the aimed cell.</summary>
    DistanceToGroundCenter = 6,
    /// <summary>Every cell that is hit.</summary>
    HurtPosition = 7,
}

/// <summary>How the delay between the items of a track is measured.</summary>
public enum IncrementDelayType
{
    Default = 0,
    /// <summary>Seconds for each cell away from the caster: a wave.</summary>
    DistanceFromCaster = 1,
    DistanceFromGroundCenter = 2,
}

/// <summary>Who sees and hears a track. In a replay everybody does.</summary>
public enum DisplayScope
{
    All = 0,
    CasterTeam = 1,
    CasterOnly = 2,
}

public enum HardPointLocation
{
    None = 0,
    Root = 1,
    Head = 2,
    WeaponRight = 3,
    WeaponLeft = 4,
}

/// <summary>The layer on which copies lie: over everything, under everything, or where they happen to be.</summary>
public enum Depth
{
    None = 0,
    MostTop = 1,
    MostBottom = 2,
}

public enum Motion
{
    Static = 0,
    /// <summary>Follows the body part.</summary>
    Parent = 1,
    Move = 2,
    Jump = 3,
}

public enum RotationMode
{
    Default = 0,
    Identity = 1,
    Parent = 2,
    FaceTowardGroundCenter = 3,
    FaceTowardCaster = 4,
    FaceTowardPrevTarget = 5,
    FaceTowardNextTarget = 6,
    RandomY = 7,
}

/// <summary>One thing that a skill shows or sounds. A track that is switched off never plays.</summary>
public abstract class BaseTrack : Component
{
    /// <summary>Seconds a copy lives; 0 keeps it until the cast is stopped, less takes the cast's own.</summary>
    public float duration;

    /// <summary>Seconds before the first item; for effects less than 0 takes the cast's own.</summary>
    public float delay;

    /// <summary>Seconds between two items; less than 0 takes the cast's own.</summary>
    public float incrementDelay;

    public IncrementDelayType incrementDelayType;

    public Location location;

    public DisplayScope displayScope;
}

public sealed class EffectTrack : BaseTrack
{
    /// <summary>What is copied for each item.</summary>
    public SceneObject? template;

    public HardPointLocation hardPoint = HardPointLocation.Root;

    public RotationMode rotationMode;

    public Depth depth = Depth.MostTop;

    public Motion motion;

    /// <summary>One copy travels through all targets; on cells each copy starts at the one before.</summary>
    public bool moveChain;

    /// <summary>Cells a second, for flights and hops without a duration.</summary>
    public float speed;

    /// <summary>Goes when its time is up, whatever particles are left.</summary>
    public bool forceDel;
}

public sealed class AudioTrack : BaseTrack
{
    public string audioId = "";

    public float volume = 1;
}
