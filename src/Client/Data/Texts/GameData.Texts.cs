/*
 * Turns ids of the design data into texts for the screens. Interface strings come from
 * UiStringDataPacket, names from the row that an id points to, with a filler such as "none" where
 * there is no row. A skill's description is built in three steps: GetNumbersOf follows references
 * to the row that carries the figures, FindSkillAbilityStr lists them, scaled by the stats in
 * IAbilityValues, and GetSkillFormatDes puts them into the text. FilterEmoji stands apart and
 * needs no table.
 */
using System.Text;
using Runemarch.Engine;

namespace Runemarch.Client.Data;

/// <summary>The values of a unit that skill texts show.</summary>
public interface IAbilityValues
{
    int trueDamage { get; }
    int maxHp { get; }
    int hpBase { get; }
    int physicalDamage { get; }
    int physicalResist { get; }
    int physicalPenetration { get; }
    int magicDamage { get; }
    int magicResist { get; }
    int magicPenetration { get; }
    int attackReflect { get; }
    int shield { get; }
}

public sealed partial class GameData
{
    private const int FirstClassName = 13;

    /// <summary>
    /// A missing text and an empty one both give "", so callers need no null check; the three
    /// fillers are used only when there is a text.
    /// </summary>
    public static string GetUIString(PanelUiDefine uiType, int strID, string str1 = "", string str2 = "", string str3 = "") =>
        UiStringDataPacket.Instance.GetString(uiType, strID) is { Length: > 0 } text
            ? Log.Format(text, str1, str2, str3)
            : "";

    public static string GetCommonString(int strID, string str1 = "", string str2 = "", string str3 = "") =>
        GetUIString(PanelUiDefine.COMMON, strID, str1, str2, str3);

    /// <summary>
    /// Class names lie in the common texts at an offset of 13, so level 1 reads text 14.
    /// </summary>
    public string GetClassString(int classLevel) => GetCommonString(classLevel + FirstClassName);

    /// <summary>
    /// The type picks the table and the id the row. An id without a row gives "none"; a type
    /// without a case ignores the id and gives the name of the type itself.
    /// </summary>
    public static string GetRewardName(int rewardType, int rewardID) => rewardType switch
    {
        GameDef.REWARD_TYPE_HERO => Records.Current.GetHero(rewardID)?.Name ?? Unnamed,
        GameDef.REWARD_TYPE_WEAPON => Records.Current.GetWeapon(rewardID)?.FullName ?? Unnamed,
        GameDef.REWARD_TYPE_RUNE => Records.Current.GetRune(rewardID)?.Name ?? Unnamed,
        GameDef.REWARD_TYPE_DROP or GameDef.REWARD_TYPE_DROP_CHOICE => Instance.GetDropData(rewardID)?.name ?? Unnamed,
        GameDef.REWARD_TYPE_SKIN => Records.Current.GetSkin(rewardID)?.name ?? Unnamed,
        GameDef.REWARD_TYPE_SKILL => Records.Current.GetSkill(rewardID)?.Name ?? Unnamed,
        GameDef.REWARD_TYPE_GASHA => Instance.GetGashaponData(rewardID)?.Name ?? Unnamed,
        GameDef.REWARD_TYPE_CHEST => Instance.GetChestData(rewardID)?.Name ?? Unnamed,
        GameDef.REWARD_TYPE_STAGE => Records.Current.GetStage(rewardID)?.Name ?? Unnamed,
        _ => Instance.GetRewardTypeName(rewardType),
    };

    private const string Unnamed = "none";

    /// <summary>
    /// The id is part of the answer, so a missing row 7 reads "no data 7" on the screen.
    /// </summary>
    public string GetRewardTypeName(int id) => GetRewardTypeData(id)?.name ?? $"no data {id}";

    public string GetActivityName(int id) => GetActivityData(id)?.name ?? $"no data {id}";

    public string GetSkillName(int skillID) => GetSkillData(skillID)?.Name ?? Unnamed;

