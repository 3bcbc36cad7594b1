namespace Emberhold.Game.Core;

// The schema of a record stands at its members. A member is read from the key that carries its name in lower snake case, and
// its type tells what stands there, so most members need no attribute at all. The content check compares the schema with
// the keys that the constructor read and with the data.

/// <summary>Says what the name and the type of a member leave open.</summary>
[AttributeUsage(AttributeTargets.Property | AttributeTargets.Field)]
public sealed class DslFieldAttribute(string? fieldName = null, string? type = null) : Attribute
{
    /// <summary>The key, when it is not the member's name in lower snake case.</summary>
    public string? FieldName => fieldName;

    /// <summary>The family whose ids stand here: in a text, in the elements of a list or in the keys of a map.</summary>
    public string? Type => type;

    /// <summary>The family whose ids stand in the values of a map.</summary>
    public string? ValueType { get; init; }

    /// <summary>The record makes no sense without this key.</summary>
    public bool Required { get; init; }
}

/// <summary>The member is an object that reads the same node as its owner.</summary>
[AttributeUsage(AttributeTargets.Property | AttributeTargets.Field)]
public sealed class DslEmbeddedAttribute : Attribute;

/// <summary>Kinds of entities.</summary>
[Flags]
public enum EntityScope
{
    /// <summary>Which one, only the data knows.</summary>
    None,
    Player = 1,
    Character = 2,
    Location = 4,

    /// <summary>Whatever else there is: a workbench, a building, the map.</summary>
    External = 8,
}

/// <summary>
/// On a rule: it works on these kinds of entities only. On a member that holds a rule, or on a record for all of its rules:
/// this is what they are used on.
/// </summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Property | AttributeTargets.Field)]
public sealed class DslEntityScopeAttribute(EntityScope scope) : Attribute
{
    public EntityScope Scope => scope;
}

/// <summary>The rule fails when its caller does not give it these arguments.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class DslRequiresArgumentAttribute(params string[] keys) : Attribute
{
    public string[] Keys => keys;
}

/// <summary>The arguments that the rules of a record get; without it, they get none.</summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Property | AttributeTargets.Field)]
public sealed class DslGivesArgumentAttribute(params string[] keys) : Attribute
{
    public string[] Keys => keys;
}

/// <summary>The only texts that may stand here.</summary>
[AttributeUsage(AttributeTargets.Property | AttributeTargets.Field)]
public sealed class DslAllowedValuesAttribute(params string[] values) : Attribute
{
    public string[] Values => values;
}
