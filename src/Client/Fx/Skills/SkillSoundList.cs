using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.Fx;

/// <summary>Which sounds a skill's effect plays, without loading the effect. The content build fills it from the effects.</summary>
public sealed class SkillSoundList : Component
{
    private const string SOUND_LIST = "asset/skillfx/SkillSoundList";

    /// <summary>Where each skill stands in the list; empty until somebody asks.</summary>
    private static readonly WorldValue<Dictionary<int, int>> orderMap = new(static () => []);

    private static readonly WorldValue<SkillSoundList?> soundList = new();

    public KeyValueMap[] map = [];

    public static string[] GetList(int skillID)
    {
        if (orderMap.Value.Count == 0)
            Load();
        return orderMap.Value.TryGetValue(skillID, out var index) ? soundList.Value!.map[index].list : [];
    }

    /// <summary>The next question loads the list again.</summary>
    public static void ClearDict() => orderMap.Value.Clear();

    private static void Load()
    {
        soundList.Value = PyxAssetManager.Instance.LoadObject<SceneObject>(SOUND_LIST)?.Get<SkillSoundList>();
        var entries = soundList.Value?.map ?? [];
        for (var i = 0; i < entries.Length; i++)
            orderMap.Value.TryAdd(entries[i].skillID, i);
    }

    [SavedRecord]
    public sealed class KeyValueMap
    {
        public int skillID;
        public string[] list = [];
    }
}
