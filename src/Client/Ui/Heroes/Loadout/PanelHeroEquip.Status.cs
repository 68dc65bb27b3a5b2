/*
 * Fills in the life, shield, abilities and story of the hero on show, and runs the help that lies
 * over the pages. In a redraw, OnPanelDirty calls UpdateHeroStory for the story face and then
 * UpdateHeroStatus for either face. Both read the unit of the skin card in front, so InitSkins
 * must have chosen a card before them. Rune bonuses are summed from RunePage by PageCells.
 * Chapters of the help are switched through ShowInfo, which shows one of them or closes them all.
 */
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Ui.Kit;
using Runemarch.Client.Ui.Tutorial;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Heroes;

// The hero's numbers and story, the help beside them, and what the lessons do on this screen.
public sealed partial class PanelHeroEquip
{
    private const int LifeText = 36;
    private const int ShieldText = 37;
    private const int BonusText = 38;
    /// <summary>
    /// The skill that lesson 6 opens for reading and that the waiting step looks for in the hero's
    /// two summoner slots.
    /// </summary>
    private const int LessonSkill = 9;

    public Label lbHpText = null!;
    public Label lbShieldText = null!;
    public Sprite spHpBar = null!;

    /// <summary>The whole bar, of which life covers its share.</summary>
    public Sprite spShieldBar = null!;
    public Label[] Label_Hero_Num = [];

    public Label Label_HeroTitle = null!;
    public Label Label_HeroType = null!;
    public Label Label_Health = null!;
    public Label Label_OperationType = null!;
    public Label[] Label_Hero_Ability = [];
    public PyxScrollView Scroll_Story = null!;

    public SceneObject BtnPopInfo = null!;
    public SceneObject BtnClosePop = null!;
    public SceneObject InfoPage = null!;
    public SceneObject TutorialPage = null!;
    public SceneObject AbilityPage = null!;
    public SceneObject BuffPage = null!;
    public SceneObject btnAbility = null!;
    public SceneObject btnBuff = null!;
    public TutorialHandler[] btnTUT = [];

    public override void onPanelTutorial(int[] parm)
    {
        // The first number picks the lesson; an empty array gives 0, which matches no case. The
        // tabs are opened by ShowTab directly, so the checks in OnPageCmd don't apply here.
        switch (parm.FirstOrDefault())
        {
            case 1:
                OnClickAutoWear();
                break;
            case 2:
                ShowTab(eheroEqMode.Weapon);
                break;
            case 3:
                ShowTab(eheroEqMode.Skill);
                break;
            case 5:
                GoEquipRunePage();
                break;
            case 6:
                ShowTab(eheroEqMode.Skill);
                OnClickSkillInfo(LessonSkill);
                break;
            case 7:
                ShowTab(eheroEqMode.Rune);
                break;
            case 8:
                TurnSkin(1);
                break;
            case 9:
                _ = CoroutineWorker + OnLongPressInputName(0);
                break;
            case 10 or 11:
                ShowFuncArea(parm[0] == 10);
                break;
            case 12 when HasPage:
                if (!IsEmpty(PageID))
                    ShowFilled();
                FillPage(0);
                break;
        }
    }

    public override void onPanelWaitTutorial(int[] parm)
    {
        // Step 4 is done once either summoner slot holds the lesson's skill, whichever slot the
        // player chose.
        if (parm is [4, ..] && Hero is { } hero && (hero.GetSummonSkill(0) == LessonSkill || hero.GetSummonSkill(1) == LessonSkill))
            CompleteTutorialStep();
    }

    /// <summary>What the back key does while the help or the choice of a preset lies over the pages. False without them.</summary>
    public bool CloseTop()
    {
        // The choice of a preset is closed before the help, so one press closes one layer.
        if (PopAutoEquip.ActiveInHierarchy)
            PopAutoEquip.Active = false;
        else if (InfoPage.ActiveInHierarchy)
            OnClosePop();
        else
            return false;
        return true;
    }

    /// <summary>A rune of the hero's own may put another of its passive skills in the place of the first.</summary>
    private static int PassiveOf(MonsterGameData unit, int heroID, SingleEquipRune? page)
    {
        foreach (var id in page?.equipRuneID ?? [])
        {
            // InsteadSpot counts from 1: a spot of 2 reads PSkill[1]. A spot of 0 or one past the
            // end yields 0 and is passed over, and the first rune that fits wins.
            if (GameData.Instance.GetRunesData(id) is { } rune && rune.HeroID == heroID && unit.PSkill.ElementAtOrDefault(rune.InsteadSpot - 1) is > 0 and var other)
                return other;
        }
        return unit.PSkill.FirstOrDefault();
    }

