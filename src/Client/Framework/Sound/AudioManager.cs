/*
 * Runs music and effects as routines that OnFrame steps once a frame. The executer's own chain
 * carries the music: PlayBgm clears it and queues coPlayList, which fades out the old piece
 * through coFadeOut, then loads and repeats the new one. Effects share one source and play at once
 * when their clip is loaded; otherwise coPlayDelayed waits for it on a chain beside the music.
 * Effects with a channel number queue on a lane, which coPlayOnLane holds for the length of the
 * clip.
 */
using System.Collections;
using Runemarch.Engine;

namespace Runemarch.Client.Framework;

public enum AudioSourceType
{
    Bgm = 0,
    Sfx = 1,
    Voice = 2,
}

/// <summary>Plays the music, which fades from one piece to the next and repeats, and the sound effects.</summary>
public sealed class AudioManager : SingletonBase<AudioManager>
{
    /// <summary>
    /// Fades end at this level, and effects are skipped while their source is below it.
    /// </summary>
    private const float Silent = 0.01f;
    private const float FadeSeconds = 1;

    /// <summary>An effect that comes later than this is worse than none.</summary>
    private const int LatestStart = 750;

    /// <summary>Its own chain carries the music, the chains beside it the effects.</summary>
    public readonly PyxCoroutineExecuter CoroutineWorker = new();

    /// <summary>
    /// A lane that has run empty leaves the executer's list but stays here, and joins the list
    /// again with its next effect.
    /// </summary>
    private readonly Dictionary<int, PyxCoroutine> AudioChannel = [];

    private SoundSource mBgmSource = null!;
    private SoundSource mSfxSource = null!;
    private SoundSource mVoiceSource = null!;
    private float mBgmVolume = 1;
    private string mBgmName = "";
    /// <summary>
    /// Set from StopBgm until the next PlayBgm, so that asking for the same piece during its last
    /// fade starts it again.
    /// </summary>
    private bool endsInSilence;

    public void SetVolume(AudioSourceType audioType, float v)
    {
        v = Math.Clamp(v, 0, 1);
        // Kept apart from the source's volume, which a running fade overwrites; coFadeOut puts
        // this value back at its end.
        if (audioType == AudioSourceType.Bgm)
            mBgmVolume = v;
        if (audioType == AudioSourceType.Sfx)
            InterfaceSound.Volume = v;
        if (SourceOf(audioType) is { } source)
            source.Volume = v;
    }

    public float GetVolume(AudioSourceType audioType) =>
        audioType == AudioSourceType.Bgm ? mBgmVolume : SourceOf(audioType)?.Volume ?? 0;

    /// <summary>Fades out what plays and then repeats this piece until another one is asked for.</summary>
    public void PlayBgm(string clipName)
    {
        if (clipName.Length == 0 || (mBgmSource.IsPlaying && !endsInSilence && clipName == mBgmName))
            return;
        mBgmName = clipName;
        endsInSilence = false;
        // Drops only the music chain; lanes and delayed effects go on.
        CoroutineWorker.ClearTask();
        CoroutineWorker.AddOrderedTask(coPlayList([clipName]));
    }

    public void StopBgm()
    {
        endsInSilence = true;
        CoroutineWorker.ClearTask();
        CoroutineWorker.AddOrderedTask(coFadeOut());
    }

    /// <summary>Plays an effect now, or as soon as it is loaded, if that is soon.</summary>
    public void PlaySfx(string clipName, float volume = 1)
    {
        if (!CanHear(clipName))
            return;
        if (PyxAssetManager.Instance.TryLoadObject<SoundClip>(clipName, null, out var clip))
            PlayOneShot(mSfxSource, clip, volume);
        else
            CoroutineWorker.AddParalleledTask(coPlayDelayed(mSfxSource, Time.Ticks, clipName, volume));
    }

    /// <summary>Queues an effect on a lane: those of one lane follow each other.</summary>
    public void PlaySfx(string clipName, int channel, float volume)
    {
        if (!AudioChannel.TryGetValue(channel, out var lane))
            AudioChannel[channel] = lane = CoroutineWorker.NewParalleledTask();
        lane.AddOrderedTask(coPlayOnLane(clipName, volume));
    }

