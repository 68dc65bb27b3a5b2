/*
 * Builds and animates the pages of the reward panel: cards in a grid, a lone lottery card, a VIP
 * step, or a hero or look behind its lock. A page starts with BeginPage, moves rewards from
 * AllRewardList or UnlockSkinList to ShowRewardList, and keeps isPlayingEffect set until its timer
 * ends, so that OnBack ignores touches. Take raises isPlayingDestory when a reward has a
 * replacement; the next touch then runs PlayCardDestoryAnim, where rewardMode picks the kind of
 * exchange.
 */
using System.Collections;
using System.Numerics;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Fx;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Heroes;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Kit;

public sealed partial class PanelReward
{
    private const int YouGet = 5;
    private const int Converted = 44;
    private const int Exchanged = 45;
    private const int Unlocking = 58;
    private const int Unlocked = 59;
    private const int WearIt = 35;

    /// <summary>From one card to the next.</summary>
    private const float Step = 0.1f;

    /// <summary>
    /// Matches one turn without a bounce in RewardItemHandler: 0.3 s to the edge and twice 0.05 s
    /// to settle. If turns there get slower, this must grow too, or touches get through while cards
    /// still move.
    /// </summary>
    private const float TurnTime = 0.4f;
    private const float LonelyTurnTime = 0.5f;
    private const float turnToMagicDustDuration = 0.2f;
    private const float LonelySize = 1.6f;

    /// <summary>
    /// A null group hides the three special groups and leaves the grid, whose cards LayCard
    /// switches on again one by one.
    /// </summary>
    private void BeginPage(string headline, SceneObject? group)
    {
        destoryLbTween.ResetToBeginning();
        destoryLb.Object.Active = destroyFx.Active = false;
        ShowRewardList.Clear();
        youGotLb.Text = headline;
        isPlayingEffect = true;
        foreach (var part in (ReadOnlySpan<SceneObject>)[modeLotteryGroup, modeUnlockSkinGroup, vipGroup])
            part.Active = part == group;
        foreach (var card in rewardItems)
            card.Object.Active = false;
    }

    private static string HeadlineOfCards() => GameData.GetUIString(PanelUiDefine.PANEL_BATTLE_SUB, YouGet);

    private void SetRewardWithAnimation()
    {
        rewardMode = eRewardMode.Default;
        BeginPage(HeadlineOfCards(), null);
        if (AllRewardList is [{ RewardType: GameDef.REWARD_TYPE_VIP, RewardID: > 0 and var level }])
        {
            ShowRise(level);
            return;
        }
        // Chosen before heroes and looks are put aside: 2 or 4 waiting rewards stand two to a line
        // in wide cells, 3 or 5 stand three to a line.
        var (cards, perLine) = AllRewardList.Count is 2 or 4 ? (330, 2) : (250, 3);
        (GridItem.cellWidth, GridItem.maxPerLine) = (cards, perLine);
        // A VIP step that comes with other things keeps its page.
        while (ShowRewardList.Count < rewardItems.Length && AllRewardList is not ([] or [{ RewardType: GameDef.REWARD_TYPE_VIP, RewardID: > 0 }]))
        {
            var reward = AllRewardList[0];
            // What finds no free card stays in the list, and that is how OnBack knows another page
            // is due.
            AllRewardList.RemoveAt(0);
            if (!PutAside(reward))
                LayCard(reward);
        }
        // If the list gave nothing but heroes and looks, the first unlock page starts at once
        // instead of an empty grid. Otherwise touches wait for the last card: 3 cards take 3 * 0.1
        // + 0.4 = 0.7 s.
        GridItem.Reposition();
        if (ShowRewardList.Count == 0 && UnlockSkinList.Count > 0)
            SetUnlockSkinWithAnimation();
        else
            EndEffectAfter(ShowRewardList.Count * Step + TurnTime);
    }

    private void ShowRise(int level)
    {
        // The list holds just this step, so the next touch goes on to the heroes put aside or
        // closes the panel.
        AllRewardList.Clear();
        vipGroup.Active = true;
        seUnLock_VIP.Play();
        lbVipTitle.Text = "";
        SetUIIcon(spVipBefore, IconDefineGameData.ICON_DEF_VIP_RANK, level);
        SetUIIcon(spVipAfter, IconDefineGameData.ICON_DEF_VIP_RANK, level + 1);
        After(1, () => lbVipTitle.Text = FunctionStateManager.GetVipName(level));
        EndEffectAfter(2.5f);
    }

