using Emberhold.Platform.Animation;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Common.States;

/// <summary>Shows and hides an object.</summary>
public sealed class StateSceneObject : StateElement<SceneObject, StateSceneObjectInfo>;

public sealed class StateSceneObjectInfo : StateInfo<SceneObject>
{
    public bool Active { get; set; }

    public override void Apply(SceneObject target) => target.Active = Active;

    public override void Take(SceneObject target) => Active = target.Active;
}

/// <summary>Enables and disables a component.</summary>
public sealed class StateBehaviour : StateElement<Component, StateBehaviourInfo>;

public sealed class StateBehaviourInfo : StateBehaviourInfoBase<Component>;

public abstract class StateBehaviourInfoBase<T> : StateInfo<T>
    where T : Component
{
    public bool Enable { get; set; } = true;

    public override void Apply(T target) => target.Enabled = Enable;

    public override void Take(T target) => Enable = target.Enabled;
}

/// <summary>Sets whether a button is interactable.</summary>
public sealed class StateButton : StateElement<Button, StateButtonInfo>;

public sealed class StateButtonInfo : StateInfo<Button>
{
    public bool Interactable { get; set; }

    public override void Apply(Button target) => target.Interactable = Interactable;

    public override void Take(Button target) => Interactable = target.Interactable;
}

/// <summary>Plays a clip.</summary>
public sealed class StateAnimation : StateElement<ClipPlayer, StateAnimationInfo>;

public sealed class StateAnimationInfo : StateInfo<ClipPlayer>
{
    public string ClipName { get; set; } = "";

    public override void Apply(ClipPlayer target) => target.Play(ClipName);

    public override void Take(ClipPlayer target) => ClipName = target.FirstClip;
}

/// <summary>Sets the state of another element by index.</summary>
public sealed class StateIndex : StateElement<StateElementBase, StateIndexInfo>;

public sealed class StateIndexInfo : StateInfo<StateElementBase>
{
    public int State { get; set; }

    public override void Apply(StateElementBase target) => target.State = State;

    public override void Take(StateElementBase target) => State = target.State;
}

/// <summary>Sets the state of another element by name.</summary>
public sealed class StateName : StateElement<StateElementBase, StateNameInfo>;

public sealed class StateNameInfo : StateInfo<StateElementBase>
{
    public string StateName { get; set; } = "";

    public override void Apply(StateElementBase target) => target.SetState(StateName);

    public override void Take(StateElementBase target) => StateName = target.StateName;
}
