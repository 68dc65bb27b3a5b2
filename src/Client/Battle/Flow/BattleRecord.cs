using Runemarch.Client.Battle.Board;

namespace Runemarch.Client.Battle.Flow;

/// <summary>The kind of a logged action.</summary>
public enum HistoryHType
{
    Nothing = 0,
    Skill = 1,
    Counter = 2,
    BuyWeapon = 3,
}

/// <summary>What an action did to a unit.</summary>
public enum HistoryCType
{
    Nothing = 0,
    Damage = 1,
    Heal = 2,
}

/// <summary>A unit as it was when it was logged.</summary>
public readonly struct CharSanpShot(CharObject unit)
{
    public readonly int objID = unit.objID;
    public readonly int dataID = unit.dataID;

    /// <summary>On the local player's side.</summary>
    public readonly bool team = unit.IsInTeam(BattleGlobal.Instance.MyPlayerTeamID);
    public readonly bool isHero = unit.isHero();
}

/// <summary>One effect on one unit.</summary>
public sealed class HistoryEvent(CharSanpShot attacked, HistoryCType type, int val)
{
    public readonly CharSanpShot attacked = attacked;
    public int val = val;
    public HistoryCType type = type;

    public void AddValue(int value) => val = unchecked(val + value);
}

/// <summary>One line of the battle's history on the screen. Without a target it names only what the actor did.</summary>
public sealed class ArrangeHEvent
{
    public required CharSanpShot actor;
    public HistoryHType hType;
    public int param;
    public int dataID;
    public bool team;

    /// <summary>The actor did it to itself.</summary>
    public bool isSelf;

    /// <summary>Equal effects on equal units share a line.</summary>
    public int num;
    public HistoryCType type;
    public int val;
}

/// <summary>One action of one unit, with what it did.</summary>
public sealed class BattleRecord(int id, CharObject actor)
{
    private readonly List<HistoryEvent> _events = [];

    public readonly int id = id;
    public readonly CharSanpShot actor = new(actor);
    public HistoryHType hType;

    /// <summary>The skill, the reflected damage or the weapon.</summary>
    public int param;

    public readonly List<ArrangeHEvent> aEvents = [];

    public void AddEvent(CharObject target, HistoryCType type, int value)
    {
        if (target.IsStatusHideInfo() || (!target.isHero() && !actor.isHero))
            return;
        var known = _events.Find(effect => effect.attacked.objID == target.objID);
        if (known is null || (type != HistoryCType.Nothing && known.type != HistoryCType.Nothing && known.type != type))
        {
            _events.Add(new HistoryEvent(new CharSanpShot(target), type, value));
            return;
        }
        if (type == HistoryCType.Nothing)
            return;
        known.type = type;
        known.AddValue(value);
    }

    /// <summary>Turns the effects into lines for the screen.</summary>
    public void ArrangeEvent()
    {
        aEvents.Clear();
        for (var i = _events.Count - 1; i >= 0; i--)
            AddLine(_events[i]);
        _events.Clear();
        if (aEvents.Count == 0 && actor.isHero)
            aEvents.Add(new ArrangeHEvent { actor = actor, hType = hType, param = param });
    }

    private void AddLine(HistoryEvent effect)
    {
        var target = effect.attacked;
        var isSelf = target.objID == actor.objID;
        var equal = isSelf ? null : aEvents.Find(line =>
            !line.isSelf && line.val == effect.val && line.type == effect.type && line.dataID == target.dataID && line.team == target.team);
        if (equal is not null)
        {
            equal.num++;
            return;
        }
        aEvents.Add(new ArrangeHEvent
        {
            actor = actor,
            hType = hType,
            param = param,
            dataID = target.dataID,
            team = target.team,
            isSelf = isSelf,
            num = 1,
            type = effect.type,
            val = effect.val,
        });
    }
}
