/*
 * Immutable settings of character states, read once from data when a description is constructed.
 * The base class holds what the States collection needs for saving, and the subclasses add a
 * requirement or speed factors for particular kinds of state.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Actors;

public class StateDescription(string id, DataNode node) : TypedDescription(id, node), IStateDescription
{
    /// <summary>
    /// True unless the data opts out. States writes only serialized states to the save and forwards
    /// only their changes through its own Changed event.
    /// </summary>
    public bool Serialized { get; } = node.GetBool("serialized", true);

    public bool ActivateOnCreate { get; } = node.GetBool("activate_on_create");
}

/// <summary>A state that can only be activated or deactivated while its requirement holds.</summary>
[DslEntityScope(EntityScope.Character)]
public class RequirementStateDescription(string id, DataNode node) : StateDescription(id, node)
{
    /// <summary>
    /// Inherited by the speed modifier state, whereas the cold state derives from the base directly
    /// and has no requirement.
    /// </summary>
    public IRequirement Requirement { get; } = node.TryGetDescription<IRequirement>("requirement");
}

/// <summary>Multiplies the speed of the character.</summary>
public sealed class SpeedModifierStateDescription(string id, DataNode node) : RequirementStateDescription(id, node)
{
    public float SpeedModifier { get; } = node.GetFloat("speed_modifier");
}

/// <summary>Multiplies movement and attack speed.</summary>
public sealed class ColdStateDescription(string id, DataNode node) : StateDescription(id, node)
{
    public float MoveSpeedModifier { get; } = node.GetFloat("move_speed_modifier");

    public float AttackSpeedModifier { get; } = node.GetFloat("attack_speed_modifier");
}
