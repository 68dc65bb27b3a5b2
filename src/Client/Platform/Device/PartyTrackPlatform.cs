/*
 * Passes each call on to the current IPartyTrackSdk, which is looked up anew every time.
 */
using System.Globalization;

namespace Runemarch.Client.Platform;

public interface IPartyTrackSdk
{
    void StartPartyTrack();

    void SetPartyTrackSetting(int partyID, string partyKey);

    void SendEvent(string eventID);
}

/// <summary>The SDK's own attribution service. It never answers.</summary>
public sealed class PartyTrackPlatform : SdkPlatform<PartyTrackPlatform>
{
    private static IPartyTrackSdk Service => Sdk<IPartyTrackSdk>.Current;

    public void Start() => Service.StartPartyTrack();

    public void SetPartyTrackSetting(int partyID, string partyKey) => Service.SetPartyTrackSetting(partyID, partyKey);

    /// <summary>
    /// The service wants text, so the number is written the same way in every culture: 12 becomes
    /// "12".
    /// </summary>
    public void SendEvent(int eventID) => Service.SendEvent(eventID.ToString(CultureInfo.InvariantCulture));
}
