using System.Buffers.Binary;
using Runemarch.Client.Net;
using Runemarch.Engine;
using Runemarch.Server.Messages;
using Runemarch.Server.People;
using Runemarch.Server.Replays;
using Runemarch.Server.Stages;

namespace Runemarch.Server.Matches;

/// <summary>
/// A match between clients. They play it by the same rules on their own; here every command gets its place in one order,
/// the computer's players get their turns, and nobody waits for ever for somebody who has gone.
/// </summary>
public sealed partial class Battle
{
    private const uint ServerId = 0;
    private const int LoggedLength = 32;

    // Ten times what the longest battle needs of one player; a kept command costs some bytes besides its own.
    private const int MostKeptOfOne = 256 << 10;
    private const int CostOfKeeping = 40;

    /// <summary>Each command takes the other clients some frames. Thousands would make them too late to report the winner.</summary>
    private const int MostAtOnePoint = 100;

    /// <summary>Seconds; no stage has turns for so long.</summary>
    private const double LongestMatch = 3 * 3600;

    private readonly Realm _realm;
    private readonly List<Fighter> _fighters;
    private readonly List<Player> _watchers = [];
    private readonly List<byte[]> _passes = [];
    private readonly List<(Fighter From, byte[] Content)> _heldEnds = [];
    private readonly double _began;
    private readonly Appointment _lastLimit;
    private int _serverSerial = 1;
    private int _highestTurn;

    /// <summary>By which watchers hear of the end.</summary>
    private FlashBaseRequest? _lastWord;

    public Battle(Realm realm, MatchSetUp setUp, IEnumerable<Seat> seats)
    {
        _realm = realm;
        SetUp = setUp;
        _fighters = [.. seats.Select(static seat => new Fighter(seat))];
        _began = realm.Agenda.Now;
        foreach (var fighter in _fighters)
            fighter.Player.Battle = this;
        Tell(Entrance());
        _limit = realm.Agenda.In(realm.Options.LoadingTime, EndLoading);
        // At home a machine may sleep for days in the middle of a battle, and its clock goes on.
        var isAtHome = realm.Options.IsGuest && !IsShared;
        _lastLimit = realm.Agenda.In(isAtHome ? double.MaxValue : LongestMatch, () => BreakOff(ManagerMatch.LEAVE_BATTLE_TIME_OUT));
        if (IsShared)
            LookForSilent([]);
        // A server inside the game ends only with the game: its player has left the battle then, and lost it.
        if (isAtHome)
            _fighters.ForEach(fighter => Expect(fighter, new MatchResult(StageDesk.Lose, Counts: true, Pays: false), isFlight: true));
        EndIfUndone();
    }

    public MatchSetUp SetUp { get; }

    public IReadOnlyList<Fighter> Fighters => _fighters;

    /// <summary>Nobody is left in it.</summary>
    public bool IsOver { get; private set; }

    /// <summary>Several clients play it.</summary>
    public bool IsShared => _fighters.Count > 1;

    public int HalfTurn => _halfTurn;

    /// <summary>Those on the player's side who are still in the match.</summary>
    public IEnumerable<Player> TeammatesOf(Player player) => Find(player) is { } own
        ? _fighters.Where(other => other != own && other.Team == own.Team && !other.IsGone).Select(static other => other.Player)
        : [];

    /// <summary>A client's command takes its place in the order, and goes to all.</summary>
    public void Relay(Player player, ReadOnlySpan<byte> message)
    {
        if (Find(player) is not { } from || from.IsGone)
            return;
        var pass = new Pass(message);
        // A repeated one only means that its return was slow.
        if (pass.HasHead && pass.Serial < (ushort)from.NextSerial)
            return;
        if (!IsAllowed(from, pass))
        {
            if (!from.IsAwaited || _isJudged)
                return;
            Log.Warn("player {0} sent a command that the match doesn't allow: {1}", player.Id, Convert.ToHexString(message[..Math.Min(message.Length, LoggedLength)]));
            BreakOff(ManagerMatch.LEAVE_BATTLE_NG);
            return;
        }
        from.NextSerial++;
        from.Kept += pass.Content.Length + CostOfKeeping;
        from.SentSinceSync++;
        from.HeardAt = _realm.Agenda.Now;
        Accept(from, pass);
        AwaitRest();
    }

    /// <summary>A message beside the order: chat, ping, loading.</summary>
    public void Tell(FlashBaseRequest message)
    {
        foreach (var fighter in _fighters)
            fighter.Send(message);
        foreach (var watcher in _watchers)
            watcher.Send(message);
    }

