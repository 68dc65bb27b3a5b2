using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Engine;

namespace Runemarch.Client.State;

// What the player owns and has unlocked.
public sealed partial class NetReceiverGlobal
{
    private void initItems()
    {
        SetNetCallbackFunc(Protocol.PRT_HERO, OnHero);
        SetNetCallbackFunc(Protocol.PRT_RUNE, OnRune);
        SetNetCallbackFunc(Protocol.PRT_WEAPON, OnWeapon);
        SetNetCallbackFunc(Protocol.PRT_PLAYERSKILL, OnPlayerSkill);
        SetNetCallbackFunc(Protocol.PRT_FUNCTION_STATE_DATA, onFunctionStateData);
        SetNetCallbackFunc(Protocol.PRT_GAIN_REWARD_DATA, OnGainRewardData);
        SetNetCallbackFunc(Protocol.PRT_REWARD_MODULE, OnRewardModule);
    }

    private static void OnHero(FlashResponseBase prt)
    {
        var heroes = ManagerHero.Instance;
        ReadParts(prt, (id, isRemoved) =>
        {
            if (id == ManagerHero.SUB_TYPE_SKIN)
            {
                heroes.SetSkinBuy(prt.readC_BitArray());
                return;
            }
            var hero = heroes.GetItem(id);
            if (hero is null)
                Log.Error("Here Data is Null!!! => {0}", id);
            if (isRemoved)
                hero?.Clear();
            else
                ReadHero(prt, heroes, hero);
        });
        var isFirst = !PlayerGlobal.Instance.IsServerModuleTouched(eServerModule.Hero, 0);
        PlayerGlobal.Instance.TouchServerModule(eServerModule.Hero);
        heroes.AutoEquip();
        Mark("Panel_equip_weapon", "Panel_equip_rune", "Panel_hero_equip", "Panel_hero", "Panel_lobby");
        if (isFirst && heroes.GetSortHerosByWins() is [var best, ..])
            LobbyState.Instance.ChooseHeroID = best.ID;
    }

    /// <summary>Reads over the fields of a hero that this version doesn't know.</summary>
    private static void ReadHero(FlashResponseBase prt, ManagerHero heroes, SingleHero? hero)
    {
        var isBought = prt.ReadC_BYTE() != 0;
        var isFreeUse = prt.ReadC_BYTE();
        int weaponPages = prt.ReadC_BYTE();
        int runePages = prt.ReadC_BYTE();
        hero?.SetWeaponPageCount(weaponPages);
        for (var page = 0; page < weaponPages; page++)
        {
            int limit = prt.ReadC_BYTE();
            if (hero?.GetWeaponPage(page) is { } weapons)
                weapons.SlotLimit = limit;
        }
        heroes.RuneSlotLimit = prt.ReadC_Int();
        var wins = prt.ReadC_Int();
        heroes.HeroFreeRank = prt.ReadC_Int();
        heroes.HeroFree2Rank = prt.ReadC_Int();
        if (hero is null)
            return;
        hero.isBought = isBought;
        hero.isFreeUse = isFreeUse;
        hero.RunePageCount = runePages;
        hero.wins = wins;
        hero.Load(false);
        LobbyState.Instance.NeedUpdateHeroList = true;
    }

    private static void OnRune(FlashResponseBase prt)
    {
        ReadParts(prt, (id, isRemoved) =>
        {
            var rune = ManagerRune.Instance.GetItem(id);
            if (rune is null)
                Log.Error("Rune Data is Null!!! => {0}", id);
            if (isRemoved)
            {
                rune?.Clear();
                return;
            }
            var count = prt.ReadC_Int();
            var isLocked = prt.ReadC_BYTE() == 1;
            if (rune is null)
                return;
            rune.Count = count;
            rune.Lock = isLocked;
            rune.IsOwned = true;
        });
        PlayerGlobal.Instance.TouchServerModule(eServerModule.Rune);
        ManagerHero.Instance.AutoEquip();
        Mark("Panel_rune", "Panel_equip_rune");
    }

