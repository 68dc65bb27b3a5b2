/*
 * Plays the change of standing after a ladder match. ShowRank clears the symbols and markers, and
 * CheckRankScore turns the old and new values of the result into steps. For each step it queues
 * animations of the score bar, the level marker and the grade symbol, while the fade from the
 * result page and the counting number run beside them. The bar's last step also starts the reward
 * cards, so the ladder's rewards depend on this path. The star row and the looping sound have
 * entry points of their own.
 */
using System.Collections;
using System.Globalization;
using System.Numerics;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Fx;
using Runemarch.Client.Net;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Battle;

// After a ladder match: the old standing becomes the new one, a rank at a time.
public sealed partial class PanelBattleSub
{
    private const int TopGrade = 5;
    private const int LevelsPerGrade = 5;
    private const int ScorePerRank = 25;
    /// <summary>
    /// Four ranks of 25 points, so the bar runs through its whole length once a level.
    /// </summary>
    private const int ScorePerLevel = 100;
    private const int ScoreCaption = 70;
    private const int GainText = 14;

    public SceneObject root_symbol_default = null!;
    public SceneObject root_symbol_old = null!;
    public SceneObject root_symbol_downgrade = null!;
    public SceneObject root_symbol_upgrade = null!;

    // One symbol a grade
    public SceneObject[] symbol_default = [];
    public SceneObject[] symbol_old = [];
    public SceneObject[] symbol_downgrade = [];
    public SceneObject[] symbol_upgrade = [];

    /// <summary>By grade, and within it the highest level first.</summary>
    public SceneObject[] rankLevels = [];
    public SceneObject romeNumber = null!;
    public Sprite spExpLine = null!;
    public UIBasicSprite[] fxExpLine = [];
    public AnimNumber lbRankPoint = null!;
    public Label lbExp = null!;
    public Label lbExpAdd = null!;
    public SceneObject spLevelUp = null!;
    public SceneObject fxLevelUp = null!;
    public ParticleSystem psLevelUp = null!;
    public TweenComponent[] tweenerFxExpBox = [];
    public SceneObject[] tfStars = [];
    public SoundClip? ac_rankShow;
    public SoundClip? ac_rankDowngrade;
    public SoundClip?[] ac_rankUpgrade = [];
    public SoundClip? ac_expUp;

    /// <summary>
    /// How many stars the row shows now. RankStar counts from here, so whatever changes the row
    /// must keep it up to date.
    /// </summary>
    private int star_num = 3;
    private bool isPlayingExpUpAudio;

    public void SetStar(int count)
    {
        // Each star shrinks to nothing first, also those that stay, so that the whole row pops up
        // anew.
        for (var i = 0; i < tfStars.Length; i++)
        {
            tfStars[i].LocalScale = Vector3.Zero;
            if (i < count)
                tfStars[i].ScaleTo(1, 0.3f).SetDelay(0.2f).SetEase(Ease.OutBack);
        }
        star_num = count;
    }

    /// <summary>Adds stars to the row, or takes some away.</summary>
    public void RankStar(int count)
    {
        if (count < 0 || count > tfStars.Length)
            return;
        // Going up starts at the first missing star, going down at the last one shown. From 3 to 5
        // it touches indexes 3 and 4; from 3 to 1 it touches 2 and then 1. An equal count touches
        // none.
        var way = Math.Sign(count - star_num);
        for (var (i, at) = (0, way > 0 ? star_num : star_num - 1); i < Math.Abs(count - star_num); i++, at += way)
        {
            tfStars[at].LocalScale = way > 0 ? Vector3.Zero : Vector3.One;
            tfStars[at].ScaleTo(way > 0 ? 1 : 0, 0.3f).SetDelay(0.2f * i);
        }
        star_num = count;
    }

    public void StartPlayExpUpAudio()
    {
        // The flag keeps a second loop from starting over the first.
        if (!isPlayingExpUpAudio)
            CoroutineWorker.AddParalleledTask(coExpUpAudio());
    }

    /// <summary>
    /// Only lowers the flag. The loop sees it after its current wait, at most about 0.1 seconds
    /// later.
    /// </summary>
    public void StopPlayExpUpAudio() => isPlayingExpUpAudio = false;

    private void ShowRank()
    {
        // setOldRankAnim gives its fade the id RankPage, so this finds a fade still running and
        // leaves it alone.
        if (Object.Host!.Tweens.IsRunning(RankPage))
            return;
        UnlockPage.Active = GamesetPage.Active = false;
        foreach (var root in (ReadOnlySpan<SceneObject>)[root_symbol_default, root_symbol_old, root_symbol_downgrade, root_symbol_upgrade])
            root.Active = false;
        foreach (var set in (ReadOnlySpan<SceneObject[]>)[symbol_default, symbol_old, symbol_downgrade, symbol_upgrade, rankLevels])
            Hide(set);
        CheckRankScore();
    }

