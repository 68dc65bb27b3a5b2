using System.Buffers.Binary;
using Runemarch.Client.Net;
using Runemarch.Server.Goods;
using Runemarch.Server.Social;
using Runemarch.Server.Stages;

namespace Runemarch.Server.Matches;

// The course of the match: loading, heroes, half-turns, and players who don't come.
public sealed partial class Battle
{
    private const int EndedByServer = 256;

    /// <summary>Clients ping every 12 seconds, and give an answer 13.</summary>
    private const double LongestSilence = 25;
    private const double SecondsBetweenLooks = 5;

    private Appointment? _limit;
    private Appointment? _thinking;
    private Appointment? _search;

    /// <summary>The furthest sync point at which anybody stands, and since when: the late ones have been waited for since then.</summary>
    private (int Point, double Since) _wait;

    private int _halfTurn;
    private double _halfTurnBegan;
    private bool _isSettingUp;

    /// <summary>The last sync point that everybody has reached.</summary>
    private int Reached
    {
        get
        {
            var reached = int.MaxValue;
            foreach (var fighter in _fighters)
            {
                if (fighter.IsAwaited)
                    reached = Math.Min(reached, fighter.SyncTurn);
            }
            return reached == int.MaxValue ? _highestTurn : reached;
        }
    }

    /// <summary>
    /// Nobody can be further than this. Behind the heroes' step only partners make everybody stop once more, when both have ended it: a
    /// command from there that comes sooner would keep the others waiting, and make them late.
    /// </summary>
    private int Furthest
    {
        get
        {
            var furthest = PassRules.FurthestAfter(Reached, HasPartners);
            var acting = PassRules.TeamOf(furthest / PassRules.Steps);
            return furthest % PassRules.Steps != PassRules.LastSync
                || (HasPartners(acting) && _fighters.TrueForAll(fighter => !fighter.IsAwaited || fighter.Team != acting || fighter.SyncTurn >= furthest - 1))
                    ? furthest
                    : furthest - 1;
        }
    }

    /// <summary>The battle begins, or has begun.</summary>
    private bool AreHeroesSet => _fighters.TrueForAll(static fighter => fighter.Hero is not null);

    /// <summary>A player may think this long.</summary>
    private double TurnTime => _realm.Rules.GetStage(SetUp.Stage)?.time ?? 0;

    private bool HasHumans(int team) => _fighters.Exists(fighter => fighter.Team == team);

    /// <summary>Two players share the team's half-turns.</summary>
    private bool HasPartners(int team) => _fighters.Count(fighter => fighter.Team == team) > 1;

    /// <summary>The player has ended this half-turn, or the server did: what still comes may change nothing any more.</summary>
    private bool IsTooLate(Fighter from, int turn) => from.SyncTurn >= turn + (HasPartners(from.Team) ? 1 : 0);

    private void EndLoading()
    {
        foreach (var fighter in _fighters)
        {
            if (fighter.Loading >= 100)
                continue;
            fighter.Loading = 100;
            Tell(LoadingOf(fighter));
        }
        BeginHeroSetUp();
    }

    private void BeginHeroSetUp()
    {
        if (_isSettingUp)
            return;
        _isSettingUp = true;
        _limit?.Cancel();
        _limit = _realm.Agenda.In(_realm.Options.HeroSetUpTime, EndSetUp);
    }

    /// <summary>A player who is absent now has lost by flight: cutting the connection must not be a way out of a match that looks bad.</summary>
    private void EndSetUp()
    {
        var missing = _fighters.FindAll(static fighter => fighter.Hero is null);
        if (missing.Count == 0)
        {
            // Alone, a slow machine keeps nobody waiting.
            if (IsShared)
                _limit = _realm.Agenda.In(TurnTime + _realm.Options.SlowTime, EndStandstill);
            return;
        }
        var fled = missing.FindAll(static fighter => fighter.IsAbsent);
        fled.ForEach(static fighter => fighter.HasLost = fighter.HasFled = true);
        fled.ForEach(BookFarewell);
        EndBeforeBattle();
    }

    /// <summary>Who is late shows by those who wait at a sync point. Where nobody has come to the first one, all are late.</summary>
    private void EndStandstill()
    {
        if (!IsDecided && _fighters.TrueForAll(static fighter => fighter.SyncTurn == 0) && _fighters.Find(static fighter => fighter is { IsAwaited: true, IsAbsent: false }) is { } late)
            EndTurnOf(late, PassRules.Steps + PassRules.FullSync);
    }

