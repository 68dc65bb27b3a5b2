using System.Collections;
using System.Numerics;
using Runemarch.Client.Framework;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Shop;

// The light on its way round.
public sealed partial class PanelLottery
{
    private const int Slots = ManagerLottery.MAX_LOTTERY_CARD_NUM;
    private const int Laps = 10;
    private const float SweepStep = 0.1f;
    private const float ShakeStep = 0.025f;

    // What a turn with a full meter adds
    public SceneObject percentFullFxPlay = null!;
    public TweenComponent[] percentFullFxPlayTweener = [];
    public ParticleSystem[] percentFullFxPlayParticle = [];
    public PYXUIPlaysound seLotterySound = null!;

    private Vector3[] places = [];
    private int curChoice;

    private IEnumerable<SceneObject> Shaken => LotteryCard.Append(LotteryCardCur).Select(static cell => cell.Object);

    /// <summary>Each slot that the light passes on its way to the prize, and how long it stays there: ever longer.</summary>
    public static IEnumerable<(int Slot, float Seconds)> WayTo(int prize) => Enumerable.Range(0, Laps * Slots + prize)
        .Select(static step => (step % Slots, MathF.Max(0.01f, 1.5e-6f * (step % Slots + Slots * MathF.Pow(step / Slots, 4)))));

    /// <summary>Rises to nine tenths of the time, and falls in the last.</summary>
    private static float RndRateCurve(float x) => Math.Clamp(x <= 0.9f ? 1.111f * x : 1 - 10 * (x - 0.9f), 0, 1);

    /// <summary>However the last visit ended.</summary>
    private void PutRight()
    {
        foreach (var (index, cell) in Shaken.Index())
        {
            Object.Host!.Tweens.Stop(cell);
            cell.LocalPosition = places[index];
        }
        foreach (var cell in LotteryCard)
            cell.Object.LocalScale = Vector3.One;
        percentFullFxPlay.Active = false;
        SetBoard();
        ClearChoice();
        ShowButtons(true);
    }

    private void ClearChoice()
    {
        foreach (var cell in LotteryCard)
            cell.SetChioce(false);
        spriteChoice.Active = LotteryCardCur.Object.Active = false;
    }

    private void ShowButtons(bool areShown) => btnEnergy.Active = btnGold.Active = btnReset.Active = labelResetTip.Active = areShown;

    private void SetPlaying(bool isPlaying)
    {
        _IsPlaying = isPlaying;
        SetColliderEnable(!isPlaying);
        ShowButtons(!isPlaying);
        if (isPlaying)
            ClearChoice();
        spriteChoice.Active = true;
        LotteryCardCur.Object.Active = false;
    }

    private PyxWaitForSeconds Light(int slot, float seconds)
    {
        var cell = LotteryCard[curChoice = slot];
        spriteChoice.Position = cell.Position;
        LotteryCardCur.SetReardInfo(cell.RewardType, cell.RewardID, cell.RewardNum);
        cell.SetChioce(true);
        seLotterySound.Play();
        return new PyxWaitForSeconds(seconds);
    }

    private IEnumerator coSpin(bool isCharged)
    {
        SetPlaying(true);
        LotteryCardCur.Object.Active = true;
        if (isCharged)
            _ = CoroutineWorker + FullPercentEffect();
        foreach (var (slot, seconds) in WayTo(_RewardIdx))
        {
            yield return Light(slot, seconds);
            LotteryCard[slot].SetChioce(false);
        }
        yield return Light(_RewardIdx, 0.5f);
        SetPlaying(false);
    }

    /// <summary>The wheel shakes harder and harder, and every prize that the light touches turns into the one that is won.</summary>
    private IEnumerator FullPercentEffect()
    {
        var duration = WayTo(_RewardIdx).Sum(static step => step.Seconds) + 2.5f;
        foreach (var tween in percentFullFxPlayTweener)
            tween.duration = duration;
        foreach (var sparks in percentFullFxPlayParticle)
            sparks.StartDelay = duration - 0.5f;
        percentFullFxPlay.Active = false;
        percentFullFxPlay.Active = true;
        TweenComponent.RestartAll(percentFullFxPlay);
        for (var start = Time.Now; _IsPlaying;)
        {
            Shake(RndRateCurve((float)(Time.Now - start) / duration), ShakeStep);
            yield return new PyxWaitForSeconds(ShakeStep);
            yield return null;
            if (curChoice != _RewardIdx)
                LotteryCard[curChoice].SetReardInfo(Wheel.GetCard(_RewardIdx));
        }
        Shake(0, 0.1f);
        SetBoard();
        yield return new PyxWaitForSeconds(3);
        percentFullFxPlay.Active = false;
    }

    private void Shake(float strength, float seconds)
    {
        foreach (var (index, cell) in Shaken.Index())
        {
            var way = World.Current.Chance.InUnitCircle() * strength * (index < Slots ? 10 : 20);
            cell.MoveLocalTo(places[index] + new Vector3(MathF.Round(way.X), MathF.Round(way.Y), 0), seconds);
        }
    }

    /// <summary>The light takes the old prizes away, and brings the new ones on its way back.</summary>
    private IEnumerator coSweep()
    {
        SetPlaying(true);
        for (var slot = 0; slot < Slots; slot++)
            yield return coPass(slot, Vector3.Zero);
        yield return new PyxWaitForSeconds(SweepStep);
        _isResetOK = true;
        MarkUIDirty();
        for (var slot = Slots - 1; slot >= 0; slot--)
            yield return coPass(slot, Vector3.One);
        SetPlaying(false);
        spriteChoice.Active = false;
        HoldBack(false);
        yield return new PyxWaitForSeconds(0.5f);
    }

    private IEnumerator coPass(int slot, Vector3 scale)
    {
        yield return Light(slot, SweepStep);
        LotteryCard[slot].SetChioce(false);
        LotteryCard[slot].Object.LocalScale = scale;
    }
}
