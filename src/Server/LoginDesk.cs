using System.Globalization;
using System.Text;
using Runemarch.Client.Net;
using Runemarch.Server.Matches;
using Runemarch.Server.Messages;
using Runemarch.Server.People;

namespace Runemarch.Server;

/// <summary>Lets players in, tells them what they have, and takes down their settings.</summary>
public sealed class LoginDesk
{
    private const int MostName = 20;
    private const int MostText = 1024;
    private const int MostPreference = 16384;
    private const int MostPreferencesInAll = 65000;
    private const int FirstLoadout = 256;
    private const int LastPreference = 4096;

    /// <summary>A client that was only reconnected doesn't ask for its preferences; its heroes come after this time.</summary>
    private const double HeroesAfter = 3;

    private enum LoginKind
    {
        Typed = 1,
        Guest = 2,
    }

    private enum NameResult
    {
        Good = 0,
        Bad = 1,
        Forbidden = 20,
        Taken = 21,
    }

    private readonly Realm _realm;

    public LoginDesk(Realm realm, CommandTable commands)
    {
        _realm = realm;
        commands.OnTell(Protocol.CMD_ACCOUNT_LOGIN, LogIn);
        commands.OnTell(Protocol.CMD_LOGIN, EnterMap);
        commands.OnTell(Protocol.CMD_PING, static (from, body) => from.Send(new FlashBaseRequest(Protocol.PRT_PING).U16(body.ReadUInt16())));
        commands.OnTell(Protocol.CMD_CREATE_CHAR, CreatePlayer);
        commands.OnTell(Protocol.CMD_NEW_PLAYER_TUTORIAL, static (_, _) => { });
        commands.OnAsk(Protocol.CMD_NEW_PLAYER_TUTORIAL, static (_, _, question) => question.Reply(Question.Done));
        commands.OnTell(Protocol.CMD_SYNC_DATA, StorePreferences);
        commands.OnAsk(Protocol.CMD_SYNC_DATA, ExchangePreferences);
        commands.OnTell(Protocol.CMD_SIMP_CMD1, Protocol.CSIMP_CMD_PLAYER_STATE, static (from, body) => from.Player!.Activity = body.ReadInt32());
        commands.OnTell(Protocol.CMD_SIMP_CMD2, Protocol.CSIMP_CMD_UI_TUT_END, EndTutorial);
        commands.OnTell(Protocol.CMD_SIMP_CMD2, Protocol.CSIMP_CMD_SET_PLAYER_INFO, ChangeProfile);
        commands.OnAsk(Protocol.CMD_RCB_SIMP_STR_CMD1, Protocol.CSIMP_SCMD_GET_EDIT_NAME, Rename);
        AwaitNextDay();
    }

    /// <summary>A client that says nothing is sent away.</summary>
    public void Welcome(Session session) => _realm.Agenda.In(_realm.Options.LoginTime, () =>
    {
        if (session.Player is null)
            _realm.Close(session);
    });

    public void Leave(Session session)
    {
        session.HeroesDue?.Cancel();
        _realm.Matches.StopWatching(session);
        if (session.Player is not { } player || player.Session != session)
            return;
        player.Session = null;
        _realm.Matches.Disconnected(player);
    }

    private void LogIn(Session from, FlashAsyncResponse body)
    {
        var kind = (LoginKind)body.ReadUInt8();
        var account = body.ReadString();
        body.ReadString();
        var code = body.ReadString();
        if (from.Player is not null)
            return;
        if (Find(kind, account, code) is not { } player)
        {
            from.Send(PlayerPushes.Refuse(ACK_TYPE.ACK_AUTHCODE_FAIL));
            _realm.Close(from);
            return;
        }
        if (player.Session is { } other)
        {
            // It logs out and stays out; a link that had only died gets no harm from it.
            other.Send(PlayerPushes.Refuse(ACK_TYPE.ACK_LOCK_ACCOUNT_KICK));
            _realm.Close(other);
        }
        from.Player = player;
        player.Session = from;
        from.Send(PlayerPushes.Self(player));
    }

