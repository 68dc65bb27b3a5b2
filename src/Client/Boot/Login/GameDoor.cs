using Runemarch.Engine;

namespace Runemarch.Client.Boot;

/// <summary>Where the game server is, and how the player of this machine signs in there.</summary>
/// <param name="SignIn">Gives the code that opens the door for an account; done when the server knows it.</param>
public sealed record GameDoor(string Address, int Port, Func<string, Task<string>> SignIn)
{
    private static readonly WorldValue<GameDoor?> current = new();

    public static GameDoor? Current
    {
        get => current.Value;
        set => current.Value = value;
    }
}
