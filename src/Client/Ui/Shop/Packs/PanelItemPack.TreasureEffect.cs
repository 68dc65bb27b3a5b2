/*
 * Holds the timing, pictures and effects for a weapon box and a rune box side by side, and its
 * methods pick the side by box type. SetupAttach hangs the effects of one side on that box's
 * attach points, and Detach brings the effects of both back to defaultRoot.
 */
using Runemarch.Engine;
using static Runemarch.Client.Ui.Shop.ItemPackBoxHandler;

namespace Runemarch.Client.Ui.Shop;

public sealed partial class PanelItemPack
{
    /// <summary>What an <see cref="ItemPackBoxHandler"/> holds, as a plain record of both kinds of box.</summary>
    [SavedRecord]
    public sealed class TreasureEffect
    {
        public float duration;
        public float boxHideAt;
        public AttachedBox aniBoxWeapon = new();
        public AttachedBox aniBoxRune = new();
        public SceneObject defaultRoot = null!;
        public Effect[] effects = [];

        [SavedRecord]
        public sealed class AttachedBox
        {
            public Widget[] renderers = [];
            public AttachPoint[] attachPoints = [];
        }

        [SavedRecord]
        public sealed class Effect
        {
            public SceneObject? objWeapon;
            public SceneObject? objRune;
            public string attachTo = "";
            public float delay;

            /// <summary>
            /// Null where the effect has no object for this kind of box.
            /// </summary>
            public SceneObject? GetObject(AttachBoxType type) => type == AttachBoxType.Weapon ? objWeapon : objRune;
        }

        public void EnabledRenderer(AttachBoxType type, bool val)
        {
            foreach (var picture in BoxOf(type).renderers)
                picture.Enabled = val;
        }

        public void SetupAttach(AttachBoxType type)
        {
            foreach (var effect in effects)
                Hang(effect.GetObject(type), effect.attachTo, BoxOf(type).attachPoints);
        }

        /// <summary>
        /// Takes both sides, so the caller needn't say which box was used.
        /// </summary>
        public void Detach()
        {
            foreach (var effect in effects)
            {
                effect.objWeapon?.SetParent(defaultRoot);
                effect.objRune?.SetParent(defaultRoot);
            }
        }

        /// <summary>
        /// A type other than Weapon counts as rune here, as it does in GetObject; the two must
        /// agree.
        /// </summary>
        private AttachedBox BoxOf(AttachBoxType type) => type == AttachBoxType.Weapon ? aniBoxWeapon : aniBoxRune;
    }
}
