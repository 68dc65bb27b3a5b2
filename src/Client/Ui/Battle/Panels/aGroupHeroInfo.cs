/*
 * Fills the page about one unit from its CharObject. SetData is the way in: it remembers the unit
 * and writes the page block by block, from the owner down to the statistics. Units that aren't
 * heroes have less to show, so their empty blocks go off and CloseGap moves the statistics up and
 * shortens the paper. CloseGap reads which skill cells are on and therefore has to follow
 * ShowHeroSkills. SetData doesn't open the page; SetActive does.
 */
using System.Globalization;
using System.Numerics;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Battle.Skills;
using Runemarch.Client.Data;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Battle;

/// <summary>The page about one unit: who leads it, how it stands, what it can do and what it carries.</summary>
[SavedRecord]
public sealed class aGroupHeroInfo
{
    private const int FullWidth = 790;
    private const int LifeText = 36;
    private const int ShieldText = 37;
    private const int HeroSkills = 3;

    // What the statistics move up for a unit that only has skills, and for one that hasn't even those
    private const int FullHeight = 1040;
    private const int SecondRow = 190;
    private const int BothRows = 390;

    private static readonly Color ownSide = new(0.125f, 0.304f, 0.66f, 0.878f);
    private static readonly Color otherSide = new(0.66f, 0.125f, 0.125f, 0.878f);

    [NotSaved] public CharObject? HeroObj;
    public Hero2DHandler hero2DHandler = null!;
    public SceneObject tfHeroInfoPage = null!;
    public SceneObject btnHeroInfoClose = null!;

    /// <summary>More places that close the page.</summary>
    public SceneObject[] btnLabelCollider = [];
    public Label lbHeroName = null!;
    public Sprite spHeroOwner = null!;
    public Label lbGuildName = null!;
    public Label lbMasterCount = null!;
    public SceneObject statusLabel = null!;
    public Label labelHeroType = null!;
    public Label labelHealth = null!;
    public Label labelOperationDifficulty = null!;
    public Label lbHP = null!;
    public Label lbShield = null!;
    public Sprite spHPBar = null!;
    public Sprite spShieldBar = null!;
    /// <summary>
    /// Same order as the values in ShowNumbers.
    /// </summary>
    public Label[] lbHeroInfoStatus = [];

    /// <summary>The passive skill, then those of the hero.</summary>
    public SkillListHandler[] skillHandler = [];
    public SkillListHandler[] summonSkill = [];
    /// <summary>
    /// Needs a label for each entry of summonSkill, as one index serves both.
    /// </summary>
    public Label[] lbsummonSkillCD = [];
    public WeaponSmallHandler[] weapon = [];

    /// <summary>All the statistics. They move up where a unit has nothing to show above them, and the paper ends below them.</summary>
    public SceneObject numbers = null!;
    public Widget paper = null!;

    public void SetActive(bool active) => tfHeroInfoPage.Active = active;

    public bool isActive() => tfHeroInfoPage.ActiveInHierarchy;

    public CharObject? GetCharObject() => HeroObj;

    public void SetData(CharObject? heroObj, bool isEnemy)
    {
        // Without a unit the page and HeroObj keep what they had.
        if (heroObj is null)
            return;
        HeroObj = heroObj;
        ShowOwner(heroObj, isEnemy);
        ShowSide(heroObj);
        ShowLife(heroObj);
        ShowProfile(heroObj);
        ShowSummonerSkills(heroObj);
        ShowHeroSkills(heroObj);
        for (var i = 0; i < weapon.Length; i++)
        {
            // Places beyond the unit's weapons get null. For a unit that isn't a hero the cells
            // are switched off whatever it carries.
            weapon[i].SetInfo(heroObj.equipWeapon.ElementAtOrDefault(i), true);
            weapon[i].SetActive(heroObj.isHero());
        }
        ShowNumbers(heroObj);
        CloseGap(heroObj);
    }

    /// <summary>Widths of the bars of life and of life with shield.</summary>
    public static (int Life, int Shield) BarWidths(int hp, int max, int shield)
    {
        // Keeps a unit with neither life nor shield from dividing by zero.
        if (max == 0)
            return (0, 0);
        var all = (float)(shield + max);
        // The scale is max + shield, and the second width includes the first. With hp 50, max 100
        // and shield 25 the scale is 125: life gets 50 / 125 * 790 = 316, life with shield 75 /
        // 125 * 790 = 474, and the 158 between them are the shield. From full life on, the second
        // bar is simply full.
        return ((int)(hp / all * FullWidth), hp < max ? (int)((hp + shield) / all * FullWidth) : FullWidth);
    }

    private static void Write(Label label, int number) => label.Text = number.ToString(CultureInfo.InvariantCulture);

    private void ShowOwner(CharObject unit, bool isEnemy)
    {
        var owner = unit.GetBattlePlayer();
        // Only a hero shows the name, guild and master count of its player. Other units go by
        // their own name, with an empty guild and no count.
        var leader = unit.isHero() ? owner : null;
        // In PVE a title that isn't empty goes before the player's name.
        lbHeroName.Text = leader is null ? unit.name
            : ManagerMatch.Instance.isPVEMode && unit.AITitle is { Length: > 0 } title ? title
            : leader.playerName;
        lbGuildName.Text = leader?.GuildName ?? "";
        lbMasterCount.Object.Active = leader is { MasterCount: > 0 };
        Write(lbMasterCount, leader?.MasterCount ?? 0);

        // The card is the one place where isEnemy counts; ShowSide finds the side by itself.
        hero2DHandler.SetHero(unit.dataID, isEnemy, "");
        // Once is enough.
        if (lbHeroName.Text == unit.name)
            hero2DHandler.SetHeroName("");
        // Asks for the owner, not the leader, so a player's unit that isn't a hero gets the
        // player's rank as well. Others take the border from the monster data, and without a row
        // there the card stays as it is.
        if (owner is not null && (owner.isPlayer() || owner.isServerPlayer()))
            hero2DHandler.SetRank(PlayerRank.GetGrade(owner.rankScore));
        else if (GameData.Instance.GetMonsterData(unit.dataID) is { } row)
            hero2DHandler.SetMinionBorder(row.borderid2d);
    }

