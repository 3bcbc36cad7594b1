using Emberhold.Framework.Core;

namespace Emberhold.Game.Core.Ticking;

/// <summary>A simulation system, updated once per frame.</summary>
public interface ISystem : IIdentified
{
    void Pause(bool pause);

    void Update(double deltaTime);
}

public interface IEngine
{
    bool InPause { get; }

    /// <summary>Takes effect immediately, even during an update. Throws on a duplicate id.</summary>
    void Add(ISystem system);

    /// <summary>During an update, removal is deferred until the update ends.</summary>
    void Remove(ISystem system);

    void Update(double deltaTime);

    /// <summary>Throws if there is no system with the id.</summary>
    ISystem GetSystem(string id);

    ISystem? FindSystem(string id);
}

/// <summary>Updates the simulation systems once per frame, in the order they were added.</summary>
public sealed class Engine : IEngine
{
    readonly Dictionary<string, ISystem> byId = [];
    readonly List<ISystem> inOrder = [];
    readonly List<ISystem> removed = [];
    bool updating;

    public bool InPause { get; private set; }

    public void SetPaused(bool value) => InPause = value;

    public void Add(ISystem system)
    {
        byId.Add(system.Id, system);
        inOrder.Add(system);
    }

    public void Remove(ISystem system)
    {
        if (updating && !InPause)
            removed.Add(system);
        else if (inOrder.Remove(system))
            byId.Remove(system.Id);
    }

    public ISystem GetSystem(string id) => byId[id];

    public ISystem? FindSystem(string id) => byId.GetValueOrDefault(id);

    public void Update(double deltaTime)
    {
        if (InPause)
            return;
        updating = true;
        for (var i = 0; i < inOrder.Count; i++)
            inOrder[i].Update(deltaTime);
        updating = false;
        foreach (var system in removed)
            Remove(system);
        removed.Clear();
    }
}
