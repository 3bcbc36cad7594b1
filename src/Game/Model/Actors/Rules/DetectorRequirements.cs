using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Model.Rules;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Model.Actors.Rules;

/// <summary>Passes if the player is within the radius of the first character with the avatar id.</summary>
[DslRequiresArgument("location")]
public sealed class AvatarRadiusDetectorWithPlayer(DataNode node) : Requirement(node)
{
    readonly float radius = node.GetFloat("radius");

    [DslField(type: "avatars")]
    readonly string avatarId = node.GetString("avatar_id");

    public override bool Check(IEntity entity, IArguments arguments) =>
        arguments.GetEntity("location")!.FindCharacter(avatarId) is { } character
        && character.IsWithin(radius, entity.Character());
}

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

/// <summary>A view cone fixed to the "base_angle" stat instead of the body's rotation.</summary>
public sealed class BaseAngleDetectorRequirement(DataNode node) : ConeDetectorRequirement(node)
{
    protected override float GetRotation(CharacterModel source) => (float)source.Stat("base_angle").GetAmount();
}

/// <summary>Passes if "target" is inside a ground rectangle.</summary>
[DslRequiresArgument("target")]
public sealed class BoundsDetectorRequirement(DataNode node) : Requirement(node)
{
    /// <summary>Minimum x, minimum z, width and depth.</summary>
    readonly Vector4 bounds = node.GetFloatList("bounds").GetVector4();

    public override bool Check(IEntity entity, IArguments arguments)
    {
        var position = ((CharacterModel)arguments.GetEntity("target")!).Position;
        return position.X >= bounds.X
            && position.X <= bounds.X + bounds.Z
            && position.Z >= bounds.Y
            && position.Z <= bounds.Y + bounds.W;
    }
}

sealed class DetectorRequirementTypes : TypeTable<IRequirement>
{
    public DetectorRequirementTypes()
    {
        Add<AvatarRadiusDetectorWithPlayer>("avatar_radius_detector_with_player");
        Add<ConeDetectorRequirement>("cone_detector");
        Add<BaseAngleDetectorRequirement>("base_angle_detector");
        Add<BoundsDetectorRequirement>("bounds_detector");
    }
}
