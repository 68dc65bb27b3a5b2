using Runemarch.Engine;

namespace Runemarch.Client.Ui.Lobby;

/// <summary>A page of news within a screen, with a button that shows it and one that hides it.</summary>
public sealed class NewsHandler : Component
{
    public SceneObject btnNews = null!;
    public SceneObject pageNews = null!;
    public SceneObject btnBack = null!;

    public void OnNews(SceneObject btn) => pageNews.Active = true;

    public void OnBack(SceneObject btn) => pageNews.Active = false;

    protected override void OnCreated()
    {
        UIEventListener.Get(btnNews).onClick += OnNews;
        UIEventListener.Get(btnBack).onClick += OnBack;
    }
}
