/*
 * Drives a gauge material through its level, tilt and wave values while stepping through a row of
 * textures. UpdateDo first reads the device's motion, then lets one state advance: Start runs from
 * the middle to the target, SetValue moves on from the present level, Shake sloshes in place. A
 * slosh begins only when no other state runs. SetValue picks the state for a new level, and the
 * steps return to None when their pictures are through. The state and startTime are shared by them
 * all.
 */
using System.Collections;
using System.Numerics;
using Runemarch.Client.Fx;
using Runemarch.Engine;
using Runemarch.Engine.Drawing;

namespace Runemarch.Client.Ui.Kit;

/// <summary>Liquid in a flask. It runs to new levels, bubbles and sloshes, and stays level when the device is tilted.</summary>
public sealed class UIEnergyWater : UITextureAnimation
{
    public enum State
    {
        None = 0,
        Start = 1,
        SetValue = 2,
        Shake = 3,
    }

    private const float Half = 0.5f;
    private const float LevelPerSecond = 2;
    private const float Jolt = 0.9f;
    private const float FurthestTilt = 30;
    private const float SuddenTilt = 15;
    private const float HighestWave = 0.05f;

    private static readonly int progress = ShaderProperty.Id("_Progress");
    private static readonly int rotate = ShaderProperty.Id("_Rotate");
    private static readonly int wave = ShaderProperty.Id("_Wave");

    public Frames setValueFrames;
    public Frames shakeFrames;

    /// <summary>Of the picture on the same object, from the start on: so the liquid fades and is cut off with its screen.</summary>
    private Material? liquid;

    private float value;
    private float targetValue = Half;
    private int direction = 1;
    private bool shake;
    private bool continueShake;
    /// <summary>
    /// Starts at -1, so the first SetValue brings it to 0 and gets the opening run; later ones move
    /// from the present level.
    /// </summary>
    private int setValueCount = -1;
    private bool started;
    private float previousAngle = float.MinValue;

    public State state { get; private set; }

    /// <summary>
    /// Reads back a level that GetProgressColor turned into a grey; 0.25 gives a red of 0.25.
    /// </summary>
    public static float GetProgressValue(Color color) => color.R;

    public static Color GetProgressColor(float v) => Color.Lerp(Color.Black, Color.White, v);

    /// <param name="v">0 is empty, 1 full. The first level is reached from the middle, in a second.</param>
    public void SetValue(float v)
    {
        targetValue = v;
        if (++setValueCount == 0)
        {
            SetProgress(Half);
            Begin(State.Start);
            return;
        }
        (startTime, state, value) = (-1, State.SetValue, GetProgress());
        direction = value < v ? 1 : -1;
    }

    /// <summary>
    /// Leaves target and state alone, so a level move under way writes over it in its next step.
    /// </summary>
    public void SetValueImmediate(float v) => SetProgress(v);

    public void Shake(bool val) => continueShake = val;

    public float GetProgress() => liquid?.GetFloat(progress) ?? 0;

    public void SetProgress(float v) => liquid?.SetFloat(progress, Math.Clamp(v, 0, 1));

    public void SetTexture(Texture texture) => liquid?.MainTexture = texture;

    protected override void StartDo()
    {
        // Without a picture there is no material: writes are then skipped and GetProgress gives 0.
        if (Get<Picture>() is { } picture)
            picture.CustomMaterial = liquid = new Material("gauge");
        StartRoutine(coStartSoon());
        SetProgress(Half);
        if (textures.Length > 0)
            ShowFrame(0);
    }

    protected override void UpdateDo()
    {
        if (started && Object.Host!.Device.Motion is { } motion)
            Follow(motion);
        if ((shake || continueShake) && state == State.None)
            Begin(State.Shake);
        switch (state)
        {
            case State.Start:
                StepStart();
                break;
            case State.SetValue:
                StepLevel();
                break;
            case State.Shake:
                StepSlosh();
                break;
        }
    }

    private IEnumerator coStartSoon()
    {
        // The opening run starts even if no level was set, and then stays at the middle. A level
        // set earlier remains the target.
        yield return new WaitSeconds(0.1);
        Begin(State.Start);
    }

    private void Begin(State next) => (startTime, state) = (Time.Now, next);

    private void Follow(DeviceMotion motion)
    {
        var down = motion.Down;
        var angle = MathF.Atan2(down.X, -down.Y) * Angles.ToDegrees;
        // A device that lies flat has no telling tilt.
        var flat = Math.Clamp((MathF.Abs(down.Z) - 0.8f) * 5, 0, 1);
        // Lying flatter weakens the tilt: with a down.Z of 0.9 an angle of 40 counts as 20.
        var tilt = Math.Clamp(angle * (1 - flat), -FurthestTilt, FurthestTilt);
        // The starting value of previousAngle lies far below -720, so the first reading isn't
        // taken for a jerk.
        shake = motion.Acceleration.Length() > Jolt || (previousAngle > -720 && MathF.Abs(tilt - previousAngle) > SuddenTilt);
        // Covers a tenth of the way in a frame of 0.02 seconds; the cap at 1 keeps a long frame
        // from overshooting.
        liquid?.SetFloat(rotate, float.Lerp(liquid.GetFloat(rotate), tilt, Math.Min(1, (float)Time.Delta * 5)));
        previousAngle = tilt;
    }

    private void StepStart()
    {
        var frame = FramesPassed;
        var isOver = !loop && frame >= textures.Length;
        // Also after a frame so long that it skipped the end of the way.
        SetProgress(float.Lerp(Half, targetValue, isOver ? 1 : Math.Min(1, (float)(Time.Now - startTime))));
        if (isOver)
            (state, started) = (State.None, true);
        else
            ShowFrame(frame);
    }

    private void StepLevel()
    {
        var frame = Math.Min(FramesPassed % setValueFrames.Length + setValueFrames.begin, setValueFrames.end);
        value += (float)Time.Delta * direction * LevelPerSecond;
        // Passing the target turns the product negative, as with 0.81 on the way up to 0.8. The
        // level then snaps to the target, which makes the exact comparison below work.
        if (direction * (targetValue - value) <= 0)
            (value, direction) = (targetValue, 0);
        // Having arrived, the bubbles still play on to their last picture.
        if (value == targetValue && frame == setValueFrames.end)
            state = State.None;
        ShowFrame(frame);
        SetProgress(value);
    }

    private void StepSlosh()
    {
        var frame = Math.Min(FramesPassed + shakeFrames.begin, textures.Length);
        if (shake || continueShake)
        {
            // Goes round again while the shaking lasts; afterwards the pictures run on to the last
            // one, where the waves are flat.
            if (frame > shakeFrames.end)
                startTime = Time.Now;
        }
        else if (frame >= textures.Length - 1)
        {
            (state, frame) = (State.None, textures.Length - 1);
        }
        ShowFrame(frame);
    }

    /// <summary>The pictures hold the bubbles; the waves that go with them die down towards the last one.</summary>
    private void ShowFrame(int frame)
    {
        frame %= textures.Length;
        SetTexture(textures[frame]);
        // With ten textures the wave falls from 0.045 at frame 0 to 0 at frame 9.
        liquid?.SetVector(wave, new Vector4(HighestWave * (1 - (frame + 1f) / textures.Length), frame * 1.25f, 0, 0));
    }
}
