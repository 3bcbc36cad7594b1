using Emberhold.Framework.Core;

namespace Emberhold.Game.Core.Ticking;

/// <summary>One strand of the simulation, run once a frame.</summary>
public interface ISystem : IIdentified
{
    void Pause(bool pause);

    void Update(double deltaTime);
}

public interface IEngine
{
    bool InPause { get; }

    /// <summary>Begins at once, also in the middle of an update. Fails on an id that is in use.</summary>
    void Add(ISystem system);

    /// <summary>In the middle of an update, it takes effect when that is over.</summary>
    void Remove(ISystem system);

    void Update(double deltaTime);

    /// <summary>The system of that id, which must be there.</summary>
    ISystem GetSystem(string id);
}

/// <summary>The heartbeat of the simulation: its systems run once a frame, in the order in which they were added.</summary>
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
