/*
 * Shows one unit as an animated figure under rootObj, inside a frame with labels for the player
 * and the hero. SetHero turns a unit id into a model id, and LoadModel rebuilds the figure and its
 * effects when that model differs from the last one. Alive state, opacity and draw order are kept
 * in fields: a new figure starts alive but takes over the opacity and the order. The order comes
 * from the sprites beneath the figure, which report their material's queue through their Drawn
 * event.
 */
using System.Numerics;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Platform;
using Runemarch.Engine;
using Runemarch.Engine.Drawing;

namespace Runemarch.Client.Ui.Kit;

/// <summary>A unit as a living figure in a screen, with its player's name.</summary>
public sealed class Hero2DHandler : Component
{
    private const int HighestRank = 5;
    private const float UnitsPerCell = 300;

    public Sprite frame = null!;
    public new Label Name = null!;
    public QQVip? gpQQVip;
    public Label? heroName;

    /// <summary>Stands in for a hero that isn't chosen.</summary>
    public SceneObject? unknowMark;

    /// <summary>The figure hangs here.</summary>
    public SceneObject rootObj = null!;

    private readonly Figure figure = new(null);
    private readonly List<SceneObject> _effects = [];
    /// <summary>
    /// The model id last asked for, not the unit's id; -1 matches no model, so the first SetHero
    /// loads even model 0.
    /// </summary>
    private int _monID = -1;
    private float _alpha = 1;
    private bool _alive = true;
    /// <summary>
    /// Serves until a sprite beneath the figure reports another queue to StandOn.
    /// </summary>
    private int drawnAt = 3100;

    /// <summary>Everything below it is drawn at this place in the order.</summary>
    public static void SetObjectRenderQueue(SceneObject go, int queue)
    {
        foreach (var renderer in go.GetAllBelow<MaterialRenderer>(true))
            renderer.Queue = queue;
    }

    public void SetLayer(SceneObject go, int layer) => go.SetLayerBelow(layer);

    /// <summary>The scale of a figure that lies flat, for the interface's units.</summary>
    public Vector3 Model2DScale(float scaleFactor) => new(UnitsPerCell * scaleFactor, 1, UnitsPerCell * scaleFactor);

    /// <summary>Figures make no entrance: they just stand there.</summary>
    public void PlayShowAni()
    {
    }

    /// <param name="heroID">A unit; 0 for an empty place.</param>
    public void SetHero(int heroID, bool isEnemy, string playerName)
    {
        // An empty place and an unknown unit both end here, but only the empty place clears the
        // texts and shows the mark.
        if (heroID == 0)
        {
            ShowEmpty();
            return;
        }
        if (GameData.Instance.GetMonsterData(heroID) is not { } row)
        {
            Log.Warn("No Monster Data for {0}", heroID);
            return;
        }
        SetName(playerName);
        SetHeroName(row.name);
        var model = row.modelid2d;
        // The enemy's colours are the next model row.
        if (model > 0 && isEnemy && (row.flag & MonsterGameData.FLAG_TEAM_COLOR) != 0)
            model++;
        // Two units with the same model share the loaded figure, which then also keeps its alive
        // state. An enemy whose row has model 12 and the team colour flag compares as 13.
        if (model != _monID)
            LoadModel(model);
        // Loading can fail, so the mark goes only once there is a figure to take its place.
        if (unknowMark is not null && figure.Model is not null)
            unknowMark.Active = false;
    }

    public void SetQQVip(bool isYear, bool isSuper, int vip) => gpQQVip?.SetInfo(isYear, isSuper, vip);

    public void SetName(string name) => Name.Text = name;

    public void SetHeroName(string name)
    {
        if (heroName is not null)
            heroName.Text = name;
    }

    public void SetRank(int rank)
    {
        // Ranks 0 to 5 pick frame icons 1 to 6; a rank outside that range leaves the frame as it
        // is.
        if (rank is >= 0 and <= HighestRank)
            PanelBase.SetUIIcon(frame, IconDefineGameData.ICON_DEF_BIG_HERO_FRAME, rank + 1);
    }

    public void SetMinionBorder(int type)
    {
        // The type is the icon number itself, without the step of one that SetRank adds: type 1 is
        // the frame of rank 0. Below 1 there is no frame picture.
        if (type < 1)
            frame.SpriteName = "";
        else
            PanelBase.SetUIIcon(frame, IconDefineGameData.ICON_DEF_BIG_HERO_FRAME, type);
    }

