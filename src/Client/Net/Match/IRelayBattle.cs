using System.Collections;

namespace Runemarch.Client.Net;

/// <summary>The battle as the relay sees it. The battle flow installs one in <see cref="NetBattleQueue.Battle"/>.</summary>
public interface IRelayBattle
{
    /// <summary>The participants are known: their commands can be checked.</summary>
    bool hasPlayers { get; }

    /// <summary>A battle scene exists: the relay runs.</summary>
    bool isRunning { get; }

    /// <summary>The client only watches, live or a replay.</summary>
    bool isNotMainPlayer { get; }

    /// <summary>No timed action runs: the next command may take effect.</summary>
    bool isReadyForRecv { get; }

    /// <summary>The battle's own rules have found the result.</summary>
    bool isResulted { get; }

    /// <summary>Position in the battle that passes are stamped with; 0xFFFF once the result is decided.</summary>
    int CurSyncTurnNumber { get; }

    uint MyPlayerID { get; }

    IRelayPlayer? GetPlayer(uint playerID);

    /// <summary>A command of that player, given at that position, may still take effect. The same on every client.</summary>
    bool MayAct(uint playerID, int turn);

    /// <summary>A player has reached a sync point. The draw is 0 when the pass carried none.</summary>
    void ReceivePlayerSyncTurn(uint playerID, int turn, int draw);

    /// <summary>A player says a phrase over a unit.</summary>
    void ReceiveChat(uint playerID, int stringID, int objID);

    /// <summary>A player points at a cell.</summary>
    void ReceivePingSpot(uint playerID, int stringID, int objID, int x, int y);

    /// <summary>Registers the readers of the pass bodies at a new relay.</summary>
    void RegisterReaders(NetBattleQueue relay);

    /// <summary>A wait on the battle's clock.</summary>
    IEnumerator WaitForBattleTime(float seconds);
}

/// <summary>What the relay keeps with a participant.</summary>
public interface IRelayPlayer
{
    /// <summary>Number of the next pass expected from this player.</summary>
    int syncSerial { get; set; }

    int syncState { get; set; }
}
