using System.Globalization;
using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Server.Goods;
using Runemarch.Server.Matches;
using Runemarch.Server.Messages;
using Runemarch.Server.People;
using Runemarch.Server.Quests;

namespace Runemarch.Server.Stages;

/// <summary>
/// Battles against the computer. The client plays them alone; the server lets it in, takes the cost, and pays once for a
/// battle that it opened itself.
/// </summary>
public sealed class StageDesk
{
    public const int Win = 2;
    public const int Lose = 1;
    public const int Draw = 0;

    /// <summary>A note that the client has the words for.</summary>
    private const int MatchMoneyIsEarned = 38;

    private readonly Realm _realm;

    /// <summary>Players whose last battle began on this server, and not on one that has ended since.</summary>
    private readonly HashSet<uint> _hosted = [];

    public StageDesk(Realm realm)
    {
        _realm = realm;
        realm.Commands.OnAsk(Protocol.CMD_SINGLE_BATTLE_STAGE, Enter);
        realm.Commands.OnAsk(Protocol.CMD_SINGLE_BATTLE_END, End);
        realm.Commands.OnAsk(Protocol.CMD_BATTLE_RECORD, static (_, _, question) => question.Reply(Question.Done));
        realm.Commands.OnAsk(Protocol.CMD_PAY_REBORN, Revive);
        realm.Commands.OnAsk(Protocol.CMD_STAGE_SPECIAL_REWARD, TakeSpecialReward);
        realm.Commands.OnAsk(Protocol.CMD_RCB_SIMP_CMD1, Protocol.CSIMP_CMD_BUY_ENERGY, BuyEnergy);
        realm.Events.Entered.Change += LeaveBattle;
        realm.Events.Entered.Tell += Tell;
        realm.Events.NewDay.Tell += Tell;
        realm.Events.CameHome += GiveBack;
        realm.Purse.SetGiver(GameDef.REWARD_TYPE_STAGE, GiveStage);
    }

    public static bool IsOpen(PlayerState state, StageGameData row) => StageCalendar.HasItsTurn(row, state.Today.Day)
        && (row.ifopen == StageGameData.STAGE_ACTIVE_DEFAULT_OPEN || (row.group != 0 ? state.Groups.GetValueOrDefault(row.group) : state.Stages.GetValueOrDefault(row.id)) is { IsOpen: true });

    public bool HasEnergyFor(Player player, StageGameData row) => _realm.Purse.CanPay(player, GameDef.REWARD_TYPE_ENERGY, row.ap);

    /// <summary>False for one more battle than anybody could have fought by now.</summary>
    public bool IsPossible(Player player, StageGameData? row) =>
        _realm.Options.ShortestWin == 0 || BattlePace.Allows(player.State, row, _realm.Agenda.Seconds);

    /// <summary>It was there when the room opened; what has been spent since isn't missed.</summary>
    public int TakeEnergy(Player player, StageGameData row)
    {
        var taken = (int)Math.Min(row.ap, _realm.Purse.Has(player, GameDef.REWARD_TYPE_ENERGY));
        _realm.Purse.Pay(player, GameDef.REWARD_TYPE_ENERGY, taken);
        return taken;
    }

    /// <summary>Rewards of a match. Money and energy have a limit a day.</summary>
    public void PayMatch(Player player, StageGameData row, int winType, Reward chest, RewardCause cause)
    {
        var isWon = winType == Win;
        var today = player.State.Today;
        var money = Math.Clamp(_realm.Rules.MatchMoneyOfDay - today.MatchMoney, 0, MoneyOf(player, row, isWon) * _realm.Desk<EventDesk>().MatchMoneyFactor);
        var energy = Math.Clamp(_realm.Rules.MatchEnergyOfDay - today.MatchEnergy, 0, isWon ? row.r_energy : row.r_lose_energy);
        if (today.MatchMoney < _realm.Rules.MatchMoneyOfDay && today.MatchMoney + money >= _realm.Rules.MatchMoneyOfDay)
            player.Send(new FlashBaseRequest(Protocol.PRT_GAME_NOTE).U16(MatchMoneyIsEarned));
        today.MatchMoney += money;
        today.MatchEnergy += energy;
        Pay(player, row, isWon, money, energy, cause, chest);
    }

