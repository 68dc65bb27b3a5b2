using Runemarch.Client.Data;
using Runemarch.Client.State;
using Runemarch.Server.People;
using Runemarch.Server.Social;
using static Runemarch.Client.State.ManagerGuild;

namespace Runemarch.Server.Guilds;

// Guilds of made-up people, which take a lone player in.
public sealed partial class GuildDesk
{
    private static readonly (string Name, int Size, uint Config)[] madeUp =
    [
        ("Greybeards", 6, GUILD_CONFIG_CHECK | GUILD_CONFIG_RANK_2),
        ("Lanterns", 10, GUILD_CONFIG_JOIN | GUILD_CONFIG_RANK_0),
        ("Millwheel", 5, GUILD_CONFIG_CLOSE | GUILD_CONFIG_RANK_0),
        ("Reedcutters", 8, GUILD_CONFIG_CHECK | GUILD_CONFIG_RANK_0),
        ("Wildgeese", 7, GUILD_CONFIG_JOIN | GUILD_CONFIG_RANK_0),
    ];

    private void FoundMadeUp()
    {
        if (!_realm.Rules.HasTables || Array.Exists(madeUp, one => _guilds.FindByKey(MadeUpNames.Sign(one.Name)) is not null))
            return;
        var folk = new Queue<Player>(_realm.People.MadeUp);
        foreach (var (name, size, config) in madeUp)
        {
            var chief = folk.Dequeue();
            var guild = Found(chief, MadeUpNames.Sign(name), "", config, Standings.SkinOf(chief));
            for (var number = 1; number < size; number++)
                Admit(guild, folk.Dequeue(), (GUILD_GRADE)Math.Min(number, (int)GUILD_GRADE.MEMBER));
            guild.Places.ForEach(place => place.Devotion = 5 * PlayerAt(place).Glance.Ranked.Wins);
        }
        NotePlaces();
    }

    /// <summary>Once, to one who comes back on a later day and has found no guild.</summary>
    private void InviteIfLonely(Player player)
    {
        var state = player.Glance;
        if (state.KnowsGuilds || state.AppliedTo != 0 || _realm.Agenda.DayOf(state.Created) >= _realm.Agenda.Day
            || !state.Features.Contains(FunctionStateManager.FUNCTION_TYPE_GUILD))
            return;
        var open = madeUp.Where(static one => (one.Config & GUILD_CONFIG_JOIN) != 0).Select(one => _guilds.FindByKey(MadeUpNames.Sign(one.Name)));
        if (open.FirstOrDefault(static guild => guild?.Members().Count < GUILD_MEMBER_MAX) is not { } host)
            return;
        player.State.KnowsGuilds = true;
        player.Send(GuildPushes.Invitation(host));
    }
}
