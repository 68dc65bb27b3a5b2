using Runemarch.Client.Data;
using Runemarch.Client.Net;

namespace Runemarch.Client.State;

public enum GuildChatType
{
    GUILDCHAT_TYPE_TEXT,
    GUILDCHAT_TYPE_REPLAY,
    GUILDCHAT_TYPE_NOTIFY,
    GUILDCHAT_TYPE_INVITE,
}

public enum GuildNotifyType
{
    GUILD_NOTIFY_TYPE_GRADE_UP = 1,
    GUILD_NOTIFY_TYPE_GRADE_DOWN,
    GUILD_NOTIFY_TYPE_JOIN,
    GUILD_NOTIFY_TYPE_LEAVE,
    GUILD_NOTIFY_TYPE_KICK,
    GUILD_NOTIFY_TYPE_CONFIG,
    GUILD_NOTIFY_TYPE_AGREE_JOIN,
}

/// <summary>An entry of the guild's chat.</summary>
public sealed class SingleGuildChat
{
    /// <summary>What a message says of an entry; any other number changes one that may be known.</summary>
    public const int Added = 0, Changed = 1, Removed = 2;

    public uint ChatID;

    /// <summary>Seconds since 1970.</summary>
    public uint Time;

    public GuildChatType Type;

    /// <summary>Of a notice: whom it is about.</summary>
    public string parm1 = "";

    /// <summary>Of a notice: its rank is the kind of notice, its hero the new grade.</summary>
    public readonly SinglePlayerBase Speaker = new();

    public readonly SingleChat Dia = new();
    public SingleReplay? Replay;

    /// <summary>Bytes that an entry's body takes on the wire, however little it says.</summary>
    public static int SizeOf(GuildChatType type) => type switch
    {
        GuildChatType.GUILDCHAT_TYPE_TEXT => 67,
        GuildChatType.GUILDCHAT_TYPE_REPLAY => 256,
        GuildChatType.GUILDCHAT_TYPE_NOTIFY => 17,
        GuildChatType.GUILDCHAT_TYPE_INVITE => 45,
        _ => 0,
    };
}

/// <summary>A call to battle that stands in the guild's chat.</summary>
public sealed class SingleGuildInvite : SingleInvite
{
    public uint ChatID;
}
