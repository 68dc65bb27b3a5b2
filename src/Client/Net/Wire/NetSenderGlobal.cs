using System.Globalization;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.Net;

/// <summary>Builds and sends the commands that await no reply.</summary>
public sealed class NetSenderGlobal
{
    private const int MostTargets = byte.MaxValue;
    private const string ChoicesKey = "Choices_";

    /// <summary>Among what is kept on this machine: no command, but what the server has said.</summary>
    private const uint Said = 0;

    private static readonly WorldValue<NetSenderGlobal?> _instance = new();

    private readonly NetManager _netAgent = NetManager.Instance;

    /// <summary>What the player has chosen or seen, and the server may not have heard of: a link that is dying swallows it without a word.</summary>
    private readonly List<(uint Type, int P1, int P2)> _unheard = [];

    /// <summary>Those that had left before the server was asked for a sign of life.</summary>
    private readonly HashSet<(uint Type, int P1, int P2)> _asked = [];

    /// <summary>The choices of the player's profile as the server named them last.</summary>
    private readonly Dictionary<int, int> _said = [];

    /// <summary>The player whose choices these are. They outlive the program.</summary>
    private string? _owner;

    public static NetSenderGlobal Instance => _instance.Value ??= new NetSenderGlobal();

    public void SendStrCommand(string content)
    {
        var message = new FlashRequestWithStr(Protocol.CMD_STRCMD);
        message.writeStringSerial(content);
        Send(message);
    }

    public void SendSimpleCommand1(uint type, int p) => Send(Simple(Protocol.CMD_SIMP_CMD1, type, p));

    public void SendSimpleCommand2(uint type, int p1, int p2)
    {
        Send(Simple(Protocol.CMD_SIMP_CMD2, type, p1, p2));
        if (type is not (Protocol.CSIMP_CMD_SET_PLAYER_INFO or Protocol.CSIMP_CMD_UI_TUT_END) || IsFirstStep(type, p1, p2))
            return;
        Recall();
        _asked.Remove((type, p1, p2));
        _unheard.Remove((type, p1, p2));
        _unheard.Add((type, p1, p2));
        Keep();
    }

    public void OnServerAsked()
    {
        _asked.Clear();
        _asked.UnionWith(_unheard);
    }

    /// <summary>The server has heard all that left before the question.</summary>
    public void OnServerAnswered()
    {
        if (_unheard.RemoveAll(_asked.Contains) > 0)
            Keep();
        _asked.Clear();
    }

    /// <summary>
    /// What counts of a choice of the player's profile, now that the server has said what it knows: the last choice made here, unless the
    /// server has a new one from elsewhere.
    /// </summary>
    public int Settle(int choice, int said)
    {
        Recall();
        var made = _unheard.FindAll(one => one.Type == Protocol.CSIMP_CMD_SET_PLAYER_INFO && one.P1 == choice);
        var isFromElsewhere = said != _said.GetValueOrDefault(choice) && !made.Exists(one => one.P2 == said);
        _said[choice] = said;
        if (isFromElsewhere)
            _unheard.RemoveAll(made.Contains);
        Keep();
        return isFromElsewhere || made.Count == 0 ? said : made[^1].P2;
    }

    /// <summary>After a lost link or a start of the program, in the order of the first time.</summary>
    public void SendUnheardAgain()
    {
        Recall();
        foreach (var (type, p1, p2) in _unheard.ToArray())
            SendSimpleCommand2(type, p1, p2);
    }

    /// <summary>The next player has chosen none of it.</summary>
    public void OnPlayerLogout()
    {
        _unheard.Clear();
        _asked.Clear();
        _said.Clear();
        _owner = null;
    }

    public void SendSimpleCommand3(uint type, int p1, int p2, int p3) => Send(Simple(Protocol.CMD_SIMP_CMD3, type, p1, p2, p3));

    public void SendSimpleStrCommand(uint type, int p1, string text)
    {
        var message = Simple(Protocol.CMD_SIMP_STR_CMD1, type, p1);
        message.writeStringSerial(text);
        Send(message);
    }

