using Runemarch.Client.Data;
using Runemarch.Client.Net;

namespace Runemarch.Client.State;

/// <summary>Another player, as lists of players show one: who, where, how related, how strong.</summary>
public class SinglePlayerBase
{
    public const int FRIEND_RELATION_TYPE_NONE = 0;

    /// <summary>Has asked to be a friend.</summary>
    public const int FRIEND_RELATION_TYPE_FANS = 1;

    public const int FRIEND_RELATION_TYPE_FRIEND = 2;

    /// <summary>Has been asked to be a friend.</summary>
    public const int FRIEND_RELATION_TYPE_FOCUS = 3;

    /// <summary>0 for somebody who was made up.</summary>
    public uint dwPlayerID;

    public int nRelationType;
    public string szName = "";

    /// <summary>The kinds of invitation that the player takes, a bit each.</summary>
    public uint dwPlayerConfig;

    public uint dwPlayerState;

    /// <summary>The skin whose face stands for the player.</summary>
    public int nHeroID;

    /// <summary>What the player lends; below 1 for nothing.</summary>
    public int nWeapon;

    public bool bWeaponCanUse;

    /// <summary>0 while the player is away.</summary>
    public int nMapSvrID;

    public int nMapID;
    public string GuildName = "";
    public readonly PlayerRanks _Ranks = new();
    public int MasterCount;
    public int nRankPast;
    public int MasterCount2;
    public int nRankPast2;

    public string szSocialName = "";
    public string szSocialPicture = "";
    public string szSocialProviderKey = "";
    public string szSocialUID = "";

    private int _nQQVip;

    /// <summary>The membership in one number: the level in its last digit, from 10 on "super", from 100 on "yearly" too.</summary>
    public int nQQVip
    {
        get => _nQQVip;
        set => (_nQQVip, isYearQQVip, isSuperQQVip, nQQVipLevel) = (value, value > 99, value > 9, value % 10);
    }

    public int nQQVipLevel { get; set; }

    public bool isYearQQVip { get; set; }

    public bool isSuperQQVip { get; set; }

    public bool isOnline => nMapSvrID != 0;

    public PlayerRank MyRank => _Ranks.Rank;

    public int Rank_Rank => MyRank.Rank;

    public int Rank_Score => MyRank.Rank_Score;

    public int Rank_Grade => MyRank.Grade;

    public int Rank_Level => MyRank.Level;

    public int Rank_Ranking => MyRank.Ranking;

    public bool isOverRank => MyRank.isOverRank;

    /// <summary>What a player in that state is doing, in a word.</summary>
    public static string GetStateText(uint state) => GameData.GetUIString(PanelUiDefine.GUILD_NOTIFY, state switch
    {
        GameDef.PLAYER_STATE_LOBBY => 11,
        GameDef.PLAYER_STATE_PVP => 12,
        GameDef.PLAYER_STATE_PVE => 13,
        _ => 14,
    });
}
