using Runemarch.Engine;

namespace Runemarch.Client.Ui.Social;

/// <summary>A player's profile; the own one also holds the ranking and the replays.</summary>
public sealed partial class PanelPlayerInfo
{
    private static readonly WorldValue<ePlayerInfoMode> _mode = new(static () => ePlayerInfoMode.WPCT);

    public enum ePlayerInfoMode
    {
        /// <summary>The ranking.</summary>
        Rank = 1,

        /// <summary>A player's numbers.</summary>
        WPCT,

        /// <summary>The masters' replays.</summary>
        REPLAY,

        /// <summary>The player's own replays.</summary>
        CLIENTREPLAY,
    }

    /// <summary>The page that is shown at the next redraw; other screens set it before they open the profile.</summary>
    public static ePlayerInfoMode PlayerInfoMode
    {
        get => _mode.Value;
        set => _mode.Value = value;
    }
}
