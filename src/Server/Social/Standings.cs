using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Server.Matches;
using Runemarch.Server.People;

namespace Runemarch.Server.Social;

/// <summary>What others see of a player wherever players are listed.</summary>
public static class Standings
{
    private const int FirstHero = 2;

    /// <summary>On the ladder that screens show.</summary>
    public static int RankOf(Player player) => PlayerRank.GetRank(LadderRules.ShownOf(player.Glance).Score);

    public static string GuildOf(Player player) => player.Glance.GuildName;

    /// <summary>Without a chosen picture it is the first hero's.</summary>
    public static int SkinOf(Player player) =>
        player.Glance.ShownSkin is not 0 and var chosen ? chosen : SkinDataPacket.Instance.GetHeroSkin(FirstHero, 0)?.id ?? 0;
}
