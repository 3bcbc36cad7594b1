using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Model.Actors.Rules;

/// <summary>Passes if "target" is inside the view cone of "source".</summary>
[DslRequiresArgument("source", "target")]
public class ConeDetectorRequirement(DataNode node) : Requirement(node)
{
    readonly float radius = node.GetFloat("radius");

    /// <summary>Full cone angle in degrees.</summary>
    readonly float angle = node.GetFloat("angle");

    public sealed override bool Check(IEntity entity, IArguments arguments)
    {
        var source = (CharacterModel)arguments.GetEntity("source")!;
        var offset = ((CharacterModel)arguments.GetEntity("target")!).Position - source.Position;
        if (offset.LengthSquared() > radius * radius)
            return false;
        // A target at the same position is always detected.
        var cosine =
            offset.Length() < 1e-15f ? 1 : Vector3.Dot(Angles.Direction(GetRotation(source)), offset) / offset.Length();
        return float.RadiansToDegrees(MathF.Acos(Math.Clamp(cosine, -1, 1))) <= angle / 2;
    }

    /// <summary>Yaw of the cone in degrees.</summary>
    protected virtual float GetRotation(CharacterModel source) => source.Rotation.Y;
}

sealed class DetectorRequirementTypes : TypeTable<IRequirement>
{
    public DetectorRequirementTypes()
    {
        Add<ConeDetectorRequirement>("cone_detector");
    }
}
