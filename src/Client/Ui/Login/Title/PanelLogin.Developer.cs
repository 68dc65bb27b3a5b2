/*
 * Lets a developer sign in with a typed account name, start a test battle and load a replay.
 * BindDeveloperPages wires the buttons once; those that need an answer run coroutines which wait
 * for a message box and then read its ack or its text. The account page leads from OnBtnAccount,
 * which fills a list of one server, to cbClickDevServerBtn, which begins the login. The test hero
 * and stage are kept outside the panel, and OnFight picks them up when a battle is built.
 */
using System.Collections;
using System.Globalization;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.Platform;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Login;

// For developers: any account by its name, and battles without a server.
public sealed partial class PanelLogin
{
    private const int NoAccountText = 7;
    private const int PlainTestStage = 2;

    public SceneObject btnAccount = null!;
    public SceneObject tfDevSelectServer = null!;
    public TextInput lbAccount = null!;
    public PyxScrollView svDevServerlist = null!;
    public SceneObject btnLeaveServer = null!;
    public SceneObject tfSelectServer = null!;
    public PyxScrollView svLoginServerlist = null!;
    public Label lbCurSelectServer = null!;
    public SceneObject btnSelectLoginServer = null!;
    public SceneObject btnLeaveSelectServer = null!;
    public SceneObject btnFight = null!;
    public SceneObject btnSetTest = null!;
    public SceneObject btnTestEvent = null!;
    public SceneObject btnReplay = null!;

    public static void onSetReplayID(MsgboxAck ack, string arg) => NetBattleQueue.Instance.LoadBattleLog(arg, 1);

    public void cbClickDevServerBtn(BaseHandler? item)
    {
        // The pattern also turns away null. The second test keeps a click from starting another
        // login over a running one.
        if (item is not ServerListHandler cell || IsLoginUnderWay)
            return;
        SceneGlobal.LoginState = eLoginState.Account;
        ClientPrefs.LoginAccount = lbAccount.Text;
        PYXPlugin.Instance.LoginInput(
        [
            new("szWebLoginUID", lbAccount.Text),
            new("szSvrIP", cell.connectIP),
            new("nSvrPort", cell.connectPort.ToString(CultureInfo.InvariantCulture)),
            new("szSvrAddress", cell.serverAddress),
        ]);
        // The login state has changed, so OnPanelDirty has to set the buttons of the shown page
        // again.
        MarkUIDirty();
    }

    private static MatchPlayer MakeTestPlayer(SingleStage stage)
    {
        var player = new MatchPlayer { PlayerID = 1, PlayerName = "player1", TeamID = 1 };
        // Default heroes without a known skin drop out and the rest move up: with the second of
        // three unknown, the first and third fill slots 0 and 1. The test hero is used only when
        // none is left.
        var skins = stage.defaultHero.Take(MatchPlayer.HeroSlots).Select(ManagerHero.Instance.GetSkin).OfType<SingleSkin>().ToList();
        if (skins.Count == 0)
            player.HeroID[0] = GameGlobal.Instance.TestHeroID;
        foreach (var (slot, skin) in skins.Index())
            (player.HeroID[slot], player.SkinIndex[slot], player.isNeedSetEquip[slot]) = (skin.heroID, skin.indexInHero, false);
        return player;
    }

    private static IEnumerator OnFight(SceneObject button)
    {
        const int teamMode = 2;
        var box = SceneGlobal.RequestMsgbox_YesNo("是否使用場景事件？");
        yield return box;
        // Close gives up. Yes takes the stage stored by the test stage button, and any other
        // answer takes the plain one.
        if (box.ack == MsgboxAck.Close)
            yield break;
        if (StageManager.Instance.GetItem(box.ack == MsgboxAck.Yes ? ClientPrefs.TestStage : PlainTestStage) is not { } stage)
        {
            Log.Error("No stage data!");
            yield break;
        }
        (GameGlobal.Instance.TestMode, GameGlobal.Instance.StageID, PlayerGlobal.Instance.playerID) = (true, stage.ID, 1);
        var match = ManagerMatch.Instance;
        // Self and the list entry are the same object, and its PlayerID of 1 equals the playerID
        // set just above.
        match.PlayerList.Add(match.Self = MakeTestPlayer(stage));
        match.PlayerList.AddRange(StageManager.Instance.FillAIPlayer(ManagerMatch.FIGHT_NONE, stage.ShowBoss, stage.ShowBossScore, teamMode));
        // Comes last, when the player list already holds the own player and the AI players.
        match.SwitchMapState(ManagerMatch.MAP_STATE_READY);
    }

