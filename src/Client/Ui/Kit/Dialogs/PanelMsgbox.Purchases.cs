/*
 * Runs the message box's pages for buying energy, choosing a currency and giving up an item. They
 * collect the player's choice and pass it on with Answer; none of them takes payment or removes an
 * item, which is up to the code that reads the answer. The first two leave the course of the page
 * to coAsk. The item page has its own loop, because a click on its switch must not close it.
 */
using System.Collections;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.State;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Kit;

/// <summary>What costs something: energy, goods, items that go.</summary>
public sealed partial class PanelMsgbox
{
    private const int EnergyPrice = 2;
    /// <summary>
    /// A price with exactly this value means that no more energy can be bought.
    /// </summary>
    private const int NotForSale = 999999999;
    private const int BreakItem = 1;

    public SceneObject _buyEnergyPage = null!;
    public Label _buyEnergyTitle = null!;
    public Label _buyEnergyText = null!;
    public Label _buyEnergyDiamond = null!;
    public SceneObject _buyEnergyButton = null!;
    public SceneObject _buyEnergySprite = null!;
    public SceneObject _buyEnergyClose = null!;

    public SceneObject _payMoneyOrDiamondPage = null!;
    public Label _payMoneyOrDiamondTitle = null!;
    public Label _payMoneyOrDiamondText = null!;
    public Label _payMoneyOrDiamondMoneyCount = null!;
    public Label _payMoneyOrDiamondDiamondCount = null!;
    public SceneObject _payMoneyOrDiamondMoneyBtn = null!;
    public SceneObject _payMoneyOrDiamondDiamondBtn = null!;
    public SceneObject _payMoneyOrDiamondClose = null!;

    public SceneObject _DisassemblePage = null!;
    public Label _DisassembleTitle = null!;
    public SceneObject _DisassembleClose = null!;
    public SceneObject _DisassembleBtnYes = null!;
    public SceneObject _DisassembleBtnNo = null!;
    public SceneObject _btnCheckSwitch = null!;
    public SceneObject _DisassembleDummy = null!;
    public SceneObject _DisassembleScrollViewGO = null!;
    public PyxScrollView _DisassembleScrollView = null!;

    /// <summary>Asks only: whoever requested the box buys.</summary>
    public IEnumerator ShowBuyEnergyPage()
    {
        var buttons = new UIEventCollector(_buyEnergyClose, _buyEnergyButton);
        // The price depends on how many times energy was bought already. It is read once, so the
        // price shown and the check after the page use the same number.
        var need = GameData.GetUseNumValue(EnergyPrice, PlayerGlobal.Instance.BuyEnergyCount);
        yield return coAsk(_buyEnergyPage, buttons, () => ShowEnergy(need));
        // Any way out other than the buy button is a close, and so is a price that isn't one. The
        // sound of buying is left for the yes.
        if (need == NotForSale || buttons.triggeredObject != _buyEnergyButton)
        {
            yield return Answer(MsgboxAck.Close);
            yield break;
        }
        seBuyOk.Play();
        yield return Answer(MsgboxAck.Yes);
    }

    /// <summary>
    /// The answers tell the currency: MoneyBuy for the money button and GoldBuy for the diamond
    /// button. The amounts are displayed and not compared with what the player owns.
    /// </summary>
    public IEnumerator ShowPayMoneyOrDiamondPage(string title, string text, int money, int diamond)
    {
        var buttons = new UIEventCollector(_payMoneyOrDiamondMoneyBtn, _payMoneyOrDiamondDiamondBtn, _payMoneyOrDiamondClose);
        _payMoneyOrDiamondTitle.Text = title;
        _payMoneyOrDiamondText.Text = text;
        _payMoneyOrDiamondMoneyCount.Text = money.ToString();
        _payMoneyOrDiamondDiamondCount.Text = diamond.ToString();
        yield return coAsk(_payMoneyOrDiamondPage, buttons);
        var used = buttons.triggeredObject;
        yield return Answer(used == _payMoneyOrDiamondMoneyBtn ? MsgboxAck.MoneyBuy
            : used == _payMoneyOrDiamondDiamondBtn ? MsgboxAck.GoldBuy
            : MsgboxAck.Close);
    }

    public IEnumerator ShowDisassemblePage(int type, int[] heroList)
    {
        // The switch is collected together with the buttons, so the loop below has to tell its
        // clicks from an answer.
        var buttons = new UIEventCollector(_DisassembleBtnYes, _DisassembleBtnNo, _DisassembleClose, _btnCheckSwitch);
        var remembers = _btnCheckSwitch.GetAddComponent<UISwitch>();
        ShowCarriers(type, heroList);
        // The switch starts off at each opening, but the stored setting isn't touched until it is
        // clicked.
        remembers.SetToggle(false);
        yield return coOpen(_DisassemblePage);

        // Drops clicks made while the page was opening.
        buttons.Reset();
        while (!buttons.IsTriggered())
        {
            yield return null;
            // True both when nothing was clicked and when an answer was; the loop's condition then
            // goes on waiting or ends.
            if (buttons.triggeredObject != _btnCheckSwitch)
                continue;
            remembers.SetToggle(!remembers.Value);
            // Stored at once with each click, so the setting stays even if the player then answers
            // no.
            ClientPrefs.NotificationWeapon = remembers.Value;
            // Without this the click on the switch would count as an answer and end the loop.
            buttons.Reset();
        }
        buttons.DetachAll();
        yield return coClose(_DisassemblePage);
        yield return Answer(buttons.triggeredObject == _DisassembleBtnYes ? MsgboxAck.Yes : MsgboxAck.No);
    }

    private void ShowEnergy(int need)
    {
        var isFull = PlayerGlobal.Instance.Energy >= PlayerGlobal.Instance.MaxEnergy;
        var sells = !isFull && need != NotForSale;
        // Being full comes before the price: with 50 of 50 energy text 2 appears whatever the
        // price. Below that it is text 1 with a price and text 26 without one.
        _buyEnergyText.Text = GetUIString(isFull ? 2 : sells ? 1 : 26);
        _buyEnergyDiamond.Text = sells ? need.ToString() : "";
        _buyEnergySprite.Active = sells;
        _buyEnergyButton.Active = sells;
    }

    /// <summary>The heroes that carry the item, or the plain question when nobody does.</summary>
    private void ShowCarriers(int type, int[] heroList)
    {
        var isCarried = heroList.Length > 0;
        _DisassembleScrollViewGO.Active = isCarried;
        _DisassembleDummy.Active = isCarried;
        if (!isCarried)
        {
            // The type matters just here, when no hero carries the item: 1 takes the word of
            // string 2, other types that of string 3, and it is put into the question.
            var action = GameData.GetUIString(PanelUiDefine.PANEL_SHOW_WEAPON, type == BreakItem ? 2 : 3);
            _DisassembleTitle.Text = GetUIString(48, action);
            return;
        }
        _DisassembleTitle.Text = GetUIString(24);
        // Three cells to a line, so seven heroes take three lines. It is set before Reposition,
        // which lays out the view.
        _DisassembleScrollView.maxPerLine = 3;
        _DisassembleScrollView.Reposition(null);
        // The callback reads heroList when a cell is filled, so the array must not be replaced by
        // shorter data while the page is open. It also copes with a cell that is null.
        _DisassembleScrollView.SetContent<HeroHandler>(heroList.Length, (cell, index) =>
        {
            cell?.SetHero(heroList[index]);
            cell?.HideRank();
        }, false);
    }
}