    /// <summary>Heroes and looks come later, each on a page of its own.</summary>
    private bool PutAside(SingleReward reward)
    {
        // True means that the reward needs no card. An entry in UnlockSkinList holds the hero's
        // number in RewardID and the look's index in RewardCount: look 2 of hero 7 becomes (7, 2),
        // a plain hero 5 becomes (5, 0). RewardType stays as it was, and BackFromAside relies on
        // that.
        switch (reward.RewardType)
        {
            case GameDef.REWARD_TYPE_HERO:
                reward.RewardCount = 0;
                break;
            case GameDef.REWARD_TYPE_SKIN when ManagerHero.Instance.GetSkin(reward.RewardID) is { heroID: > 0 } skin:
                (reward.RewardID, reward.RewardCount) = (skin.heroID, skin.indexInHero);
                break;
            case GameDef.REWARD_TYPE_SKIN:
                Log.Warn("Nobody can wear the look {0}.", reward.RewardID);
                return true;
            default:
                return false;
        }
        UnlockSkinList.Add(reward);
        return true;
    }

    /// <summary>
    /// Undoes PutAside for rewards that KeepRest hands back: hero and index become the look's own
    /// id with a count of 1. A look that can't be found goes back unchanged, and so does a hero.
    /// </summary>
    private static SingleReward BackFromAside(SingleReward unlocked)
    {
        if (unlocked.RewardType == GameDef.REWARD_TYPE_SKIN && SkinDataPacket.Instance.GetHeroSkin(unlocked.RewardID, unlocked.RewardCount) is { } look)
            (unlocked.RewardID, unlocked.RewardCount) = (look.id, 1);
        return unlocked;
    }

    private void LayCard(SingleReward reward)
    {
        // Read before Take adds the reward, so card i shows ShowRewardList[i], which ExchangeCards
        // depends on. It also staggers the turns: the fourth card starts after 0.3 s.
        var place = ShowRewardList.Count;
        rewardItems[place].Object.Active = true;
        rewardItems[place].FlipCardSetInfo(reward.RewardType, reward.RewardID, reward.RewardCount, false, place * Step, false, true, CardBackSprite.Weapon);
        Take(reward);
    }

    private void Take(SingleReward reward)
    {
        ShowRewardList.Add(reward);
        isPlayingDestory |= reward.RewardReCount > 0;
    }

    private void SetLotteryRewardWithAnimation()
    {
        BeginPage(HeadlineOfCards(), modeLotteryGroup);
        var reward = AllRewardList[0];
        AllRewardList.RemoveAt(0);
        Take(reward);
        TurnLonelyCard(reward.RewardType, reward.RewardID, reward.RewardCount);
        PlayGain(reward.RewardType);
    }

    private void TurnLonelyCard(int type, int id, int count)
    {
        // An exchange has put out its glow.
        modeLotteryCardContentTween.Enabled = true;
        modeLotteryItem.FlipCardSetInfo(type, id, count, false, 0, false, false, CardBackSprite.Weapon);
        EndEffectAfter(LonelyTurnTime);
    }

    private static void PlayGain(int type)
    {
        var sound = type switch
        {
            GameDef.REWARD_TYPE_CRAFTING => 30,
            GameDef.REWARD_TYPE_MONEY => 31,
            GameDef.REWARD_TYPE_UPGRADE_STONE => 32,
            _ => 0,
        };
        if (sound > 0)
            PlayAudio(sound);
    }

    private void SetUnlockSkinWithAnimation()
    {
        rewardMode = eRewardMode.UnlockSkin;
        BeginPage(GameData.GetCommonString(Unlocking), modeUnlockSkinGroup);
        modeUnlockSkinLockSprite.Active = true;
        modeUnlockSkinLockFx.Active = modeUnlockSkinFx.Active = false;
        // Needs an entry in the list. One is taken per page, and OnBack returns here until none is
        // left.
        var unlocked = UnlockSkinList[0];
        UnlockSkinList.RemoveAt(0);
        Take(unlocked);
        modeUnlockSkinItem.SetHero(unlocked.RewardID, Math.Max(0, unlocked.RewardCount));
        seUnLock.Play();
        _ = CoroutineWorker / TweenForCoroutine.WaitAndDo(0.25f, () =>
        {
            modeUnlockSkinItem.Object.ShakePosition(3, new Vector3(10, 10, 0), vibrato: 99);
            modeUnlockSkinLockSprite.Active = false;
            modeUnlockSkinLockFx.Active = true;
        });
        _ = CoroutineWorker / TweenForCoroutine.WaitAndDo(2.5f, () =>
        {
            modeUnlockSkinFx.Active = true;
            youGotLb.Text = GameData.GetCommonString(Unlocked);
            youGotLb.Object.PunchScale(new Vector3(0.5f), 0.3f, vibrato: 0);
        });
        After(3, () =>
        {
            isPlayingEffect = false;
            ChangeSkin();
        });
    }

