using System.Numerics;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Framework;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Battle;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;
using static Runemarch.Client.Battle.Flow.SceneBattle;

namespace Runemarch.Client.Ui.Tutorial;

// What the scripts show with: messages, the ring, two fingers, the list of tasks and voices.
// Ring and finger are told what to lie on, not where, so they follow the board and the display in every window.
public sealed partial class PanelBattleTutorial
{
    private const float Move = 0.35f;
    private const float RingAway = 25;

    /// <summary>A ring that is asked for this size keeps the one that it has.</summary>
    private const float SameSize = 1.8f;

    private static readonly Color gray = new(0.66f, 0.66f, 0.66f);

    /// <summary>Its tip shows what to press.</summary>
    public SceneObject FingerTeacher = null!;

    /// <summary>Says that a tap goes on.</summary>
    public SceneObject ShowFinger = null!;
    public SceneObject[] ShowDot = [];

    /// <summary>Points at the end of the turn while that is the step.</summary>
    public SceneObject EndTurnTeacher = null!;

    /// <summary>A few words beside the ring.</summary>
    public Label TeachText = null!;
    public SceneObject StepFocus = null!, HealLandGrid = null!, BlackBack = null!;

    public mssionNote[] missionData = [];
    public Grid gridMission = null!;
    public SceneObject fxMission = null!, fxMissionDone = null!, MissionSword = null!, MissionLine = null!;

    public PYXUIPlaysound[] big5TutSoundLevel01 = [], big5TutSoundLevel02 = [], big5TutSoundLevel03 = [], big5TutSoundLevel04 = [], big5TutSoundLevel05 = [];
    public PYXUIPlaysound[] enTutSoundLevel01 = [], enTutSoundLevel02 = [], enTutSoundLevel03 = [], enTutSoundLevel04 = [], enTutSoundLevel05 = [];

    private bool isFocusIn;
    private int _message;

    public enum etutSoundMode
    {
        None,
        BIG5,
        ENG,
    }

    private static PanelBattle Hud => PanelManager.Instance.GetPanel<PanelBattle>(PanelBattle.PanelName)!;

    private Tweens Tweens => Object.Host!.Tweens;

    private Vector3 Taught => TaughtCell(eMessageStep) is { } cell ? Cell(cell.x, cell.y) : Vector3.Zero;

    /// <summary>The finger comes when the ring has closed, and with it the words, if there are any.</summary>
    public void showFocusWithFinger(Vector3 _focusPos, float _scale, Vector3? _fingerPos = null, string? _label = null, bool _isbottom = false)
    {
        Hide(FingerTeacher);
        Focus(_focusPos, new Vector3(_scale), 20, 0);
        At(Move, () =>
        {
            if (_label is not null)
                Teach(_label, _focusPos + new Vector3(0, _isbottom ? -162 : _scale > 3 ? 261 : 144, 0));
            PutFinger(_fingerPos ?? _focusPos);
        });
    }

    /// <summary>Says a line of a level from 1 to 5, if the mode is that of the player's language and the layout has the line.</summary>
    public void TutSoundPlayer(int level, int SoundID, etutSoundMode soundMode)
    {
        PYXUIPlaysound[][] levels = (soundMode, VynGlobal.Instance.languageMode) switch
        {
            (etutSoundMode.ENG, VynGlobal.eLanguageMode.ENG) =>
                [enTutSoundLevel01, enTutSoundLevel02, enTutSoundLevel03, enTutSoundLevel04, enTutSoundLevel05],
            (etutSoundMode.BIG5, VynGlobal.eLanguageMode.BIG5 or VynGlobal.eLanguageMode.CHS) =>
                [big5TutSoundLevel01, big5TutSoundLevel02, big5TutSoundLevel03, big5TutSoundLevel04, big5TutSoundLevel05],
            _ => [],
        };
        levels.ElementAtOrDefault(level - 1)?.ElementAtOrDefault(SoundID)?.PlaySingle();
    }

    private Vector3 Cell(int x, int y) => Object.ToLocalPoint(SceneBattle.Instance.WorldToGridPoint(Map.Instance.MapToWorldPoint(new MapVector(x, y), 1)));

    private static Vector3 Between(Vector3 one, Vector3 other) => (one + other) / 2;

    private Vector3 PlaceOf(SceneObject control) => Object.ToLocalPoint(control.Position) with { Z = 0 };

    /// <summary>A step's timer. It belongs to the finger, and stops with it, or with a lesson that a lost link has ended.</summary>
    private void At(float seconds, Action act) => Tweens.Call(
        seconds,
        () =>
        {
            if (Current == this)
                act();
        },
        FingerTeacher);

    private void StopFinger() => Tweens.Stop(FingerTeacher);

    /// <summary>The first one lets the board be seen for a while, and can't be tapped away at once.</summary>
    private void showMessage(int _step)
    {
        _message = _step;
        var message = Messages[_step];
        Hide(Messages);
        Show(message);
        Tweens.Stop(message);
        message.LocalScale = Vector3.Zero;
        var popIn = message.ScaleTo(1, 0.4f).SetEase(Ease.OutBack);
        if (_step > 0)
            return;
        popIn.SetDelay(2.6f);
        At(3, () => Pointer(1));
        At(4.5f, () => Show(allcollider));
    }

