namespace Runemarch.Client.Framework;

public enum SceneType
{
    /// <summary>The one scene of an engine scene.</summary>
    Main = 0,

    /// <summary>A part of a main scene; one is shown at a time.</summary>
    Sub = 1,
}
