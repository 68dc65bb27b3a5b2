using System.Text;

namespace Runemarch.Client.Net;

/// <summary>
/// A recorded battle: how it was set up, and every pass in order. Client and server pack it; a damaged one gives none,
/// so that nothing is overwritten before all of it has been read.
/// </summary>
public sealed class ReplayBlob
{
    public int FightType;
    public int StageID;
    public int RandSeed;

    /// <summary>0 without computer players.</summary>
    public int TeamMode;

    public int AIid;
    public int AIscore;
    public int AInum;

    /// <summary>Human players only.</summary>
    public readonly List<MatchPlayer> Players = [];

    /// <summary>Whole messages as they were received.</summary>
    public readonly List<byte[]> Log = [];

    public byte[] Pack()
    {
        var stream = new MemoryStream();
        using var writer = new BinaryWriter(stream);
        writer.Write((byte)FightType);
        writer.Write((ushort)StageID);
        writer.Write(RandSeed);
        writer.Write((byte)TeamMode);
        writer.Write(AIid);
        writer.Write(AIscore);
        writer.Write(AInum);
        writer.Write((byte)Players.Count);
        foreach (var player in Players)
            Pack(writer, player);
        WriteLog(writer);
        return stream.ToArray();
    }

    /// <summary>In the older form.</summary>
    public byte[] PackBattleLog()
    {
        var stream = new MemoryStream();
        using var writer = new BinaryWriter(stream);
        writer.Write(FightType);
        writer.Write(StageID);
        writer.Write(RandSeed);
        writer.Write((ushort)Players.Count);
        writer.Write((byte)TeamMode);
        foreach (var player in Players)
            PackOldPlayer(writer, player);
        WriteLog(writer);
        return stream.ToArray();
    }

    /// <summary>The older form has room for larger fight types than there are, where a stage stands in the newer one.</summary>
    public static bool IsBattleLog(byte[] data) => data is [_, 0, 0, ..];

    public static ReplayBlob? Unpack(byte[] data) => Guard(data, reader =>
    {
        var blob = new ReplayBlob
        {
            FightType = reader.ReadByte(),
            StageID = reader.ReadUInt16(),
            RandSeed = reader.ReadInt32(),
            TeamMode = reader.ReadByte(),
            AIid = reader.ReadInt32(),
            AIscore = reader.ReadInt32(),
            AInum = reader.ReadInt32(),
        };
        for (int left = reader.ReadByte(); left > 0; left--)
            blob.Players.Add(UnpackPlayer(reader));
        if (blob.AInum < 0 || blob.Players.Count == 0)
            throw new InvalidDataException("no battle has fewer players than none");
        blob.ReadLog(reader);
        return blob;
    });

    /// <summary>The older form, in which the game's own demonstration battles are stored.</summary>
    public static ReplayBlob? UnpackBattleLog(byte[] data) => Guard(data, reader =>
    {
        var blob = new ReplayBlob
        {
            FightType = reader.ReadInt32(),
            StageID = reader.ReadInt32(),
            RandSeed = reader.ReadInt32(),
        };
        int players = reader.ReadUInt16();
        blob.TeamMode = reader.ReadByte();
        for (; players > 0; players--)
            blob.Players.Add(UnpackOldPlayer(reader));
        blob.ReadLog(reader);
        return blob;
    });

    private static void Pack(BinaryWriter writer, MatchPlayer player)
    {
        var name = Encoding.UTF8.GetBytes(WireText.Fit(player.PlayerName, ushort.MaxValue));
        writer.Write(player.PlayerID);
        writer.Write((ushort)name.Length);
        writer.Write(name);
        writer.Write((byte)player.TeamID);
        writer.Write((byte)player.Rank);
        writer.Write((byte)player.HeroCount);
        for (var slot = 0; slot < player.HeroCount; slot++)
        {
            writer.Write(player.HeroID[slot]);
            writer.Write((byte)player.SkinIndex[slot]);
            writer.Write((byte)player.RebornCount[slot]);
        }
        writer.Write((byte)player.TowerRebornCount);
    }

    private static MatchPlayer UnpackPlayer(BinaryReader reader)
    {
        var player = new MatchPlayer { PlayerID = reader.ReadUInt32() };
        player.PlayerName = Encoding.UTF8.GetString(ReadAll(reader, reader.ReadUInt16()));
        player.TeamID = reader.ReadByte();
        player.Rank = reader.ReadByte();
        int heroes = reader.ReadByte();
        if (heroes > MatchPlayer.HeroSlots)
            throw new InvalidDataException("more heroes than slots");
        for (var slot = 0; slot < heroes; slot++)
        {
            player.HeroID[slot] = reader.ReadInt32();
            player.SkinIndex[slot] = reader.ReadByte();
            player.RebornCount[slot] = reader.ReadByte();
        }
        player.TowerRebornCount = reader.ReadByte();
        return player;
    }

    private static void PackOldPlayer(BinaryWriter writer, MatchPlayer player)
    {
        writer.Write(player.PlayerID);
        writer.Write(player.PlayerName);
        writer.Write((byte)player.TeamID);
        for (var slot = 0; slot < MatchPlayer.HeroSlots; slot++)
        {
            writer.Write(player.HeroID[slot]);
            writer.Write(player.SkinIndex[slot]);
        }
        writer.Write(player.Rank);
    }

    private static MatchPlayer UnpackOldPlayer(BinaryReader reader)
    {
        var player = new MatchPlayer { PlayerID = reader.ReadUInt32(), PlayerName = reader.ReadString(), TeamID = reader.ReadByte() };
        for (var slot = 0; slot < MatchPlayer.HeroSlots; slot++)
        {
            player.HeroID[slot] = reader.ReadInt32();
            player.SkinIndex[slot] = reader.ReadInt32();
        }
        player.Rank = reader.ReadInt32();
        return player;
    }

    private void WriteLog(BinaryWriter writer)
    {
        foreach (var pass in Log)
        {
            writer.Write((ushort)pass.Length);
            writer.Write(pass);
        }
    }

    private void ReadLog(BinaryReader reader)
    {
        while (reader.BaseStream.Position < reader.BaseStream.Length)
            Log.Add(ReadAll(reader, reader.ReadUInt16()));
    }

    private static byte[] ReadAll(BinaryReader reader, int count)
    {
        var bytes = reader.ReadBytes(count);
        return bytes.Length == count ? bytes : throw new EndOfStreamException();
    }

    private static ReplayBlob? Guard(byte[] data, Func<BinaryReader, ReplayBlob> read)
    {
        using var reader = new BinaryReader(new MemoryStream(data, writable: false));
        try
        {
            return read(reader);
        }
        catch (Exception e) when (e is IOException or FormatException or InvalidDataException)
        {
            return null;
        }
    }
}
