using System.Collections;
using Runemarch.Client.Boot;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Client.Ui.Lobby;
using Runemarch.Engine;

namespace Runemarch.Client.Ui.Stages;

/// <summary>What the rooms of a match and of a legend have in common: whom to ask, who has come, and how to lock a hero or leave.</summary>
internal static class FriendRoom
{
    /// <summary>Seconds for which an invitation can't be taken back.</summary>
    public const int PatienceSeconds = 10;

    /// <summary>The server's refusal of a hero whom the partner has locked.</summary>
    public const int HeroIsTaken = 2;

    private const int CancelText = 19;
    private const int WaitText = 21;
    private const int NoReplyText = 40;
    private const int WaitForText = 414;
    private const int IsReadyText = 415;
    private const int SameHeroText = 49;
    private const string FriendPanel = "Panel_friend";

    private static readonly Color waiting = new(1, 0, 0);
    private static readonly Color lockedColor = Color.FromBytes(78, 144, 236);

    private static readonly WorldValue<string?> _invited = new();

    /// <summary>To whom the last invitation went; null for a whole guild.</summary>
    public static string? Invited
    {
        get => _invited.Value;
        set => _invited.Value = value;
    }

    private static ManagerMatch Match => ManagerMatch.Instance;

    public static MatchPlayer? Partner => Match.GetMatchPartners().FirstOrDefault();

    public static bool IsFull => Match.Self is not null && Match.PlayerList.Count == Match.MaxPlayerNum;

    /// <summary>The own hero is chosen for good, or on its way there.</summary>
    public static bool IsLocked => SubSceneHome.LobbyHeroScroller.isLockHero;

    /// <summary>Whether an invitation can go out now.</summary>
    public static bool MayInvite()
    {
        if (!Match.isMapStateMatch)
            Log.Error("Error : isBattleMap({0})", GameGlobal.Instance.StageID);
        else if (NetManager.Instance.IsBlocking)
            Log.Error("Error : IsBlocking");
        else
            return true;
        return false;
    }

    /// <summary>Tells that the invitation is out, at the longest until the friend has come or the room has ended.</summary>
    /// <param name="seconds">How long the box stays; -1 until it is closed.</param>
    public static void SayInvited(int seconds = -1)
    {
        // The answer to the invitation may be read before the word that the room is open.
        var wasOpen = false;
        SceneGlobal.RequestMsgbox_Warning(Text(WaitText), seconds).isOutdated = () =>
        {
            wasOpen |= Match.isMapStateBattle;
            return wasOpen && Match.MapState is ManagerMatch.MAP_STATE_NONE or >= ManagerMatch.MAP_STATE_CHAR;
        };
    }

    public static string? NameOf(int friend) => ManagerFriend.Instance.GetMyFriendData((uint)friend)?.szName;

    /// <summary>Says for whom the room waits: the friend who hasn't answered, or isn't ready when the player is. Or that the friend is ready.</summary>
    /// <param name="guild">Who is waited for when no single player was asked.</param>
    public static void ShowAwaited(Label label, string? guild = null)
    {
        var (name, text) = Match.MapState switch
        {
            ManagerMatch.MAP_STATE_INIT => (Invited ?? guild, WaitForText),
            ManagerMatch.MAP_STATE_CHAR when Match.Self is { isLock: true } => (Match.PlayerList.Find(static player => !player.isLock)?.PlayerName, WaitForText),
            ManagerMatch.MAP_STATE_CHAR => (Match.PlayerList.Find(static player => player.isLock)?.PlayerName, IsReadyText),
            _ => (null, 0),
        };
        label.Text = name is null ? "" : GameData.GetUIString(PanelUiDefine.PANEL_LOBBY_CENTER, text, name);
    }

    /// <summary>The cancel button counts down until it may be pressed.</summary>
    public static void ShowPatience(SceneObject btnCancel, PYXTimeCost timer)
    {
        btnCancel.Find("patience")?.Active = !timer.IsTimeUp();
        if (timer.IsTimeUp())
            PanelBase.SetButtonText(btnCancel, Text(CancelText));
        else
            PanelBase.SetButtonText(btnCancel, ((int)timer.GetLifeSeconds()).ToText(), waiting);
    }

    /// <summary>Blue as soon as the player is ready.</summary>
    public static void ShowNameOf(MatchPlayer player, Label name) => (name.Text, name.Color) = (player.PlayerName, player.isLock ? lockedColor : Color.White);

    /// <summary>The face of a player's hero, or a question mark as long as there is none.</summary>
    public static void ShowHeroOf(MatchPlayer player, Sprite face, Sprite unknown)
    {
        var row = SkinDataPacket.Instance.GetHeroSkin(player.HeroID[0], player.SkinIndex[0]);
        var skin = row is null ? null : ManagerHero.Instance.GetSkin(row.id);
        (face.Object.Active, unknown.Object.Active) = (skin is not null, skin is null);
        if (skin is not null)
            PanelBase.SetUIIcon(face, IconDefineGameData.ICON_DEF_HERO_SKIN, skin.Icon);
    }

    public static bool IsTakenByPartner(int heroID) => Partner is { isLock: true } partner && partner.HeroID[0] == heroID;

    public static void SayHeroIsTaken() => SceneGlobal.RequestMsgbox_Confirm(GameData.GetCommonString(SameHeroText));

    public static void SayNoReply()
    {
        SceneGlobal.RequestMsgbox_Confirm(Text(NoReplyText));
        Log.Error("進入失敗");
    }

    /// <summary>Asks to lock the hero in the middle of the row.</summary>
    public static FlashAsyncRequest LockRequest()
    {
        var request = new FlashAsyncRequest(Protocol.CMD_LOCK_HERO);
        request.WriteUInt16(SubSceneHome.LobbyHeroScroller.GetCurHeroID());
        request.WriteUInt8(SubSceneHome.LobbyHeroScroller.GetCurSkinIndex());
        return request;
    }

    /// <summary>On the scene's tasks: those of a page stand still while it is hidden, and would go on in the next room.</summary>
    public static void Run(IEnumerator press) => SceneLobby.Current?.CoroutineWorker.AddParalleledTask(press);

    /// <summary>Leaves the room. Which page comes next is the server's word.</summary>
    public static IEnumerator coLeave()
    {
        var cancel = new CallBackSimpleCommand1(Protocol.CSIMP_CMD_CANCEL_BATTLE, 0);
        if (cancel.Send())
            yield return cancel;
        SubSceneHome.LobbyHeroScroller.isLockHero = false;
    }

    public static void RedrawFriends()
    {
        if (PanelManager.Instance.PanelIsActive(FriendPanel))
            PanelManager.Instance.MarkPanelDirty(FriendPanel);
    }

    private static string Text(int number) => GameData.GetUIString(PanelUiDefine.PANEL_LOBBY_CENTER, number);
}
