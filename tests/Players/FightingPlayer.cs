/*
 * Runs the client's battle code without a display, as one player in an online match or as a
 * watcher. Play finds the match, builds the scene, equips the heroes and then tries one order per
 * step, while Step advances the scene and records the outcome. An order is an attempt to buy,
 * cast, attack or walk, in that sequence, and if no hero manages any of them the turn is ended.
 * The game's singletons are used inside a Host scope, which callers from outside get through In or
 * Step.
 */
using System.Collections;
using System.Globalization;
using System.Text;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Engine;

namespace Runemarch.Tests.Players;

/// <summary>Plays a match with the game's own battle: buys, attacks and walks with its heroes until somebody has won.</summary>
public sealed class FightingPlayer : OnlinePlayer
{
    // Over the ruins of a tower: each player is shown the loss or the success that it is.
    private static readonly int[] signs = [40, 41];

    /// <summary>
    /// Seeded by the caller and used for the hero, the weapons and the targets, so that a player's
    /// choices can be repeated.
    /// </summary>
    private readonly Random _chance;
    /// <summary>
    /// Null until Play has found a match; Step, IsBusy and SwitchLobby allow for that.
    /// </summary>
    private SceneBattle? _scene;

    public FightingPlayer(string address, int port, string account, int seed, string contentFolder)
        : base(address, port, account)
    {
        _chance = new Random(seed);
        using var scope = Host.Enter();
        BoardScene.IsShown = false;
        // The order counts: the tables are read from the opened content, and OnGameDataLoad
        // follows once they are there.
        Host.Assets.Open(contentFolder);
        if (!GameData.Instance.LoadDesignDataFromBundle("en"))
            throw new InvalidOperationException("Some tables are missing: build the content first.");
        GameRuntime.OnGameDataLoad();
        NetBattleQueue.Battle = new BattleRelay();
    }

    public int FightType { get; init; } = ManagerMatch.FIGHT_RANK_1V1;

    public int HalfTurn => In(static () => BattleGlobal.Instance.CurSubTurnNumber);

    /// <summary>Gives no orders until it is taken back.</summary>
    public bool IsHeld { get; set; }

    /// <summary>Something moves on its board: it doesn't wait for anybody.</summary>
    public bool IsBusy => In(() => _scene is { isReadyForRecv: false });

    /// <summary>All units as they stood when the battle was decided and nothing moved any more, and the next number drawn.</summary>
    public string Outcome { get; private set; } = "";

    public override void Step(double seconds)
    {
        base.Step(seconds);
        if (_scene is null)
            return;
        using var scope = Host.Enter();
        _scene.StepAlone();
        // Recorded only once, because Describe draws a random number and a second call would give
        // another text.
        if (Outcome.Length == 0 && _scene is { CurBattleResult: >= 0, isGameResult: true })
            Outcome = Describe(_scene);
    }

    public override void SwitchLobby()
    {
        // A negative result means undecided, so going back to the lobby now is reported as an
        // error. Before any battle the scene is null and the way is free.
        if (_scene is { CurBattleResult: < 0 })
            throw new InvalidOperationException("left in the middle of the battle");
        base.SwitchLobby();
    }

    protected override IEnumerator Play()
    {
        // Those that every newcomer may try.
        var heroes = HeroDataPacket.Instance.DataList[..9];
        // Only the first nine heroes are drawn from. The match has to be found before the scene is
        // built, as the scene takes its random seed.
        yield return Watched != 0 ? WatchMatch() : FindMatch(FightType, heroes[_chance.Next(heroes.Count)].id);
        BattleGlobal.Instance.OnEnterBattle();
        _scene = new SceneBattle(GameGlobal.Instance.RandSeed);
        // Set before PlaceUnits, which is static and gets no scene passed.
        SceneBattle.Instance = _scene;
        SceneBattle.PlaceUnits();
        yield return SetUpHeroes();

        _scene.BeginTurns();
        _scene.CoroutineWorker.AddOrderedTask(_scene.BattleControl());
        // One attempt per step; the loop ends as soon as the phase is no longer beyond SetCamera.
        while (_scene.CurBattleState > PhaseState.SetCamera)
        {
            GiveOrder();
            yield return null;
        }
        // A fighter lets the queued board work run out before leaving, while a watcher leaves at
        // once.
        while (Watched == 0 && !_scene.CoroutineWorker.isIdle)
            yield return null;
    }

    /// <summary>A battle begins when all heroes are equipped.</summary>
    private IEnumerator SetUpHeroes()
    {
        // Holds the heroes whose equipment is still outstanding; this method only watches it
        // shrink.
        var missing = ManagerMatch.Instance.PlayerHeroSetting;
        if (Watched == 0)
        {
            NetSenderGlobal.Instance.SendSimpleCommand1(Protocol.CSIMP_CMD_BATTLE_LOADING, 100);
            foreach (var hero in OwnHeroes())
            {
                _scene!.SendHeroInfo(hero.objID, [0, 0], ChooseWeapons(), null);
                // Waits for each own hero to be taken off the list before the next one is sent.
                while (missing.Contains(hero.objID))
                    yield return null;
            }
        }
        // Now the other side's heroes have to follow. A watcher sends nothing and comes straight
        // here.
        while (missing.Count > 0)
            yield return null;
    }

