using Runemarch.Client.Framework;
using Runemarch.Client.State;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Social;

/// <summary>Says that a friend has written; a click opens the conversation.</summary>
public sealed class ChatNotiHandler : Component
{
    public Label lbContent = null!;
    public Label lbName = null!;
    public SceneObject background = null!;

    private SinglePlayer? _player;

    public void SetInfo(SingleChat dia, SinglePlayer player)
    {
        _player = player;
        lbContent.Text = dia.content;
        lbName.Text = player.szName;
    }

    protected override void OnStart() => PyxEventListener.Get(background).onClick = OnClick;

    private void OnClick(SceneObject clicked)
    {
        if (_player is null)
            return;
        // First the conversation, or the panel would close with its notice.
        Object.GetAbove<PanelChat>()!.OpenTargetChat(_player);
        Object.Host!.Tweens.Complete(this);
    }
}
