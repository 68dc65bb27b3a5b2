/*
 * Fills one row of a server list and keeps the server's name and addresses, so that the click
 * callback can read them from the row.
 */
using Runemarch.Client.Boot;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Login;

/// <summary>One game server of a list.</summary>
public sealed class ServerListHandler : BaseHandler
{
    public Label lbServerName = null!;

    public string serverName { get; private set; } = "";

    public string serverAddress { get; private set; } = "";

    public string connectIP { get; private set; } = "";

    public int connectPort { get; private set; }

    public void SetInfo(ServerEntryData? entry, ClickCallbackFunc? callback)
    {
        // Without an entry the row keeps its former text, values and callback.
        if (entry is null)
            return;
        lbServerName.Text = entry.name;
        (serverName, serverAddress, connectIP, connectPort) = (entry.name, entry.domainName, entry.connectIP, entry.connectPort);
        SetClickCallback(callback);
    }
}