    private void UpdateHeroStatus(SingleHero hero)
    {
        // A skin without a unit leaves the former numbers standing.
        if (HeroFacts.UnitOf(Skin) is not { } unit)
            return;
        ShowLife(unit.Hp, RunePage);
        HeroFacts.ShowNumbers(Label_Hero_Num, unit);
        HeroFacts.ShowSkills(IsStory ? skillHandlerInfoPgae : skillHandler, unit, PassiveOf(unit, hero.ID, RunePage));
    }

    /// <summary>
    /// The bar and the bonus use life with runes, while the main text gets the hero's own life for
    /// both of its values. Without a page the sums are 0, so no bonus is written.
    /// </summary>
    private void ShowLife(int own, SingleEquipRune? page)
    {
        var flat = own + PageCells.SumOf(page, EnumSearchRuneFlags.vHp);
        // Flat life is added before the percentage, so the percentage raises it too: 1000 own, 50
        // flat and 10 percent give 1050 * 110 / 100 = 1155, a bonus of 155. Dividing by a decimal
        // keeps the fraction until it is rounded.
        var life = (int)Math.Round(flat * (100 + PageCells.SumOf(page, EnumSearchRuneFlags.pHp)) / 100m);
        var shield = PageCells.SumOf(page, EnumSearchRuneFlags.vShield);
        lbHpText.Text = GetUIString(LifeText, own.ToText(), own.ToText()) + (life != own ? " " + GetUIString(BonusText, (life - own).ToText()) : "");
        lbShieldText.Text = GetUIString(ShieldText, shield.ToText());
        lbShieldText.Object.Active = shield != 0;
        // Life takes its part of life and shield together: 1155 with a shield of 100 fills
        // 1155/1255 of the whole bar. The lower bound of 1 prevents a division by zero.
        spHpBar.Width = spShieldBar.Width * life / Math.Max(1, life + shield);
    }

    private void UpdateHeroStory(SingleHero hero)
    {
        BtnPopInfo.Active = hero.isBought;
        HeroFacts.ShowNumbers(Label_Hero_Ability, HeroFacts.UnitOf(Skin));
        Label_HeroTitle.Text = hero.Title;
        Label_HeroType.Text = HeroBigHandler.GetRoleName(hero.TypeFlag);
        Label_Health.Text = GameData.Instance.GetClassString(hero.Health);
        Label_OperationType.Text = hero.OperationDifficulty;
        PanelBase.SetScrollLabel(Scroll_Story, $"{HeroBigHandler.GetRoleMeaning(hero.TypeFlag)}\n\n{hero.Story}");
    }

    private void BindInfoPage()
    {
        UIEvent(BtnPopInfo).onClick = _ => ShowInfo(TutorialPage);
        UIEvent(btnAbility).onClick = _ => ShowInfo(AbilityPage);
        UIEvent(btnBuff).onClick = _ => ShowInfo(BuffPage);
        UIEvent(BtnClosePop).onClick = _ => OnClosePop();
        foreach (var entry in btnTUT)
            UIEvent(entry.btnReplay).onClick = _ => OnReplayTutorial(entry);
    }

    /// <summary>
    /// Closing goes by steps: from abilities or buffs back to the lessons, and from the lessons out
    /// of the help.
    /// </summary>
    private void OnClosePop() => ShowInfo(TutorialPage.Active ? null : TutorialPage);

    /// <param name="chapter">None closes the help.</param>
    private void ShowInfo(SceneObject? chapter)
    {
        InfoPage.Active = chapter is not null;
        // With no chapter the comparison fails for all three pages, so they are hidden along with
        // the help.
        foreach (var page in (ReadOnlySpan<SceneObject>)[TutorialPage, AbilityPage, BuffPage])
            page.Active = page == chapter;
    }

    private void OnReplayTutorial(TutorialHandler entry)
    {
        // The help must be gone and the weapon tab chosen before the lesson starts to run over the
        // screen.
        ShowInfo(null);
        ShowTab(eheroEqMode.Weapon);
        _ = CoroutineWorker / entry.coReplayTutorial();
    }
}