    /// <summary>A stage that two players fought together against its own heroes.</summary>
    public void SettleShared(Player player, StageGameData row, int winType, RewardCause cause) =>
        Settle(player, row, ManagerMatch.FIGHT_FRIEND_WEAPON, [winType == Win, false, false], cause);

    /// <summary>
    /// A game that was started anew has left its battle: that ends without a reward. After a cut link the client knows whether it was over
    /// by then, and reports it only so; and so it does when the server was started anew.
    /// </summary>
    private void LeaveBattle(Player player)
    {
        if (player.Glance.Battle is not null && !WasBrokenOff(player) && player.BattleSession?.SignIn != player.Session?.SignIn)
            player.State.Battle = null;
    }

    /// <summary>A server inside the game ends only with it: there the player has left.</summary>
    private bool WasBrokenOff(Player player) => !_hosted.Contains(player.Id) && !_realm.Options.IsGuest;

    /// <summary>
    /// The player is back in the lobby after a battle that the server's end or a cut link has broken off, and gets back all that it took,
    /// unless the link is cut again and again.
    /// </summary>
    private void GiveBack(Player player)
    {
        var isCut = player.BattleSession != player.Session;
        if (player.Glance.Battle is not { } battle || (!WasBrokenOff(player) && !isCut))
            return;
        var state = player.State;
        state.Battle = null;
        if (WasBrokenOff(player))
            player.Send(MatchPushes.Say(RoomNote.ServerEnded));
        else if (battle.IsLeft || !MatchDesk.ForgivesCut(player))
            return;
        if (_realm.Rules.GetStage(battle.Stage) is not { } row)
            return;
        _realm.Purse.Give(player, Reward.Energy(row.ap), new Reward(row.costType, 0, row.cost), new Reward(GameDef.REWARD_TYPE_GOLD, 0, battle.GoldSpent));
        if (battle.FightType == ManagerMatch.FIGHT_DAILY && state.Today.DailyRuns > 0)
        {
            state.Today.DailyRuns--;
            player.Send(StagePushes.Runs(state));
        }
    }

    private static void Tell(Player player) => player.Send(StagePushes.All(player.Glance));

    private void Enter(Session from, FlashAsyncResponse body, Question question)
    {
        var (stage, fightType) = (body.ReadInt32(), body.ReadInt32());
        var player = from.Player!;
        var state = player.State;
        var row = _realm.Rules.GetStage(stage) ?? throw new Refusal(Ack.BadData);
        Refusal.Unless(fightType != ManagerMatch.FIGHT_FRIEND_WEAPON && StageKinds.Fits(stage, fightType), Ack.WrongFightType);
        Refusal.If(player.Battle is not null || player.Room is not null, Ack.InBattle);
        Refusal.Unless(IsOpen(state, row), Ack.NotNow);
        stage = PickLineUp(stage, player.StageAnswer?.Stage);
        Refusal.If(fightType == ManagerMatch.FIGHT_DAILY && ++state.Today.DailyRuns > StagePushes.DailyRuns, Ack.DailyRunsUsedUp);
        _realm.Purse.Pay(player, GameDef.REWARD_TYPE_ENERGY, row.ap);
        _realm.Purse.Pay(player, row.costType, row.cost);
        if (fightType == ManagerMatch.FIGHT_DAILY)
            player.Send(StagePushes.Runs(state));
        (player.BattleSession, player.StageAnswer) = (from, null);
        _hosted.Add(player.Id);
        var now = _realm.Agenda.Date;
        var battle = state.Battle = new StageBattle
        {
            Name = now.ToString("yyyyMMddHHmmss", CultureInfo.InvariantCulture) + player.Id,
            Stage = stage,
            FightType = fightType,
            Seed = _realm.Chance.Next(),
            StartedAt = _realm.Agenda.Now,
        };
        question.Reply(Question.Answer(Ack.Done).I32(stage).I32(battle.Seed).Text(battle.Name));
    }

    /// <summary>A match against the computer is against others than the last one, when its level has some.</summary>
    private int PickLineUp(int stage, int? last)
    {
        var others = _realm.Rules.Stages.Select(static row => row.id).Where(id => StageKinds.IsSameLevel(id, stage) && id != last).ToList();
        return others.Count > 0 ? others[_realm.Chance.Next(others.Count)] : stage;
    }

