using Runemarch.Client.Framework;
using Runemarch.Engine;

namespace Runemarch.Client.Data;

/// <summary>A kind of table that a registry loads.</summary>
public sealed record DesignDataDefine(Type dataType);

/// <summary>A set of design tables that are loaded together for one language.</summary>
public abstract class DesignDataManager
{
    private const string Folder = "asset/design/";

    protected readonly List<DesignDataDefine> _designTables = [];

    static DesignDataManager() => AssetKinds.Register(AssetKinds.Table, MakeTable);

    public IReadOnlyList<DesignDataDefine> DesignTables => _designTables;

    public virtual void OnInit() => _designTables.Clear();

    /// <param name="filename">A source file of the designers; several may fill one table.</param>
    public void RegistDesignData<T>(string filename) where T : IDesignDataSingleton, new()
    {
        _ = filename;
        if (!_designTables.Exists(define => define.dataType == typeof(T)))
            _designTables.Add(new DesignDataDefine(typeof(T)));
    }

    /// <summary>Loads every table from the built-in resources; false when one is missing.</summary>
    public bool LoadDesignDataFromAsset(string language) =>
        LoadAll(name => Host.Current.Assets.Load<IDesignDataSingleton>(Folder + language + "/" + name));

    /// <summary>Loads every table from the language's content bundle; false when one is missing.</summary>
    public bool LoadDesignDataFromBundle(string language) =>
        LoadAll(name => PyxAssetManager.Instance.LoadObject<IDesignDataSingleton>(Folder + language, name));

    private bool LoadAll(Func<string, IDesignDataSingleton?> find)
    {
        var isComplete = true;
        foreach (var define in _designTables)
        {
            if (find(define.dataType.Name) is { } table && table.GetType() == define.dataType)
            {
                table.Touch();
                table.Init();
            }
            else
            {
                Log.Error("design data '{0}' not found.", define.dataType.Name);
                isComplete = false;
            }
        }
        return isComplete;
    }

    /// <summary>A table asset is named after its type; a built-in one by its path, which ends with that name.</summary>
    private static object? MakeTable(string name, ReadOnlyMemory<byte> data)
    {
        var type = typeof(DesignDataManager).Assembly.GetType(
            typeof(DesignDataManager).Namespace + "." + name[(name.LastIndexOf('/') + 1)..]);
        if (type is null || Activator.CreateInstance(type) is not IDesignDataSingleton table)
            return null;
        table.Read(data);
        return table;
    }
}
