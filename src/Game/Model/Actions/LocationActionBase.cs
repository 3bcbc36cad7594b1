using Emberhold.Game.Core;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Players.Resources;

namespace Emberhold.Game.Model.Actions;

/// <summary>Base class of all actions: the status life cycle, its events and subscription cleanup.</summary>
public abstract class LocationActionBase<TDescription>(TDescription description) : ILocationAction
    where TDescription : LocationActionDescriptionBase
{
    Action? unsubscribe;
    bool isDisposed;

    public event Action<double>? OnUpdate;

    public event LocationActionHandler? OnComplete;

    public LocationActionStatus CurrentStatus { get; private set; }

    public bool IsComplete => CurrentStatus == LocationActionStatus.Complete;

    public TDescription Description => description;

    public string Type => description.Type;

    public LocationActionDescriptionBase GetDescription() => description;

    public void Init()
    {
        CurrentStatus = LocationActionStatus.Running;
        OnInit();
    }

    public void Start() => OnStart();

    public virtual void Update(double deltaTime) { }

    /// <summary>Completes a running action without raising <see cref="OnComplete"/>, then tears it down.</summary>
    public void Dispose()
    {
        if (isDisposed)
            return;
        isDisposed = true;
        try
        {
            if (!IsComplete)
                Finish();
        }
        finally
        {
            Unsubscribe();
            Disposed();
        }
    }

    /// <summary>Runs before the view exists. Change states and subscribe here, never in the constructor.</summary>
    protected virtual void OnInit() { }

    /// <summary>Runs after the view is attached, even if <see cref="OnInit"/> has completed the action.</summary>
    protected virtual void OnStart() { }

    /// <summary>Runs once, on completion or on early disposal.</summary>
    protected virtual void Completed() { }

    /// <summary>Runs once, normally on the tick after completion.</summary>
    protected virtual void Disposed() { }

    protected void Complete()
    {
        if (IsComplete)
            return;
        Finish();
        OnComplete?.Invoke(this);
    }

    protected void CallOnUpdate(double deltaTime) => OnUpdate?.Invoke(deltaTime);

    /// <summary>Registers an unsubscription that runs just before <see cref="Completed"/>.</summary>
    protected void UnsubscribeLater(Action removeHandler) => unsubscribe += removeHandler;

    /// <summary>Calls the handler on every change of the state until the action completes.</summary>
    protected void Observe(IState state, Action handler)
    {
        state.Changed += OnChanged;
        UnsubscribeLater(() => state.Changed -= OnChanged);

        void OnChanged(IState _) => handler();
    }

    /// <summary>Calls the handler on every change of the amount until the action completes.</summary>
    protected void Observe(IResource resource, Action handler)
    {
        resource.AmountChanged += OnChanged;
        UnsubscribeLater(() => resource.AmountChanged -= OnChanged);

        void OnChanged(IResource _, double oldValue, double newValue) => handler();
    }

    void Finish()
    {
        CurrentStatus = LocationActionStatus.Complete;
        Unsubscribe();
        Completed();
    }

    void Unsubscribe()
    {
        var removeHandlers = unsubscribe;
        unsubscribe = null;
        removeHandlers?.Invoke();
    }
}

/// <summary>An action that keeps the context, owner and target it was built with.</summary>
public abstract class LocationObjectAction<TDescription>(
    TDescription description,
    BattleContext context,
    ILocationObject owner,
    ILocationObject? target
) : LocationActionBase<TDescription>(description)
    where TDescription : LocationActionDescriptionBase
{
    public BattleContext Context => context;

    public ILocationObject Owner => owner;

    public ILocationObject? Target => target;

    /// <summary>Creates rule arguments with "player", "location", "character" and "location_object".</summary>
    protected Arguments CreateRuleArguments()
    {
        var arguments = context.CreateArguments();
        (arguments["character"], arguments["location_object"]) = (owner, target);
        return arguments;
    }
}
