using Extras = System.Collections.Generic.IEnumerable<System.Collections.Generic.KeyValuePair<string, string>>;

namespace Runemarch.Client.Platform;

// What the editions for LINE and Steam ask beside their logins.
public sealed partial class PYXPlugin
{
    public PYXThirdParty_Line ThirdParty_Line => field ??= new PYXThirdParty_Line(this);

    public PYXThirdParty_Steam TpSteam => field ??= new PYXThirdParty_Steam(this);

    public void GetLineInviteList(string lineAccessToken, Extras? args = null) => ThirdParty_Line.GetInviteList(lineAccessToken, args);

    public void SendLineTimeline(string lineAccessToken, Extras? args = null) => ThirdParty_Line.SendLineTimeline(lineAccessToken, args);

    public void GetSteamUserInfo(string steamID, Extras? args = null) => TpSteam.GetUserInfo(steamID, args);
}