    private static void Hide(SceneObject[] things)
    {
        foreach (var thing in things)
            thing.Active = false;
    }

    private void CheckRankScore()
    {
        // Needs a result: OnPanelDirty has checked for one before it calls ShowRank.
        var result = _battleSubPram!;
        var (from, to, score, change) = (result.oldrank, result.newrank, result.oldScore, result.addScore);
        // The new rank decides. At the top no level marker is shown or moved.
        var isTop = PlayerRank.GetGrade(to) == TopGrade;
        // At the top the bands of the score go on where ranks end.
        var steps = isTop ? (score % ScorePerRank + Math.Abs(change)) / ScorePerRank : Math.Abs(to - from);

        // The bar starts at the old score's place: 540 points give 40 / 100 = 0.4.
        SetScore(PlaceInBand(score), false, PlaceInBand(score));
        spLevelUp.LocalEuler = new Vector3(0, 0, change < 0 ? 180 : 0);
        lbExp.Text = GameData.GetUIString(PanelUiDefine.PANEL_CONFIG, ScoreCaption);
        var number = change.ToString(CultureInfo.InvariantCulture);
        lbExpAdd.Text = change < 0 ? number : GetUIString(GainText, number);
        if (!isTop)
            ShowLevel(from);
        PopNumeral(delay: 1);
        CoroutineWorker.AddParalleledTask(setOldRankAnim(from));
        CountScore(score, change);

        var end = PlaceInBand(score + change);
        if (steps < 1)
        {
            // With no change there is no bar animation to bring the rewards, so they are started
            // here.
            if (change == 0)
                PlayRewardItemTweener();
            else
                _ = CoroutineWorker / setScoreBarAnim(0, 0, change, end, 1);
            return;
        }
        var gradeBefore = PlayerRank.GetGrade(from);
        // One round more than there are steps: the last one brings the bar to its end and starts
        // the rewards, but moves no level marker.
        for (var step = 0; step <= steps; step++)
        {
            // The rank reached after this step, worked out from the score; the last round takes
            // the server's new rank instead. Rising from 540, step 0 gives 65 / 25 = 2 and step 1
            // gives 90 / 25 = 3. Falling from 590, step 0 gives 65 / 25 = 2 and step 1 gives 40 /
            // 25 = 1.
            var rank = step == steps ? to
                : change >= 1 ? (score - 475 + ScorePerRank * step) / ScorePerRank
                : (score - 525 - ScorePerRank * step) / ScorePerRank;
            if (change != 0)
                _ = CoroutineWorker / setScoreBarAnim(step, steps, change, end, 1);
            if (!isTop && step < steps)
                _ = CoroutineWorker / setLevelAnim(rank, change > 0);
            var grade = PlayerRank.GetGrade(rank);
            // Compared with the round before, so a symbol changes only in the step that crosses
            // into another grade.
            if (grade != gradeBefore)
                _ = CoroutineWorker / setRankGradeAnim(gradeBefore, grade > gradeBefore);
            gradeBefore = grade;
        }
    }

    private static float PlaceInBand(int score) => score % ScorePerLevel / (float)ScorePerLevel;

    private void CountScore(int score, int change)
    {
        lbRankPoint.SetBeginValue(score);
        if (lbRankPoint.Get<TweenAlpha>() is not { } fade)
            return;
        // The number holds the old score until its fade is over, then counts for a second, and the
        // effect follows when it arrives. The handler must be in place before the fade restarts.
        // Without a fade on the label none of this runs.
        fade.onFinished = () =>
        {
            lbRankPoint.targetValue = score + change;
            lbRankPoint.SetDuration(1);
            Object.Host!.Tweens.Call(1, PlayLevelUpEffect, Object);
        };
        Restart(fade);
    }

    private void PlayLevelUpEffect()
    {
        fxLevelUp.Active = true;
        psLevelUp.Object.Active = true;
        psLevelUp.Play();
        foreach (var tween in tweenerFxExpBox)
            Restart(tween);
    }

    private void ShowLevel(int rank)
    {
        var level = Math.Clamp(PlayerRank.GetLevel(rank), 0, LevelsPerGrade - 1);
        // Each grade owns five markers with the highest level first: grade 1 has 5 to 9, where
        // level 4 is 5 and level 0 is 9. A marker past the end of the array shows nothing.
        var marker = PlayerRank.GetGrade(rank) * LevelsPerGrade + LevelsPerGrade - 1 - level;
        if (marker < rankLevels.Length)
            rankLevels[marker].Active = true;
    }

