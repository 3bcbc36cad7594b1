/*
 * Holds the typed variables of a behaviour graph and defines which type names graph data may use.
 * The Blackboard constructor walks the declarations, resolves each type through ParseType and
 * converts the starting value with BlackboardSerializer.Convert. Node fields that name the same
 * variable share one BlackboardVariable, which is how nodes pass values to each other.
 * BlackboardDescription lists the names that saving and loading skip in a scope.
 */
using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors;

namespace Emberhold.Game.Model.Ai.Graphs;

/// <summary>A typed slot: a named blackboard entry, or a literal field of a node.</summary>
public sealed class BlackboardVariable(Type type, object? value)
{
    public Type Type => type;

    /// <summary>
    /// Assignment is not checked against Type. A Field that finds null or a value of another type
    /// here reads as its fallback.
    /// </summary>
    public object? Value { get; set; } = value;
}

/// <summary>The variables of one graph instance by name, in declaration order.</summary>
public sealed class Blackboard : OrderedDictionary<string, BlackboardVariable>
{
    static readonly Dictionary<string, Type> Types = new()
    {
        ["bool"] = typeof(bool),
        ["int"] = typeof(int),
        ["long"] = typeof(long),
        ["float"] = typeof(float),
        ["double"] = typeof(double),
        ["string"] = typeof(string),
        ["chars"] = typeof(char[]),
        ["vector"] = typeof(Vector3),
        ["character"] = typeof(CharacterModel),
        ["target_entity"] = typeof(TargetEntityType),
        ["comparison"] = typeof(DistanceComparison),
        ["wait_status"] = typeof(WaitResultStatus),
        ["move_mode"] = typeof(MoveToPointMode),
    };

    /// <param name="declarations">{"type", "value"} by name. A type may end in "_list", "_set" or "_map".</param>
    public Blackboard(DataNode declarations)
    {
        foreach (var name in declarations.Keys)
        {
            var declaration = declarations.GetNode(name);
            var type = ParseType(declaration.GetString("type"));
            // Without a "value", a value type starts at its default, such as 0 or false. Other
            // types start as null, so a list is null and not empty.
            Add(
                name,
                new(
                    type,
                    declaration.TryGetValue("value", out var raw) ? BlackboardSerializer.Convert(type, raw)
                        : type.IsValueType ? Activator.CreateInstance(type)
                        : null
                )
            );
        }
    }

    /// <summary>
    /// A complete name is tried first, so "move_mode" is not split. Otherwise "int_list" becomes a
    /// List of int, and "int_map" a Dictionary from string to int. An unknown element type throws
    /// KeyNotFoundException, any other shape FormatException.
    /// </summary>
    static Type ParseType(string name) =>
        Types.GetValueOrDefault(name)
        ?? name.Split('_') switch
        {
            [var element, "list"] => typeof(List<>).MakeGenericType(Types[element]),
            [var element, "set"] => typeof(HashSet<>).MakeGenericType(Types[element]),
            [var element, "map"] => typeof(Dictionary<,>).MakeGenericType(typeof(string), Types[element]),
            _ => throw new FormatException($"\"{name}\" is no variable type."),
        };
}

public sealed class BlackboardDescription(string id, DataNode node) : Description(id)
{
    public enum BlackboardScope
    {
        Character,
        Location,
        Global,
    }

    /// <summary>Variables that are neither saved nor restored in this scope.</summary>
    [DslField("vars_blacklist")]
    public HashSet<string> VariablesBlacklist { get; } = node.GetHashSetList("vars_blacklist");

    /// <summary>
    /// The result is also the id under which BlackboardSerializer finds the scope's blacklist, so
    /// renaming an enum member changes that lookup.
    /// </summary>
    public static string ScopeToString(BlackboardScope scope) =>
        Enum.IsDefined(scope)
            ? scope.ToString().ToLowerInvariant()
            : throw new ArgumentOutOfRangeException(nameof(scope));
}
