using System.Collections;
using System.Reflection;
using Runemarch.Client.Data;
using Runemarch.Client.Framework;
using Runemarch.Client.Net;
using Runemarch.Client.State;
using Runemarch.Engine;

namespace Runemarch.Tests.Play;

/// <summary>All that a client has in mind of its player, down to the last field of the managers: one client can be compared with another by it.</summary>
public static class Knowledge
{
    private const int Deepest = 6;

    /// <summary>Without the notices, which are the machine's.</summary>
    private static readonly Type[] holders =
    [
        .. typeof(LobbyState).Assembly.GetTypes()
            .Where(static type => type.Namespace == typeof(LobbyState).Namespace && type.Name.StartsWith("Manager", StringComparison.Ordinal) && type != typeof(ManagerNotice)),
        typeof(StageManager), typeof(LobbyState), typeof(ShopState), typeof(ManagerMatch), typeof(PlayerGlobal), typeof(FunctionStateManager),
    ];

    /// <summary>These go by the client's own time or by chance, or are set whenever they are needed.</summary>
    private static readonly string[] passing = ["CashMode", "_endTime", "DeadTime", "_serverModuleTime", "ReCommendList", "IsHeroListDue", "UpdateMissionList"];

    /// <summary>A line for each value, with the way to it.</summary>
    public static List<string> Of(GameRun game) => game.In(() =>
    {
        var found = new List<string>();
        var seen = new HashSet<object>(ReferenceEqualityComparer.Instance);
        foreach (var holder in holders.Where(static type => !type.ContainsGenericParameters))
            Note(holder.GetProperty("Instance", BindingFlags.Public | BindingFlags.Static | BindingFlags.FlattenHierarchy)?.GetValue(null), holder.Name, 0);
        return found;

        static object? NameOf(object? entry) =>
            entry?.GetType().GetProperty("ID")?.GetValue(entry) ?? entry?.GetType().GetField("ID")?.GetValue(entry) ?? entry?.GetType().GetField("dwPlayerID")?.GetValue(entry);

        void Note(object? thing, string path, int depth)
        {
            if (thing is string or ValueType and (IConvertible or Enum))
                found.Add($"{path}: {thing}");
            else if (thing is null or PYXTimeCost or Delegate || depth > Deepest || (!thing.GetType().IsValueType && !seen.Add(thing)))
                return;
            else if (thing is IEnumerable list)
                list.Cast<object?>().Index().ToList().ForEach(entry => Note(entry.Item, $"{path}[{NameOf(entry.Item) ?? entry.Index}]", depth + 1));
            else if (thing is not Component || depth == 0)
                NoteFields(thing, path, depth);
        }

        void NoteFields(object thing, string path, int depth)
        {
            for (var type = thing.GetType(); type?.Namespace?.StartsWith("Runemarch.Client", StringComparison.Ordinal) == true; type = type.BaseType)
            {
                foreach (var field in type.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly))
                {
                    if (!passing.Any(field.Name.Contains))
                        Note(field.GetValue(thing), $"{path}.{field.Name}", depth + 1);
                }
            }
        }
    });
}
