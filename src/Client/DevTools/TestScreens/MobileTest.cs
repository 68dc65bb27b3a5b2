using Runemarch.Client.Platform;
using Runemarch.Engine;

namespace Runemarch.Client.DevTools;

/// <summary>Tries the plug-in of the mobile hall. The key of a login is neither shown nor logged.</summary>
public sealed class MobileTest : Component
{
    private const string Rule = "==============================";

    private readonly TestValue msg = new("hello");
    private string recvMsg = "";
    private string openid = "";
    private string openkey = "";
    private string pf = "";

    /// <summary>The hall's answer carries none.</summary>
    private const string pfkey = "";

    private static QQGameMobileAgent Agent => QQGameMobileAgent.Instance;

    public void OnResponse(int resCode, string text)
    {
        Log.Info("OnResponse : code : {0}, msg: {1}", resCode, text);
        recvMsg = text;
    }

    protected override void OnStart()
    {
        Agent.OnResponseJsonEvent += OnLogin;
        var form = Object.GetBelow<TestForm>()!;
        form.ButtonHeight = 70;
        form.Line("version = " + Product.Version);
        form.Line("app id = " + PYXQQGameMobile.APPID);
        form.Line(static () => $"QQGameMobileAgent.Instance - GetAndroidJavaObject () = {(Agent.IsActive() ? "instance" : "null")}!");
        form.Line(Rule);
        form.Button("InitPlugin", static () => Agent.InitPlugin(PYXQQGameMobile.APPID));
        form.Button("SendLoginRequest ", SendLoginRequest);
        form.Field("msg", msg);
        form.Button("SendMessageTest ", SendMessageTest);
        form.Line(() => "OnResponse : " + recvMsg);
        form.Line(Rule);
        form.Line(() => $"_openid : {openid}\n_openkey : {openkey}\n_pf : {pf}\n_pfkey : {pfkey}");
        form.Button("StartActivity", static () => Agent.StartActivity());
    }

    protected override void OnDestroyed()
    {
        if (!World.Current.IsShuttingDown)
            Agent.OnResponseJsonEvent -= OnLogin;
    }

    private static void SendLoginRequest()
    {
        if (!Agent.isInit)
            Log.Warn("InitPlugin comes first.");
        Agent.SendLoginRequest();
    }

    private void SendMessageTest()
    {
        recvMsg = "";
        Agent.SendMessageTest(msg.Text);
    }

    private void OnLogin(ResponseLoginData? data)
    {
        (openid, openkey, pf) = (data!.openid, data.openkey.Length > 0 ? SceneTest.Hidden : "", data.pf);
        Log.Info("openid : {0}", openid);
        Log.Info("openkey : {0}", openkey);
        Log.Info("pf : {0}", pf);
        Log.Info("pfkey : {0}", pfkey);
    }
}
