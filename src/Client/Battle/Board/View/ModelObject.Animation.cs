using Runemarch.Engine;

namespace Runemarch.Client.Battle.Board;

/// <summary>
/// Animations play on whichever figure has a clip for them. One of them is the resting animation, which every other one
/// returns to. Two markers on the solid figure say when it turns to its target and when it drops its mask.
/// </summary>
public partial class ModelObject
{
    private const float MARKER_BACK = -0.3f;
    private const float MARKER_OUT = -0.7f;
    private const float TURN_TIME = 0.2f;
    private const float QUICK_DEATH = 1.25f;

    // By animation type.
    private static readonly int[] animHashes = [0, .. new[]
    {
        "idle", "attack", "hit", "knockback", "into", "skill1", "skill2", "skill3", "skill4", "show", "walk", "die",
    }.Select(Animator.Hash)];

    private readonly Dictionary<int, int> _animState = [];
    private Animator? _currentAnimator;
    private AnimParam _animPlaying;
    private AnimParam _waitForPlay;
    private bool _animChecked;
    private int _animLock;
    private float _speedLock = 1;
    private double _showTime = double.MaxValue;
    private bool _needShowAnim = true;
    private bool _show2D;
    private bool _switchTriggered = true;
    private bool _turnTriggered;
    private float _rotate;

    /// <summary>An animation has begun, or ended; both name it by its hash.</summary>
    public event Action<int>? onAnimStart;

    public event Action<int>? onAnimEnd;

    private readonly record struct AnimParam(int type, bool loop, float speed, bool interrupt);

    /// <summary>The state that an animation type plays; 0 for no type.</summary>
    public static int GetAnimHash(int type) => (uint)type < (uint)animHashes.Length ? animHashes[type] : 0;

    /// <summary>Plays an animation once and returns to the resting one, or makes it the resting one.</summary>
    public void SetAnim(int type, bool loop, float speed = 1, bool interrupt = false)
    {
        if (root is null)
            return;
        // Asking for the resting animation once ends it.
        if (type == _animLock && !loop)
            (type, loop, speed, interrupt) = (ANIM_DEF.IDLE, true, 1, false);
        // A hit doesn't cut the entrance.
        if (_animPlaying.type == ANIM_DEF.INTO && type == ANIM_DEF.HIT && type != _animLock && !interrupt)
            return;
        var hash = GetAnimHash(type);
        if (hash == 0)
            return;

        if (_animPlaying.type >= ANIM_DEF.ATK)
            OnAnimEnd(GetAnimHash(_animPlaying.type));
        if (loop)
            (_animLock, _speedLock) = (type, speed);
        else if (interrupt)
            (_animLock, _speedLock) = (0, 1);

        if (!root.ActiveInHierarchy)
        {
            SetNextAnim(_animLock, true, _speedLock, interrupt);
            _animPlaying = default;
        }
        else if (flat.Animator is null && solid.Animator is null)
        {
            _animPlaying = default;
            _currentAnimator = null;
        }
        else
        {
            _animPlaying = new AnimParam(type, loop, speed, false);
            _animChecked = false;
            SetAnimState(hash, speed);
        }
    }

    /// <summary>The same, but a hidden object remembers it until it is seen.</summary>
    public void SetNextAnim(int type, bool loop, float speed = 1, bool interrupt = false)
    {
        if (root is null)
            return;
        if (!root.ActiveInHierarchy)
        {
            _waitForPlay = new AnimParam(type, loop, speed, interrupt);
            return;
        }
        _waitForPlay = default;
        SetAnim(type, loop, speed, interrupt);
    }

    /// <summary>Seconds of an animation at normal speed; 0 when no figure has it.</summary>
    public float GetClipLength(int hash)
    {
        var types = FindAnimType(hash);
        var animator = (types & TYPE_3D) != 0 ? solid.Animator : (types & TYPE_2D) != 0 ? flat.Animator : null;
        return FindClip(animator, hash)?.Length ?? 0;
    }

    /// <summary>Which figures have an animation.</summary>
    public int FindAnimType(int hash)
    {
        if (root is null)
            return 0;
        if (_animState.TryGetValue(hash, out var known))
            return known;
        var types = (FindClip(solid.Animator, hash) is null ? 0 : TYPE_3D)
            | (FindClip(flat.Animator, hash) is null ? 0 : TYPE_2D)
            | (FindClip(border.Animator, hash) is null ? 0 : TYPE_BORDER);
        return _animState[hash] = types;
    }

    /// <summary>Flourishes at idle moments.</summary>
    public void EnableShowAnim(bool enable) => _needShowAnim = enable;

    /// <summary>Faces a direction of the board, from the next animation that turns on.</summary>
    public virtual void SetRotate(MapVector dir)
    {
        if (root is null || dir == MapVector.zero)
            return;
        // The board is seen from its far side: its axes run to the left and down.
        flat.Facing?.Face(new(-dir.x, -dir.y));
        var rotate = -(MathF.Atan2(-dir.y, -dir.x) * 57.29578f + 90);
        if (rotate == _rotate)
            return;
        _rotate = rotate;
        _turnTriggered = false;
    }

    public void SetRotation(float rotate, float time)
    {
        if (_3DModel is not { } model)
            return;
        Host.Current.Tweens.Stop(model);
        if (time == 0)
            model.LocalEuler = new(0, rotate, 0);
        else
            model.TurnLocalTo(new(0, rotate, 0), time).SetEase(Ease.OutQuart);
    }