    /// <summary>The skill's description with the numbers that it has in this unit's hands.</summary>
    public string GetSkillFormatDes(int skillID, IAbilityValues? heroObj)
    {
        if (GetSkillData(skillID) is not { } row)
            return "";
        var numbers = FindSkillAbilityStr(skillID, heroObj);
        // Without numbers the description is returned as it stands and does not pass through
        // Log.Format.
        return numbers.Count == 0 ? row.Description : Log.Format(row.Description, [.. numbers]);
    }

    /// <summary>The numbers for a skill's description, in the order of its placeholders.</summary>
    public List<string> FindSkillAbilityStr(int skillID, IAbilityValues? heroObj)
    {
        var numbers = new List<string>();
        if (GetNumbersOf(skillID) is not { } row)
            return numbers;

        // Entries that are zero or less are left out and take no position, so the order of these
        // calls must match the placeholders: with only PHp and VMagicDamage set, they become
        // numbers 0 and 1.
        if (row.RealHurt > 0)
            numbers.Add(row.RealHurt.ToString());
        AddScaled(row.PRealHurt, heroObj?.trueDamage);
        AddScaled(row.PMaxHp, heroObj?.maxHp);
        AddScaled(row.PHp, heroObj?.hpBase);
        AddFlat(row.VAttackDamage);
        AddScaled(row.PAttackDamage, heroObj?.physicalDamage);
        AddScaled(row.PAttackResistance, heroObj?.physicalResist);
        AddScaled(row.PAttackPenetration, heroObj?.physicalPenetration);
        AddFlat(row.VMagicDamage);
        AddScaled(row.PMagicDamage, heroObj?.magicDamage);
        AddScaled(row.PMagicResistance, heroObj?.magicResist);
        AddScaled(row.PMagicPenetration, heroObj?.magicPenetration);
        AddScaled(row.AttackReflect, heroObj?.attackReflect);
        // Shown without the parentheses that AddScaled puts around its numbers.
        if (row.PShield > 0)
            numbers.Add(Scale(row.PShield, heroObj?.shield));
        return numbers;

        void AddFlat(int value)
        {
            if (value > 0)
                numbers.Add($"({value})");
        }

        void AddScaled(int percent, int? stat)
        {
            // Without a unit an empty string is added all the same, so that the numbers after it
            // keep their placeholders.
            if (percent > 0)
                numbers.Add(stat is null ? "" : $"({Scale(percent, stat)})");
        }
    }

    /// <summary>The row whose numbers the skill uses. A chain that comes back to itself ends at its last new row.</summary>
    private SkillGameData? GetNumbersOf(int skillID)
    {
        var row = GetSkillData(skillID);
        // The count of rows limits the steps, so a ring of references cannot hang the loop. A
        // reference to a missing row ends it with null, and the skill then has no numbers.
        for (var steps = 0; row is { RefFireRange: > 0 } && steps < SkillDataPacket.Instance.DataList.Count; steps++)
            row = GetSkillData(row.RefFireRange);
        return row;
    }

    /// <summary>
    /// Rounds to the nearest whole number by adding a half before Floor: 15 percent of 125 is
    /// 18.75, then 19.25, and gives "19".
    /// </summary>
    private static string Scale(int percent, int? stat) =>
        stat is { } value ? ((int)MathF.Floor((float)unchecked(value * percent) * 0.01f + 0.5f)).ToString() : "";

    /// <summary>The text without characters that take two halves; a lone half stays.</summary>
    public static string FilterEmoji(string str)
    {
        var kept = new StringBuilder(str.Length);
        for (var i = 0; i < str.Length; i++)
        {
            // Skips the second half here and leaves the first unappended; a string of "a", one
            // emoji and "b" has length 4 and comes out as "ab".
            if (i + 1 < str.Length && char.IsSurrogatePair(str[i], str[i + 1]))
                i++;
            else
                kept.Append(str[i]);
        }
        return kept.ToString();
    }
}
