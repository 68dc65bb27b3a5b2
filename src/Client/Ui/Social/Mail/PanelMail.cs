using System.Collections;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Social;

/// <summary>The player's mails. A mail leaves the list when it is tapped, and comes back if its reward didn't come.</summary>
public sealed class PanelMail : PanelBase
{
    private const int MostAtOnce = 200;
    private const int SomeAreLeftText = 5;
    private const float ExpirySeconds = 0.3f;

    public SceneObject btnBack = null!;
    public SceneObject btnReciveAll = null!;
    public PyxScrollView svMails = null!;
    public ScrollBar scrollBar = null!;
    public SceneObject emptyTip = null!;

    private SingleMail[] rows = [];
    private bool holdsNotes;

    private static List<SingleMail> Mails => ManagerMail.Instance.GetList();

    public void UpdateMailTime()
    {
        if (ManagerMail.Instance.DropEnded())
            ShowChange();
        svMails.UpdateContent<MailHandler>(static (row, _) => row!.UpdateTime());
    }

    protected override void OnPanelAwake()
    {
        SetUIStringType(PanelUiDefine.PANEL_MAIL);
        UIEvent(btnBack).onClick = _ => LobbyWays.BackWithBar();
        UIEvent(btnReciveAll).runClick = OnReciveAll;
    }

    protected override void OnPanelStart()
    {
        svMails.verticalScrollBar = scrollBar;
        svMails.Reposition(null);
        CoroutineWorker.AddParalleledTask(coExpire());
    }

    protected override void OnPanelEnable()
    {
        PanelFrame.bannerTopActive = false;
        PanelFrame.bannerBottomMode = eFrameBottom.Show;
        PanelFrame.panelFrameMode = eFrameMode.Mail;
    }

    // A task stands still on a hidden panel, and would keep the notes waiting.
    protected override void OnPanelDisable() => HoldNotes(false);

    protected override void OnPanelDestroy()
    {
    }

    protected override void OnPanelDirty()
    {
        rows = [.. Mails];
        svMails.Object.Active = scrollBar.Object.Active = btnReciveAll.Active = rows.Length > 0;
        emptyTip.Active = rows.Length == 0;
        svMails.SetContent<MailHandler>(rows.Length, FillRow, keepPostiton: true);
    }

    /// <summary>Null when there is no answer.</summary>
    private static bool? IsGiven(FlashAsyncRequest request) => request.response is { } answer ? answer.ReadUInt8() == 0 : null;

    private void FillRow(MailHandler? row, int index)
    {
        var mail = rows[index];
        row!.SetMail(mail);
        UIEvent(row).runClick = _ => OnReciveSingle(mail);
    }

    private static void ShowChange()
    {
        PanelManager.Instance.MarkPanelDirty("Panel_mail");
        PanelFrame.MarkDirty();
    }

    /// <summary>
    /// The link may have been cut meanwhile, and the letters listed anew: those that were given go again, those that weren't come back. An
    /// answer that was lost says nothing, for the new list came later.
    /// </summary>
    private static void Settle(bool? isGiven, int place, List<SingleMail> taken)
    {
        if (isGiven is not null)
            Mails.RemoveAll(mail => taken.Exists(one => one.ID == mail.ID));
        if (isGiven == false)
            Mails.InsertRange(Math.Min(place, Mails.Count), taken);
        ShowChange();
    }

    /// <summary>The answer is taken in also when the player has left the page: the letters are counted elsewhere too.</summary>
    private static PyxWaitForCoroutine AwaitAnswer(FlashAsyncRequest request, int place, List<SingleMail> taken, string? noteWhenGiven = null)
    {
        return new PyxWaitForCoroutine(SceneGlobal.Instance.CoroutineWorker.AddParalleledTask(coSettle()));

        IEnumerator coSettle()
        {
            yield return request;
            var isGiven = IsGiven(request);
            Settle(isGiven, place, taken);
            if (isGiven == true && noteWhenGiven is not null)
                SceneGlobal.RequestMsgbox_Confirm(noteWhenGiven);
        }
    }

    private void HoldNotes(bool holds)
    {
        if (holds != holdsNotes)
            SceneGlobal.Instance.SetMissionNoteLock(holdsNotes = holds, eMissionNoteLock.REWARD);
    }

    private IEnumerator coExpire()
    {
        while (true)
        {
            UpdateMailTime();
            yield return new PyxWaitForSeconds(ExpirySeconds);
        }
    }

    private IEnumerator OnReciveSingle(SingleMail mail)
    {
        var place = Mails.IndexOf(mail);
        if (place < 0)
            yield break;
        ManagerMail.Instance.RemoveItem(mail);
        ShowChange();
        HoldNotes(true);
        var request = new CallBackSimpleCommand1(Protocol.CSIMP_CMD_MAIL_TAKE_REWARD, mail.ID);
        if (request.Send())
            yield return AwaitAnswer(request, place, [mail]);
        else
            Settle(isGiven: false, place, [mail]);
        HoldNotes(false);
    }

    private IEnumerator OnReciveAll(SceneObject button)
    {
        var left = Math.Max(0, Mails.Count - MostAtOnce);
        var taken = Mails[left..];
        if (taken.Count == 0)
            yield break;
        Mails.RemoveRange(left, taken.Count);
        var request = new FlashAsyncRequest(Protocol.CMD_MAIL_TAKE_REWARD_ALL);
        request.WriteUInt8(taken.Count);
        for (var i = taken.Count - 1; i >= 0; i--)
            request.WriteInt32(taken[i].ID);
        yield return AwaitAnswer(request, left, taken, left > 0 ? GetUIString(SomeAreLeftText) : null);
    }
}
