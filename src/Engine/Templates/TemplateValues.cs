/*
 * Turns texts from templates into typed values and stores them by reflection in the member that a
 * path leads to. Set takes the first step off the path, looks the member up and hands over to
 * SetMember or SetItem; these call Set again for the rest of the path, or fit and store the value
 * at its last step. Fit picks a scene object or one of its components, or gives text to Convert.
 * Members found and converters registered are kept for the whole process, so Register has to run
 * before a text of its type is read.
 */
using System.Collections;
using System.Collections.Concurrent;
using System.Globalization;
using System.Numerics;
using System.Reflection;
using Runemarch.Engine.Drawing;

namespace Runemarch.Engine;

/// <summary>Puts texts from templates into fields of any type, along paths such as "rows[2].label".</summary>
public static class TemplateValues
{
    /// <summary>
    /// Paths must stay below this index, for lists as well as arrays, because SetItem grows them to
    /// index + 1 items: "rows[1023]" passes, "rows[1024]" is refused.
    /// </summary>
    private const int LongestArray = 1024;

    /// <summary>
    /// Names are kept as written, so "Label" and "label" are two entries for one member. A failed
    /// search is kept too, as null.
    /// </summary>
    private static readonly ConcurrentDictionary<(Type, string), MemberInfo?> members = new();
    /// <summary>
    /// Found by the exact type, before Convert's general rules for enums, arrays and primitives. A
    /// converter answers null for a text it can't read, and Fit turns that into a message.
    /// </summary>
    private static readonly ConcurrentDictionary<Type, Func<string, object?>> converters = new()
    {
        [typeof(string)] = static text => text,
        [typeof(bool)] = static text => text switch { "true" or "1" => true, "false" or "0" => false, _ => null },
        [typeof(int)] = static text => int.TryParse(text, CultureInfo.InvariantCulture, out var v) ? v : null,
        [typeof(float)] = static text => float.TryParse(text, CultureInfo.InvariantCulture, out var v) ? v : null,
        [typeof(double)] = static text => double.TryParse(text, CultureInfo.InvariantCulture, out var v) ? v : null,
        [typeof(Vector2)] = static text => Numbers(text) is { Length: 2 } v ? new Vector2(v[0], v[1]) : null,
        [typeof(Vector3)] = static text => Numbers(text) switch
        {
            { Length: 3 } v => new Vector3(v[0], v[1], v[2]),
            { Length: 2 } v => new Vector3(v[0], v[1], 0),
            _ => null,
        },
        [typeof(Vector4)] = static text => Numbers(text) is { Length: 4 } v ? new Vector4(v[0], v[1], v[2], v[3]) : null,
        [typeof(Color)] = static text => Color.TryParse(text, out var color) ? color : null,
        [typeof(Curve)] = ReadCurve,
        [typeof(Atlas)] = static name => (World.CurrentOrNull as Host)?.Assets.Load<Atlas>("atlas/" + name),
        [typeof(Material)] = ReadMaterial,
        [typeof(AnimationTracks)] = AnimationTracks.Read,
        [typeof(Gradient)] = Gradient.Read,
        [typeof(FloatRange)] = static text => FloatRange.Read(text),
        [typeof(ParticleBurst)] = static text => ParticleBurst.Read(text),
    };

    /// <summary>Teaches templates a type of the rooms above: a picture by its path, a unit range by its name.</summary>
    public static void Register<T>(Func<string, T?> read) => converters[typeof(T)] = text => read(text);

    /// <summary>The field (or settable property) that a template may fill, by name; case doesn't count.</summary>
    public static MemberInfo? Member(Type type, string name) => members.GetOrAdd((type, name), static key =>
    {
        // DeclaredOnly goes with the walk below: reflection on a derived type doesn't return the
        // private fields of its base types, so each level is asked for itself.
        const BindingFlags anywhere = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.IgnoreCase | BindingFlags.DeclaredOnly;
        for (var at = key.Item1; at is not null && at != typeof(object); at = at.BaseType)
        {
            // At one level a property goes before a field. Indexers are left out because Get and
            // Put pass no index.
            if (at.GetProperty(key.Item2, anywhere) is { SetMethod.IsPublic: true } property && property.GetIndexParameters().Length == 0)
                return property;
            // Non-public fields need the Saved attribute, and readonly ones are passed over. The
            // search then goes on in the base type.
            if (at.GetField(key.Item2, anywhere) is { IsInitOnly: false } field && (field.IsPublic || field.IsDefined(typeof(SavedAttribute))))
                return field;
        }
        return null;
    });

