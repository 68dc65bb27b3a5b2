using System.Globalization;
using System.Numerics;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Framework;
using Runemarch.Client.Fx;
using Runemarch.Client.Net;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Battle;

// Whose turn it is, and how much of it is left.
public sealed partial class PanelBattle
{
    private const int Unlimited = 999;
    private const int LastSeconds = 9;
    private const int LastTurnBeforeSuddenDeath = 20;

    public Label lbRound = null!;
    public Label lbRoundTime = null!;
    public ParticleSystem timeUpExplosion = null!;
    public SoundSource timeUpSound = null!;
    public MeshProgress progressL = null!;
    public MeshProgress progressR = null!;
    public SoundSource progressAudio = null!;

    /// <summary>How much larger the seconds are as each of the last ones runs out, from 1 to 0.</summary>
    public Curve curveRoundTime = Curve.Flat((0, 0), (0.6f, 0), (1, 1));

    public SceneObject CountDown = null!;
    public Sprite spCountDnNum = null!;
    public SceneObject suddenDeath = null!;
    public SceneObject suddenDeathModeFx = null!;

    private bool updateTurnTimeLate;
    private bool exploded;
    private int countDonwTurnNumber;

    /// <summary>The seconds are shown while players act against the clock, whoever they are.</summary>
    public void UpdateTurnTimeObject() => SetTimeLabelActive(Battle.GetTurnRemainSeconds() is >= 0 and not Unlimited);

    public void SetTimeLabel(string text) => lbRoundTime.Text = text;

    public void SetTimeLabelActive(bool active) => lbRoundTime.Object.Active = active;

    public void UpdateTurnTime()
    {
        // Once more after the label has gone: that puts the bars away.
        var isHidden = !lbRoundTime.Object.Active;
        if (isHidden && updateTurnTimeLate)
            return;
        updateTurnTimeLate = isHidden;
        if (Battle.GetTurnRemainSeconds() is >= 0 and not Unlimited and var seconds)
            ShowSeconds(seconds);
        ShowLastSeconds(Battle.GetTurnRemainSecondsF() - 1);
    }

    /// <summary>How many turns are left, towards the end of a battle.</summary>
    public void UpdateCountDown()
    {
        var (turn, last) = (BattleGlobal.Instance.CurSubTurnNumber, BattleGlobal.Instance.CurStageData?.turn ?? 0);
        if (countDonwTurnNumber == turn)
            return;
        countDonwTurnNumber = turn;
        if (!HasSuddenDeath)
        {
            if (turn + 5 >= last)
                ShowCountDown(last - turn + 1);
        }
        else if (turn > LastTurnBeforeSuddenDeath)
        {
            CountDown.Active = false;
        }
        else if (turn + 14 >= last)
        {
            ShowCountDown(last - turn - 9);
        }
    }

    public void UpdateSuddenDeath()
    {
        var turn = BattleGlobal.Instance.CurSubTurnNumber;
        if (suddenDeathModeFx.Active || !HasSuddenDeath || turn <= LastTurnBeforeSuddenDeath)
            return;
        suddenDeath.Active = turn == LastTurnBeforeSuddenDeath + 1;
        suddenDeathModeFx.Active = true;
    }

    private static bool HasSuddenDeath => ManagerMatch.Instance.isPVPMode || ManagerMatch.Instance.isAdventureMode;

    private static string CountDownNumSprite(int num) => $"countDown{num}";

    private void ShowCountDown(int turns)
    {
        spCountDnNum.SpriteName = CountDownNumSprite(turns);
        CountDown.Active = true;
    }

    private void ShowSeconds(int seconds)
    {
        lbRoundTime.Text = seconds.ToString(CultureInfo.InvariantCulture);
        lbRoundTime.Color = seconds switch
        {
            > LastSeconds => new Color(0.537f, 0.792f, 0.29f),
            > 3 => new Color(1, 1, 0.188f),
            _ => new Color(1, 0.188f, 0.188f),
        };
        if (seconds > 0)
            exploded = false;
        else if (!exploded && Battle.isPlayerControl && !timeUpExplosion.IsPlaying)
            Explode();
    }

    private void Explode()
    {
        exploded = true;
        timeUpExplosion.Play();
        timeUpSound.Volume = ClientPrefs.VolumeSfx;
        timeUpSound.Play();
        Battle.Shake(0.5f, 1);
    }

    /// <param name="left">Seconds to the last one; less than ten fill the bars.</param>
    private void ShowLastSeconds(float left)
    {
        var isLast = left is > 0 and < 10;
        var pulse = isLast ? 1 + curveRoundTime.Evaluate(left - MathF.Floor(left)) : 1;
        lbRoundTime.Object.LocalScale = new Vector3(pulse);
        progressL.Alpha = progressR.Alpha = isLast ? 1 - Math.Clamp(left - LastSeconds, 0, 1) : 0;
        progressL.Value = progressR.Value = isLast ? Math.Clamp(1 - left / LastSeconds, 0, 1) : 0;
        if (!isLast)
        {
            progressAudio.Stop();
        }
        else if (left < LastSeconds && !progressAudio.IsPlaying)
        {
            progressAudio.Volume = ClientPrefs.VolumeSfx;
            progressAudio.Play();
        }
    }
}
