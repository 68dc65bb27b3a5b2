/*
 * Handles the moving parts of the large hero card: a bone group that bends the art, an overlay of
 * widgets above it and an effect around the frame. ShowEffects picks the first two by the look's
 * name and the third by the frame's sprite name, and replaces a part only when its name calls for
 * another one. The other half of the class shows and hides the parts by selection, and passes
 * colour and depth changes on to ColorEffects and StackEffects.
 */
using Runemarch.Client.Data;
using Runemarch.Client.Fx;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Kit;

public sealed partial class HeroBigHandler
{
    private PYXGridFillBones? _boneGroup;
    private Widget? _effect;
    /// <summary>
    /// Sorted by their depth when the overlay is taken, as StackEffects numbers them by their place
    /// in this array.
    /// </summary>
    private Widget[] _effectWidgets = [];
    private SceneObject? _framefxGO;
    private Picture? _fxFrame;

    /// <summary>Of the widgets that follow the card's colour.</summary>
    private readonly List<int> cachedStartsWithHero = [];

    /// <summary>
    /// A card without a selection sprite always shows its effects; otherwise they follow that
    /// sprite.
    /// </summary>
    private bool ShowsEffects => _spSelect is null || _spSelect.IsActiveAndEnabled;

    private void ShowEffects(SingleSkin? skin)
    {
        if (skin is not null)
        {
            // Hero 12 with index 0 gives "0012_01". The bones come before the overlay because
            // TakeOverlay bends the overlay's "bone" sprites with the current group.
            var look = $"{skin.heroID:0000}_{skin.indexInHero + 1:00}";
            ChangeBones("h2dbones_" + look);
            ChangeOverlay("h2dfx_" + look);
        }
        ChangeFrameEffect();
    }

    private void ChangeBones(string name)
    {
        var bones = Decoration.Change(_boneGroup?.Object, name, _spHero2DIcon.Object)?.Get<PYXGridFillBones>();
        if (bones is not null && bones != _boneGroup)
        {
            foreach (var sprite in (ReadOnlySpan<Sprite?>)[_spHero2DIcon, _spSelect])
                Bend(sprite, bones);
        }
        _boneGroup = bones;
        if (bones is not null)
            bones.Object.Active = ShowsEffects;
    }

    private void ChangeOverlay(string name)
    {
        var overlay = Decoration.Change(_effect?.Object, name, Object);
        if (overlay is null)
        {
            (_effect, _effectWidgets) = (null, []);
            cachedStartsWithHero.Clear();
            return;
        }
        if (overlay != _effect?.Object)
            TakeOverlay(overlay);
        overlay.Active = ShowsEffects;
    }

    private void TakeOverlay(SceneObject overlay)
    {
        _effect = overlay.Get<Widget>();
        _effectWidgets = [.. overlay.GetAllBelow<Widget>(true).OrderBy(static widget => widget.Depth)];
        cachedStartsWithHero.Clear();
        foreach (var widget in _effectWidgets)
        {
            if (widget.Name.StartsWith("bone", StringComparison.Ordinal) && _boneGroup is not null)
                Bend(widget as Sprite, _boneGroup);
            if (widget.Name.StartsWith("hero", StringComparison.Ordinal))
                cachedStartsWithHero.Add(widget.InstanceId);
        }
        StackEffects();
    }

    private void ChangeFrameEffect()
    {
        // The effect carries the frame's sprite name as its own, which is how an unchanged frame
        // is recognised here.
        if (_spFrame is not { IsActiveAndEnabled: true, SpriteName: var frame } || _framefxGO.OrNull()?.Name == frame)
            return;
        _framefxGO?.Destroy();
        (_framefxGO, _fxFrame) = (null, null);
        if (Host.Current.Assets.Load<SceneObject>("gui/uifx/uifx_" + frame) is not { } template)
            return;
        _framefxGO = template.Copy(_spFrame.Object);
        _framefxGO.Name = frame;
        _framefxGO.SetLayerBelow(Object.Layer);
        _fxFrame = _framefxGO.GetBelow<Picture>(true);
        if (_fxFrame is not null)
            _fxFrame.Depth = 0;
        // Starts hidden; setting isSelect switches it on.
        _framefxGO.Active = false;
    }

    private void ColorEffects(Color hero)
    {
        if (_effect is { Object.Active: true })
        {
            // The fade goes to the root widget, so the "hero" widgets get the colour without
            // extraOpacity in it.
            _effect.Alpha = extraOpacity;
            foreach (var widget in _effectWidgets)
            {
                if (cachedStartsWithHero.Contains(widget.InstanceId))
                    widget.Color = hero;
            }
        }
        if (_fxFrame is not null)
            _fxFrame.Alpha = extraOpacity;
    }

    private void StackEffects()
    {
        // With the art at depth 10, three widgets get 10, 11 and 12, whatever gaps they had
        // before. The frame's effect goes one above the frame.
        for (var i = 0; i < _effectWidgets.Length; i++)
            _effectWidgets[i].Depth = _spHero2DIcon.Depth + i;
        if (_fxFrame is not null && _spFrame is not null)
            _fxFrame.Depth = _spFrame.Depth + 1;
    }

    private static void Bend(Sprite? sprite, PYXGridFillBones bones)
    {
        // Null when the card has no selection sprite, or when a "bone" widget is not a Sprite.
        if (sprite is null)
            return;
        sprite.boneGroup = bones;
        sprite.type = UIBasicSprite.Type.GridFill;
    }
}
