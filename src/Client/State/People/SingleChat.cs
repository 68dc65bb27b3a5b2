namespace Runemarch.Client.State;

/// <summary>One line of a conversation.</summary>
public class SingleChat
{
    public enum ChatType
    {
        Mine,
        Other,

        /// <summary>The game says why a line wasn't sent.</summary>
        SystemWarning,
    }

    public ChatType type;
    public string content = "";

    /// <summary>Local time.</summary>
    public DateTime dTime;
}

/// <summary>What "Panel_chat" is shown with.</summary>
public sealed class ShowChatParam
{
    public required SinglePlayer p;

    /// <summary>A line that has just come; without one the conversation is opened.</summary>
    public SingleChat? newDia;
}
