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

/// <summary>A recorded battle as a row: who fought, a button to watch it, and one to show it to the guild.</summary>
public sealed class ReplayExpandableHandler : Component, IVariableHeightItem
{
    public enum ReplayType
    {
        MasterFight,
        ClientReplay,
        GuildShare,
    }

    private const int NoMaster = 99;
    private const int SharedText = 67;
    private const int WaitText = 10;
    private const int GapOfDuel = 20;
    private const int Gap = 15;

    public ReplayExpandableGroupHandler group1v1 = null!;
    public ReplayExpandableGroupHandler group2v1 = null!;
    public ReplayExpandableGroupHandler group2v2 = null!;

    private readonly PYXTimeCost shareCooldown = new();
    private ReplayType _replayType;
    private SingleReplay? _Data;
    private ReplayExpandableGroupHandler? cur;

    public string ReplayID => _Data?.ReplayID ?? "";

    public bool IsActive => Object.Active;

    public Widget Widget => Get<Widget>()!;

    public float Height => Widget.Height * Object.LocalScale.Y;

    public float Pivot => Widget.PivotOffset.Y;

    public bool IsDirty { get; private set; } = true;

    private ReplayExpandableGroupHandler[] Groups => [group1v1, group2v1, group2v2];

    /// <param name="idx">Its place in the list, which changes nothing.</param>
    public void SetInfo(int idx, SingleReplay Data)
    {
        _Data = Data;
        cur = Array.Find(Groups, group => group.players.Length == Data.PlayerList.Count);
        foreach (var group in Groups)
            group.SetActive(group == cur);
        cur?.SetInfo(Data);
        Widget.Height = cur is null ? 0 : cur.outline.Height + (cur == group1v1 ? GapOfDuel : Gap);
        IsDirty = true;
    }

    public void SetType(ReplayType type)
    {
        _replayType = type;
        cur?.SetShareButtonActive(type == ReplayType.ClientReplay && ManagerGuild.Instance.HasGuild());
    }

    public void OnLateUpdate() => IsDirty = false;

    public void SetActive(bool active) => Object.Active = active;

    protected override void OnStart()
    {
        foreach (var group in Groups)
        {
            PyxEventListener.Get(group.btnReplay).runClick = _ => OnPlayReplay(_Data!);
            if (group.btnShare is { } share)
                PyxEventListener.Get(share).runClick = _ => OnShareReplay(_Data!);
        }
    }

    /// <summary>The battle itself comes after the reply, and starts by itself.</summary>
    private IEnumerator OnPlayReplay(SingleReplay replay)
    {
        if (NetManager.Instance.IsBlocking)
        {
            Log.Error("Error : IsBlocking");
            yield break;
        }
        if (!LobbyWays.IsFree())
            yield break;
        var replays = ManagerReplay.Instance;
        RememberWayBack(true);
        var request = new CallBackSimpleStrCommand1(Protocol.CSIMP_SCMD_GET_BATTLE_LOG, replay.MasterIndex < 0 ? NoMaster : replay.MasterIndex, replay.ReplayID);
        var isComing = false;
        yield return MsgboxCase.coAskServer(request, () => isComing = true);
        if (!isComing)
        {
            RememberWayBack(false);
            yield break;
        }
        // Going to the lobby would end a replay that has come with the reply.
        if (!replays.ReplayMode)
            GameGlobal.Instance.SwitchLobby();
        replays.ReplayHeader = replay;
    }

    private void RememberWayBack(bool remembers)
    {
        ManagerReplay.Instance.returnToMasterFight = remembers && _replayType == ReplayType.MasterFight;
        ManagerReplay.Instance.returnToPersonalReplay = remembers && _replayType == ReplayType.ClientReplay;
    }

    private IEnumerator OnShareReplay(SingleReplay replay)
    {
        if (!shareCooldown.IsTimeUp())
        {
            yield return SceneGlobal.RequestMsgbox_TimeCost(GameData.GetUIString(PanelUiDefine.GUILD_ERROR, WaitText), (int)shareCooldown.GetLifeSeconds());
            yield break;
        }
        var isShared = false;
        yield return MsgboxCase.coAskServer(new CallBackSimpleCommand1(Protocol.CSIMP_CMD_SHARE_REPLAY, replay.index), () => isShared = true);
        if (!isShared)
            yield break;
        shareCooldown.Start(ManagerGuild.GUILD_SHARE_REPLAY_TIME);
        yield return SceneGlobal.RequestMsgbox_Confirm(GameData.GetCommonString(SharedText));
    }
}
