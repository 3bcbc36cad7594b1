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

/// <summary>The only texts that may stand here.</summary>
[AttributeUsage(AttributeTargets.Property | AttributeTargets.Field)]
public sealed class DslAllowedValuesAttribute(params string[] values) : Attribute
{
    public string[] Values => values;
}
