using System.Reflection;

namespace Emberhold.Game.Core;

/// <summary>Holds the one registry that everything with a "type" is built through.</summary>
public static class FactoryManager
{
    public static FactoryBuilder Factory { get; private set; } = new();

    /// <summary>Fills the registry with every <see cref="TypeTable{TBase}"/> of the game and of the given projects.</summary>
    public static void Init(params ReadOnlySpan<Assembly> projects)
    {
        var factory = new FactoryBuilder();
        foreach (var project in (ReadOnlySpan<Assembly>)[typeof(FactoryManager).Assembly, .. projects])
        foreach (var type in project.GetTypes())
            if (type.IsSubclassOf(typeof(TypeTable)) && !type.IsAbstract)
                factory.Add((TypeTable)Activator.CreateInstance(type)!);
        Factory = factory;
    }
}
