namespace Runemarch.Client.Data;

/// <summary>The figure of a unit or border, on the board and in screens.</summary>
public class ModelGameData : DesignDataItem
{
    [DesignAsset("")] public string AssetName = "";
    public string MaterialName = "";
    /// <summary>Effects that stay on the body, head, left and right hand.</summary>
    [DesignReference(typeof(EffectDataPacket))] public int ffBody;
    [DesignReference(typeof(EffectDataPacket))] public int ffHead;
    [DesignReference(typeof(EffectDataPacket))] public int ffLHand;
    [DesignReference(typeof(EffectDataPacket))] public int ffRHand;
    public float Scale;
    [DesignDataMapping(arraySize: 3)] public float[] Pos = new float[3];
    public float UIScale;
    [DesignDataMapping(arraySize: 3)] public float[] UIPos = new float[3];
}

public sealed class ModelDataPacket : DesignDataTable<ModelDataPacket, ModelGameData>;

/// <summary>An effect of the board.</summary>
public class EffectGameData : DesignDataItem
{
    [DesignAsset("")] public string AssetName = "";
    public float LifeTime;
    public bool SetRot;
}

public sealed class EffectDataPacket : DesignDataTable<EffectDataPacket, EffectGameData>;

/// <summary>A sound or a piece of music.</summary>
public class AudioGameData : DesignDataItem
{
    public const string Folder = "asset/soundfx/";

    [DesignAsset(Folder)] public string sename = "";
    /// <summary>In percent.</summary>
    public int volume;

    /// <summary>What the sound is loaded by; empty for a row without one.</summary>
    public string ClipPath() => sename.Length > 0 ? Folder + sename : "";
}

public sealed class AudioDataPacket : DesignDataTable<AudioDataPacket, AudioGameData>;
