namespace Runemarch.Server.People;

public sealed partial class PlayerState
{
    /// <summary>Paid for the match that is under way. It comes back if the server ends first.</summary>
    public int MatchEnergy { get; set; }

    /// <summary>Matches whose result stands, and whose pay the player hasn't fetched.</summary>
    public List<OpenPay> OpenPays { get; set; } = [];

    /// <summary>The last match was lost by leaving it, and the player hasn't read so.</summary>
    public bool HasFled { get; set; }
}

public sealed class OpenPay
{
    /// <summary>The name under which its replay is kept.</summary>
    public string Match { get; set; } = "";

    public int FightType { get; set; }
    public int Stage { get; set; }
    public int Hero { get; set; }
    public int WinType { get; set; }
}
