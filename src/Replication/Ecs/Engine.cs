using Emberhold.Framework.Core;
using Emberhold.Replication.Containers;

namespace Emberhold.Replication.Ecs;

public interface ISystems
{
    ISystem Get(string key);

    T Get<T>(string key) => (T)Get(key);
}

/// <summary>
/// Holds systems by id and updates them in the order added. Lookups see changes at once; the update order changes at the
/// start of the next update, so systems may add and remove systems while running.
/// </summary>
public sealed class Engine : ISystems
{
    readonly Dictionary<string, ISystem> systems = [];
    readonly DictionaryLinkedList<string, IUpdateSystem> updateOrder = new();
    readonly Queue<Action> commands = [];

    public ISystem Get(string key) => systems[key];

    public void Add(ISystem system)
    {
        systems.Add(system.Id, system);
        if (system is IUpdateSystem updated)
            commands.Enqueue(() => updateOrder.Add(system.Id, updated));
    }

    public void Remove(ISystem system)
    {
        if (systems.Remove(system.Id))
            commands.Enqueue(() => updateOrder.Remove(system.Id));
    }

    public void Update(ITick tick)
    {
        while (commands.TryDequeue(out var command))
            command();
        foreach (var system in updateOrder.Values)
            system.Update(tick);
    }
}
