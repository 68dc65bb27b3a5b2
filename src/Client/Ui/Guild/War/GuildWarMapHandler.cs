using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Guild;

/// <summary>A land on the map of the guilds' war.</summary>
public sealed class GuildWarMapHandler : Component
{
    public SceneObject btnLand = null!;
    public SceneObject _goSelect = null!;
    public Label _lbGuildPoint = null!;
    public Label _lbGuildRank = null!;

    public void OnSelectLand(bool select) => _goSelect.Active = select;

    public void SetGuild(int guildRank, int guildPoint) => (_lbGuildRank.Text, _lbGuildPoint.Text) = (guildRank.ToText(), guildPoint.ToText());
}
