using Runemarch.Engine;

namespace Runemarch.Client.Data;

/// <summary>The few texts that the client carries itself, to speak before any content has been fetched.</summary>
public sealed class GameDataInternal : DesignDataManager
{
    private static readonly WorldValue<GameDataInternal> _instance = new(static () =>
    {
        var data = new GameDataInternal();
        data.OnInit();
        return data;
    });

    public static GameDataInternal Instance => _instance.Value;

    public override void OnInit()
    {
        base.OnInit();
        RegistDesignData<StringDataPacket>("_string.xml");
    }

    public string GetSystemString(int id) => StringDataPacket.Instance.GetData(id)?.text ?? "";

    public string GetSystemString(int id, params object?[] args) => Log.Format(GetSystemString(id), args);
}