    /// <summary>
    /// Effects still loading or queued on a lane are not cancelled and can play afterwards.
    /// </summary>
    public void StopSfx() => mSfxSource.Stop();

    protected override void OnCreated()
    {
        var sources = new SceneObject("Source", Object);
        mBgmSource = sources.Add<SoundSource>();
        mSfxSource = sources.Add<SoundSource>();
        mVoiceSource = Object.Add<SoundSource>();
    }

    protected override void OnFrame() => CoroutineWorker.Update();

    private static void PlayOneShot(SoundSource source, SoundClip? clip, float volume)
    {
        if (clip is not null)
            source.PlayOneShot(clip, volume);
    }

    private SoundSource? SourceOf(AudioSourceType audioType) => audioType switch
    {
        AudioSourceType.Bgm => mBgmSource,
        AudioSourceType.Sfx => mSfxSource,
        AudioSourceType.Voice => mVoiceSource,
        _ => null,
    };

    private bool CanHear(string clipName) => clipName.Length > 0 && mSfxSource.Volume >= Silent;

    private IEnumerator coFadeOut()
    {
        // Starting from the present level lets a fade that replaces an interrupted one go on
        // without a jump.
        var from = mBgmSource.Volume;
        if (mBgmSource.IsPlaying && from >= Silent)
        {
            for (var t = Time.Delta; t < FadeSeconds; t += Time.Delta)
            {
                // The fade lasts one second, so t is also the fraction done: from 1, at t = 0.5,
                // the volume is 1 - 0.99 * 0.5 = 0.505.
                mBgmSource.Volume = from + (Silent - from) * (float)t;
                yield return null;
            }
        }
        // Stops before the volume goes back up, or the old piece would be heard at full level
        // again.
        mBgmSource.Stop();
        mBgmSource.Volume = mBgmVolume;
    }

    private IEnumerator coPlayList(string[] clipNames)
    {
        yield return coFadeOut();
        // With one name the index stays (0 + 1) % 1 = 0, which repeats the piece.
        for (var i = 0; clipNames.Length > 0; i = (i + 1) % clipNames.Length)
        {
            var request = PyxAssetManager.Instance.LoadObjectAsync<SoundClip>(clipNames[i]);
            if (request is not null)
                yield return request;
            mBgmSource.Clip = request?.GetAsset<SoundClip>();
            if (mBgmSource.Clip is not null)
            {
                // The source has to stop by itself, because the wait below takes that as the end
                // of the piece.
                mBgmSource.Looping = false;
                mBgmSource.Play();
            }
            // Without this wait, a clip that can't be requested would keep the loop spinning
            // within a single step.
            yield return null;
            while (mBgmSource.Clip is not null && (!mBgmSource.IsActiveAndEnabled || mBgmSource.IsPlaying))
                yield return null;
        }
    }

    private IEnumerator coPlayDelayed(SoundSource source, int askedAt, string clipName, float volume)
    {
        var request = PyxAssetManager.Instance.LoadObjectAsync<SoundClip>(clipName);
        while (request is { isDone: false })
        {
            yield return null;
            // The unchecked difference holds across an overflow of the counter: asked at
            // int.MaxValue - 100 and now at int.MinValue + 199, it is 300.
            if (unchecked(Time.Ticks - askedAt) > LatestStart)
                yield break;
        }
        var clip = request?.GetAsset<SoundClip>();
        PlayOneShot(source, clip, volume);
        yield return PyxCoroutine.Return(clip);
    }

    private IEnumerator coPlayOnLane(string clipName, float volume)
    {
        // Checked when the effect's turn comes, so a volume changed since it was queued counts.
        if (!CanHear(clipName))
            yield break;
        if (PyxAssetManager.Instance.TryLoadObject<SoundClip>(clipName, null, out var clip))
        {
            PlayOneShot(mSfxSource, clip, volume);
        }
        else
        {
            // Lateness counts from the effect's turn on the lane, not from when it was queued.
            var delayed = coPlayDelayed(mSfxSource, Time.Ticks, clipName, volume);
            yield return delayed;
            // A clip that came too late leaves no result, so this is null and the lane moves on at
            // once.
            clip = PyxCoroutine.GetResult<SoundClip>(delayed);
        }
        if (clip is not null)
            yield return new PyxWaitForSeconds((float)clip.Length);
    }
}
