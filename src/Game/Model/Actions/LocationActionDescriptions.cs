using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Model.Actions;

/// <summary>A "location_actions" record. Its "type" selects both the description class and the action class.</summary>
public abstract class LocationActionDescriptionBase(string id, DataNode node) : TypedDescription(id, node)
{
    /// <summary>Whether the scene builds a view. It also needs a "location_actions_view" record with this id.</summary>
    [DslField("create_view")]
    public bool NeedCreateView { get; } = node.GetBool("create_view", true);

    /// <summary>Accepted in data but unused: running actions never survive a reload.</summary>
    [DslField("serialize")]
    public bool IsSerialize { get; } = node.GetBool("serialize");
}

/// <summary>The description of every action type without parameters.</summary>
public class SimpleLocationActionDescription(string id, DataNode node) : LocationActionDescriptionBase(id, node);

public class DurationLocationActionDescription(string id, DataNode node) : LocationActionDescriptionBase(id, node)
{
    /// <summary>Seconds.</summary>
    public float Duration { get; } = node.GetFloat("duration");
}
