using System.Numerics;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.Battle.Board;

/// <summary>A played visual effect. It goes by itself when its time is over.</summary>
public sealed class EffectObject : Component
{
    public const float DEFAULT_ALIVE_TIME = 0.5f;

    private static readonly WorldValue<SceneObject?> _effectObjContainer = new();

    private float _aliveTime = DEFAULT_ALIVE_TIME;

    /// <summary>Plays an effect of the effect table under a parent, or at a place of the board. None when it doesn't exist, or nobody watches.</summary>
    public static EffectObject? PlayEffect(int effectID, Vector3 pos, SceneObject? parent)
    {
        if (!BoardScene.IsShown || GameData.Instance.GetEffectData(effectID) is not { } row)
            return null;
        if (CreateEffect(effectID, parent.OrNull() ?? GetEffectContainer()) is not { } shown)
            return null;
        if (!row.SetRot)
        {
            if (parent.IsAlive())
                shown.Rotation = Quaternion.Identity;
            if (shown.GetBelow<ParticleSystem>(true) is { Space: ParticleSpace.Local })
                shown.LocalPosition += pos;
            else
                shown.Position += pos;
        }
        var effect = shown.Add<EffectObject>();
        if (row.LifeTime != 0)
        {
            effect._aliveTime = row.LifeTime;
            effect.Enabled = row.LifeTime > 0;
        }
        shown.Active = true;
        return effect;
    }

    /// <summary>The hidden objects of an effect, ready to be shown.</summary>
    public static SceneObject? CreateEffect(int effectID, SceneObject? parent)
    {
        if (!parent.IsAlive() || GameData.Instance.GetEffectData(effectID) is not { } row || PyxAssetManager.Instance.LoadObject<SceneObject>(row.AssetName) is not { } template)
            return null;
        var effect = template.Copy();
        effect.Active = false;
        effect.SetParent(parent, false);
        effect.LocalPosition = Vector3.Zero;
        effect.LocalRotation = Quaternion.Identity;
        effect.LocalScale = Vector3.One;
        effect.SetLayerBelow(parent.Layer);
        return effect;
    }

    /// <summary>Parent of the effects that belong to nothing else.</summary>
    public static SceneObject GetEffectContainer() =>
        _effectObjContainer.Value.OrNull() ?? (_effectObjContainer.Value = new SceneObject("EffectObjs") { Layer = Layers.Game });

    public new void Destroy()
    {
        _aliveTime = -1;
        Object.Destroy();
    }

    public void SetActive(bool show)
    {
        if (!IsDestroyed)
            Object.Active = show;
    }

    protected override void OnFrame()
    {
        if (_aliveTime < 0)
        {
            Enabled = false;
            return;
        }
        _aliveTime -= (float)Time.Delta;
        if (_aliveTime <= 0)
            Destroy();
    }
}
