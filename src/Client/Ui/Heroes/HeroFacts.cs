using Runemarch.Client.Battle.Skills;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Ui.Kit;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Heroes;

/// <summary>What several screens show of a hero, and how a skin is put on.</summary>
public static class HeroFacts
{
    public static SingleSkin? SkinInUse(SingleHero? hero) => hero?.SkinList.Find(skin => skin.indexInHero == hero.UseSkinIndex);

    public static MonsterGameData? UnitOf(SingleSkin? skin) => skin is null ? null : GameData.Instance.GetMonsterData(skin.monID);

    /// <summary>False for a summoner skill that must move its user, when the hero can't be moved.</summary>
    public static bool CanUse(SingleHero? hero, int skill) =>
        !SkillSlot.IsForMovableCaster(GameData.Instance.GetSkillData(skill))
        || UnitOf(SkinInUse(hero)) is not { } unit || !Array.Exists(unit.PSkill, StandsFirm);

    /// <summary>From now on, also in the lobby's row and after the next login.</summary>
    public static void Wear(SingleHero hero, int skinIndex)
    {
        hero.UseSkinIndex = skinIndex;
        hero.Save();
        if (ClientPrefs.LastUseHeroID == hero.ID)
            ClientPrefs.LastUseHeroSkinIndex = skinIndex;
        PanelLobby.UpdateHeroList();
    }

    /// <summary>The twelve numbers of a unit without any equipment; nothing without a unit.</summary>
    public static void ShowNumbers(IReadOnlyList<Label> labels, MonsterGameData? unit)
    {
        int[] values = unit is null ? [] :
        [
            unit.VAttackDamage, unit.VAttackResistance, unit.VAttackPenetration, unit.LifeSteal, unit.VMagicDamage, unit.VMagicResistance,
            unit.VMagicPenetration, unit.LifeRecover, unit.RealHurt, unit.Speed, 0, unit.AttackReflect,
        ];
        for (var i = 0; i < labels.Count; i++)
            labels[i].Text = i < values.Length ? values[i].ToText() : "";
    }

    /// <summary>The passive skill in the first cell, the active ones in the others.</summary>
    public static void ShowSkills(IReadOnlyList<SkillListHandler> cells, MonsterGameData unit, int passive)
    {
        for (var i = 0; i < cells.Count && i <= unit.Skill.Length; i++)
            cells[i].SetInfo(i == 0 ? passive : unit.Skill[i - 1], true);
    }

    public static void ShowWatermark(Sprite sprite, SingleHero? hero) =>
        PanelBase.SetUIIcon(sprite, IconDefineGameData.ICON_DEF_HERO_SKIN, -(SkinInUse(hero)?.Icon ?? 0));

    /// <summary>Opens the details of a skill, when there is such a skill.</summary>
    /// <param name="more">What the opener offers with it.</param>
    public static void ExplainSkill(int id, SkillShowMode mode, ShowSkillParam? more = null)
    {
        if (GameData.Instance.GetSkillData(id) is null)
            return;
        var details = more ?? new ShowSkillParam();
        (details.ID, details.showType) = (id, mode);
        (details.title, details.content) = (GameData.Instance.GetSkillName(id), GameData.Instance.GetSkillFormatDes(id, null));
        PanelManager.Instance.SetPanelActive(ShowSkillParam.PanelName, true, details);
    }

    private static bool StandsFirm(int passive) => GameData.Instance.GetSkillData(passive) is { } row
        && Array.Exists(row.Buff, static buff => GameData.Instance.GetBuffData(buff) is { } state && (state.Flag & BuffGameData.FLAG_CANT_BE_MOVED) != 0);
}
