using System.Numerics;
using Runemarch.Client.Battle.Skills;

namespace Runemarch.Client.Battle.Board;

// Screens, taps and drags reach the hand of the unit's player through these members.
public partial class CharObject
{
    private readonly Hand hand;

    public List<MapVector> _pathRecord => hand._pathRecord;

    public MapVector? AwaitedTap => hand.AwaitedTap;

    public int activeSkillIndex => hand.activeSkillIndex;

    public List<MapVector[]> _activeSkillPosList => hand._activeSkillPosList;

    public List<MapNode> mapMoveRange
    {
        get => hand.mapMoveRange;
        set => hand.mapMoveRange = value;
    }

    public List<MapVector> mapSkillRange
    {
        get => hand.mapSkillRange;
        set => hand.mapSkillRange = value;
    }

    public List<MapVector> mapSkillUseRange
    {
        get => hand.mapSkillUseRange;
        set => hand.mapSkillUseRange = value;
    }

    public MapVector dragPos => hand.dragPos;

    public MapVector activePathPos => hand.activePathPos;

    public MapVector activeChessPos => hand.activeChessPos;

    public MapVector activeSkillPos => hand.activeSkillPos;

    public SkillSlot? activeSkillState => hand.activeSkillState;

    public bool IsSkillActived() => hand.IsAiming;

    public void OnClick(MapVector pos) => hand.OnClick(pos);

    public void OnDragStart(MapVector pos) => hand.OnDragStart(pos);

    public void OnDrag(MapVector pos) => hand.OnDrag(pos);

    public void OnDragEnd(MapVector pos) => hand.OnDragEnd(pos);

    public void SetPathToNode(MapVector pos) => hand.SetPathToNode(pos);

    public bool CheckMovePath(List<MapVector> list, MapVector pos) => hand.CheckMovePath(list, pos);

    public bool CheckMoveEnd(List<MapVector> list) => hand.CheckMoveEnd(list);

    public void CalLastPath(List<MapVector> list) => hand.CalLastPath(list);

    public void SetDragPos(Vector2 pos, bool end, float time) => hand.SetDragPos(pos, end, time);

    public void ConfirmMove() => hand.ConfirmMove();

    public void CancelMove() => hand.CancelMove();

    public void PreUseSkillByID(int skillID) => hand.PreUseSkillByID(skillID);

    public void PreUseSkillByIndex(int skillIdx) => hand.PreUseSkillByIndex(skillIdx);

    public void PreUseSkill2(MapVector pos) => hand.PreUseSkill2(pos);

    public bool CancelUseSkill(bool resetSkill) => hand.CancelUseSkill(resetSkill);

    public void RequestSkill() => hand.RequestSkill();

    public virtual void StartFocusThis() => hand.StartFocusThis();

    public virtual void EndFocusThis(bool resetSkill) => hand.EndFocusThis(resetSkill);

    public void UpdateGrid() => hand.UpdateGrid();

    public void ShowMoveRange(bool show) => hand.ShowMoveRange(show);

    public void UpdateMoveRange() => hand.UpdateMoveRange();

    public void ShowAttackRange(bool show) => hand.ShowAttackRange(show);

    public void UpdateAttackRange() => hand.UpdateAttackRange();

    public void ShowSkillRange(bool isShowSkillRange, int skillIdx) => hand.ShowSkillRange(isShowSkillRange, skillIdx);

    public void UpdateSkillRange(bool updateUseRange) => hand.UpdateSkillRange(updateUseRange);

    public void ClearSkillUseRange() => hand.ClearSkillUseRange();

    public void ClearSkillFireRange() => hand.ClearSkillFireRange();

    public void DoClearSkillUseRangeFunc() => hand.DoClearSkillUseRangeFunc();

    public void MarkMoveRangeDirty() => hand.MarkMoveRangeDirty();

    public void MarkAttackRangeDirty() => hand.MarkAttackRangeDirty();

    public void MarkSkillRangeDirty() => hand.MarkSkillRangeDirty();

    public void MarkSkillFireRangeDirty() => hand.MarkSkillFireRangeDirty();

    public void MarkRangesDirty() => hand.MarkRangesDirty();
}
