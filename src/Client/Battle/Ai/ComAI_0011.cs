using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Data;
using Runemarch.Engine;

namespace Runemarch.Client.Battle.Ai;

/// <summary>Kind 9 with moods: triggers change its rule set in the middle of a battle.</summary>
public sealed class ComAI_0011 : ComAI_0009
{
    private readonly Dictionary<int, List<AIStateGameData>> _simAIs = [];
    private List<AIStateGameData> _curAIData = [];

    /// <summary>Small groups, and groups as negative numbers, entered since it last acted: it never goes in circles.</summary>
    private readonly List<int> _thinkPath = [];
    private int _curGroupId;
    private int _curSID;

    /// <summary>The rules have nothing more to do.</summary>
    private bool _nodeDone = true;

    /// <summary>The triggers must be looked at again.</summary>
    private bool _thinkFirst = true;

    public ComAI_0011(CharObject unit, int aiIndex) : base(unit)
    {
        if (FindRow(unit) is not { } row || PickGroup(row.SimAI, aiIndex) is not (>= 0 and var index))
            return;
        Title = TitleAt(row, index);
        SetAIGroupID(row.SimAI[index]);
        RestAIThink();
    }

    public override void Reset()
    {
        base.Reset();
        RestAIThink();
    }

    public override bool Think()
    {
        if (_curAIData.Count == 0)
            return false;
        if (_nodeDone || _thinkFirst)
            CheckTriggers();
        if (!_nodeDone && AI is not null && base.Think())
        {
            _nodeDone = false;
            _thinkPath.Clear();
            return true;
        }
        RestAIThink();
        return false;
    }

    /// <summary>Enters a group at its small group 0.</summary>
    public bool SetAIGroupID(int id)
    {
        if (id == _curGroupId)
            return false;
        _curGroupId = id;
        _simAIs.Clear();
        foreach (var row in GameData.Instance.GetAIStateData(id))
        {
            if (!_simAIs.TryGetValue(row.smallGroupId, out var rows))
                _simAIs[row.smallGroupId] = rows = [];
            rows.Add(row);
        }
        _curSID = -1;
        if (!SetAISmallGroup(0))
            Log.Error("群組 {0} 沒有0號小組?!", id);
        return true;
    }

    public bool SetAISmallGroup(int sID)
    {
        if (sID == _curSID || !_simAIs.TryGetValue(sID, out var rows))
            return false;
        _curSID = sID;
        _curAIData = rows;
        return true;
    }

    public void RestAIThink()
    {
        _thinkPath.Clear();
        _nodeDone = AI is null;
        _thinkFirst = true;
    }

    public bool CheckTrigEvent(AIStateGameData data, List<CharObject> enemys)
    {
        var (a, b) = (data.trigValue1, data.trigValue2);
        return data.trigType switch
        {
            1 => IsBetween(LifePercent(Char), a, b),
            2 => enemys.Exists(hero => IsBetween(LifePercent(hero), a, b)),
            3 => enemys.Exists(hero => IsBetween(hero.GetFinalDistance(Char), a, b)),
            4 => Char.CanActionMove(0) == (a == 1),
            5 => IsAheadInTowers(a, b),
            6 => (Char.GetHeroSkill(b)?.CanUseSkill() == true) == (a == 1),
            7 => b >= 1 ? Char.ContainBuff(a, b) : !Char.ContainBuff(a, 0),
            8 => IsBetween(CurTurn, a, b),
            _ => true,
        };
    }

    /// <summary>Goes on with the group that a trigger names, unless it has been there since it last acted.</summary>
    public bool TrigChanageEvent(AIStateGameData data)
    {
        var mark = data.changeType == 2 ? -data.changeValue : data.changeValue;
        if (data.changeType is not (1 or 2) || _thinkPath.Contains(mark))
            return false;
        if (!(data.changeType == 2 ? SetAIGroupID(data.changeValue) : SetAISmallGroup(data.changeValue)))
            return false;
        _thinkPath.Add(mark);
        return true;
    }

    private static int PickGroup(int[] groups, int aiIndex)
    {
        if ((uint)aiIndex < (uint)groups.Length)
            return aiIndex;
        var first = Array.FindIndex(groups, static id => id > 0);
        if (first < 0)
            return -1;
        var drawn = Draw(Array.FindLastIndex(groups, static id => id > 0));
        return drawn > first && groups[drawn] > 0 ? drawn : first;
    }

    private void CheckTriggers()
    {
        _thinkFirst = false;
        var enemys = Char.chessFactory.CharList.FindAll(unit => unit.isHero() && !unit.isDead && !unit.IsInTeam(Char));
        while (_curAIData.Find(row => CheckTrigEvent(row, enemys)) is { } trigger)
        {
            var changed = TrigChanageEvent(trigger);
            if (trigger.actionValue != 0 && trigger.actionValue != AI?.AI_ID)
            {
                AI = new AINode(trigger.actionValue);
                AIID = trigger.actionValue;
                _nodeDone = false;
                return;
            }
            if (!changed)
                return;
        }
    }

    private bool IsAheadInTowers(int a, int b)
    {
        var own = Char.GetBattlePlayer()?.ownTeam?.Record.GetRecordData(RecordType.LoseTower) ?? 0;
        foreach (var team in BattleGlobal.Instance.TeamList)
        {
            if (team.teamID != Char.ownTeamID && IsBetween(team.Record.GetRecordData(RecordType.LoseTower) - own, a, b))
                return true;
        }
        return false;
    }

    private static bool IsBetween(float value, int a, int b) => a <= value && value <= b;

    private static float LifePercent(CharObject unit) => unit.maxHp == 0 ? 0 : (float)unit.hpBase / unit.maxHp * 100f;
}
