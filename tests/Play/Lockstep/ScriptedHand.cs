using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Net;

namespace Runemarch.Tests.Play;

/// <summary>A player's hand in a battle: taps, drags, skills and purchases, drawn by chance but meant to win.</summary>
public sealed class ScriptedHand(SceneBattle scene, int seed)
{
    private const int Tap = 1;
    private const int DragStart = 3;
    private const int DragOver = 4;
    private const int DragEnd = 5;
    private const int LongPress = 6;

    /// <summary>No server passes on more, and slow clients would never come to the end of it.</summary>
    private const int MostNonsense = 1000;

    private readonly Random _chance = new(seed);
    private int _subTurn;
    private int _deeds;
    private int _nonsense;
    private bool _isAsleep;

    public int Commands { get; private set; }

    public bool HasSurrendered { get; private set; }

    /// <summary>How often the player gives up instead of going on.</summary>
    public double SurrenderRate { get; init; }

    /// <summary>How often the player lets the turn's time run out.</summary>
    public double SleepRate { get; init; }

    /// <summary>How often the player's program sends what no honest one would.</summary>
    public double MischiefRate { get; init; }

    /// <summary>Called once a frame.</summary>
    public void Act()
    {
        if (MischiefRate > 0 && _nonsense < MostNonsense && scene.isGamePlaying && scene.isReadyForControl && _chance.NextDouble() < MischiefRate)
            SendNonsense();
        var battle = BattleGlobal.Instance;
        if (_chance.Next(60) == 0)
            scene.onMap(AnyCell(), LongPress);
        if (!battle.IsMyControl || battle.IsMyPlayerSync() || battle.MyPlayer!.isLose() || !scene.isReadyForControlNew())
            return;
        if (_subTurn != battle.CurSubTurnNumber)
        {
            (_subTurn, _deeds) = (battle.CurSubTurnNumber, 0);
            _isAsleep = _chance.NextDouble() < SleepRate;
            if (_chance.NextDouble() < SurrenderRate)
            {
                Surrender();
                return;
            }
        }
        if (_isAsleep || _chance.Next(3) != 0)
            return;
        if (scene.CurrentPlayer is not { isMyPlayerControl: true, isDead: false, IsActionDone: true } hero || ++_deeds > 40
            || (_deeds > 4 && battle.IsMyTurnDone) || _chance.Next(60) == 0)
        {
            Commands++;
            scene.SendPlayerSyncTurn(false);
            return;
        }
        Play(hero);
    }

    public void Surrender()
    {
        HasSurrendered = true;
        scene.SendSurrender(scene.CurrentPlayer?.objID ?? 0);
    }

    internal static int AnyTouch(Random chance) => chance.Next(Tap, LongPress + 1);

    private void Play(CharObject hero)
    {
        Commands++;
        if (hero.IsSkillActived())
        {
            scene.onMap(hero.mapSkillRange.Count > 0 && _chance.Next(8) != 0 ? Any(hero.mapSkillRange) : AnyCell(), Tap);
            return;
        }
        switch (_chance.Next(10))
        {
            case 0:
                Buy(hero);
                break;
            case 1 when _chance.Next(20) == 0:
                hero.RequestThrowWeapon(_chance.Next(CharObject.EQUIP_WEAPONS));
                break;
            case 2 or 3 or 4 when hero.CanActionSkill(true):
                hero.PreUseSkillByIndex(_chance.Next(1, CharObject.SKILL_SLOTS));
                break;
            case 5 or 6 when FindTarget(hero) is { } target:
                scene.onMap(target, Tap);
                break;
            case 7 when hero.mapMoveRange.Count > 0:
                Drag(hero);
                break;
            default:
                Walk(hero);
                break;
        }
    }

