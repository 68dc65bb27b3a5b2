/*
 * Runs the show before a match. PrepareMatch, called when the panel is enabled in match mode, puts
 * effects, stamps and player cells back to their starting state, and a sequence of coroutines
 * takes over: wait for the battle scene, bring in the other players, stamp the marks, wait until
 * everybody has loaded, fade out and switch the panel off. _ShowVS is true from the first step
 * until the fade begins; WaitFlyedOut reports it, so the battle can be held back meanwhile.
 * NoteTints has to run before the first PrepareMatch, as fading overwrites the tints.
 */
using System.Collections;
using System.Numerics;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.Platform;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;
using Runemarch.Engine.Drawing;

namespace Runemarch.Client.Ui.Battle;

// Before a match: both sides come in, and the battle waits until everybody has it.
public sealed partial class PanelLoading
{
    private const float FadeDuration = 1.5f;
    private const float MatchEndSeconds = 2;
    private const string Tint = "_TintColor";
    /// <summary>
    /// Indexes into ShowVsPlayer. PLYR_LOAD_2V2_POS has the same order, so the two must change
    /// together.
    /// </summary>
    private const int Self = 0;
    private const int Partner = 1;
    private const int FirstEnemy = 2;
    private const int SecondEnemy = 3;

    /// <summary>
    /// A duel places only the cells Self and FirstEnemy, so it has two positions of its own instead
    /// of the array for four.
    /// </summary>
    private static readonly Vector3 PLYR_LOAD_1V1_POS_0 = new(-482, 488, 0);
    private static readonly Vector3 PLYR_LOAD_1V1_POS_1 = new(382, -185, 0);
    private static readonly Vector3[] PLYR_LOAD_2V2_POS = [new(-482, 578, 0), new(-482, 334, 0), new(382, -95, 0), new(382, -337, 0)];
    private static readonly Vector3 VS_POS = new(4, 50, 0);
    private static readonly Vector3 FIRE_POS = new(23, 106, 0);
    private static readonly Vector3 FIRE_CN_POS = new(4, 101, 0);
    /// <summary>
    /// The marks start above their final places and fall from there: Fire at a slant, from (426,
    /// 630) to (23, 106), Fire_CN straight down, from y 720 to 101.
    /// </summary>
    private static readonly Vector3 fireStart = new(426, 630, 0);
    private static readonly Vector3 fireCnStart = new(4, 720, 0);

    public Label? lbLoadingTip_Match;
    public SceneObject page_topAnchor = null!;
    public UiPanel Vs = null!;

    /// <summary>The mark that falls onto the stamp; simplified Chinese has one of its own.</summary>
    public UiPanel Fire = null!;
    public UiPanel Fire_CN = null!;
    public SceneObject FireFx = null!;
    public UiPanel AniRolling = null!;
    public Label[] playerName = [];
    public QQVip[] gpQQVip = [];

    /// <summary>The player, the partner and the two enemies.</summary>
    public ShowVsPlayerHandler[] ShowVsPlayer = [];
    public SoundSource audioHeroSlide = null!;
    public MaterialRenderer[] fxRenderers = [];
    public ParticleSystem[] fxParticles = [];

    private Color[] defaultFxRenderersColor = [];
    private bool _ShowVS;

    private static bool IsChineseSimplified => VynGlobal.Instance.languageMode == VynGlobal.eLanguageMode.CHS;

    /// <summary>
    /// A PVE match counts as a duel too, so it gets the two positions and Show1v1.
    /// </summary>
    private static bool isDuel => ManagerMatch.Instance.isTwoPlayer || ManagerMatch.Instance.isPVEMode;

    /// <summary>
    /// Must run while the materials still have their own colours, since FadeTints writes over them.
    /// A renderer without a material gets white just to keep the indexes in step with fxRenderers.
    /// </summary>
    private void NoteTints() => defaultFxRenderersColor = Array.ConvertAll(fxRenderers, static renderer => renderer.Material?.GetColor(Tint) ?? Color.White);

    private void PrepareMatch()
    {
        ResetEffect();
        ShowVsReset();
        SetStartState();
        page_topAnchor.LocalPosition = new Vector3(0, ScreenSpace.ActiveHeight / 2 - ScreenEnds.Inset, 0);
        // Replaces the random picture that OnPanelEnable has just chosen.
        ShowPicture(1);
    }

