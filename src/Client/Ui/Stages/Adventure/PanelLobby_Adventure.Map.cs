using System.Collections;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Fx;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Engine;
using static Runemarch.Client.Ui.Lobby.SubSceneHome;

namespace Runemarch.Client.Ui.Stages;

// The map of a level: choosing a stage, entering it, buying it, and taking its special reward.
public sealed partial class PanelLobby_Adventure
{
    private const float scrollRateOffset = 3;
    private const float Unseen = 0.0001f;

    private static readonly Color moneyColor = new(1, 0.922f, 0.016f);
    private static readonly Color goldColor = new(1, 0, 1);

    public SceneObject Adventure = null!;
    public Label AdventureListTitle = null!;
    public Label lbAdventureEnergy = null!;
    public PyxScrollView svcStageList = null!;
    public HeroBigHandler AdventureHeroHandler = null!;
    public ButtonHandler btnEnterStage = null!;
    public SceneObject btnReturnGroup = null!;
    public SceneObject btnReturn = null!;
    public SceneObject groupBuy = null!;

    /// <summary>Pays money; the other one pays gold.</summary>
    public SceneObject btnBuyStageGold = null!;
    public SceneObject btnBuyStageDaimond = null!;

    private readonly NoteLock _notes = new();
    private List<int> _heroChallengeList = [];
    private int _selectStageID;
    private int _selectBuyStageID;

    /// <summary>0 for none.</summary>
    public int SelectedStage => _selectStageID;

    private void InitMap()
    {
        btnEnterStage.SetButtonText(GetUIString(StartText));
        UIEventListener.Get(btnEnterStage).onClick = OnBtnEnterAdventureStage;
        UIEventListener.Get(btnReturn).onClick = OnBack;
        UIEventListener.Get(AdventureHeroHandler).onClick = static _ => Loadout.Open();
        UIEvent(btnBuyStageGold).runClick = UIEvent(btnBuyStageDaimond).runClick = coBtnBuyStage;
        svcStageList.Reposition(null);
    }

    private IEnumerator coAdventureListInit(int useHeroID, int useSkinIndex, bool skipAnim)
    {
        if (Page != LobbyType.AdventureList)
            yield break;
        if (!skipAnim)
            yield return coWaitHeroScrollerComplete();
        PanelManager.Instance.SetPanelActive(LobbyPanel, false);
        PanelFrame.bannerBottomMode = eFrameBottom.Hide;
        HeroButtonAnim.Object.Active = AdventureLevelGroup.Active = false;
        Adventure.Active = true;
        AdventureHeroHandler.SetHero(useHeroID, useSkinIndex);
        AdventureHeroHandler.SetRank(PlayerGlobal.Instance.Rank_Grade);
        _heroChallengeList = GetSortedStageList(_mode, useHeroID);
        MarkUIDirty();
        if (Recent.recentMode == _mode && GetStarCheck())
            yield break;
        if (_heroChallengeList is [var first, ..] && IsForSale(first))
            yield break;
        btnEnterStage.SetAlpha(0);
        yield return coFadeInList();
        yield return TweenForCoroutine.To(this, btnEnterStage.SetAlpha, 0, 1, 0.5f);
    }

    private IEnumerator coFadeInList() => TweenForCoroutine.To(this, alpha => svcStageList.Panel.Alpha = alpha, Unseen, 1, 0.25f);

    private void UpdateMap()
    {
        // A sequence shows the cells as they were before; it asks for a redraw when it is over.
        if (blockTouchObj.Active)
            return;
        _heroChallengeList = GetSortedStageList(_mode, ClientPrefs.LastUseHeroID);
        var index = FindSelection();
        _selectBuyStageID = _heroChallengeList.FirstOrDefault();
        UpdatePurchase();
        FillMap(lockedIndex: -1);
        ScrollTo(index, _heroChallengeList.Count);
        UpdateAdventureInfo();
    }

    /// <summary>The chosen stage, else that of the last battle, else the next to play, else the last one of a finished map.</summary>
    private int FindSelection()
    {
        var stages = _heroChallengeList;
        var index = stages.IndexOf(_selectStageID);
        if (index < 0)
            index = stages.IndexOf(Recent.recentBattleStage);
        if (index < 0)
            index = GetLastUnlockStageIndex(stages);
        if (index < 0 && stages is [.., var last] && Stages.IsStageFinish(last))
            index = stages.Count - 1;
        _selectStageID = stages.ElementAtOrDefault(index);
        return index;
    }

    private void UpdatePurchase()
    {
        var offer = IsForSale(_selectBuyStageID) ? ManagerShop.Instance.GetItemByStageID(_selectBuyStageID) : null;
        groupBuy.Active = offer is not null;
        btnEnterStage.Object.Active = offer is null;
        if (offer is null)
            return;
        ShowPrice(btnBuyStageGold, offer.nMoneyPrice, moneyColor);
        ShowPrice(btnBuyStageDaimond, offer.nGoldPrice, goldColor);
    }

