using System.Collections.Concurrent;
using System.Reflection;
using System.Runtime.CompilerServices;
using System.Text.Json;

namespace Emberhold.Game.Core;

/// <summary>One member of a record, as far as the data is concerned.</summary>
/// <param name="Key">The key that it is read from.</param>
/// <param name="Declared">The key was written down and does not just follow from the member's name.</param>
/// <param name="Type">The family whose ids stand here.</param>
/// <param name="ValueType">The family whose ids stand in the values of a map.</param>
/// <param name="Embedded">It reads the node of its owner instead of one under a key.</param>
/// <param name="AllowedValues">The only texts that may stand here, such as the names of an enumeration.</param>
/// <param name="Scope">What the rules that stand here are used on; null when it is what their owner is used on.</param>
/// <param name="Arguments">What these rules are told; null when it is what their owner is told.</param>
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

/// <summary>What the classes of records say about their data, see <see cref="DslFieldAttribute"/>.</summary>
public static class Schema
{
    static readonly ConcurrentDictionary<Type, IReadOnlyList<SchemaField>> Known = [];

    /// <summary>The members of a class and of all its bases, except the id and the "type" that every record has.</summary>
    public static IReadOnlyList<SchemaField> Of(Type type) => Known.GetOrAdd(type, Read);

    static List<SchemaField> Read(Type type)
    {
        var fields = new List<SchemaField>();
        // What stands at a rule is about the rule itself.
        var record = type.IsAssignableTo(typeof(IRule)) ? null : type;
        // The id and the "type" stand in the bases of all records.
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

    /// <summary>The property, when the compiler made the field for one.</summary>
    static MemberInfo MemberOf(FieldInfo field) =>
        field.IsDefined(typeof(CompilerGeneratedAttribute)) && field.Name.IndexOf('>') is > 1 and var end
            ? field.DeclaringType!.GetProperty(
                field.Name[1..end],
                BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly
            ) ?? (MemberInfo)field
            : field;
}
