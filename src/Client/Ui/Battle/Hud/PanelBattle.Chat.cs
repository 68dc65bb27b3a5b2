using Runemarch.Client.Battle.Board;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Ui.Kit;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Battle;

// Phrases for the others, and pointing at a cell for teammates.
public sealed partial class PanelBattle
{
    private const int PauseBetweenPhrases = 1500;
    private const int PingEffect = 5;

    public SceneObject tweenChat = null!;
    public SceneObject ChatMsgRoot = null!;
    public PYXLabel[] lbChatMsg = [];
    public SceneObject PingMsgRoot = null!;
    public PYXLabel[] lbPingMsg = [];
    public Sprite btnOpenChatMsg = null!;
    public SceneObject btnCloseChatMsg = null!;
    public SceneObject btnSwithChatMsg = null!;
    public SceneObject btnSwithChatMsgLeft = null!;

    /// <summary>Takes the cell that a teammate shall look at.</summary>
    public SceneObject btnPingMap = null!;
    public Label lbPingHint = null!;
    public SceneObject? fxOpenChatMsg;
    public SceneObject? fxCloseChatMsg;

    /// <summary>The list is wanted, and it is open.</summary>
    private bool _isShowChatList;
    private bool _isShowingChatList;

    /// <summary>The list stands on its second page.</summary>
    private bool _isPingType;

    /// <summary>The phrase that still needs a cell; -1 for none.</summary>
    private int _selectPingType = -1;

    /// <summary>Ticks before which the list stays closed.</summary>
    private int _chatCoolDown;

    private bool _showBtnMsg;

    private bool IsChatPaused => unchecked(_chatCoolDown - Time.Ticks) > 0;

    public void UpdateChat()
    {
        if (_showBtnMsg)
            btnOpenChatMsg.Color = IsChatPaused ? Color.Gray : Color.White;
    }

    public void UpdateChatList()
    {
        var isPointing = _selectPingType >= 0;
        OpenChatList(_isShowChatList && !isPointing);
        if (_isShowingChatList)
        {
            PingMsgRoot.Active = btnSwithChatMsgLeft.Active = _isPingType;
            ChatMsgRoot.Active = btnSwithChatMsg.Active = !_isPingType;
        }
        btnCloseChatMsg.Active = _isShowingChatList || isPointing;
        btnPingMap.Active = lbPingHint.Object.Active = isPointing;
        var canOpen = _showBtnMsg && !_isShowingChatList && !isPointing;
        if (canOpen && fxCloseChatMsg is { Active: false } && !btnOpenChatMsg.Object.Active)
            fxCloseChatMsg.Active = true;
        btnOpenChatMsg.Object.Active = canOpen;
    }

    /// <summary>A phrase that a player has chosen. Numbers come from other clients.</summary>
    public void AddChat(CharObject unit, int stringId)
    {
        if ((uint)stringId < (uint)lbChatMsg.Length)
            AddNewChat(unit, TextOf(lbChatMsg[stringId]), stringId + 1);
    }

    public void AddPingSpot(CharObject unit, int stringId, MapVector cell)
    {
        if ((uint)stringId >= (uint)lbPingMsg.Length || !cell.isValid)
            return;
        AddPingEffect(cell);
        AddNewChat(unit, TextOf(lbPingMsg[stringId]), -1);
    }

    public static void AddPingEffect(MapVector cell) =>
        EffectObject.PlayEffect(PingEffect, Map.Instance.MapToWorldPoint(cell, 1), Battle.Object)?.Object.SetLayerBelow(Layers.UI3D);

    private static string TextOf(PYXLabel line) => GameData.GetUIString(line.UITypeID, line.UIStringID);

    private void InitEventListenerMsg()
    {
        UIEvent(btnOpenChatMsg).onClick = OnOpenChatList;
        UIEvent(btnCloseChatMsg).onClick = OnCloseChatList;
        UIEvent(btnSwithChatMsg).onClick = OnSwitchChatList;
        UIEvent(btnSwithChatMsgLeft).onClick = OnSwitchChatList;
        UIEvent(btnPingMap).onClick = OnPingMap;
        Wire(lbChatMsg, listener => listener.onClick = OnClickChatMsg);
        Wire(lbPingMsg, listener => listener.onClick = OnClickPingMsg);
    }

    private void OpenChatList(bool open)
    {
        if (open == _isShowingChatList)
            return;
        _isShowingChatList = open;
        Tweens.Stop(tweenChat);
        if (open)
        {
            tweenChat.Active = true;
            tweenChat.ScaleTo(1, 1, 0.15f).SetEase(Ease.OutCubic);
        }
        else
        {
            tweenChat.ScaleTo(1, 0.01f, 0.15f).SetEase(Ease.InCubic).OnComplete(() => tweenChat.Active = false);
        }
    }

    private void OnOpenChatList(SceneObject button)
    {
        if (IsChatPaused)
            return;
        _isShowChatList = true;
        MarkUIDirty();
        PanelManager.Instance.SetPanelActive(InfoPanel, false);
        if (fxOpenChatMsg is not null)
            fxOpenChatMsg.Active = true;
    }

    private void OnCloseChatList(SceneObject button)
    {
        _selectPingType = -1;
        CloseChatList();
        if (fxCloseChatMsg is not null)
            fxCloseChatMsg.Active = true;
    }

    private void OnSwitchChatList(SceneObject button)
    {
        _isPingType = !_isPingType;
        MarkUIDirty();
    }

    private void OnClickChatMsg(SceneObject line)
    {
        PauseChat();
        if (_curPlayer is { } hero)
            Battle.SendChat(IndexOf(line), hero.objID);
        CloseChatList();
    }

    private void OnClickPingMsg(SceneObject line)
    {
        _selectPingType = IndexOf(line);
        MarkUIDirty();
    }

    private void OnPingMap(SceneObject area)
    {
        var cell = Battle.MouseToMapPoint();
        if (_selectPingType >= 0 && _isPingType && cell.isValid && _curPlayer is { } hero)
        {
            PauseChat();
            Battle.SendPingSpot(_selectPingType, hero.objID, cell);
        }
        _selectPingType = -1;
        CloseChatList();
    }

    private void PauseChat() => _chatCoolDown = unchecked(Time.Ticks + PauseBetweenPhrases);

    private void CloseChatList()
    {
        _isShowChatList = false;
        MarkUIDirty();
    }
}
