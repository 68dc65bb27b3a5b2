using Runemarch.Engine;

namespace Runemarch.Client.Battle.Board;

public partial class ModelObject
{
    public SceneObject? _3DModel { get; private set; }

    public SceneObject? _2DModel { get; private set; }

    public SceneObject? _border { get; private set; }

    /// <summary>Loads both figures of a monster row, in the colours of its side.</summary>
    public bool SetMonModel(int id, bool isEnemy) => false;

    public bool Set2DModel(int id) => false;

    public bool Set3DModel(int id) => false;

    public bool SetBorderModel(int id) => false;

    public void Clear2DModel()
    {
    }

    public void Clear3DModel()
    {
    }

    public void ClearBorderModel()
    {
    }

    /// <summary>Deletes the root with all that hangs on it.</summary>
    public void RemoveAllModel()
    {
        isDestroyed = true;
        root?.Destroy();
        root = null;
    }

    public bool IsModelActive() => _3DModel is { Active: true } || _2DModel is { Active: true } || _border is { Active: true };

    public void UpdateModelShow()
    {
    }

    public void BorderActive(bool active)
    {
    }

    /// <summary>The place where an effect hangs; the root when the figure names none.</summary>
    public SceneObject? GetEffectHP(EffectPositionType pos) => root;

    public SceneObject? SetModelEffect(int effectID, EffectPositionType pos) => null;

    /// <summary>The point of the border that marks hang on, or the root.</summary>
    public bool GetBorderBip(out SceneObject? bip)
    {
        bip = root;
        return false;
    }
}