    /// <summary>Clients begin only when every hero has been set up. The players who are still there get back what the match took.</summary>
    private void EndBeforeBattle()
    {
        GiveBack();
        BreakOff(_fighters.Exists(static fighter => fighter.Result is { WinType: StageDesk.Win }) ? ManagerMatch.LEAVE_BATTLE_SURRENDER : ManagerMatch.LEAVE_BATTLE_BREAK);
    }

    /// <summary>Energy, and a weapon that nobody lends twice a day.</summary>
    private void GiveBack()
    {
        foreach (var fighter in _fighters.FindAll(static fighter => fighter.IsAwaited))
        {
            var player = fighter.Player;
            if (player.Glance.MatchEnergy > 0)
            {
                _realm.Purse.Give(player, Reward.Energy(player.State.MatchEnergy));
                player.State.MatchEnergy = 0;
            }
            if (fighter.Lender is not { } lender)
                continue;
            player.State.Today.Lenders.Remove(lender.Id);
            if (player.Glance.Friends.Contains(lender.Id))
                player.Send(PeoplePushes.Relations(player, lender));
        }
    }

    /// <summary>Somebody has reported a sync point: a half-turn may begin, and others may be late.</summary>
    private void FollowTurns()
    {
        var reached = Reached;
        var halfTurn = reached / PassRules.Steps;
        if (halfTurn > _halfTurn && reached % PassRules.Steps >= PassRules.FullSync)
        {
            (_halfTurn, _halfTurnBegan) = (halfTurn, _realm.Agenda.Now);
            BeginThinking(halfTurn);
            // Nobody reports anything at that moment: see FindStand.
            if (HasPartners(PassRules.TeamOf(halfTurn)))
                _realm.Agenda.In(TurnTime, LookForAbsent);
        }
        LookForAbsent();
    }

    /// <summary>The computer's heroes act when they are told to, one after another, at a pace that a person can follow.</summary>
    private void BeginThinking(int halfTurn)
    {
        _thinking?.Cancel();
        var team = PassRules.TeamOf(halfTurn);
        if (!SetUp.HasComputer(team))
            return;
        if (HasHumans(team))
            ThinkIn(halfTurn, (2.5, 4.5), (1.5, 3.5));
        else
            ThinkIn(halfTurn, (1.5, 3.5), (1, 2.5));
    }

    private void ThinkIn(int halfTurn, (double From, double To) pause, (double From, double To) nextPause) =>
        _thinking = _realm.Agenda.In(Pick(pause) * _realm.Options.ThinkingPace, () =>
        {
            var heroStep = halfTurn * PassRules.Steps + PassRules.HeroStep;
            if (_halfTurn != halfTurn || IsDecided || Reached >= heroStep)
                return;
            Append(ServerId, _serverSerial++, heroStep, ProtocolFight.FIGHT_PASS_AI_THINK, []);
            ThinkIn(halfTurn, nextPause, nextPause);
        });

    private double Pick((double From, double To) range) => range.From + (range.To - range.From) * _realm.Chance.NextDouble();

    /// <summary>
    /// While some wait at a sync point for others, the time of those runs. Whatever is done meanwhile, it never begins anew: see
    /// <see cref="EndOfPatience"/>.
    /// </summary>
    private void LookForAbsent()
    {
        _search?.Cancel();
        _search = null;
        if (IsOver || IsDecided)
            return;
        var point = FindStand();
        if (point != _wait.Point)
            _wait = (point, _realm.Agenda.Now);
        if (FindLate().MinBy(EndOfPatience) is { } late)
            _search = _realm.Agenda.In(Math.Max(0, EndOfPatience(late) - _realm.Agenda.Now), () => EndTurnOf(late, point));
        else
            WatchForLost();
    }

    /// <summary>
    /// The furthest sync point at which anybody stands. Opponents of partners report none while those may act: when that time is over, they
    /// stand where both should have ended the half-turn, and then behind it.
    /// </summary>
    private int FindStand()
    {
        var point = _fighters.Where(static fighter => fighter.IsAwaited && fighter.SyncTurn % PassRules.Steps != PassRules.LastStep)
            .Select(static fighter => fighter.SyncTurn).Append(0).Max();
        var began = _halfTurn * PassRules.Steps + PassRules.FullSync;
        var acting = PassRules.TeamOf(_halfTurn);
        var partners = _fighters.FindAll(fighter => fighter.IsAwaited && fighter.Team == acting);
        var hasOpponents = _fighters.Exists(fighter => fighter.IsAwaited && fighter.Team != acting);
        var isTimeOver = _realm.Agenda.Now >= _halfTurnBegan + TurnTime;
        if (point != began || !HasPartners(acting) || partners.Count == 0 || !hasOpponents || !isTimeOver)
            return point;
        if (partners.TrueForAll(fighter => fighter.SyncTurn > began))
            return _halfTurn * PassRules.Steps + PassRules.LastSync;
        // Without a limit for the turn, they may go on for as long as they like.
        return TurnTime > 0 ? _halfTurn * PassRules.Steps + PassRules.HeroStep : point;
    }

