namespace Runemarch.Engine;

/// <summary>How much work drawing may be.</summary>
public enum Quality
{
    Fastest,
    Fast,

    /// <summary>Pictures that are shown smaller than they are stay smooth in a window of any size.</summary>
    Good,
}
