using System.Numerics;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Engine;
using Runemarch.Engine.Drawing;

namespace Runemarch.Client.Battle.Board;

public partial class ModelObject
{
    // Flat figures lean back a little.
    private static readonly Vector3 lean = new(10, 0, 0);

    private readonly List<SceneObject> _effects = [];
    private readonly Figure flat = new("警告!!警告!!沒有2D貼圖!!");
    private readonly Figure solid = new("警告!!警告!!沒有3D貼圖!!");
    private readonly Figure border = new(null);
    private Material? _3DMat_Mask;
    private SceneObject? _switchF;
    private SceneObject? _turnF;
    private SceneObject? _borderBip;
    private bool _showBoard = true;

    public SceneObject? _3DModel => solid.Model;

    public SceneObject? _2DModel => flat.Model;

    public SceneObject? _border => border.Model;

    /// <summary>Loads both figures of a monster row, in the colours of its side.</summary>
    public bool SetMonModel(int id, bool isEnemy)
    {
        if (root is null)
            return false;
        if (GameData.Instance.GetMonsterData(id) is not { } row)
        {
            Log.Error("No Monster Data for {0}", id);
            return false;
        }
        // The enemy's colours are the next model row.
        var side = isEnemy && (row.flag & MonsterGameData.FLAG_TEAM_COLOR) != 0 ? 1 : 0;
        var has2D = SetOrClear(row.modelid2d, side, Set2DModel, Clear2DModel);
        var has3D = SetOrClear(row.modelid3d, side, Set3DModel, Clear3DModel);
        return has2D || has3D;
    }

    public bool Set2DModel(int id)
    {
        if (!Load(flat, id, Clear2DModel, out var row))
            return false;
        flat.Model!.LocalEuler = lean;
        flat.Dress(row);
        flat.FindPoints();
        AttachEffects(row, EffectPositionType.Default_2D);
        return true;
    }

    public bool Set3DModel(int id)
    {
        if (!Load(solid, id, Clear3DModel, out var row))
            return false;
        solid.Dress(row);
        _3DMat_Mask = Figure.LoadMaterial(row.MaterialName, PyxAssetManager.GetAssetName(row.MaterialName) + "_mask");
        _switchF = solid.Model!.Find("switch", false);
        _turnF = solid.Model.Find("turn", false);
        solid.FindPoints();
        AttachEffects(row, EffectPositionType.Default_3D);
        return true;
    }

    public bool SetBorderModel(int id)
    {
        if (!Load(border, id, ClearBorderModel, out var row))
            return false;
        border.Model!.LocalEuler = lean;
        border.Dress(row);
        return true;
    }

    public void Clear2DModel()
    {
        flat.Clear();
        ClearAnimation();
    }

    public void Clear3DModel()
    {
        solid.Clear();
        (_3DMat_Mask, _switchF, _turnF) = (null, null, null);
        ClearAnimation();
    }

    public void ClearBorderModel()
    {
        border.Clear();
        _borderBip = null;
        ClearAnimation();
    }

    /// <summary>Deletes the root with all that hangs on it.</summary>
    public void RemoveAllModel()
    {
        isDestroyed = true;
        if (root is null)
            return;
        ClientPrefs.onPerformanceChange -= OnPerformanceChange;
        flat.Clear();
        solid.Clear();
        border.Clear();
        root.Destroy();
        root = null;
        _currentAnimator = null;
        _animPlaying = default;
    }

    public bool IsModelActive() => _3DModel is { Active: true } || _2DModel is { Active: true } || _border is { Active: true };

    /// <summary>Only one of the two figures is seen at a time.</summary>
    public void UpdateModelShow()
    {
        border.Show(_showBoard && !isInvisible);
        solid.Show(!_show2D && !isInvisible);
        flat.Show(_show2D && !isInvisible);
    }

    public void BorderActive(bool active)
    {
        if (_border is null)
            return;
        _showBoard = active;
        UpdateModelShow();
    }

    /// <summary>The place where an effect hangs; none when the figure lacks it.</summary>
    public SceneObject? GetEffectHP(EffectPositionType pos) => pos switch
    {
        EffectPositionType.Default_2D => flat.Model,
        EffectPositionType.Default_3D => solid.Model,
        EffectPositionType.Head_2D => flat.Head,
        EffectPositionType.Head_3D => solid.Head,
        EffectPositionType.LeftHand_2D => flat.LeftHand,
        EffectPositionType.LeftHand_3D => solid.LeftHand,
        EffectPositionType.RightHand_2D => flat.RightHand,
        EffectPositionType.RightHand_3D => solid.RightHand,
        _ => root,
    };

    /// <summary>Hangs an effect on the figure for as long as it exists.</summary>
    public SceneObject? SetModelEffect(int effectID, EffectPositionType pos)
    {
        if (EffectObject.CreateEffect(effectID, GetEffectHP(pos)) is not { } effect)
            return null;
        effect.Active = !ClientPrefs.HighPerformanceMode;
        _effects.Add(effect);
        return effect;
    }

    /// <summary>The point of the border that marks hang on, or the root.</summary>
    public bool GetBorderBip(out SceneObject? bip)
    {
        _borderBip ??= border.Model?.Find("bip01");
        bip = _borderBip ?? root;
        return _borderBip is not null;
    }

    private static bool SetOrClear(int id, int side, Func<int, bool> set, Action clear)
    {
        if (id >= 1)
            return set(id + side);
        clear();
        return false;
    }

    private void OnPerformanceChange(bool highPerformanceModeOn)
    {
        foreach (var effect in _effects)
        {
            if (!effect.IsDestroyed)
                effect.Active = !highPerformanceModeOn;
        }
    }

    private bool Load(Figure figure, int id, Action clear, out ModelGameData row)
    {
        row = null!;
        if (root is null || id == figure.DataID)
            return false;
        clear();
        if (GameData.Instance.GetModelData(id) is not { } found)
            return false;
        row = found;
        return figure.Load(row, root);
    }

    private void AttachEffects(ModelGameData row, EffectPositionType body)
    {
        // The places on the flat and the solid figure alternate.
        Attach(row.ffBody, body);
        Attach(row.ffHead, body + 2);
        Attach(row.ffLHand, body + 4);
        Attach(row.ffRHand, body + 6);
    }

    private void Attach(int effectID, EffectPositionType pos)
    {
        if (effectID > 0)
            SetModelEffect(effectID, pos);
    }
}
