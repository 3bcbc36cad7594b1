using Emberhold.Game.Model;
using Emberhold.Game.Model.Actors.Pets;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Actors.Pets;

/// <summary>The looks of pets. A pet's mesh has three submeshes: the coat, the untinted details and the collar.</summary>
public sealed class PetAppearanceSO
{
    public const string DefaultPath = "Pets/Appearance";

    public static PetAppearanceSO Default => World.Current.Assets.Find<PetAppearanceSO>(DefaultPath)!;

    /// <summary>Indexed by a colour view's material index.</summary>
    public required IReadOnlyList<Material> SkinMaterials { get; init; }

    /// <summary>The collars, indexed by gender: 0 is male, 1 female.</summary>
    public required IReadOnlyList<Material> GenderMaterials { get; init; }

    public required Material DetailMaterial { get; init; }

    /// <summary>Returns the mesh of a breed, young or adult.</summary>
    public required Func<string, bool, Mesh> GetMesh { get; init; }

    public void Apply(SkinnedRenderer body, PetLook look)
    {
        body.Mesh = GetMesh(look.Breed, look.IsYoung);
        body.SetMaterials(SkinMaterials[look.MaterialIndex], DetailMaterial, GenderMaterials[look.Gender == 0 ? 0 : 1]);
    }
}

public readonly record struct PetLook(string Breed, bool IsYoung, int Gender, int MaterialIndex)
{
    /// <param name="context">The caller's name, for the report of an unknown colour.</param>
    public static PetLook Of(References references, IPetInventoryStackBase pet, string context) =>
        new(
            pet.PetDescription.Breed,
            pet is ChildPetInventoryStack,
            pet.Gender,
            PetColorResolver.ResolveRuntimeColorView(references.PetColorsView, pet, context).MaterialIndex
        );
}
