using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Model.Actors.Avatars;

/// <summary>One death animation or ragdoll setup.</summary>
public sealed class DeathAnimationView(string id, DataNode node) : Description(id)
{
    /// <summary>Ragdoll impulses per body part, in order.</summary>
    [DslField("forces")]
    public IReadOnlyList<Vector3> ForcesViews { get; } = ReadForces(node.GetNode("forces"));

    /// <summary>Whether each limb is severed.</summary>
    public List<bool> CutLimbs { get; } = node.GetBoolList("cut_limbs");

    [DslField(type: "audio_views")]
    public List<string> CutLimbsSound { get; } = node.GetStringList("cut_limbs_sound");

    public string DeathAnimationTrigger { get; } = node.GetString("death_animation_trigger");

    /// <summary>Seconds.</summary>
    public float DeathAnimationDelay { get; } = node.GetFloat("death_animation_delay");

    static List<Vector3> ReadForces(DataNode forces) =>
        [.. forces.Keys.Select(name => forces.GetFloatList(name).GetVector3())];
}

/// <summary>Maps the killing weapon to death animations. The names omit the hit direction suffix.</summary>
public abstract class AvatarDeathAnimationsViewDescription(string id, DataNode node) : TypedDescription(id, node)
{
    /// <summary>Returns an empty list if the weapon has no specific animation.</summary>
    public abstract IReadOnlyList<string> GetDeathAnimations(string weapon);
}

public sealed class EmptyAvatarDeathAnimationsViewDescription(string id, DataNode node)
    : AvatarDeathAnimationsViewDescription(id, node)
{
    public override IReadOnlyList<string> GetDeathAnimations(string weapon) => [];
}

public sealed class WeaponAvatarDeathAnimationsViewDescription(string id, DataNode node)
    : AvatarDeathAnimationsViewDescription(id, node)
{
    [DslField(type: "weapons")]
    readonly OrderedDictionary<string, List<string>> items = node.GetNode("items")
        .ToMap(static (items, weapon) => items.GetStringList(weapon));

    public override IReadOnlyList<string> GetDeathAnimations(string weapon) => items.GetValueOrDefault(weapon) ?? [];
}

sealed class AvatarDeathAnimationsTypes : TypeTable<AvatarDeathAnimationsViewDescription>
{
    public AvatarDeathAnimationsTypes()
    {
        Add<EmptyAvatarDeathAnimationsViewDescription>("empty");
        Add<WeaponAvatarDeathAnimationsViewDescription>("weapon");
    }
}
