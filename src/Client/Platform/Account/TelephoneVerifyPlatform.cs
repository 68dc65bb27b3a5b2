/*
 * Keeps the state of a telephone binding and decides from it which requests go to the device.
 * GetTelephoneVerifyStatus comes first: its answer fills the bound flag, deadlines and counters,
 * and until then the account counts as not bound. Later requests check these fields before they
 * call ITelephoneSdk, and results return as messages whose handlers raise the game's delegates.
 * Deadlines are kept as moments on the local clock, from which the getters work out the seconds
 * left.
 */
using Runemarch.Engine;

namespace Runemarch.Client.Platform;

/// <summary>
/// The calls return nothing; results arrive later as messages "1" to "4" of
/// TelephoneVerifyPlatform.
/// </summary>
public interface ITelephoneSdk
{
    void GetTelephoneVerifyStatus();

    void StartTelephoneBind(string telephoneNumber);

    void DoTelephoneBind(string verifyCode);

    void RequestTelephoneVerifyPass();

    void DoTelephoneVerifyPass(string verifyCode);
}

/// <summary>Binds a telephone number to the account, and later lets the player pass by a code sent there. Asks nothing that must fail.</summary>
public sealed class TelephoneVerifyPlatform : SdkPlatform<TelephoneVerifyPlatform>
{
    public const string TELEPHONE_VERIFY_PLATFORM_SEND_STATUS_MSG = "1";
    public const string TELEPHONE_VERIFY_PLATFORM_BIND_RESULT_MSG = "2";
    public const string TELEPHONE_VERIFY_PLATFORM_REQUEST_PASS_RESLULT_MSG = "3";
    public const string TELEPHONE_VERIFY_PLATFORM_SEND_VERIFY_CODE_RESULT_MSG = "4";

    /// <summary>
    /// With this many failures, StartTelephoneBind refuses as long as _bindFailTime lies ahead.
    /// </summary>
    public const int MAX_FAIL_COUNT = 3;
    public const int STATUS_BIND_SUCCESS = 1;
    public const int STATUS_BIND_FAIL = 0;
    public const int STATUS_REQUEST_VERIFY_CODE_SUCCESS = 0;
    public const int STATUS_REQUEST_VERIFY_CODE_FAIL = 1;
    public const int STATUS_TELEPHONE_NUMBER_REPEAT = 2;

    /// <summary>
    /// Message handlers call these slots through Raise, which warns about a null one; the request
    /// methods use ?.Invoke and skip it silently.
    /// </summary>
    public dEventProcess? doEventHasBinded;
    public dEventProcess? doEventBindSucceeded;
    public dEventProcess? doEventBindFailed;
    public dEventProcess? doEventTelephoneNumberRepeat;
    public dEventProcess? doEventVerifyCodeTimeout;
    public dEventProcess? doEventBindFailLock;
    public dEventProcess? doEventRequestPassSucceeded;
    public dEventProcess? doEventRequestPassFailed;
    public dEventProcess? doEventVerifyCodeReady;

    /// <summary>
    /// Changed by a status answer alone. A successful bind result leaves it as it is, so the status
    /// has to be asked for again.
    /// </summary>
    private bool _isBind;
    private int _bindFailTime;
    private int _verifyCodeExpiryTime;
    private int _passTime;
    /// <summary>
    /// Taken from the status answer. GiveUpCode adds to it locally until the next status replaces
    /// it.
    /// </summary>
    private int _bindFailCount;
    private int _bindFailHistory;
    private bool _isWaitToVerify;
    private bool _isWaitingStatus;

    public TelephoneVerifyPlatform()
    {
        Messages[TELEPHONE_VERIFY_PLATFORM_SEND_STATUS_MSG] = MsgProcessStatus;
        Messages[TELEPHONE_VERIFY_PLATFORM_BIND_RESULT_MSG] = MsgProcessBindResult;
        Messages[TELEPHONE_VERIFY_PLATFORM_REQUEST_PASS_RESLULT_MSG] = MsgProcessPassResult;
        Messages[TELEPHONE_VERIFY_PLATFORM_SEND_VERIFY_CODE_RESULT_MSG] = MsgProcessVerifyCodeResult;
    }

    private static ITelephoneSdk Telephone => Sdk<ITelephoneSdk>.Current;

    /// <summary>
    /// Whole seconds, since the cast cuts the fraction; deadlines are ints in the same unit.
    /// </summary>
    private static int Now => (int)Time.RealNow;

    private bool MayPass => _isBind && Now >= _passTime;

    /// <summary>
    /// Checks the leading "09" and the length of ten, but not what the other eight characters are.
    /// Null gives false.
    /// </summary>
    public static bool IsNumber(string telephoneNumber) => telephoneNumber is ['0', '9', ..] and { Length: 10 };

    public bool IsBind() => _isBind;

    public int GetBindFailCount() => _bindFailCount;

    public int GetBindFailHistory() => _bindFailHistory;

    public bool IsWaitToVerify() => _isWaitToVerify;

    public bool IsWaitingStatus() => _isWaitingStatus;