    private static IEnumerator OnBtnReplay(SceneObject button)
    {
        var box = SceneGlobal.RequestMsgbox_InputPage("設定戰報Name", "ReplayName");
        yield return box;
        if (box.ack == MsgboxAck.Yes)
            onSetReplayID(box.ack, box.arg);
    }

    private void BindDeveloperPages()
    {
        UIEvent(btnAccount).onClick = OnBtnAccount;
        UIEvent(btnLeaveServer).onClick = _ => Swap(tfDevSelectServer, tfLogin);
        UIEvent(btnSelectLoginServer).onClick = _ => Swap(tfLogin, tfSelectServer);
        UIEvent(btnLeaveSelectServer).onClick = OnClickLeaveSelectLoginServer;
        UIEvent(btnFight).runClick = OnFight;
        // The typed number goes through coAskNumber into the test hero; the next button does the
        // same for the stage. Both show up in the captions by way of ShowTestValues.
        UIEvent(btnSetTest).runClick = _ => coAskNumber("設定場測英雄", "HeroID", static hero => GameGlobal.Instance.TestHeroID = hero);
        UIEvent(btnTestEvent).runClick = _ => coAskNumber("設定場測場景", "StageID", static stage => ClientPrefs.TestStage = stage);
        UIEvent(btnReplay).runClick = OnBtnReplay;
        svDevServerlist.Reposition(null);
        svLoginServerlist.Reposition(null);
    }

    private void ShowTestValues()
    {
        SetButtonText(btnSetTest, $"Hero {GameGlobal.Instance.TestHeroID}");
        SetButtonText(btnTestEvent, $"Stage {ClientPrefs.TestStage}");
    }

    /// <summary>The list has one server: the one whose binder the game talks to.</summary>
    private void OnBtnAccount(SceneObject button)
    {
        SceneGlobal.LoginType = eLoginType.INPUT_LOGIN;
        (lbAccount.Text, lbAccount.Placeholder) = (ClientPrefs.LoginAccount, GetUIString(NoAccountText));
        Swap(tfLogin, tfDevSelectServer);
        // An address that is not an absolute URI throws here or at Host. Without a port in it,
        // Port is the default of its scheme, 80 for http.
        var binder = new Uri(ServiceDoor.Current.Address);
        var server = new ServerEntryData { name = binder.Host, connectIP = binder.Host, connectPort = binder.Port, domainName = binder.Host };
        svDevServerlist.SetContent<ServerListHandler>(1, (cell, _) => cell!.SetInfo(server, cbClickDevServerBtn), keepPostiton: false);
    }

    private void OnClickLeaveSelectLoginServer(SceneObject button)
    {
        // OnBtnStart shows tfLogin but knows nothing of this page, so it is hidden here first.
        tfSelectServer.Active = false;
        OnBtnStart(button);
    }

    private IEnumerator coAskNumber(string title, string content, Action<int> store)
    {
        var box = SceneGlobal.RequestMsgbox_InputPage(title, content);
        yield return box;
        // Text that is no whole number, or is empty, leaves the stored value alone. The invariant
        // culture keeps the reading the same on every system: "12" stores 12, "1.5" stores
        // nothing.
        if (int.TryParse(box.arg, CultureInfo.InvariantCulture, out var number))
            store(number);
        MarkUIDirty();
    }
}
