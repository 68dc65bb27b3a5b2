/*
 * Fills a help page and fades it in and out over its screen. SetInfo builds the content: it copies
 * the templates for rewards and lessons, notes each copy with its chapter in pageObjects, and
 * gives the menu one entry per chapter. Choosing an entry leads to SetContent, which swaps the
 * texts and switches the noted copies on or off. Show and Hide deal with visibility alone, so the
 * content has to come from SetInfo. Replaying a lesson hides the page first and then hands over to
 * the lesson's entry.
 */
using System.Collections;
using System.Numerics;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Client.Ui.Social;
using Runemarch.Client.Ui.Tutorial;
using Runemarch.Engine;
using Runemarch.Engine.Drawing;

namespace Runemarch.Client.Ui.Kit;

/// <summary>The help page of a screen: a list of chapters, each with a text, rewards to look at and lessons to see once more.</summary>
public sealed class InfoPageHandler : Component
{
    public readonly record struct Info(string subTitle, string content);

    /// <summary>
    /// displayPage counts from 0 and matches the place of an Info in the array given to SetInfo: a
    /// reward with displayPage 2 stands on the third chapter.
    /// </summary>
    public record struct Reward(int displayPage, int type, int id, int count, Vector2 position, float scale, bool bigSize = false);

    public readonly record struct Tutorial(int displayPage, int id, string title, string comment, Vector2 position, float scale);

    private const int HelpText = 206;
    private const float FadeTime = 0.1f;
    private const string ProfileName = "Panel_Playerinfo";

    /// <summary>
    /// Holds the page that was enabled last and isn't cleared when that page closes, which is why
    /// Current also checks that it is active.
    /// </summary>
    private static readonly WorldValue<InfoPageHandler?> shown = new();

    public SelectMenuHandler selectMenu = null!;
    public Label labelMainTitle = null!;
    public Label labelSubTitle = null!;
    public Label labelContent = null!;
    public Picture background = null!;
    public RewardItemHandler rewardTemplate = null!;
    public SceneObject btnBack = null!;
    public ScrollView? scrollView;
    public TutorialHandler tutorialTemplate = null!;

    /// <summary>Everything that stands on a chapter.</summary>
    private readonly List<(int Page, SceneObject Thing)> pageObjects = [];

    /// <summary>The help that covers its screen now.</summary>
    public static InfoPageHandler? Current => shown.Value is { IsActiveAndEnabled: true } help ? help : null;

    private UiPanel Panel => Get<UiPanel>()!;

    private SceneObject contentTransform => scrollView?.Object ?? Object;

    /// <summary>
    /// Can be called again for new content, as the copies of the previous call are destroyed first.
    /// Null for rewards or lessons counts as none. In English the elements of _rewards are changed
    /// in place.
    /// </summary>
    public void SetInfo(string title, Info[] _infos, Reward[]? _rewards, Tutorial[]? _tutorials)
    {
        labelMainTitle.Text = title.Length > 0 ? title : GameData.GetUIString(PanelUiDefine.PANEL_CONFIG, HelpText);
        foreach (var (_, thing) in pageObjects)
            thing.Destroy();
        pageObjects.Clear();
        for (var i = 0; i < _rewards?.Length; i++)
            Place(ref _rewards[i]);
        foreach (var lesson in _tutorials ?? [])
            Place(lesson);
        // Each entry is bound to its index, which SetContent compares with the page noted for each
        // copy.
        selectMenu.SetItems([.. _infos.Select((info, index) => new SelectMenuHandler.Item(info.subTitle, () => SetContent(index, info)))]);
        if (_infos.Length > 0)
            SetContent(0, _infos[0]);
    }

