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

    // How large they are at their largest
    private const float NormalSize = 2;
    private const float SkillSize = 1.5f;

    private static readonly Color darkEdge = new(0.106f, 0.071f, 0.063f);
    private static readonly Color lightEdge = new(1, 0.965f, 0.863f);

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
        label.EffectColor = IsDark(text.textColor) ? lightEdge : darkEdge;
        label.Text = text.content;
        KeepInside(label.PrintedSize.X / 2 * (isSkill ? SkillSize : NormalSize));
    }

    protected override void V_SetAlpha() => textNormal.Alpha = textSkill.Alpha = alpha;

    protected override void V_Anim()
    {
        var (pop, settle, fade) = (0.1f * animTime, 0.25f * animTime, 0.5f * animTime);
        alpha = 1;
        // The name of a skill stays up for a while, a number falls at once.
        var (way, size, rest) = _textType == UITextType.Skill ? (30f, SkillSize, settle) : (20f, NormalSize, 0f);
        Rise(way, pop).OnComplete(() => Fall(way, settle, rest));
        Grow(size, pop).OnComplete(() =>
        {
            Grow(1, settle, rest);
            Fade(fade, rest);
        });
    }

    private static bool IsDark(Color color) => 0.3f * color.R + 0.59f * color.G + 0.11f * color.B < 0.35f;

    /// <summary>Long names over the outer columns would leave the picture.</summary>
    private void KeepInside(float half)
    {
        const float edge = 352;
        var place = Object.LocalPosition;
        var room = Math.Max(0, edge - half);
        Object.LocalPosition = place with { X = Math.Clamp(place.X, -room, room) };
    }
}
