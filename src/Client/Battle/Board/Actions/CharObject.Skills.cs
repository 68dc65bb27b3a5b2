using Runemarch.Client.Battle.Skills;
using Runemarch.Client.Data;

namespace Runemarch.Client.Battle.Board;

/// <summary>The six skill slots, the slots of the forms that a unit can take, and its passive skill.</summary>
public partial class CharObject
{
    public const int HERO_SKILLS = 3;
    public const int SUMMONER_SKILLS = 2;
    private const int FIRST_SUMMONER_SLOT = 4;

    /// <summary>The prototype of the basic attack, or none.</summary>
    public SkillAction? attackAction => GetAttackSkill()?.actionData;

    private MonsterGameData? MonsterRow => GameData.Instance.GetMonsterData(dataID);

    public SkillSlot? GetOwnSkill(int index) => (uint)index < (uint)_skillSlot.Length ? _skillSlot[index] : null;

    public SkillSlot? GetAttackSkill() => _skillSlot[0];

    public SkillSlot? GetHeroSkill(int i) => (uint)i < HERO_SKILLS ? _skillSlot[i + 1] : null;

    public SkillSlot? GetSummonerSkill(int i) => (uint)i < SUMMONER_SKILLS ? _skillSlot[i + FIRST_SUMMONER_SLOT] : null;

    /// <summary>The fixed slot that holds a skill now.</summary>
    public SkillSlot? GetOwnSkillState(int skillID)
    {
        foreach (var slot in _skillSlot)
        {
            if (slot?.skillID == skillID)
                return slot;
        }
        return null;
    }

    public bool CheckOwnSkillCost(int skillID) => GetOwnSkillState(skillID)?.CanUseSkill() == true;

    public object? GetOwnSkillParam(int index) => GetOwnSkill(index)?.skillParam;

    public void SetOwnSkillParam(int index, object? param)
    {
        if (GetOwnSkill(index) is { } slot)
            slot.skillParam = param;
    }

    /// <summary>Turns a slot's skill into one of its change skills, from the next rebuild on.</summary>
    public void ChangeOwnSkill(int index, int change, bool renew, bool autoTurnedBack)
    {
        if (GetOwnSkill(index) is not { } slot)
            return;
        slot.SetChangeSkillInfo(change, autoTurnedBack);
        if (renew)
            slot.ClearCD();
        MarkUpdateCharAbility();
    }

    /// <summary>Fills the slots, or lets them follow a change of weapons or form. Part of every rebuild.</summary>
    public virtual void V_ReloadSkill()
    {
        if (MonsterRow is not { } row)
            return;
        if (passiveSkillID == 0)
            ApplyPassiveSkill(row);
        ReloadHeroSkills(row);
        for (var i = 0; i < SUMMONER_SKILLS; i++)
            FillOrReload(FIRST_SUMMONER_SLOT + i, equipSkill[i]);
        if (isHeroTransform)
            FillSlot(0, row.AttackSkill);
        else
            FillOrReload(0, row.AttackSkill);
        RememberForm(row);
    }

    /// <summary>The passive skill, or the one that the first fitting rune puts in its place.</summary>
    public int ReplaceRuneSkill(int pskillID)
    {
        foreach (var runeID in equipRune)
        {
            if (runeID == 0 || GameData.Instance.GetRunesData(runeID) is not { InsteadSpot: > 0 } rune)
                continue;
            if (MonsterRow is not { } row)
                return pskillID;
            if (SpotOf(row.PSkill, rune.InsteadSpot) is > 0 and var skill)
                return skill;
        }
        return pskillID;
    }

    /// <summary>A slot's skill, or the one that the first fitting weapon puts in its place.</summary>
    public int ReplaceWeaponSkill(int index, int skillID)
    {
        foreach (var weaponID in equipWeapon)
        {
            if (FindWeapon(weaponID) is not { InsteadSpot: > 0 } weapon || weapon.InsteadSkill != index)
                continue;
            if (MonsterRow is not { } row)
                return skillID;
            if (SpotOf(row.Skill, weapon.InsteadSpot) is > 0 and var skill)
                return skill;
        }
        return skillID;
    }

    /// <summary>Gives the unit the buffs that it always carries.</summary>
    public void EnablePassiveSkill()
    {
        if (MonsterRow is { } row)
            AddBuffs(row.residentBuff, creater);
    }

    /// <summary>Ends what a death ends. The next rebuild applies the passive skill again.</summary>
    public void DisablePassiveSkill()
    {
        passiveSkillID = 0;
        for (var i = 0; i < _buffs.Count; i++)
            _buffs[i].BuffDie(true);
    }

    private static SingleWeapon? FindWeapon(int weaponID) => weaponID == 0 ? null : Records.Current.GetWeapon(weaponID);

    // Spots count from 1; a list that is too short has a 0 there.
    private static int SpotOf(int[] skills, int spot) => spot <= skills.Length ? skills[spot - 1] : 0;

    private void AddBuffs(int[] buffs, CharObject caster)
    {
        foreach (var buff in buffs)
            AddBuff(buff, caster);
    }

    private void ApplyPassiveSkill(MonsterGameData row)
    {
        passiveSkillID = ReplaceRuneSkill(SpotOf(row.PSkill, 1));
        if (GameData.Instance.GetSkillData(passiveSkillID) is { } skill)
            AddBuffs(skill.Buff, this);
        else
            passiveSkillID = -1;
        foreach (var runeID in equipRune)
        {
            if (runeID != 0 && GameData.Instance.GetRunesData(runeID) is { } rune)
                AddBuffs(rune.Buff, this);
        }
    }

    private void ReloadHeroSkills(MonsterGameData row)
    {
        var known = isHeroTransform ? _skillTransSlot.GetValueOrDefault(dataID) : null;
        for (var i = 0; i < HERO_SKILLS; i++)
        {
            var index = i + 1;
            if (_skillSlot[index] is { } slot && !isHeroTransform)
                slot.Reload();
            else if (known is not null)
                _skillSlot[index] = known[i] ?? _skillSlot[index];
            else if (FillSlot(index, SpotOf(row.Skill, index)))
                SkillEffects.Current.Preload(_skillSlot[index]!.skillID);
        }
    }

    private void FillOrReload(int index, int skillID)
    {
        if (_skillSlot[index] is { } slot)
            slot.Reload();
        else
            FillSlot(index, skillID);
    }

    // A skill without a row leaves the slot as it was.
    private bool FillSlot(int index, int skillID)
    {
        if (CreateSlot(index, skillID) is not { } slot)
            return false;
        _skillSlot[index] = slot;
        return true;
    }

    private SkillSlot? CreateSlot(int index, int skillID)
    {
        if (skillID <= 0)
            return null;
        var slot = new SkillSlot(skillID, this) { indexInChar = index };
        slot.Reload();
        return slot.skillData is null ? null : slot;
    }

    // Slots of their own, for the next time the unit takes this form.
    private void RememberForm(MonsterGameData row)
    {
        if (_skillTransSlot.ContainsKey(dataID))
            return;
        var form = new SkillSlot?[HERO_SKILLS];
        for (var i = 0; i < HERO_SKILLS; i++)
            form[i] = CreateSlot(i + 1, SpotOf(row.Skill, i + 1));
        _skillTransSlot[dataID] = form;
    }
}
