using System.Globalization;

namespace Runemarch.Client.Data;

/// <summary>A rune page of a hero: thirteen slots, a number of points, and the sum of what its runes give.</summary>
public sealed class SingleEquipRune(int idx, int equipHeroID)
{
    private const int PageNameText = 2;
    private const int UniqueSlots = GameDef.UNIQUE_RUNE_EQUIP_POS + 1;

    private readonly int[] _equipRuneID = new int[GameDef.MAX_HERO_RUNE_EQUIP_NUM];

    /// <summary>What the player has called it; empty until then.</summary>
    public string GivenName { get; private set; } = "";

    /// <summary>A page without a name of its own has its number, in the language of the day.</summary>
    public string PageName
    {
        get => GivenName.Length > 0 ? GivenName : GameData.GetUIString(PanelUiDefine.PANEL_HERO_EQUIP, PageNameText, idx.ToString(CultureInfo.InvariantCulture));
        set => GivenName = value;
    }

    /// <summary>Points that are left.</summary>
    public int EquipPonit { get; set; } = GameDef.MAX_HERO_RUNE_POINT;

    public List<cRuneAbility> AbilityValue { get; set; } = [];

    public int[] equipRuneID => _equipRuneID;

    public int EquipCount => _equipRuneID.Count(id => id > 0);

    public int GetRuneID(int pos) => IsSlot(pos) ? _equipRuneID[pos] : 0;

    /// <summary>The slot is open: its feature is unlocked and the server's mask has it.</summary>
    public bool CheckPosVaild(int pos) =>
        IsSlot(pos) && FunctionStateManager.Instance.CheckFunctionState(pos + 1) && Records.Current.CheckSlotLimit(pos);

    public bool CheckCost(int runeID, int pos)
    {
        if (Records.Current.GetRune(runeID) is not { } rune)
            return false;
        var freed = Records.Current.GetRune(GetRuneID(pos))?.Cost ?? 0;
        return EquipPonit + freed >= rune.Cost;
    }

    /// <summary>Unique runes have slots of their own, and a set of abilities may stand four times at most.</summary>
    public bool IsVaildEquip(int runeID, int pos)
    {
        if (Records.Current.GetRune(runeID) is not { } rune)
            return false;
        if (rune.IsUnique)
            return rune.UniqueHeroID != 0 ? pos == GameDef.HERO_RUNE_EQUIP_POS : pos is >= 0 and < UniqueSlots;

        var same = 0;
        for (var slot = 0; slot < _equipRuneID.Length; slot++)
        {
            if (slot != pos && Records.Current.GetRune(_equipRuneID[slot]) is { IsUnique: false } other && HasSameAbilities(rune, other))
                same++;
        }
        return same < GameDef.MAX_SAME_RUNE_EQUIP_NUM;
    }

    /// <summary>Puts the rune into the slot, or into the first free one when the slot is below 0, if the page allows it.</summary>
    public bool SetRuneID(int pos, int id)
    {
        if (pos < 0)
            pos = GetEmptySlot();
        if (!CheckPosVaild(pos) || id <= 0 || !CheckCost(id, pos) || !IsVaildEquip(id, pos))
            return false;
        _equipRuneID[pos] = id;
        Recompute();
        Records.Current.GetRune(id)?.AddEquipList(equipHeroID);
        return true;
    }

    public bool RemoveRune(int pos)
    {
        if (!IsSlot(pos))
            return false;
        var id = _equipRuneID[pos];
        _equipRuneID[pos] = 0;
        Recompute();
        if (Array.IndexOf(_equipRuneID, id) < 0)
            Records.Current.GetRune(id)?.RemoveEquipList(equipHeroID);
        return true;
    }

    public void ClearAllEquip()
    {
        foreach (var id in _equipRuneID)
            Records.Current.GetRune(id)?.RemoveEquipList(equipHeroID);
        Array.Clear(_equipRuneID);
        Recompute();
    }

    public int GetEquipCountByRuneID(int runeID, int place) => _equipRuneID.AsSpan(0, place).Count(runeID);

    public int GetEmptySlot() => FirstEmptySlot(_equipRuneID.Length);

    public int GetEmptyUniqueSlot() => FirstEmptySlot(UniqueSlots);

    /// <summary>A slot to propose for the rune; whether it is open isn't asked.</summary>
    public int FineEquipPos(SingleRune? rune)
    {
        if (rune is null || EquipCount == _equipRuneID.Length)
            return -1;
        if (rune.IsUnique)
            return _equipRuneID[GameDef.HERO_RUNE_EQUIP_POS] == 0 ? GameDef.HERO_RUNE_EQUIP_POS : -1;
        return Array.IndexOf(_equipRuneID, 0);
    }

    public int FindRuneByRarity(IEnumerable<SingleRune> list) => list.FirstOrDefault(HasCopyLeft)?.ID ?? -1;

