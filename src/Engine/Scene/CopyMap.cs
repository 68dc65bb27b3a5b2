/*
 * Copies component fields from one object tree to its twin, so that references within the tree
 * lead to the copies. It needs two passes: every object and component is added first, and only
 * then does CopyFields run, since a field may point at something anywhere in the tree. Twin
 * decides for each value whether it is copied, redirected or shared.
 */
using System.Collections;
using System.Collections.Concurrent;
using System.Reflection;

namespace Runemarch.Engine;

/// <summary>From each object of a copied tree to its twin, and the copying of fields between them.</summary>
internal sealed class CopyMap
{
    private static readonly ConcurrentDictionary<Type, FieldInfo[]> fieldsOf = new();

    /// <summary>
    /// Compares by identity, so two equal but separate records keep separate twins.
    /// </summary>
    private readonly Dictionary<object, object> twins = new(ReferenceEqualityComparer.Instance);
    private readonly List<(Component From, Component To)> components = [];

    public void Add(SceneObject from, SceneObject to) => twins.Add(from, to);

    public void Add(Component from, Component to)
    {
        twins.Add(from, to);
        components.Add((from, to));
    }

    public void CopyFields()
    {
        foreach (var (from, to) in components)
        {
            // The flag is a private field of Component, where FieldsOf stops, so it goes through
            // the property.
            to.Enabled = from.Enabled;
            CopyFields(from, to);
        }
    }

    /// <summary>The fields that a template sets: public ones not marked as the running object's own, and private ones marked as saved.</summary>
    public static FieldInfo[] FieldsOf(Type type) => fieldsOf.GetOrAdd(type, static t =>
    {
        var fields = new List<FieldInfo>();
        // Climbs class by class because reflection on a derived type leaves out the private fields
        // of its bases.
        for (var at = t; at is not null && at != typeof(Component) && at != typeof(object); at = at.BaseType)
        {
            foreach (var field in at.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly))
            {
                var saved = field.IsPublic ? !field.IsDefined(typeof(NotSavedAttribute)) : field.IsDefined(typeof(SavedAttribute));
                // Readonly fields and delegates keep what the copy's constructor gave them, so
                // subscribers are not carried over.
                if (saved && !field.IsInitOnly && !typeof(Delegate).IsAssignableFrom(field.FieldType))
                    fields.Add(field);
            }
        }
        return [.. fields];
    });

    private void CopyFields(object from, object to)
    {
        foreach (var field in FieldsOf(from.GetType()))
            field.SetValue(to, Twin(field.GetValue(from)));
    }

    private object? Twin(object? value)
    {
        switch (value)
        {
            case null or string or ValueType:
                return value;
            case Array array:
                var copy = (Array)array.Clone();
                // For primitives the clone is enough. Other elements go through Twin one by one,
                // as they may refer into the tree.
                if (!array.GetType().GetElementType()!.IsPrimitive && array.Rank == 1)
                {
                    for (var i = 0; i < copy.Length; i++)
                        copy.SetValue(Twin(array.GetValue(i)), i);
                }
                return copy;
            case IList list when value.GetType().IsGenericType:
                var twin = (IList)Activator.CreateInstance(value.GetType())!;
                foreach (var item in list)
                    twin.Add(Twin(item));
                return twin;
        }
        if (twins.TryGetValue(value, out var known))
            return known;
        // Unmarked classes, and objects outside the copied tree, stay shared between both.
        if (!value.GetType().IsDefined(typeof(SavedRecordAttribute), true))
            return value;
        var record = Activator.CreateInstance(value.GetType())!;
        // Entered before its fields are copied, so a record that leads back to itself finds its
        // twin instead of recursing without end.
        twins.Add(value, record);
        CopyFields(value, record);
        return record;
    }
}
