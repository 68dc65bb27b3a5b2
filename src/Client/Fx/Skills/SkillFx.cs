using System.Collections;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Battle.Skills;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Engine;
using Runemarch.Engine.Drawing;

namespace Runemarch.Client.Fx;

/// <summary>
/// Plays what a skill shows and sounds like. Each cast gets a number by which it can be stopped and its objects found.
/// No rule waits for any of it. The player makes itself when it is needed, and goes with its scene.
/// </summary>
public sealed partial class SkillFx : Component
{
    /// <summary>What <see cref="Play(int, ConditionType, SkillPrepareData?)"/> gives when nothing plays; every call takes it.</summary>
    public const int Nothing = -1;

    private const int PreloadSeconds = 300;
    private const double WatchSeconds = 0.05;

    private static readonly WorldValue<SkillFx?> instance = new();

    /// <summary>Counts on from one scene to the next, so that an old number never means a new cast.</summary>
    private static readonly WorldValue<int> controlCount = new();

    private readonly Dictionary<int, ControlObject> controlObjects = [];
    private Camera? gameOverlayCamera;

    public static bool Exists => instance.Value.IsAlive();

    /// <summary>Plays a part of the effect with this id.</summary>
    public static int Play(int identify, ConditionType condition, SkillPrepareData? prepareData)
    {
        if (ClientPrefs.HighPerformanceMode || prepareData is null || identify <= 0)
            return Nothing;
        return Play(PyxAssetManager.Instance.LoadObject<SceneObject>(PathOf(identify))?.Get<SkillFxData>(), condition, prepareData);
    }

    public static int Play(SkillFxData? data, ConditionType condition, SkillPrepareData? prepareData)
    {
        if (data is null || prepareData is null)
            return Nothing;
        var player = Initialize();
        var controlId = ++controlCount.Value;
        player.controlObjects.Add(controlId, new ControlObject());
        if (condition == ConditionType.Start)
            player.PlayCondition(controlId, data.start, prepareData);
        else if (condition == ConditionType.Hit)
            player.PlayCondition(controlId, data.hit, prepareData);
        return controlId;
    }

    /// <summary>Ends a cast's effects; those with a time of their own run on unless they are included.</summary>
    public static void Stop(int controlId, bool includeAutoDestroyed)
    {
        var player = Initialize();
        if (!player.controlObjects.Remove(controlId, out var cast))
            return;
        if (includeAutoDestroyed)
            player.FadeAll(controlId, cast.effects);
        player.FadeAll(controlId, cast.effectsUndead);
    }

    public static void StopAll(bool includeAutoDestroyed)
    {
        foreach (var controlId in Initialize().controlObjects.Keys.ToArray())
            Stop(controlId, includeAutoDestroyed);
    }

    /// <summary>Ends all effects of a cast as soon as the condition holds.</summary>
    public static void StopOnCondition(int controlId, Func<bool>? stopCondition)
    {
        var player = Initialize();
        if (stopCondition is not null && player.ControlObjectExist(controlId))
            player.StartRoutine(player.Watch(controlId, stopCondition));
    }

    /// <summary>The first object of a cast whose name contains the text.</summary>
    public static SceneObject? FindControlledTransform(int controlId, string effectName) =>
        FindControlledTransform(controlId, copy => copy.Name.Contains(effectName, StringComparison.Ordinal));

    public static SceneObject? FindControlledTransform(int controlId, Predicate<SceneObject> match)
    {
        if (instance.Value.OrNull() is not { } player || !player.controlObjects.TryGetValue(controlId, out var cast))
            return null;
        return cast.effects.Find(match) ?? cast.effectsUndead.Find(match);
    }

    /// <summary>Loads an effect that will be wanted soon.</summary>
    public static void PreloadAssets(int identify)
    {
        Initialize();
        PyxAssetManager.Instance.PreloadObject<SceneObject>(PathOf(identify), PreloadSeconds);
    }

    public static void ApplyLayer(SceneObject go, int layer) => go.SetLayerBelow(layer);

    /// <summary>Lifts an object over everything on the board.</summary>
    public static void ApplyOverlayLayer(SceneObject go)
    {
        GenerateGameOverlayCamera();
        ApplyLayer(go, Layers.Overlay);
    }

    /// <summary>Makes sure that the overlay layer is seen: by a camera like the one over the board, once there is one.</summary>
    public static void GenerateGameOverlayCamera()
    {
        var player = Initialize();
        if (!player.gameOverlayCamera.IsAlive())
            player.gameOverlayCamera = MakeOverlayCamera();
    }

    public bool ControlObjectExist(int controlId) => controlObjects.ContainsKey(controlId);

    /// <summary>What hangs on units goes with the player; the rest lies below it.</summary>
    protected override void OnDestroyed()
    {
        foreach (var pool in objectPool.Values)
            pool.Destroy();
        if (instance.Value == this)
            instance.Value = null;
    }

    private static SkillFx Initialize() => instance.Value.OrNull() ?? (instance.Value = new SceneObject("SkillFx").Add<SkillFx>());

    private static string PathOf(int identify) => $"asset/skillfx/{identify:D4}";

    private void PlayCondition(int controlId, Condition condition, SkillPrepareData data)
    {
        foreach (var track in condition.effects)
        {
            if (DisplayTrack(track, data))
                StartRoutine(PlayEffect(controlId, track, data));
        }
        foreach (var track in condition.audios)
        {
            if (DisplayTrack(track, data))
                StartRoutine(PlayAudio(controlId, track, data));
        }
    }

    private static bool DisplayTrack(BaseTrack track, SkillPrepareData data)
    {
        if (!track.Enabled)
            return false;
        return ManagerReplay.Instance.ReplayMode || track.displayScope switch
        {
            DisplayScope.CasterTeam => BattleGlobal.Instance.MyPlayerTeamID == data.ownTeamID,
            DisplayScope.CasterOnly => BattleGlobal.Instance.MyPlayerID == data.ownPlayerID,
            _ => true,
        };
    }

    private void FadeAll(int controlId, List<SceneObject> copies)
    {
        foreach (var copy in copies)
            ReleaseToPool(controlId, copy, 0);
    }

    private IEnumerator Watch(int controlId, Func<bool> stopCondition)
    {
        while (!stopCondition())
        {
            yield return new WaitSeconds(WatchSeconds);
            if (!ControlObjectExist(controlId))
                yield break;
        }
        Stop(controlId, true);
    }

    private static Camera? MakeOverlayCamera()
    {
        foreach (var board in Host.Current.Drawing.Cameras)
        {
            if (board.Object.Layer != Layers.Game || board.Object.Tag != "MainCamera" || !board.Orthographic)
                continue;
            // Below the other one it takes part in every shake.
            var camera = new SceneObject("SkillFx_GameOverlayCamera", board.Object).Add<Camera>();
            camera.CopyFrom(board);
            camera.Depth = 2;
            camera.Mask = Layers.Mask(Layers.Overlay);
            return camera;
        }
        return null;
    }

    /// <summary>What a cast has on the board.</summary>
    private sealed class ControlObject
    {
        /// <summary>They go by themselves.</summary>
        public readonly List<SceneObject> effects = [];

        /// <summary>They stay until the cast is stopped.</summary>
        public readonly List<SceneObject> effectsUndead = [];
    }
}
