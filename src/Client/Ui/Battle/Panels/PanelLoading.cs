/*
 * Covers the change from one scene to another. LoadScene sets the mode; enabling the panel then
 * settles it as Match, whose show starts in PrepareMatch, or as Lobby, with the bar and the tip.
 * UpdateProgressBar only stores the progress, and OnPanelDirty draws it. DoFlyOut closes the panel
 * except in a match, where the show closes it by itself and WaitFlyedOut tells whether it still
 * holds the screen. The coroutines run on CoroutineWorker, which is cleared when the panel is
 * disabled.
 */
using System.Collections;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Engine;
using Runemarch.Engine.Drawing;

namespace Runemarch.Client.Ui.Battle;

/// <summary>
/// Stands before the game while it goes into a battle or back: a picture with a bar and a tip, or, before a match, the
/// players as they come in.
/// </summary>
public sealed partial class PanelLoading : PanelBase, ILoadingPanel
{
    public enum LoadingMode
    {
        None = 0,
        Prelogin = 1,
        Lobby = 2,
        Fight = 3,
        Match = 4,
    }

    private const int Pictures = 8;
    private const float TipSeconds = 5;
    private const float BarSeconds = 0.1f;
    private const float BarEnd = 280;

    /// <summary>The glow at the tip of the bar has its full width after this part of the way.</summary>
    private const float GlowGrowth = 1 / 6f;

    public Picture uiBackground = null!;

    public SceneObject Loading_Lobby = null!;
    public SceneObject Loading_Match = null!;
    public Label? lbLoadingTip;
    public SceneObject loadingBorder = null!;
    public UIBasicSprite[] loadingFill = [];
    public SceneObject loadingFillPoint = null!;

    private float _Progress;

    /// <summary>
    /// Prelogin and Fight last only until the panel is enabled, which turns them into Lobby or
    /// Match.
    /// </summary>
    public LoadingMode _LoadMode { get; private set; }

    /// <summary>
    /// Has to come before the panel goes on, as OnPanelEnable looks for Fight. Opening it again
    /// without this call gives the lobby look, because the mode is no longer Fight. A name not
    /// listed counts as a fight.
    /// </summary>
    public void LoadScene(string SwitchSceneName) => _LoadMode = SwitchSceneName switch
    {
        "prelogin" => LoadingMode.Prelogin,
        "lobby" => LoadingMode.Lobby,
        _ => LoadingMode.Fight,
    };

    public void UpdateProgressBar(float progress)
    {
        _Progress = progress;
        MarkUIDirty();
    }

    public void DoFlyIn()
    {
        if (!IsActive)
            SetActive(true);
    }

    public void DoFlyOut()
    {
        // A match ends its own show.
        if (_LoadMode == LoadingMode.Match)
            return;
        if (_LoadMode == LoadingMode.Lobby)
            ShowLoadingTip(false);
        SetActive(false);
    }

    public bool WaitFlyedIn() => false;

    /// <summary>
    /// Turns false when LoadEnd begins to fade, about two seconds before the panel is off.
    /// </summary>
    public bool WaitFlyedOut() => _LoadMode == LoadingMode.Match && _ShowVS;

    public bool RunDone() => true;

    public void ShowLoadingTip(bool show)
    {
        if (lbLoadingTip is not null)
            lbLoadingTip.Object.Active = show;
        loadingBorder.Active = show;
    }

    /// <summary>
    /// The kind of battle goes in as a single bit, so the mask of one tip can cover several kinds:
    /// 2 + 8 = 10 takes in friend and free battles. Kinds without a case of their own share the bit
    /// 4.
    /// </summary>
    public static void SetLoadingTip(Label label) =>
        label.Text = GameData.Instance.GetLoadingTip(TipCategory(ManagerMatch.Instance.FightType), PlayerGlobal.Instance.level);

