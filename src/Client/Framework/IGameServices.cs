namespace Runemarch.Client.Framework;

/// <summary>One sound of the game's tables, with its volume in percent.</summary>
public readonly record struct AudioEntry(string Name, int Volume);

/// <summary>One icon of the game's tables.</summary>
public readonly record struct IconEntry(string Atlas, string Sprite);

/// <summary>
/// What the framework asks of the rooms above it: tables, players and the loading panel. Without an answer it goes on
/// without the thing.
/// </summary>
public interface IGameServices
{
    AudioEntry? GetAudio(int audioID) => null;

    IconEntry? GetIcon(int iconType, int id) => null;

    /// <summary>The icon type and number that show a reward.</summary>
    (int IconType, int Number)? GetRewardIcon(int rewardType, int rewardID) => null;

    /// <summary>The sound with which a hero answers when it is chosen, or 0.</summary>
    int GetChooseSound(int heroID, int skinIndex) => 0;

    /// <summary>The panel that stands before a switch to this scene.</summary>
    ILoadingBehavior? GetLoadingPanel(string sceneName) => null;

    /// <summary>Code of the language that the device speaks.</summary>
    string GetSystemLanguage() => "en";

    /// <summary>Whether the player has seen the list of tutorials; null as long as the server hasn't said.</summary>
    bool? HasSeenTutorialList => null;

    /// <summary>Every hero of the game.</summary>
    IEnumerable<int> HeroIDs => [];
}
