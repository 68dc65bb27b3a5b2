/*
 * Shows, hides, expands and folds one object of a list by playing its animations or jumping to
 * their ends. Init must come first: it collects the widgets, particle systems and colliders, notes
 * the start values and leaves the object switched off. Show and Hide share one tween, Expand and
 * Fold another, and a change of state stops the old tween of its pair first. Fades of the whole
 * element come back through WidgetsAlpha, which also switches the colliders.
 */
using Runemarch.Engine;
using Runemarch.Engine.Drawing;

namespace Runemarch.Client.Fx;

public sealed partial class AnimateList
{
    /// <summary>What is fainter takes no touch.</summary>
    private const float Solid = 0.99f;

    /// <summary>One object of the list. It counts as shown or expanded from the call on, while it is still on its way.</summary>
    [SavedRecord]
    public sealed class Element
    {
        public int group;

        /// <summary>The group that shows when this element expands.</summary>
        public int subGroup = -1;

        public SceneObject trans = null!;
        public ElementAnimation[] showHideAnim = [];
        public ElementAnimation[] expandFoldAnim = [];
        public bool showOnStart;

        /// <summary>Bits of names, with commas between: what has one in its name doesn't fade with the element.</summary>
        public string excludedName = "";

        public Action? showAction;
        public Action? hideAction;
        public Action? expandAction;
        public Action? foldAction;

        private string[]? excludedNameSplit;
        private List<Widget> widgets = [];
        private List<ParticleSystem> particles = [];
        private List<Collider> colliders = [];
        private Tween? showing;
        private Tween? expanding;

        public Element()
        {
        }

        /// <summary>
        /// The copy has its own animations, but no trans, callbacks or collected lists: trans must
        /// be set and Init called before it is shown.
        /// </summary>
        public Element(Element source)
        {
            (group, subGroup, showOnStart, excludedName) = (source.group, source.subGroup, source.showOnStart, source.excludedName);
            showHideAnim = Array.ConvertAll(source.showHideAnim, static anim => anim.GetClone());
            expandFoldAnim = Array.ConvertAll(source.expandFoldAnim, static anim => anim.GetClone());
        }

        public bool Shown { get; private set; }

        public bool Expanded { get; private set; }

        public bool IsPlaying => showing is { IsRunning: true } || expanding is { IsRunning: true };

        /// <summary>
        /// The longest delay, from which Hide counts backward. A value below some animation's delay
        /// would give that one a negative place in the sequence.
        /// </summary>
        public float ShowDelayDuration { get; set; }

        public float ExpandDelayDuration { get; set; }

        /// <summary>
        /// The longest delay plus time, for the way forward. Delays 0 and 0.3 with times 1 and 0.5
        /// give 1, while hiding them lasts 0.3 + 1 = 1.3.
        /// </summary>
        public float ShowDuration { get; set; }

        public float ExpandDuration { get; set; }

        public void Init()
        {
            trans.Active = true;
            particles = trans.GetAllBelow<ParticleSystem>().FindAll(system => !IsExclude(system.Name));
            widgets = trans.GetAllBelow<Widget>().FindAll(widget => !IsExclude(widget.Name));
            // Not filtered by name: an excluded object keeps its alpha, but its collider is
            // switched with the rest.
            colliders = trans.GetAllBelow<Collider>();
            NoteStarts(showHideAnim);
            NoteStarts(expandFoldAnim);
            (ShowDelayDuration, ShowDuration) = Lengths(showHideAnim);
            (ExpandDelayDuration, ExpandDuration) = Lengths(expandFoldAnim);
            trans.Active = false;
        }

        public void Show(bool immediate)
        {
            if (Shown)
                return;
            trans.Active = true;
            // Called back on its way out, it keeps its old start: half the way is no place to return to.
            if (!Interrupt(showing))
                NoteStarts(showHideAnim);
            if (immediate)
            {
                ReadTargetValues(showHideAnim, false);
                // An earlier Hide has left them off, and without a fade nothing else here would
                // switch them on.
                EnableColliders();
            }
            else
            {
                showing = PrepareSequence(showHideAnim, false, 0).OnStart(DisableColliders).OnComplete(EnableColliders);
            }
            // Runs at the call, not when the animation ends, and before Shown changes: a Hide from
            // inside it returns at once.
            showAction?.Invoke();
            Shown = true;
        }

        public void Hide(bool immediate)
        {
            if (!Shown)
                return;
            // Start values are not noted again: the way back leads to those that Show left in
            // place.
            Interrupt(showing);
            if (immediate)
            {
                ReadTargetValues(showHideAnim, true);
                DisableColliders();
                trans.Active = false;
            }
            else
            {
                showing = PrepareSequence(showHideAnim, true, ShowDelayDuration).OnStart(DisableColliders).OnComplete(() => trans.Active = false);
            }
            hideAction?.Invoke();
            Shown = false;
        }