    private void PopNumeral(float delay)
    {
        romeNumber.LocalScale = Vector3.Zero;
        romeNumber.ScaleTo(1, 0.5f).SetDelay(delay).SetEase(Ease.OutBack);
    }

    /// <summary>
    /// When the bar goes down, scorePercent is the part already lost, taken from beforeScorePc, or
    /// from a full bar where that is 0.
    /// </summary>
    private void SetScore(float scorePercent, bool isFillAmountDown, float beforeScorePc)
    {
        var fill = !isFillAmountDown ? scorePercent
            : beforeScorePc != 0 ? beforeScorePc - scorePercent
            : 1 - scorePercent;
        spExpLine.fillAmount = fill;
        foreach (var glow in fxExpLine)
            glow.fillAmount = fill;
    }

    private IEnumerator setOldRankAnim(int old_rank)
    {
        // The page is already open if the rank is shown again, and then only the wait remains.
        if (!RankPage.Active)
        {
            var grade = PlayerRank.GetGrade(old_rank);
            var tweens = Object.Host!.Tweens;
            RankPage.Active = true;
            panelRank.Alpha = 1;
            var fade = tweens.Sequence();
            fade.Insert(0, tweens.Value(null, static () => 1f, v => panelWin.Alpha = panelLose.Alpha = v, 0, 0.15f));
            // The symbols appear only once the result page has faded, at 0.15 seconds, while that
            // page's content grows to three times its size.
            fade.InsertCallback(0.15f, () =>
            {
                WinPage.Active = LosePage.Active = lbReason.Object.Active = false;
                root_symbol_default.Active = root_symbol_old.Active = true;
                symbol_old[grade].Active = true;
                symbol_default[grade].Active = true;
                InterfaceSound.Play(ac_rankShow);
            });
            fade.Insert(0.15f, panelWinScaleOut.ScaleTo(3, 0.15f));
            fade.SetId(RankPage);
        }
        yield return new PyxWaitForSeconds(1);
    }

    /// <summary>In the last step the bar goes to its new place, and the rewards come.</summary>
    private IEnumerator setScoreBarAnim(int step, int rankCount, int addScore, float afterScorePc, float tweenTime)
    {
        // Steps before the last keep the end at 0, so the bar rests empty on the way up and full
        // on the way down.
        var end = 0f;
        if (step == rankCount)
        {
            PlayRewardItemTweener();
            // For a loss this is the share to take off a full bar. Ending at 0.3 gives 0.7, and
            // the fill runs from 1 down to 0.3.
            end = addScore < 0 ? 1 - afterScorePc : afterScorePc;
        }
        var at = 0f;
        Object.Host!.Tweens.Value(spExpLine, () => at, v =>
        {
            at = v;
            SetScore(end * v, addScore < 0, 0);
        }, 1, tweenTime);
        yield return new PyxWaitForSeconds(tweenTime);
    }

    private IEnumerator setLevelAnim(int nowStepScore, bool isRankUP)
    {
        const int ranksPerLevel = 4;
        // nowStepScore holds a rank, not a score. A level changes when rising onto a multiple of
        // 4, as from 7 to 8, or when falling just below one, as from 8 to 7. Other steps leave the
        // marker alone and wait only briefly.
        var place = nowStepScore % ranksPerLevel;
        if (place != (isRankUP ? 0 : ranksPerLevel - 1))
        {
            yield return new PyxWaitForSeconds(0.01f);
            yield break;
        }
        Hide(rankLevels);
        ShowLevel(nowStepScore);
        PopNumeral(delay: 0);
        yield return new PyxWaitForSeconds(isRankUP ? 1.2f : 2.2f);
    }

    private IEnumerator setRankGradeAnim(int nowRank_num, bool isRankGradeUP)
    {
        symbol_default[nowRank_num].Active = false;
        symbol_old[nowRank_num].ScaleTo(0, 0.5f);
        // Moves one grade at a time, so the symbol arrays need an entry for the neighbouring
        // grade. A missing upgrade sound comes out as null instead of failing.
        var next = nowRank_num + (isRankGradeUP ? 1 : -1);
        (isRankGradeUP ? root_symbol_upgrade : root_symbol_downgrade).Active = true;
        (isRankGradeUP ? symbol_upgrade : symbol_downgrade)[next].Active = true;
        InterfaceSound.Play(isRankGradeUP ? ac_rankUpgrade.ElementAtOrDefault(next) : ac_rankDowngrade);
        yield return new PyxWaitForSeconds(1);
    }

    private IEnumerator coExpUpAudio()
    {
        isPlayingExpUpAudio = true;
        while (isPlayingExpUpAudio && ac_expUp is not null)
        {
            InterfaceSound.Play(ac_expUp);
            yield return new PyxWaitForSeconds(0.1f);
        }
    }
}