    /// <summary>One frame of a board object: its upkeep, then its figure's.</summary>
    public void Update()
    {
        V_UpdateBefore();
        V_Update();
        V_UpdateAfter();
    }

    protected virtual void V_OnAnimState(int animHash)
    {
    }

    protected virtual void V_OnAnimEnd(int animHash)
    {
    }

    protected virtual void V_UpdateBefore()
    {
    }

    protected virtual void V_Update()
    {
    }

    protected virtual void V_UpdateAfter()
    {
        if (root is null)
            return;
        if (_waitForPlay.type != 0)
        {
            PlayRemembered();
        }
        else if (_animPlaying.type == 0)
        {
            if (_currentAnimator.IsAlive())
                Rest();
        }
        else if (!_currentAnimator.IsAlive())
        {
            EndAnimState(0);
        }
        else if (!_animChecked)
        {
            // The animator shows a new state one frame after it was asked for.
            _animChecked = true;
        }
        else if (_animPlaying.type >= ANIM_DEF.ATK)
        {
            if (_currentAnimator.StateHash != GetAnimHash(_animLock) && _currentAnimator.NormalizedTime >= 1)
                EndAnimState(_currentAnimator.StateHash);
            SwitchChecker();
        }
        else if (Time.Now > _showTime)
        {
            if (isInvisible)
                PlanFlourish();
            else
                SetAnim(ANIM_DEF.SHOW, false);
        }
    }

    protected void OnAnimStart(int animHash)
    {
        onAnimStart?.Invoke(animHash);
        V_OnAnimState(animHash);
    }

    protected void OnAnimEnd(int animHash)
    {
        onAnimEnd?.Invoke(animHash);
        V_OnAnimEnd(animHash);
    }

    // A figure has an animation when a clip of its own stands in for the state's.
    private static AnimationClip? FindClip(Animator? animator, int hash)
    {
        if (animator is null)
            return null;
        foreach (var pair in animator.Overrides)
        {
            if (Animator.Hash(pair.Base.Name) == hash)
                return pair.Clip == pair.Base ? null : pair.Clip;
        }
        return null;
    }

    private void SetAnimState(int hash, float speed)
    {
        OnAnimStart(hash);
        var types = FindAnimType(hash);
        if ((types & TYPE_3D) != 0)
        {
            Play3D(hash, speed);
        }
        else if ((types & TYPE_2D) != 0)
        {
            Play(flat.Animator!, true, hash, speed);
        }
        else
        {
            if (_animLock != 0 && hash == GetAnimHash(_animLock))
                SetAnim(_animLock, false);
            return;
        }
        if ((types & TYPE_BORDER) != 0 && border.Animator is { } plate)
        {
            plate.Speed = speed;
            plate.Play(hash);
        }
        if (_needShowAnim && hash == GetAnimHash(ANIM_DEF.IDLE))
            PlanFlourish();
    }

    private void Play3D(int hash, float speed)
    {
        var animator = solid.Animator!;
        if (_currentAnimator != animator || animator.StateHash != hash)
        {
            _switchTriggered = true;
            _turnTriggered = false;
            SetRotation(0, 0);
            SetMasked(false);
        }
        Play(animator, false, hash, hash == GetAnimHash(ANIM_DEF.DEAD) ? speed * QUICK_DEATH : speed);
    }

    private void Play(Animator animator, bool is2D, int hash, float speed)
    {
        _show2D = is2D;
        UpdateModelShow();
        _currentAnimator = animator;
        animator.Speed = speed;
        animator.Play(hash);
    }

    private void EndAnimState(int stateHash)
    {
        if (stateHash != 0)
            Rest();
        else
            SetAnim(_animPlaying.type, _animPlaying.loop, _animPlaying.speed);
    }

    private void Rest()
    {
        if (_animLock != 0)
            SetAnim(_animLock, true, _speedLock);
        else
            SetAnim(ANIM_DEF.IDLE, true);
    }

    private void PlayRemembered()
    {
        if (!root!.ActiveInHierarchy)
            return;
        var (type, loop, speed, interrupt) = _waitForPlay;
        SetAnim(type, loop, speed, interrupt);
        _waitForPlay = default;
    }

    private void PlanFlourish() => _showTime = Time.Now + World.Current.Chance.Range(30f, 45f);

    private void SwitchChecker()
    {
        if (HasPassed(_switchF, ref _switchTriggered))
            SetMasked(!_switchTriggered);
        if (HasPassed(_turnF, ref _turnTriggered))
            SetRotation(_turnTriggered ? _rotate : 0, TURN_TIME);
    }

    // Clips move a marker out and back again along x.
    private static bool HasPassed(SceneObject? marker, ref bool isOut)
    {
        if (marker is null || (isOut ? marker.LocalPosition.X < MARKER_BACK : marker.LocalPosition.X > MARKER_OUT))
            return false;
        isOut = !isOut;
        return true;
    }

    private void ClearAnimation()
    {
        (_animLock, _speedLock) = (0, 1);
        _animPlaying = default;
        _waitForPlay = default;
        _animChecked = false;
        _showTime = double.MaxValue;
        _animState.Clear();
    }
}
