using System.Collections;
using System.Numerics;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.Platform;
using Runemarch.Engine;

namespace Runemarch.Client.Boot;

/// <summary>
/// At the first start the content may lie on shared storage, which a device lets nobody read unasked. However the player
/// decides, the game goes on: it can download the content instead.
/// </summary>
public sealed class PanelPreInit : PanelBase
{
    private const PYXZelkMgr.eZelkUserAuthorization Storage = PYXZelkMgr.eZelkUserAuthorization.Read_External_Storage;

    private static readonly Vector3 _btnYesRightPos = new(130, -100, 0);
    private static readonly Vector3 _btnYesCenterPos = new(0, -100, 0);

    public SceneObject comfirmMsgbox = null!;

    /// <summary>Accept, refuse.</summary>
    public SceneObject[] comfirmBtn = [];
    public Grid gridBtn = null!;
    public Label comfirmText = null!;

    private bool _isPermissionDenied;
    private bool _userSayNo;

    protected override void OnPanelAwake()
    {
        foreach (var button in comfirmBtn)
            UIEvent(button).runClick = coOnClickBtn;
        comfirmMsgbox.Active = false;
        comfirmBtn[0].LocalPosition = _btnYesCenterPos;
    }

    protected override void OnPanelStart()
    {
        PYXZelkMgr.Touch();
        comfirmText.Text = SystemText.AskStorage.Read();
        SetButtonText(comfirmBtn[0], SystemText.Accept.Read());
        SetButtonText(comfirmBtn[1], SystemText.Refuse.Read());
        CoroutineWorker.AddOrderedTask(coCheckObbPermission());
    }

    protected override void OnPanelEnable()
    {
    }

    protected override void OnPanelDisable()
    {
    }

    protected override void OnPanelDestroy()
    {
    }

    private static void StartGame() => GameGlobal.Instance.SwitchInit();

    private IEnumerator coCheckObbPermission()
    {
        if (PYXZelkMgr.Instance.CheckPermission(Storage) || PyxAssetManager.Instance.IsCacheExist)
            StartGame();
        else
            comfirmMsgbox.Active = true;
        yield break;
    }

    private IEnumerator coOnClickBtn(SceneObject button)
    {
        switch (Accepts: button == comfirmBtn[0], _isPermissionDenied, _userSayNo)
        {
            case (true, false, _):
                comfirmMsgbox.Active = false;
                PYXZelkMgr.Instance.RequestPermission(Storage, OnPermissionConfirm, OnPermissionCancel, OnPermissionDenied);
                break;
            case (false, true, _):
                PermissionManager.Instance.OpenPermissionSetting();
                break;
            case (false, false, false):
                OnUserDecliendPermission();
                break;
            default:
                Log.Warn("User closed permission request! Re-download bundle... ");
                StartGame();
                break;
        }
        yield break;
    }

    private void OnPermissionConfirm(string[] permissions)
    {
        comfirmMsgbox.Active = false;
        StartGame();
    }

    private void OnPermissionCancel(string[] permissions) => AskAgain(SystemText.Allow);

    private void OnPermissionDenied(string[] permissions)
    {
        _isPermissionDenied = true;
        SetButtonText(comfirmBtn[1], SystemText.OpenSettings.Read());
        comfirmText.Text = SystemText.StorageDenied.Read();
        AskAgain(SystemText.Accept);
    }

    private void OnUserDecliendPermission()
    {
        _userSayNo = true;
        comfirmText.Text = SystemText.AskStorageAgain.Read();
        AskAgain(SystemText.Allow);
    }

    private void AskAgain(SystemText accept)
    {
        SetButtonText(comfirmBtn[0], accept.Read());
        comfirmBtn[0].LocalPosition = _btnYesRightPos;
        comfirmMsgbox.Active = comfirmBtn[0].Active = comfirmBtn[1].Active = true;
        gridBtn.Reposition();
    }
}
