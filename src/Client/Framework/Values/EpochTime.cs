using Runemarch.Engine;

namespace Runemarch.Client.Framework;

public static class EpochTime
{
    /// <summary>Seconds since the start of 1970, UTC.</summary>
    public static double Current => (Time.UtcNow - DateTime.UnixEpoch).TotalSeconds;
}
