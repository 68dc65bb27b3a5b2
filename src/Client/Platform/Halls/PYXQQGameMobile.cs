/*
 * Logs in at the mobile hall through QQGameMobileAgent and keeps the answer in resLoginData.
 * InitPlugin must come first, as it hooks InnerResponse to the agent's event.
 * coConnectQQGameMobile then sends the login request and waits until InnerResponse or the time
 * limit ends it. Afterwards a null resLoginData means that no login data came.
 */
using System.Collections;
using Runemarch.Client.Framework;
using Runemarch.Client.State;

namespace Runemarch.Client.Platform;

public sealed class QQGameMobileConnectRequest(ulong id, float timeout) : AsyncOpBase(id, timeout)
{
    public int nAck { get; private set; }

    public string OpenID { get; private set; } = "";

    public string OpenKey { get; private set; } = "";

    public string Pf { get; private set; } = "";

    public ResponseLoginData? jsonData { get; private set; }

    public void Done(int ack, string openID, string openKey, string pf)
    {
        (nAck, OpenID, OpenKey, Pf) = (ack, openID, openKey, pf);
        Done();
    }

    public void Done(int ack, ResponseLoginData? data)
    {
        (nAck, jsonData) = (ack, data);
        Done();
    }
}

/// <summary>Runs one login at the mobile hall at a time, and keeps its answer.</summary>
public sealed class PYXQQGameMobile : SingletonBase<PYXQQGameMobile>
{
    private QQGameMobileConnectRequest? connectReq;

    public static string APPID => VynGlobal.Instance.Setup.hallAppId;

    public bool isInit { get; private set; }

    public ResponseLoginData? resLoginData { get; private set; }

    private static QQGameMobileAgent Agent => QQGameMobileAgent.Instance;

    public void InitPlugin()
    {
        Agent.InitPlugin(APPID);
        // Hooks up only if no handler is set, so a repeated InitPlugin doesn't make each answer
        // arrive twice.
        Agent.OnResponseJsonEvent ??= InnerResponse;
        (isInit, resLoginData) = (true, null);
    }

    public IEnumerator coConnectQQGameMobile()
    {
        if (!Agent.IsActive() || connectReq is not null)
            yield break;
        // Forgets the former answer, so that a failed login doesn't leave old data behind.
        resLoginData = null;
        connectReq = AsyncOpManager.Instance.CreateManagedAsyncOp<QQGameMobileConnectRequest>();
        Agent.SendLoginRequest();
        while (!connectReq.IsDone)
            yield return null;
        (resLoginData, connectReq) = (connectReq.Error is null ? connectReq.jsonData : null, null);
    }

    /// <summary>
    /// Ack 0 comes with data, -1 without. With no login waiting the answer is dropped.
    /// </summary>
    public void InnerResponse(ResponseLoginData? data) => connectReq?.Done(data is null ? -1 : 0, data);
}
