using MemoryPack;
using Runemarch.Client.Framework;
using Runemarch.Engine;
using SkiaSharp;

namespace Runemarch.Tests.Client.Framework;

/// <summary>A running game without a window, with whatever scenes, panels and sounds a test names.</summary>
internal sealed class TestGame : IDisposable
{
    private const double FrameLength = 0.05;

    private readonly Dictionary<string, SceneObject> scenes = [];
    private readonly List<(string, string, byte[])> assets = [];
    private readonly World.Scope scope;

    public TestGame()
    {
        Host.Scenes.Source = name => scenes.GetValueOrDefault(name);
        scope = Host.Enter();
        Log.Written += line => Lines.Add(line.Text);
    }

    public Host Host { get; } = new();

    public Action<Engine.Drawing.Frame>? Shown { get; set; }

    /// <summary>What the log said.</summary>
    public List<string> Lines { get; } = [];

    public SceneObject AddScene<T>(string name) where T : SceneBase, new()
    {
        var scene = SceneObject.NewTemplate(name);
        scene.Layer = Layers.UI;
        scenes.Add(name, scene);
        scene.Add<T>().SceneType = SceneType.Main;
        return scene;
    }

    public void AddPanel<T>(string name, int depth = 0, params int[] depthsBelow) where T : PanelBase
    {
        var root = Node(name, depth, typeof(T).Name);
        foreach (var below in depthsBelow)
            root.Children.Add(Node("below", below));
        AddAsset($"{PanelManager.PANELROOT}/{name}", AssetKinds.Template, MemoryPackSerializer.Serialize(new TemplateData { Root = root }));
    }

    public void AddSound(string name, double seconds) =>
        AddAsset(name, AssetKinds.Sound, new SoundClip(name, new float[(int)(seconds * 1000)], 1, 1000).ToBytes());

    public void AddAtlas(string name, params string[] sprites) => AddAsset(name, AssetKinds.Atlas, AtlasOf(sprites));

    public static byte[] AtlasOf(params string[] sprites)
    {
        using var picture = new SKBitmap(1, 1);
        return MemoryPackSerializer.Serialize(new AtlasData
        {
            Width = 8,
            Height = 8,
            Picture = picture.Encode(SKEncodedImageFormat.Png, 100).ToArray(),
            Sprites = [.. sprites.Select(static sprite => new SpriteData { Name = sprite, Width = 8, Height = 8 })],
        });
    }

    public void Step(int frames = 1)
    {
        for (var i = 0; i < frames; i++)
        {
            var frame = Host.Step(FrameLength);
            Shown?.Invoke(frame);
        }
    }

    /// <summary>Steps until something has happened; a test that waits for ever fails.</summary>
    /// <param name="pause">Leaves time for work outside the game: files, say.</param>
    public int StepUntil(Func<bool> happened, bool pause = false)
    {
        for (var frames = 0; frames < 1000; frames++)
        {
            if (happened())
                return frames;
            if (pause)
                Thread.Sleep(1);
            Step();
        }
        throw new TimeoutException("It never happened.");
    }

    public void GoTo(string scene)
    {
        SceneController.Instance.SwitchScene(scene, null, showLoading: false);
        StepUntil(() => !SceneController.Instance.isLoading);
    }

    public void Dispose()
    {
        Host.Dispose();
        scope.Dispose();
    }

    private static TemplateNode Node(string name, int depth, params string[] components) => new()
    {
        Name = name,
        Components =
        [
            new TemplateComponent { Type = nameof(UiPanel), Fields = [new TemplateField { Path = "depth", Value = depth.ToString() }] },
            .. components.Select(static type => new TemplateComponent { Type = type }),
        ],
    };

    private void AddAsset(string path, string kind, byte[] data)
    {
        assets.Add((path, kind, data));
        Host.Assets.BuiltIn = Bundle.Read("test", Bundle.Write(assets));
    }
}