    public static Type TypeOf(MemberInfo member) => member is FieldInfo field ? field.FieldType : ((PropertyInfo)member).PropertyType;

    /// <summary>Sets a value along a path; gives what is wrong, or null.</summary>
    public static string? Set(object target, string path, object value)
    {
        // "rows[2].label" gives the step "rows[2]" and the rest "label"; an empty rest marks the
        // last step.
        var dot = path.IndexOf('.');
        var step = dot < 0 ? path : path[..dot];
        var rest = dot < 0 ? "" : path[(dot + 1)..];
        var index = -1;
        // A name must stand before the bracket: "[2]" is left whole and then fails as an unknown
        // field. Without brackets the index stays -1.
        if (step.EndsWith(']') && step.IndexOf('[') is > 0 and var open)
        {
            // In "rows[2]" open is 4, so 7 - 4 - 2 = 1 character is read. "rows[]" and
            // "rows[1][2]" fail here.
            if (!int.TryParse(step.AsSpan(open + 1, step.Length - open - 2), out index) || index is < 0 or >= LongestArray)
                return $"{step} has no usable number in its brackets";
            step = step[..open];
        }
        if (Member(target.GetType(), step) is not { } member)
            return $"{target.GetType().Name} has no field {step}";
        return index < 0 ? SetMember(target, member, rest, value) : SetItem(target, member, index, rest, value);
    }

    /// <summary>Reads a text as a value of a type; null when it isn't one.</summary>
    public static object? Convert(string text, Type type)
    {
        // An int? field is read like an int, since a boxed int can be stored in it.
        type = Nullable.GetUnderlyingType(type) ?? type;
        if (converters.TryGetValue(type, out var converter))
            return converter(text);
        // "Left|Right" becomes "Left,Right", which TryParse joins into one value of flags. It also
        // takes plain numbers, even those without a name.
        if (type.IsEnum)
            return Enum.TryParse(type, text.Replace('|', ','), true, out var value) ? value : null;
        if (type.IsArray)
            return ReadArray(text, type.GetElementType()!);
        if (type.IsPrimitive)
        {
            // "300" for a byte overflows and "x" has no number; both become null, so that Fit can
            // report them.
            try
            {
                return System.Convert.ChangeType(text, type, CultureInfo.InvariantCulture);
            }
            catch (Exception exception) when (exception is FormatException or OverflowException)
            {
                return null;
            }
        }
        // Whatever is left counts as the path of an asset, which only a Host can load.
        return World.CurrentOrNull is Host host ? LoadAsset(host, text, type) : null;
    }

    private static string? SetMember(object target, MemberInfo member, string rest, object value)
    {
        var type = TypeOf(member);
        if (rest.Length > 0)
        {
            var record = Get(member, target) ?? Make(type);
            if (record is null)
                return $"{type.Name} holds no fields";
            var fault = Set(record, rest, value);
            // A struct comes out of Get as a boxed copy, so without this its change would be lost.
            // It is stored even after a fault, so a newly made record stays.
            Put(member, target, record);
            return fault;
        }
        if (Fit(value, type, out var fitting) is { } wrong)
            return wrong;
        Put(member, target, fitting);
        return null;
    }

    private static string? SetItem(object target, MemberInfo member, int index, string rest, object value)
    {
        var type = TypeOf(member);
        var itemType = type.IsArray ? type.GetElementType()! : type.IsGenericType ? type.GetGenericArguments()[0] : null;
        if (itemType is null)
            return $"{member.Name} is no list";
        var list = (IList?)Get(member, target);
        // Arrays can't grow, so a longer copy takes the member's place: with 2 items and index 4
        // it gets 5, and items 2 and 3 hold defaults.
        if (type.IsArray && (list is null || list.Count <= index))
        {
            var longer = Array.CreateInstance(itemType, index + 1);
            list?.CopyTo(longer, 0);
            Put(member, target, list = longer);
        }
        else if (!type.IsArray)
        {
            if (list is null)
                Put(member, target, list = (IList)Activator.CreateInstance(type)!);
            // Lists are filled up to the index. Value types get a default item, since a list of
            // plain structs refuses null.
            while (list.Count <= index)
                list.Add(itemType.IsValueType ? Activator.CreateInstance(itemType) : null);
        }
        if (rest.Length > 0)
        {
            var record = list![index] ?? Make(itemType);
            if (record is null)
                return $"{itemType.Name} holds no fields";
            var fault = Set(record, rest, value);
            // Items that are structs were unboxed copies of the list's own, so the changed one
            // goes back.
            list[index] = record;
            return fault;
        }
        // The list has grown by now, so it stays longer even when the value doesn't fit.
        if (Fit(value, itemType, out var fitting) is { } wrong)
            return wrong;
        list![index] = fitting;
        return null;
    }