    private void ShowSide(CharObject unit)
    {
        // Judged by the team of the local player, for the bar and for the colour behind the owner.
        var isOwn = unit.IsInTeam(BattleGlobal.Instance.MyPlayerTeamID);
        spHPBar.SpriteName = isOwn ? "battle_butn_back_slide" : "battle_top_back_slide";
        spHeroOwner.Color = isOwn ? ownSide : otherSide;
    }

    private void ShowLife(CharObject unit)
    {
        lbHP.Text = GameData.GetUIString(PanelUiDefine.PANEL_HERO_EQUIP, LifeText, $"{unit.hpBase}", $"{unit.maxHp}");
        lbShield.Text = GameData.GetUIString(PanelUiDefine.PANEL_HERO_EQUIP, ShieldText, $"{unit.shield}");
        lbShield.Object.Active = unit.shield != 0;
        (spHPBar.Width, spShieldBar.Width) = BarWidths(unit.hpBase, unit.maxHp, unit.shield);
    }

    private void ShowProfile(CharObject unit)
    {
        // A heroID of 0 or one without an entry means there is no profile: statusLabel goes off
        // and the texts below aren't touched.
        var hero = unit.heroID > 0 ? ManagerHero.Instance.GetItem(unit.heroID) : null;
        statusLabel.Active = hero is not null;
        if (hero is null)
            return;
        if (HeroBigHandler.GetRoleName(hero.TypeFlag) is { Length: > 0 } role)
            labelHeroType.Text = role;
        labelHealth.Text = GameData.Instance.GetClassString(hero.Health);
        labelOperationDifficulty.Text = hero.OperationDifficulty;
    }

    private void ShowSummonerSkills(CharObject unit)
    {
        for (var i = 0; i < summonSkill.Length; i++)
        {
            // A slot with skill ID 0 counts as empty, so null stands for both cases from here on.
            var slot = unit.GetSummonerSkill(i) is { skillID: > 0 } known ? known : null;
            summonSkill[i].SetActive(slot is not null);
            // A wait of less than one turn is cut to 0, which hides its label.
            var wait = (int)(slot?.cooldownTurns ?? 0);
            lbsummonSkillCD[i].Object.Active = wait > 0;
            Write(lbsummonSkillCD[i], wait);
            if (slot is not null)
                summonSkill[i].SetInfo(slot.skillID, slot.CanUseSkill());
        }
    }

    private void ShowHeroSkills(CharObject unit)
    {
        for (var i = 0; i < skillHandler.Length; i++)
        {
            var cell = skillHandler[i];
            if (i == 0)
            {
                // Cell 0 is the passive skill. It has no slot, so its ID is checked directly and
                // no cost is set.
                cell.SetActive(unit.passiveSkillID > 0);
                if (unit.passiveSkillID > 0)
                    cell.SetInfo(unit.passiveSkillID, true);
                continue;
            }
            // Shifted by one because of the passive skill: cell 1 shows hero skill 0 and cell 3
            // shows hero skill 2. Cells after that get no slot and go off.
            SkillSlot? slot = i <= HeroSkills ? unit.GetHeroSkill(i - 1) : null;
            cell.SetActive(slot is { skillID: > 0 });
            if (slot is not { skillID: > 0 })
                continue;
            cell.SetInfo(slot.skillID, true);
            // A slot without skill data shows a cost of 0.
            cell.SetCost(slot.skillData?.NeedMp ?? 0);
        }
    }

    private void CloseGap(CharObject unit)
    {
        // A hero keeps the gap at 0 and the paper at 1040. Another unit with at least one skill
        // cell on gets 190 and 850, one without any gets 390 and 650. The paper loses just what
        // the statistics move up, so it still ends below them.
        var gap = unit.isHero() ? 0 : Array.Exists(skillHandler, static cell => cell.Object.Active) ? SecondRow : BothRows;
        numbers.LocalPosition = new Vector3(0, gap, 0);
        paper.Height = FullHeight - gap;
    }

    private void ShowNumbers(CharObject unit)
    {
        // The position decides the label, so a new value has to go in where its label stands in
        // lbHeroInfoStatus. The local name hides the field numbers in this method.
        ReadOnlySpan<int> numbers =
        [
            unit.trueDamage, unit.jumpDollar, unit.moveMax, unit.attackReflect,
            unit.physicalDamage, unit.physicalResist, unit.physicalPenetration, unit.lifeSteal,
            unit.magicDamage, unit.magicResist, unit.magicPenetration, unit.lifeRecover,
        ];
        // The shorter list sets the end: with fewer than twelve labels the last values are
        // dropped, and extra labels keep their text.
        for (var i = 0; i < Math.Min(numbers.Length, lbHeroInfoStatus.Length); i++)
            Write(lbHeroInfoStatus[i], numbers[i]);
    }
}