    private void End(Session from, FlashAsyncResponse body, Question question)
    {
        var report = Report.Read(body);
        var player = from.Player!;
        if (player.State.Battle is not { } battle || battle.Stage != report.Stage || _realm.Rules.GetStage(battle.Stage) is not { } row)
        {
            var known = player.StageAnswer is { } told && told.Stage == report.Stage && told.Over != from ? told : null;
            question.Reply(Answer(known is null ? Ack.Failed : Ack.Done, known));
            return;
        }
        player.State.Battle = null;
        var isLeft = battle.IsLeft && report.Turn < BattlePace.FirstPaidFarewell;
        var isShort = !WasBrokenOff(player) && _realm.Agenda.Now - battle.StartedAt < _realm.Options.ShortestWin;
        if (isLeft || isShort || !IsPossible(player, row))
        {
            _realm.Deeds.Report(player, DeedKind.BattleLeft, row.id, count: isLeft ? 1 : 0);
            _realm.Purse.Grant(player, RewardCause.Battle);
            question.Reply(Answer(Ack.Done, player.StageAnswer = new StageAnswer(from, row.id, Lose, IsFirst: false, Stars: 0)));
            return;
        }
        var stars = report.Stars(row.turn);
        var isFirst = Settle(player, row, battle.FightType, stars, RewardCause.Battle);
        player.StageAnswer = new StageAnswer(from, row.id, report.WinType, isFirst, stars.Count(static star => star));
        question.Reply(Answer(Ack.Done, player.StageAnswer));
    }

    private static FlashBaseRequest Answer(int ack, StageAnswer? end) => Question.Answer(ack).U8(end?.WinType ?? Lose).U8(end is { IsFirst: true } ? 1 : 0).U8(end?.Stars ?? 0);

    /// <summary>Stars, the next stages and the rewards go out before the answer that shows them. True for a first win.</summary>
    private bool Settle(Player player, StageGameData row, int fightType, bool[] stars, RewardCause cause)
    {
        var progress = ProgressOf(player.State, row);
        var isWon = stars[0];
        var isFirst = isWon && !progress.Stars[0];
        // No page that every hunter sees has the chest of a hunt: what lies in it comes with the battle's rewards.
        var opensChest = isWon && StageKinds.IsHunt(row.id) && !progress.IsSpecialTaken;
        progress.IsSpecialTaken |= opensChest;
        _realm.Deeds.Report(player, DeedKind.StagePlayed, row.id, detail: fightType);
        _realm.Deeds.Report(player, DeedKind.StageWon, row.id, isWon ? 1 : 0, fightType);
        _realm.Deeds.Report(player, DeedKind.StarsEarned, row.id, stars.Where((star, i) => star && !progress.Stars[i]).Count());
        for (var star = 0; star < stars.Length; star++)
            progress.Stars[star] |= stars[star];
        player.Send(StagePushes.One(player.State, row, progress));
        if (isWon)
            OpenNext(player, row.id);
        Pay(player, row, isWon, MoneyOf(player, row, isWon), isWon ? row.r_energy : row.r_lose_energy, cause,
            isFirst ? new Reward(row.fr_type, row.fr_id, row.fr_num) : default,
            opensChest ? new Reward(row.spr_type, row.spr_id, row.spr_num) : default);
        return isFirst;
    }

    private void Pay(Player player, StageGameData row, bool isWon, int money, int energy, RewardCause cause, params ReadOnlySpan<Reward> extra)
    {
        var exp = Raised(isWon ? row.r_exp : row.r_lose_exp, VipLevels.MoreExperience(player.State.VipLevel));
        List<Reward> rewards = [Reward.Exp(exp), Reward.Money(money), Reward.Energy(energy)];
        if (isWon)
            rewards.AddRange(Reward.Of(row.r_type, row.r_id, row.r_num));
        _realm.Purse.Grant(player, cause, Reward.Summed([.. rewards, .. extra]));
    }

    private static int MoneyOf(Player player, StageGameData row, bool isWon) => Raised(isWon ? row.r_money : row.r_lose_money, VipLevels.MoreMoney(player.State.VipLevel));

    private static int Raised(int count, int percent) => count * (100 + percent) / 100;

