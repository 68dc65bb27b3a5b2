namespace Runemarch.Client.State;

/// <summary>What signs the player in.</summary>
public interface ILoginFlow
{
    void OnNetConneted();

    /// <param name="reason">0: it failed or was lost, 1: the client closed it.</param>
    void OnNetDisconnected(int reason);
}