    private void closeMessage(int _step)
    {
        Hide(FingerTeacher, TeachText.Object);
        Tweens.Stop(Messages[_step]);
        Messages[_step].ScaleTo(0, 0.3f).SetEase(Ease.InBack);
        tutorialMessageOn = false;
    }

    /// <summary>At the corner of the message that is up.</summary>
    private void Pointer(float delay = 0) => showDotFinger(Messages[_message].LocalPosition + new Vector3(290, -74, 0), delay);

    private void showDotFinger(Vector3 _pos, float _delay) => Tweens.Call(_delay + 0.5f, () => (ShowFinger.LocalPosition, ShowFinger.Active) = (_pos, true), ShowFinger);

    private void HideDotFinger()
    {
        Tweens.Stop(ShowFinger);
        Hide([ShowFinger, .. ShowDot]);
    }

    private void showFocus(Vector3 _pos, float _scale, float _delay = 0) => Focus(_pos, new Vector3(_scale), RingAway, _delay);

    private void Teach(string words, Vector3 place) => (TeachText.Text, TeachText.Object.LocalPosition, TeachText.Object.Active) = (words, place, true);

    private void Focus(Vector3 place, Vector3 scale, float from, float delay)
    {
        Tweens.Stop(StepFocus);
        if (!isFocusIn)
            (StepFocus.Active, StepFocus.LocalPosition, StepFocus.LocalScale) = (true, place, new Vector3(from));
        if (!isFocusIn || scale.X != SameSize)
            StepFocus.ScaleTo(scale, Move).SetEase(Ease.Linear).SetDelay(isFocusIn ? 0 : delay);
        StepFocus.MoveLocalTo(place, Move).SetEase(Ease.Linear);
        isFocusIn = true;
    }

    /// <summary>However large the ring grows, the corners of a wide window would stay dark.</summary>
    private void outFocus()
    {
        Tweens.Stop(StepFocus);
        StepFocus.ScaleTo(RingAway, 0.2f).SetEase(Ease.Linear).OnComplete(() => Hide(StepFocus));
        isFocusIn = false;
        Hide(FingerTeacher, TeachText.Object);
    }

    /// <summary>The hand comes from where there is room for it.</summary>
    private void PutFinger(Vector3 tip)
    {
        var side = tip.X > 200 ? -1 : 1;
        FingerTeacher.LocalEuler = new Vector3(0, 0, side * (tip.Y < -450 ? 150 : 20));
        (FingerTeacher.LocalPosition, FingerTeacher.Active) = (tip, true);
    }

    private void MissionSet(params int[] texts)
    {
        for (var i = 0; i < missionData.Length; i++)
        {
            var note = missionData[i];
            note.Mission.Active = i < texts.Length;
            (note.lbMission.Text, note.lbMission.Color) = (i < texts.Length ? GetUIString(texts[i]) : "", gray);
        }
        gridMission.Reposition();
        (MissionSword.Active, MissionSword.LocalScale) = (false, Vector3.Zero);
        MissionLine.LocalScale = Vector3.UnitX;
        Replay(fxMission);
    }

    private void MissionShow(int clearMission)
    {
        for (var i = clearMission; i < missionData.Length; i++)
            missionData[i].lbMission.Color = i == clearMission ? Color.White : gray;
        Tweens.Stop(MissionSword);
        Tweens.Stop(MissionLine);
        MissionSword.SetParent(missionData[clearMission].Mission, keepWorldPose: false);
        (MissionSword.Active, MissionSword.LocalPosition, MissionLine.LocalScale) = (true, new Vector3(14, 0, 0), Vector3.UnitX);
        MissionSword.ScaleTo(1, 0.3f).SetEase(Ease.OutBack).OnComplete(() => MissionLine.ScaleTo(1, 1, 0.3f));
        Replay(fxMissionDone);
    }

    private void MissionClear() => MissionLine.ScaleTo(1, 0, 0.5f).OnComplete(() => MissionSword.ScaleTo(0, 0.5f).SetEase(Ease.InBack));

    private void MissionHide()
    {
        foreach (var note in missionData)
            Hide(note.Mission);
    }

    private static void Replay(SceneObject effect)
    {
        effect.Active = false;
        effect.Active = true;
    }

    /// <summary>The two languages may count their lines apart.</summary>
    private void Voice(int chinese, int? english = null, int? level = null)
    {
        level ??= Stage - FirstLesson + 1;
        TutSoundPlayer(level.Value, chinese, etutSoundMode.BIG5);
        TutSoundPlayer(level.Value, english ?? chinese, etutSoundMode.ENG);
    }

    /// <summary>A row of the list of tasks.</summary>
    [SavedRecord]
    public sealed class mssionNote
    {
        public SceneObject Mission = null!;
        public Label lbMission = null!;
    }
}
