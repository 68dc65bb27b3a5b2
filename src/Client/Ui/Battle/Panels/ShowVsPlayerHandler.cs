/*
 * Fills and moves the cell of one player. resetInfo empties it, SetInfo writes a player into it,
 * ShowFake swaps the hero for a placeholder, and coPlayAnimation slides the parts in from outside.
 * The first and the last begin with GoHome, which returns the parts to their places through one
 * shared Entrance, so an entrance that was broken off doesn't spoil the next. resetInfo belongs
 * before SetInfo and ShowFake, since it undoes what they set.
 */
using System.Collections;
using System.Globalization;
using System.Numerics;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.Platform;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Battle;

/// <summary>A player of a match, before it begins: who, how good, with which hero. Comes in from a side.</summary>
public sealed class ShowVsPlayerHandler : Component
{
    /// <summary>What the entrance moves.</summary>
    [SavedRecord]
    public sealed class AnimationReference
    {
        public SceneObject pname = null!;
        public SceneObject line0 = null!;
        public SceneObject line1 = null!;
        public SceneObject herob = null!;
        /// <summary>
        /// Not the field of the same name in the component: ShowFake switches that one, the
        /// entrance moves this one.
        /// </summary>
        public SceneObject? heoChageShow;
        public SceneObject? RankGrade;
        public Sprite spritehero = null!;
        public Label lbpname = null!;
        public Label lbGuildName = null!;
    }

    private const float Outside = 2000;
    private const float PlaceholderWay = 1000;
    private const float SlideSeconds = 0.6f;
    private const float Unseen = 0.0001f;

    private static readonly Color overTheTop = new(1, 0, 1);
    private static readonly Color scoreColor = Color.FromBytes(255, 235, 4);

    public Label lbPlayerName = null!;
    public Label lbGuildName = null!;
    public Label Label_1v1Score = null!;
    public HeroBigHandler HeroIcon = null!;

    /// <summary>One mark a grade.</summary>
    public SceneObject[] tf1v1Rank = [];
    public QQVip? gpQQVip;

    /// <summary>Stands there while nobody is known.</summary>
    public SceneObject? heoChageShow;
    public PYXUIPlaysound? seSlideIn;
    public AnimationReference animRef = new();

    private Entrance? entrance;

    public void SetInfo(MatchPlayer player, bool isHide)
    {
        lbPlayerName.Text = player.PlayerName;
        lbGuildName.Text = player.GuildName;
        gpQQVip?.SetInfo(player.isYearVip, player.isSuperVip, player.BlueVip);
        Label_1v1Score.Text = player.Score.ToString(CultureInfo.InvariantCulture);
        Label_1v1Score.Color = player.OverScore != 0 ? overTheTop : scoreColor;
        ShowGrade(PlayerRank.GetGrade(player.Rank));
        HeroIcon.Object.Active = true;
        // Takes the first hero only. Both lists need at least one entry, or the index throws.
        HeroIcon.SetHero(player.HeroID[0], player.SkinIndex[0]);
        animRef.line0.Active = animRef.line1.Active = true;
        if (isHide)
            Object.Active = false;
    }

    public void resetInfo(bool isHideAll)
    {
        GoHome();
        lbPlayerName.Text = lbGuildName.Text = Label_1v1Score.Text = "";
        gpQQVip?.SetInfo(false, false, 0);
        ShowGrade(-1);
        HeroIcon.Object.Active = false;
        animRef.line0.Active = animRef.line1.Active = false;
        Object.Active = !isHideAll;
    }

    /// <param name="isPanelShowVs">The name comes and goes with the player.</param>
    public void ShowFake(bool ishow, bool isPanelShowVs)
    {
        if (heoChageShow is not null)
            heoChageShow.Active = ishow;
        HeroIcon.Object.Active = !ishow;
        // Without the flag the name keeps the state it had.
        if (isPanelShowVs)
            animRef.pname.Active = !ishow;
    }