    /// <summary>
    /// The value must be a SceneObject or a string; the cast below throws on anything else. Gives a
    /// message, or null when fitting can be stored.
    /// </summary>
    private static string? Fit(object value, Type type, out object? fitting)
    {
        fitting = value;
        if (value is SceneObject thing)
        {
            if (type == typeof(SceneObject))
                return null;
            fitting = typeof(Component).IsAssignableFrom(type) || type.IsInterface ? thing.Get(type) : null;
            return fitting is null ? $"{thing.Name} carries no {type.Name}" : null;
        }
        fitting = Convert((string)value, type);
        return fitting is null ? $"\"{value}\" is no {type.Name}" : null;
    }

    /// <summary>
    /// Classes are made only when they bear the SavedRecord attribute and aren't abstract. For
    /// others the result is null, and the callers report that the type holds no fields.
    /// </summary>
    private static object? Make(Type type) =>
        type.IsValueType || (!type.IsAbstract && type.IsDefined(typeof(SavedRecordAttribute), true)) ? Activator.CreateInstance(type) : null;

    private static object? Get(MemberInfo member, object target) =>
        member is FieldInfo field ? field.GetValue(target) : ((PropertyInfo)member).GetValue(target);

    private static void Put(MemberInfo member, object target, object? value)
    {
        if (member is FieldInfo field)
            field.SetValue(target, value);
        else
            ((PropertyInfo)member).SetValue(target, value);
    }

    private static object? LoadAsset(Host host, string path, Type type)
    {
        var asset = host.Assets.Load<object>(path);
        // Loaded as a plain object and checked here, so an asset of another type counts as
        // unreadable.
        return type.IsInstanceOfType(asset) ? asset : null;
    }

    /// <summary>A shader by its name, or a picture by its path.</summary>
    private static Material? ReadMaterial(string text)
    {
        // A shader's name wins over a picture with the same path.
        if (Shaders.Find(text) is { } shader)
            return new Material(shader);
        return (World.CurrentOrNull as Host)?.Assets.Load<Texture>(text) is { } picture ? new Material("particle", picture) : null;
    }

    /// <summary>
    /// Blanks, commas and semicolons part the items, so no item can contain one. One unreadable
    /// item rejects the whole array, while an empty text gives an empty array, not null.
    /// </summary>
    private static Array? ReadArray(string text, Type itemType)
    {
        var parts = text.Split([' ', ',', ';'], StringSplitOptions.RemoveEmptyEntries);
        var array = Array.CreateInstance(itemType, parts.Length);
        for (var i = 0; i < parts.Length; i++)
        {
            if (Convert(parts[i], itemType) is not { } item)
                return null;
            array.SetValue(item, i);
        }
        return array;
    }

    /// <summary>
    /// An empty text gives no numbers rather than null; callers check the length, and none accepts
    /// zero.
    /// </summary>
    private static float[]? Numbers(string text)
    {
        var parts = text.Split([' ', ','], StringSplitOptions.RemoveEmptyEntries);
        var numbers = new float[parts.Length];
        for (var i = 0; i < parts.Length; i++)
        {
            if (!float.TryParse(parts[i], CultureInfo.InvariantCulture, out numbers[i]))
                return null;
        }
        return numbers;
    }

    /// <summary>"0,0 0.5,1 1,0": times and values with flat tangents; "time,value,in,out" sets them; a leading "loop" repeats it.</summary>
    private static Curve? ReadCurve(string text)
    {
        var parts = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        // Only a first part of exactly "loop" counts; anywhere else it isn't a number and rejects
        // the curve.
        var loops = parts is ["loop", ..];
        var keys = new List<CurveKey>();
        foreach (var part in loops ? parts[1..] : parts)
        {
            switch (Numbers(part))
            {
                case { Length: 2 } v:
                    keys.Add(new CurveKey(v[0], v[1]));
                    break;
                case { Length: 4 } v:
                    keys.Add(new CurveKey(v[0], v[1], v[2], v[3]));
                    break;
                // Any other count, such as "0,1,2", rejects the whole curve.
                default:
                    return null;
            }
        }
        // Keys keep the order of the text. "loop" alone gives a looping curve without keys.
        return new Curve([.. keys]) { Loops = loops };
    }
}
