using Runemarch.Client.Data;
using static Runemarch.Client.State.SinglePlayerBase;

namespace Runemarch.Client.State;

/// <summary>Friends, those who want to be, those whom the server suggests, and what was said since the login.</summary>
public sealed partial class ManagerFriend : ManagerBase<ManagerFriend>
{
    public readonly List<SinglePlayer> FriendList = [];
    public readonly List<SinglePlayer> InvitefriendList = [];
    public readonly List<SinglePlayer> ReCommendList = [];

    /// <summary>Whom the friend box shows: somebody found by name, or the stranger whose weapon was borrowed.</summary>
    public SinglePlayer? InvitePlayer;

    /// <summary>The screens are to build their rows again.</summary>
    public bool FriendListDirty;

    public int MaxFriendNum;

    private readonly Dictionary<uint, List<SingleChat>> _chatLog = [];

    /// <summary>The last line of each friend who wrote where no notice can be shown.</summary>
    private readonly List<(uint PlayerID, SingleChat Line)> _unheard = [];

    public override void OnGameDataLoad()
    {
    }

    public override void OnPlayerLogin()
    {
        OnPlayerLogout();
        MaxFriendNum = 0;
        FriendListDirty = false;
    }

    public override void OnPlayerLogout()
    {
        FriendList.Clear();
        InvitefriendList.Clear();
        ReCommendList.Clear();
        _chatLog.Clear();
        _unheard.Clear();
        InvitePlayer = null;
    }

    public SinglePlayer AddMyFriendList(uint playerID) => FindOrAdd(FriendList, playerID, FRIEND_RELATION_TYPE_FRIEND);

    public void DelMyFriendList(uint playerID) => Remove(FriendList, playerID);

    public SinglePlayer? GetMyFriendData(uint playerID) => Find(FriendList, playerID);

    /// <summary>Those who are here come first, and people before the server's own characters, whose ids are the highest.</summary>
    public void SortMyFriend()
    {
        SinglePlayer[] sorted = [.. FriendList.OrderByDescending(static friend => friend.isOnline).ThenBy(static friend => friend.dwPlayerID)];
        FriendList.Clear();
        FriendList.AddRange(sorted);
    }

    public SinglePlayer AddInvitefriendList(uint playerID) => FindOrAdd(InvitefriendList, playerID, FRIEND_RELATION_TYPE_FANS);

    public void DelInvitefriendList(uint id) => Remove(InvitefriendList, id);

    public SinglePlayer AddReCommendList(uint playerID) => FindOrAdd(ReCommendList, playerID, FRIEND_RELATION_TYPE_NONE);

    public SinglePlayer? GetReCommendData(uint playerID) => Find(ReCommendList, playerID);

    public void DelReCommendList(uint playerID) => Remove(ReCommendList, playerID);

    public void SetReCommendRelation(uint playerID, int nRelationType)
    {
        if (GetReCommendData(playerID) is { } player)
            player.nRelationType = nRelationType;
    }

    public void InitReCommendList() => ReCommendList.Clear();

    public int GetRecommendWeaponCount() => ReCommendList.Count(Lends);

    public int GetWeaponCount() => FriendList.Count(Lends) + GetRecommendWeaponCount();

    /// <summary>The oldest line first. For reading only.</summary>
    public List<SingleChat> GetChatList(uint ID) => _chatLog.GetValueOrDefault(ID) ?? [];

    public void AddChat(uint playerID, SingleChat content)
    {
        if (!_chatLog.TryGetValue(playerID, out var log))
            _chatLog[playerID] = log = [];
        log.Add(content);
        if (log.Count > GameDef.CHAT_LOG_LIMITS)
            log.RemoveAt(0);
    }

    /// <summary>The notice waits for the lobby.</summary>
    public void PutOff(uint playerID, SingleChat line)
    {
        _unheard.RemoveAll(other => other.PlayerID == playerID);
        _unheard.Add((playerID, line));
    }

    public ShowChatParam? TakeUnheard()
    {
        while (_unheard is [var (playerID, line), ..])
        {
            _unheard.RemoveAt(0);
            if (GetMyFriendData(playerID) is { } friend)
                return new ShowChatParam { p = friend, newDia = line };
        }
        return null;
    }

    private static bool Lends(SinglePlayer player) => player is { nWeapon: not 0, bWeaponCanUse: true };

    private static SinglePlayer? Find(List<SinglePlayer> list, uint id) => list.Find(player => player.dwPlayerID == id);

    private static void Remove(List<SinglePlayer> list, uint id) => list.RemoveAll(player => player.dwPlayerID == id);

    private static SinglePlayer FindOrAdd(List<SinglePlayer> list, uint id, int relation)
    {
        if (Find(list, id) is not { } player)
            list.Add(player = new SinglePlayer { dwPlayerID = id, nRelationType = relation });
        return player;
    }
}