    /// <summary>Seconds that are left, like the next two.</summary>
    public int GetBindFailTime() => Math.Max(0, _bindFailTime - Now);

    public int GetPassTime() => Math.Max(0, _passTime - Now);

    /// <summary>A code that has run out counts as one failure.</summary>
    public int GetVerifyCodeExpiryTime()
    {
        // Reading can change state. With an expiry of 500, a read at 501 finds -1, gives the code
        // up and returns 0; at 500 it returns 0 too, but the code still waits.
        var left = _verifyCodeExpiryTime - Now;
        if (left < 0)
            GiveUpCode();
        return Math.Max(0, left);
    }

    public void GetTelephoneVerifyStatus()
    {
        _isWaitingStatus = true;
        Telephone.GetTelephoneVerifyStatus();
    }

    /// <summary>
    /// The order of the tests picks the answer: format first, then already bound, then locked. With
    /// _bindFailTime at 160 and three failures, a call at 100 reports the lock, while at 160 it
    /// passes on to the last test. A code that is still valid there means that nothing is sent or
    /// raised.
    /// </summary>
    public void StartTelephoneBind(string telephoneNumber)
    {
        if (!IsNumber(telephoneNumber))
            Log.Info("telephone number({0}) format error", telephoneNumber);
        else if (_isBind)
            doEventHasBinded?.Invoke();
        else if (Now < _bindFailTime && _bindFailCount >= MAX_FAIL_COUNT)
            doEventBindFailLock?.Invoke();
        else if (GetVerifyCodeExpiryTime() < 1)
            Telephone.StartTelephoneBind(telephoneNumber);
    }

    public void DoTelephoneBind(string verifyCode)
    {
        if (GetVerifyCodeExpiryTime() >= 1)
        {
            Telephone.DoTelephoneBind(verifyCode);
            return;
        }
        // At exactly zero seconds left the getter hasn't given the code up, so it is done here. If
        // the getter did it already, the flag is down and nothing is counted twice.
        GiveUpCode();
        doEventVerifyCodeTimeout?.Invoke();
    }

    public void RequestTelephoneVerifyPass()
    {
        // A code that is still valid blocks a request for another.
        if (MayPass && GetVerifyCodeExpiryTime() < 1)
            Telephone.RequestTelephoneVerifyPass();
    }

    public void DoTelephoneVerifyPass(string verifyCode)
    {
        // Not bound, or too early: returns without an event.
        if (!MayPass)
            return;
        if (GetVerifyCodeExpiryTime() < 1)
            doEventVerifyCodeTimeout?.Invoke();
        else
            Telephone.DoTelephoneVerifyPass(verifyCode);
    }

    private void GiveUpCode()
    {
        // The flag makes one code count once, however often the getter is read after the deadline.
        if (_isWaitToVerify)
            _bindFailCount++;
        _isWaitToVerify = false;
    }

    /// <summary>
    /// Arguments 1 to 3 are seconds from now and are stored as moments: at 1000, a pass time of 300
    /// becomes 1300. The right side is read completely before anything is assigned, so a damaged
    /// argument leaves the old state whole, and _isWaitingStatus stays true.
    /// </summary>
    private void MsgProcessStatus(string[] args)
    {
        (_isBind, _bindFailTime, _verifyCodeExpiryTime, _passTime, _bindFailCount, _bindFailHistory) =
            (NumberAt(args, 0) == 1, Now + NumberAt(args, 1), Now + NumberAt(args, 2), Now + NumberAt(args, 3), NumberAt(args, 4), NumberAt(args, 5));
        (_isWaitToVerify, _isWaitingStatus) = (Now < _verifyCodeExpiryTime, false);
    }

    /// <summary>
    /// Numbers other than the two are ignored.
    /// </summary>
    private void MsgProcessBindResult(string[] args)
    {
        var result = NumberAt(args, 0);
        if (result == STATUS_BIND_SUCCESS)
            Raise(doEventBindSucceeded);
        else if (result == STATUS_BIND_FAIL)
            Raise(doEventBindFailed);
    }

    private void MsgProcessPassResult(string[] args)
    {
        if (NumberAt(args, 0) == 1)
            Raise(doEventRequestPassSucceeded);
        else
            Raise(doEventRequestPassFailed);
    }

    private void MsgProcessVerifyCodeResult(string[] args)
    {
        switch (NumberAt(args, 0))
        {
            case STATUS_REQUEST_VERIFY_CODE_SUCCESS:
                // Set before the event, so that a handler that asks IsWaitToVerify gets true.
                _isWaitToVerify = true;
                Raise(doEventVerifyCodeReady);
                break;
            case STATUS_REQUEST_VERIFY_CODE_FAIL:
                _isWaitToVerify = false;
                break;
            case STATUS_TELEPHONE_NUMBER_REPEAT:
                // Lowered directly and not through GiveUpCode, so the failure count doesn't rise.
                _isWaitToVerify = false;
                Raise(doEventTelephoneNumberRepeat);
                break;
        }
    }
}
