namespace Emberhold.Game.Core.Data;

// A record's schema is declared on its members. By default a member maps to its name in snake_case and its C# type
// gives the value type, so most members need no attribute. The content check compares the schema with the data and with
// the keys the constructor actually read.

/// <summary>Overrides or extends the schema inferred from a member's name and type.</summary>
[AttributeUsage(AttributeTargets.Property | AttributeTargets.Field)]
public sealed class DslFieldAttribute(string? fieldName = null, string? type = null) : Attribute
{
    /// <summary>The JSON key, if it differs from the member's name in snake_case.</summary>
    public string? FieldName => fieldName;

    /// <summary>The family that the string, list elements or map keys refer to.</summary>
    public string? Type => type;

    /// <summary>The family that the map values refer to.</summary>
    public string? ValueType { get; init; }

    /// <summary>The key must be present.</summary>
    public bool Required { get; init; }
}

/// <summary>Marks a member that is parsed from its owner's node instead of a child node.</summary>
[AttributeUsage(AttributeTargets.Property | AttributeTargets.Field)]
public sealed class DslEmbeddedAttribute : Attribute;

/// <summary>Kinds of entities.</summary>
[Flags]
public enum EntityScope
{
    /// <summary>Unknown; depends on the data.</summary>
    None,
    Player = 1,
    Character = 2,
    Location = 4,

    /// <summary>Any other entity, such as a workbench, a building or the map.</summary>
    External = 8,
}

/// <summary>
/// On a rule class: the entity kinds it supports. On a rule member or a record: the entity kinds its rules are applied
/// to.
/// </summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Property | AttributeTargets.Field)]
public sealed class DslEntityScopeAttribute(EntityScope scope) : Attribute
{
    public EntityScope Scope => scope;
}

/// <summary>Declares the arguments that a rule requires from its caller.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class DslRequiresArgumentAttribute(params string[] keys) : Attribute
{
    public string[] Keys => keys;
}

/// <summary>Declares the arguments passed to a record's rules. The default is none.</summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Property | AttributeTargets.Field)]
public sealed class DslGivesArgumentAttribute(params string[] keys) : Attribute
{
    public string[] Keys => keys;
}

/// <summary>Restricts a string member to a fixed set of values.</summary>
[AttributeUsage(AttributeTargets.Property | AttributeTargets.Field)]
public sealed class DslAllowedValuesAttribute(params string[] values) : Attribute
{
    public string[] Values => values;
}
