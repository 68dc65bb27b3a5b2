using System.Numerics;
using Runemarch.Engine;

namespace Runemarch.Tests.Play;

/// <summary>An empty screen for cells of the interface kit, with the game's content and its tables.</summary>
internal sealed class KitPage : IDisposable
{
    public KitPage()
    {
        Game.Step(2);
        Root = Game.In(() => new SceneObject("page", Game.Find("Stage")) { Layer = Layers.UI });
        Game.In(() => Root.Add<UiPanel>());
    }

    public GameRun Game { get; } = new(firstScene: "gallery");

    public SceneObject Root { get; }

    /// <summary>A cell of the kit, or of another folder of parts, at an interface point.</summary>
    public T Add<T>(string part, float x = 0, float y = 0, SceneObject? under = null) where T : Component => Game.In(() =>
    {
        var cell = Game.Host.Assets.Load<SceneObject>(part.Contains('/') ? "gui/parts/" + part : "gui/parts/kit/" + part)!.Copy(under ?? Root);
        cell.LocalPosition = new Vector3(x, y, 0);
        cell.SetLayerBelow(Layers.UI);
        return cell.Get<T>()!;
    });

    public void Dispose() => Game.Dispose();
}
