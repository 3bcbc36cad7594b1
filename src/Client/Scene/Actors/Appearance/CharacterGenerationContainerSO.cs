using System.Numerics;
using Emberhold.Framework.Diagnostics;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Actors.Appearance;

public enum BodyPartGroup
{
    Head,
    Mask,
    Torso,
    Legs,
    Feet,
    Backpack,
    Haircut,
    Beard,
    Hands,
}

[Flags]
public enum GenderAvailability
{
    None = 0,
    Man = 1,
    Woman = 2,
    Both = Man | Woman,
}

/// <summary>One body part for one gender. All meshes are skinned to the same skeleton.</summary>
public sealed record CharacterGenerationBodypartResourcesAsset(Mesh? MeshSingle, Texture? Texture, Texture? TextureMask)
{
    /// <summary>The variant of headgear that is worn over a haircut; null if the same mesh fits.</summary>
    public Mesh? MeshAdditive { get; init; }
}

/// <param name="ResourcePath">Asset path per gender.</param>
public sealed record CharacterGenerationBodypart(string BodypartId, IReadOnlyList<string> ResourcePath)
{
    public bool DisableHaircut { get; init; }

    public bool DisableBeard { get; init; }

    /// <summary>The genders that may choose it in the appearance dialog.</summary>
    public GenderAvailability Gender { get; init; } = GenderAvailability.Both;
}

/// <summary>A rectangle of the body atlas, in UV units.</summary>
public readonly record struct UVClipPosition(Vector2 ScaleUV, Vector2 OfsetUV);

public sealed record CharacterGenerationBodypartsGroup(
    string GroupId,
    UVClipPosition UVClipRect,
    IReadOnlyList<CharacterGenerationBodypart> Bodyparts
);

/// <summary>The catalogue of body parts and tints. Saves and item records hold indices into its lists.</summary>
/// <param name="BodypartsGroups">Indexed by <see cref="BodyPartGroup"/>.</param>
public sealed record CharacterGenerationContainerSO(
    IReadOnlyList<CharacterGenerationBodypartsGroup> BodypartsGroups,
    IReadOnlyList<Color> SkinColors,
    IReadOnlyList<Color> HaircutColors
)
{
    public const string DefaultPath = "Prefabs/LocationScreen/Characters/Survivor/SurvivorGeneratorContainer";

    public static CharacterGenerationContainerSO Default =>
        World.Current.Assets.Find<CharacterGenerationContainerSO>(DefaultPath)
        ?? throw new InvalidOperationException("The body part catalogue is not registered");

    public CharacterGenerationBodypartsGroup this[BodyPartGroup group] => BodypartsGroups[(int)group];

    /// <param name="gender">0 for a man.</param>
    public List<int> GetHaircutStyleIndices(int gender)
    {
        var flag = gender == 0 ? GenderAvailability.Man : GenderAvailability.Woman;
        List<int> indices =
        [
            .. from entry in this[BodyPartGroup.Haircut].Bodyparts.Index()
            where entry.Item.Gender.HasFlag(flag)
            select entry.Index,
        ];
        if (indices.Count == 0)
            Log.Warning(
                $"No haircut bodyparts flagged for gender {gender} in {DefaultPath} — GenderAvailability flags may be un-authored."
            );
        return indices;
    }
}
