using System.Reflection;

namespace Emberhold.Game.Core.Data;

/// <summary>Holds the global type registry.</summary>
public static class FactoryManager
{
    public static FactoryBuilder Factory { get; private set; } = new();

    /// <summary>Registers every <see cref="TypeTable{TBase}"/> in this assembly and the given ones.</summary>
    public static void Init(params ReadOnlySpan<Assembly> assemblies)
    {
        var factory = new FactoryBuilder();
        foreach (var assembly in (ReadOnlySpan<Assembly>)[typeof(FactoryManager).Assembly, .. assemblies])
        foreach (var type in assembly.GetTypes())
            if (type.IsSubclassOf(typeof(TypeTable)) && !type.IsAbstract)
                factory.Add((TypeTable)Activator.CreateInstance(type)!);
        Factory = factory;
    }
}
