using System.Collections;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.State;
using Runemarch.Engine;

namespace Runemarch.Client.Boot;

/// <summary>Signs the player of this machine in and goes on to the lobby. Says what is wrong, and offers to try again.</summary>
public sealed class SceneSignIn : SceneBase
{
    private const float PatienceSeconds = 10;
    private const int Starting = 3;
    private const int Failed = 7;

    public Label lbMessage = null!;
    public SceneObject btnAgain = null!;

    // A logout has dropped the records, and the next player may read another language.
    protected override void OnSceneAwake()
    {
        if (ManagerHero.Instance.GetItems().Count == 0)
            GameStart.LoadTables();
    }

    protected override void OnSceneStart()
    {
        UIEventListener.Get(btnAgain).onClick += _ => Begin();
        Begin();
    }

    protected override void OnSceneUpdate()
    {
    }

    protected override void OnSceneEnabled() => Progress = 1;

    protected override void OnSceneDisabled()
    {
    }

    protected override void OnSceneDestroy()
    {
    }

    protected override void OnSceneSwitched()
    {
        if (paramValue is LoginReason { msg.Length: > 0 } reason)
        {
            // Thrown out: only the player decides to come back.
            CoroutineWorker.Clear();
            lbMessage.Text = reason.msg;
            btnAgain.Active = true;
        }
    }

    private void Begin()
    {
        btnAgain.Active = false;
        lbMessage.Text = GameDataInternal.Instance.GetSystemString(Starting);
        CoroutineWorker.AddOrderedTask(SignIn());
    }

    private IEnumerator SignIn()
    {
        var update = new ContentUpdate(CoroutineWorker, text => lbMessage.Text = text);
        yield return update.Run();
        if (!update.IsCurrent)
        {
            btnAgain.Active = true;
            yield break;
        }
        lbMessage.Text = GameDataInternal.Instance.GetSystemString(Starting);

        if (GameDoor.Current is { } door)
        {
            if (ClientPrefs.LoginGuestAcc is not { Length: > 0 } account)
                ClientPrefs.LoginGuestAcc = account = System.Security.Cryptography.RandomNumberGenerator.GetHexString(32, lowercase: true);
            var code = door.SignIn(account);
            while (!code.IsCompleted)
                yield return null;
            if (code.IsCompletedSuccessfully)
            {
                SceneGlobal.LoginType = eLoginType.GUEST_LOGIN;
                SceneGlobal.LoginState = eLoginState.Account_Ok;
                SceneGlobal.Instance.SetLoginInfo(account, code.Result);
                SceneGlobal.Instance.SetLoginServer(door.Address, door.Port);
                SceneGlobal.Instance.LoginServer();
                // The lobby takes this scene's place as soon as the server has answered.
                yield return new PyxWaitForSeconds(PatienceSeconds);
            }
        }
        lbMessage.Text = GameDataInternal.Instance.GetSystemString(Failed, "");
        btnAgain.Active = true;
    }
}
