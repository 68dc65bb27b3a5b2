namespace Runemarch.Server;

/// <summary>The server can't start. The message is one sentence for whoever started it, and says what to do.</summary>
public sealed class StartException(string message, Exception? cause = null) : Exception(message, cause)
{
    /// <summary>The data file is to blame: with a new one the server would start.</summary>
    public bool IsDamage { get; init; }
}
