using System.Buffers.Binary;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.State;

/// <summary>All that the client knows of guilds: the player's own with its members and chat, and those that were looked up.</summary>
public sealed partial class ManagerGuild
{
    public const uint GUILD_DIRTY_DATA = 1;
    public const uint GUILD_DIRTY_MEMBER = 2;
    public const uint GUILD_MEMBER_MAX = 30;
    public const uint GUILD_REWARD_TIME = 25200;
    public const uint GUILD_SHARE_REPLAY_TIME = 180;

    // A guild's rules: one bit for the way in, and one for the lowest grade of the ladder
    public const uint GUILD_CONFIG_CHECK = 1, GUILD_CONFIG_JOIN = 2, GUILD_CONFIG_CLOSE = 4;
    public const uint GUILD_CONFIG_RANK_0 = 8, GUILD_CONFIG_RANK_1 = 16, GUILD_CONFIG_RANK_2 = 32, GUILD_CONFIG_RANK_3 = 64, GUILD_CONFIG_RANK_4 = 128;

    public const uint GUILD_PERM_UPDATE_SETTING = 1, GUILD_PERM_GRADE = 2, GUILD_PERM_KICK = 4;
    public const uint GUILD_DEF_CHIEF_PERM = 7, GUILD_DEF_VICECHIEF_PERM = 7, GUILD_DEF_HEAD_PERM = 0, GUILD_DEF_MEMBER_PERM = 0;

    public const int MostNameBytes = 21, MostMessageBytes = 126, MostChatBytes = 66;

    private const int FirstHero = 2;
    private const int LevelsOfLegend = 10;
    private const int InviteBytes = 5;

    private static readonly uint[] permissions = [GUILD_DEF_CHIEF_PERM, GUILD_DEF_VICECHIEF_PERM, GUILD_DEF_HEAD_PERM, GUILD_DEF_MEMBER_PERM];
    private static readonly WorldValue<ManagerGuild> instance = new(static () => new ManagerGuild());

    /// <summary>The lobby opens at the guild's legend.</summary>
    public bool returnToGuildLegend;

    public SingleGuildBase? SelfGuild;
    public SingleGuildMember? Self;
    public uint SelfGuildID;

    /// <summary>With the applicants.</summary>
    public readonly List<SingleGuildMember> MemberList = [];

    public readonly PYXTimeCost LegendsTime = new();
    public readonly Dictionary<uint, SingleGuildChat> ChatMap = [];
    public readonly List<SingleGuildChat> ChatList = [];

    /// <summary>Where the player has applied since signing in, without being let in anywhere.</summary>
    public readonly HashSet<uint> AskedGuilds = [];

    /// <summary>The ranking, or what a search has found.</summary>
    public readonly List<SingleGuildBase> GuildList = [];

    /// <summary>Of the other guild that was looked at last.</summary>
    public readonly List<SingleGuildMember> SearchMemberList = [];

    public SingleGuildBase? InviteGuild;
    public readonly GuildPages Pages = new();

    private readonly PYXTimeCost _ResetTime = new();
    private readonly PYXTimeCost _CooldownTime = new();
    private int _legendsID;
    private int _showSkin;
    private int _chatCount;
    private int _spChatCount;
    private bool _guildRewardTip;

    public static ManagerGuild Instance => instance.Value;

    public int LegendsID =>
        _legendsID != 0 ? _legendsID : _legendsID = StageManager.Instance.GetAllOpenLengendGroupID().FirstOrDefault() / LevelsOfLegend;

    /// <summary>The picture that is chosen on the guild's form.</summary>
    public int ShowSkin
    {
        get
        {
            if (GameData.Instance.GetSkinData(_showSkin) is not { IndexInHero: >= 0 })
                _showSkin = DefaultSkin;
            return _showSkin;
        }
        set => _showSkin = value;
    }

    public static int DefaultSkin => SkinDataPacket.Instance.GetHeroSkin(FirstHero, 0)?.id ?? 0;

    /// <summary>Unread entries, without the calls to battle.</summary>
    public int ChatCount
    {
        get => _chatCount;
        set => Show(ref _chatCount, Math.Max(value, 0));
    }

