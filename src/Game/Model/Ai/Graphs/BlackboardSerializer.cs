/*
 * Writes blackboard values to a save, reads them back, and converts the raw values of graph data
 * to variable types. SerializeBlackboard passes each value to Write, which recurses into
 * collections. LoadBlackboard passes each saved value to Restore, which relies on Convert, the
 * conversion that declarations and literal node fields use too. Write and Convert therefore have
 * to agree on the form of each type. Both directions skip variables with an empty name and those
 * on the blacklist of the scope.
 */
using System.Collections;
using System.Globalization;
using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Framework.Diagnostics;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Actors;

namespace Emberhold.Game.Model.Ai.Graphs;

/// <summary>Saves and restores the plain values of a blackboard. References to characters are left out.</summary>
public static class BlackboardSerializer
{
    public static void SerializeBlackboard(
        ISerializeWriter writer,
        Blackboard blackboard,
        BlackboardDescription.BlackboardScope scope
    )
    {
        writer.WriteDictionaryStart();
        foreach (var (name, variable) in blackboard)
        {
            // A null value leaves no entry in the save, so a later load keeps whatever the
            // variable holds at that time.
            if (name == "" || variable.Value is null or IEntity || IsBlacklisted(name, scope))
                continue;
            // Decide before the key is written, or the whole save would be malformed.
            if (variable.Type.GenericTypeArguments.Contains(typeof(CharacterModel)))
                Log.Error($"BlackboardSerializer: variable '{name}' cannot be saved");
            else
                Write(writer.WriteKey(name), variable.Value);
        }
        writer.WriteDictionaryEnd();
    }

    /// <summary>
    /// Walks the graph's variables and not the saved keys: an entry that the graph does not declare
    /// is ignored, and a variable without an entry, or with a null one, keeps its value.
    /// </summary>
    public static void LoadBlackboard(DataNode node, Blackboard blackboard, BlackboardDescription.BlackboardScope scope)
    {
        foreach (var (name, variable) in blackboard)
        {
            if (name == "" || variable.Type == typeof(CharacterModel))
                continue;
            if (IsBlacklisted(name, scope))
            {
                // Saving skips blacklisted names, so an entry here is unexpected. It is reported
                // and not applied.
                if (node.ContainsKey(name))
                    Log.Error($"Variable {name} is blacklisted in {BlackboardDescription.ScopeToString(scope)} scope");
            }
            else if (node.TryGetValue(name, out var raw) && raw is not null)
                Restore(name, variable, raw);
        }
    }

    /// <summary>Converts a JSON value to a variable type. Throws if it does not fit.</summary>
    public static object? Convert(Type type, object? raw)
    {
        // Names must match exactly, including case. A whole number is taken as the underlying
        // value without a check that it is defined, and null throws.
        if (type.IsEnum)
            return raw is string name
                ? Enum.IsDefined(type, name)
                    ? Enum.Parse(type, name)
                    : throw new FormatException($"\"{name}\" is no {type.Name}.")
                : Enum.ToObject(type, raw!);
        // Stands before the null case, so a null vector throws instead of becoming zero. Values
        // after the third are ignored.
        if (type == typeof(Vector3))
            return raw is List<object?> and [var x, var y, var z, ..]
                ? new Vector3(RawValue.ToFloat(x), RawValue.ToFloat(y), RawValue.ToFloat(z))
                : throw new FormatException("A vector needs three numbers.");
        if (raw is null)
            return type.IsValueType ? Activator.CreateInstance(type) : null;
        // ChangeType cannot produce a character array, so this type needs its own step.
        if (type == typeof(char[]))
            return RawValue.ToText(raw).ToCharArray();
        // The invariant culture makes text such as "1.5" read the same on each machine. Fractions
        // are rounded for whole-number types, with halves going to the even neighbour: 2.5 becomes
        // 2 and 3.5 becomes 4.
        return type.IsGenericType
            ? ConvertCollection(type, raw)
            : System.Convert.ChangeType(raw, type, CultureInfo.InvariantCulture);
    }

    static object ConvertCollection(Type type, object raw)
    {
        // The last type argument is the value type of a map and the sole argument of a list or
        // set.
        var elementType = type.GenericTypeArguments[^1];
        if (type.IsAssignableTo(typeof(IDictionary)))
        {
            var map = (IDictionary)Activator.CreateInstance(type)!;
            foreach (var (key, value) in (DataNode)raw)
                map[key] = Convert(elementType, value);
            return map;
        }
        var source = (List<object?>)raw;
        // A typed array serves both remaining collections, as List and HashSet can each be
        // constructed from a sequence. A set drops repeats: 1, 1, 2 becomes 1, 2.
        var elements = Array.CreateInstance(elementType, source.Count);
        for (var i = 0; i < source.Count; i++)
            elements.SetValue(Convert(elementType, source[i]), i);
        return Activator.CreateInstance(type, [elements])!;
    }

    static void Restore(string name, BlackboardVariable variable, object raw)
    {
        try
        {
            // The assignment happens after Convert has succeeded, so on failure the variable keeps
            // its earlier value and loading goes on with the next one.
            variable.Value = Convert(variable.Type, raw);
        }
        catch (Exception exception)
            when (exception is FormatException or InvalidCastException or OverflowException or ArgumentException)
        {
            Log.Error(
                $"BlackboardSerializer: failed to convert variable '{name}' from {raw.GetType().Name}: {exception.Message}"
            );
        }
    }

    /// <summary>
    /// A scope that has no record blacklists nothing.
    /// </summary>
    static bool IsBlacklisted(string name, BlackboardDescription.BlackboardScope scope) =>
        References.Instance.Blackboards.TryGetValue(BlackboardDescription.ScopeToString(scope), out var record)
        && record.VariablesBlacklist.Contains(name);

    static void Write(ISerializeWriter writer, object? value)
    {
        // The order of the cases matters: character arrays and maps are enumerable too, so they
        // must be matched before the general sequence case.
        switch (value)
        {
            case bool or int or long or float or double or Vector3:
                writer.WriteAny(value);
                break;
            // Quoted: the writer would copy a character array into the save unchecked.
            case char[] characters:
                writer.WriteValue(new string(characters));
                break;
            case IDictionary map:
                writer.WriteDictionaryStart();
                foreach (string key in map.Keys)
                    Write(writer.WriteKey(key), map[key]);
                writer.WriteDictionaryEnd();
                break;
            case IEnumerable elements and not string:
                writer.WriteArrayStart();
                foreach (var element in elements)
                    Write(writer, element);
                writer.WriteArrayEnd();
                break;
            // Strings and enum values end up here. An enum is written by name, which Convert
            // parses back, and a null inside a collection becomes an empty text.
            default:
                writer.WriteValue(value?.ToString() ?? "");
                break;
        }
    }
}
