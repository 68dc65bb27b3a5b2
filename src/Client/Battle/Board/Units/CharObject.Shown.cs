using System.Globalization;
using System.Numerics;
using Runemarch.Client.Battle.Flow;
using Runemarch.Engine;

namespace Runemarch.Client.Battle.Board;

// What the player sees and hears of hits, healing and money.
public partial class CharObject
{
    private const int HitEffect = 10;
    private const int HealEffect = 20;
    private const int CounterEffect = 30;
    private const int HealSound = 11012;

    private void ShowText(string text, Color color, UITextType type) =>
        BattleScreens.Instance.AddText(chessPosition, volume, text, color, type);

    private void ShowImmune()
    {
        if (!IsHiddenFromPlayer)
            ShowText("resist", BattleColors.Yellow, UITextType.Skill);
    }

    private void ShowHit(bool isCounterAttack, int val, int left)
    {
        if (!BoardScene.IsShown)
            return;
        if (!IsStatusHideInfo())
        {
            if (val != left)
                ShowText($"-{val - left}", BattleColors.Blue, UITextType.Normal);
            ShowText($"-{left}", BattleColors.Red, UITextType.Damage);
        }
        SetAnim(ANIM_DEF.HIT, false, 1, false);
        PlaySound(CharSoundType.hurtSound);
        PlayEffectInMiddle(HitEffect);
        if (isCounterAttack)
            BoardEffects.ShowAbove(PlayEffectInMiddle(CounterEffect));
    }

    private void ShowHeal(int healPoint)
    {
        if (!BoardScene.IsShown || IsHiddenFromPlayer)
            return;
        PlaySound(HealSound);
        PlayEffectInMiddle(HealEffect);
        if (!IsStatusHideInfo())
            ShowText($"+{healPoint}", BattleColors.Green, UITextType.Normal);
    }

    private void ShowMoney(int money)
    {
        if (!BoardScene.IsShown || IsHiddenFromPlayer || IsStatusHideInfo())
            return;
        ShowText(money.ToString("+0;-0", CultureInfo.InvariantCulture), BattleColors.Yellow, UITextType.Normal);
    }

    private EffectObject? PlayEffectInMiddle(int effect)
    {
        var middle = (volume - 1) * (BattleGlobal.Instance.IsUpsideDown ? -0.5f : 0.5f);
        return EffectObject.PlayEffect(effect, new Vector3(middle, 0, middle), root);
    }
}