    private static void OnWeapon(FlashResponseBase prt)
    {
        ReadParts(prt, (id, isRemoved) =>
        {
            var weapon = ManagerWeapon.Instance.GetItem(id);
            if (weapon is null)
                Log.Error("Weapon Data is Null!!! => {0}", id);
            if (isRemoved)
            {
                weapon?.Clear();
                return;
            }
            var count = prt.ReadC_Int();
            var isLocked = prt.ReadC_BYTE() == 1;
            if (weapon is null)
                return;
            weapon.Count = count;
            weapon.Lock = isLocked;
        });
        PlayerGlobal.Instance.TouchServerModule(eServerModule.Weapon);
        ManagerHero.Instance.AutoEquip();
        Mark("Panel_weapon", "Panel_hero_equip", "Panel_equip_weapon");
    }

    private static void OnPlayerSkill(FlashResponseBase prt)
    {
        ReadParts(prt, (id, isRemoved) =>
        {
            var skill = ManagerSkill.Instance.GetItem(id);
            if (skill is null)
                Log.Error("Skill Data is Null!!! => {0}", id);
            var isUnlocked = !isRemoved && prt.ReadC_BYTE() > 0;
            if (skill is not null)
                skill.State = isUnlocked;
        });
        PlayerGlobal.Instance.TouchServerModule(eServerModule.Skill);
        ManagerHero.Instance.AutoEquip();
        Mark("Panel_shop", "Panel_SkillInfo");
    }

    private static void onFunctionStateData(FlashResponseBase prt)
    {
        var state = FunctionStateManager.Instance;
        ReadParts(prt, (kind, _) =>
        {
            switch (kind)
            {
                case FunctionStateManager.SUB_TYPE_FUNCTION_STATE:
                    state.SetFunctionStateData(prt.readC_BitArray());
                    PanelManager.Instance.MarkActivePanelDirty();
                    break;
                case FunctionStateManager.SUB_TYPE_FUNCTION_FUN:
                    state.SetFunctionTutData(prt.readC_BitArray());
                    break;
                case FunctionStateManager.SUB_TYPE_FUNCTION_TUT:
                    state.SetUITutData(prt.readC_BitArray());
                    break;
                case FunctionStateManager.SUB_TYPE_FUNCTION_VIP:
                    state.SetVipLevel(prt.ReadC_Int());
                    break;
            }
        });
        PlayerGlobal.Instance.TouchServerModule(eServerModule.FunctionState);
    }

    private static void OnGainRewardData(FlashResponseBase prt)
    {
        var rewards = ManagerReward.Instance;
        rewards.nLogType = prt.ReadC_Int();
        rewards.nLogInfo = prt.ReadC_Int();
        rewards.nOrgExp = prt.ReadC_Int();
        rewards.nOrgLv = prt.ReadC_Int();
        rewards.warnNote = prt.ReadC_Int();
        rewards.bOpenImm = prt.ReadC_BYTE();
        rewards.nLogNum = prt.ReadC_Int();
        var isOpen = rewards is { nLogNum: > 0, bOpenImm: > 0 };
        // A pop-up would go with the old scene, behind the picture that covers it.
        var isBetweenScenes = isOpen && SceneController.Instance.isLoading;
        for (var left = rewards.nLogNum; left > 0 && prt.Left > 0; left--)
        {
            var reward = new SingleReward(
                prt.ReadC_BYTE(), prt.ReadC_Int(), prt.ReadC_Int(), prt.ReadC_BYTE(), prt.ReadC_Int(), prt.ReadC_Int());
            if (isBetweenScenes)
                rewards.KeepPrize(reward);
            else
                rewards.AddReward(rewards.nLogType, reward);
            if (reward is { RewardType: GameDef.REWARD_TYPE_CHEST, RewardReType: GameDef.REWARD_TYPE_NONE })
                ManagerChest.Instance.NewChestType = (byte)reward.RewardID;
        }
        if (!isOpen || isBetweenScenes)
            return;
        if (NetBattleQueue.Battle is { isResulted: true })
            Mark("Panel_battle_sub");
        else
            PanelManager.Instance.SetPanelActive("Panel_reward", true);
    }

    private static void OnRewardModule(FlashResponseBase prt) => ReadParts(prt, (kind, _) =>
    {
        if (kind == 1)
            LobbyState.Instance.ChoiceID = prt.ReadC_Int();
    });
}
