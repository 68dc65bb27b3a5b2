using Runemarch.Client.Net;
using Runemarch.Server.Goods;
using Runemarch.Server.Messages;
using Runemarch.Server.People;

namespace Runemarch.Server.Entry;

/// <summary>Tells a player who has logged in how things stand, in the order that the client needs, and begins the players' days.</summary>
public sealed class EntryDesk
{
    /// <summary>A client that was only reconnected doesn't ask for its preferences; its heroes come after this time.</summary>
    private const double HeroesAfter = 3;

    /// <summary>A machine that slept is late for the new day, but by no more than this.</summary>
    private const double LongestPause = 600;

    /// <summary>Seconds. A clock that is only adjusted moves by less between two looks.</summary>
    private const double LeastJump = 30;

    private readonly Realm _realm;
    private readonly LinkedList<Session> _strangers = [];
    private int _day;

    /// <summary>The server's start by the present date: another one when the clock has jumped.</summary>
    private double _start;

    /// <summary>At the server's start at the latest: nobody knows what the date was before.</summary>
    private double _jumpedAt;

    public EntryDesk(Realm realm)
    {
        _realm = realm;
        _day = realm.Agenda.Day;
        _start = StartByDate;
        realm.Commands.OnTell(Protocol.CMD_LOGIN, EnterMap);
        realm.Commands.OnTell(Protocol.CMD_PING, static (from, body) =>
        {
            from.HasPinged = true;
            from.Send(new FlashBaseRequest(Protocol.PRT_PING).U16(body.ReadUInt16()));
        });
        realm.Events.Connected += Welcome;
        realm.Events.Closed += Forget;
        AwaitMidnight();
    }

    private double StartByDate => _realm.Agenda.Seconds - _realm.Agenda.Now;

    /// <summary>Heroes take their loadouts from the preferences, so those go first.</summary>
    public void SendHeroesIfDue(Session to)
    {
        if (to.HeroesDue is not { } due)
            return;
        due.Cancel();
        to.HeroesDue = null;
        to.Player!.SendHeroes(_realm.Rules.Heroes);
        _realm.Events.RaiseReady(to.Player!);
    }

    /// <summary>A client that says nothing is sent away: after a while, or when its place is needed.</summary>
    private void Welcome(Session session)
    {
        var place = _strangers.AddLast(session);
        session.LoginDue = _realm.Agenda.In(_realm.Options.LoginTime, () => SendAway(place));
        if (_strangers.Count > _realm.Options.MostStrangers)
            SendAway(_strangers.First!);
    }

    /// <summary>Nothing of a connection stays behind: somebody may open thousands a second.</summary>
    private void Forget(Session closed)
    {
        closed.HeroesDue?.Cancel();
        closed.LoginDue?.Cancel();
        _strangers.Remove(closed);
    }

    private void SendAway(LinkedListNode<Session> place)
    {
        if (place.List is null)
            return;
        _strangers.Remove(place);
        if (place.Value.Player is not null)
            return;
        place.Value.Wire.Abort();
        _realm.Close(place.Value);
    }

    private void EnterMap(Session from, FlashAsyncResponse body)
    {
        int stage = body.ReadUInt16();
        var passes = body.ReadUInt32();
        var player = from.Player!;
        // Each entry is told to all friends and the whole guild.
        if (!player.HasName || !from.MayDo("enter"))
            return;
        BeginDay(player);
        _realm.Then(() => Greet(from));
        _realm.Then(() => _realm.Then(() => _realm.Matches.Returned(player, stage, passes)));
    }

    private void Greet(Session to)
    {
        var player = to.Player!;
        var state = player.State;
        to.IsInside = true;
        GateDesk.OpenByLevel(state, _realm.Rules);
        to.Send(PlayerPushes.Clock(_realm.Agenda.Seconds));
        to.Send(PlayerPushes.Features(state));
        to.Send(PlayerPushes.Profile(state, _realm.Rules, _realm.Agenda.Seconds));
        to.Send(GoodsPushes.Runes(state, state.Runes.Keys.Union(state.SpentRunes)));
        to.Send(GoodsPushes.Weapons(state, state.Weapons.Keys.Union(state.SpentWeapons)));
        to.Send(GoodsPushes.SummonSkills(state.SummonSkills));
        to.Send(GoodsPushes.Gold(state));
        to.HeroesDue?.Cancel();
        to.HeroesDue = _realm.Agenda.In(HeroesAfter, () => SendHeroesIfDue(to));
        _realm.Events.Entered.Raise(player);
    }

    /// <summary>Days only go forward: a clock that is set back begins none, but the next one comes as soon as for everybody.</summary>
    private void BeginDay(Player player, bool hasClockJumped = false)
    {
        var state = player.State;
        if (state.SetDatesRight(_realm.Agenda) || hasClockJumped)
        {
            player.Send(PlayerPushes.Clock(_realm.Agenda.Seconds));
            player.Send(PlayerPushes.Profile(state, _realm.Rules, _realm.Agenda.Seconds));
            _realm.Events.NewDay.TellAgain(player);
        }
        if (state.Today.Day >= _realm.Agenda.Day)
            return;
        state.Today = new DayCounts { Day = _realm.Agenda.Day };
        player.Send(PlayerPushes.Profile(state, _realm.Rules, _realm.Agenda.Seconds));
        _realm.Events.NewDay.Raise(player);
        _realm.Then(() => _realm.Deeds.Report(player, DeedKind.DayBegun));
    }

    /// <summary>
    /// Players who are there at midnight get the new day then, each in a step between the messages. The pause is never long, in case the
    /// machine's clock is set right meanwhile.
    /// </summary>
    private void AwaitMidnight() => _realm.Agenda.In(Math.Min(_realm.Agenda.SecondsOfDayLeft + 1, LongestPause), () =>
    {
        AwaitMidnight();
        var hasJumped = Math.Abs(StartByDate - _start) >= LeastJump;
        _start = StartByDate;
        if (hasJumped)
            _jumpedAt = _realm.Agenda.Now;
        if (_day < _realm.Agenda.Day)
        {
            _realm.Events.RaiseMidnight();
            if (_realm.Agenda.Now - _jumpedAt >= Agenda.SecondsOfDay)
                _realm.Events.RaiseCleaning();
        }
        _day = _realm.Agenda.Day;
        foreach (var player in _realm.Online)
            _realm.Agenda.In(0, () => BeginDay(player, hasJumped));
    });
}
