using System.Globalization;
using System.Numerics;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Battle;

public sealed partial class PanelBattle
{
    /// <summary>The card of one unit. What a card lacks it doesn't show.</summary>
    [SavedRecord]
    public sealed class aGroupHero
    {
        public Hero2DHandler hero2DHandler = null!;
        public Label? lbHp;
        public Label? lbPhyAtk;
        public Label? lbMagAtk;
        public Sprite? txBloodBar;
        public Label? lbKillCount;
        public Label? lbMana;
        public Label? lbShield;
        public Label? lbSpeed;

        // One of each for every place of a buff.
        public Sprite[] spBuff = [];
        public SceneObject[] fxBuff = [];
        public Label[] lbBuffCount = [];

        /// <summary>The buff in each place, as last drawn.</summary>
        [NotSaved] public List<int> showBuffID = [];

        public SceneObject? deadFx;
        public SceneObject? deadScar;

        public void Clear()
        {
            hero2DHandler.SetHero(0, false, "");
            hero2DHandler.SetRank(0);
            foreach (var label in (ReadOnlySpan<Label?>)[lbHp, lbPhyAtk, lbMagAtk, lbKillCount, lbMana, lbSpeed])
            {
                if (label is not null)
                    label.Text = "0";
            }
            if (txBloodBar is not null)
                txBloodBar.fillAmount = 0;
            foreach (var icon in spBuff)
                icon.Object.Active = false;
        }

        public void PlayDeadEffect()
        {
            // A second one would take the shaken place for its own.
            hero2DHandler.Object.Host!.Tweens.Complete(hero2DHandler.Object);
            hero2DHandler.Object.ShakePosition(0.5f, new Vector3(30, 30, 0), snapping: true);
            if (deadFx is not null)
                Restart(deadFx);
        }

        public void SetHP(int cur, int max)
        {
            if (lbHp is not null)
                lbHp.Text = string.Create(CultureInfo.InvariantCulture, $"{cur}/{max}");
            if (txBloodBar is not null)
                txBloodBar.fillAmount = max < 1 ? 0 : (float)cur / max;
        }

        public void SetAliveState(bool alive)
        {
            hero2DHandler.SetAliveState(alive);
            if (deadScar is not null)
                deadScar.Active = !alive;
        }

        public void SetShield(int val)
        {
            if (lbShield is not null)
                lbShield.Text = val.ToString(CultureInfo.InvariantCulture);
        }

        /// <summary>A buff that has just come jumps out.</summary>
        public void PlayBuffEffect(int index)
        {
            var (icon, effect) = (spBuff[index].Object, fxBuff[index]);
            icon.Host!.Tweens.Complete(icon);
            icon.Host.Tweens.Complete(effect);
            effect.Active = false;
            effect.LocalPosition = icon.LocalPosition;
            effect.Active = true;
            effect.PunchScale(new Vector3(3), 0.5f, vibrato: 0);
            icon.PunchScale(new Vector3(3), 0.5f, vibrato: 0).OnComplete(() => effect.Active = false);
        }

        public void SetBuff(int index, int buffID)
        {
            while (showBuffID.Count <= index)
                showBuffID.Add(0);
            showBuffID[index] = buffID;
        }

        public void HideBuff(bool[] showList)
        {
            for (var i = 0; i < showList.Length; i++)
            {
                if (!showList[i])
                    spBuff[i].Object.Active = false;
            }
        }
    }
}
