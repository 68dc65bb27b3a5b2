using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.State;

/// <summary>Answers the framework out of the design tables and the player's records.</summary>
public sealed class GameFacts : IGameServices
{
    private const int ForeignWeapon = 0;
    private const int AnyWeapon = -1;
    private const int DropIcon = 10;

    public bool? HasSeenTutorialList =>
        FunctionStateManager.Instance is { HasUITutorials: true } seen
            ? seen.CheckUITutorial(FunctionStateManager.TUTORIAL_TYPE_LEVEL_1)
            : null;

    public IEnumerable<int> HeroIDs => Records.Current.Heroes.Select(static hero => hero.ID);

    public AudioEntry? GetAudio(int audioID) =>
        GameData.Instance.GetAudioData(audioID) is { } row ? new AudioEntry(row.ClipPath(), row.volume) : null;

    public IconEntry? GetIcon(int iconType, int id) =>
        GameData.Instance.GetIconDefine(iconType, id) is { } row ? new IconEntry(row.atlas, row.sprite) : null;

    public int GetChooseSound(int heroID, int skinIndex) => SkinDataPacket.Instance.GetHeroSkin(heroID, skinIndex)?.ChooseSound ?? 0;

    public ILoadingBehavior? GetLoadingPanel(string sceneName) => SceneGlobal.Instance.ShowTransitionsPanel(sceneName);

    public string GetSystemLanguage() => VynGlobal.GetSystemLanguage(Host.Current.Device.Language);

    public (int IconType, int Number)? GetRewardIcon(int rewardType, int rewardID) => rewardType switch
    {
        GameDef.REWARD_TYPE_HERO => Icon(IconDefineGameData.ICON_DEF_HERO_SKIN, SkinDataPacket.Instance.GetHeroSkin(rewardID, 0)?.Icon),
        GameDef.REWARD_TYPE_WEAPON when rewardID == ForeignWeapon => (IconDefineGameData.ICON_DEF_COMMON, 1),
        GameDef.REWARD_TYPE_WEAPON when rewardID == AnyWeapon => (IconDefineGameData.ICON_DEF_COMMON, 0),
        GameDef.REWARD_TYPE_WEAPON => Icon(IconDefineGameData.ICON_DEF_WEAPON, Records.Current.GetWeapon(rewardID)?.Shape),
        GameDef.REWARD_TYPE_RUNE => Icon(IconDefineGameData.ICON_DEF_RUNE, GameData.Instance.GetRunesData(rewardID)?.Shape),
        GameDef.REWARD_TYPE_DROP => DropDataPacket.Instance.GetData(rewardID) switch
        {
            null => null,
            { icontype: not 0 } drop => (drop.icontype, drop.iconid),
            _ => (IconDefineGameData.ICON_DEF_REWARD, DropIcon),
        },
        GameDef.REWARD_TYPE_SKIN => Icon(IconDefineGameData.ICON_DEF_HERO_SKIN, GameData.Instance.GetSkinData(rewardID)?.Icon),
        _ => (IconDefineGameData.ICON_DEF_REWARD, rewardType),
    };

    private static (int, int)? Icon(int type, int? number) => number is { } known ? (type, known) : null;
}
