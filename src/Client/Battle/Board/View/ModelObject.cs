using System.Numerics;
using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.Battle.Board;

/// <summary>
/// What is seen of a board object: one root in the scene with a flat figure, a solid one and a base border below it.
/// Rules call it and never read an answer. Without a scene there is no root, and every call ends at once.
/// </summary>
public partial class ModelObject
{
    public const int TYPE_3D = 1;
    public const int TYPE_2D = 2;
    public const int TYPE_BORDER = 4;

    private bool isDestroyed;

    public ModelObject()
    {
        if (!BoardScene.IsShown)
            return;
        root = new SceneObject("Chess");
        ClientPrefs.onPerformanceChange += OnPerformanceChange;
    }

    public SceneObject? root { get; private set; }

    /// <summary>The timed actions of an object whose models are gone are left out.</summary>
    public bool IsDestroyed() => isDestroyed;

    public void SetParent(SceneObject? parent)
    {
        if (root is null)
            return;
        root.SetParent(parent, false);
        root.LocalPosition = Vector3.Zero;
        root.LocalRotation = Quaternion.Identity;
        root.LocalScale = Vector3.One;
    }

    public void SetActive(bool active)
    {
        if (root is not null)
            root.Active = active;
    }

    public void SetScale(Vector3 scale)
    {
        if (root is not null)
            root.LocalScale = scale;
    }

    /// <summary>Moves the figure, over some seconds or at once. What moved it before is brought to its end first.</summary>
    public void SetModelPos(Vector3 pos, float moveTime)
    {
        if (root is null)
            return;
        KillTween();
        if (moveTime == 0)
            root.LocalPosition = pos;
        else
            root.MoveLocalTo(pos, moveTime).SetEase(Ease.OutQuart);
    }

    /// <summary>Brings the running movements of the root to their end.</summary>
    public void KillTween()
    {
        if (root.IsAlive())
            Host.Current.Tweens.Complete(root);
    }

    public void DestroyAll()
    {
        KillTween();
        RemoveAllModel();
    }
}