    /// <summary>The bit of a kind of battle in the masks of the tips.</summary>
    public static int TipCategory(int fightType) => fightType switch
    {
        ManagerMatch.FIGHT_NONE => 1,
        ManagerMatch.FIGHT_FRIEND_1V1 or ManagerMatch.FIGHT_FRIEND_2V2 => 2,
        ManagerMatch.FIGHT_FREE_1V1 or ManagerMatch.FIGHT_FREE_2V2 => 8,
        ManagerMatch.FIGHT_TUTORIAL => 16,
        ManagerMatch.FIGHT_HERO_ADVENTURE => 32,
        ManagerMatch.FIGHT_DAILY => 64,
        ManagerMatch.FIGHT_WEAPON_HUNT or ManagerMatch.FIGHT_FRIEND_WEAPON => 128,
        ManagerMatch.FIGHT_HERO_CHALLENGE => 256,
        ManagerMatch.FIGHT_EVENT_CHALLENGE => 512,
        _ => 4,
    };

    protected override void OnPanelAwake()
    {
        Loading_Lobby.Active = false;
        Loading_Match.Active = false;
        // The tints must be noted here, before enabling the panel can lead to PrepareMatch and its
        // first FadeTints.
        NoteTints();
    }

    protected override void OnPanelStart()
    {
    }

    protected override void OnPanelEnable()
    {
        CoroutineWorker.AddParalleledTask(coPanelUpdate());
        ShowPicture(PyxRandom.Randrange(1, Pictures + 1));
        _Progress = 0;
        var match = ManagerMatch.Instance;
        // The mode is still the one from LoadScene. Fights that are neither ranked, free nor a
        // challenge get the bar and run as Lobby from here on.
        if (_LoadMode == LoadingMode.Fight && (match.isRankMode || match.isFreeMode || match.isChallengeMode()))
        {
            Loading_Match.Active = true;
            _LoadMode = LoadingMode.Match;
            PrepareMatch();
        }
        else
        {
            Loading_Lobby.Active = true;
            _LoadMode = LoadingMode.Lobby;
            ShowLoadingTip(true);
        }
    }

    protected override void OnPanelDirty()
    {
        // During a match the progress is stored but not drawn.
        if (_LoadMode != LoadingMode.Match)
            DrawBar(_Progress);
    }

    protected override void OnPanelDisable()
    {
        // Stops the tip loop, which has no end of its own, and whatever is left of the match
        // sequence.
        CoroutineWorker.Clear();
        Loading_Lobby.Active = false;
        Loading_Match.Active = false;
        _Progress = 0;
    }

    protected override void OnPanelDestroy()
    {
    }

    private void ShowPicture(int number) =>
        uiBackground.Texture = PyxAssetManager.Instance.LoadObject<Texture>(Backgrounds.GetName(number));

    private void DrawBar(float p)
    {
        // Maps 0 to 1 onto -280 to 280. A progress of 0.1 gives x = -280 + 56 = -224 and, on the
        // next line, a glow width of 0.6.
        var x = -BarEnd + 2 * BarEnd * Math.Clamp(p, 0, 1);
        var width = Math.Clamp(p / GlowGrowth, 0, 1);
        // Both ends are set at once: an emptied bar doesn't slide back from its last state, and a
        // full one is full in the same frame.
        if (p is 0 or 1)
        {
            foreach (var fill in loadingFill)
                fill.fillAmount = p;
            loadingFillPoint.LocalPosition = loadingFillPoint.LocalPosition with { X = x };
            loadingFillPoint.LocalScale = loadingFillPoint.LocalScale with { X = width };
            return;
        }
        // The steps are coarse; short ways between them look smooth.
        foreach (var fill in loadingFill)
            Object.Host!.Tweens.Value(fill, () => fill.fillAmount, v => fill.fillAmount = v, p, BarSeconds);
        // The first argument is the axis, 0 for X, so the other two keep their values.
        loadingFillPoint.MoveLocalTo(0, x, BarSeconds);
        loadingFillPoint.ScaleTo(0, width, BarSeconds);
    }

    private IEnumerator coPanelUpdate()
    {
        while (true)
        {
            // Chosen anew in each round, because OnPanelEnable adds this loop before it settles
            // the mode. Without a label the round only waits.
            var label = _LoadMode switch
            {
                LoadingMode.Match => lbLoadingTip_Match,
                LoadingMode.Lobby => lbLoadingTip,
                _ => null,
            };
            if (label is not null)
                SetLoadingTip(label);
            yield return new PyxWaitForSeconds(TipSeconds);
        }
    }
}