    private void ResetEffect()
    {
        // Brings back the noted tints, which LoadEnd of the match before has faded to nothing.
        FadeTints(0);
        foreach (var particles in fxParticles)
        {
            particles.Emits = true;
            // Runs the effect forward by one full duration, so it opens in full swing instead of
            // empty. Emission goes on first, because LoadEnd switched it off and the advance would
            // bring nothing new.
            particles.Advance(particles.Duration, below: false);
            particles.Play();
        }
    }

    private void ShowVsReset()
    {
        if (lbLoadingTip_Match is not null)
            lbLoadingTip_Match.Object.Active = true;
        // The cells show names and badges.
        foreach (var name in playerName)
            name.Object.Active = false;
        foreach (var badge in gpQQVip)
            badge.Object.Active = false;
        AniRolling.Alpha = 0;
        Hide(Fire, fireStart);
        Hide(Fire_CN, fireCnStart);
        // Keeps its place for now; ShowVs puts it at VS_POS when it appears.
        Hide(Vs, Vs.Object.LocalPosition);
        if (isDuel || ManagerMatch.Instance.isFourPlayer)
        {
            // Calling an iterator method only creates it. The players are read when its turn
            // comes, after Init has seen the battle scene.
            var show = isDuel ? Show1v1() : Show2v2();
            _ = CoroutineWorker / Init() / Loading() / show / ShowVs() / LoadEnd();
        }
        FireFx.Active = false;
    }

    /// <summary>
    /// Active alone hides the stamp, so alpha can be 1 already. The scale goes back to one because
    /// ShowVs shrinks the stamps to 0.9, 0.6 or 0.5, and the next match needs the full size to
    /// shrink from.
    /// </summary>
    private static void Hide(UiPanel stamp, Vector3 place)
    {
        stamp.Alpha = 1;
        stamp.Object.Active = false;
        stamp.Object.LocalScale = Vector3.One;
        stamp.Object.LocalPosition = place;
    }

    private void SetStartState()
    {
        var match = ManagerMatch.Instance;
        if (isDuel)
        {
            ShowVsPlayer[Self].Object.LocalPosition = PLYR_LOAD_1V1_POS_0;
            ShowVsPlayer[FirstEnemy].Object.LocalPosition = PLYR_LOAD_1V1_POS_1;
        }
        else
        {
            for (var i = 0; i < PLYR_LOAD_2V2_POS.Length; i++)
                ShowVsPlayer[i].Object.LocalPosition = PLYR_LOAD_2V2_POS[i];
        }
        if (match.Self is { } self)
            ShowVsPlayer[Self].SetInfo(self, false);
        // With two players the partner and the second enemy go off altogether. Resetting comes
        // before ShowFake and SetInfo for the partner, since it blanks the texts and hides the
        // hero that those switch on.
        ShowVsPlayer[Partner].resetInfo(match.isTwoPlayer);
        ShowVsPlayer[FirstEnemy].resetInfo(false);
        ShowVsPlayer[SecondEnemy].resetInfo(match.isTwoPlayer);
        // An invited partner who is known already stands there at once, without an entrance.
        // Otherwise the placeholder holds the place until Show2v2 brings somebody in.
        if (match.InvitePlayerID != 0 && match.GetMatchPartners().FirstOrDefault() is { } partner)
        {
            ShowVsPlayer[Partner].ShowFake(false, true);
            ShowVsPlayer[Partner].SetInfo(partner, false);
        }
        else
        {
            ShowVsPlayer[Partner].ShowFake(true, false);
        }
    }

    private IEnumerator Init()
    {
        _ShowVS = true;
        AniRolling.Object.Active = true;
        AniRolling.Alpha = 1;
        audioHeroSlide.Volume = ClientPrefs.VolumeSfx;
        while (SceneBattle.Instance is null)
            yield return null;
    }

    private IEnumerator Loading()
    {
        AniRolling.Object.Active = true;
        yield break;
    }

    private IEnumerator Show1v1()
    {
        var match = ManagerMatch.Instance;
        // The other player may be listed as an enemy or as a partner, and takes the enemy's cell
        // either way. With neither, the step ends without its two seconds.
        if ((match.GetMatchEnemies().FirstOrDefault() ?? match.GetMatchPartners().FirstOrDefault()) is not { } player)
            yield break;
        Enter(FirstEnemy, player, 0);
        yield return new PyxWaitForSeconds(2);
    }

