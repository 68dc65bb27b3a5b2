namespace Runemarch.Client.Platform;

/// <summary>Writes down what that service would be told, but for its key. Nothing leaves the machine.</summary>
internal sealed class PartyTrackJournal : IPartyTrackSdk
{
    private readonly Journal journal = new("events.log");
    private int party;

    public void SetPartyTrackSetting(int partyID, string partyKey) => party = partyID;

    public void StartPartyTrack() => journal.Write($"party {party} started");

    public void SendEvent(string eventID) => journal.Write($"party {party} event {eventID}");
}
