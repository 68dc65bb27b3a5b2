using System.Numerics;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Battle;

// The block that ends the turn. It turns over when the other side moves, lights up when the own turn comes, and shakes when there
// is nothing left to do but to press it.
public sealed partial class PanelBattle
{
    private const int TheirTurnText = 21;
    private const int EndTurnTextNo = 22;
    private const int AboutToEnd = 10;
    private const float CaptionTurns = 0.24f;

    private static readonly Vector3 inward = new(-90, 0, 0);
    private static readonly Color theirColor = new(0.4f, 0.4f, 0.4f);
    private static readonly Color waitingColor = new(0.55f, 0.55f, 0.55f);
    private static readonly Color myColor = new(0.208f, 0.412f, 0.694f);
    private static readonly Color lostColor = new(0.5f, 0.5f, 0.5f);
    private static readonly Color red = new(1, 0, 0);
    private static readonly Color lightRed = new(1, 0.4f, 0.4f);

    public SceneObject UIBtnTurn = null!;
    public TweenColor EndTurnTween_hover = null!;
    public SceneObject EndTurnBlock = null!;
    public Label EndTurnText = null!;
    public ParticleSystem EndTurn_light = null!;
    public TweenColor EndTurnTween_light = null!;
    public TweenColor EndTurnTween_light_oppo = null!;
    public Widget EndTurn_fx = null!;
    public Widget EndTurn_fx1 = null!;
    public Widget EndTurn_fx_oppo = null!;
    public SceneObject EndTurn_ableFx = null!;
    public TweenColor EndTurnTween_fx = null!;
    public TweenColor EndTurnTween_fx_oppo = null!;
    public ParticleSystem[] EndTurn_ps = [];
    public ParticleSystem[] EndTurn_ps_oppo = [];
    public SceneObject endTurnTitleFx = null!;

    /// <summary>The own turn begins: a banner, with its words as pictures or letters.</summary>
    public SceneObject turnEffect = null!;
    public SceneObject turnText_CHT = null!;
    public SceneObject turnText_EN = null!;

    /// <summary>Shades what no unit can walk on while the player decides.</summary>
    public SceneObject? noWalkableArea;

    public TweenAlpha heroPrepareBlack = null!;
    public PYXUIPlaysound seTurnStart = null!;
    public PYXUIPlaysound seTurnEnd = null!;
    public PYXUIPlaysound seFinish = null!;

    private Animator EndTurnAnim = null!;
    private Sequence? _turnEffect;
    private TurnState _turnEffectState;
    private bool _initMsg;

    /// <summary>The server has ended the turn that is shown: who was away sees it pass.</summary>
    private static bool IsTurnOver => BattleGlobal.Instance is { MyPlayer: { } player } battle && player.closedTurn >= battle.CurSubTurnNumber;

    private enum TurnState
    {
        None = 0,
        Theirs = 1,
        Waiting = 2,
        Mine = 3,
        Ending = 4,
    }

    public void SetEndTurnLabel(string text, Color color)
    {
        const float bright = 0.8f;
        (EndTurnText.Text, EndTurnText.Color) = (text, color);
        // The block is light: a bright caption needs an edge.
        EndTurnText.Effect = color.R > bright ? TextEffect.Outline : TextEffect.None;
    }

    public void SetHeroPrepareBlack(bool state) => heroPrepareBlack.Play(state);

