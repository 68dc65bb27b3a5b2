using Runemarch.Client.Net;
using Runemarch.Server.Messages;
using Runemarch.Server.People;

namespace Runemarch.Server.Accounts;

/// <summary>Lets in those who show the code of their sign-in.</summary>
public sealed class LoginDesk
{
    private enum LoginKind
    {
        Typed = 1,
    }

    private readonly Realm _realm;

    public LoginDesk(Realm realm)
    {
        _realm = realm;
        realm.Commands.OnTell(Protocol.CMD_ACCOUNT_LOGIN, LogIn);
    }

    public static bool IsAccount(string text) => text.Length is > 0 and <= 64 && !text.Any(char.IsControl);

    private void LogIn(Session from, FlashAsyncResponse body)
    {
        var kind = (LoginKind)body.ReadUInt8();
        var account = body.ReadString();
        body.ReadString();
        var code = body.ReadString();
        if (from.Player is not null)
            return;
        // A game that was running comes back with its code, and doesn't ask the binder.
        var isClosed = _realm.Options.IsInMaintenance;
        if (isClosed || Find(kind, account, code) is not { } player)
        {
            from.Send(PlayerPushes.Refuse(isClosed ? ACK_TYPE.ACK_GAMESVR_DB_SVR_NO_READY : ACK_TYPE.ACK_AUTHCODE_FAIL));
            _realm.Close(from);
            return;
        }
        if (player.Session is { } other)
        {
            // It logs out and stays out; a link that had only died gets no harm from it.
            other.Send(PlayerPushes.Refuse(ACK_TYPE.ACK_LOCK_ACCOUNT_KICK));
            _realm.Close(other);
        }
        (from.Player, from.SignIn) = (player, code);
        player.Session = from;
        from.Send(PlayerPushes.Self(player));
    }

    private Player? Find(LoginKind kind, string account, string code)
    {
        if (!IsAccount(account) || code.Length == 0)
            return null;
        if (kind == LoginKind.Typed)
            return _realm.Options.AllowsTypedLogin ? _realm.People.FindOrMake(account) : null;
        var player = _realm.People.FindKnown(account);
        return player is not null && _realm.People.HasCode(player, code) ? player : null;
    }
}