    private static string Describe(SceneBattle scene)
    {
        // The next number drawn reveals whether two players' battles used their random numbers
        // alike, even if all units agree.
        var text = new StringBuilder($"team {scene.CurBattleResult} has won in half-turn {BattleGlobal.Instance.CurSubTurnNumber}, draws {scene.RandNum.Next()}");
        foreach (var unit in scene.chessFactory.CharList)
        {
            // The signs differ between winner and loser, so they are left out to keep the texts
            // comparable.
            var buffs = unit.GetAllBuff().Select(static buff => buff.buffID).Except(signs);
            text.Append(CultureInfo.InvariantCulture, $"\n{unit.objID} {unit.dataID} at {unit.chessPosition} hp {unit.hpBase} money {unit.Money} mana {unit.Mana}");
            text.Append(CultureInfo.InvariantCulture, $" buffs {string.Join(',', buffs)} weapons {string.Join(',', unit.equipWeapon)}");
        }
        return text.ToString();
    }

    private void GiveOrder()
    {
        var battle = BattleGlobal.Instance;
        // No order while held or watching, outside the own turn, after the turn has been given up,
        // or while the scene is still sending or receiving.
        if (IsHeld || Watched != 0 || !battle.IsMyControl || battle.IsMyPlayerSync() || !_scene!.isReadyForSend || !_scene.isReadyForRecv)
            return;
        // Exists and || both stop at the first success, so at most one order goes out per call.
        // Dead heroes are passed over.
        if (!OwnHeroes().Exists(hero => !hero.isDead && (Buy(hero) || Cast(hero) || Attack(hero) || Walk(hero))))
            _scene.SendPlayerSyncTurn(false);
    }

    private static List<CharObject> OwnHeroes() => SceneBattle.Instance.chessFactory.GetHeroByPID(BattleGlobal.Instance.MyPlayerID);

    private int[] ChooseWeapons()
    {
        var common = WeaponDataPacket.Instance.DataList.FindAll(static weapon => weapon.Rarity == 1 && weapon.Hero == 0);
        // Draws may repeat and Distinct drops the repeats, so the result can be shorter than
        // STORE_WEAPONS: draws 5, 8, 5 leave 5 and 8.
        return [.. Enumerable.Range(0, CharObject.STORE_WEAPONS).Select(_ => common[_chance.Next(common.Count)].id).Distinct()];
    }

    private static bool Buy(CharObject hero)
    {
        if (hero.CanBuyEquipWeapon() < 0)
            return false;
        // The first offer that is filled, unsold and affordable; its index is sent along as the
        // place in the store.
        var offer = Array.FindIndex(hero.storeWeapon, item => item is { weaponID: > 0, isBuy: false } && hero.CheckWeaponMoney(item.weaponID));
        if (offer < 0)
            return false;
        hero.RequestBuyWeapon(hero.storeWeapon[offer].weaponID, offer, -1);
        // A request may come to nothing. Only if something is being sent does it count as an
        // order; otherwise the next kind is tried.
        return NetBattleQueue.Instance.isSending;
    }

    private bool Cast(CharObject hero)
    {
        for (var i = 0; i < CharObject.HERO_SKILLS; i++)
        {
            // Skips empty slots, skills with a ShiftSkill, skills that can't be used now and those
            // without a cell in range.
            if (hero.GetHeroSkill(i) is not { skillData.ShiftSkill.Length: 0 } slot || !slot.CanUseSkill()
                || slot.actionData?.GetCastRange(hero.chessPosition, false) is not { Count: > 0 } cells)
                continue;
            hero.RequestSkill(slot.skillID, cells[_chance.Next(cells.Count)].position);
            if (NetBattleQueue.Instance.isSending)
                return true;
        }
        return false;
    }

    private bool Attack(CharObject hero)
    {
        if (!hero.CanActionAttack(true) || hero.attackAction?.GetCastRange(hero.chessPosition, false) is not { Count: > 0 } cells)
            return false;
        hero.RequestAttack(cells[_chance.Next(cells.Count)].position);
        return NetBattleQueue.Instance.isSending;
    }

    /// <summary>Towards the nearest enemy.</summary>
    private bool Walk(CharObject hero)
    {
        if (!hero.CanActionMove(0))
            return false;
        var factory = SceneBattle.Instance.chessFactory;
        var moves = factory.FindMovePosition(hero, hero.moveSpeed);
        var enemies = factory.CharList.FindAll(unit => !unit.isDead && !unit.IsInTeam(hero));
        if (enemies.Count == 0)
            return false;
        // Works on indices instead of cells, because GetFinalPath expects the place in moves.
        // Cells that can only be passed through are no destination.
        var nearest = Enumerable.Range(0, moves.Count).Where(i => !moves[i].isPassOnly)
            .MinBy(i => enemies.Min(enemy => MapVector.LineDistance(moves[i].position, enemy.chessPosition)));
        // Index 0 counts as not walking. A path needs two nodes, since the first is dropped below:
        // three nodes send two steps.
        if (nearest == 0 || hero.GetFinalPath(moves, nearest, false) is not { Count: > 1 } path)
            return false;
        SceneBattle.Instance.SendMoveRequest(hero.objID, [.. path.Skip(1).Select(static node => node.position)]);
        return true;
    }

    private T In<T>(Func<T> read)
    {
        using var scope = Host.Enter();
        return read();
    }
}
