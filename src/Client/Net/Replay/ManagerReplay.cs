using Runemarch.Client.Data;
using Runemarch.Engine;

namespace Runemarch.Client.Net;

/// <summary>What the client knows about replays: the battle being recorded or played, and the lists that the profile shows.</summary>
public sealed class ManagerReplay
{
    public const ushort REPLAY_DATA_VERSION = 5;

    private static readonly WorldValue<ManagerReplay?> _instance = new();

    public static ManagerReplay Instance => _instance.Value ??= new ManagerReplay();

    /// <summary>Battles of the best players, as the server recommends them.</summary>
    public List<SingleReplay> MasterFight { get; set; } = [];

    /// <summary>The player's own battles.</summary>
    public List<SingleReplay> PersonalReplay { get; } = [];

    /// <summary>A replay is played.</summary>
    public bool ReplayMode { get; set; }

    /// <summary>The entry of the list that is played.</summary>
    public SingleReplay? ReplayHeader { get; set; }

    /// <summary>The passes of the battle, each a whole message.</summary>
    public List<byte[]> ReplayLog { get; } = [];

    /// <summary>The packed battle.</summary>
    public byte[]? ReplayData { get; set; }

    /// <summary>Page to reopen after the replay.</summary>
    public bool returnToMasterFight { get; set; }

    public bool returnToPersonalReplay { get; set; }

    /// <summary>Hero whose page is reopened; -1 for none.</summary>
    public int returnToHeroStatus { get; set; } = -1;

    /// <summary>The next player must not find this one's battles.</summary>
    public static void OnPlayerLogout() => _instance.Value = null;

    /// <summary>The replay doesn't begin: the next battle must not end on its page.</summary>
    public void ForgetWayBack() => (returnToMasterFight, returnToPersonalReplay, returnToHeroStatus) = (false, false, -1);

    /// <summary>Leaves the replay and forgets its data.</summary>
    public void ClearReplayData()
    {
        ReplayMode = false;
        ReplayData = null;
        ReplayLog.Clear();
        ReplayHeader = null;
    }

    /// <summary>Sends the header of the battle that has just ended.</summary>
    /// <param name="subTurns">Half-turns that were played.</param>
    public void SendReplayData(int subTurns, int stageID, DateTime serverUtcTime)
    {
        var match = ManagerMatch.Instance;
        if (!match.CheckViewMode(match.FightType))
            return;
        var header = PackHeader(GameGlobal.Instance.BattleName, subTurns, serverUtcTime, stageID, match.PlayerList);
        var message = new FlashBaseRequest(Protocol.CMD_REPLAY_DATA);
        message.WriteUInt16(header.Length);
        message.WriteBytes(header, header.Length);
        NetManager.Instance.Send(message);
    }

    public static byte[] PackHeader(string battleName, int subTurns, DateTime utc, int stageID, IReadOnlyList<MatchPlayer> players)
    {
        var stream = new MemoryStream();
        using var writer = new BinaryWriter(stream);
        writer.Write(REPLAY_DATA_VERSION);
        writer.Write(battleName);
        writer.Write((byte)subTurns);
        writer.Write(utc.Ticks);
        writer.Write(stageID);
        writer.Write((byte)players.Count);
        foreach (var player in players)
        {
            writer.Write(player.PlayerID);
            writer.Write(player.PlayerName);
            writer.Write((byte)player.TeamID);
            writer.Write((byte)player.Rank);
            writer.Write(player.GuildName);
            writer.Write(player.MasterCount);
            writer.Write((byte)player.HeroCount);
            for (var slot = 0; slot < player.HeroCount; slot++)
            {
                writer.Write(player.HeroID[slot]);
                writer.Write(player.SkinIndex[slot]);
            }
        }
        return stream.ToArray();
    }

    public SingleReplay? ParseReplayData(byte[] buffer)
    {
        using var reader = new BinaryReader(new MemoryStream(buffer, writable: false));
        try
        {
            return reader.ReadUInt16() == REPLAY_DATA_VERSION ? ReadHeader(reader) : null;
        }
        catch (Exception e) when (e is IOException or FormatException or ArgumentException or InvalidDataException)
        {
            Log.Warn("Replay格式不同");
            return null;
        }
    }

    /// <summary>Stores a header of an own battle under the server's index.</summary>
    public void SetReplayData(int index, byte[] buffer)
    {
        if (ParseReplayData(buffer) is not { } replay)
            return;
        replay.index = index;
        var at = PersonalReplay.FindIndex(other => other.index == index);
        if (at < 0)
            PersonalReplay.Add(replay);
        else
            PersonalReplay[at] = replay;
    }

    public void DelReplayData(int index)
    {
        var at = PersonalReplay.FindIndex(other => other.index == index);
        if (at >= 0)
            PersonalReplay.RemoveAt(at);
    }

    private static SingleReplay ReadHeader(BinaryReader reader)
    {
        var replay = new SingleReplay
        {
            ReplayID = reader.ReadString(),
            Round = reader.ReadByte(),
            Time = new DateTime(reader.ReadInt64(), DateTimeKind.Utc),
            StageID = reader.ReadInt32(),
        };
        for (int left = reader.ReadByte(); left > 0; left--)
        {
            var player = new MatchPlayer
            {
                PlayerID = reader.ReadUInt32(),
                PlayerName = MadeUpNames.Read(reader.ReadString()),
                TeamID = reader.ReadByte(),
                Rank = reader.ReadByte(),
                GuildName = reader.ReadString(),
                MasterCount = reader.ReadInt32(),
                Ranking = -1,
            };
            int heroes = reader.ReadByte();
            for (var slot = 0; slot < heroes; slot++)
            {
                if (slot >= MatchPlayer.HeroSlots)
                    throw new InvalidDataException("more heroes than slots");
                player.HeroID[slot] = reader.ReadInt32();
                player.SkinIndex[slot] = reader.ReadInt32();
            }
            replay.AddPlayer(player);
        }
        return replay;
    }
}