    private void Revive(Session from, FlashAsyncResponse body, Question question)
    {
        body.ReadInt32();
        var stage = body.ReadInt32();
        var time = body.ReadUInt8();
        var player = from.Player!;
        var battle = player.State.Battle;
        Refusal.If(battle?.Stage != stage || time == 0 || _realm.Rules.GetStage(stage) is not { CanPayReBorn: true }, Ack.BadData);
        var price = _realm.Rules.GetPrice(UseNumGameData.USE_NUM_TYPE_DIE_CONTINUE_GOLD, time);
        _realm.Purse.Pay(player, GameDef.REWARD_TYPE_GOLD, price);
        battle!.GoldSpent += price;
        question.Reply(Ack.Done);
    }

    /// <summary>Once a stage, or once for a whole group.</summary>
    private void TakeSpecialReward(Session from, FlashAsyncResponse body, Question question)
    {
        const int unknown = 1;
        const int closed = 2;
        const int unfinished = 3;
        const int taken = 4;
        var player = from.Player!;
        var row = _realm.Rules.GetStage(body.ReadInt32()) ?? throw new Refusal(unknown);
        Refusal.Unless(IsOpen(player.State, row), closed);
        var progress = ProgressOf(player.State, row);
        Refusal.Unless(progress.Stars.Contains(true), unfinished);
        Refusal.If(progress.IsSpecialTaken, taken);
        progress.IsSpecialTaken = true;
        player.Send(StagePushes.One(player.State, row, progress));
        _realm.Purse.Grant(player, RewardCause.Prize, new Reward(row.spr_type, row.spr_id, row.spr_num));
        question.Reply(Ack.Done);
    }

    /// <summary>Fills the energy up. The answers 0 and 1 mean the opposite of everywhere else.</summary>
    private void BuyEnergy(Session from, FlashAsyncResponse body, Question question)
    {
        const int bought = 1;
        var player = from.Player!;
        var missing = EnergyRules.MaximumOf(player.State) - (int)_realm.Purse.Has(player, GameDef.REWARD_TYPE_ENERGY);
        Refusal.If(missing <= 0);
        _realm.Purse.Pay(player, GameDef.REWARD_TYPE_GOLD, _realm.Rules.GetPrice(UseNumGameData.USE_NUM_TYPE_ENERGY_GOLD, player.State.Today.EnergyBought++));
        _realm.Purse.Give(player, Reward.Energy(missing));
        question.Reply(bought);
    }

    private IEnumerable<Reward> GiveStage(Player player, Reward reward) =>
        _realm.Rules.GetStage(reward.Id) is { } row && Open(player, row) ? [reward] : [];

    private void OpenNext(Player player, int won)
    {
        foreach (var row in _realm.Rules.Stages.Where(row => row.ifopen == StageGameData.STAGE_ACTIVE_STAGE_FINISH && row.openvalue == won))
            Open(player, row);
    }

    /// <summary>False when it was open before.</summary>
    private static bool Open(Player player, StageGameData row)
    {
        if (IsOpen(player.State, row))
            return false;
        player.Send(StagePushes.One(player.State, row, ProgressOf(player.State, row)));
        return true;
    }

    /// <summary>Stages of a group share what the player has reached in them. Only an open stage has any.</summary>
    private static StageProgress ProgressOf(PlayerState state, StageGameData row)
    {
        var (all, id) = row.group != 0 ? (state.Groups, row.group) : (state.Stages, row.id);
        if (!all.TryGetValue(id, out var progress))
            all[id] = progress = new StageProgress();
        progress.IsOpen = true;
        return progress;
    }

    /// <summary>What the client says about its battle; the stars follow from it by the server's own rule.</summary>
    private readonly record struct Report(int Stage, int WinType, int Turn, int OwnTowersLost)
    {
        public static Report Read(FlashAsyncResponse body)
        {
            var stage = body.ReadInt32();
            body.ReadUInt8();
            int winType = body.ReadUInt8();
            for (int heroes = body.ReadUInt8(); heroes > 0; heroes--)
                body.ReadInt32();
            int turn = body.ReadUInt8();
            return new Report(stage, winType > Win ? Lose : winType, turn, body.ReadInt32());
        }

        /// <summary>Won; won without losing a tower; won in half the turns that there are.</summary>
        public bool[] Stars(int turns)
        {
            var isWon = WinType == Win;
            return [isWon, isWon && OwnTowersLost == 0, isWon && (turns == 0 || Turn <= turns / 2)];
        }
    }
}