    /// <summary>A new look can be put on at once.</summary>
    private static IEnumerator coChangeSkin(SingleReward look)
    {
        // A plain hero has count 0, and a look with a replacement is about to be exchanged, so
        // neither is asked about.
        if (look is not { RewardCount: > 0, RewardReCount: <= 0 })
            yield break;
        var box = SceneGlobal.RequestMsgbox_YesNo(GameData.GetUIString(PanelUiDefine.PANEL_MSGBOX, WearIt));
        yield return box;
        if (ManagerHero.Instance.GetItem(look.RewardID) is not { } hero)
            yield break;
        // If the loadout panel is found, it is told either way: a no passes the look the hero
        // wears now. Without it, a no changes nothing on the hero.
        var isWanted = box.ack == MsgboxAck.Yes;
        if (PanelManager.Instance.GetPanel<PanelHeroEquip>(PanelHeroEquip.PanelName) is { } loadout)
            loadout.ChangeBuySkin(look.RewardID, isWanted ? look.RewardCount : hero.UseSkinIndex);
        else if (isWanted)
            HeroFacts.Wear(hero, look.RewardCount);
        PanelManager.Instance.MarkPanelDirty("Panel_shop");
    }

    /// <summary>
    /// OnBack checks isPlayingDestory before isPlayingEffect, so a touch can start this while the
    /// page still animates. Setting both flags first makes the exchange run once and holds further
    /// touches until it ends.
    /// </summary>
    private void PlayCardDestoryAnim()
    {
        (isPlayingEffect, isPlayingDestory) = (true, false);
        destoryLb.Text = GameData.GetCommonString(rewardMode == eRewardMode.UnlockSkin ? Exchanged : Converted);
        destoryLb.Object.Active = true;
        Restart(destoryLbTween);
        switch (rewardMode)
        {
            case eRewardMode.Lottery:
                destroyFx.Active = true;
                TurnToDust(ShowRewardList[0]);
                break;
            case eRewardMode.UnlockSkin:
                destroyFx.Active = modeLotteryGroup.Active = true;
                modeUnlockSkinGroup.Active = false;
                TurnLonelyCard(ShowRewardList[0].RewardReType, ShowRewardList[0].RewardReID, ShowRewardList[0].RewardReCount);
                break;
            default:
                ExchangeCards();
                break;
        }
    }

    private void TurnToDust(SingleReward reward)
    {
        var card = modeLotteryItem.Object;
        card.ScaleTo(0, turnToMagicDustDuration);
        // The replacement's face is set once the shrinking time has passed, so the change itself
        // isn't seen.
        _ = CoroutineWorker / TweenForCoroutine.WaitAndDo(turnToMagicDustDuration, () =>
        {
            modeLotteryItem.SetInfo(reward.RewardReType, reward.RewardReID, reward.RewardReCount, LayoutSize.Big, true);
            modeLotteryCardContentTween.Enabled = false;
            modeLotteryCardContent.Alpha = 0;
            PlayGain(reward.RewardReType);
        });
        _ = CoroutineWorker / TweenForCoroutine.WaitAndDo(0.05f, () => card.ScaleTo(LonelySize, 0.2f));
        _ = CoroutineWorker / TweenForCoroutine.WaitAndDo(0.3f, () => isPlayingEffect = false);
    }

    private void ExchangeCards()
    {
        // Cards without a replacement keep their face. The others turn together, with no delay
        // between them.
        for (var i = 0; i < ShowRewardList.Count; i++)
        {
            var reward = ShowRewardList[i];
            if (reward.RewardReCount > 0)
                rewardItems[i].FlipCardChangeInfo(reward.RewardReType, reward.RewardReID, reward.RewardReCount, true, 0, false, false, CardBackSprite.Weapon);
        }
        EndEffectAfter(ShowRewardList.Count * Step + TurnTime);
    }
}
