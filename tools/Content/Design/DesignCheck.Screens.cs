/*
 * Holds drops, chests, mail, quests, calendars, stages, match events, hero skins and screen texts
 * against what their readers need, and reports breaches at a row. CheckScreens runs it all;
 * rewards go through NeedRewards for lists and NeedReward for single ones. References are looked
 * up among the ids that Run collects first, while texts and weapons are asked of the loaded game
 * data, so CheckScreens has to run after loading.
 */
using Runemarch.Client.Data;

namespace Runemarch.Tools.Content.Design;

public sealed partial class DesignCheck
{
    /// <summary>
    /// Seconds in a day, as an excluded bound: a Time of 86399 passes and 86400 fails.
    /// </summary>
    private const int LongestChest = 86400;

    /// <summary>Tables that the game reads by counting through them.</summary>
    private static readonly (Type Table, int First, int Last)[] complete =
    [
        (typeof(RewardTypeDataPacket), GameDef.REWARD_TYPE_NONE, GameDef.REWARD_TYPE_VIP),
        (typeof(HeadWeaponDataPacket), 1, GameDef.WEAPON_PREFIX_NUM),
        (typeof(UseNumDataPacket), 0, UseNumGameData.MAX_USE_NUM - 1),
        (typeof(FunctionDataPacket), 1, FunctionStateManager.FUNCTION_TYPE_CHALLENGE),
    ];

    private void CheckScreens()
    {
        foreach (var (type, first, last) in complete)
            CheckComplete(type, first, last);
        foreach (var (row, drop) in RowsOf<DropGameData>(typeof(DropDataPacket)))
            NeedRewards(row, drop.itemtype, drop.itemid, drop.itemcount);
        foreach (var (row, chest) in RowsOf<ChestGameData>(typeof(ChestDataPacket)))
            Rule(chest.Time is > 0 and < LongestChest, row, "A chest opens within a day: its countdown shows no days.");
        foreach (var (row, mail) in RowsOf<MailRewardDataGameData>(typeof(MailRewardDataPacket)))
            NeedReward(row, mail.reward_type, mail.reward_id, mail.reward_count);
        foreach (var (row, quest) in RowsOf<ActivityGameData>(typeof(ActivityDataPacket)))
        {
            NeedReward(row, quest.reward_type, quest.reward_id, quest.reward_count);
            Need(row, nameof(quest.after), typeof(ActivityDataPacket), quest.after);
            Need(row, nameof(quest.mail), typeof(MailRewardDataPacket), quest.mail);
            // A post of 0 frees the row from this rule; with another value both numbers have to be
            // above 0.
            Rule(quest.post == 0 || (quest.goal > 0 && quest.goal_num > 0), row, "A quest needs a goal and a goal_num.");
        }
        foreach (var (row, day) in RowsOf<DailyBonusData>(typeof(DailyBonusDataPacket)))
        {
            NeedRewards(row, day.rewardtype, day.rewardid, day.rewardnum);
            // Texts are found by the calendar's group, not by the row, so one missing text is
            // reported at every row of that group.
            foreach (var text in (ReadOnlySpan<PanelUiDefine>)[PanelUiDefine.DAILY_BONUS_NAME, PanelUiDefine.DAILY_BONUS_COMMENT])
                Rule(UiStringDataPacket.Instance.GetString(text, day.group) is not null, row, $"Calendar {day.group} needs a text {day.group} of {text}.");
        }
        foreach (var (row, stage) in RowsOf<StageGameData>(typeof(StageDataPacket)))
        {
            NeedRewards(row, stage.r_type, stage.r_id, stage.r_num);
            NeedReward(row, stage.fr_type, stage.fr_id, stage.fr_num);
            NeedReward(row, stage.spr_type, stage.spr_id, stage.spr_num);
            // Under this ifopen openvalue is the id of a stage, and 0 is a fault too. With other
            // values it isn't looked up here.
            if (stage.ifopen == StageGameData.STAGE_ACTIVE_STAGE_FINISH)
                NeedSet(row, nameof(stage.openvalue), typeof(StageDataPacket), stage.openvalue);
        }
        foreach (var (row, entry) in RowsOf<ChallengeGameData>(typeof(ChallengeDataPacket)))
        {
            Rule(entry.group is > 0 and < ChallengeDataPacket.MAX_CHALLENGEDATA_GROUP, row, "Match events have the groups 1 to 100.");
            NeedRewards(row, entry.r_type, entry.r_id, entry.r_num);
            NeedReward(row, entry.spr_type, entry.spr_id, entry.spr_num);
        }
        CheckLooks();
        CheckNeededTexts();
    }

    private void CheckNeededTexts()
    {
        var texts = tables[nameof(UiStringDataPacket)].Rows;
        // Missing texts are reported at the last row, and an empty table has none: texts[^1] would
        // throw.
        if (texts.Count == 0)
            return;
        var taken = new HashSet<(int Group, int Number)>();
        // The key is group and number, not the id, so rows with different ids can still claim the
        // same text. Add fails for the second, which is the one reported.
        foreach (var (row, text) in RowsOf<UiStringGameData>(typeof(UiStringDataPacket)))
            Rule(taken.Add((text.ui, text.no)), row, $"Text {text.no} of {(PanelUiDefine)text.ui} is taken by another row, which hides this one or is hidden by it.");
        foreach (var (group, numbers) in NeededTexts.All)
        {
            foreach (var number in numbers)
                Rule(UiStringDataPacket.Instance.GetString(group, number) is not null, texts[^1], $"The screens ask for text {number} of {group}, which is missing.");
        }
    }