    public void SetLoading(Player player, int percent)
    {
        // Only progress is news: nobody can flood the others with it.
        percent = Math.Min(percent, 100);
        if (Find(player) is not { } fighter || percent <= fighter.Loading)
            return;
        fighter.Loading = percent;
        Tell(LoadingOf(fighter));
        if (_fighters.TrueForAll(static other => other.Loading >= 100))
            BeginHeroSetUp();
    }

    public void Disconnected(Player player)
    {
        if (Find(player) is { } fighter)
        {
            // The answer would be lost, with all that it brings: who comes back asks again.
            fighter.TellResult = null;
            if (!fighter.IsAbsent)
                FollowAbsence(fighter);
        }
        LookForAbsent();
    }

    /// <summary>Others were found just as the link broke: the client that searched for them is back, and has never heard of the match.</summary>
    public bool IsNewsTo(Player player) => IsShared && Find(player) is { Hero: null, IsInSameGame: true };

    /// <summary>
    /// The client comes back to the match and gets what it missed: the room and the loading are told once, and nobody can tell from
    /// here what of it has arrived.
    /// </summary>
    public void Return(Player player, uint passes)
    {
        if (passes == 0)
            player.Send(Entrance());
        foreach (var fighter in _fighters)
            player.Send(LoadingOf(fighter));
        for (var i = (int)Math.Min(passes, (uint)_passes.Count); i < _passes.Count; i++)
            player.Send(_passes[i]);
        if (Find(player) is { } own)
        {
            if (own.IsAbsent)
            {
                (own.AbsentSince, own.BackSince, own.HeardAt) = (null, _realm.Agenda.Now, _realm.Agenda.Now);
                AskAgain();
            }
            _fighters.ForEach(other => SayIfAway(other, own));
            // The others may still read that this one is away. That takes away what they read of a second one, too.
            foreach (var other in _fighters.Where(other => other != own))
            {
                other.Send(LoadingOf(own));
                _fighters.ForEach(absent => SayIfAway(absent, other));
            }
        }
        LookForAbsent();
        AwaitRest();
        if (IsOver)
            EndWatching(player);
    }

    /// <summary>The client has begun anew and knows nothing of the match any more.</summary>
    public void GiveUp(Player player)
    {
        if (Find(player) is not { } fighter)
            return;
        Release(fighter);
        // Alone against the computer a client goes home whenever its link was cut. That is no flight, unless it happens again and again.
        if (!fighter.HasEnded)
        {
            if (IsShared || !fighter.IsInSameGame)
            {
                GiveUpFor(fighter);
            }
            else if (!MatchDesk.ForgivesCut(player))
            {
                GiveUpFor(fighter);
                // The player has just read why.
                player.State.HasFled = false;
            }
        }
        if (IsShared && !AreHeroesSet)
            EndBeforeBattle();
        FollowEnd();
        LeaveIfEmpty();
    }

    /// <summary>
    /// The player has closed the game: nobody needs to wait for it. Alone against the computer that shows at the next login, and after the
    /// end the result is still to come.
    /// </summary>
    public void LeaveForGood(Player player)
    {
        if (IsShared && Find(player) is { IsAwaited: true })
            GiveUp(player);
    }

    public void Watch(Player watcher)
    {
        _watchers.Add(watcher);
        watcher.Watched = this;
        Return(watcher, 0);
    }

    public void StopWatching(Player watcher)
    {
        _watchers.Remove(watcher);
        watcher.Watched = null;
    }

    private void EndWatching(Player watcher)
    {
        watcher.Send(_lastWord!);
        StopWatching(watcher);
    }

    /// <summary>Two clients no longer agree: the match can't go on. A player who has given up or named a winner only leaves it.</summary>
    public void Void(Player reporter)
    {
        if (Find(reporter) is not { } fighter)
            return;
        var isHeard = fighter.IsAwaited && !_isJudged;
        Release(fighter);
        if (isHeard)
            BreakOff(ManagerMatch.LEAVE_BATTLE_NG);
        LeaveIfEmpty();
    }

    /// <summary>All that a client needs to play the match again.</summary>
    public ReplayBlob Record()
    {
        var blob = new ReplayBlob
        {
            FightType = SetUp.FightType,
            StageID = SetUp.Stage,
            RandSeed = SetUp.Seed,
            TeamMode = SetUp.TeamMode,
            AIid = SetUp.AIId,
            AIscore = SetUp.AIScore,
            AInum = SetUp.AICount,
        };
        blob.Players.AddRange(_fighters.Select(static fighter => fighter.Describe()));
        blob.Log.AddRange(_passes);
        return blob;
    }

