using Runemarch.Client.Net;
using Runemarch.Server.Messages;
using Runemarch.Server.People;
using Runemarch.Server.Social;
using Runemarch.Server.Storage;

namespace Runemarch.Server.Matches;

/// <summary>Ends the ladders' seasons: who has played is paid by grade and place, and everybody falls halfway back.</summary>
public sealed class SeasonDesk
{
    private const int FirstMailRow = 100;
    private const int HighestGrade = 5;
    private const int PlacesWithBonus = 10;
    private const int NewSeasonNotice = 2;
    private const int PlacesKept = 100;
    private const string PlacesShelf = "past places";

    private static readonly Board[] boards = [Board.OneOnOne, Board.TwoOnTwo];

    private readonly Realm _realm;
    private readonly Shelf<Season> _seasons;

    /// <summary>Of those for whom the last season isn't over yet.</summary>
    private readonly Shelf<PastPlaces> _places;

    private Appointment? _closing;

    public SeasonDesk(Realm realm)
    {
        _realm = realm;
        _seasons = new Shelf<Season>(realm.Ledger, "season");
        _places = new Shelf<PastPlaces>(realm.Ledger, PlacesShelf);
        realm.Events.Started += CloseSome;
        realm.Events.Started += CloseIfOver;
        realm.Events.Midnight += CloseIfOver;
        realm.Events.NewDay.Change += BeginDay;
        realm.Events.NewDay.Tell += TellResult;
        realm.Events.Entered.Change += Close;
        realm.Events.Entered.Tell += TellResult;
    }

    /// <summary>The best of the last season, as they stood at its end.</summary>
    public IReadOnlyList<SeasonPlace> LastBest => Running.LastBest;

    private Season Running => _seasons.Only(() => new Season { Number = LadderRules.SeasonAt(_realm.Agenda.Day) });

    /// <summary>
    /// The places are noted at once, and then the players closed a few at a time, the last first: so the order stays, and no score of the
    /// old season outranks those of the new one.
    /// </summary>
    private void CloseIfOver()
    {
        var season = Running;
        FollowClock(season);
        if (season.NumberAt(_realm.Agenda.Day) <= season.Number)
            return;
        season.Number = season.NumberAt(_realm.Agenda.Day);
        season.LastBest = [.. _realm.People.Best(LadderRules.Shown, PlacesKept)
            .Select(static player => new SeasonPlace { Player = player.Id, Score = LadderRules.ShownOf(player.Glance).Score })];
        _realm.People.NotePlaces(PlacesShelf);
        CloseSome();
        foreach (var player in _realm.Online)
            player.Send(PlayerPushes.Notice(NewSeasonNotice));
    }

    /// <summary>
    /// A clock that shows an earlier season may only be behind, as a small machine's is until the network sets it right: that ends no
    /// season. On another day it is believed. Then it was ahead before, and the season that it began too early goes on from here.
    /// </summary>
    private void FollowClock(Season season)
    {
        var now = _realm.Agenda.Seconds;
        if (season.NumberAt(_realm.Agenda.Day) >= season.Number)
            season.DoubtedAt = null;
        else if (season.DoubtedAt is not { } then || then > now)
            season.DoubtedAt = now;
        else if (_realm.Agenda.DayOf(then) < _realm.Agenda.Day)
            (season.Ahead, season.DoubtedAt) = (season.Number - LadderRules.SeasonAt(_realm.Agenda.DayOf(then)), null);
    }

    /// <summary>Forty thousand take a minute. What is left when the server ends is there at its next start.</summary>
    private void CloseSome()
    {
        const int some = 10;
        const double pause = 0.02;
        _closing?.Cancel();
        var places = _places.Best(some);
        foreach (var place in places)
            Close(_realm.People.Find(place.Id)!);
        if (places.Count == some)
            _closing = _realm.Agenda.In(pause, CloseSome);
    }

    /// <summary>Players who stood on no board get their new score when they play next.</summary>
    private void BeginDay(Player player)
    {
        CloseIfOver();
        Close(player);
    }

    /// <summary>Ends the old season for a player for whom it isn't over yet.</summary>
    public void Close(Player player)
    {
        var number = Running.Number;
        if (_places.Find(player.Id) is { } place)
        {
            foreach (var board in boards.Where(board => place.On(board) > 0))
                player.State.LadderOf(board).PastPlace = place.On(board);
            _places.Remove(place);
        }
        if (player.IsMadeUp)
            return;
        if (LadderRules.ShownOf(player.Glance) is { WasPlayed: true } shown && shown.Season < number)
            Pay(player, LadderRules.ShownOf(player.State));
        var old = boards.Select(player.State.LadderOf).Where(ladder => ladder.Season < number).ToList();
        old.ForEach(ladder => LadderRules.BeginSeason(ladder, number));
        // A place takes counting, so only a game that is open hears of it; a login tells it anyway.
        if (old.Count > 0 && player.Session is { IsInside: true })
            _realm.Then(() => _realm.Desk<RankingDesk>().TellPlace(player, player));
    }

    private void Pay(Player player, Ladder ladder)
    {
        var grade = PlayerRank.GetGrade(PlayerRank.GetRank(ladder.Score));
        var result = player.State.SeasonResult = new SeasonResult { Grade = grade, Bonus = ladder.PastPlace is > 0 and <= PlacesWithBonus ? HighestGrade + ladder.PastPlace : 0 };
        if (grade == HighestGrade)
            player.State.MasterCount++;
        _realm.Mail.Send(player, FirstMailRow + grade);
        if (result.Bonus != 0)
            _realm.Mail.Send(player, FirstMailRow + result.Bonus);
    }

    private static void TellResult(Player player)
    {
        if (player.Glance.SeasonResult is not { } result)
            return;
        player.State.SeasonResult = null;
        player.Send(new FlashBaseRequest(Protocol.PRT_UPDATEDATA2).U32(player.Id).U8(1).U8((int)Protocol.UD2_TYPE_RANK_RESULT).I32(result.Grade).I32(result.Bonus));
    }

    private sealed class Season : Thing
    {
        /// <summary>In which the ladders stand.</summary>
        public int Number { get; set; }

        /// <summary>Seasons that ended too early, under a clock that was ahead.</summary>
        public int Ahead { get; set; }

        /// <summary>Since when the clock shows an earlier season, in seconds since 1970.</summary>
        public long? DoubtedAt { get; set; }

        public List<SeasonPlace> LastBest { get; set; } = [];

        public int NumberAt(int day) => LadderRules.SeasonAt(day) + Ahead;
    }
}

/// <summary>Where a player stood at the end of a season, from 1; 0 for not at all. Its id is the player's.</summary>
public sealed class PastPlaces : Thing
{
    public int Duel { get; set; }

    public int Team { get; set; }

    protected internal override long ShelfScore => Team;

    public int On(Board board) => board == Board.OneOnOne ? Duel : Team;
}

public sealed class SeasonPlace
{
    public uint Player { get; set; }

    public int Score { get; set; }
}
