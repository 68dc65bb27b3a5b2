/*
 * Plays the opening film over the title and brings the title and its music in afterwards.
 * OnPanelStart runs coIntro, which plays the film if the preferences don't have it as seen and
 * otherwise goes straight to the closing step. Two timed steps belong to each showing, and
 * playIntroSerial ties them to it, so closing and replaying can't mix them up.
 */
using System.Collections;
using Runemarch.Client.Framework;
using Runemarch.Client.Fx;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Login;

// The film that opens the game, once.
public sealed partial class PanelLogin
{
    private const string Film = "gui/parts/IntroAnimation_line";
    private const int TitleMusic = 50;
    private const float BoxPause = 0.5f;
    /// <summary>
    /// One second before FilmSeconds, so the title's tween is already running when the film is
    /// removed.
    /// </summary>
    private const float TitleComesAt = 37;
    private const float FilmSeconds = 38;

    public SceneObject btnIntroAnim = null!;
    public SceneObject btnIntroAnimClose = null!;
    public SceneObject introAnimBlocker = null!;

    /// <summary>Brings the title in while the film ends.</summary>
    public TweenComponent bgTweener = null!;
    public bool DISABLE_INTRO_ANIM;

    private SceneObject? ins_IntroAnim;
    private int playIntroSerial;

    private void BindFilm()
    {
        UIEvent(btnIntroAnim).onClick = _ => OnPlayIntroAnimation();
        UIEvent(btnIntroAnimClose).onClick = _ => OnCloseIntroAnimation();
    }

    private IEnumerator coIntro()
    {
        // Looks again every half second, so the film doesn't start under an open message box.
        while (PanelManager.Instance.PanelIsActive("Panel_Msgbox"))
            yield return new PyxWaitForSeconds(BoxPause);
        if (ClientPrefs.IntroAnim)
            OnCloseIntroAnimation();
        else
            OnPlayIntroAnimation();
    }

    private void OnPlayIntroAnimation()
    {
        if (DISABLE_INTRO_ANIM)
        {
            OnCloseIntroAnimation();
            return;
        }
        if (ins_IntroAnim.IsAlive())
            return;
        var serial = ++playIntroSerial;
        AudioManager.Instance.StopBgm();
        ShowFilmControls(true);
        if (!ClientPrefs.IntroAnim)
        {
            // Saved at the start, so a film that is closed early also counts as seen.
            ClientPrefs.IntroAnim = true;
            ClientPrefs.Save();
        }
        ins_IntroAnim = PyxAssetManager.Instance.InstantiateObject(Film, Object.Parent);
        ins_IntroAnim?.SetLayerBelow(Object.Layer);
        // The background music has been stopped, and the film's sound takes over its volume
        // setting.
        ins_IntroAnim?.Get<SoundSource>()?.Volume = ClientPrefs.VolumeBgm;
        During(serial, TitleComesAt, BringTitleIn);
        During(serial, FilmSeconds, OnCloseIntroAnimation);
    }

    /// <summary>Only while that very showing still runs.</summary>
    private void During(int serial, float seconds, Action step) => CoroutineWorker.AddParalleledTask(TweenForCoroutine.WaitAndDo(seconds, () =>
    {
        // If the first film is closed after 10 seconds and replayed at once, its 37-second timer
        // fires 27 seconds into the second. Serial 1 no longer equals 2, so nothing happens.
        if (serial == playIntroSerial && ins_IntroAnim.IsAlive())
            step();
    }));

    private void BringTitleIn()
    {
        // Must come first: it activates the tweener's object, which was hidden during the film.
        ShowFilmControls(false);
        bgTweener.ResetToBeginning();
        bgTweener.PlayForward();
    }

    /// <summary>The title's picture isn't drawn under the film.</summary>
    private void ShowFilmControls(bool show)
    {
        btnIntroAnimClose.Active = introAnimBlocker.Active = show;
        bgTweener.Object.Active = !show;
    }

    private void OnCloseIntroAnimation()
    {
        ShowFilmControls(false);
        // Also reached when no film was ever made, as on a later start of the game, so a missing
        // one is passed over.
        ins_IntroAnim.OrNull()?.Destroy();
        ins_IntroAnim = null;
        SceneBase.PlayBgm(TitleMusic);
    }
}
