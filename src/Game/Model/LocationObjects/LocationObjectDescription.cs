using Emberhold.Framework.Data;
using Emberhold.Game.Core;

namespace Emberhold.Game.Model.LocationObjects;

/// <summary>A kind of object in a location: what it is made of, and what answers when somebody does something to it.</summary>
public sealed class LocationObjectDescription(string id, DataNode node) : TypedDescription(id, node)
{
    /// <summary>The class of its model.</summary>
    public string ModelType { get; } = node.GetString("model_type", node.GetString("type"));

    /// <summary>The class that controls it in the scene.</summary>
    [DslField(type: "location_object_controller")]
    public string ControllerType { get; } = node.GetString("controller_type", node.GetString("type"));

    // Of each list, the first that passes answers.
    [DslField("enter", "location_object_action_resolvers")]
    public List<string> EnterResolversIds { get; } = node.GetStringList("enter");

    [DslField("exit", "location_object_action_resolvers")]
    public List<string> ExitResolversIds { get; } = node.GetStringList("exit");

    /// <summary>Only the border of a location asks these.</summary>
    [DslField("stay", "location_object_action_resolvers")]
    public List<string> StayResolverIds { get; } = node.GetStringList("stay");

    [DslField("use", "location_object_action_resolvers")]
    public List<string> UseResolverIds { get; } = node.GetStringList("use");

    [DslField("attack", "location_object_action_resolvers")]
    public List<string> AttackResolverIds { get; } = node.GetStringList("attack");

    /// <summary>All of them must pass for the player to choose it as something to use.</summary>
    [DslField("use_select_checkers", "location_object_checkers")]
    public List<string> UseSelectCheckersId { get; } = node.GetStringList("use_select_checkers");

    /// <summary>All of them must pass for an attack on it to begin.</summary>
    [DslField("attack_checkers", "location_object_checkers")]
    public List<string> AttackCheckersId { get; } = node.GetStringList("attack_checkers");

    /// <summary>All of them must pass for the player to aim at it.</summary>
    [DslField("attack_select_checkers", "location_object_checkers")]
    public List<string> AttackSelectCheckersId { get; } = node.GetStringList("attack_select_checkers");

    /// <summary>Whether somebody is near enough to use it.</summary>
    [DslField("distance_checker", "location_object_checkers")]
    public string DistanceCheckerId { get; } = node.GetString("distance_checker", "bounds_distance");

    [DslField("components", "location_object_component_slots", ValueType = "location_object_components")]
    readonly OrderedDictionary<string, string> components = node.TryGetDictionary("components");

    /// <summary>What it has beside others.</summary>
    public IEnumerable<IObjectComponent> ObjectComponents => components.Keys.Select(GetComponent);

    /// <param name="slot">The name that others use for it.</param>
    public IObjectComponent GetComponent(string slot) => References.Instance.LocationObjectComponents[components[slot]];
}