    /// <summary>The dead stand still and grey.</summary>
    public void SetAliveState(bool alive)
    {
        if (_alive == alive)
            return;
        _alive = alive;
        // Saturation 0 takes the colour out and speed 0 freezes the pose; the effects are hidden
        // along with them.
        SetMaterial("_Saturation", alive ? 1 : 0);
        if (figure.Animator is not null)
            figure.Animator.Speed = alive ? 1 : 0;
        ShowEffects();
    }

    public void SetAlpha(float percent)
    {
        if (_alpha == percent)
            return;
        // Kept even when no figure is loaded yet, because LoadModel applies it later.
        _alpha = percent;
        SetMaterial("_Opacity", percent);
        // At exactly 0 the mesh is switched off altogether; any other value switches it on again.
        if (figure.Mesh is not null)
            figure.Mesh.Object.Active = percent != 0;
    }

    public float GetAlpha() => _alpha;

    protected override void OnCreated()
    {
        // The event outlives this component, so OnDestroyed has to take the handler off again, or
        // it would still be called for a destroyed cell.
        ClientPrefs.onPerformanceChange += OnPerformanceChange;
        // The figure stands on its frame and all that lies below it, and under the texts.
        foreach (var sprite in Object.GetAllBelow<Sprite>(true))
        {
            // The depths are compared once, at creation; the frame itself counts as beneath the
            // figure.
            if (sprite.Depth <= frame.Depth)
                sprite.Drawn += material => StandOn(material.Queue);
        }
    }

    protected override void OnDestroyed()
    {
        ClientPrefs.onPerformanceChange -= OnPerformanceChange;
        figure.Clear();
    }

    private void StandOn(int queue)
    {
        // Several sprites report here, again and again, so the walk over the renderers is made
        // only when the queue changes.
        if (drawnAt == queue)
            return;
        drawnAt = queue;
        if (figure.Model is not null)
            SetObjectRenderQueue(figure.Model, queue);
    }

    private void OnPerformanceChange(bool isOn) => ShowEffects();

    private void ShowEmpty()
    {
        SetName("");
        SetHeroName("");
        gpQQVip?.SetInfo(false, false, 0);
        if (unknowMark is not null)
            unknowMark.Active = true;
    }

    private void LoadModel(int id)
    {
        (_monID, _alive) = (id, true);
        // The id is already stored at this point, so a model without a row is not looked up again
        // while the same id is asked for.
        if (GameData.Instance.GetModelData(id) is not { } row)
            return;
        figure.Clear();
        _effects.Clear();
        if (!figure.Load(row, rootObj, row.UIPos, row.UIScale))
            return;
        figure.Dress(row);
        // The hands and the head must be found before the effects below can be attached to them.
        figure.FindPoints();
        SetObjectRenderQueue(figure.Model!, drawnAt);
        // A new figure is as faint as the old one was.
        if (_alpha != 1)
            SetMaterial("_Opacity", _alpha);
        Attach(row.ffRHand, figure.RightHand);
        Attach(row.ffLHand, figure.LeftHand);
        Attach(row.ffHead, figure.Head);
        Attach(row.ffBody, figure.Model);
    }

    private void Attach(int effectID, SceneObject? point)
    {
        // An id of 0 or less means no effect; a missing point or an effect that can't be created
        // is passed over as well.
        if (effectID <= 0 || point is null || EffectObject.CreateEffect(effectID, point) is not { } effect)
            return;
        SetObjectRenderQueue(effect, drawnAt);
        _effects.Add(effect);
        ShowEffects();
    }

    private void ShowEffects()
    {
        foreach (var effect in _effects)
        {
            // The list is emptied only when a model loads, so it may still hold effects that are
            // gone.
            if (effect.IsAlive())
                effect.Active = _alive && !ClientPrefs.HighPerformanceMode;
        }
    }

    private void SetMaterial(string property, float value)
    {
        // Without a model there is nothing to set, which is normal and stays silent; the warning
        // is for a model whose material is missing or lacks the property.
        if (figure.Material is { } material && material.Has(property))
            material.SetFloat(property, value);
        else if (figure.Model is not null)
            Log.Warn("Material Wrong");
    }
}