    /// <summary>Commands in their form, but for any unit, place and thing.</summary>
    private void SendNonsense()
    {
        _nonsense++;
        uint[] types =
        [
            ProtocolFight.FIGHT_PASS_HERO_SET, ProtocolFight.FIGHT_PASS_AI_THINK, ProtocolFight.FIGHT_PASS_MOVE, ProtocolFight.FIGHT_PASS_VOID,
            ProtocolFight.FIGHT_PASS_SKILL_POS, ProtocolFight.FIGHT_PASS_BUY_WEAPON, ProtocolFight.FIGHT_PASS_ATTACK_NEW,
            ProtocolFight.FIGHT_PASS_THROW_WEAPON, ProtocolFight.FIGHT_PASS_SKILL_NEW, ProtocolFight.FIGHT_PASS_PLAYER_STATE, 99,
        ];
        var type = types[_chance.Next(types.Length)];
        var pass = NetBattleQueue.Instance.MakeFightPassRequest(type);
        var unit = _chance.Next(3) == 0 ? Any(scene.chessFactory.CharList) : scene.CurrentPlayer;
        pass.WriteUInt16(unit?.objID ?? 0);
        if (type == ProtocolFight.FIGHT_PASS_SKILL_POS)
            pass.WriteInt32(unit?.GetOwnSkill(_chance.Next(CharObject.SKILL_SLOTS))?.skillID ?? _chance.Next());
        // Purchases that are nearly right: a real weapon, but not always that of the offer, or of one that is still to be had.
        if (type == ProtocolFight.FIGHT_PASS_BUY_WEAPON && unit is not null && _chance.Next(2) == 0)
        {
            var offer = _chance.Next(CharObject.STORE_WEAPONS);
            pass.WriteUInt16(unit.storeWeapon.ElementAtOrDefault(_chance.Next(2) == 0 ? offer : 0)?.weaponID ?? 0);
            pass.WriteUInt8(offer);
        }
        for (var left = _chance.Next(24); left > 0; left--)
            pass.WriteUInt8(_chance.Next(8) == 0 ? _chance.Next(256) : _chance.Next(5));
        NetBattleQueue.Instance.AddSendQueue(pass);
        Commands++;
    }

    private void Walk(CharObject hero)
    {
        if (hero._pathRecord.Count > 1)
        {
            scene.onMap(hero._pathRecord[^1], Tap);
            return;
        }
        if (hero.mapMoveRange.Count == 0)
            return;
        var far = hero.IsInTeam(1) ? MapVector.MAP_HEIGHT : 0;
        var goal = _chance.Next(4) == 0 ? Any(hero.mapMoveRange) : hero.mapMoveRange.MinBy(node => Math.Abs(far - node.position.y))!;
        scene.onMap(goal.position, Tap);
    }

    private void Drag(CharObject hero)
    {
        scene.onMap(hero.chessPosition, DragStart);
        for (var steps = _chance.Next(1, 5); steps > 0; steps--)
            scene.onMap(Any(hero.mapMoveRange).position, DragOver);
        scene.onMap(hero.dragPos, DragEnd);
    }

    private void Buy(CharObject hero)
    {
        var offer = _chance.Next(CharObject.STORE_WEAPONS);
        if (hero.storeWeapon[offer] is { isBuy: false, weaponID: > 0 } item)
            hero.RequestBuyWeapon(item.weaponID, offer, _chance.Next(3) == 0 ? _chance.Next(CharObject.EQUIP_WEAPONS) : -1);
    }

    private static MapVector? FindTarget(CharObject hero)
    {
        if (!hero.CanActionAttack(false))
            return null;
        foreach (var unit in SceneBattle.Instance.chessFactory.CharList)
        {
            if (!unit.isDead && hero.attackAction?.IsCastTarget(unit, false) == true && hero.attackAction.IsInCastRange(unit.chessPosition))
                return unit.chessPosition;
        }
        return null;
    }

    private MapVector AnyCell() => new(_chance.Next(MapVector.MAP_WIDTH), _chance.Next(MapVector.MAP_HEIGHT));

    private T Any<T>(List<T> things) => things[_chance.Next(things.Count)];
}
