using Runemarch.Client.Boot;
using Runemarch.Client.Framework;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Engine;
using Runemarch.Engine.Drawing;

namespace Runemarch.Desktop;

/// <summary>
/// What the player will soon see, made ready one by one while nobody waits for anything: the panels of the way to the lobby, and once
/// that stands, the pictures of its pages. All of it lasts as long as this, over battles too.
/// </summary>
public sealed class WorkAhead(Host host, Window window)
{
    private readonly Queue<string> panels = new([.. ScenePrelogin.FirstPanels, .. SceneLobby.FirstPanels]);
    private readonly IEnumerator<(object Asset, Texture Picture)> pictures = GameStart.PagePictures(host.Assets).GetEnumerator();
    private readonly List<object?> kept = [];
    private Texture? unpacking;

    /// <summary>False when there is nothing to do now.</summary>
    public bool DoNext()
    {
        using var scope = host.Enter();
        if (panels.TryDequeue(out var panel))
            kept.Add(host.Assets.Load<SceneObject>($"{PanelManager.PANELROOT}/{panel}"));
        else if (!GameStart.IsInLobby || !window.Prepare(unpacking) || !pictures.MoveNext())
            return false;
        else
            Unpack(pictures.Current);
        return true;
    }

    /// <summary>One at a time: more would take memory, and the processor from the game itself.</summary>
    private void Unpack((object Asset, Texture Picture) next)
    {
        kept.Add(next.Asset);
        unpacking = next.Picture;
        window.Prepare(unpacking);
    }
}
