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

// One desk a feature. They hear of events in the order in which they stand here.
public sealed partial class Realm
{
    private readonly Dictionary<Type, object> _desks = [];

    public WebDesk Web => Desk<WebDesk>();

    public StageDesk Stages => Desk<StageDesk>();

    public MatchDesk Matches => Desk<MatchDesk>();

    /// <summary>For handlers; while desks are being opened, the later ones aren't there yet.</summary>
    public T Desk<T>() => (T)_desks[typeof(T)];

    private void OpenDesks()
    {
        // The way in
        Add(new WebDesk(this));
        Add(new PageDesk(this));
        Add(new AccountDesk(this));
        Add(new PasswordDesk(this));
        Add(new BinderDesk(this));
        Add(new LoginDesk(this, Commands));
        Add(new EntryDesk(this));
        Add(new PreferenceDesk(this));
        Add(new ProfileDesk(this));
        Add(new GateDesk(this));
        Add(new GuideDesk(this));
        Add(new ConsoleDesk(this));

        // Other ways in, and the game hall
        Add(new OutboxFolder(this));
        Add(new TelephoneDesk(this));
        Add(new EmailDesk(this));
        Add(new MembershipDesk(this));

        // Battles
        Add(new StageDesk(this, Commands));
        Add(new SeasonDesk(this));
        Add(new MatchDesk(this, Commands));
        Add(new TournamentDesk(this));
        Add(new ChestDesk(this));
        Add(new ReplayDesk(this));

        // Heroes and what they carry
        Add(new ChoiceDesk(this));
        Add(new LoadoutDesk(this));
        Add(new WorkshopDesk(this));

        // Shops and bonuses
        Add(new ShopDesk(this));
        Add(new PackDesk(this));
        Add(new StoreDesk(this));
        Add(new CalendarDesk(this));
        Add(new CardTableDesk(this));
        Add(new WheelDesk(this));

        // Quests and notices
        Add(new QuestDesk(this));
        Add(new EventDesk(this));

        // Friends, mail and rankings
        Add(new FriendDesk(this));
        Add(new ChatDesk(this));
        Add(new VoiceDesk(this));
        Add(new RankingDesk(this));
        Add(new ShowDesk(this));
        Add(new MailDesk(this));

        // Guilds
        Add(new GuildDesk(this));
        Add(new HallDesk(this));
    }

    private void Add<T>(T desk) where T : notnull => _desks.Add(typeof(T), desk);
}
