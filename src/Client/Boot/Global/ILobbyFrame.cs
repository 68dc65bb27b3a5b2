namespace Runemarch.Client.Boot;

/// <summary>The frame around the lobby's pages, as the global scene speaks to it.</summary>
public interface ILobbyFrame
{
    void BackToLastMode();

    void BackToHomeMode();
}
