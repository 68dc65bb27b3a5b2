namespace Runemarch.Client.Net;

// Invitations of other players, oldest first.
public sealed partial class ManagerMatch
{
    /// <summary>Players invite each other to these, and say in their settings to which: a bit for each, in this order.</summary>
    private static readonly int[] inviteTypes = [FIGHT_FREE_1V1, FIGHT_RANK_1V1, FIGHT_FRIEND_1V1, FIGHT_FRIEND_WEAPON, FIGHT_FREE_2V2, FIGHT_RANK_2V2];

    private readonly Queue<SingleInvite> _inviteQueue = new();

    /// <summary>The invitation that is shown.</summary>
    public SingleInvite? CurInvite { get; set; }

    /// <summary>The bit that lets invitations to a fight type through; 0 for a type to which nobody is invited.</summary>
    public static uint InviteBitOf(int fightType) => Array.IndexOf(inviteTypes, fightType) is >= 0 and var index ? 1u << index : 0;

    public void AddInvite(SingleInvite? item)
    {
        if (item is not null)
            _inviteQueue.Enqueue(item);
    }

    public bool IsGetInvite() => _inviteQueue.Count > 0;

    /// <summary>The next invitation that still stands. Those that have run out are dropped.</summary>
    public SingleInvite? DeQueueInvite()
    {
        CurInvite = null;
        while (CurInvite is null && _inviteQueue.TryDequeue(out var item))
        {
            if (!item.timer.IsTimeUp())
                CurInvite = item;
        }
        return CurInvite;
    }

    /// <summary>Also the one that is shown, so that nobody accepts what is gone.</summary>
    public void CancelInvite(uint playerID)
    {
        if (CurInvite?.PlayerID == playerID)
            CurInvite = null;
        for (var left = _inviteQueue.Count; left > 0; left--)
        {
            var item = _inviteQueue.Dequeue();
            if (item.PlayerID != playerID)
                _inviteQueue.Enqueue(item);
        }
    }

    public void ClearQueue() => _inviteQueue.Clear();
}
