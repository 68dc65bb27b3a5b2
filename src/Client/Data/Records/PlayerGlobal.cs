using System.Globalization;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Engine;

namespace Runemarch.Client.Data;

/// <summary>The kinds of data that the server sends after a login, one bit each.</summary>
[Flags]
public enum eServerModule
{
    Self = 1,
    FunctionState = 2,
    SyncState = 4,
    Hero = 8,
    Rune = 16,
    Weapon = 32,
    Skill = 64,
    Stage = 128,
    SyncData = 256,

    sLogin = 383,
    sEquip = 376,
}

/// <summary>The player's own profile as the server last reported it. It lives until the client goes back to the login.</summary>
public sealed partial class PlayerGlobal : SingletonBase<PlayerGlobal>
{
    private const int ModuleCount = 9;
    private const int NamelessText = 19;
    private const int DefaultHero = 2;
    private const int CMD_BIND_ACC_CODE = 35;

    private readonly int[] _serverModuleTime = new int[ModuleCount];

    private BindAccRequest? _bindAccReq;
    private string _name = "";
    private int _Energy;
    private int _myShowSkin;

    /// <summary>The rank change to announce after a match, -1 none, and the reward that came with it.</summary>
    public int Rank_Result = -1;
    public int Rank_Bonus_Result;

    public long nPlayerPXN { get; set; }
    public uint playerID { get; set; }
    public uint flag { get; set; }
    /// <summary>Server seconds since 1970.</summary>
    public ulong CreateTime { get; set; }

    public int level { get; set; }
    public ulong exp { get; set; }
    public ulong expBottom { get; set; }
    public ulong expTop { get; set; }

    public int MaxEnergy { get; set; }
    public PYXTimeCost FullEnergyTime { get; set; } = new();
    /// <summary>Seconds for one point of energy.</summary>
    public int EnergyUpdateTime { get; set; }
    public int BuyEnergyCount { get; set; }
    public int RenameCount { get; set; }

    public int Money { get; set; }
    public int Crafting { get; set; }
    public int UpgradeStone { get; set; }
    public bool isUpdateMoney { get; set; } = true;

    public int FreeWin { get; set; }
    public int FreeKillHero { get; set; }
    public int FreeKillMinion { get; set; }
    public int RankWin { get; set; }
    public int RankKillHero { get; set; }
    public int RankKillMinion { get; set; }
    public int MasterCount { get; set; }

    public uint MaxPvpMoney { get; set; }
    public uint TodayPvpMoney { get; set; }
    public uint MaxPvpRewardEnergy { get; set; }
    public uint TodayPvpRewardEnergy { get; set; }

    public uint myInviteConfig { get; set; }
    public ulong bindToken { get; set; }

    public PlayerRanks _Ranks { get; } = new();
    public PlayerRank MyRank => _Ranks.Rank;
    public PlayerRank RankSeasonHigh => _Ranks.Rank2SeasonHigh;
    public PlayerRank RankLifeHigh => _Ranks.Rank2LifeHigh;
    public int Rank_Rank => MyRank.Rank;
    public int Rank_Score => MyRank.Rank_Score;
    public int Rank_Grade => MyRank.Grade;
    public int Rank_Level => MyRank.Level;
    public int Rank_Ranking => MyRank.Ranking;
    public bool isOverRank => MyRank.isOverRank;

    public new string Name
    {
        get => isNewPlayer() ? GameData.GetCommonString(NamelessText) : _name;
        set => _name = value;
    }

    public string sPlayerPXN
    {
        set => nPlayerPXN = long.TryParse(value, NumberStyles.Integer, CultureInfo.InvariantCulture, out var id) ? id : 0;
    }

    /// <summary>Rises with the countdown to the full energy. What rewards gave above the limit stays.</summary>
    public int Energy
    {
        get
        {
            var left = FullEnergyTime.GetLifeSeconds();
            if (left > 0 && EnergyUpdateTime > 0)
                _Energy = MaxEnergy - (int)Math.Ceiling(left / EnergyUpdateTime);
            else if (_Energy < MaxEnergy)
                _Energy = MaxEnergy;
            return _Energy;
        }
        set => _Energy = value;
    }

    /// <summary>The skin on the profile; a skin that is no hero's becomes the default hero's first.</summary>
    public int myShowSkin
    {
        get
        {
            if (GameData.Instance.GetSkinData(_myShowSkin) is { IndexInHero: >= 0 })
                return _myShowSkin;
            return _myShowSkin = Records.Current.GetHero(DefaultHero) is { SkinList: [var first, ..] } ? first.ID : 0;
        }
        set => _myShowSkin = value;
    }

    /// <summary>Empty as long as the server hasn't named the limit.</summary>
    public float GetEnergyPercent() => MaxEnergy == 0 ? 0 : (float)Energy / MaxEnergy;

    public MinAndSec GetAddEnergyTime()
    {
        var left = (int)FullEnergyTime.GetLifeSeconds();
        if (left <= 0 || EnergyUpdateTime <= 0)
            return default;
        var untilNext = left % EnergyUpdateTime;
        return new MinAndSec(untilNext / 60 % 60, untilNext % 60);
    }

    public float GetExpPercent() => expTop > expBottom ? (float)(exp - expBottom) / (expTop - expBottom) : 0;

    public bool isNewPlayer() => (flag & GameDef.CHAROBJ_FLAG_NEWCHAR) != 0;

    public bool isGM() => (flag & GameDef.CHAROBJ_FLAG_GM) != 0;

    public long GetTimeSinceCreate() =>
        (long)(Time.LocalNow - ServerClock.ToLocalTime((long)CreateTime)).TotalSeconds;

    public static bool GetInviteConfig(uint config, uint type) => (config & type) != 0;

    public void SetInviteConfig(uint type, bool add) => myInviteConfig = add ? myInviteConfig | type : myInviteConfig & ~type;

    /// <summary>Asks the server for a token to bind the account with; one request runs at a time.</summary>
    public BindAccRequest GetBindTokenRequest()
    {
        if (_bindAccReq is { IsDone: false })
            return _bindAccReq;
        _bindAccReq = AsyncOpManager.Instance.CreateManagedAsyncOp<BindAccRequest>();
        DataSender.Current?.SendSimpleCommand2(CMD_BIND_ACC_CODE, (int)playerID, 1);
        return _bindAccReq;
    }

    /// <summary>The server's answer: 0 and the token, or the reason why there is none.</summary>
    public void OnReqGetBindToken(int ack, ulong token)
    {
        if (_bindAccReq is not { } request)
            return;
        _bindAccReq = null;
        if (ack != 0)
        {
            request.Done(new BindAccException(ack));
            return;
        }
        bindToken = token;
        request.Done(token);
    }

    /// <summary>Notes that these data blocks have arrived now.</summary>
    public void TouchServerModule(eServerModule index)
    {
        for (var i = 0; i < ModuleCount; i++)
        {
            if (((int)index >> i & 1) != 0)
                _serverModuleTime[i] = Time.Frame;
        }
    }

    /// <summary>Each of these data blocks has arrived after frame t.</summary>
    public bool IsServerModuleTouched(eServerModule index, int t)
    {
        for (var i = 0; i < ModuleCount; i++)
        {
            if (((int)index >> i & 1) != 0 && _serverModuleTime[i] <= t)
                return false;
        }
        return true;
    }

    public readonly record struct MinAndSec(int min, int sec)
    {
        public bool IsSame(MinAndSec other) => this == other;

        public override string ToString() => $"{min:00}:{sec:00}";
    }
}
