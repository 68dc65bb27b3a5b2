using Runemarch.Server.Matches;

namespace Runemarch.Server.People;

public sealed partial class Player
{
    /// <summary>The match in which the player has asked for the teammate's voice; the next one begins silent.</summary>
    public MatchSetUp? ListensIn { get; set; }
}
