namespace Runemarch.Client.Battle.Board;

public partial class ModelObject
{
    // By animation type.
    private static readonly int[] animHashes = [0, .. new[]
    {
        "idle", "attack", "hit", "knockback", "into", "skill1", "skill2", "skill3", "skill4", "show", "walk", "die",
    }.Select(HashOf)];

    /// <summary>An animation has begun, or ended; both name it by its hash.</summary>
    public event Action<int>? onAnimStart;

    public event Action<int>? onAnimEnd;

    /// <summary>The state that an animation type plays; 0 for no type.</summary>
    public static int GetAnimHash(int type) => (uint)type < (uint)animHashes.Length ? animHashes[type] : 0;

    /// <summary>Plays an animation once and returns to the resting one, or makes it the resting one.</summary>
    public void SetAnim(int type, bool loop, float speed = 1, bool interrupt = false)
    {
    }

    /// <summary>The same, but a hidden object remembers it until it is seen.</summary>
    public void SetNextAnim(int type, bool loop, float speed = 1, bool interrupt = false)
    {
    }

    /// <summary>Seconds of an animation at normal speed; 0 when no figure has it.</summary>
    public float GetClipLength(int hash) => 0;

    /// <summary>Which figures have an animation.</summary>
    public int FindAnimType(int hash) => 0;

    public void EnableShowAnim(bool enable)
    {
    }

    /// <summary>Faces a direction of the board.</summary>
    public virtual void SetRotate(MapVector dir)
    {
    }

    public void SetRotation(float rotate, float time)
    {
    }

    /// <summary>One frame of a board object: its upkeep, then its figure's.</summary>
    public void Update()
    {
        V_UpdateBefore();
        V_Update();
        V_UpdateAfter();
    }

    private static int HashOf(string state)
    {
        var hash = 2166136261;
        foreach (var letter in state)
            hash = (hash ^ letter) * 16777619;
        return (int)hash;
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
}
