using System.Numerics;
using Runemarch.Client.Battle.Skills;
using Runemarch.Client.Framework;
using Runemarch.Engine;

// What the board calls of the unit's actions and screens. Their own files take the place of this one.
namespace Runemarch.Client.Battle.Board;

public class MoveActionBase : QQObjectAction
{
    public virtual void OnMoveEnd()
    {
    }
}

public sealed class PayRebornAction(CharObject unit) : QQObjectAction(unit)
{
    public void SetKiller(CharObject killer)
    {
    }

    public void SetDamage(Damage damage)
    {
    }
}

public interface IHPHandler;

public enum UITextType
{
    Normal = 0,
    Damage = 1,
    Skill = 2,
}

public interface IBattleScreens
{
    void AddText(MapVector cell, int volume, string text, Color color, UITextType type)
    {
    }

    void AddNewChat(CharObject unit, string content, int emoteID)
    {
    }

    void CleanChat(CharObject unit)
    {
    }

    void PlayCoinFlyAnimation(CharObject unit, Vector3 worldPosition, int amount, int moneyBefore, int moneyAfter)
    {
    }
}

public static class BattleScreens
{
    private static readonly WorldValue<IBattleScreens> instance = new(() => new Silent());

    public static IBattleScreens Instance
    {
        get => instance.Value;
        set => instance.Value = value;
    }

    private sealed class Silent : IBattleScreens;
}

public static class BoardEffects
{
    public static void ShowAbove(EffectObject? effect)
    {
    }
}

public sealed class GridPoolManager
{
    public void Destroy()
    {
    }

    public void SetGridAdvanced(ServerBitArray list, GridType color)
    {
    }

    public void CleanGridAdvanced(GridType color)
    {
    }

    public void SetDragEndGrid(MapVector current)
    {
    }

    public void CleanDragGrid()
    {
    }

    public void HideDragGrid(MapVector pos)
    {
    }

    public void SetPathGrid(IReadOnlyList<MapVector> path)
    {
    }

    public void SetTransModel(MapVector pos, CharObject actor, int index)
    {
    }

    public void ClearTransModel(int index)
    {
    }
}

public partial class ModelObject
{
    public static int GetAnimHash(int type) => type;
}

public partial class CharObject
{
    private void Forget() => (_moveRangeDirty, _attackRangeDirty, _skillFireRangeDirty, _hpUiDirty, _focusThis, _hpBar, _uiAnchor, _intoFx) =
        (!_moveRangeDirty, !_attackRangeDirty, !_skillFireRangeDirty, !_hpUiDirty, !_focusThis, null, null, null);

    public enum CharSoundType
    {
        walkSound = 0,
        hurtSound = 1,
        dieSound = 2,
        charSound1 = 3,
        charSound2 = 4,
        charSound3 = 5,
        charSound4 = 6,
    }

    public SkillSlot? GetAttackSkill() => _skillSlot[0];

    public SkillSlot? GetOwnSkillState(int skillID) => null;

    public virtual void V_ReloadSkill()
    {
    }

    public void EnablePassiveSkill()
    {
    }

    public void DisablePassiveSkill()
    {
    }

    public void CacuAttackTable()
    {
    }

    public void GetBounced(MapVector dir)
    {
    }

    public void CheckSight(CharObject target)
    {
    }

    public void CheckInvisibleHide()
    {
    }

    public void SetAllModel()
    {
    }

    public void UpdateHpBar()
    {
    }

    public void PlaySound(CharSoundType type)
    {
    }

    public static void PlaySound(int audioID)
    {
    }

    public virtual void EndFocusThis(bool resetSkill)
    {
    }

    public virtual MoveActionBase ResiveMoveInstruction(MapVector[] path) => new();

    public virtual SkillAction? Attack(MapVector pos) => null;

    public int BuyWeapon(int weaponID, int buyIndex, int equipIndex) => -1;

    public bool RemoveEquipWeapon(int pos) => false;

    private List<MapNode> GetCellsByDistance(CharObject target) => [];
}
