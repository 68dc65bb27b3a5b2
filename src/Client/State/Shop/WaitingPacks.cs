using Runemarch.Client.Data;

namespace Runemarch.Client.State;

/// <summary>Packs of cards that wait to be opened, weapons and runes apart.</summary>
internal sealed class WaitingPacks<TCard>(Func<TCard, int> rewardTypeOf)
{
    private readonly List<List<TCard>> _gashaWeaponList = [];
    private readonly List<List<TCard>> _gashaRuneList = [];

    public bool IsEmpty => _gashaWeaponList.Count + _gashaRuneList.Count == 0;

    /// <summary>The first card tells which kind the packs are of; packs of neither kind aren't kept.</summary>
    public void Add(List<List<TCard>> packs)
    {
        if (packs is not [[var first, ..], ..])
            return;
        if (rewardTypeOf(first) == GameDef.REWARD_TYPE_WEAPON)
            _gashaWeaponList.AddRange(packs);
        else if (rewardTypeOf(first) == GameDef.REWARD_TYPE_RUNE)
            _gashaRuneList.AddRange(packs);
    }

    /// <summary>Hands out all packs of one kind, weapons first.</summary>
    public List<List<TCard>> Take()
    {
        var queue = _gashaWeaponList.Count > 0 ? _gashaWeaponList : _gashaRuneList;
        var packs = queue.ToList();
        queue.Clear();
        return packs;
    }

    public void Clear()
    {
        _gashaWeaponList.Clear();
        _gashaRuneList.Clear();
    }
}
