using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Net;

namespace Runemarch.Tests.Play;

/// <summary>What people do besides playing well: they shop in anybody's turn, aim and think better of it, tap about, end a turn in mid-step.</summary>
public sealed class Habits(SceneBattle scene, ScriptedHand hand, int seed)
{
    private const double Rate = 0.03;
    private const int FirstFlight = 4;

    private readonly Random _chance = new(seed);

    /// <summary>How often each habit showed, by its name.</summary>
    public Dictionary<string, int> Shown { get; } = [];

    private static BattleGlobal Battle => BattleGlobal.Instance;

    /// <summary>Called once a frame.</summary>
    public void Act()
    {
        if (!scene.isGamePlaying || hand.HasSurrendered || Battle.MyPlayer!.isLose() || _chance.NextDouble() >= Rate)
            return;
        if (scene.chessFactory.CharList.Find(static unit => unit.isHero() && unit is { isMyPlayerControl: true, isDead: false }) is not { } hero)
            return;
        var habit = _chance.Next(12) switch
        {
            0 or 1 => Buy(hero),
            2 or 3 => Throw(hero),
            4 or 5 => Aim(hero),
            6 or 7 => Tap(hero),
            8 => EndTurn(),
            9 => ChangeOptions(),
            10 when _chance.Next(60) == 0 => Flee(),
            _ => null,
        };
        if (habit is not null)
            Shown[$"{habit} in {(Battle.IsMyTurn ? "the own" : "another's")} turn"] = Shown.GetValueOrDefault($"{habit} in {(Battle.IsMyTurn ? "the own" : "another's")} turn") + 1;
    }

    /// <summary>The shop asks before a full slot is emptied, and the battle goes on until the answer.</summary>
    private string? Buy(CharObject hero)
    {
        var offer = _chance.Next(CharObject.STORE_WEAPONS);
        var slot = _chance.Next(CharObject.EQUIP_WEAPONS);
        if (hero.storeWeapon[offer] is not { isBuy: false, weaponID: > 0 } item || NetBattleQueue.Instance.isSending || !hero.CheckBuyWeapon(item.weaponID, slot))
            return null;
        hero.RequestBuyWeapon(item.weaponID, offer, slot);
        return "buys";
    }

    private string? Throw(CharObject hero)
    {
        var slot = _chance.Next(CharObject.EQUIP_WEAPONS);
        if (hero.equipWeapon[slot] == 0 || NetBattleQueue.Instance.isSending)
            return null;
        hero.RequestThrowWeapon(slot);
        return "throws away";
    }

    private string? Aim(CharObject hero)
    {
        var index = _chance.Next(1, CharObject.SKILL_SLOTS);
        if (!hero.IsActionDone || !scene.isPlayerControl || !scene.isReadyForControlNew() || hero.GetOwnSkill(index)?.CanUseSkill() != true)
            return null;
        if (hero.activeSkillIndex == index)
            hero.CancelUseSkill(true);
        else
            hero.PreUseSkillByIndex(index);
        return "aims";
    }

    private string Tap(CharObject hero)
    {
        var cell = hero.IsSkillActived() && hero.mapSkillRange.Count > 0 ? hero.mapSkillRange[_chance.Next(hero.mapSkillRange.Count)]
            : new MapVector(_chance.Next(MapVector.MAP_WIDTH), _chance.Next(MapVector.MAP_HEIGHT));
        scene.onMap(cell, ScriptedHand.AnyTouch(_chance));
        return "taps";
    }

    private string? EndTurn()
    {
        if (!Battle.IsMyControl || Battle.IsMyPlayerSync() || _chance.Next(4) != 0)
            return null;
        scene.SendPlayerSyncTurn(false);
        return "ends a turn";
    }

    private string ChangeOptions()
    {
        var game = GameGlobal.Instance;
        (game.UseFastMove, game.UseFastSkill) = (_chance.Next(2) == 0, _chance.Next(2) == 0);
        (game.AlwaysShowAttack, game.RecommendWeapon) = (_chance.Next(2) == 0, _chance.Next(2) == 0);
        return "changes options";
    }

    private string? Flee()
    {
        // The replay of a practice stops where it was given up, before anybody has lost.
        if (!scene.CanSurrender() || Battle.CurSubTurnNumber < FirstFlight || ManagerMatch.Instance.isHeroChallengeMode)
            return null;
        hand.Surrender();
        return "gives up";
    }
}
