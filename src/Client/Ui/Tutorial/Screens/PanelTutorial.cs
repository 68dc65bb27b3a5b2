using System.Collections;
using System.Numerics;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Engine;
using Runemarch.Engine.Drawing;

namespace Runemarch.Client.Ui.Tutorial;

/// <summary>
/// Plays a group of the tutorial table over whatever is open. The player taps the tutorial's own button, anywhere, and
/// the screen beneath is told what to do; so there is no wrong place to tap.
/// </summary>
public sealed partial class PanelTutorial : PanelBase, ITutorialPlayer
{
    public const string PanelName = "Panel_tutorial";

    private static readonly WorldValue<bool> isComplete = new();

    private readonly Dictionary<SceneObject, Target> _followed = [];

    /// <summary>Of the way out, until a message is up.</summary>
    private Vector3 _corner;

    /// <summary>Dims all but a hole around its place.</summary>
    public SceneObject StepFocus = null!;

    /// <summary>Takes every touch while a step waits for one.</summary>
    public SceneObject Button = null!;

    /// <summary>They keep the player from the screen between the steps.</summary>
    public SceneObject[] Collider = [];
    public SceneObject SkipBtn = null!;

    public SceneObject Msgbox = null!, Message = null!, AutoPlayTip = null!;
    public Label lbMsgText = null!;
    public Sprite spMessageBG = null!;
    public TweenPosition Arrow = null!;

    public SceneObject FingerTeacher = null!, FingerNormal = null!, FingerClick = null!;
    public Label lbFingerText = null!;

    bool ITutorialPlayer.isTutorial => IsActive;

    /// <summary>What focus or finger shall lie on now, though it isn't shown.</summary>
    public IEnumerable<string> Missing => _followed.Values.Where(static target => target.Thing is null).Select(static target => target.Name);

    private Tweens Tweens => Object.Host!.Tweens;

    public static bool isTutorial() => PanelManager.Instance.PanelIsActive(PanelName);

    /// <summary>What the running step waits for has happened.</summary>
    public static void OnSetComplete() => isComplete.Value = true;

    void ITutorialPlayer.OnSetComplete() => OnSetComplete();

    /// <summary>A point counted from the top (1), from the bottom (2), from a thing (3 to 5) or from the middle.</summary>
    public static Vector3 OnResetPos(int anchorMode, Vector3 pos, Vector3 refpos) => anchorMode switch
    {
        1 => (pos + PanelFrame.GetTopAnchor()) with { Z = 0 },
        2 => (pos + PanelFrame.GetBottomAnchor()) with { Z = 0 },
        3 or 4 or 5 => (pos + refpos) with { Z = 0 },
        _ => pos,
    };

    /// <summary>
    /// The script begins at once, in the place of one that is playing, and runs on this panel: it comes to its end whatever
    /// becomes of its starter. The task only waits for that.
    /// </summary>
    public IEnumerator coPlayTutorial(int TutID)
    {
        CoroutineWorker.Clear();
        HidePointers();
        (SkipBtn.Active, SkipBtn.LocalPosition) = (false, _corner);
        Block(button: true, blockers: true);
        var rows = TutorialDataPacket.Instance.GetTutorial(TutID);
        if (rows is null)
            Log.Error("TutData is null! {0}", TutID);
        var script = CreateWorker();
        foreach (var step in (rows ?? []).Select(StepOf).OfType<IEnumerator>())
            script.AddOrderedTask(step);
        script.AddOrderedTask(coEnd());
        return coWhile(() => !script.isDone);
    }

    public void Skip()
    {
        CoroutineWorker.Clear();
        CoroutineWorker.AddOrderedTask(coEnd());
    }

    protected override void OnPanelAwake()
    {
        _corner = SkipBtn.LocalPosition;
        UIEventListener.Get(SkipBtn).onClick = OnSkipClick;
    }

    protected override void OnPanelStart()
    {
    }

    protected override void OnPanelEnable() => HidePointers();

    /// <summary>Buttons fly in, lists scroll and windows change: focus, finger and bubble stay on their things.</summary>
    protected override void OnLateFrame()
    {
        // On the edge of the paper it hides nothing that the tutorial is about.
        if (Msgbox.Active)
            SkipBtn.LocalPosition = Msgbox.LocalPosition + Message.LocalPosition + new Vector3(226, spMessageBG.Height / 2f, 0);
        if (MsgBubble.Object.Active)
            FollowSpeaker();
        foreach (var (pointer, target) in _followed)
        {
            if (!Tweens.IsRunning(pointer))
                pointer.LocalPosition = target.Place;
        }
    }

    protected override void OnPanelDisable()
    {
    }

    protected override void OnPanelDestroy()
    {
    }

    private static IEnumerator coWhile(Func<bool> holds)
    {
        while (holds())
            yield return null;
    }

    /// <summary>From the thing that the row names, or else from the edge that it names.</summary>
    private Vector3 Aim(SceneObject pointer, TutorialGameData row)
    {
        var pos = new Vector3(row.posX, row.posY, 0);
        _followed.Remove(pointer);
        return row.ui.Length == 0 ? OnResetPos(row.parm[0], pos, default) : (_followed[pointer] = new Target(row.ui, pos)).Place;
    }

    private void HidePointers()
    {
        _followed.Clear();
        foreach (var thing in (ReadOnlySpan<SceneObject>)[StepFocus, Msgbox, FingerTeacher, MsgBubble.Object, AutoPlayTip])
        {
            Tweens.Stop(thing);
            thing.Active = false;
        }
    }

    private void Block(bool button, bool? blockers = null)
    {
        Button.Active = button;
        foreach (var blocker in Collider)
            blocker.Active = blockers ?? blocker.Active;
    }

    private void OnSkipClick(SceneObject btn) => Skip();

    private IEnumerator coEnd()
    {
        _touches?.DetachAll();
        HideUI();
        yield break;
    }

    /// <summary>An object of the screen beneath, which may still be on its way.</summary>
    private sealed record Target(string Name, Vector3 Offset)
    {
        private const int FromThing = 5;

        private SceneObject? _thing;

        public SceneObject? Thing => _thing.OrNull() is { ActiveInHierarchy: true } ? _thing : _thing = Host.Current.FindObject(Name);

        public Vector3 Place => OnResetPos(FromThing, Offset, Thing?.Position * ScreenSpace.UnitsPerWorld ?? default);
    }
}