        public void Expand(bool immediate)
        {
            if (Expanded)
                return;
            if (!Interrupt(expanding))
                NoteStarts(expandFoldAnim);
            if (immediate)
                ReadTargetValues(expandFoldAnim, false);
            else
                expanding = PrepareSequence(expandFoldAnim, false, 0);
            expandAction?.Invoke();
            Expanded = true;
        }

        public void Fold(bool immediate)
        {
            if (!Expanded)
                return;
            Interrupt(expanding);
            if (immediate)
                ReadTargetValues(expandFoldAnim, true);
            else
                expanding = PrepareSequence(expandFoldAnim, true, ExpandDelayDuration);
            foldAction?.Invoke();
            Expanded = false;
        }

        public override string ToString() => $"{trans?.Name ?? "NULL"}, Group={group}"
            + (subGroup >= 0 ? $", SubGroup={subGroup}" : "")
            + (showOnStart ? ", ShowOnStart" : "")
            + (showHideAnim.Length > 0 ? $", showHideAnim={showHideAnim.Length}" : "")
            + (expandFoldAnim.Length > 0 ? $", expandFoldAnim={expandFoldAnim.Length}" : "");

        internal void WidgetsAlpha(float a)
        {
            // At 0.99 or less the colliders are off, so in a fade they come on just before its
            // end.
            SetColliders(a > Solid);
            foreach (var widget in widgets)
                widget.Alpha = a;
            foreach (var system in particles)
                Fade(system.Material, a);
        }

        private static void Fade(Material? material, float a)
        {
            if (material is null)
                return;
            // _TintColor wins if both exist. It is overwritten whole with a / 2 in each channel,
            // so alpha 1 gives 0.5, while _Color keeps its hue and changes only its alpha.
            if (material.Has("_TintColor"))
                material.SetColor("_TintColor", new Color(a / 2, a / 2, a / 2, a / 2));
            else if (material.Has("_Color"))
                material.SetColor("_Color", material.GetColor("_Color").WithAlpha(a));
        }

        /// <summary>Or the end of an old hiding would switch off what is shown again. Tells whether it was still running.</summary>
        private static bool Interrupt(Tween? sequence)
        {
            // Read before the stop, since Show and Expand must know whether the noted start values
            // still hold. A move from 0 to 100 that is caught at 40 on its way back keeps 0 as its
            // start; noting 40 would make the next Hide end there.
            var wasRunning = sequence is { IsRunning: true };
            sequence?.Stop();
            return wasRunning;
        }

        private static IEnumerable<ElementAnimation> Present(ElementAnimation[] anims) => anims.OfType<ElementAnimation>();

        /// <summary>
        /// Entries of type None do not play, but Lengths still counts their delay and time.
        /// </summary>
        private static IEnumerable<ElementAnimation> Moving(ElementAnimation[] anims) =>
            Present(anims).Where(static anim => anim.type != ElementAnimation.AnimationType.None);

        private static (float Delay, float Whole) Lengths(ElementAnimation[] anims) =>
            (Longest(Present(anims), static anim => anim.delay), Longest(Present(anims), static anim => anim.delay + anim.time));

        private void NoteStarts(ElementAnimation[] anims)
        {
            foreach (var anim in Present(anims))
                anim.Init(this);
        }

        private void ReadTargetValues(ElementAnimation[] anims, bool playBackward)
        {
            foreach (var anim in Moving(anims))
                anim.JumpToEnd(this, playBackward);
        }

        /// <summary>Backward, what came last leaves first.</summary>
        private Sequence PrepareSequence(ElementAnimation[] anims, bool playBackward, float delayDuration)
        {
            var sequence = Host.Current.Tweens.Sequence();
            // Forward, each starts at its own delay. Backward, with delays 0 and 0.3, the first
            // starts at 0.3 and the second at 0.
            foreach (var anim in Moving(anims))
                sequence.Insert(playBackward ? delayDuration - anim.delay : anim.delay, anim.Begin(this, playBackward));
            return sequence;
        }

        private void EnableColliders() => SetColliders(true);

        private void DisableColliders() => SetColliders(false);

        private void SetColliders(bool enabled)
        {
            foreach (var collider in colliders)
                collider.Enabled = enabled;
        }

        private bool IsExclude(string objName)
        {
            // Split once and kept, so a later change of excludedName has no effect. Empty bits
            // must go, as every name contains an empty one; spaces beside a comma stay part of the
            // bit.
            excludedNameSplit ??= excludedName.Split(',', StringSplitOptions.RemoveEmptyEntries);
            return Array.Exists(excludedNameSplit, bit => objName.Contains(bit, StringComparison.OrdinalIgnoreCase));
        }
    }
}