    private IEnumerator Show2v2()
    {
        var match = ManagerMatch.Instance;
        if (match.GetMatchPartners().FirstOrDefault() is { } partner)
        {
            // Who was invited stands there already.
            if (match.InvitePlayerID == 0)
                Enter(Partner, partner, 0.3f);
            else
                ShowVsPlayer[Partner].SetInfo(partner, false);
        }
        // There are two cells for enemies. One that has no enemy stays as SetStartState left it.
        var enemies = match.GetMatchEnemies().Take(2).ToArray();
        if (enemies.Length > 0)
            Enter(FirstEnemy, enemies[0], 0.4f);
        if (enemies.Length > 1)
            Enter(SecondEnemy, enemies[1], 0.6f);
        // A fixed time, as the entrances run beside this sequence and nothing here waits for their
        // end. The second enemy's routine takes 0.6 + 1.5 seconds and so ends just after this
        // step.
        yield return new PyxWaitForSeconds(2);
    }

    private void Enter(int place, MatchPlayer player, float delay)
    {
        AniRolling.Alpha = 1;
        var cell = ShowVsPlayer[place];
        cell.SetInfo(player, false);
        // The partner comes from the left, everybody else from the right. Entrances overlap and
        // are set apart only by their delays.
        CoroutineWorker.AddParalleledTask(cell.coPlayAnimation(delay, cell.Object, place == Partner, false));
    }

    private IEnumerator ShowVs()
    {
        var tweens = Object.Host!.Tweens;
        tweens.Value(AniRolling, () => AniRolling.Alpha, v => AniRolling.Alpha = v, 0, 0.8f);
        Vs.Object.Active = true;
        Vs.Object.LocalPosition = VS_POS;
        var stamp = Vs.Object.ScaleTo(0.9f, 0.15f);
        // The shake and the second mark wait until the stamp has reached its size.
        while (stamp.IsRunning)
            yield return null;
        Object.ShakePosition(1, new Vector3(2, 2, 0));

        var fire = IsChineseSimplified ? Fire_CN : Fire;
        fire.Object.Active = true;
        fire.Object.MoveLocalTo(IsChineseSimplified ? FIRE_CN_POS : FIRE_POS, 0.15f);
        var fall = fire.Object.ScaleTo(IsChineseSimplified ? 0.5f : 0.6f, 0.15f);
        while (fall.IsRunning)
            yield return null;
        if (!IsChineseSimplified)
            FireFx.Active = true;
        // From its own place, or each match would leave the panel a little further off.
        tweens.Complete(Object);
        Object.ShakePosition(2, new Vector3(8, 8, 0));
        if (lbLoadingTip_Match is not null)
            lbLoadingTip_Match.Object.Active = false;

        // Asked once a frame without a time limit: the picture stays until CheckPlayerLoading
        // agrees.
        while (!ManagerMatch.Instance.CheckPlayerLoading())
            yield return null;
        yield return null;
    }

    private IEnumerator LoadEnd()
    {
        var panel = Get<UiPanel>()!;
        panel.Alpha = 1;
        Object.Host!.Tweens.Value(panel, () => panel.Alpha, v => panel.Alpha = v, 0.0001f, FadeDuration);
        // The getter is a constant 0, so the value runs from 0 to 1 and each step goes to
        // FadeTints as the share of the way.
        Object.Host.Tweens.Value(this, () => 0f, FadeTints, 1, FadeDuration);
        fxParticles.SetEmission(false);
        // The battle begins under the fading picture.
        _ShowVS = false;
        // Longer than FadeDuration, 2 against 1.5 seconds, so the fade is over before the panel
        // goes off.
        yield return new PyxWaitForSeconds(MatchEndSeconds);
        SetActive(false);
        // The fade has left the alpha near zero, and the next opening would be invisible without
        // this.
        panel.Alpha = 1;
    }

    /// <summary>
    /// 0 gives the noted colour and 1 sets all channels to zero; at 0.5 a tint of (1, 0.5, 0, 1)
    /// becomes (0.5, 0.25, 0, 0.5). Needs an entry from NoteTints for each renderer.
    /// </summary>
    private void FadeTints(float v)
    {
        for (var i = 0; i < fxRenderers.Length; i++)
            fxRenderers[i].Material?.SetColor(Tint, Color.Lerp(defaultFxRenderersColor[i], default, v));
    }
}
