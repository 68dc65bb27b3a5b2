namespace Runemarch.Client.Net;

// The room's way from open to finished, and the pages that go with it.
public sealed partial class ManagerMatch
{
    /// <summary>The stage to play again straight from the result; 0 for none.</summary>
    public int GoNextStage { get; set; }

    public void SwitchMapState(int mapstate)
    {
        MapState = mapstate;
    }
}
