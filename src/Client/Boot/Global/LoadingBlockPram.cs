namespace Runemarch.Client.Boot;

/// <summary>What stands on the panel that blocks all input.</summary>
public sealed class LoadingBlockPram
{
    public string LoadingTip = "";
}
