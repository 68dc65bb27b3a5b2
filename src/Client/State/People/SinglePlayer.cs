using Runemarch.Client.Net;

namespace Runemarch.Client.State;

/// <summary>Another player, with what a profile shows. The server sends that only when it is asked.</summary>
public class SinglePlayer : SinglePlayerBase
{
    /// <summary>The fields below have arrived.</summary>
    public bool fullData;

    public int FreeWin;
    public int FreeKillHero;
    public int FreeKillMinion;
    public int RankWin;
    public int RankKillHero;
    public int RankKillMinion;
    public int Rank2Win;
    public int Rank2KillHero;
    public int Rank2KillMinion;
    public readonly List<TopHero> TopHeroList = [];
    public int HeroFreeRank;

    public readonly record struct TopHero(int HeroID, int win);

    public PlayerRank RankSeasonHigh => _Ranks.Rank2SeasonHigh;

    public PlayerRank RankLifeHigh => _Ranks.Rank2LifeHigh;

    /// <summary>Forgets the profile; who and where the player is stays.</summary>
    public void Clear()
    {
        fullData = false;
        MasterCount = nRankPast = MasterCount2 = nRankPast2 = HeroFreeRank = 0;
        FreeWin = FreeKillHero = FreeKillMinion = 0;
        RankWin = RankKillHero = RankKillMinion = 0;
        Rank2Win = Rank2KillHero = Rank2KillMinion = 0;
        TopHeroList.Clear();
        szSocialName = szSocialPicture = szSocialProviderKey = szSocialUID = "";
    }
}