    /// <summary>Unread calls to battle.</summary>
    public int SpChatCount
    {
        get => _spChatCount;
        set => Show(ref _spChatCount, Math.Max(value, 0));
    }

    /// <summary>The card table has a game ready.</summary>
    public bool GuildRewardTip
    {
        get => _guildRewardTip;
        set => Show(ref _guildRewardTip, value);
    }

    /// <summary>The next player must find nothing of this one's guild.</summary>
    public static void OnPlayerLogout() => instance.Value = new ManagerGuild();

    public bool HasGuild() => SelfGuild is not null;

    public void SetResetTime(ulong seconds) => _ResetTime.Start(seconds);

    public int GetResetTime() => (int)_ResetTime.GetLifeSeconds();

    /// <summary>The share of the wait for the reward that has passed, cut off after three decimals.</summary>
    public float GetResetTimePercent() => MathF.Floor(1000 * (1 - Math.Clamp((float)GetResetTime() / GUILD_REWARD_TIME, 0, 1))) / 1000;

    public void SetCooldownTime(ulong seconds) => _CooldownTime.Start(seconds);

    /// <summary>Seconds until one who has left a guild may have one again.</summary>
    public int GetCooldownTime() => (int)_CooldownTime.GetLifeSeconds();

    public void ClearGuildChat()
    {
        ChatMap.Clear();
        ChatList.Clear();
        ChatCount = SpChatCount = 0;
    }

    /// <summary>The oldest first.</summary>
    public List<SingleGuildChat> GetChatList()
    {
        ChatList.Clear();
        ChatList.AddRange(ChatMap.Values.OrderBy(static chat => chat.ChatID));
        return ChatList;
    }

    /// <summary>Makes the entry when there is none.</summary>
    public SingleGuildChat GetGuildChat(uint id)
    {
        if (!ChatMap.TryGetValue(id, out var chat))
            ChatMap[id] = chat = new SingleGuildChat { ChatID = id };
        return chat;
    }

    public void RemoveGuildChat(uint id) => ChatMap.Remove(id);

    public bool CheckGradePerm(uint action) => Self is not null && Permits(Self.GuildGrade, action);

    public static bool Permits(GUILD_GRADE grade, uint action) => grade < GUILD_GRADE.JOIN && (action & permissions[(int)grade]) == action;

    /// <summary>Whether a guild with these rules takes a player of that grade of the ladder. The rules are weighed as one number.</summary>
    public static bool Admits(uint config, int rankGrade) => (config & GUILD_CONFIG_CLOSE) == 0 && GUILD_CONFIG_RANK_1 << rankGrade >= config;

    public static string GetGradeName(GUILD_GRADE grade) => GameData.GetUIString(PanelUiDefine.GUILD_GRADE, (int)grade + 1);

    public static string GetMemberState(uint state) => SinglePlayerBase.GetStateText(state);

    public static int GetJoinMemberCount(List<SingleGuildMember> list) => list.Count(static member => member.IsApplicant);

    /// <summary>A call to battle as the text of its entry.</summary>
    public static string PackInvite(int fightType, int stageID)
    {
        Span<byte> bytes = stackalloc byte[InviteBytes];
        bytes[0] = (byte)fightType;
        BinaryPrimitives.WriteInt32LittleEndian(bytes[1..], stageID);
        return Convert.ToBase64String(bytes);
    }

    /// <summary>Null for a text that is no call to battle.</summary>
    public static SingleGuildInvite? ExInvite(string text)
    {
        var bytes = new byte[text.Length];
        if (Convert.TryFromBase64String(text, bytes, out var length) && length >= InviteBytes)
            return new SingleGuildInvite { FightType = bytes[0], StageID = BinaryPrimitives.ReadInt32LittleEndian(bytes.AsSpan(1)) };
        Log.Error("邀請格式不同");
        return null;
    }

    /// <summary>For what the badge of the guild's button counts.</summary>
    private static void Show<T>(ref T kept, T value)
    {
        kept = value;
        PanelManager.Instance.MarkPanelDirty("Panel_frame");
    }
}
