namespace Runemarch.Client.Data;

/// <summary>One rule of a computer player's rule set.</summary>
public class NodeaiGameData : DesignDataItem
{
    public const int TYPE_INCLUDE = 99;

    public const int FLAG_ROOT = 2;
    public const int FLAG_AFTER_MOVE = 4;
    public const int FLAG_ABS = 8;
    public const int FLAG_HIGHEST = 16;
    public const int FLAG_BEFORE_MOVE = 32;
    public const int FLAG_AFTER_ATTACK = 64;
    public const int FLAG_BEFORE_ATTACK = 128;
    public const int FLAG_OTHER_PHASE = 256;
    public const int FLAG_MY_PHASE = 512;
    public const int FLAG_ATK_MULTI_STEP = 1024;

    [DesignDataMapping(isRequired: true)] public int group;
    [DesignDataMapping(isRequired: true)] public int turn_s;
    [DesignDataMapping(isRequired: true)] public int turn_e;
    public int flag;
    public int type;
    public int if_value, if_parm;
    public int parm;
    /// <summary>How much the rule weighs.</summary>
    public int imp;

    public bool isLeaf => (flag & FLAG_ROOT) == 0;
    public bool isABS => (flag & FLAG_ABS) != 0;
    public bool isHighest => (flag & FLAG_HIGHEST) != 0;
}

public sealed class NodeaiDataPacket : GroupTable<NodeaiDataPacket, NodeaiGameData>
{
    protected override int GroupOf(NodeaiGameData row) => row.group;

    public List<NodeaiGameData> GetAITable(int id) =>
        Expand(id, row => row.type == NodeaiGameData.TYPE_INCLUDE ? row.if_value : null);
}

/// <summary>When a computer player changes its rule set in the middle of a battle.</summary>
public class AIStateGameData : DesignDataItem
{
    [DesignDataMapping(isRequired: true)] public int group;
    public int smallGroupId;
    public int trigType, trigValue1, trigValue2;
    /// <summary>The rule set to use from then on; 0 keeps the current one.</summary>
    public int actionValue;
    /// <summary>1: go on with the small group, 2: with the group that <see cref="changeValue"/> names.</summary>
    public int changeType;
    public int changeValue;
}

public sealed class AIStateDataPacket : GroupTable<AIStateDataPacket, AIStateGameData>
{
    protected override int GroupOf(AIStateGameData row) => row.group;

    public List<AIStateGameData> GetAIState(int group) => FindGroup(group) ?? [];
}

/// <summary>The heroes, as skins, that a computer opponent can field.</summary>
public class AIPlayerGameData : DesignDataItem
{
    public const int MAX_AI_NUM = 20;

    [DesignDataMapping(arraySize: MAX_AI_NUM), DesignReference(typeof(SkinDataPacket))] public int[] AI = new int[MAX_AI_NUM];

    public int GetAICount()
    {
        var slots = Math.Min(AI.Length, MAX_AI_NUM);
        var end = Array.IndexOf(AI, 0, 0, slots);
        return end < 0 ? slots : end;
    }
}

public sealed class AIPlayerDataPacket : DesignDataTable<AIPlayerDataPacket, AIPlayerGameData>;
