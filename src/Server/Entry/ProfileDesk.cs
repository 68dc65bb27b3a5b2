/*
 * Handles the commands by which a player takes or changes a name, reports an activity, and sets
 * the shown skin, lent weapon and invitation bits. A name goes through Judge before it is stored,
 * and its outcome goes back as a push. Tell sends the player their own profile and then goes on to
 * TellOthers, while a change of activity goes to TellOthers directly. That method raises
 * ProfileChanged at once or through a timer kept in the session's ProfileDue.
 */
using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Server.Matches;
using Runemarch.Server.Messages;
using Runemarch.Server.People;

namespace Runemarch.Server.Entry;

/// <summary>What others see of a player: name, picture, lent weapon, which invitations are welcome, and what the player is doing.</summary>
public sealed class ProfileDesk
{
    private const int MostLetters = 20;

    private readonly Realm _realm;

    public ProfileDesk(Realm realm)
    {
        _realm = realm;
        realm.Commands.OnTell(Protocol.CMD_CREATE_CHAR, TakeFirstName);
        realm.Commands.OnAsk(Protocol.CMD_RCB_SIMP_STR_CMD1, Protocol.CSIMP_SCMD_GET_EDIT_NAME, Rename);
        realm.Commands.OnTell(Protocol.CMD_SIMP_CMD1, Protocol.CSIMP_CMD_PLAYER_STATE, SetActivity);
        realm.Commands.OnTell(Protocol.CMD_SIMP_CMD2, Protocol.CSIMP_CMD_SET_PLAYER_INFO, Change);
    }

    /// <summary>
    /// Works only while the player has no name: later calls end without an answer, so this unpaid
    /// way can't replace a name. After a refused name the player is still nameless and may try
    /// again.
    /// </summary>
    private void TakeFirstName(Session from, FlashAsyncResponse body)
    {
        var player = from.Player!;
        if (player.HasName)
            return;
        var name = body.ReadString();
        var result = Judge(name);
        if (result == Ack.Done)
        {
            player.State.Name = name;
            from.Send(PlayerPushes.Self(player));
        }
        from.Send(PlayerPushes.NameResult(result));
    }

    private void Rename(Session from, FlashAsyncResponse body, Question question)
    {
        // The number before the name isn't used, but it must be read to reach the name.
        body.ReadInt32();
        var name = body.ReadString();
        var player = from.Player!;
        // The price row is the count of renames so far: 0 for the first, 1 for the second. Renames
        // therefore goes up only after the price has been fetched and paid.
        var price = _realm.Rules.GetPrice(UseNumGameData.USE_NUM_TYPE_RENAME_GOLD, player.State.Renames);
        var result = Judge(name);
        // Asked before Pay, so that a lack of gold reaches the player as a name result like a bad
        // or taken name does. A bad name is reported first, even if gold is short too.
        if (result == Ack.Done && !_realm.Purse.CanPay(player, GameDef.REWARD_TYPE_GOLD, price))
            result = Ack.NotEnoughGold;
        if (result == Ack.Done)
        {
            _realm.Purse.Pay(player, GameDef.REWARD_TYPE_GOLD, price);
            player.State.Name = name;
            player.State.Renames++;
            from.Send(PlayerPushes.Self(player));
            Tell(from);
        }
        from.Send(PlayerPushes.NameResult(result));
        question.Reply(result);
    }

    private int Judge(string name) =>
        !Typed.IsName(name, MostLetters) || !_realm.Rules.IsAllowed(name) ? Ack.ForbiddenLetters
        : _realm.People.FindByName(name) is not null ? Ack.NameTaken
        : Ack.Done;

    private void SetActivity(Session from, FlashAsyncResponse body)
    {
        var activity = body.ReadInt32();
        var player = from.Player!;
        // Some ways out of a watched match are told by this alone. Its messages would disturb whatever comes next.
        if (activity is GameDef.PLAYER_STATE_LOBBY or GameDef.PLAYER_STATE_REPLAY)
            _realm.Matches.StopWatching(player);
        // Stands before the check for an unchanged activity, so a repeated report of the lobby
        // raises it again.
        if (activity == GameDef.PLAYER_STATE_LOBBY)
            _realm.Events.RaiseCameHome(player);
        // Numbers outside the range from lobby to replay are ignored without an answer, and so is
        // the activity the player already has.
        if (activity is < GameDef.PLAYER_STATE_LOBBY or > GameDef.PLAYER_STATE_REPLAY || activity == player.Activity)
            return;
        player.Activity = activity;
        if (activity != GameDef.PLAYER_STATE_LOBBY)
            _realm.Matches.TurnAway(player, RoomNote.GuestBusy);
        TellOthers(from);
    }

    /// <summary>
    /// Zero clears the skin or the weapon; any other value must be a skin the player may wear or a
    /// weapon in their state. What fails this falls through the switch and changes nothing.
    /// </summary>
    private void Change(Session from, FlashAsyncResponse body)
    {
        var (what, value) = (body.ReadInt32(), body.ReadInt32());
        var state = from.Player!.State;
        var before = (state.ShownSkin, state.LentWeapon, state.InviteBits);
        switch (what)
        {
            case PLAYER_INFO_ACK.HERO when value == 0 || (GameData.Instance.GetSkinData(value) is { } skin && state.MayWear(skin)):
                state.ShownSkin = value;
                break;
            case PLAYER_INFO_ACK.WEAPON when value == 0 || state.Weapons.ContainsKey(value):
                state.LentWeapon = value;
                break;
            case PLAYER_INFO_ACK.CONFIG:
                // Bits outside AllInvitations are dropped, so a value that differs only in those
                // counts as no change below.
                state.InviteBits = (uint)value & PlayerState.AllInvitations;
                break;
        }
        if (before != (state.ShownSkin, state.LentWeapon, state.InviteBits))
            Tell(from);
    }

    private void Tell(Session from)
    {
        from.Player!.Send(PlayerPushes.Profile(from.Player.State, _realm.Rules, _realm.Agenda.Seconds));
        TellOthers(from);
    }

    /// <summary>Each change goes to all friends and the whole guild: of very many they hear a few, and a second later how things stand.</summary>
    private void TellOthers(Session from)
    {
        if (from.MayDo("profile change"))
        {
            _realm.Events.RaiseProfileChanged(from.Player!);
        }
        else if (from.ProfileDue is not { IsCancelled: false })
        {
            // The event fires once for whatever changes by then: if three changes exceed the
            // allowance within that second, the first sets the timer and the other two find it
            // pending.
            from.ProfileDue = _realm.Agenda.In(1, () =>
            {
                // Cleared first, so that a change made from here on can set a new timer.
                from.ProfileDue = null;
                _realm.Events.RaiseProfileChanged(from.Player!);
            });
        }
    }
}
