/*
 * Keeps the game hall's memberships and hands out their gifts. A membership is set through a
 * console command and lies in the player's state with the days on which gifts were taken.
 * TellMember sends it on entry, on a new day and after a match, and Tell alone after a change.
 * Collect checks a client's claim against the same IsReady that Tell reports, and against
 * IsOpenTo, before it gives the reward. A practice login, where allowed, makes accounts of its
 * own.
 */
using System.Text.Json.Nodes;
using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Client.Platform;
using Runemarch.Server.Accounts;
using Runemarch.Server.Entry;
using Runemarch.Server.Goods;
using Runemarch.Server.Matches;
using Runemarch.Server.Messages;
using Runemarch.Server.People;
using Runemarch.Server.Web;
using static Runemarch.Client.Platform.ManagerQQGame;

namespace Runemarch.Server.Editions;

/// <summary>The game hall: its members, whom a game master makes, their gifts, and on a developers' server its practice login.</summary>
public sealed class MembershipDesk
{
    private const string PracticeAccount = "hall-";

    private readonly Realm _realm;

    public MembershipDesk(Realm realm)
    {
        _realm = realm;
        realm.Commands.OnAsk(Protocol.CMD_QQBG, Collect);
        realm.Events.Entered.Tell += TellMember;
        realm.Events.NewDay.Tell += TellMember;
        // A match may change the grade.
        realm.Deeds.Done += (player, deed) =>
        {
            if (deed.Kind == DeedKind.MatchPlayed)
                TellMember(player);
        };
        // Missing numbers count as 0, so "qqvip 3" makes a plain member of level 3, and "qqvip"
        // alone ends the membership.
        realm.Events.Started += () => realm.Desk<ConsoleDesk>().Add("qqvip", "LEVEL YEARLY SUPER: member of the game hall, as in 3 1 0; 0 ends it", (player, numbers) =>
            SetMembership(player, numbers.ElementAtOrDefault(0), numbers.ElementAtOrDefault(1) != 0, numbers.ElementAtOrDefault(2) != 0));
        if (realm.Options.AllowsTypedLogin)
            realm.Web.OnPost(PracticeHall.LoginPath, call => realm.Call(() => LogIn(call)));
    }

    public static void SetMembership(Player player, int level, bool isYearly, bool isSuper)
    {
        // A level of 0 or less clears both flags as well. TakenOn is left alone, so ending and
        // renewing a membership brings no gift back.
        var hall = player.State.Hall;
        (hall.Level, hall.IsYearly, hall.IsSuper) = (Math.Clamp(level, 0, HighestLevel), isYearly && level > 0, isSuper && level > 0);
        Tell(player);
    }

    /// <summary>The three gifts of the membership come every day, the newcomer's and each grade's once.</summary>
    private static bool IsReady(PlayerState state, int slot) =>
        !state.Hall.TakenOn.TryGetValue(slot, out var day) || (slot is >= DailySlot and <= YearSlot && day < state.Today.Day);

    /// <summary>
    /// Open means that level, flags and grades entitle the player to the slot; whether the gift was
    /// already taken is for IsReady to say.
    /// </summary>
    private static bool IsOpenTo(PlayerState state, int slot)
    {
        var (hall, ladder) = (state.Hall, LadderRules.ShownOf(state));
        return IsOpen(slot, hall.Level, hall.IsYearly, hall.IsSuper, GradeOf(ladder.Score), GradeOf(ladder.LifeHigh));

        static int GradeOf(int score) => PlayerRank.GetGrade(PlayerRank.GetRank(score));
    }

    /// <summary>When a client hears of the membership, it works out the open gifts from the grades that it knows: so those go first.</summary>
    private void TellMember(Player player)
    {
        // Others hear nothing here. SetMembership calls Tell directly, so that the end of a
        // membership, level 0, still reaches the client.
        if (player.Glance.Hall.Level == 0)
            return;
        player.Send(PlayerPushes.MatchRecord(player.Glance, _realm.Rules, _realm.Agenda));
        Tell(player);
    }

    private static void Tell(Player player)
    {
        var state = player.Glance;
        var message = new Parts(Protocol.PRT_QQGAME_MODULE)
            .Add((int)eSubUpdateType.SUB_TYPE_BLUE_VIP).I32(state.Hall.Level).U8(state.Hall.IsYearly ? 1 : 0).U8(state.Hall.IsSuper ? 1 : 0)
            .Add((int)eSubUpdateType.SUB_TYPE_BLUE_VIP_GIFT);
        // One byte for each slot, in slot order. It says only that the gift is still to be had,
        // not that it is open to this player.
        for (var slot = 0; slot < ALL_BLUE_GIFT_NUM; slot++)
            message.U8(IsReady(state, slot) ? 1 : 0);
        player.Send(message);
    }

    private void Collect(Session from, FlashAsyncResponse body, Question question)
    {
        // The tuple is filled from left to right, so the slot is read before the index, as the
        // message has them.
        var (player, slot, index) = (from.Player!, body.ReadInt32(), body.ReadInt32());
        var state = player.State;
        // The index picks the reward row and must belong to the slot. For the daily gift it must
        // also be the player's own level: a member of level 3 can't ask for the gift of level 4.
        Refusal.Unless(slot is >= 0 and < ALL_BLUE_GIFT_NUM && slot == GetBGArrayIndex(index) && (slot != DailySlot || index == state.Hall.Level), Ack.BadData);
        Refusal.Unless(IsOpenTo(state, slot) && IsReady(state, slot), Ack.NotNow);
        // Looked up before the slot is marked, so a missing row refuses the claim and leaves the
        // gift untaken.
        var gift = GameData.Instance.GetMailRewardData(FirstGiftRow + index) ?? throw new Refusal(Ack.RewardFailed);
        state.Hall.TakenOn[slot] = state.Today.Day;
        _realm.Purse.Give(player, new Reward(gift.reward_type, gift.reward_id, gift.reward_count));
        Tell(player);
        question.Reply(Ack.Done);
    }

    /// <summary>The key is a token like any other: it opens the binder once.</summary>
    private JsonObject LogIn(WebCall call)
    {
        // The prefix sets these accounts apart, and the name is checked with it. Device "abc" gets
        // "hall-abc", the same account at each login.
        var account = PracticeAccount + call["device"];
        Refusal.Unless(LoginDesk.IsAccount(account), Ack.BadData);
        var grant = _realm.Desk<AccountDesk>().Grant(_realm.People.FindOrMake(account));
        return new JsonObject { ["result"] = 0, ["openid"] = account, ["openkey"] = grant.Token, ["pf"] = "practice" };
    }
}
