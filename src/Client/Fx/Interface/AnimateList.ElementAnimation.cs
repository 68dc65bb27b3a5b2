/*
 * Describes one fade, move, turn, scaling or resizing and carries it out in either direction. Init
 * prepares the objects and start value it works from; then the element either calls JumpToEnd for
 * the final value at once, or Begin for a tween that it puts into its sequence. Goal picks the
 * target for the direction, and Read and Write reach the property that the type names. A fade
 * bypasses those three and sets alpha instead.
 */
using System.Numerics;
using Runemarch.Engine;

namespace Runemarch.Client.Fx;

public sealed partial class AnimateList
{
    /// <summary>One change of an element: forward it shows or expands, backward it hides or folds.</summary>
    [SavedRecord]
    public sealed class ElementAnimation
    {
        /// <summary>
        /// Init tests for types above Fade, so the number of a new type decides whether its start
        /// is read from the transform.
        /// </summary>
        public enum AnimationType
        {
            None = 0,
            Fade = 1,
            Translate = 2,
            TranslateOffset = 3,
            Rotation = 4,
            Scale = 5,
            UIWidgetSize = 6,
        }

        public AnimationType type;
        public float time = 1;
        public float delay;

        /// <summary>Where it goes from where it stands; for an offset, how far.</summary>
        public Vector3 value;

        /// <summary>Goes between the next two instead.</summary>
        public bool useBeginToEndValue;

        public Vector3 beginValue;
        public Vector3 endValue;
        public Curve curve = Curve.Flat((0, 0), (1, 1));

        /// <summary>The element's own object unless set.</summary>
        public SceneObject? transform;

        /// <summary>What changes its size, or fades instead of the whole element.</summary>
        public Widget? widget;

        public Collider? collider;
        public Vector3 initialValue;

        public ElementAnimation()
        {
        }

        public ElementAnimation(ElementAnimation source)
        {
            (type, time, delay, value) = (source.type, source.time, source.delay, source.value);
            (useBeginToEndValue, beginValue, endValue) = (source.useBeginToEndValue, source.beginValue, source.endValue);
            // A new curve with its own list of keys, so that adding a key to the copy leaves the
            // source alone. transform and widget, in contrast, stay shared, and the start value is
            // left for Init.
            curve = new Curve([.. source.curve.Keys]) { Loops = source.curve.Loops };
            (transform, widget) = (source.transform, source.widget);
        }

        public Vector3 InitialValue => initialValue;

        public Vector3 BeginValue => useBeginToEndValue ? beginValue : initialValue;

        public Vector3 EndValue => useBeginToEndValue ? endValue : value;

        public Vector2 Vector2BeginValue => BeginValue.AsVector2();

        public Vector2 Vector2EndValue => EndValue.AsVector2();

        public ElementAnimation GetClone() => new(this);

        /// <summary>Notes where it starts from.</summary>
        public void Init(Element initElement)
        {
            // Filled only while empty, so when Show or Expand runs Init again, only the start
            // value can change.
            transform ??= initElement.trans;
            collider ??= transform?.Get<Collider>();
            var canRead = type == AnimationType.UIWidgetSize ? transform is null && widget is not null : transform is not null && type > AnimationType.Fade;
            if (canRead)
                initialValue = Read();
        }

        public void WidgetAlpha(float a)
        {
            widget?.Alpha = a;
            collider?.Enabled = a > Solid;
        }

        public Vector2 GetWidgetSize() => new(widget!.Width, widget.Height);

        /// <summary>
        /// Fractions are cut off, so 99.9 becomes 99 on the way to 100.
        /// </summary>
        public void SetWidgetSize(Vector2 vector2) => widget!.SetSize((int)vector2.X, (int)vector2.Y);

        internal void JumpToEnd(Element element, bool backward)
        {
            if (type == AnimationType.Fade)
                Fade(element, backward ? 0 : 1);
            else
                Write(Goal(backward));
        }

        /// <summary>Takes its first value now, whatever its delay, and gives the way from there.</summary>
        internal Tween Begin(Element element, bool backward)
        {
            // A fade with a delay of 0.5 would otherwise keep its old alpha for that half second
            // and then jump. Moves without fixed ends skip this and set out from where they stand,
            // also when caught half way.
            if (type == AnimationType.Fade || useBeginToEndValue)
                JumpToEnd(element, !backward);
            var tweens = Host.Current.Tweens;
            var way = type switch
            {
                AnimationType.Fade => tweens.Value(transform, () => backward ? 1f : 0f, a => Fade(element, a), backward ? 0f : 1f, time),
                AnimationType.Rotation => transform!.TurnLocalTo(Goal(backward), time),
                _ => tweens.Value(transform, Read, Write, Goal(backward), time),
            };
            return way.SetEase(curve);
        }

        /// <summary>
        /// An offset adds: from x 10 with value 5 it goes to 15, and backward to 10. Translate with
        /// the same numbers goes to 5.
        /// </summary>
        private Vector3 Goal(bool backward) => backward ? BeginValue : type == AnimationType.TranslateOffset ? BeginValue + EndValue : EndValue;

        private void Fade(Element element, float a)
        {
            // With a widget of its own it fades that one, and just its own collider follows;
            // without one the whole element fades.
            if (widget is null)
                element.WidgetsAlpha(a);
            else
                WidgetAlpha(a);
        }

        private Vector3 Read() => type switch
        {
            AnimationType.Rotation => transform!.LocalEuler,
            AnimationType.Scale => transform!.LocalScale,
            AnimationType.UIWidgetSize => new Vector3(GetWidgetSize(), 0),
            _ => transform!.LocalPosition,
        };

        private void Write(Vector3 to)
        {
            switch (type)
            {
                case AnimationType.Rotation:
                    transform!.LocalEuler = to;
                    break;
                case AnimationType.Scale:
                    transform!.LocalScale = to;
                    break;
                case AnimationType.UIWidgetSize:
                    SetWidgetSize(to.AsVector2());
                    break;
                // Both translations end up here; fades don't reach Write, and the element's Moving
                // filters out None.
                default:
                    transform!.LocalPosition = to;
                    break;
            }
        }
    }
}
