using System.Reflection;
using Runemarch.Client.Data;
using Runemarch.Engine;

namespace Runemarch.Tests.Play;

/// <summary>The game's own tables, loaded once and shared by all battles: rows never change in a battle.</summary>
public static class RuleBook
{
    private static readonly Lazy<List<IDesignDataSingleton>> tables = new(Load);

    /// <summary>Makes them the tables of the present world.</summary>
    public static void Open()
    {
        foreach (var table in tables.Value)
            table.Touch();
    }

    private static List<IDesignDataSingleton> Load()
    {
        using var host = new Host();
        using var scope = host.Enter();
        host.Assets.Open(ContentFolder.Find());
        if (!GameData.Instance.LoadDesignDataFromBundle("en"))
            throw new InvalidOperationException("Some tables are missing: build the content first.");
        return [.. GameData.Instance.DesignTables.Select(static table => (IDesignDataSingleton)table.dataType
            .GetProperty("Instance", BindingFlags.Static | BindingFlags.Public | BindingFlags.FlattenHierarchy)!.GetValue(null)!)];
    }
}
