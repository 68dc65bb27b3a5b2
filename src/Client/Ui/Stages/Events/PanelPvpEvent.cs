using System.Collections;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Heroes;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;
using static Runemarch.Client.Ui.Lobby.SubSceneHome;

namespace Runemarch.Client.Ui.Stages;

/// <summary>A PvP event, on two pages: its poster beside the row of heroes, and the tower that the hero climbs win by win.</summary>
public sealed partial class PanelPvpEvent : PanelBase
{
    public const string PanelName = "Panel_pvp_event";

    private const string LobbyPanel = "Panel_lobby";
    private const int StartsInText = 6;
    private const int EndsInText = 7;
    private const int OtherEventText = 9;
    private const int NotOpenText = 24;
    private const int PlaceText = 110;
    private const int FreePlaceText = 111;
    private const int FreeEntry = -1;

    public SceneObject transAnchorTop = null!;
    public SceneObject transAnchorBtm = null!;
    public Label PvpEventTitle = null!;
    public Label lbCountdownTime = null!;
    public SceneObject btnPvpEventStart = null!;
    public SceneObject btnPvpEventInfo = null!;
    public InfoPageHandler InfoPage = null!;
    public SceneObject btnBackGroup = null!;
    public SceneObject btnBack = null!;
    public SceneObject btnOpenClearResult = null!;
    public SceneObject btnHero = null!;
    public SceneObject btnEnterStage = null!;
    public SceneObject btnCollectAllReward = null!;

    /// <summary>The two prices of an entry, and the free one.</summary>
    public SceneObject btnBuyStageEnergy = null!;
    public SceneObject btnBuyStageDaimond = null!;
    public SceneObject btnJoinFree = null!;

    private readonly NoteLock _notes = new();
    private SingleChallenge? _challengeInfo;

    /// <summary>The second that the countdown shows.</summary>
    private int _shownSecond = -1;

    private (int Wins, int Losses, bool IsCompleted) _shownRun;

    private (int Wins, int Losses, bool IsCompleted) RunNow => (Events.nWinsNum, Events.nLoseNum, Events.IsChallengeCompleted(Group));

    private static ManagerChallenge Events => ManagerChallenge.Instance;

    private int Group => _challengeInfo?.nGroup ?? -1;

    protected override void OnPanelAwake()
    {
        SetUIStringType(PanelUiDefine.PANEL_PVP_EVENT);
        UIEventListener.Get(btnBack).onClick = _ => OnBack();
        UIEventListener.Get(btnPvpEventInfo).onClick = OnClickInfoPage;
        UIEventListener.Get(btnHero).onClick = static _ => Loadout.Open();
        UIEventListener.Get(btnEnterStage).onClick = OnBattleMatch;
        UIEvent(btnPvpEventStart).runClick = _ => coShowPvpEventList();
        UIEvent(btnOpenClearResult).runClick = OnOpenResultPage;
        UIEvent(btnBuyStageEnergy).runClick = UIEvent(btnBuyStageDaimond).runClick = UIEvent(btnJoinFree).runClick = coBtnBuyStage;
        UIEvent(btnCollectAllReward).runClick = coCollectReward;
        foreach (var (row, step) in stageHandler.Index())
            UIEvent(step.btnSpecialReward!).runClick = _ => coCollectSpReward(row + 1);
    }

    protected override void OnPanelStart() => _ = CoroutineWorker + coPanelUpdate();

    protected override void OnSetActive(bool active, object? value)
    {
        if (active)
            MarkUIDirty();
    }

    protected override void OnPanelEnable()
    {
        btnBackGroup.Active = objLoseGroup.Active = fxRewardReached.Active = false;
        SetupAnchors();
    }

    protected override void OnPanelDisable()
    {
        _challengeInfo = null;
        // The lock outlives the lobby: the next player on this machine couldn't choose a hero.
        LobbyHeroScroller.isLockHero = false;
        PanelHeroEquip.isFromHeroEquipAndBack = false;
        heroHandler.Object.Active = false;
        PanelManager.Instance.SetPanelActive(PanelClearResult.PanelName, false);
        _notes.Release();
    }

    protected override void OnPanelDestroy() => _notes.Release();

    protected override void OnPanelDirty()
    {
        var events = Events.GetAllChallenge();
        if (ClientPrefs.PvpEventSelect >= events.Count)
            ClientPrefs.PvpEventSelect = 0;
        _challengeInfo = events.ElementAtOrDefault(ClientPrefs.PvpEventSelect);
        if (LobbyShowType != LobbyType.PvpEventList)
            ShowPvpEvent();
        else if (_challengeInfo is null)
            OnBack();
        else
            _ = CoroutineWorker + coShowPvpEventList();
    }

    private void SetupAnchors() => ScreenEnds.Place(transAnchorTop, transAnchorBtm);

    private IEnumerator coPanelUpdate()
    {
        while (true)
        {
            UpdateBackGround();
            UpdateChallengeTime();
            UpdateRun();
            yield return null;
        }
    }

    private void ShowPvpEvent()
    {
        const int noEventText = 96;
        pageStageList.Active = false;
        btnPvpEventStart.Active = _challengeInfo is not null;
        _shownSecond = -1;
        ShowCountdown(_challengeInfo is null ? GameData.GetUIString(PanelUiDefine.PANEL_LOBBY_CENTER, noEventText) : "");
        PvpEventTitle.Text = _challengeInfo?.szName ?? "";
    }

    private void UpdateChallengeTime()
    {
        if (_challengeInfo is not { } root || LobbyShowType != LobbyType.PvpEvent)
            return;
        var isComing = root.StartTime.GetLifeSeconds() > 0;
        var left = (isComing ? root.StartTime : root.EndTime).GetLifeSeconds();
        if (left <= 0 || (int)left == _shownSecond)
            return;
        _shownSecond = (int)left;
        ShowCountdown(isComing ? GetUIString(StartsInText, root.szStartTimeTimeString) : GetUIString(EndsInText, root.szEndTimeTimeString));
    }

