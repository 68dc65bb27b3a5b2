using System.Collections;
using Runemarch.Client.State;

namespace Runemarch.Client.Boot;

/// <summary>
/// The panel of the message boxes: one page for each kind. A page is a task that ends when the player has answered; its
/// result is a <see cref="MsgboxAck"/>, or the text of the input page.
/// </summary>
public interface IMsgboxPanel
{
    IEnumerator ShowYesNoPage(string title, string strYes, string strNo, bool isBuy);

    IEnumerator ShowYesNoRewardPage(string title, string msg, int[] reward_type, int[] reward_id, int[] reward_num);

    IEnumerator ShowInputPage(string title, string content, int inputlimit, int inputLimitByte, string defaultText);

    IEnumerator ShowConformPage(string title, string strYes, Func<bool> isOutdated);

    IEnumerator ShowWarningPage(string title, int costTime, Func<bool> isOutdated);

    IEnumerator ShowBuyEnergyPage();

    IEnumerator ShowDisassemblePage(int type, int[] heroList);

    IEnumerator ShowInvitePage(MsgboxPram info);

    IEnumerator ShowExpPage();

    IEnumerator ShowPayMoneyOrDiamondPage(string title, string text, int money, int diamond);

    IEnumerator ShowFriendPage(string question = "");

    IEnumerator ShowTimeCostPage(string title, int time);
}
