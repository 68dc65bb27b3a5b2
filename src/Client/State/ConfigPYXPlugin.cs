namespace Runemarch.Client.State;

/// <summary>The plug-in's settings in the form of an asset. The game ships none: the plug-in keeps a table of its own.</summary>
public sealed record ConfigPYXPlugin(PYXPluginConf _pyxPlugin);

/// <summary>No record: its text must not show the secret.</summary>
public sealed class PYXPluginConf
{
    public int GameID { get; init; }

    public string ClientID { get; init; } = "";

    public string ClientSecret { get; init; } = "";

    public bool TestMode { get; init; }

    public int MyCard { get; init; }

    public IReadOnlyList<PYXPluginDefineEntity> PluginDefines { get; init; } = [];
}

public sealed record PYXPluginDefineEntity(string Key, string ValueReal, string ValueTest);
