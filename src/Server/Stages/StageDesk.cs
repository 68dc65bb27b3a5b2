using System.Globalization;
using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Server.Messages;
using Runemarch.Server.People;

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

    private enum Refusal
    {
        BadData = 2,
        NotEnoughMoney = 3,
        NotNow = 7,
        InBattle = 10,
        WrongKind = 11,
        NotEnoughGold = 35,
        DailyRunsUsedUp = 37,
        NotEnoughEnergy = 42,
    }

    private static readonly int[] soloTypes =
    [
        ManagerMatch.FIGHT_HERO_ADVENTURE, ManagerMatch.FIGHT_DAILY, ManagerMatch.FIGHT_WEAPON_HUNT, ManagerMatch.FIGHT_HERO_CHALLENGE,
        ManagerMatch.FIGHT_EVENT_CHALLENGE, ManagerMatch.FIGHT_PVP_TUTORIAL, ManagerMatch.FIGHT_1V1_AI, ManagerMatch.FIGHT_PRACTICE, ManagerMatch.FIGHT_2V2_AI,
    ];

    private readonly Realm _realm;

    public StageDesk(Realm realm, CommandTable commands)
    {
        _realm = realm;
        commands.OnAsk(Protocol.CMD_SINGLE_BATTLE_STAGE, Enter);
        commands.OnAsk(Protocol.CMD_SINGLE_BATTLE_END, End);
        commands.OnAsk(Protocol.CMD_BATTLE_RECORD, static (_, _, question) => question.Reply(Question.Done));
        commands.OnAsk(Protocol.CMD_PAY_REBORN, Revive);
        commands.OnAsk(Protocol.CMD_STAGE_SPECIAL_REWARD, TakeSpecialReward);
        commands.OnAsk(Protocol.CMD_RCB_SIMP_CMD1, Protocol.CSIMP_CMD_BUY_ENERGY, BuyEnergy);
    }

    /// <summary>Opens what is open for everybody.</summary>
    public PlayerState OpenFirst(Player player)
    {
        foreach (var row in _realm.Rules.Stages)
        {
            if (row.ifopen == StageGameData.STAGE_ACTIVE_DEFAULT_OPEN)
                ProgressOf(player.State, row).IsOpen = true;
        }
        return player.State;
    }

    /// <summary>A client that begins anew has left its battle: it ends without a reward.</summary>
    public void Abandon(Player player)
    {
        if (player.State.Battle is null)
            return;
        player.State.Battle = null;
        _realm.People.Touch(player);
    }

    private void Enter(Session from, FlashAsyncResponse body, Question question)
    {
        var stage = body.ReadInt32();
        var fightType = body.ReadInt32();
        var player = from.Player!;
        if (_realm.Rules.GetStage(stage) is not { } row)
        {
            question.Reply((int)Refusal.BadData);
            return;
        }
        if (Refuse(player, row, fightType) is { } refusal)
        {
            question.Reply((int)refusal);
            return;
        }
        var now = _realm.Agenda.Date;
        var battle = player.State.Battle = new StageBattle
        {
            Name = now.ToString("yyyyMMddHHmmss", CultureInfo.InvariantCulture) + player.Id,
            Stage = stage,
            FightType = fightType,
            Seed = _realm.Chance.Next(),
            Began = now.ToUnixTimeSeconds(),
        };
        if (fightType == ManagerMatch.FIGHT_DAILY)
            player.State.Today.DailyRuns++;
        _realm.People.Touch(player);
        TellBalance(from);
        question.Reply(Question.Answer(Question.Done).I32(stage).I32(battle.Seed).Text(battle.Name));
    }

    /// <summary>Takes the cost when nothing speaks against the battle.</summary>
    private Refusal? Refuse(Player player, StageGameData row, int fightType)
    {
        var state = player.State;
        if (Array.IndexOf(soloTypes, fightType) < 0)
            return Refusal.WrongKind;
        if (player.Battle is not null || player.Room is not null)
            return Refusal.InBattle;
        if (!ProgressOf(state, row).IsOpen)
            return Refusal.NotNow;
        if (fightType == ManagerMatch.FIGHT_DAILY && state.Today.DailyRuns >= StagePushes.DailyRuns)
            return Refusal.DailyRunsUsedUp;
        if (!HasEnergyFor(player, row))
            return Refusal.NotEnoughEnergy;
        if (!Purse.TryPay(state, row.costType, row.cost))
            return row.costType == GameDef.REWARD_TYPE_GOLD ? Refusal.NotEnoughGold : Refusal.NotEnoughMoney;
        state.Energy -= row.ap;
        return null;
    }

    private void End(Session from, FlashAsyncResponse body, Question question)
    {
        var report = Report.Read(body);
        var player = from.Player!;
        if (player.State.Battle is not { } battle || battle.Stage != report.Stage || _realm.Rules.GetStage(battle.Stage) is not { } row)
        {
            question.Reply(Question.Answer(Question.Failed).U8(Lose).U8(0).U8(0));
            return;
        }
        player.State.Battle = null;
        _realm.People.Touch(player);
        var lasted = _realm.Agenda.Seconds - battle.Began;
        if (report.WinType == Win && lasted < _realm.Options.ShortestWin)
            report = report with { WinType = Lose };
        Settle(from, row, report, question);
    }

    private void Settle(Session from, StageGameData row, Report report, Question question)
    {
        var player = from.Player!;
        var progress = ProgressOf(player.State, row);
        var isFirst = report.WinType == Win && !progress.Stars[0];
        var stars = report.Stars(row.turn);
        for (var star = 0; star < stars.Length; star++)
            progress.Stars[star] |= stars[star];
        from.Send(StagePushes.One(row.id, progress));
        if (report.WinType == Win)
            OpenNext(from, row.id);
        Pay(from, row, report.WinType, isFirst);
        question.Reply(Question.Answer(Question.Done).U8(report.WinType).U8(isFirst ? 1 : 0).U8(stars.Count(static star => star)));
    }

    /// <summary>Rewards of a battle against the computer. The cards go out before the answer that shows them.</summary>
    private void Pay(Session to, StageGameData row, int winType, bool isFirst)
    {
        var isWon = winType == Win;
        Pay(to, row, winType, isFirst, isWon ? row.r_money : row.r_lose_money, isWon ? row.r_energy : row.r_lose_energy);
    }

    /// <summary>Rewards of a match. Money and energy have a limit a day.</summary>
    public void PayMatch(Session to, StageGameData row, int winType)
    {
        var isWon = winType == Win;
        var today = to.Player!.State.Today;
        var money = Math.Clamp(_realm.Rules.MatchMoneyOfDay - today.MatchMoney, 0, isWon ? row.r_money : row.r_lose_money);
        var energy = Math.Clamp(_realm.Rules.MatchEnergyOfDay - today.MatchEnergy, 0, isWon ? row.r_energy : row.r_lose_energy);
        today.MatchMoney += money;
        today.MatchEnergy += energy;
        Pay(to, row, winType, isFirst: false, money, energy);
    }

    /// <summary>A stage that two players fought together against its own heroes.</summary>
    public void SettleShared(Session to, StageGameData row, int winType)
    {
        var progress = ProgressOf(to.Player!.State, row);
        var isFirst = winType == Win && !progress.Stars[0];
        progress.Stars[0] |= isFirst;
        to.Send(StagePushes.One(row.id, progress));
        if (winType == Win)
            OpenNext(to, row.id);
        Pay(to, row, winType, isFirst);
    }

    public bool IsOpen(Player player, StageGameData row) => ProgressOf(player.State, row).IsOpen;

    public bool HasEnergyFor(Player player, StageGameData row)
    {
        EnergyRules.Refresh(player.State, _realm.Agenda.Seconds);
        return player.State.Energy >= row.ap;
    }

    public void TakeEnergy(Player player, StageGameData row)
    {
        player.State.Energy = Math.Max(0, player.State.Energy - row.ap);
        _realm.People.Touch(player);
        player.Session?.Send(PlayerPushes.Profile(player.State, _realm.Rules, _realm.Agenda.Seconds));
    }

    private void Pay(Session to, StageGameData row, int winType, bool isFirst, int money, int energy)
    {
        var state = to.Player!.State;
        EnergyRules.Refresh(state, _realm.Agenda.Seconds);
        var expBefore = state.Exp;
        var rewards = new List<Reward>();
        Give(GameDef.REWARD_TYPE_EXP, 0, winType == Win ? row.r_exp : row.r_lose_exp);
        Give(GameDef.REWARD_TYPE_MONEY, 0, money);
        Give(GameDef.REWARD_TYPE_ENERGY, 0, energy);
        if (winType == Win)
        {
            for (var i = 0; i < row.r_type.Length; i++)
                Give(row.r_type[i], row.r_id[i], row.r_num[i]);
            if (isFirst)
                Give(row.fr_type, row.fr_id, row.fr_num);
        }
        _realm.People.Touch(to.Player);
        to.Send(Reward.OfBattle(rewards, expBefore, _realm.Rules.GetLevel(expBefore).Level));
        TellBalance(to);

        void Give(int type, int id, int count)
        {
            if (Purse.Give(state, type, id, count) is { } reward)
                rewards.Add(reward);
        }
    }

    private void Revive(Session from, FlashAsyncResponse body, Question question)
    {
        const int priceColumn = 26;
        body.ReadInt32();
        var stage = body.ReadInt32();
        var time = body.ReadUInt8();
        var player = from.Player!;
        if (player.State.Battle?.Stage != stage || time == 0)
        {
            question.Reply((int)Refusal.BadData);
            return;
        }
        if (!Purse.TryPayGold(player.State, _realm.Rules.GetPrice(priceColumn, time)))
        {
            question.Reply((int)Refusal.NotEnoughGold);
            return;
        }
        _realm.People.Touch(player);
        from.Send(PlayerPushes.Gold(player.State));
        question.Reply(Question.Done);
    }

    /// <summary>Once a stage, or once for a whole group.</summary>
    private void TakeSpecialReward(Session from, FlashAsyncResponse body, Question question)
    {
        const int unknown = 1;
        const int closed = 2;
        const int unfinished = 3;
        const int taken = 4;
        var player = from.Player!;
        if (_realm.Rules.GetStage(body.ReadInt32()) is not { } row)
        {
            question.Reply(unknown);
            return;
        }
        var progress = ProgressOf(player.State, row);
        var refusal = !progress.IsOpen ? closed : !progress.Stars.Contains(true) ? unfinished : progress.IsSpecialTaken ? taken : 0;
        if (refusal == 0)
        {
            progress.IsSpecialTaken = true;
            _realm.People.Touch(player);
            from.Send(StagePushes.One(row.id, progress));
            var exp = player.State.Exp;
            if (Purse.Give(player.State, row.spr_type, row.spr_id, row.spr_num) is { } reward)
                from.Send(Reward.AtOnce([reward], exp, _realm.Rules.GetLevel(exp).Level));
            TellBalance(from);
        }
        question.Reply(refusal);
    }

    /// <summary>Fills the energy up. The answers 0 and 1 mean the opposite of everywhere else.</summary>
    private void BuyEnergy(Session from, FlashAsyncResponse body, Question question)
    {
        const int priceColumn = 2;
        const int refused = 0;
        const int bought = 1;
        var state = from.Player!.State;
        EnergyRules.Refresh(state, _realm.Agenda.Seconds);
        if (state.Energy >= EnergyRules.Maximum || !Purse.TryPayGold(state, _realm.Rules.GetPrice(priceColumn, state.Today.EnergyBought)))
        {
            question.Reply(refused);
            return;
        }
        state.Today.EnergyBought++;
        state.Energy = EnergyRules.Maximum;
        _realm.People.Touch(from.Player);
        TellBalance(from);
        question.Reply(bought);
    }

    private void OpenNext(Session to, int won)
    {
        foreach (var row in _realm.Rules.Stages)
        {
            if (row.ifopen != StageGameData.STAGE_ACTIVE_STAGE_FINISH || row.openvalue != won)
                continue;
            var progress = ProgressOf(to.Player!.State, row);
            if (progress.IsOpen)
                continue;
            progress.IsOpen = true;
            to.Send(StagePushes.One(row.id, progress));
        }
    }

    private void TellBalance(Session to)
    {
        to.Send(PlayerPushes.Profile(to.Player!.State, _realm.Rules, _realm.Agenda.Seconds));
        to.Send(PlayerPushes.Gold(to.Player.State));
    }

    /// <summary>Stages of a group share what the player has reached in them.</summary>
    private static StageProgress ProgressOf(PlayerState state, StageGameData row)
    {
        var (all, id) = row.group != 0 ? (state.Groups, row.group) : (state.Stages, row.id);
        if (!all.TryGetValue(id, out var progress))
            all[id] = progress = new StageProgress();
        return progress;
    }

    /// <summary>What the client says about its battle; the stars follow from it by the server's own rule.</summary>
    private readonly record struct Report(int Stage, int WinType, int HalfTurns, int OwnTowersLost)
    {
        public static Report Read(FlashAsyncResponse body)
        {
            var stage = body.ReadInt32();
            body.ReadUInt8();
            int winType = body.ReadUInt8();
            for (int heroes = body.ReadUInt8(); heroes > 0; heroes--)
                body.ReadInt32();
            int halfTurns = body.ReadUInt8();
            return new Report(stage, winType > Win ? Lose : winType, halfTurns, body.ReadInt32());
        }

        /// <summary>Won; won without losing a tower; won in half the turns that there are.</summary>
        public bool[] Stars(int turns)
        {
            var isWon = WinType == Win;
            // A half-turn each for two teams: half the turns are as many half-turns as there are turns.
            return [isWon, isWon && OwnTowersLost == 0, isWon && (turns == 0 || HalfTurns <= turns)];
        }
    }
}
