/*
 * Binds the state elements to two on/off switches: the Active flag of a scene object and the
 * Enabled flag of a component. The elements add no code, since selection and bounds checks come
 * from StateElement.
 */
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

/// <summary>
/// Generic so that states of a specific component type can extend the Enabled switch with more
/// properties.
/// </summary>
public abstract class StateBehaviourInfoBase<T> : StateInfo<T>
    where T : Component
{
    public bool Enable { get; set; } = true;

    public override void Apply(T target) => target.Enabled = Enable;

    public override void Take(T target) => Enable = target.Enabled;
}
