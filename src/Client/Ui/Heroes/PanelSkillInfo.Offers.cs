/*
 * Adds the row of buttons for buying, practice and demonstration to the skill page. BindOffers
 * wires them once; on each redraw ShowOffers decides which are visible, and PlaceOffers then lines
 * up those that are. The handlers work on _curParam, so they count on the page having been opened
 * with a skill. Practice and demonstration also note the hero whose page should reappear
 * afterwards.
 */
using System.Collections;
using System.Numerics;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Heroes;

// In the lobby a skill can be bought, practised or watched.
public sealed partial class PanelSkillInfo
{
    private const int ButtonsHeight = 92;
    private const int ButtonsApart = 262;

    /// <summary>For gold.</summary>
    public SceneObject btnBuy = null!;
    public Label lbDiamondCost = null!;
    public SceneObject btnMoneyBuy = null!;
    public Label lbMoneyCost = null!;

    /// <summary>Leads to the practice stage.</summary>
    public Widget btnShowSkill = null!;
    public SceneObject btnDemonstration = null!;

    private void BindOffers()
    {
        UIEvent(btnBuy).runClick = _ => OnBtnBuy(MsgboxAck.GoldBuy);
        UIEvent(btnMoneyBuy).runClick = _ => OnBtnBuy(MsgboxAck.MoneyBuy);
        UIEvent(btnShowSkill).onClick = _ => CoroutineWorker.AddParalleledTask(coRequestBattle(_curParam!));
        UIEvent(btnDemonstration).onClick = _ => OnShowSkill(_curParam!);
    }

    private void ShowOffers(ShowSkillParam parm, bool isOffered)
    {
        // An offer needs a callback to carry out the purchase and a known skill that the player
        // doesn't have yet. Without one, the comparisons below are false for null, so both buttons
        // vanish and their texts are emptied.
        var offer = isOffered && parm.callBack is not null && ManagerSkill.Instance.GetItem(parm.ID) is { State: false }
            ? ManagerShop.Instance.GetItemBySkill(parm.ID)
            : null;
        (btnBuy.Active, lbDiamondCost.Text) = (offer?.nGoldPrice > 0, offer?.nGoldPrice.ToText() ?? "");
        (btnMoneyBuy.Active, lbMoneyCost.Text) = (offer?.nMoneyPrice > 0, offer?.nMoneyPrice.ToText() ?? "");
        // Without a stage the button could only do nothing.
        btnShowSkill.Object.Active = isOffered && parm.stageID > 0 && GameData.Instance.GetSkillData(parm.ID) is { DescriptionIcon: not 0 };
        btnDemonstration.Active = isOffered && NetBattleQueue.ComesWithTheGame(parm.originID.ToText());
    }

    /// <summary>Puts the buttons that are shown into a row below a height; gives the height below them.</summary>
    private int PlaceOffers(int top)
    {
        // The order here is the order on screen from left to right.
        var shown = Array.FindAll([btnMoneyBuy, btnBuy, btnDemonstration, btnShowSkill.Object], static button => button.Active);
        // Centres the row on x = 0: two buttons stand at -131 and 131, three at -262, 0 and 262.
        // Dividing by 2f matters, since whole numbers would put two buttons at 0 and 262.
        for (var i = 0; i < shown.Length; i++)
            shown[i].LocalPosition = new Vector3((i - (shown.Length - 1) / 2f) * ButtonsApart, top - Gap - ButtonsHeight / 2, 0);
        // A row takes 20 + 92 = 112 off the height; without buttons no gap is left either.
        return shown.Length > 0 ? top - Gap - ButtonsHeight : top;
    }

    private IEnumerator OnBtnBuy(MsgboxAck currency)
    {
        // The purchase itself belongs to whoever opened the page; the page waits for it to end and
        // closes whatever came of it.
        if (_curParam?.callBack is { } buy)
            yield return buy(currency);
        CloseWithAnimation();
    }

    private static IEnumerator coRequestBattle(ShowSkillParam parm)
    {
        if (!LobbyWays.IsFree() || NetManager.Instance.IsBlocking)
        {
            Log.Warn("In Battle !!!");
            yield break;
        }
        // The hero to return to is set before the request, and the old value is kept so that it
        // can be put back if no battle came about.
        var (row, replay) = (SubSceneHome.LobbyHeroScroller, ManagerReplay.Instance);
        var before = replay.returnToHeroStatus;
        ComeBackTo(parm.openHeroID);
        yield return StageManager.Instance.coRequestEnterStage(parm.stageID, [row.GetCurHeroID()], [row.GetCurSkinIndex()], ManagerMatch.FIGHT_PRACTICE, false);
        if (!ManagerMatch.Instance.isMapStateBattle)
            replay.returnToHeroStatus = before;
    }

    private void OnShowSkill(ShowSkillParam parm)
    {
        // A search goes on behind this page, and the match that it finds would meet the recorded battle.
        if (!LobbyWays.IsFree())
            return;
        NetBattleQueue.Instance.LoadBattleLog(parm.originID.ToText(), 1);
        ComeBackTo(parm.openHeroID);
        CloseWithAnimation();
    }

    private static void ComeBackTo(int heroID)
    {
        // A negative ID means that no hero's page was open, and leaves the stored one alone.
        if (heroID >= 0)
            ManagerReplay.Instance.returnToHeroStatus = heroID;
    }
}
