namespace Runemarch.Client.Ui.Heroes;

/// <summary>Opens "herostatus", the page about one hero.</summary>
public sealed class HeroStatusPram
{
    public int HeroID;
}