    /// <summary>The players who haven't reached the sync point at which another one waits already.</summary>
    private IEnumerable<Fighter> FindLate()
    {
        // Partners wait for each other; their opponents go on to the next point without this one.
        var acting = PassRules.TeamOf(_wait.Point / PassRules.Steps);
        var isForPartners = _wait.Point % PassRules.Steps == PassRules.HeroStep && HasPartners(acting);
        return _fighters.Where(fighter => fighter.IsAwaited && fighter.SyncTurn < (isForPartners && fighter.Team != acting ? _wait.Point - 1 : _wait.Point));
    }

    /// <summary>
    /// Nobody is late in the own turn before its time is up: a partner may have ended it at once, and an opponent's client could say so too
    /// soon. Nobody knows how long the way to the first turn takes. A link that comes and goes gets no more than one absence.
    /// </summary>
    private double EndOfPatience(Fighter late)
    {
        var end = _wait.Since + _realm.Options.GiveUpTime;
        if (late.AbsentSince is { } cut)
            return Math.Min(end, Math.Max(Math.Max(_wait.Since, cut) + _realm.Options.AbsentTime, EndOfReturn(late, cut)));
        var since = Math.Max(_wait.Since, late.BackSince);
        if (late.SyncTurn == 0)
            since += TurnTime;
        else if (_wait.Point % PassRules.Steps == PassRules.HeroStep && (HasPartners(late.Team) || PassRules.TeamOf(_halfTurn) == late.Team))
            since = Math.Max(since, _halfTurnBegan + TurnTime);
        return Math.Min(end, since + _realm.Options.SlowTime);
    }

    /// <summary>
    /// A player whose link is cut when the own turn begins or goes on has some time to come back before the turn is lost: the others would
    /// wait for this player's turn anyway.
    /// </summary>
    private double EndOfReturn(Fighter late, double cut)
    {
        if (PassRules.TeamOf(_wait.Point / PassRules.Steps) != late.Team)
            return 0;
        var end = cut + _realm.Options.OwnTurnAbsentTime;
        return (_wait.Point % PassRules.Steps) switch
        {
            PassRules.FullSync => end,
            PassRules.HeroStep => TurnTime > 0 ? Math.Min(end, _halfTurnBegan + TurnTime) : end,
            _ => 0,
        };
    }

    private void EndTurnOf(Fighter late, int turn)
    {
        // Clients begin by themselves. One that is there and doesn't is kept from it, perhaps by a set-up for a hero that there isn't.
        if (late is { Hero: not null, SyncTurn: 0, IsAbsent: false })
        {
            GiveBack();
            BreakOff(ManagerMatch.LEAVE_BATTLE_NG);
            return;
        }
        // Clients stop waiting for this player until the half-turn ends.
        late.MissedHalfTurn = turn / PassRules.Steps;
        late.SyncTurn = turn / PassRules.Steps * PassRules.Steps + PassRules.LastStep;
        Span<byte> body = stackalloc byte[9];
        BinaryPrimitives.WriteUInt32LittleEndian(body, late.Player.Id);
        body[4] = 1;
        BinaryPrimitives.WriteUInt32LittleEndian(body[5..], EndedByServer);
        Append(ServerId, _serverSerial++, turn, ProtocolFight.FIGHT_PASS_PLAYER_STATE, body);
        FollowTurns();
    }

    private bool IsLost(Fighter fighter) => fighter.IsAbsent && TimeLeft(fighter) <= 0;

    /// <summary>For which an absent player is still waited for.</summary>
    private double TimeLeft(Fighter fighter) => (fighter.AbsentSince ?? 0) + _realm.Options.GiveUpTime - _realm.Agenda.Now;

    /// <summary>A short cut is no news.</summary>
    private bool IsAway(Fighter fighter) => _realm.Agenda.Now >= fighter.AbsentSince + _realm.Options.AbsentTime;

