using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Server.Goods;
using Runemarch.Server.Matches;
using Runemarch.Server.People;

namespace Runemarch.Server.Messages;

/// <summary>A player's state as the client wants to hear it.</summary>
public static class PlayerPushes
{
    /// <summary>A text of the server's notices scrolls over the lobby, or stands in a box that waits for the player.</summary>
    public static FlashBaseRequest Notice(int number, bool isBoxed = false)
    {
        const int line = 0, box = 2;
        return new FlashBaseRequest(Protocol.PRT_SERVER_NOTICE).U8(isBoxed ? box : line).U16(number);
    }

    /// <summary>Name, number and flags; a player without a name types one next.</summary>
    public static FlashBaseRequest Self(Player player)
    {
        var name = System.Text.Encoding.UTF8.GetBytes(player.State.Name);
        var account = System.Text.Encoding.UTF8.GetBytes(player.AccountNumber);
        var message = new FlashBaseRequest(Protocol.PRT_SELF)
            .U32(0)
            .U32((player.HasName ? 0 : GameDef.CHAROBJ_FLAG_NEWCHAR) | (player.IsGameMaster ? GameDef.CHAROBJ_FLAG_GM : 0))
            .U32(player.Id)
            .I64(player.State.Created)
            .U16(name.Length)
            .U16(account.Length);
        message.Write(name);
        message.Write(account);
        return message;
    }

    /// <summary>Refuses the login, or ends it.</summary>
    public static FlashBaseRequest Refuse(ACK_TYPE reason) =>
        new FlashBaseRequest(Protocol.PRT_REQUIRE).U16((int)REQ_TYPE.REQ_TYPE_LOGIN_ACK).I32((int)reason).I32(0);

    public static FlashBaseRequest Clock(long now) => new FlashBaseRequest(Protocol.PRT_SERVER_TIME_DATA).I64(now);

    public static FlashBaseRequest NameResult(int result) => Value(Protocol.PRO_DEF_CHANGE_NAME, result);

    /// <summary>The client counts it as a newcomer who has stayed.</summary>
    public static FlashBaseRequest LessonsDone() => Value(Protocol.PRO_DEF_API, 1);

    /// <summary>One number under its key.</summary>
    public static FlashBaseRequest Value(uint key, int value) => new FlashBaseRequest(Protocol.PRT_UPDATEDATA).U32(0).U8(1).U8((int)key).I32(value);

    public static FlashBaseRequest Features(PlayerState state) =>
        new Parts(Protocol.PRT_FUNCTION_STATE_DATA)
            .Add(1).Bits(state.Features)
            .Add(2).Bits(state.FeatureTutorials)
            .Add(3).Bits(state.ScreenTutorials)
            .Add(4).I32(state.VipLevel);

    public static FlashBaseRequest Profile(PlayerState state, RuleBook rules, long now)
    {
        var (level, from, to) = rules.GetLevel(state.Exp);
        return new Parts(Protocol.PRT_PLAYER_SYNC_STATE)
            .Add(1).I32(state.Money)
            .Energy(state, now)
            .Add(3).I32(state.Crafting)
            .Add(4).I32(state.UpgradeStones)
            .Add(5).I32(state.ShownSkin).I32(state.LentWeapon).U32(state.InviteBits)
            .Add(6).U8(level).I64(state.Exp).I64(from).I64(to)
            .Add(7).I32(state.Renames)
            .Add(8).I32(state.Today.EnergyBought)
            .Add(9).I32(state.FriendPlaces);
    }

    public static FlashBaseRequest MatchRecord(PlayerState state, RuleBook rules, Agenda agenda) =>
        new Parts(Protocol.PRT_MATCH_MODULE)
            .Add(1).I32(state.Free.Wins).I32(state.Free.HeroKills).I32(state.Free.MinionKills)
            .Add(2).I32(state.Ranked.Wins).I32(state.Ranked.HeroKills).I32(state.Ranked.MinionKills).I32(state.MasterCount)
            .Add(3).Ladder(state.OneOnOne, agenda)
            .Add(4).I32(state.Today.MatchMoney).I32(rules.MatchMoneyOfDay)
            .Add(5).I32(state.Today.MatchEnergy).I32(rules.MatchEnergyOfDay)
            .Add(6).Ladder(state.TwoOnTwo, agenda);

    private static Parts Energy(this Parts parts, PlayerState state, long now) => parts.Add(2)
        .U16(EnergyRules.At(state, now))
        .U16(EnergyRules.MaximumOf(state))
        .I64(EnergyRules.SecondsPerPoint)
        .I64(EnergyRules.SecondsUntilFull(state, now));

    private static Parts Ladder(this Parts parts, Ladder ladder, Agenda agenda) => parts
        .U8(PlayerRank.GetRank(ladder.Score))
        .I32(ladder.Score)
        .I32(ladder.SeasonHigh)
        .I32(ladder.LifeHigh)
        .I32(LadderRules.OverScore(ladder.Score))
        .I64(LadderRules.SecondsOfSeasonLeft(agenda));
}
