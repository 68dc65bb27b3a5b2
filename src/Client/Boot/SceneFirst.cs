using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.Boot;

/// <summary>The first screen: greets with a text of the rules data and asks the server for an answer.</summary>
public sealed class SceneFirst : SceneBase
{
    public Label lbTitle = null!;
    public Label lbAnswer = null!;
    public SceneObject btnAsk = null!;

    protected override void OnSceneAwake()
    {
    }

    protected override void OnSceneStart()
    {
        lbTitle.Text = Product.Name;
        UIEventListener.Get(btnAsk).onClick += _ => lbAnswer.Text = "Clicked";
    }

    protected override void OnSceneUpdate()
    {
    }

    protected override void OnSceneEnabled() => Progress = 1;

    protected override void OnSceneDisabled()
    {
    }

    protected override void OnSceneDestroy()
    {
    }
}