    public void Show()
    {
        Object.Active = true;
        // Hide ends at an alpha of 0.1, so the starting point is set anew before the fade to 1.
        Panel.Alpha = 0.01f;
        Fade(1);
        if (PyxAssetManager.Instance.LoadObject<Texture>(PanelFrame.GetBackGroundName()) is { } picture)
            background.Texture = picture;
        background.Object.LocalScale = new Vector3(PanelFrame.GetScaleAndFitFactor());
    }

    /// <summary>
    /// The object stays active during the fade of 0.1 seconds and is switched off at its end.
    /// </summary>
    public void Hide() => Fade(0.1f).OnComplete(() => Object.Active = false);

    protected override void OnStart() => UIEventListener.Get(btnBack).onClick = _ => Hide();

    protected override void OnEnabled() => shown.Value = this;

    /// <summary>Leaving the screen closes its help, so that it isn't open at the next visit.</summary>
    protected override void OnDisabled() => Object.Active = false;

    private void SetContent(int pageIndex, Info info)
    {
        (labelSubTitle.Text, labelContent.Text) = (info.subTitle, info.content);
        foreach (var (page, thing) in pageObjects)
            thing.Active = page == pageIndex;
        scrollView?.ResetPosition();
    }

    private Tween Fade(float to) => Object.Host!.Tweens.Value(Object, () => Panel.Alpha, alpha => Panel.Alpha = alpha, to, FadeTime, TweenKind.Alpha);

    private void Place(ref Reward reward)
    {
        var place = reward.position;
        // English texts are longer: the cards make room for them.
        if (VynGlobal.Instance.languageMode == VynGlobal.eLanguageMode.ENG)
        {
            const float side = 170;
            const float wideSide = 190;
            // A small card at X 170 or -170 moves to 190 or -190, keeping its side; any other X
            // stays.
            if (!reward.bigSize && MathF.Abs(place.X) == side)
                place.X = MathF.CopySign(wideSide, place.X);
            // The shifted X goes back into the caller's array. A later call with the same array
            // finds 190 instead of 170 and leaves it, so the cards don't wander. The Y of -247 or
            // -494 is used for the copy alone.
            reward = reward with { position = place };
            place = reward.bigSize ? new Vector2(0, -494) : new Vector2(place.X, -247);
        }
        var card = Copy(rewardTemplate, reward.displayPage, place, reward.scale);
        card.SetInfo(reward.type, reward.id, reward.count, reward.bigSize ? LayoutSize.Big : LayoutSize.Small, true);
    }

    private void Place(Tutorial lesson)
    {
        var entry = Copy(tutorialTemplate, lesson.displayPage, lesson.position, lesson.scale);
        entry.SetInfo(lesson.id, lesson.title, lesson.comment);
        // On the screen's own chain: the page itself goes away.
        PyxEventListener.Get(entry.btnReplay).runClick = _ => onPlayTutorial(entry);
    }

    private IEnumerator onPlayTutorial(TutorialHandler entry)
    {
        // An id below 1 has no lesson to play: the click does nothing and the page stays open.
        if (entry.tutorialID < 1)
            yield break;
        Hide();
        // The profile's lesson is about its page of ranks.
        if (PanelManager.Instance.PanelIsActive(ProfileName))
        {
            // The mode is set before the panel is marked dirty, so that its refresh can find the
            // new value.
            PanelPlayerInfo.PlayerInfoMode = PanelPlayerInfo.ePlayerInfoMode.Rank;
            PanelManager.Instance.MarkPanelDirty(ProfileName);
        }
        yield return entry.coReplayTutorial();
    }

    private T Copy<T>(T model, int page, Vector2 place, float scale) where T : Component
    {
        var copy = model.Object.Copy(contentTransform);
        copy.LocalPosition = new Vector3(place, 0);
        copy.LocalScale = new Vector3(scale, scale, 1);
        // Being noted here lets SetContent switch the copy and the next SetInfo destroy it; a copy
        // left out would stand on all chapters.
        pageObjects.Add((page, copy));
        copy.Active = true;
        return copy.Get<T>()!;
    }
}
