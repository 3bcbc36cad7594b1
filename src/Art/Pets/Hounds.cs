/*
 * Registers the hound assets under their paths and builds hounds for the other pet code. A hound
 * is made in two steps: CreateFigure gives a body on the wolf skeleton with the clips for its
 * place, then Finish applies a PetLook through the shared Appearance and sets the size. Head icons
 * skip both steps: DrawHead draws a head alone, with its colours baked into the mesh. Coats and
 * GenderColors are tables read by index, here and in the layouts and kennel models.
 */
using System.Numerics;
using Emberhold.Art.Actors;
using Emberhold.Art.Items;
using Emberhold.Art.Parts;
using Emberhold.Client.Scene.Actors;
using Emberhold.Client.Scene.Actors.Pets;
using Emberhold.Client.Scene.Effects;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Pets;

/// <summary>Registers the hounds: their appearance, character templates, portraits and perk icons.</summary>
static class Hounds
{
    const float AdultScale = 0.82f;
    const float PuppyScale = 0.4f;

    /// <summary>By material index: tawny, black, grey, and the rare ember.</summary>
    public static readonly Color[] Coats =
    [
        Color.FromHex("#C8975A"),
        Color.FromHex("#57504F"),
        Color.FromHex("#A5ADB8"),
        Color.FromHex("#E0662A"),
    ];

    /// <summary>
    /// Index 0 goes with the Male icon and 1 with Female, as PetLayouts.AddGender pairs them.
    /// </summary>
    public static readonly Color[] GenderColors = [Color.FromHex("#3FA9D6"), Color.FromHex("#E0527F")];

    /// <summary>The camera angles of icons that show a face.</summary>
    public static readonly Vector3 PortraitAngles = new(12, 200, 0);

    /// <summary>
    /// Static fields initialise in textual order, so this must stay below Coats and GenderColors;
    /// ConvertAll would otherwise be handed null. The key of a shared mesh names breed and age, so
    /// two shapes never meet under one key.
    /// </summary>
    static readonly PetAppearanceSO Appearance = new()
    {
        SkinMaterials = Array.ConvertAll(Coats, CreateMaterial),
        GenderMaterials = Array.ConvertAll(GenderColors, CreateMaterial),
        DetailMaterial = CreateMaterial(Color.White),
        GetMesh = static (breed, isYoung) =>
            TemplateParts.Shared($"pet {breed} {isYoung}", new HoundBody(breed == "spitz", isYoung).Build),
    };

    /// <summary>Hounds show no silhouette through trees: it looks like a hole in the crown.</summary>
    static Material CreateMaterial(Color coat)
    {
        var material = Figure.CreateMaterial(coat);
        material.RemoveTag(XRayReplacement.Tag);
        return material;
    }

    public static void Register(AssetLibrary assets)
    {
        assets.Add("UI/Icon_Male", static () => PetLayouts.Male);
        assets.Add("UI/Icon_Female", static () => PetLayouts.Female);
        assets.Add(PetAppearanceSO.DefaultPath, static () => Appearance);
        assets.AddTemplate(
            "Characters/hound",
            static () => Finish(CreateFigure(HoundClips.Companion).Build(), Plain(isYoung: false))
        );
        assets.AddTemplate(
            AllCharacters.ViewFolder + "hound",
            static () => BuildView<PetDogController>(isYoung: false)
        );
        assets.AddTemplate(AllCharacters.ViewFolder + "puppy", static () => BuildView<PuppyController>(isYoung: true));
        // The index becomes part of the icon path, so reordering Coats changes which picture a
        // path such as Icons/Pets/puppy_2 gives.
        foreach (var (index, coat) in Coats.Index())
        {
            AddPortrait($"Icons/Pets/adult_{index}", mesh => DrawHead(mesh, coat, isSpitz: false, isYoung: false));
            AddPortrait($"Icons/Pets/puppy_{index}", mesh => DrawHead(mesh, coat, isSpitz: false, isYoung: true));
            AddPortrait($"Icons/Pets/spitz_{index}", mesh => DrawHead(mesh, coat, isSpitz: true, isYoung: false));
            AddPortrait($"Icons/Pets/spitz_puppy_{index}", mesh => DrawHead(mesh, coat, isSpitz: true, isYoung: true));
        }
        AddPortrait("UI/egg_spoiled", KennelModels.Basket);

        // The path is also the key of the shared mesh, so every portrait needs its own.
        void AddPortrait(string path, Action<MeshBuilder> draw) =>
            assets.Add(
                path,
                () => ModelPicture.SharedIcon(path, 96, () => TemplateParts.Shared(path, draw), PortraitAngles)
            );
    }

    /// <summary>Builds an animal for the pen or a dialog.</summary>
    public static SceneObject BuildAnimal(bool isYoung) => BuildAnimal(Plain(isYoung));

    public static SceneObject BuildAnimal(PetLook look) => Finish(CreateFigure(HoundClips.Pen).Build(), look);

    /// <summary>Draws a head with its centre at the origin, facing +z.</summary>
    public static void DrawHead(MeshBuilder mesh, Color coat, bool isSpitz, bool isYoung)
    {
        // The head of a HoundBody lies near (0, 1, 0.63); this offset brings it to the origin
        // until the method ends.
        using var _ = mesh.At(new Vector3(0, -1, -0.63f));
        // The first gender colour is baked in whatever the pet's gender, so icons differ by coat,
        // breed and age alone.
        new HoundBody(isSpitz, isYoung) { Baked = (coat, GenderColors[0]) }.Head(mesh);
    }

    static Figure CreateFigure(AnimatorMachine machine) => new("hound", WolfBody.Skeleton, null, machine, 0.35f, 1.1f);

    static SceneObject BuildView<T>(bool isYoung)
        where T : CharacterController, new()
    {
        var view = CharacterViews.Build<T>(CreateFigure(HoundClips.Companion)).WithMinimapIcons();
        view.CharacterContainer.MuzzleDistance = 0.75f;
        // It must never block the player in a doorway.
        view.Object.Layer = Layers.CharacterNonCollision;
        return Finish(view.Object, Plain(isYoung));
    }

    static PetLook Plain(bool isYoung) => new("hound", isYoung, 0, 0);

    static SceneObject Finish(SceneObject body, PetLook look)
    {
        Appearance.Apply(body.GetComponent<SkinnedRenderer>()!, look);
        // Replaces the scale on the root. A puppy has its own mesh and is also drawn at 0.4
        // against 0.82, about half the size.
        body.Transform.LocalScale = new Vector3(look.IsYoung ? PuppyScale : AdultScale);
        return body;
    }
}
