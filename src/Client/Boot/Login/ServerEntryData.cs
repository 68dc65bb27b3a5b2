namespace Runemarch.Client.Boot;

/// <summary>A game server that a developer can choose.</summary>
public sealed class ServerEntryData
{
    public string name = "";
    public string connectIP = "";
    public int connectPort;
    public string domainName = "";
}
