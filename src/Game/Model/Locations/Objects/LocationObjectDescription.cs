using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Model.Locations.Objects;

/// <summary>A type of location object: its components, checkers and interaction resolvers.</summary>
public sealed class LocationObjectDescription(string id, DataNode node) : TypedDescription(id, node)
{
    /// <summary>Type key of the model class.</summary>
    public string ModelType { get; } = node.GetString("model_type", node.GetString("type"));

    /// <summary>Type key of the scene controller class.</summary>
    [DslField(type: "location_object_controller")]
    public string ControllerType { get; } = node.GetString("controller_type", node.GetString("type"));

    // In each resolver list, the first one whose check passes is run.
    [DslField("enter", "location_object_action_resolvers")]
    public List<string> EnterResolversIds { get; } = node.GetStringList("enter");

    [DslField("exit", "location_object_action_resolvers")]
    public List<string> ExitResolversIds { get; } = node.GetStringList("exit");

    /// <summary>Used only by the location border.</summary>
    [DslField("stay", "location_object_action_resolvers")]
    public List<string> StayResolverIds { get; } = node.GetStringList("stay");

    [DslField("use", "location_object_action_resolvers")]
    public List<string> UseResolverIds { get; } = node.GetStringList("use");

    [DslField("attack", "location_object_action_resolvers")]
    public List<string> AttackResolverIds { get; } = node.GetStringList("attack");

    /// <summary>All must pass for the object to be selected as a use target.</summary>
    [DslField("use_select_checkers", "location_object_checkers")]
    public List<string> UseSelectCheckersId { get; } = node.GetStringList("use_select_checkers");

    /// <summary>All must pass for an attack on the object to start.</summary>
    [DslField("attack_checkers", "location_object_checkers")]
    public List<string> AttackCheckersId { get; } = node.GetStringList("attack_checkers");

    /// <summary>All must pass for the object to be selected as an attack target.</summary>
    [DslField("attack_select_checkers", "location_object_checkers")]
    public List<string> AttackSelectCheckersId { get; } = node.GetStringList("attack_select_checkers");

    /// <summary>The checker that decides whether the actor is in use range.</summary>
    [DslField("distance_checker", "location_object_checkers")]
    public string DistanceCheckerId { get; } = node.GetString("distance_checker", "bounds_distance");

    /// <summary>Whether it is a gate or a lever that opens one, so that guidance leads here while the gate bars the way.</summary>
    public bool OpensWay { get; } = node.GetBool("opens_way");

    /// <summary>Those of its triggers whose gates lead out of the place, so that the way out may begin here.</summary>
    public List<string> WaysOut { get; } = node.GetStringList("ways_out");

    [DslField("components", "location_object_component_slots", ValueType = "location_object_components")]
    readonly OrderedDictionary<string, string> components = node.TryGetDictionary("components");

    public IEnumerable<IObjectComponent> ObjectComponents => components.Keys.Select(GetComponent);

    public bool HasComponent(string slot) => components.ContainsKey(slot);

    /// <param name="slot">The component's key in "components".</param>
    public IObjectComponent GetComponent(string slot) => References.Instance.LocationObjectComponents[components[slot]];
}
