using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;

namespace Emberhold.Game.Model.Avatars;

/// <summary>One way to fall.</summary>
public sealed class DeathAnimationView(string id, DataNode node) : Description(id)
{
    /// <summary>The pushes that the parts of the body get, in this order.</summary>
    [DslField("forces")]
    public IReadOnlyList<Vector3> ForcesViews { get; } = ReadForces(node.GetNode("forces"));

    /// <summary>For each limb whether it comes off.</summary>
    public List<bool> CutLimbs { get; } = node.GetBoolList("cut_limbs");

    [DslField(type: "audio_views")]
    public List<string> CutLimbsSound { get; } = node.GetStringList("cut_limbs_sound");

    public string DeathAnimationTrigger { get; } = node.GetString("death_animation_trigger");

    /// <summary>Seconds.</summary>
    public float DeathAnimationDelay { get; } = node.GetFloat("death_animation_delay");

    static List<Vector3> ReadForces(DataNode forces) =>
        [.. forces.Keys.Select(name => forces.GetFloatList(name).GetVector3())];
}

/// <summary>Which ways to fall go with the weapon that killed. Their names lack the side from which the blow came.</summary>
public abstract class AvatarDeathAnimationsViewDescription(string id, DataNode node) : TypedDescription(id, node)
{
    /// <summary>None for a weapon that has no way of its own.</summary>
    public abstract IReadOnlyList<string> GetDeathAnimations(string weapon);
}

public sealed class EmptyAvatarDeathAnimationsViewDescription(string id, DataNode node)
    : AvatarDeathAnimationsViewDescription(id, node)
{
    public override IReadOnlyList<string> GetDeathAnimations(string weapon) => [];
}

public sealed class SameAvatarDeathAnimationsViewDescription(string id, DataNode node)
    : AvatarDeathAnimationsViewDescription(id, node)
{
    [DslField("animation")]
    readonly string[] animations = [node.GetString("animation")];

    public override IReadOnlyList<string> GetDeathAnimations(string weapon) => animations;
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
        Add<SameAvatarDeathAnimationsViewDescription>("same");
        Add<WeaponAvatarDeathAnimationsViewDescription>("weapon");
    }
}