    /// <summary>
    /// PanelLoading passes false for isPanelShowVs, so in its show the two lines stay in place and
    /// the placeholder leaves instead.
    /// </summary>
    public IEnumerator coPlayAnimation(float delay, SceneObject Obj, bool isComeFromLeft, bool isPanelShowVs)
    {
        // 1 puts the parts at x = -2000, to the left, and -1 at x = 2000.
        var side = isComeFromLeft ? 1 : -1;
        // Comes before SetOut, which changes only X and keeps Y and Z as it finds them. SlideIn is
        // given no target, so it depends on the places the Entrance holds.
        var parts = GoHome();
        SetOut(animRef.pname, side);
        SetOut(animRef.herob, side);
        if (isPanelShowVs)
        {
            SetOut(animRef.line0, side);
            SetOut(animRef.line1, side);
        }
        animRef.spritehero.Alpha = animRef.lbpname.Alpha = animRef.lbGuildName.Alpha = Unseen;
        if (animRef.RankGrade is { } grade)
            grade.LocalScale = Vector3.Zero;
        // The parts are out and faded before the wait, so nothing stands at its final place while
        // the delay runs.
        if (delay > 0)
            yield return new PyxWaitForSeconds(delay);

        // Only now, so a cell that was off stays off until its turn.
        Obj.Active = true;
        seSlideIn?.Play();
        parts.SlideIn(animRef.pname, SlideSeconds, 0);
        parts.SlideIn(animRef.herob, SlideSeconds, 0.2f);
        if (isPanelShowVs)
        {
            parts.SlideIn(animRef.line0, SlideSeconds, 0.1f);
            parts.SlideIn(animRef.line1, SlideSeconds, 0.1f);
        }
        else if (animRef.heoChageShow is { } placeholder)
        {
            // Leaves towards the side the hero comes from: for the left, side is 1 and X drops by
            // 1000. It goes off once it has arrived.
            placeholder.MoveLocalTo(0, placeholder.LocalPosition.X - PlaceholderWay * side, 0.4f).SetEase(Ease.OutQuint)
                .OnComplete(() => placeholder.Active = false);
        }
        TweenAlpha(animRef.spritehero, 1, 0.5f, 0.1f);
        // Asked after Obj is on, since a part below an inactive object doesn't count as active in
        // the hierarchy. A hidden grade is left at scale zero.
        if (animRef.RankGrade is { ActiveInHierarchy: true } shown)
            parts.Grow(shown, 0.15f, 0.5f, Ease.OutBack);
        TweenAlpha(animRef.lbpname, 1, 0.2f, 0.1f);
        TweenAlpha(animRef.lbGuildName, 1, 0.2f, 0.5f);
        // The tweens run by themselves; the wait keeps the routine going meanwhile for a caller
        // that waits for its end.
        yield return new PyxWaitForSeconds(1.5f);
        yield return null;
    }

    public void TweenAlpha(Widget widget, float value, float duration, float delay) => Entrance.Fade(widget, value, duration, delay);

    private Entrance GoHome()
    {
        // Built on first use, before this class has moved a part, as SetOut comes only after
        // GoHome. The placeholder and the grade may be null in the list.
        entrance ??= new Entrance(
            [animRef.pname, animRef.line0, animRef.line1, animRef.herob, animRef.heoChageShow, animRef.RankGrade],
            [animRef.spritehero, animRef.lbpname, animRef.lbGuildName]);
        entrance.GoHome();
        return entrance;
    }

    private static void SetOut(SceneObject part, int side) => part.LocalPosition = part.LocalPosition with { X = -Outside * side };

    /// <summary>
    /// A grade outside the array, such as the -1 from resetInfo, turns all marks off.
    /// </summary>
    private void ShowGrade(int grade)
    {
        for (var i = 0; i < tf1v1Rank.Length; i++)
            tf1v1Rank[i].Active = i == grade;
    }
}
