using Runemarch.Client.Net;

namespace Runemarch.Client.Data;

/// <summary>The header of a recorded battle in a list of replays.</summary>
public sealed class SingleReplay
{
    private const int Loaded = 100;

    /// <summary>Storage slot of a battle of the player's own.</summary>
    public int index { get; set; }
    /// <summary>Begins with fourteen digits by which lists are ordered, highest first.</summary>
    public string ReplayID { get; set; } = "";
    public int Round { get; set; }
    /// <summary>Place in the server's list of master fights, -1 none.</summary>
    public int MasterIndex { get; set; } = -1;
    public int Views { get; set; }
    public DateTime Time { get; set; }
    public List<MatchPlayer> PlayerList { get; } = [];
    public int StageID { get; set; }

    public void Clear()
    {
        index = 0;
        ReplayID = "";
        Round = 0;
        MasterIndex = -1;
        Views = 0;
        Time = default;
        PlayerList.Clear();
        StageID = 0;
    }

    public void AddPlayer(MatchPlayer player)
    {
        player.isLock = true;
        player.Loading = Loaded;
        PlayerList.Add(player);
    }
}
