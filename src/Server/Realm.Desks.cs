using Runemarch.Server.Accounts;
using Runemarch.Server.Bonuses;
using Runemarch.Server.Chests;
using Runemarch.Server.Editions;
using Runemarch.Server.Entry;
using Runemarch.Server.Equipment;
using Runemarch.Server.Goods;
using Runemarch.Server.Guilds;
using Runemarch.Server.Mail;
using Runemarch.Server.Matches;
using Runemarch.Server.Quests;
using Runemarch.Server.Replays;
using Runemarch.Server.Shop;
using Runemarch.Server.Social;
using Runemarch.Server.Stages;
using Runemarch.Server.Tournaments;
using Runemarch.Server.Web;

namespace Runemarch.Server;

// One desk a feature.
public sealed partial class Realm
{
    private readonly Dictionary<Type, object> _desks = [];

    /// <summary>They may stand in any order.</summary>
    public static IReadOnlyList<Func<Realm, object>> AllDesks { get; } =
    [
        // The way in
        static realm => new PageDesk(realm),
        static realm => new AccountDesk(realm),
        static realm => new PasswordDesk(realm),
        static realm => new BinderDesk(realm),
        static realm => new LoginDesk(realm),
        static realm => new EntryDesk(realm),
        static realm => new PreferenceDesk(realm),
        static realm => new ProfileDesk(realm),
        static realm => new GateDesk(realm),
        static realm => new GuideDesk(realm),
        static realm => new ConsoleDesk(realm),

        // Other ways in, and the game hall
        static realm => new OutboxFolder(realm),
        static realm => new TelephoneDesk(realm),
        static realm => new EmailDesk(realm),
        static realm => new MembershipDesk(realm),

        // Battles
        static realm => new StageDesk(realm),
        static realm => new SeasonDesk(realm),
        static realm => new ResultDesk(realm),
        static realm => new MatchDesk(realm),
        static realm => new TournamentDesk(realm),
        static realm => new ChestDesk(realm),
        static realm => new ReplayDesk(realm),

        // Heroes and what they carry
        static realm => new ChoiceDesk(realm),
        static realm => new LoadoutDesk(realm),
        static realm => new WorkshopDesk(realm),

        // Shops and bonuses
        static realm => new ShopDesk(realm),
        static realm => new PackDesk(realm),
        static realm => new StoreDesk(realm),
        static realm => new CalendarDesk(realm),
        static realm => new CardTableDesk(realm),
        static realm => new WheelDesk(realm),

        // Quests and notices
        static realm => new QuestDesk(realm),
        static realm => new EventDesk(realm),

        // Friends, mail and rankings
        static realm => new FriendDesk(realm),
        static realm => new ChatDesk(realm),
        static realm => new VoiceDesk(realm),
        static realm => new RankingDesk(realm),
        static realm => new ShowDesk(realm),
        static realm => new MailDesk(realm),

        // Guilds
        static realm => new GuildDesk(realm),
        static realm => new HallDesk(realm),
    ];

    public StageDesk Stages => Desk<StageDesk>();

    public MatchDesk Matches => Desk<MatchDesk>();

    public ResultDesk Results => Desk<ResultDesk>();

    /// <summary>For handlers and listeners: while desks are being opened, the others may not be there yet.</summary>
    public T Desk<T>() => (T)_desks[typeof(T)];

    private void OpenDesks()
    {
        foreach (var open in Options.Desks)
        {
            var desk = open(this);
            _desks.Add(desk.GetType(), desk);
        }
    }
}
