using System.Reflection;
using Emberhold.Art.Stages;
using Xunit;

namespace Emberhold.Art.Tests;

public sealed class StaticStateTests
{
    const BindingFlags Statics =
        BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    /// <summary>State shared by all threads: process settings, atomic counters and a mesh cache.</summary>
    static readonly string[] Shared =
    [
        "Log.File",
        "Log.MinLevels",
        "Log.TerminalLevels",
        "UserFolder.Path",
        "Component.created",
        "Material.lastId",
        "ShaderValues.lastId",
        "MapScene.chunks",
    ];

    /// <summary>Every thread runs a game of its own, and the tests run several at once.</summary>
    [Fact]
    public void ChangingStaticFieldsBelongToOneThread()
    {
        var found =
            from assembly in AssembliesOf(typeof(AllStages).Assembly)
            from type in assembly.GetTypes()
            from field in type.GetFields(Statics)
            where !field.IsInitOnly && !field.IsLiteral && !field.IsDefined(typeof(ThreadStaticAttribute))
            // Compiler-generated: caches of lambdas, and properties without a setter that build their value once.
            where !field.Name.StartsWith('<') || type.GetProperty(NameOf(field), Statics) is { CanWrite: true }
            where !type.Name.StartsWith('<')
            select $"{type.Name}.{NameOf(field)}";
        var unknown = string.Join(", ", found.Except(Shared));
        Assert.True(unknown == "", $"Add [ThreadStatic] to {unknown}");
    }

    static string NameOf(FieldInfo field) => field.Name.TrimStart('<').Split('>')[0];

    static HashSet<Assembly> AssembliesOf(Assembly assembly) =>
        [
            assembly,
            .. assembly
                .GetReferencedAssemblies()
                .Where(name => name.Name!.StartsWith("Emberhold.", StringComparison.Ordinal))
                .SelectMany(name => AssembliesOf(Assembly.Load(name))),
        ];
}
