namespace Runemarch.Client.Net;

// The room's way from open to finished, and the pages that go with it.
public sealed partial class ManagerMatch
{
    public void SwitchMapState(int mapstate)
    {
        MapState = mapstate;
    }
}
