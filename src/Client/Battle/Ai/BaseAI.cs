using Runemarch.Client.Battle.Board;

namespace Runemarch.Client.Battle.Ai;

/// <summary>
/// Decides for one computer-controlled unit. Every client runs it on the same board with the same generator,
/// so all come to the same decision and none has to be sent.
/// </summary>
public class BaseAI(CharObject unit)
{
    protected CharObject Char { get; } = unit;

    /// <summary>The rules it weighs its choices by; none for the kinds that follow a fixed recipe.</summary>
    public AINode? AI { get; protected set; }

    /// <summary>The rule set in use; 0 none.</summary>
    public int AIID { get; protected set; }

    /// <summary>Shown as the name of a hero that the computer steers.</summary>
    public string Title { get; protected set; } = "";

    /// <summary>Makes one decision at most. True when the unit acted and wants to be asked again.</summary>
    public virtual bool Think() => false;

    /// <summary>Called when a team's turn begins, whichever team it is.</summary>
    public virtual void Reset()
    {
    }
}