    private void CheckComplete(Type type, int first, int last)
    {
        var table = tables[type.Name];
        // int.MinValue says that nothing is missing, as 0 can itself be a wanted id. With first 1,
        // last 4 and the ids 1, 2 and 4, the range has 4 - 1 + 1 = 4 numbers and 3 is found. Later
        // gaps show up once this one is filled.
        var missing = Enumerable.Range(first, last - first + 1).FirstOrDefault(id => !Exists(type, id), int.MinValue);
        if (table.Rows.Count > 0 && missing != int.MinValue)
            Fault(table.Rows[^1], $"{type.Name} needs every id from {first} to {last}: {missing} is missing.");
    }

    /// <summary>Every hero has a first look, and the numbers of its looks have no gaps. Those of computer players have none.</summary>
    private void CheckLooks()
    {
        var looks = RowsOf<SkinGameData>(typeof(SkinDataPacket)).Where(static entry => entry.Data.IndexInHero >= 0).ToLookup(static entry => entry.Data.HeroID);
        var armed = RowsOf<MonsterGameData>(typeof(MonsterDataPacket)).Where(static entry => entry.Data.default_equip.Length > 0)
            .Select(static entry => entry.Data.id).ToHashSet();
        foreach (var (row, hero) in RowsOf<HeroGameData>(typeof(HeroDataPacket)))
        {
            Rule(looks[hero.id].Any(), row, "The hero has no skin.");
            Rule(hero.Sort is <= 40 or >= 50, row, "Sort is 1 to 40, or 50 and above for a hero that is still to come.");
            Rule(new[] { hero.Health, hero.AbilityPower, hero.AttackPower }.All(static rating => rating is >= 0 and <= 3), row, "Ratings go from 0 to 3.");
        }
        // Skins whose HeroID isn't above 0 aren't counted, but the weapon rule below still covers
        // them.
        foreach (var hero in looks.Where(static hero => hero.Key > 0))
        {
            // Sorted by IndexInHero, each skin's number must equal its position. With 0, 1 and 3
            // the third stands at position 2, so 2 is reported missing.
            foreach (var ((row, skin), index) in hero.OrderBy(static entry => entry.Data.IndexInHero).Select(static (entry, index) => (entry, index)))
                Rule(skin.IndexInHero == index, row, $"This hero's skins count 0, 1, 2 …: IndexInHero {index} is missing.");
        }
        foreach (var (row, skin) in looks.SelectMany(static hero => hero))
            Rule(!armed.Contains(skin.MonsterID), row, $"Unit {skin.MonsterID} has default_equip, which would replace the weapons that the player chose.");
    }

    /// <summary>The filled entries stand first; a type of 0 ends the list.</summary>
    private void NeedRewards(DesignRow row, int[] types, int[] ids, int[] counts)
    {
        // IndexOf gives -1 for a list without a 0, which is then full. With the types 3, 0, 5 the
        // end is 1: the 5 behind it breaks the rule, and only entry 0 is checked further.
        var end = Array.IndexOf(types, 0);
        Rule(end < 0 || types.AsSpan(end).IndexOfAnyExcept(0) < 0, row, "A reward behind an empty entry is never given.");
        for (var i = 0; i < (end < 0 ? types.Length : end); i++)
            NeedReward(row, types[i], ids[i], counts[i]);
    }

    private void NeedReward(DesignRow row, int type, int id, int count)
    {
        if (type == GameDef.REWARD_TYPE_NONE)
            return;
        Rule(count > 0, row, "A reward needs a count.");
        Need(row, "The reward", typeof(RewardTypeDataPacket), type);
        // Says in which table the reward's id must stand. Types that aren't named here give null,
        // and their id isn't looked up in a table.
        var table = type switch
        {
            GameDef.REWARD_TYPE_HERO => typeof(HeroDataPacket),
            GameDef.REWARD_TYPE_RUNE => typeof(RunesDataPacket),
            GameDef.REWARD_TYPE_DROP or GameDef.REWARD_TYPE_DROP_CHOICE => typeof(DropDataPacket),
            GameDef.REWARD_TYPE_SKIN => typeof(SkinDataPacket),
            GameDef.REWARD_TYPE_SKILL => typeof(SkillDataPacket),
            GameDef.REWARD_TYPE_GASHA => typeof(GashaponDataPacket),
            GameDef.REWARD_TYPE_CHEST => typeof(ChestDataPacket),
            GameDef.REWARD_TYPE_STAGE => typeof(StageDataPacket),
            _ => null,
        };
        if (table is not null)
            NeedSet(row, "The reward", table, id);
        if (type == GameDef.REWARD_TYPE_WEAPON)
            Rule(IsWeaponRecord(id), row, $"The reward names weapon {id}; a unique one needs a prefix: its id + 1 to + 9.");
    }

    /// <summary>
    /// A weapon id is a row's id plus a prefix, so the search steps down from id to the nearest
    /// row. A unique weapon needs a prefix and others must have none: for a unique 100, 103 holds
    /// (prefix 3) and 100 doesn't; for another weapon 200, 200 holds and 201 doesn't.
    /// </summary>
    private static bool IsWeaponRecord(int id)
    {
        for (var prefix = 0; prefix <= GameDef.WEAPON_PREFIX_NUM; prefix++)
        {
            if (GameData.Instance.GetWeaponsData(id - prefix) is { } weapon)
                return weapon.Rarity == GameDef.WEAPON_RARITY_UNIQUE == prefix > 0;
        }
        return false;
    }
}
