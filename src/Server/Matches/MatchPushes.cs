using Runemarch.Client.Net;
using Runemarch.Server.Messages;

namespace Runemarch.Server.Matches;

/// <summary>Why somebody is at home again, or stays there: numbers of the server's texts.</summary>
public enum RoomNote
{
    NoAnswer = 3,
    PartnerLeft = 4,
    Lost = 5,
    NothingToWatch = 6,
    OpponentAway = 7,
    MateAway = 8,
    OpponentGone = 9,
    GuestBusy = 10,
    GuestTired = 11,
    PartnerAway = 12,
    OneOpponentAway = 13,
    OneOpponentGone = 14,
    AwayBeforeBattle = 15,
    YouLeft = 16,
    ResultLater = 17,
    ServerEnded = 18,
    WonWhileAway = 19,
    ResultVoid = 21,
    CutForgiven = 25,
    CutTooOften = 26,
    GuestLeft = 27,
}

/// <summary>What clients hear of rooms and matches.</summary>
public static class MatchPushes
{
    private const int RoomPart = 1;
    private const int StatePart = 2;

    public static Parts Room(int size, IEnumerable<Seat> seats)
    {
        var players = seats.ToArray();
        var message = new Parts(Protocol.PRT_MATCH_ACTIVITY).Add(RoomPart).U8(size).U8(players.Length);
        foreach (var seat in players)
        {
            var score = LadderRules.ShownOf(seat.Player.Glance).Score;
            message
                .U32(seat.Player.Id).Text(seat.Player.Glance.Name).Text(seat.Player.Glance.GuildName)
                .U16(seat.Hero).U8(seat.Skin).U16(0).U8(0)
                .U8(seat.IsLocked ? 1 : 0).U8(seat.Team)
                .U8(PlayerRank.GetRank(score)).I32(score).I32(LadderRules.OverScore(score))
                .I32(seat.Player.Glance.Hall.Level).U8(seat.Player.Glance.Hall.IsYearly ? 1 : 0).U8(seat.Player.Glance.Hall.IsSuper ? 1 : 0)
                .I32(seat.Player.Glance.MasterCount);
        }
        return message;
    }

    public static Parts State(this Parts message, int state) => message.Add(StatePart).U8(state);

    public static Parts Searching(this Parts message, double seconds) =>
        message.State(ManagerMatch.MAP_STATE_LOOK).I32((int)(seconds * 1000));

    public static Parts Ready(this Parts message, MatchSetUp match)
    {
        message.State(ManagerMatch.MAP_STATE_READY).U8(match.TeamMode).U16(match.Stage).I32(match.Seed).Text(match.Name);
        return match.TeamMode == 0 ? message : message.I32(match.AICount).I32(match.AIId).I32(match.AIScore);
    }

    public static Parts StateOnly(int state) => new Parts(Protocol.PRT_MATCH_ACTIVITY).State(state);

    public static FlashBaseRequest Join(int state) => new FlashBaseRequest(Protocol.PRT_BATTLE_JOIN).U8(state);

    public static FlashBaseRequest Leave(int reason) => new FlashBaseRequest(Protocol.PRT_BATTLE_LEAVE).U8(0).U8(reason);

    /// <summary>In a box that waits for the player.</summary>
    public static FlashBaseRequest Say(RoomNote note) => PlayerPushes.Notice((int)note, isBoxed: true);

    public static FlashBaseRequest Invite(Room room, Seat host)
    {
        const int anyHero = 2;
        var score = LadderRules.ShownOf(host.Player.Glance).Score;
        return new FlashBaseRequest(Protocol.PRT_MATCH_INVITE)
            .U8(room.FightType).I32(room.Stage).U32(host.Player.Id).Text(host.Player.Glance.Name)
            .I32(host.Hero != 0 ? host.Hero : anyHero).U8(PlayerRank.GetRank(score)).I32(score);
    }

    public static bool IsTeamFight(int fightType) => fightType is
        ManagerMatch.FIGHT_FRIEND_2V2 or ManagerMatch.FIGHT_RANK_2V2 or ManagerMatch.FIGHT_FREE_2V2 or ManagerMatch.FIGHT_CHALLENGE_2V2;
}

/// <summary>How a match begins: the same for all its clients.</summary>
public sealed record MatchSetUp(string Name, int FightType, int Stage, int Seed)
{
    public const int ComputerInSecondTeam = 2;

    /// <summary>The first of them is the player's partner.</summary>
    public const int ComputerInBothTeams = 3;

    /// <summary>Where the computer's players stand; 0 without any.</summary>
    public int TeamMode { get; init; }

    public int AIId { get; init; }

    public int AICount { get; init; }

    public int AIScore { get; init; }

    /// <summary>Whether the computer plays in this team.</summary>
    public bool HasComputer(int team) => TeamMode switch
    {
        0 => false,
        3 => team == 1 || AICount > 1,
        4 => team == 2 || AICount > 1,
        _ => team == (TeamMode == 1 ? 1 : 2),
    };
}
