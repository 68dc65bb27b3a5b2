namespace Runemarch.Client.Ui.Kit;

/// <summary>The row of a player.</summary>
public interface IPlayerRow
{
    /// <summary>Shows who asks to be a friend; false when nobody does.</summary>
    bool ShowAskingPlayer();
}