    private Fighter? Find(Player player) => _fighters.Find(fighter => fighter.Player == player);

    private FlashBaseRequest Entrance() =>
        MatchPushes.Room(_fighters.Count, _fighters.Select(static fighter => fighter.Seat)).Ready(SetUp);

    private bool IsAllowed(Fighter from, Pass pass)
    {
        if (!pass.HasHead || pass.Serial != (ushort)from.NextSerial || !PassRules.IsWellFormed(pass.Type, pass.Body))
            return false;
        if (from.HasEnded || from.Kept + pass.Content.Length > MostKeptOfOne || from.SentSinceSync >= MostAtOnePoint)
            return false;
        if (pass.SyncTurn > Furthest && (pass.SyncTurn != PassRules.AfterEnd || pass.Type != ProtocolFight.FIGHT_PASS_BATTLE_END))
            return false;
        var unit = PassRules.UnitOf(pass.Type, pass.Body);
        if (_fighters.Exists(other => other != from && !other.HasLost && other.Hero == unit))
            return false;
        return pass.Type switch
        {
            ProtocolFight.FIGHT_PASS_HERO_SET => from.Hero is null,
            ProtocolFight.FIGHT_PASS_SWITCH => BinaryPrimitives.ReadUInt16LittleEndian(pass.Body) <= Furthest,
            ProtocolFight.FIGHT_PASS_BATTLE_END => (sbyte)pass.Body[0] is >= Undecided and <= 2 && pass.Body[1] == from.Team,
            _ => true,
        };
    }

    private void Accept(Fighter from, Pass pass)
    {
        switch (pass.Type)
        {
            case ProtocolFight.FIGHT_PASS_HERO_SET:
                SetUpHero(from, pass);
                break;
            case ProtocolFight.FIGHT_PASS_SWITCH:
                if (BinaryPrimitives.ReadUInt16LittleEndian(pass.Body) is var reached && reached > from.SyncTurn)
                    (from.SyncTurn, from.SentSinceSync, from.MissedHalfTurn) = (reached, 0, null);
                Append(from.Player.Id, pass.Content);
                FollowTurns();
                break;
            case ProtocolFight.FIGHT_PASS_SURRENDER:
                SayFarewell(from, pass.Serial, pass.SyncTurn, pass.Body);
                Lose(from);
                break;
            case ProtocolFight.FIGHT_PASS_BATTLE_END:
                AnnounceEnd(from, pass);
                break;
            case var _ when IsTooLate(from, pass.SyncTurn):
                Append(from.Player.Id, pass.Serial, pass.SyncTurn, ProtocolFight.FIGHT_PASS_VOID, []);
                break;
            default:
                Append(from.Player.Id, pass.Content);
                break;
        }
    }

    /// <summary>Weapons and runes that the player doesn't have, or that aren't lent any more, are left out, and the match goes on: they may have gone a moment ago.</summary>
    private void SetUpHero(Fighter from, Pass pass)
    {
        from.Hero = PassRules.UnitOf(pass.Type, pass.Body);
        var hero = new HeroSetUp(pass.Body);
        var body = pass.Body.ToArray();
        if (_realm.Rules.HasTables)
            HeroSetUp.LeaveOutWhatIsGone(body, from.Player.Glance, from.Seat.Hero);
        if (hero.BorrowedWeapon != 0 && TryBorrow(from.Player, hero.Lender, hero.BorrowedWeapon))
        {
            _realm.Deeds.Report(from.Player, DeedKind.WeaponBorrowed, hero.BorrowedWeapon);
            from.Lender = _realm.People.Find(hero.Lender);
        }
        else
        {
            body.AsSpan(hero.LoanAt, HeroSetUp.LoanLength).Clear();
        }
        Append(from.Player.Id, pass.Serial, pass.SyncTurn, pass.Type, body);
    }

    /// <summary>The weapon that its owner lends, once a day; or one of those that the neighbours have.</summary>
    private bool TryBorrow(Player player, uint lender, int weapon) => lender == 0
        ? _realm.Rules.IsNeighboursWeapon(weapon)
        : lender != player.Id && _realm.People.Find(lender)?.Glance.LentWeapon == weapon && player.State.Today.Lenders.Add(lender);

