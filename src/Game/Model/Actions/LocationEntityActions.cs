using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Ticking;
using Emberhold.Game.Model.Locations;

namespace Emberhold.Game.Model.Actions;

public enum LocationEntityActionsState
{
    Run,
    Stopping,
    Stopped,
    None,
}

/// <summary>
/// The action runner of a location. It is re-entrant: an action added during an update is updated in the same tick.
/// An action that throws is logged and disposed, which frees its character; the other actions keep running.
/// </summary>
public sealed class LocationEntityActions : IModel
{
    // Actions start other actions inside AddAction. Deeper nesting means that the data has a cycle.
    const int MaxNesting = 32;

    readonly List<ILocationAction> actions = [];
    readonly List<ILocationAction> completed = [];
    readonly HashSet<(string ActionId, Type Exception)> reported = [];
    LocationEntityActionsState state = LocationEntityActionsState.None;
    int nesting;

    /// <summary>Raised between an action's Init and Start. Views attach here.</summary>
    public event LocationActionHandler? OnAddAction;

    /// <summary>Raised after a completed action is disposed, but not by <see cref="DisposeActions"/>.</summary>
    public event LocationActionHandler? OnRemoveAction;

    public event Action<LocationEntityActionsState>? OnChanged;

    public bool IsRunning => state == LocationEntityActionsState.Run;

    /// <summary>The actions in the order they were added, including completed ones that await disposal.</summary>
    public IReadOnlyList<ILocationAction> Current => actions;

    public bool IsSerializable => false;

    public void Start() => SetState(LocationEntityActionsState.Run);

    /// <summary>Stops accepting actions. The next update disposes the running ones and reports Stopped.</summary>
    public void Stop() => SetState(LocationEntityActionsState.Stopping);

    /// <summary>Initializes and starts the action. If the runner is not running, the action is dropped untouched.</summary>
    public void AddAction(ILocationAction action)
    {
        if (!IsRunning)
            return;
        try
        {
            if (++nesting > MaxNesting)
                throw new InvalidOperationException("Actions start each other in a cycle.");
            action.Init();
            actions.Add(action);
            OnAddAction?.Invoke(action);
            action.Start();
        }
        catch (Exception exception)
        {
            Report(action, exception);
            DisposeAction(action);
        }
        finally
        {
            nesting--;
        }
    }

    public void Update(double deltaTime)
    {
        if (state == LocationEntityActionsState.Stopping)
        {
            DisposeActions();
            OnChanged?.Invoke(state);
        }
        if (!IsRunning)
            return;
        for (var i = 0; i < actions.Count; i++)
            if (actions[i].CurrentStatus == LocationActionStatus.Complete)
                completed.Add(actions[i]);
            else
                UpdateAction(actions[i], deltaTime);
        foreach (var action in completed)
            Remove(action);
        completed.Clear();
    }

    /// <summary>Stops the runner and disposes every action without raising events.</summary>
    public void DisposeActions()
    {
        state = LocationEntityActionsState.Stopped;
        foreach (var action in actions.ToArray())
            DisposeAction(action);
        actions.Clear();
    }

    public void Serialize(ISerializeWriter writer) => throw new NotSupportedException("Running actions are not saved.");

    void SetState(LocationEntityActionsState value)
    {
        state = value;
        OnChanged?.Invoke(value);
    }

    void UpdateAction(ILocationAction action, double deltaTime)
    {
        try
        {
            action.Update(deltaTime);
        }
        catch (Exception exception)
        {
            Report(action, exception);
            DisposeAction(action);
        }
    }

    void Remove(ILocationAction action)
    {
        DisposeAction(action);
        try
        {
            if (actions.Remove(action))
                OnRemoveAction?.Invoke(action);
        }
        catch (Exception exception)
        {
            Report(action, exception);
        }
    }

    void DisposeAction(ILocationAction action)
    {
        try
        {
            action.Dispose();
        }
        catch (Exception exception)
        {
            Report(action, exception);
        }
    }

    // Held buttons and NPCs restart a failing action on every tick, so each failure is logged once.
    void Report(ILocationAction action, Exception exception)
    {
        var id = action.GetDescription().Id;
        if (reported.Add((id, exception.GetType())))
            AnalyticsService.TrackExceptionWithLog(exception, $"Location action '{id}' failed");
    }
}

/// <summary>Ticks the main runner and then the control runner of each location.</summary>
public sealed class LocationActionsSystem() : System<LocationModel>(SystemId)
{
    public const string SystemId = "location_actions";

    protected override void Update(LocationModel location, double deltaTime)
    {
        location.Actions.Update(deltaTime);
        location.ControlActions.Update(deltaTime);
    }
}