    private Player? Find(LoginKind kind, string account, string code)
    {
        if (account.Length is 0 or > 64 || code.Length == 0 || account.Any(char.IsControl))
            return null;
        if (kind == LoginKind.Typed)
            return _realm.Options.AllowsTypedLogin ? _realm.People.FindOrMake(account) : null;
        var player = _realm.People.FindKnown(account);
        return player is { AuthCode.Length: > 0 } && player.AuthCode == code ? player : null;
    }

    private void EnterMap(Session from, FlashAsyncResponse body)
    {
        int stage = body.ReadUInt16();
        var passes = body.ReadUInt32();
        var player = from.Player!;
        if (!player.HasName)
            return;
        from.IsInside = true;
        BeginDay(player);
        from.Send(PlayerPushes.Clock(_realm.Agenda.Seconds));
        from.Send(PlayerPushes.Features(player.State));
        from.Send(PlayerPushes.Profile(player.State, _realm.Rules, _realm.Agenda.Seconds));
        from.Send(PlayerPushes.Runes(_realm.Rules));
        from.Send(PlayerPushes.Weapons(_realm.Rules));
        from.Send(PlayerPushes.SummonSkills(_realm.Rules));
        from.Send(StagePushes.All(_realm.Stages.OpenFirst(player)));
        from.Send(PlayerPushes.MatchRecord(player.State, _realm.Rules, _realm.Agenda.Seconds));
        from.Send(PlayerPushes.Gold(player.State));
        from.Send(_realm.Matches.Demand());
        from.HeroesDue?.Cancel();
        from.HeroesDue = _realm.Agenda.In(HeroesAfter, () => SendHeroes(from));
        _realm.Stages.Abandon(player);
        _realm.Matches.Returned(player, stage, passes);
    }

    /// <summary>Heroes take their loadouts from the preferences, so these go first.</summary>
    private void SendHeroes(Session to)
    {
        to.HeroesDue?.Cancel();
        to.HeroesDue = null;
        to.Send(PlayerPushes.Heroes(to.Player!.State, _realm.Rules.Heroes));
    }

    /// <summary>False when the player's day goes on.</summary>
    private bool BeginDay(Player player)
    {
        var state = player.State;
        if (state.Today.Day == _realm.Agenda.Day)
            return false;
        state.Today = new DayCounts { Day = _realm.Agenda.Day };
        LadderRules.BeginSeason(state.OneOnOne, _realm.Agenda.Seconds);
        LadderRules.BeginSeason(state.TwoOnTwo, _realm.Agenda.Seconds);
        _realm.People.Touch(player);
        return true;
    }

    /// <summary>Who plays through the night gets the new day too. A machine that slept is late for it, but not by much.</summary>
    private void AwaitNextDay()
    {
        const double longestPause = 600;
        _realm.Agenda.In(Math.Min(_realm.Agenda.SecondsOfDayLeft + 1, longestPause), () =>
        {
            AwaitNextDay();
            foreach (var session in _realm.Sessions)
            {
                if (!session.IsInside || !BeginDay(session.Player!))
                    continue;
                var state = session.Player!.State;
                session.Send(PlayerPushes.Profile(state, _realm.Rules, _realm.Agenda.Seconds));
                session.Send(StagePushes.All(state));
                session.Send(PlayerPushes.MatchRecord(state, _realm.Rules, _realm.Agenda.Seconds));
            }
        });
    }

    private void CreatePlayer(Session from, FlashAsyncResponse body)
    {
        var player = from.Player!;
        if (player.HasName)
            return;
        var name = body.ReadString();
        var result = Judge(name);
        if (result == NameResult.Good)
        {
            player.State.Name = name;
            _realm.People.Touch(player);
            from.Send(PlayerPushes.Self(player));
        }
        from.Send(PlayerPushes.NameResult((int)result));
    }

