using Runemarch.Client.Data;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Lobby;

/// <summary>A sheet beside the column of a wide window: the chosen hero and their story.</summary>
public sealed class HeroPoster : Component
{
    public HeroBigHandler card = null!;
    public Label lbName = null!;
    public Label lbTitle = null!;
    public Label lbStory = null!;

    private (SingleHero? Hero, int Skin) shown;

    protected override void OnFrame()
    {
        if (ManagerHero.Instance.GetItem(PanelLobby.ChooseHeroID) is not { } hero || shown == (hero, hero.UseSkinIndex))
            return;
        shown = (hero, hero.UseSkinIndex);
        card.SetHero(hero.ID, hero.UseSkinIndex);
        card.SetRank(PlayerGlobal.Instance.Rank_Grade);
        card.ShowName(false);
        lbName.Text = hero.Name;
        lbTitle.Text = $"{hero.Title} · {HeroBigHandler.GetRoleName(hero.TypeFlag)}";
        lbStory.Text = hero.Story;
    }
}
