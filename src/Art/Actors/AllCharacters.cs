using Emberhold.Art.Actors.Equipment;
using Emberhold.Art.Actors.Wardrobe;
using Emberhold.Client.Scene.Actors;
using Emberhold.Client.Scene.Actors.Appearance;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Actors;

/// <summary>Registers the character templates: views for play, and plain figures under "Characters/" for stages.</summary>
public static class AllCharacters
{
    /// <summary>The folder that the avatar view records point into.</summary>
    public const string ViewFolder = "Prefabs/LocationScreen/Characters/";

    /// <summary>The bearded survivor of the title pictures.</summary>
    static readonly CharacterGenerationData PosterLook = new(
        0,
        0,
        0,
        0,
        0,
        new ClothesSlots(1, -1, 3, 0, 2, -1, Hands: 1)
    );

    internal static Figure Survivor => new("survivor", HumanBody.Skeleton, null, HumanMachines.Survivor, 0.3f, 1.8f);

    static Figure Raider =>
        Survivor with
        {
            Name = "raider",
            Mesh = RaiderBody.Dressed,
            Machine = HumanMachines.Raider,
        };

    public static void Register(AssetLibrary assets)
    {
        BodyCatalogue.Register(assets);
        CharacterEffects.Register(assets);
        HeldItems.Register(assets);
        assets.AddTemplate("Characters/survivor", static () => Dress(Survivor.Build(), PosterLook));
        assets.AddTemplate(
            ViewFolder + "survivor",
            static () => CharacterViews.Build<DressedCharacterController>(Survivor).WithPlayerParts().Object
        );
        assets.AddTemplate(ViewFolder + "fallen_survivor", BuildFallenSurvivor);
        foreach (var path in CharacterPreview.TemplatePaths)
            assets.AddTemplate(path, static () => Survivor.BuildAnimated<CharacterContainer>().Object);
        assets.AddTemplate("Characters/raider", static () => Raider.Build());
        assets.AddTemplate(ViewFolder + "raider", BuildRaider);
        AddAnimal("wolf", static () => Wolf.Figure);
        AddAnimal("deer", static () => Deer.Figure);
        AddAnimal("bear", static () => Bear.Figure);
        AddAnimal("hare", static () => Hare.Figure);

        void AddAnimal(string name, Func<Figure> figure)
        {
            assets.AddTemplate($"Characters/{name}", () => figure().Build());
            assets.AddTemplate(
                ViewFolder + name,
                () => CharacterViews.Build<CharacterController>(figure()).WithMinimapIcons().Object
            );
        }
    }

    internal static SceneObject Dress(SceneObject human, CharacterGenerationData look)
    {
        CharacterGenerationController.GenerateBody(
            [human.GetComponent<SkinnedRenderer>()!],
            look,
            CharacterVisualContext.World(CharacterType.Npc)
        );
        return human;
    }

    static SceneObject BuildFallenSurvivor()
    {
        var view = CharacterViews.Build<DressedCharacterController>(Survivor).WithMinimapIcons();
        view.CharacterContainer.MiniMapIconTombstone = view.CharacterContainer.MiniMapIconLoot;
        return view.Object;
    }

    static SceneObject BuildRaider()
    {
        var view = CharacterViews.Build<BotCharacterController>(Raider).WithMinimapIcons();
        view.CharacterContainer.CombineBodyMesh = view.CharacterContainer.CombineBodyTexture = false;
        return view.Object;
    }
}