    private void Rename(Session from, FlashAsyncResponse body, Question question)
    {
        const int priceColumn = 32;
        const int notEnoughGold = 35;
        body.ReadInt32();
        var name = body.ReadString();
        var player = from.Player!;
        var result = (int)Judge(name);
        if (result == 0 && !Purse.TryPayGold(player.State, _realm.Rules.GetPrice(priceColumn, player.State.Renames)))
            result = notEnoughGold;
        if (result == 0)
        {
            player.State.Name = name;
            player.State.Renames++;
            _realm.People.Touch(player);
            from.Send(PlayerPushes.Self(player));
            from.Send(PlayerPushes.Profile(player.State, _realm.Rules, _realm.Agenda.Seconds));
            from.Send(PlayerPushes.Gold(player.State));
        }
        from.Send(PlayerPushes.NameResult(result));
        question.Reply(result);
    }

    private NameResult Judge(string name)
    {
        var isWellFormed = new StringInfo(name).LengthInTextElements is >= 1 and <= MostName
            && Encoding.UTF8.GetByteCount(name) <= MostText
            && !name.Any(static c => char.IsControl(c) || c is ' ' or '\u3000' or '\uFFFD');
        return !isWellFormed ? NameResult.Bad
            : !_realm.Rules.IsAllowed(name) ? NameResult.Forbidden
            : !_realm.People.IsNameFree(name) ? NameResult.Taken
            : NameResult.Good;
    }

    private void ExchangePreferences(Session from, FlashAsyncResponse body, Question question)
    {
        StoreEntries(from.Player!, body);
        var stored = _realm.People.GetPreferences(from.Player!);
        var answer = new FlashBaseRequest(0).U16(stored.Count);
        foreach (var (number, value) in stored)
            answer.I32(number).U16(value.Length).Write(value);
        question.Reply(answer);
        if (from.HeroesDue is not null)
            SendHeroes(from);
    }

    private void StorePreferences(Session from, FlashAsyncResponse body)
    {
        body.ReadUInt16();
        StoreEntries(from.Player!, body);
    }

    private void StoreEntries(Player player, FlashAsyncResponse body)
    {
        var others = _realm.People.GetPreferences(player).ToDictionary(static entry => entry.Number, static entry => entry.Value.Length);
        const int head = 6;
        for (int left = body.ReadUInt16(); left > 0 && body.Left >= head; left--)
        {
            var number = body.ReadInt32();
            if (body.ReadBytes(body.ReadUInt16()) is not { } value)
                return;
            others[number] = value.Length;
            var isGood = number is >= 0 and <= LastPreference
                && value.Length <= (number >= FirstLoadout ? MostPreference : MostText)
                && others.Values.Sum(static length => length + 6) <= MostPreferencesInAll;
            if (isGood)
                _realm.People.SetPreference(player, number, value);
            else
                others.Remove(number);
        }
    }

    private void EndTutorial(Session from, FlashAsyncResponse body)
    {
        const int features = 2;
        const int screens = 3;
        const int lastBit = 1024;
        var kind = body.ReadInt32();
        var bit = body.ReadInt32();
        var state = from.Player!.State;
        if (bit is < 0 or > lastBit || kind is not (features or screens))
            return;
        (kind == features ? state.FeatureTutorials : state.ScreenTutorials).Add(bit);
        _realm.People.Touch(from.Player);
        from.Send(PlayerPushes.Features(state));
    }

    private void ChangeProfile(Session from, FlashAsyncResponse body)
    {
        var what = body.ReadInt32();
        var value = body.ReadInt32();
        var state = from.Player!.State;
        switch (what)
        {
            case PLAYER_INFO_ACK.HERO when value == 0 || _realm.Rules.HasSkin(value):
                state.ShownSkin = value;
                break;
            case PLAYER_INFO_ACK.WEAPON when value == 0 || _realm.Rules.HasWeapon(value):
                state.LentWeapon = value;
                break;
            case PLAYER_INFO_ACK.CONFIG:
                state.InviteBits = (uint)value & 63;
                break;
            default:
                return;
        }
        _realm.People.Touch(from.Player);
        from.Send(PlayerPushes.Profile(state, _realm.Rules, _realm.Agenda.Seconds));
    }
}
