using Runemarch.Client.Net;
using Runemarch.Server.People;

namespace Runemarch.Server.Matches;

/// <summary>A player in a room, with the hero that was chosen.</summary>
public sealed class Seat(Player player)
{
    public Player Player { get; } = player;

    public int Hero { get; set; }

    public int Skin { get; set; }

    public bool IsLocked { get; set; }

    public int Team { get; set; } = 1;

    /// <summary>When the player's link was cut; null once the client is back in the room. A login alone is no return.</summary>
    public double? AbsentSince { get; set; }
}

/// <summary>One player who searches, or two who have found each other by an invitation.</summary>
public sealed class Room(int fightType, int stage)
{
    public int FightType { get; } = fightType;

    public int Stage { get; } = stage;

    public List<Seat> Seats { get; } = [];

    /// <summary>Who was asked and hasn't answered.</summary>
    public Player? Invited { get; set; }

    /// <summary>The entry of a guild's chat by which any member may take the free seat; 0 for none.</summary>
    public uint Call { get; set; }

    /// <summary>Ends the invitation, or the search.</summary>
    public Appointment? Limit { get; set; }

    public int State { get; set; } = ManagerMatch.MAP_STATE_INIT;

    /// <summary>A made-up friend was the partner: no other player takes that place.</summary>
    public bool HasComputerPartner { get; set; }

    public bool IsSearching => State == ManagerMatch.MAP_STATE_LOOK;

    /// <summary>Nobody's link is cut. Without somebody nothing begins: who comes back in time goes on, and else the room ends.</summary>
    public bool IsPresent => Seats.TrueForAll(static seat => seat.AbsentSince is null);

    public Seat? SeatOf(Player player) => Seats.Find(seat => seat.Player == player);
}
