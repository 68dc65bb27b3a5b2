/*
 * Runs the message box's plain pages: yes or no with or without rewards, a message, a text input
 * and a countdown. The yes-no variants share one page and the messages another, so each Show
 * method first sets every part its sibling may have changed, and then returns the common
 * coroutine, coAskYesNo or coTell. Input and countdown have coroutines of their own. Beside them
 * coPanelUpdate keeps the input page clear of the on-screen keyboard.
 */
using System.Collections;
using Runemarch.Client.Framework;
using Runemarch.Client.State;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Kit;

/// <summary>Plain texts and questions.</summary>
public sealed partial class PanelMsgbox
{
    private const int RewardHeight = 350;
    private const int BoxHeight = 420;
    private const int StripHeight = 160;

    public SceneObject _yesnoPage = null!;
    public Label _yesnoPageTitle = null!;
    public SceneObject _yesnoPageBtnYes = null!;
    public SceneObject _yesnoPageBtnNo = null!;
    public Label _yesnoPageItemMsg = null!;
    public Widget _yesnoPageGridReward = null!;
    public SceneObject[] _yesnoPageReward = [];

    public SceneObject _conformPage = null!;
    public Label _conformPageTitle = null!;
    public SceneObject _conformPageClose = null!;
    public SceneObject _conformPageBtnYes = null!;

    /// <summary>The paper of that page, and the line along its edge.</summary>
    public Sprite[] conformFrame = [];

    public SceneObject _inputPage = null!;
    public Label _inputPageTitle = null!;
    public Label _inputPageContent = null!;
    public TextInput _inputPageInpbox = null!;
    public SceneObject _inputPageClose = null!;
    public SceneObject _inputPageBtnCheck = null!;

    public SceneObject _timeCostPage = null!;
    public Label _timeCostTitle = null!;
    public Label _timeCostTime = null!;
    public SceneObject _timeCostClose = null!;

    /// <summary>
    /// The keyboard height that the input page was last placed for, in pixels of the device.
    /// </summary>
    private int curKeyboardHeight;

    /// <summary>
    /// Prepares the page when it is called; the returned coroutine then asks. Empty button texts
    /// take the usual yes and no.
    /// </summary>
    public IEnumerator ShowYesNoPage(string title, string strYes, string strNo, bool isBuy)
    {
        // A height of 0 hides the message and reward area, which may be left from
        // ShowYesNoRewardPage on the same page.
        ShowRewards("", 0);
        SetButtonText(_yesnoPageBtnYes, strYes.Length > 0 ? strYes : GetUIString(YesText));
        SetButtonText(_yesnoPageBtnNo, strNo.Length > 0 ? strNo : GetUIString(NoText));
        return coAskYesNo(title, hasSound: isBuy);
    }

    /// <summary>
    /// The three arrays belong together by index, so the ids and numbers must reach as far as the
    /// types. Rewards beyond the slots of the page aren't shown.
    /// </summary>
    public IEnumerator ShowYesNoRewardPage(string title, string msg, int[] reward_type, int[] reward_id, int[] reward_num)
    {
        ShowRewards(msg, RewardHeight);
        SetTexts(YesText, _yesnoPageBtnYes);
        SetTexts(NoText, _yesnoPageBtnNo);
        for (var i = 0; i < _yesnoPageReward.Length; i++)
        {
            _yesnoPageReward[i].Active = i < reward_type.Length;
            if (i < reward_type.Length)
                _yesnoPageReward[i].Get<RewardItemHandler>()?.SetInfo(reward_type[i], reward_id[i], reward_num[i], LayoutSize.Small, active: true);
        }
        return coAskYesNo(title, hasSound: true);
    }

    /// <summary>
    /// Ends with a click on the button or as soon as isOutdated is true, and gives no answer that
    /// would tell which.
    /// </summary>
    public IEnumerator ShowConformPage(string title, string strYes, Func<bool> isOutdated)
    {
        LayConformOut(BoxHeight, hasButton: true);
        _conformPageTitle.Text = title;
        _conformPageBtnYes.Active = true;
        _conformPageClose.Active = false;
        SetButtonText(_conformPageBtnYes, strYes.Length > 0 ? strYes : GetUIString(YesText));
        return coTell(_conformPageBtnYes, isOutdated);
    }

    public IEnumerator ShowWarningPage(string title, int costTime, Func<bool> isOutdated)
    {
        // From one second on the message is a strip that goes by itself; with 0 or less it is a
        // full box that waits for its close button or for isOutdated.
        var passes = costTime >= 1;
        LayConformOut(passes ? StripHeight : BoxHeight, hasButton: false);
        _conformPageTitle.Text = title;
        _conformPageBtnYes.Active = false;
        _conformPageClose.Active = true;
        return coTell(_conformPageClose, isOutdated, passes ? costTime : 0);
    }

    /// <summary>The result is the text, empty when the page was closed.</summary>
    public IEnumerator ShowInputPage(string title, string content, int inputlimit, int inputLimitByte, string defaultText)
    {
        var buttons = new UIEventCollector(_inputPageClose, _inputPageBtnCheck);
        _inputPageTitle.Text = title;
        _inputPageContent.Text = content;
        // The limits of this request replace those of the last one before the default text goes
        // in.
        _inputPageInpbox.characterLimit = inputlimit;
        _inputPageInpbox.byteLimit = inputLimitByte;
        _inputPageInpbox.Text = defaultText;
        yield return coAsk(_inputPage, buttons);
        // Returned directly and not as a MsgboxAck. A confirmed empty text looks the same to the
        // caller as a closed page.
        yield return PyxCoroutine.Return(buttons.triggeredObject == _inputPageBtnCheck ? _inputPageInpbox.Text : "");
    }