    /// <summary>Takes off more copies than the player has, the lowest slots first.</summary>
    public void CheckEquipVaild()
    {
        for (var slot = 0; slot < _equipRuneID.Length; slot++)
        {
            if (Records.Current.GetRune(_equipRuneID[slot]) is { } rune && CountOf(rune.ID) > rune.Count)
                RemoveRune(slot);
        }
    }

    public void CheckSlotLimit()
    {
        for (var slot = 0; slot < _equipRuneID.Length; slot++)
        {
            if (!Records.Current.CheckSlotLimit(slot))
                RemoveRune(slot);
        }
    }

    public List<SingleRune> GetRuneList() => [.. Records.Current.Runes.Where(rune => rune.Count > 0)];

    /// <summary>Fills the page from the player's runes for one of the hero's equip cases.</summary>
    public bool AutoEquip(int idx)
    {
        if (GameData.Instance.GetHeroData(equipHeroID) is not { } hero)
            return false;
        var equipCase = idx >= 0 && idx < hero.EquipCase.Length ? hero.EquipCase[idx] : 0;
        ClearAllEquip();

        var candidates = GetRuneList();
        if (candidates.Find(rune => rune.IsUnique && rune.UniqueHeroID == equipHeroID) is { } own)
            SetRuneID(GameDef.HERO_RUNE_EQUIP_POS, own.ID);
        FillSlots(UniqueSlots, candidates.FindAll(rune => rune.IsUnique && (rune.UniqueHeroID == 0 || rune.UniqueHeroID == equipHeroID)),
            rune => UniqueScore(rune, equipCase, (EnumHeroTypeFlags)hero.HeroType));
        FillSlots(_equipRuneID.Length, candidates.FindAll(rune => !rune.IsUnique), rune => rune.CalRuneScore(equipCase));
        return true;
    }

    private void FillSlots(int count, List<SingleRune> candidates, Func<SingleRune, float> score)
    {
        // A rune's score doesn't change while the page fills.
        var scores = candidates.ConvertAll(rune => score(rune));
        for (var slot = 0; slot < count; slot++)
        {
            if (_equipRuneID[slot] != 0)
                continue;
            var best = -1;
            for (var i = 0; i < candidates.Count; i++)
            {
                if (scores[i] < (best < 0 ? EquipScore.Unsuitable : scores[best]) && HasCopyLeft(candidates[i]) && IsVaildEquip(candidates[i].ID, slot))
                    best = i;
            }
            if (best >= 0)
                SetRuneID(slot, candidates[best].ID);
        }
    }

    /// <summary>A unique rune without a wanted stat still serves a hero of its kind, the closer the better.</summary>
    private static float UniqueScore(SingleRune rune, int equipCase, EnumHeroTypeFlags heroType)
    {
        var score = rune.CalRuneScore(equipCase);
        if (score < EquipScore.Unsuitable)
            return score;
        return rune.Type switch
        {
            >= 1 and <= 3 when ((int)heroType & 1 << (rune.Type + 3)) != 0 => EquipScore.Unsuitable / 1000,
            1 or 2 when (heroType & EnumHeroTypeFlags.zMix) != 0 => EquipScore.Unsuitable / 100,
            4 => EquipScore.Unsuitable / 10,
            _ => EquipScore.Unsuitable,
        };
    }

    private void Recompute()
    {
        AbilityValue.Clear();
        EquipPonit = GameDef.MAX_HERO_RUNE_POINT;
        foreach (var id in _equipRuneID)
        {
            EquipPonit -= GameData.Instance.GetRunesData(id)?.Cost ?? 0;
            if (Records.Current.GetRune(id) is { } rune)
                rune.Ability.ForEach(AddAbility);
        }
    }

    private void AddAbility(cRuneAbility ability)
    {
        if (AbilityValue.Find(line => line.AttrFlag == ability.AttrFlag) is { } sum)
            sum.UpdateAbilityValue(sum.AttrValue + ability.AttrValue);
        else
            AbilityValue.Add(new cRuneAbility(ability));
    }

    private static bool HasSameAbilities(SingleRune one, SingleRune other) =>
        one.Ability.Count == other.Ability.Count
        && ((one.AbilityFlag ^ other.AbilityFlag) & ~EnumSearchRuneFlags.zAll) == 0;

    private bool HasCopyLeft(SingleRune rune) => CountOf(rune.ID) < rune.Count;

    private int CountOf(int runeID) => GetEquipCountByRuneID(runeID, _equipRuneID.Length);

    private int FirstEmptySlot(int end)
    {
        for (var slot = 0; slot < end; slot++)
        {
            if (_equipRuneID[slot] == 0 && CheckPosVaild(slot))
                return slot;
        }
        return -1;
    }

    private static bool IsSlot(int pos) => pos is >= 0 and < GameDef.MAX_HERO_RUNE_EQUIP_NUM;
}
