using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Server.People;

namespace Runemarch.Server.Social;

/// <summary>What others see of how strong a player is.</summary>
public static class Standings
{
    /// <summary>Messages have room for two ladders, but screens show one rank a player: both get this one.</summary>
    public const Board Shown = Board.OneOnOne;

    private const int FirstHero = 2;

    public static Ladder LadderOf(Player player) => player.Glance.LadderOf(Shown);

    public static int RankOf(Player player) => PlayerRank.GetRank(LadderOf(player).Score);

    // PENDING(stages): the three values of the ladder that seasons keep
    public static int OverScoreOf(Player player) => 0;

    public static int MasterCountOf(Player player) => 0;

    /// <summary>From 1; 0 for none.</summary>
    public static int PastPlaceOf(Player player) => 0;

    // PENDING(guild): the name of the player's guild
    public static string GuildOf(Player player) => "";

    /// <summary>Who has chosen no picture shows the first hero's.</summary>
    public static int SkinOf(Player player) =>
        player.Glance.ShownSkin is not 0 and var chosen ? chosen : SkinDataPacket.Instance.GetHeroSkin(FirstHero, 0)?.id ?? 0;
}
