using System.Collections.Concurrent;
using System.Reflection;
using System.Runtime.CompilerServices;
using System.Text.Json;

namespace Emberhold.Game.Core.Data;

/// <summary>Schema of one record member.</summary>
/// <param name="Key">The JSON key.</param>
/// <param name="Declared">The key was set by an attribute rather than derived from the member's name.</param>
/// <param name="Type">The family that the value refers to.</param>
/// <param name="ValueType">The family that map values refer to.</param>
/// <param name="Embedded">Parsed from the owner's node instead of a child node.</param>
/// <param name="AllowedValues">The permitted strings, such as enum names.</param>
/// <param name="Scope">The entity kinds that rules here apply to; null inherits from the owner.</param>
/// <param name="Arguments">The arguments that rules here receive; null inherits from the owner.</param>
public sealed record SchemaField(
    FieldInfo Field,
    string Key,
    bool Declared,
    string? Type,
    string? ValueType,
    bool Required,
    bool Embedded,
    IReadOnlyList<string>? AllowedValues,
    EntityScope? Scope,
    IReadOnlyList<string>? Arguments
);

/// <summary>Reflects record classes into schemas; see <see cref="DslFieldAttribute"/>.</summary>
public static class Schema
{
    static readonly ConcurrentDictionary<Type, IReadOnlyList<SchemaField>> Cache = [];

    /// <summary>Returns the members of a class and its bases, excluding the id and "type".</summary>
    public static IReadOnlyList<SchemaField> Of(Type type) => Cache.GetOrAdd(type, Read);

    static List<SchemaField> Read(Type type)
    {
        var fields = new List<SchemaField>();
        // Attributes on a rule class describe the rule itself, not its members.
        var record = type.IsAssignableTo(typeof(IRule)) ? null : type;
        // Stop at the base classes that hold the id and "type".
        for (var owner = type; !typeof(TypedDescription).IsAssignableTo(owner); owner = owner.BaseType!)
            fields.AddRange(
                owner
                    .GetFields(
                        BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly
                    )
                    .Select(field => Read(field, record))
            );
        return fields;
    }

    static SchemaField Read(FieldInfo field, Type? record)
    {
        var member = MemberOf(field);
        var declared = member.GetCustomAttribute<DslFieldAttribute>();
        return new SchemaField(
            field,
            declared?.FieldName ?? Key(member.Name),
            declared?.FieldName is not null,
            declared?.Type,
            declared?.ValueType,
            declared?.Required ?? false,
            member.IsDefined(typeof(DslEmbeddedAttribute)),
            member.GetCustomAttribute<DslAllowedValuesAttribute>()?.Values
                ?? (field.FieldType.IsEnum ? Array.ConvertAll(Enum.GetNames(field.FieldType), Key) : null),
            Find<DslEntityScopeAttribute>()?.Scope,
            Find<DslGivesArgumentAttribute>()?.Keys
        );

        static string Key(string name) => JsonNamingPolicy.SnakeCaseLower.ConvertName(name);

        T? Find<T>()
            where T : Attribute => member.GetCustomAttribute<T>() ?? record?.GetCustomAttribute<T>();
    }

    /// <summary>Returns the property for a compiler-generated backing field, otherwise the field.</summary>
    static MemberInfo MemberOf(FieldInfo field) =>
        field.IsDefined(typeof(CompilerGeneratedAttribute)) && field.Name.IndexOf('>') is > 1 and var end
            ? field.DeclaringType!.GetProperty(
                field.Name[1..end],
                BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly
            ) ?? (MemberInfo)field
            : field;
}
