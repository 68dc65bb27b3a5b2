using Runemarch.Client.Net;
using Runemarch.Server.Messages;
using Runemarch.Server.People;
using Runemarch.Server.Quests;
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

    private static readonly Board[] boards = [Board.OneOnOne, Board.TwoOnTwo];

    private readonly Realm _realm;
    private readonly Shelf<Season> _seasons;

    public SeasonDesk(Realm realm)
    {
        _realm = realm;
        _seasons = new Shelf<Season>(realm.Ledger, "season");
        realm.Events.Started += CloseIfOver;
        realm.Events.Midnight += CloseIfOver;
        realm.Events.NewDay.Change += BeginDay;
        realm.Events.NewDay.Tell += TellResult;
        realm.Events.Entered.Tell += TellResult;
    }

    /// <summary>The best of the last season, as they stood at its end.</summary>
    public IReadOnlyList<SeasonPlace> LastBest => Running.LastBest;

    private int Number => LadderRules.SeasonAt(_realm.Agenda.Seconds);

    private Season Running => _seasons.Only(() => new Season { Number = Number });

    /// <summary>All who stand on a board at once, so that no score of the old season outranks those of the new one.</summary>
    private void CloseIfOver()
    {
        var season = Running;
        if (season.Number > Number)
            SetRight(season);
        if (season.Number == Number)
            return;
        season.Number = Number;
        var rankings = boards.ToDictionary(static board => board, board => _realm.People.Best(board, int.MaxValue));
        season.LastBest = [.. rankings[LadderRules.Shown].Take(PlacesKept)
            .Select(static player => new SeasonPlace { Player = player.Id, Score = LadderRules.ShownOf(player.Glance).Score })];
        foreach (var (board, ranking) in rankings)
        {
            foreach (var (index, player) in ranking.Index())
                player.State.LadderOf(board).PastPlace = index + 1;
        }
        foreach (var player in rankings.Values.SelectMany(static ranking => ranking).Distinct().Where(static player => !player.IsMadeUp))
            Close(player);
        foreach (var player in _realm.Online)
            player.Send(QuestPushes.Notice(NewSeasonNotice));
    }

    /// <summary>The clock was ahead, and has closed seasons that are still to come.</summary>
    private void SetRight(Season season)
    {
        season.Number = Number;
        foreach (var player in boards.SelectMany(board => _realm.People.Best(board, int.MaxValue)).Distinct())
            LadderRules.SetRight(player.State, _realm.Agenda.Seconds);
    }

    /// <summary>Who stood on no board is seen to when next playing.</summary>
    private void BeginDay(Player player)
    {
        CloseIfOver();
        Close(player);
    }

    private void Close(Player player)
    {
        if (LadderRules.ShownOf(player.State) is { WasPlayed: true } shown && shown.Season < Number)
            Pay(player, shown);
        foreach (var ladder in boards.Select(player.State.LadderOf).Where(ladder => ladder.Season < Number))
            LadderRules.BeginSeason(ladder, Number);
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
        public int Number { get; set; }

        public List<SeasonPlace> LastBest { get; set; } = [];
    }
}

public sealed class SeasonPlace
{
    public uint Player { get; set; }

    public int Score { get; set; }
}