    /// <summary>A run may end with its week, or by a match whose result comes late, while the player looks at the tower.</summary>
    private void UpdateRun()
    {
        if (RunNow == _shownRun || LobbyShowType != LobbyType.PvpEventList || !CoroutineWorker.isDone)
            return;
        _shownRun = RunNow;
        MarkUIDirty();
    }

    /// <summary>An event without an end has nothing to count, and no bar for it.</summary>
    private void ShowCountdown(string text) => (lbCountdownTime.Text, lbCountdownTime.Object.Active) = (text, text.Length > 0);

    private static void OnBack()
    {
        PanelManager.Instance.SetPanelActive(LobbyPanel, true);
        SetLobbyShowType(LobbyType.PvpEvent);
        LobbyHeroScroller.isLockHero = false;
        PanelManager.Instance.MarkPanelDirty(LobbyPanel);
    }

    private void OnClickInfoPage(SceneObject btn)
    {
        InfoPage.Show();
        InfoPage.SetInfo(PvpEventTitle.Text, [new(GetUIString(12), GetUIString(14)), new(GetUIString(13), GetUIString(15))], null, null);
    }

    private IEnumerator OnOpenResultPage(SceneObject btn)
    {
        var group = Group;
        yield return PanelManager.Instance.LoadPanelAndActive(PanelClearResult.PanelName, null);
        if (PanelManager.Instance.GetPanel<PanelClearResult>(PanelClearResult.PanelName) is not { } prizes)
            yield break;
        yield return Events.IsJoinChallenge(group)
            ? prizes.ShowClearReward(Events.GetChallengeReward(group, Events.nWinsNum), null)
            : prizes.ShowClearReward(Events.GetChallengeReward(group, ChallengeDataPacket.Instance.GetMaxID(group)), Events.GetChallengeReward(group, 0));
    }

    private void OnBattleMatch(SceneObject btn)
    {
        if (!CoroutineWorker.isDone || ClientPrefs.LastUseHeroID < 1 || _challengeInfo is not { } root)
            return;
        lastStageIdx = GetStageIdx();
        _ = CoroutineWorker + coRequestPVPMatch(ClientPrefs.LastUseHeroID, ClientPrefs.LastUseHeroSkinIndex, root.nType < 1 ? ManagerMatch.FIGHT_CHALLENGE_1V1 : root.nType);
    }

    private IEnumerator coBtnBuyStage(SceneObject button)
    {
        const int questionText = 1;
        const int boughtText = 3;
        var root = Events.GetChallengeInfo(Group, 0);
        if (!root.bStatus)
        {
            yield return SceneGlobal.RequestMsgbox_Confirm(GetUIString(NotOpenText));
            yield break;
        }
        if (Events.IsJoinChallenge(0) && !Events.IsJoinChallenge(root.nGroup))
        {
            SceneGlobal.RequestMsgbox_Confirm(GetUIString(OtherEventText));
            yield break;
        }
        var slot = button == btnBuyStageEnergy ? 0 : 1;
        var (payType, text) = button == btnJoinFree
            ? (FreeEntry, GetUIString(FreePlaceText, root.szName))
            : (root.PriceType[slot], GameData.GetUIString(
                PanelUiDefine.PANEL_SHOP, questionText, GameData.GetRewardName(root.PriceType[slot], 0), root.Price[slot].ToText(), GetUIString(PlaceText, root.szName)));
        var question = SceneGlobal.RequestMsgbox_YesNo(text, true);
        yield return question;
        var isJoined = false;
        if (question.ack == MsgboxAck.Yes)
            yield return MsgboxCase.coAskServer(new CallBackSimpleCommand3(Protocol.CSIMP_CMD_JOIN_CHALLENGE, root.nGroup, payType, 0), () => isJoined = true);
        if (!isJoined)
            yield break;
        yield return SceneGlobal.RequestMsgbox_Confirm(GameData.GetUIString(PanelUiDefine.PANEL_SHOP, boughtText, GetUIString(PlaceText, $"[FF0000]{root.szName}[-]")));
        MarkUIDirty();
    }

    private IEnumerator coCollectReward(SceneObject btn)
    {
        if (Events.IsChallengeCompleted(Group))
            yield return coCollect(Protocol.CSIMP_CMD_COLLECT_CHALLENGE_REWARD, 0, OnBack);
    }

    private IEnumerator coCollectSpReward(int index)
    {
        var entry = Events.GetChallengeInfo(Group, index);
        if (entry.SpecialRewardType == 0)
            yield break;
        if (!Events.IsChallengeFinish(Group, index))
        {
            Prizes.Show(entry.SpecialRewardType, entry.SpecialRewardID, entry.SpecialRewardNum);
        }
        else if (!Events.IsSpRewardCollect(Group, index))
        {
            yield return coCollect(Protocol.CSIMP_CMD_COLLECT_CHALLENGE_SP_REWARD, index, null);
            MarkUIDirty();
        }
    }

    private IEnumerator coCollect(uint command, int index, Action? done)
    {
        var request = new CallBackSimpleCommand3(command, Group, index, 0);
        if (!request.Send())
            yield break;
        yield return _notes.coWhileWaiting(request);
        var ack = request.response?.ReadUInt8();
        if (ack == 0)
        {
            done?.Invoke();
        }
        else if (ack is { } refusal)
        {
            Log.Warn("Collecting reward failed! ack: {0}", refusal);
            yield return MsgboxCase.Instance.coShowMsgBoxAck(refusal);
        }
    }
}