    /// <summary>Tells the others that a player is away and for how long that may last. When that time is over, the player has given up.</summary>
    private void FollowAbsence(Fighter fighter)
    {
        var since = _realm.Agenda.Now;
        fighter.AbsentSince = since;
        WhenStillAway(_realm.Options.AbsentTime, () =>
        {
            // The others may choose their weapons meanwhile.
            if (IsShared)
                SetLoading(fighter.Player, 100);
            _fighters.ForEach(other => SayIfAway(fighter, other));
            FollowEnd();
        });
        WhenStillAway(_realm.Options.GiveUpTime, () =>
        {
            // Without all heroes there is no battle yet, and the time for them ends it.
            if (fighter.IsAwaited && !IsDecided && AreHeroesSet)
                GiveUpFor(fighter);
        });

        void WhenStillAway(double wait, Action then) => _realm.Agenda.In(wait, () =>
        {
            if (!IsOver && fighter.AbsentSince == since)
                then();
        });
    }

    private void SayIfAway(Fighter fighter, Fighter to)
    {
        if (IsOver || IsDecided || !fighter.IsAwaited || !IsAway(fighter))
            return;
        Say(to, !AreHeroesSet ? RoomNote.AwayBeforeBattle
            : fighter.Team == to.Team ? RoomNote.MateAway
            : LeavesMate(fighter) ? RoomNote.OneOpponentAway
            : RoomNote.OpponentAway);
    }

    /// <summary>
    /// A program that hangs keeps its link, and would be waited for half-turn by half-turn. It counts as silent when it is so twice: this server
    /// may have slept itself.
    /// </summary>
    private void LookForSilent(List<Session> suspects) => _realm.Agenda.In(SecondsBetweenLooks, () =>
    {
        if (IsOver)
            return;
        var silent = _fighters.Where(static fighter => !fighter.IsGone).Select(static fighter => fighter.Player.Session).OfType<Session>()
            .Where(session => session.HasPinged && _realm.Agenda.Now - session.HeardAt > LongestSilence).ToList();
        silent.Intersect(suspects).ToList().ForEach(_realm.Close);
        LookForSilent(silent);
    });

    private static void Say(Fighter to, RoomNote note)
    {
        if (to is { HasLost: false, IsGone: false })
            to.Player.Send(MatchPushes.Say(note));
    }

    /// <summary>Without this player the match goes on: a team-mate leads both heroes.</summary>
    private bool LeavesMate(Fighter fighter) => _fighters.Exists(mate => mate != fighter && mate.Team == fighter.Team && !mate.HasLost);

    /// <summary>Nobody waits, perhaps because nobody is there: a match without clients ends by itself.</summary>
    private void WatchForLost()
    {
        var left = _fighters.FindAll(static fighter => !fighter.IsGone);
        if (left.TrueForAll(static fighter => fighter.IsAbsent))
            _search = _realm.Agenda.In(left.Select(TimeLeft).Append(0).Max(), EndForsaken);
    }

    /// <summary>All players are gone. The one who went first has lost to those who were still there then.</summary>
    public void EndForsaken()
    {
        foreach (var fighter in _fighters.Where(static fighter => fighter.IsAwaited).OrderBy(static fighter => fighter.AbsentSince).ToList())
            GiveUpFor(fighter);
        Dissolve();
    }

    private void GiveUpFor(Fighter fighter)
    {
        fighter.HasFled |= !fighter.HasLost;
        Surrender(fighter);
    }

    /// <summary>Gives up in the player's name: the heroes go to the partner, or the team has lost.</summary>
    private void Surrender(Fighter fighter)
    {
        if (fighter.HasLost)
            return;
        if (!IsDecided)
        {
            SayFarewell(fighter, fighter.NextSerial++, 0, new byte[5]);
            // A team-mate learns it with the hero to lead.
            if (AreHeroesSet)
                _fighters.FindAll(other => other.Team != fighter.Team).ForEach(other => Say(other, LeavesMate(fighter) ? RoomNote.OneOpponentGone : RoomNote.OpponentGone));
        }
        Lose(fighter);
    }

    /// <summary>
    /// A player who is behind leaves where the others stand, perhaps waiting for this one: all of them hear of it at the same place of the
    /// battle.
    /// </summary>
    private void SayFarewell(Fighter fighter, int serial, int turn, ReadOnlySpan<byte> body)
    {
        var stand = PassRules.StandAfter(Math.Min(Reached, fighter.SyncTurn), HasPartners);
        Append(fighter.Player.Id, serial, Math.Max(turn, stand), ProtocolFight.FIGHT_PASS_SURRENDER, body);
    }

    /// <summary>
    /// The loss is booked when the farewell arrives here. A player who leaves after a winner has been named accepts that result instead.
    /// </summary>
    private void Lose(Fighter fighter)
    {
        fighter.HasLost = true;
        if (!IsDecided)
            BookFarewell(fighter);
        FollowTurns();
        FollowEnd();
    }
}