    public void UpdateTurnEffect()
    {
        if (!BattleGlobal.IsTouched())
            return;
        if (!_initMsg && BattleGlobal.Instance.CurSubTurnNumber == 1 && !IsShown(PreparePanel))
        {
            _initMsg = true;
            // Nobody hears what is said into a recorded match.
            _showBtnMsg = PlaysWithOthers;
            MarkUIDirty();
        }
        if (IsTurnOver)
            turnEffect.Active = false;
        if (_turnEffect is { IsRunning: true } || EndTurnAnim.NormalizedTime < 0.99f)
            return;
        if (noWalkableArea is not null)
            noWalkableArea.Active = BattleGlobal.Instance.IsMyTurn && Battle.CurBattleState is PhaseState.HeroReborn or PhaseState.Hero;
        var next = NextTurnState();
        if (next == _turnEffectState)
            return;
        if (_turnEffectState != TurnState.None && next == TurnState.Theirs)
            seTurnEnd.Play();
        var showsTheirs = _turnEffectState == TurnState.Theirs;
        _turnEffectState = next;
        _turnEffect = Tweens.Sequence();
        Tweens.Complete(EndTurnText);
        Tweens.Stop(EndTurnText);
        switch (next)
        {
            case TurnState.Theirs:
                ShowTheirTurn(_turnEffect);
                break;
            case TurnState.Waiting:
                ShowWaiting(_turnEffect);
                break;
            case TurnState.Mine:
                ShowMyTurn(_turnEffect);
                break;
            default:
                ShowEnding(_turnEffect);
                break;
        }
        // A side without troops comes to its heroes at once.
        if (showsTheirs && next != TurnState.Waiting)
            TurnBackWithCaption(_turnEffect);
    }

    /// <summary>Before the battle the block says who moves first.</summary>
    public void prepareTimeBlockShow(bool _isMyFirst)
    {
        Calm();
        turnEffect.Active = false;
        EndTurn_light.Play();
        Flare(EndTurnTween_light_oppo);
        Emit(EndTurn_ps, false);
        StopGlows();
        EndTurn_fx.FadeTo(0, 0.25f);
        Tweens.Call(CaptionTurns, () =>
        {
            ShowCaptionInFront();
            endTurnTitleFx.Active = false;
            endTurnTitleFx.Active = _isMyFirst;
        }, EndTurnText);
        TurnBack();
        seTurnEnd.Play();
    }

    private TurnState NextTurnState()
    {
        var (battle, phase) = (BattleGlobal.Instance, Battle.CurBattleState);
        if (Tutorial is { isEndturnRed: true } tutorial)
        {
            tutorial.isEndturnRed = false;
            return TurnState.Ending;
        }
        // A watching client waits behind the phase in which the player acts.
        if (!battle.IsMyTurn || phase > (SceneBattle.isNotMainPlayer ? PhaseState.HeroAfterTurn : PhaseState.Hero))
            return TurnState.Theirs;
        if (phase < PhaseState.HeroBeforeTurn || battle.MyPlayer?.isLose() == true)
            return TurnState.Waiting;
        if (_turnEffectState == TurnState.Ending)
            return TurnState.Ending;
        var isEnding = phase == PhaseState.Hero && Battle.isReadyForTurn
            && (battle.IsMyTurnDone || Battle.GetTurnRemainSeconds() <= AboutToEnd);
        return isEnding ? TurnState.Ending : TurnState.Mine;
    }

    private void ShowTheirTurn(Sequence steps)
    {
        Calm();
        turnEffect.Active = false;
        EndTurn_light.Play();
        Flare(EndTurnTween_light_oppo);
        EndTurnAnim.Play("turn");
        Emit(EndTurn_ps, false);
        StopGlows();
        steps.Insert(0, EndTurn_fx.FadeTo(0, 0.25f));
        steps.InsertCallback(CaptionTurns, () =>
        {
            SetEndTurnLabel(GetUIString(TheirTurnText), theirColor);
            ShowCaptionOnBack();
        });
    }

    private void ShowWaiting(Sequence steps)
    {
        Calm();
        TurnBack();
        Emit(EndTurn_ps, false);
        Emit(EndTurn_ps_oppo, false);
        StopGlows();
        steps.Insert(0, EndTurn_fx_oppo.FadeTo(0, 0.25f));
        steps.InsertCallback(CaptionTurns, () =>
        {
            SetEndTurnLabel(GetUIString(EndTurnTextNo), waitingColor);
            ShowCaptionInFront();
        });
    }

    private void TurnBackWithCaption(Sequence steps)
    {
        TurnBack();
        steps.InsertCallback(CaptionTurns, ShowCaptionInFront);
    }

