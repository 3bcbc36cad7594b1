using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Model.Locations;

/// <summary>Ground that enemies hold at times. While they do, guidance leads out of the place another way.</summary>
public sealed class BarredWayDescription(DataNode node)
{
    const float SampleDistance = 1;

    readonly Vector3 from = node.GetVector3("from");

    /// <summary>The corner opposite to "from".</summary>
    readonly Vector3 to = node.GetVector3("to");

    [DslEntityScope(EntityScope.Location)]
    public IRequirement Requirement { get; } = node.GetDescription<IRequirement>("requirement");

    /// <summary>Whether the path leads onto the ground now. A path that begins on it is free.</summary>
    public bool Bars(LocationModel location, Vector3[] path)
    {
        var ground = Bounds.Between(from, to);
        if (!Requirement.Check(location) || ground.Contains(path[0] with { Y = 0 }))
            return false;
        for (var i = 1; i < path.Length; i++)
        {
            var steps = MathF.Ceiling(Vector3.Distance(path[i - 1], path[i]) / SampleDistance);
            for (var step = 1; step <= steps; step++)
                if (ground.Contains(Vector3.Lerp(path[i - 1], path[i], step / steps) with { Y = 0 }))
                    return true;
        }
        return false;
    }
}