    private static void ShowPrice(SceneObject button, int price, Color color)
    {
        button.Active = price >= 0;
        SetButtonText(button, price.ToText(), color);
    }

    /// <param name="lockedIndex">A stage that looks locked although it is open by now.</param>
    private void FillMap(int lockedIndex)
    {
        var stages = _heroChallengeList;
        svcStageList.SetContent<StageIconHandler>(stages.Count, (cell, index) =>
        {
            var stage = stages[index];
            cell!.SetInfo(stage, _fightType, LooksOpen(index), -1);
            cell.isSelect = stage == _selectStageID && !blockTouchObj.Active;
            cell.Get<StageTrail>()!.SetPlace(index, index + 1 < stages.Count ? LooksOpen(index + 1) : null);
            UIEventListener.Get(cell).onClick = _ => OnClickStageIcon(stage);
            UIEventListener.Get(cell.btnSpecialReward!).onClick = _ => OnClickSpecialReward(stage);
        }, false);

        bool LooksOpen(int index) => index != lockedIndex && Stages.IsStageOpen(stages[index]);
    }

    /// <summary>The cell that shows a stage now; null when the stage is far out of the window.</summary>
    private StageIconHandler? CellOf(int stageID)
    {
        StageIconHandler? found = null;
        svcStageList.UpdateContent<StageIconHandler>((cell, _) => found = cell!.StageID == stageID ? cell : found);
        return found;
    }

    private void ScrollTo(float cur, float max)
    {
        var amount = max > 0 ? cur / (max - cur / max * scrollRateOffset) : 0;
        svcStageList.SetDragAmount(0, amount, false);
        svcStageList.verticalScrollBar?.Value = amount;
    }

    private void UpdateAdventureInfo()
    {
        var stage = Stages.GetItem(_selectStageID);
        // What wins the chosen stage, or the one that is for sale, or else what the level is about.
        var told = stage is null && IsForSale(_selectBuyStageID) ? Stages.GetItem(_selectBuyStageID) : stage;
        lbInfoText.Text = GoalOf(told) ?? GetUIString(Rules.DescriptionText);
        lbAdventureEnergy.Text = stage is not null ? CostOf(stage) : NoCost;
        UpdateEnergy();
    }

    private void OnClickStageIcon(int stageID)
    {
        if (!Stages.IsStageOpen(stageID))
            return;
        _selectStageID = stageID;
        svcStageList.UpdateContent<StageIconHandler>((cell, _) => cell!.isSelect = cell.StageID == stageID);
        UpdateAdventureInfo();
    }

    private void OnBack(SceneObject btn)
    {
        PanelManager.Instance.SetPanelActive(LobbyPanel, true);
        SetLobbyShowType(LobbyType.Adventure);
        Adventure.Active = false;
    }

    private void OnBtnEnterAdventureStage(SceneObject btn)
    {
        if (CoroutineWorker.isDone)
            _ = CoroutineWorker + coRequestBattle(ClientPrefs.LastUseHeroID, ClientPrefs.LastUseHeroSkinIndex, _fightType);
    }

    private IEnumerator coRequestBattle(int heroID, int skinIndex, int fightType)
    {
        if (!LobbyWays.IsFree() || NetManager.Instance.IsBlocking)
        {
            Log.Warn("In Battle !!!");
            yield break;
        }
        if (_selectStageID < 1)
            yield break;
        RememberBattle(heroID, _selectStageID);
        yield return Stages.coRequestEnterStage(_selectStageID, [heroID], [skinIndex], fightType, false);
    }

    private IEnumerator coBtnBuyStage(SceneObject btn)
    {
        const int questionText = 1;
        if (ManagerShop.Instance.GetItemByStageID(_selectBuyStageID) is not { } offer)
            yield break;
        var (currency, price) = btn == btnBuyStageGold ? (GameDef.REWARD_TYPE_MONEY, offer.nMoneyPrice) : (GameDef.REWARD_TYPE_GOLD, offer.nGoldPrice);
        var question = SceneGlobal.RequestMsgbox_YesNo(GameData.GetUIString(
            PanelUiDefine.PANEL_SHOP, questionText, GameData.GetRewardName(currency, 0), price.ToText(), offer.szName), true);
        yield return question;
        if (question.ack == MsgboxAck.Yes)
            yield return ManagerShop.Instance.coBuyItem(offer.nID, currency, cbBuyStageEvent, false);
    }

    private void cbBuyStageEvent(List<List<ShopBuyData>> bought)
    {
        if (bought.SelectMany(static items => items).FirstOrDefault() is { } stage)
            _ = CoroutineWorker + coPlayUnlockStage(stage.nID);
    }

    private void OnClickSpecialReward(int stageID) => SpecialRewards.TakeOrShow(stageID, this, _notes);
}