    /// <summary>A match lives in memory, where nothing is taken back: after a step that failed it can't go on.</summary>
    private void EndIfUndone() => _realm.Ledger.OnUndo(() => _realm.Post(() =>
    {
        GiveBack();
        BreakOff(ManagerMatch.LEAVE_BATTLE_NG);
    }));

    /// <summary>The next in the order. All clients and watchers get it now, the others when they come back.</summary>
    private void Append(uint sender, ReadOnlySpan<byte> content)
    {
        const int head = 6;
        var message = new byte[head + content.Length];
        BinaryPrimitives.WriteUInt16LittleEndian(message, (ushort)Protocol.PRT_FIGHT_PASS);
        BinaryPrimitives.WriteUInt32LittleEndian(message.AsSpan(2), sender);
        content.CopyTo(message.AsSpan(head));
        _passes.Add(message);
        EndIfUndone();
        if (BinaryPrimitives.ReadUInt16LittleEndian(content[2..]) is var turn and not PassRules.AfterEnd)
            _highestTurn = Math.Max(_highestTurn, turn);
        foreach (var fighter in _fighters)
            fighter.Send(message);
        foreach (var watcher in _watchers)
            watcher.Send(message);
    }

    /// <summary>A command of the server's own, or one in the name of a player who can't give it.</summary>
    private void Append(uint sender, int serial, int syncTurn, uint type, ReadOnlySpan<byte> body)
    {
        Span<byte> content = new byte[6 + body.Length];
        BinaryPrimitives.WriteUInt16LittleEndian(content, (ushort)serial);
        BinaryPrimitives.WriteUInt16LittleEndian(content[2..], (ushort)syncTurn);
        BinaryPrimitives.WriteUInt16LittleEndian(content[4..], (ushort)type);
        body.CopyTo(content[6..]);
        Append(sender, content);
    }

    private static FlashBaseRequest LoadingOf(Fighter fighter) =>
        new FlashBaseRequest(Protocol.PRT_MAP_PASS).U32(fighter.Player.Id).U16((int)Protocol.PASS_TYPE_LOADING_PROGRESS).U8(fighter.Loading);

    private void BreakOff(int reason)
    {
        if (IsOver)
            return;
        // Players who wait for the result are on its page already, and stay there.
        foreach (var fighter in _fighters.FindAll(static fighter => fighter.TellResult is not null))
        {
            Book(fighter, MatchResult.Void);
            HandOver(fighter);
        }
        _lastWord = MatchPushes.Leave(reason);
        _fighters.ForEach(fighter => fighter.Send(_lastWord));
        Dissolve();
        // A player who hasn't left the lobby yet never comes back to it, and would miss this.
        foreach (var fighter in _fighters)
            _realm.Then(() => _realm.Results.PayOpen(fighter.Player));
    }

    private void Dissolve()
    {
        _fighters.ForEach(Release);
        Close();
    }

    private void Release(Fighter fighter)
    {
        fighter.IsGone = true;
        if (fighter.Player.Battle != this)
            return;
        fighter.Player.Battle = null;
        if (fighter.Player.Glance.MatchEnergy > 0)
            fighter.Player.State.MatchEnergy = 0;
        // There is nothing to watch any more.
        _realm.Events.RaiseProfileChanged(fighter.Player);
    }

    /// <summary>Those who are left may all be offline, and not come back.</summary>
    private void LeaveIfEmpty()
    {
        if (_fighters.TrueForAll(static fighter => fighter.IsGone))
            Close();
        else
            LookForAbsent();
    }

    private void Close()
    {
        if (IsOver)
            return;
        IsOver = true;
        _fighters.ForEach(ExpectNothing);
        _lastLimit.Cancel();
        _endLimit?.Cancel();
        _limit?.Cancel();
        _thinking?.Cancel();
        _search?.Cancel();
        _lastWord ??= MatchPushes.StateOnly(ManagerMatch.MAP_STATE_DONE);
        // Whose link is cut comes back for the rest of it.
        _watchers.FindAll(static watcher => watcher.IsOnline).ForEach(EndWatching);
        _realm.Matches.Forget(this);
        foreach (var fighter in _fighters.Where(static fighter => fighter is { IsPromised: true, Result: not { Counts: true } }))
        {
            fighter.Player.State.IsResultVoid = true;
            _realm.Then(() => _realm.Results.PayOpen(fighter.Player));
        }
        // Without all heroes there was no battle to watch.
        if (AreHeroesSet && _fighters.Exists(static fighter => fighter.Result is { Counts: true }))
            _realm.Then(() => _realm.Desk<ReplayDesk>().KeepMatch(this));
    }
}
