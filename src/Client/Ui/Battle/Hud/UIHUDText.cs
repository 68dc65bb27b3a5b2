using System.Numerics;
using Runemarch.Client.Battle.Board;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Battle;

/// <summary>A number or a word: it jumps up, settles and fades.</summary>
public sealed class UIHUDText : UIHUDBase
{
    private const float Seconds = 1;
    private const float Stagger = 0.4f;
    private const float SkillHeight = 40;

    public Label textNormal = null!;
    public Label textSkill = null!;
    public Sprite textBackGround = null!;

    private UITextType _textType;

    public override void SetInfo(UIHUDParam param)
    {
        base.SetInfo(param);
        var text = (UIHUDTextParam)param;
        (delayTime, animTime, _textType) = (Stagger, Seconds, text.textType);
        var isSkill = _textType == UITextType.Skill;
        if (isSkill)
            Object.LocalPosition += new Vector3(0, SkillHeight, 0);
        textBackGround.Object.Active = _textType == UITextType.Damage;
        textNormal.Object.Active = !isSkill;
        textSkill.Object.Active = isSkill;
        var label = isSkill ? textSkill : textNormal;
        label.Color = text.textColor;
        label.Text = text.content;
    }

    protected override void V_SetAlpha() => textNormal.Alpha = textSkill.Alpha = alpha;

    protected override void V_Anim()
    {
        var (pop, settle, fade) = (0.1f * animTime, 0.25f * animTime, 0.5f * animTime);
        alpha = 1;
        // The name of a skill stays up for a while, a number falls at once.
        var (way, size, rest) = _textType == UITextType.Skill ? (30f, 1.5f, settle) : (20f, 2f, 0f);
        Rise(way, pop).OnComplete(() => Fall(way, settle, rest));
        Grow(size, pop).OnComplete(() =>
        {
            Grow(1, settle, rest);
            Fade(fade, rest);
        });
    }
}
