using System.Globalization;
using Runemarch.Client.Battle.Board;
using Runemarch.Client.Battle.Flow;
using Runemarch.Client.Battle.Skills;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Battle;

// The bar at the bottom: the player's hero, its mana and its skills.
public sealed partial class PanelBattle
{
    public aGroupHero playerHeroInfo = new();
    public Label lbMoney = null!;
    public TweenAlpha fxAtkFire = null!;
    public ParticleSystem psAtkStartFire = null!;
    public ParticleSystem psAtkDoneFire = null!;

    public SkillListHandler[] btnHeroSkill = [];
    public SkillListHandler[] btnSummonSkill = [];
    public Label[] lbBtnsummonSkillCD = [];
    public SceneObject skillSelect = null!;
    public SceneObject summonSkillSelect = null!;

    // A drop for each point of mana, and what happens to it
    public Sprite[] playerManaIcon = [];
    public ParticleSystem[] playerManaWillCostFx = [];
    public ParticleSystem[] playerManaAddFx = [];
    public ParticleSystem[] playerManaCostFx = [];

    /// <summary>Sprites of a drop, and of one that the aimed skill will cost.</summary>
    public string playerManaIconDefault = "";
    public string playerManaIconWillCost = "";

    private CharObject? _curPlayer;
    private int _deadStatePlayer;
    private int _lastManaCount;

    // The skill that is aimed, and how often it had been used when the aiming began
    private int _skillActiveState = -1;
    private int _lastUsedTimes;

    /// <summary>Players could act when the bar was drawn.</summary>
    private bool hasControl;

    public CharObject? CurPlayer => _curPlayer;

    private static SceneBattle Battle => SceneBattle.Instance;

    public void UpdateMyHero()
    {
        var before = _curPlayer;
        _curPlayer = Battle.CurrentPlayer;
        if (playerHeroInfo.lbMana is not null)
            playerHeroInfo.lbMana.Object.Active = !IsShown(PreparePanel);
        if (_curPlayer is not { } hero)
            return;
        hasControl = Battle.isPlayerControl;
        ShowReadiness(hero);
        ShowUnit(playerHeroInfo, hero, false, hero.GetBattlePlayer()?.playerName ?? "");
        // Changing to a hero that is dead already isn't its death.
        if (Math.Abs(_deadStatePlayer) != hero.objID)
            _deadStatePlayer = hero.isDead ? -hero.objID : hero.objID;
        ShowDeath(playerHeroInfo, hero, ref _deadStatePlayer);
        ShowNumbers(playerHeroInfo, hero);
        ShowMoney(hero, before != hero);
        ShowWeaponAdvice(hero, before != hero);
        ShowMana(hero);
        if (!hero.IsSkillActived())
            skillSelect.Active = summonSkillSelect.Active = false;
        for (var i = 0; i < btnSummonSkill.Length; i++)
        {
            var slot = hero.GetSummonerSkill(i);
            ShowSkill(btnSummonSkill[i], slot);
            ShowCooldown(lbBtnsummonSkillCD[i], slot);
        }
        for (var i = 0; i < btnHeroSkill.Length; i++)
            ShowSkill(btnHeroSkill[i], hero.GetHeroSkill(i));
        ShowBuffs(playerHeroInfo, hero);
    }

    /// <summary>The card burns as long as the hero can still strike.</summary>
    private void ShowReadiness(CharObject hero)
    {
        var isReady = hero.CanActionAttack(false) && Battle.isPlayerControl;
        fxAtkFire.Play(isReady);
        psAtkStartFire.Object.Active = isReady && !Battle.isSetCamera;
        psAtkDoneFire.Object.Active = !isReady && !Battle.isSetCamera;
    }

    private void ShowMoney(CharObject hero, bool isOtherHero)
    {
        // Flying coins count it up themselves.
        if (isCoinAnimPlaying && !isOtherHero)
            return;
        if (isCoinAnimPlaying)
            Tweens.Complete(lbMoney.GetHashCode());
        SetLabelMoney(hero.Money);
    }

    private void SetLabelMoney(int val) => SetLabel(lbMoney, val);

    private void ShowMana(CharObject hero)
    {
        var (mana, cost) = (hero.Mana, CostOfAimedSkill(hero));
        for (var i = 0; i < playerManaIcon.Length; i++)
        {
            var willCost = i < mana && i >= mana - cost;
            playerManaWillCostFx[i].Emits = willCost;
            playerManaIcon[i].SpriteName = willCost ? playerManaIconWillCost : playerManaIconDefault;
            playerManaIcon[i].Object.Active = i < mana;
        }
        Flash(playerManaCostFx, _lastManaCount, _lastManaCount - mana);
        Flash(playerManaAddFx, mana, mana - _lastManaCount);
        _lastManaCount = mana;
    }

    /// <summary>The mana that the aimed skill will cost; 0 once it has been used.</summary>
    private int CostOfAimedSkill(CharObject hero)
    {
        if (!hero.IsSkillActived() || hero.GetOwnSkill(hero.activeSkillIndex) is not { } slot)
        {
            _skillActiveState = -1;
            return 0;
        }
        if (_skillActiveState != hero.activeSkillIndex)
            (_skillActiveState, _lastUsedTimes) = (hero.activeSkillIndex, slot.usedTimes);
        return slot.usedTimes == _lastUsedTimes ? slot.skillData?.NeedMp ?? 0 : 0;
    }

    /// <summary>Plays the effects of the drops below a height, the highest first.</summary>
    private static void Flash(ParticleSystem[] effects, int top, int count)
    {
        for (var i = 0; i < Math.Min(count, effects.Length); i++)
        {
            var effect = effects[Math.Clamp(top - 1 - i, 0, effects.Length - 1)];
            effect.Stop();
            effect.Play();
        }
    }

    private void ShowSkill(SkillListHandler cell, SkillSlot? slot)
    {
        var isUsable = slot is not null && slot.CanUseSkill() && Battle.isPlayerControl;
        cell.SetInfo(slot?.skillID ?? 0, isUsable);
        if (cell.Get<Button>() is { } button)
            button.Enabled = isUsable;
    }

    private static void ShowCooldown(Label label, SkillSlot? slot)
    {
        int turns = slot?.cooldownTurns ?? 0;
        label.Object.Active = turns > 0 && !slot!.CanUseSkill();
        label.Text = turns.ToString(CultureInfo.InvariantCulture);
    }

    /// <summary>Players may act now or no longer, or a skill was put away by the board: that can't wait.</summary>
    private void WatchHero()
    {
        if (_curPlayer is { } hero && (hero.activeSkillIndex != _skillActiveState || Battle.isPlayerControl != hasControl))
            MarkUIDirty();
    }
}