    public IEnumerator ShowTimeCostPage(string title, int time)
    {
        const float interval = 0.25f;
        var close = new UIEventCollector(_timeCostClose);
        var countdown = new PYXTimeCost();
        // The time starts to run before the page opens, so the opening animation is part of it.
        countdown.Start(time);
        _timeCostTitle.Text = title;
        _timeCostTime.Text = countdown.GetTimeString(1);
        yield return coOpen(_timeCostPage);
        close.Reset();
        // Ends with the close button and not with the countdown. As the loop looks every 0.25
        // seconds, a click may take that long to have an effect.
        while (!close.IsTriggered())
        {
            _timeCostTime.Text = countdown.GetTimeString(1);
            yield return new PyxWaitForSeconds(interval);
        }
        close.DetachAll();
        yield return coClose(_timeCostPage);
    }

    /// <summary>A message that goes by itself is a strip without a button.</summary>
    private void LayConformOut(int height, bool hasButton)
    {
        const int edge = 40;
        (conformFrame[0].Height, conformFrame[1].Height) = (height, height - edge);
        // The title gets what the frame and the button leave. A box of 420 with a button has an
        // inner line of 380 and a title of 220; a strip of 160 has 120 for both.
        _conformPageTitle.Height = height - edge - (hasButton ? 160 : 0);
        _conformPageTitle.Object.LocalPosition = new(0, hasButton ? 50 : 0, 0);
        // Keeps the close button at the upper right corner: at Y 196 for a height of 420 and at 66
        // for 160.
        _conformPageClose.LocalPosition = new(296, height / 2f - 14, 0);
    }

    /// <summary>
    /// Runs without an end and looks twice a second, so the page follows the keyboard with a delay
    /// of up to half a second.
    /// </summary>
    private IEnumerator coPanelUpdate()
    {
        const float interval = 0.5f;
        while (true)
        {
            if (_inputPage.Active)
                UpdateInputPos();
            yield return new PyxWaitForSeconds(interval);
        }
    }

    /// <summary>Lifts the text above an on-screen keyboard.</summary>
    private void UpdateInputPos()
    {
        const float fieldPixels = 95;
        // Nothing is moved while the height is unchanged, as most rounds find it.
        if (MobileKeyboardHeight == curKeyboardHeight)
            return;
        curKeyboardHeight = MobileKeyboardHeight;
        var unitsPerPixel = Engine.Drawing.ScreenSpace.ActiveHeight / Host.Current.Device.Height;
        // The height of the field plus half the keyboard, in units of the interface. At one unit
        // per pixel a keyboard of 600 pixels gives 95 + 300 = 395.
        var height = (int)(fieldPixels * unitsPerPixel) + (int)(curKeyboardHeight * unitsPerPixel) / 2;
        // A height of 0 means that the keyboard is gone, and the page returns to Y 0.
        _inputPage.LocalPosition = _inputPage.LocalPosition with { Y = curKeyboardHeight == 0 ? 0 : height };
    }

    private void ShowRewards(string msg, int height)
    {
        var shows = height > 0;
        _yesnoPageGridReward.Height = height;
        _yesnoPageGridReward.Object.Active = shows;
        _yesnoPageItemMsg.Object.Active = shows;
        _yesnoPageItemMsg.Text = msg;
    }

    /// <param name="seconds">After which the text goes by itself; 0 for never.</param>
    private IEnumerator coTell(SceneObject button, Func<bool> isOutdated, int seconds = 0)
    {
        var close = new UIEventCollector(button);
        yield return coOpen(_conformPage, goesByItself: seconds > 0);
        // A click during the opening must not dismiss a message that could hardly be read yet.
        close.Reset();
        // The button and isOutdated are in every list; the time joins them just for messages that
        // go by themselves.
        List<IEnumerator> ends = [close.Wait(UIEventCollector.Trigger.Any), coUntil(isOutdated)];
        if (seconds > 0)
            ends.Add(new PyxWaitForSeconds(seconds));
        yield return PyxCoroutine.WhenAny([.. ends]);
        // The message ended without a click, so the input has to leave the button before the page
        // closes under it.
        if (!close.IsTriggered())
            Object.Host!.Input.Leave(button);
        close.DetachAll();
        yield return coClose(_conformPage);
    }

    /// <summary>
    /// Asks once per frame, and ends without waiting a frame if the condition holds already.
    /// </summary>
    private static IEnumerator coUntil(Func<bool> holds)
    {
        while (!holds())
            yield return null;
    }

    private IEnumerator coAskYesNo(string title, bool hasSound)
    {
        var buttons = new UIEventCollector(_yesnoPageBtnYes, _yesnoPageBtnNo);
        _yesnoPageTitle.Text = title;
        yield return coAsk(_yesnoPage, buttons);
        var isYes = buttons.triggeredObject == _yesnoPageBtnYes;
        // With sound, a yes plays the one for buying and a no the plain one; without it both are
        // silent here.
        if (hasSound)
            (isYes ? seBuyOk : seYesNO).Play();
        yield return Answer(isYes ? MsgboxAck.Yes : MsgboxAck.No);
    }
}
