using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.States;

/// <summary>
/// Something on the screen with several looks, chosen by one number. Written again, a number applies its look again;
/// nothing is applied before the first write.
/// </summary>
public abstract class StateElementBase : Component
{
    /// <summary>What lies outside the states gives the nearest one.</summary>
    public abstract int State { get; set; }

    /// <summary>Empty where there are none.</summary>
    public abstract string StateName { get; }

    /// <summary>The highest number that means something of its own.</summary>
    public abstract int MaxState { get; }

    /// <summary>A name that no state bears changes nothing.</summary>
    public abstract void SetState(string name);

    /// <summary>-1 when no state bears the name.</summary>
    public abstract int GetStateIndex(string name);

    /// <summary>Shows a state without going over to it.</summary>
    public abstract void ApplyStateToTarget(int index);

    public abstract void ApplyStateToTarget(string name);

    /// <summary>Makes what is seen now the look of a state: for whoever lays out a widget.</summary>
    public abstract void TakeTargetToState(int index);

    public abstract void TakeTargetToState(string name);
}

/// <summary>One look of a target, kept under a name.</summary>
public abstract class StateInfo<T>
{
    public string Name { get; set; } = "";

    public abstract void Apply(T target);

    public abstract void Take(T target);
}

/// <summary>Changes one aspect of one target.</summary>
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
