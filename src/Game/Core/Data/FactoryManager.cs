using System.Collections.Concurrent;
using System.Reflection;

namespace Emberhold.Game.Core.Data;

/// <summary>Holds the type registry of the thread's game.</summary>
public static class FactoryManager
{
    static readonly ConcurrentDictionary<Assembly, FactoryBuilder> Built = [];

    [ThreadStatic]
    static FactoryBuilder? factory;

    /// <summary>Shared with other threads and never changed; a test replaces it by an extended copy.</summary>
    public static FactoryBuilder Factory
    {
        get => factory ?? throw new InvalidOperationException("FactoryManager.Init has not run on this thread.");
        set => factory = value;
    }

    /// <summary>Registers every <see cref="TypeTable{TBase}"/> in this assembly and the one with the views.</summary>
    public static void Init(Assembly? views = null)
    {
        var own = typeof(FactoryManager).Assembly;
        Factory = Built.GetOrAdd(
            views ?? own,
            added => new FactoryBuilder(
                from assembly in new HashSet<Assembly> { own, added }
                from type in assembly.GetTypes()
                where type.IsSubclassOf(typeof(TypeTable)) && !type.IsAbstract
                select (TypeTable)Activator.CreateInstance(type)!
            )
        );
    }
}