    /// <summary>Sends a message that its caller has built.</summary>
    public void Send(FlashRequestWithStr? message)
    {
        if (message is not null)
            _netAgent.Send(message.getPacketData());
    }

    /// <summary>Head of a message from player to player; the caller appends the body.</summary>
    public FlashRequestWithStr MakeChatCrossPass(uint C2Ccmd, uint PlayerID)
    {
        var message = new FlashRequestWithStr(Protocol.CMD_CHAT_CROSS_PASS);
        message.writeShort((int)C2Ccmd);
        message.writeDword(PlayerID);
        return message;
    }

    /// <summary>Head of a message to everybody in the battle; the caller appends the body.</summary>
    public FlashBaseRequest MakeMapPass(uint type)
    {
        var message = new FlashBaseRequest(Protocol.CMD_MAP_PASS);
        message.WriteUInt16((int)type);
        return message;
    }

    public FlashBaseRequest MakeCrossPass(uint type, uint playerID) => MakeCrossPass(type, [playerID]);

    /// <summary>Head of a message to some players, 255 at most; the caller appends the body.</summary>
    public FlashBaseRequest MakeCrossPass(uint type, IReadOnlyList<uint> playerList)
    {
        var count = Math.Min(playerList.Count, MostTargets);
        var message = new FlashBaseRequest(Protocol.CMD_CROSS_PASS);
        message.WriteUInt8(count);
        for (var i = 0; i < count; i++)
            message.WriteUInt32(playerList[i]);
        message.WriteUInt16((int)type);
        return message;
    }

    public void SendCreateChar(string name)
    {
        var message = new FlashBaseRequest(Protocol.CMD_CREATE_CHAR);
        message.WriteString(name);
        _netAgent.SendLogin(message);
    }

    public void SendNewPlayerTutorial(int tutorialLevel)
    {
        var message = new FlashBaseRequest(Protocol.CMD_NEW_PLAYER_TUTORIAL);
        message.WriteInt32(tutorialLevel);
        _netAgent.SendLogin(message);
    }

    private void Recall()
    {
        if (_owner == ClientPrefs.PlayerPXN)
            return;
        OnPlayerLogout();
        _owner = ClientPrefs.PlayerPXN;
        foreach (var one in (ClientPrefs.GetSyncString(ChoicesKey + _owner) ?? "").Split(';', StringSplitOptions.RemoveEmptyEntries))
        {
            if (Array.ConvertAll(one.Split(' '), static part => int.TryParse(part, CultureInfo.InvariantCulture, out var value) ? value : 0) is not [var type, var p1, var p2])
                continue;
            if (type == Said)
                _said[p1] = p2;
            else
                _unheard.Add(((uint)type, p1, p2));
        }
    }

    /// <summary>After a login the server begins these two anew when they were broken off: it must not hear their end again.</summary>
    private static bool IsFirstStep(uint type, int kind, int id) =>
        type == Protocol.CSIMP_CMD_UI_TUT_END && kind == FunctionStateManager.SUB_TYPE_FUNCTION_FUN
        && id is (FunctionStateManager.FUNCTION_GUIDE_NEW_PLAYER or FunctionStateManager.FUNCTION_GUIDE_1V1_PC);

    private void Keep()
    {
        var kept = string.Join(';', _said.Select(static one => (Said, one.Key, one.Value)).Concat(_unheard)
            .Select(static one => string.Create(CultureInfo.InvariantCulture, $"{one.Item1} {one.Item2} {one.Item3}")));
        if (kept == ClientPrefs.GetSyncString(ChoicesKey + _owner))
            return;
        ClientPrefs.SetSyncString(ChoicesKey + _owner, kept);
    }

    private static FlashRequestWithStr Simple(uint command, uint type, params ReadOnlySpan<int> values)
    {
        var message = new FlashRequestWithStr(command);
        message.writeDword(type);
        foreach (var value in values)
            message.writeInt(value);
        return message;
    }
}
