using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Common.States;

/// <summary>
/// A UI element with several visual states, selected by index. Every write reapplies the state; nothing is applied
/// before the first write.
/// </summary>
public abstract class StateElementBase : Component
{
    /// <summary>Clamped to the available states.</summary>
    public abstract int State { get; set; }

    /// <summary>Empty if there are no states.</summary>
    public abstract string StateName { get; }

    /// <summary>The highest state index.</summary>
    public abstract int MaxState { get; }

    /// <summary>Unknown names are ignored.</summary>
    public abstract void SetState(string name);

    /// <summary>Returns -1 for an unknown name.</summary>
    public abstract int GetStateIndex(string name);

    /// <summary>Applies a state without making it current.</summary>
    public abstract void ApplyStateToTarget(int index);

    public abstract void ApplyStateToTarget(string name);

    /// <summary>Captures the target's current appearance into a state; for layout code.</summary>
    public abstract void TakeTargetToState(int index);

    public abstract void TakeTargetToState(string name);
}

/// <summary>One named visual state of a target.</summary>
public abstract class StateInfo<T>
{
    public string Name { get; set; } = "";

    public abstract void Apply(T target);

    public abstract void Take(T target);
}

/// <summary>Controls one aspect of one target.</summary>
public abstract class StateElement<TTarget, TStateInfo> : StateElementBase
    where TTarget : class
    where TStateInfo : StateInfo<TTarget>
{
    int state;

    public TTarget? Target { get; set; }

    public List<TStateInfo> States { get; set; } = [];

    public TStateInfo Current => States[state];

    public override int State
    {
        get => state;
        set
        {
            state = Math.Clamp(value, 0, MaxState);
            ApplyStateToTarget(state);
        }
    }

    public override int MaxState => Math.Max(States.Count - 1, 0);

    public override string StateName => States.Count > 0 ? Current.Name : "";

    public override int GetStateIndex(string name) => States.FindIndex(info => info.Name == name);

    public TStateInfo? GetState(string name) => States.Find(info => info.Name == name);

    public override void SetState(string name)
    {
        if (GetStateIndex(name) is >= 0 and var index)
            State = index;
    }

    public override void ApplyStateToTarget(int index)
    {
        if (Target.Exists() && index >= 0 && index < States.Count)
            States[index].Apply(Target);
    }

    public override void ApplyStateToTarget(string name) => ApplyStateToTarget(GetStateIndex(name));

    public override void TakeTargetToState(int index)
    {
        if (Target.Exists() && index >= 0 && index < States.Count)
            States[index].Take(Target);
    }

    public override void TakeTargetToState(string name) => TakeTargetToState(GetStateIndex(name));
}