    private void ShowMyTurn(Sequence steps)
    {
        Calm();
        Flare(EndTurnTween_light);
        Emit(EndTurn_ps_oppo, false);
        StopGlows();
        steps.Insert(0, EndTurn_fx.FadeTo(0, 0.25f));
        steps.InsertCallback(0.63f, () =>
        {
            Emit(EndTurn_ps, true);
            SetEndTurnLabel(GetUIString(EndTurnTextNo), BattleGlobal.Instance.MyPlayer?.isLose() == true ? lostColor : myColor);
        });
        if (SceneBattle.isNotMainPlayer || IsTurnOver)
            return;
        Restart(turnEffect);
        seTurnStart.Play();
    }

    private void ShowEnding(Sequence steps)
    {
        EndTurnTween_fx.style = TweenComponent.Style.Loop;
        Flare(EndTurnTween_fx);
        var (scale, place) = (EndTurnBlock.LocalScale, EndTurnBlock.LocalPosition);
        steps.Insert(0, EndTurnBlock.ScaleTo(new Vector3(2.2f, 2.2f, 1), 0.25f).SetEase(Ease.OutCubic));
        // It stands in a corner: large it would reach out of the picture.
        steps.Insert(0, EndTurnBlock.MoveLocalTo(place + inward, 0.25f).SetEase(Ease.OutCubic));
        steps.Insert(0.25f, EndTurnBlock.MoveLocalTo(place, 0.1f).SetEase(Ease.InCubic));
        steps.InsertCallback(0.25f, () => EndTurn_fx1.Alpha = 1);
        steps.Insert(0.25f, EndTurnBlock.ScaleTo(scale, 0.1f).SetEase(Ease.InCubic));
        steps.InsertCallback(0.35f, () =>
        {
            EndTurn_ableFx.Active = true;
            Tweens.Value(EndTurnText, static () => 0f, v => EndTurnText.Color = Color.Lerp(red, lightRed, v), 1f, 0.5f).SetLoops(-1, backAndForth: true);
        });
        steps.Insert(0.35f, Shake(place));
        if (Battle.GetTurnRemainSeconds() > AboutToEnd)
            seFinish.Play();
    }

    /// <summary>Jolts up and to the right, less and less.</summary>
    private Tween Shake(Vector3 home)
    {
        const int last = 19;
        const float strength = 20;
        var chance = World.Current.Chance;
        var points = new Vector3[last + 1];
        Array.Fill(points, home);
        for (var i = 1; i < last; i++)
            points[i] += new Vector3(chance.Next(), chance.Next(), 0) * strength * (1 - (float)i / last);
        return Tweens.Value(EndTurnBlock, static () => 0f, v =>
        {
            var at = Math.Min((int)(last * v), last);
            EndTurnBlock.LocalPosition = Vector3.Lerp(points[at], points[Math.Min(at + 1, last)], last * v - at);
            EndTurnText.Text = GetUIString(EndTurnTextNo);
        }, 1f, 1).SetEase(Ease.Linear);
    }

    private void Calm()
    {
        EndTurn_fx1.Alpha = 0;
        EndTurn_ableFx.Active = endTurnTitleFx.Active = false;
    }

    private void StopGlows() => EndTurnTween_fx.Enabled = EndTurnTween_fx_oppo.Enabled = false;

    /// <summary>From the back, where the caption must stand until then.</summary>
    private void TurnBack()
    {
        ShowCaptionOnBack();
        EndTurnAnim.Play("turnback");
    }

    private void ShowCaptionInFront() => TurnCaption(1, new Vector3(0, -180, 0));

    private void ShowCaptionOnBack() => TurnCaption(-3, new Vector3(0, 0, -180));

    private void TurnCaption(float z, Vector3 angles)
    {
        EndTurnText.Object.LocalPosition = EndTurnText.Object.LocalPosition with { Z = z };
        EndTurnText.Object.LocalEuler = angles;
    }

    private static void Flare(TweenComponent tween)
    {
        tween.PlayForward();
        tween.ResetToBeginning();
    }

    private static void Emit(ParticleSystem[] effects, bool on)
    {
        foreach (var effect in effects)
            effect.Emits = on;
    }
}
