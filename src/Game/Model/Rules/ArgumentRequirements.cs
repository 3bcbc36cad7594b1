using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Model.Rules;

public sealed class ArgumentDoubleRequirement(DataNode node) : Requirement(node)
{
    readonly string id = node.GetString("id");
    readonly double value = node.GetDouble("value");

    public override bool Check(IEntity entity, IArguments arguments) => arguments.GetDouble(id) == value;
}

/// <summary>Met if two arguments refer to the same location.</summary>
public sealed class LocationsRequirement(DataNode node) : Requirement(node)
{
    [DslField("location_1_argument", "arguments")]
    readonly string first = node.GetString("location_1_argument");

    [DslField("location_2_argument", "arguments")]
    readonly string second = node.GetString("location_2_argument");

    public override bool Check(IEntity entity, IArguments arguments) =>
        arguments.GetEntity(first) == arguments.GetEntity(second);
}
