/*
 * Registers a template for each of the peaceful people under the shared view folder. Register
 * gives the asset library one factory per name, and each factory goes through Build, which makes
 * the view, sets its costume and adds a solid capsule if there is one. The herbwife's factory then
 * adds a greeting trigger and embers to that result. The numbers in the costumes are positions
 * within the groups and colour lists of BodyCatalogue, so reordering those lists would change how
 * these people look.
 */
using System.Numerics;
using Emberhold.Art.Parts;
using Emberhold.Client.Scene.Actors;
using Emberhold.Client.Scene.Actors.Appearance;
using Emberhold.Client.Scene.Actors.Npcs;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Actors;

/// <summary>Templates of the peaceful people, each in a costume of wardrobe parts.</summary>
static class Villagers
{
    /// <summary>
    /// Counted from zero within each group: head 0 is the brimmed hat, torso 3 the lined jacket,
    /// feet 2 the fur boots and backpack 0 the pedlar's pack. A slot at -1 stays empty.
    /// </summary>
    static readonly CharacterGenerationData Pedlar = new(
        Gender: 0,
        SkinColor: 2,
        HaircutColor: 2,
        Haircut: 0,
        Beard: 1,
        Clothes: new ClothesSlots(Head: 0, Mask: -1, Torso: 3, Legs: 0, Feet: 2, Backpack: 0)
    );
    static readonly CharacterGenerationData Tinker = new(
        Gender: 0,
        SkinColor: 0,
        HaircutColor: 4,
        Haircut: 0,
        Beard: 2,
        Clothes: new ClothesSlots(Head: 3, Mask: -1, Torso: 4, Legs: 2, Feet: 2, Backpack: -1)
    );
    static readonly CharacterGenerationData Herbwife = new(
        Gender: 1,
        SkinColor: 1,
        HaircutColor: 5,
        Haircut: 3,
        Beard: -1,
        Clothes: new ClothesSlots(Head: 4, Mask: -1, Torso: 5, Legs: 0, Feet: 1, Backpack: 1)
    );

    /// <summary>
    /// The only costume here with a mask; its head slot is empty.
    /// </summary>
    static readonly CharacterGenerationData Keeper = new(
        Gender: 0,
        SkinColor: 1,
        HaircutColor: 5,
        Haircut: 0,
        Beard: -1,
        Clothes: new ClothesSlots(Head: -1, Mask: 0, Torso: 4, Legs: 0, Feet: 2, Backpack: -1)
    );

    public static void Register(AssetLibrary assets)
    {
        assets.AddTemplate(
            AllCharacters.ViewFolder + "keeper",
            static () => Build<TraderCharacterController>(Keeper).Object
        );
        assets.AddTemplate(
            AllCharacters.ViewFolder + "pedlar",
            static () => Build<TraderCharacterController>(Pedlar).Object
        );
        assets.AddTemplate(
            AllCharacters.ViewFolder + "tinker",
            static () => Build<TraderCharacterController>(Tinker).Object
        );
        // Without a costume Build returns early, so the miller gets no personal space.
        assets.AddTemplate(
            AllCharacters.ViewFolder + "miller",
            static () => Build<DressedCharacterController>(costume: null).Object
        );
        assets.AddTemplate(AllCharacters.ViewFolder + "herbwife", BuildHerbwife);
    }

    /// <param name="costume">Null shows whatever the character has equipped.</param>
    static T Build<T>(CharacterGenerationData? costume)
        where T : DressedCharacterController, new()
    {
        var view = (T)CharacterViews.Build<T>(AllCharacters.Survivor).WithMinimapIcons().WithNameLabel();
        view.Costume = costume;
        if (costume is null)
            return view;
        // From above, bodies that merely touch seem to overlap. Stays on, because traders never die.
        var space = view.Object.AddChild("personal space");
        space.Layer = Layers.PlayerObstacle;
        // Stands on the ground, from height 0 to 1.8. A mover of radius 0.3 that collides with it
        // stops 0.85 from its axis.
        space.AddComponent(
            new CapsuleCollider
            {
                Center = new Vector3(0, 0.9f, 0),
                Radius = 0.55f,
                Height = 1.8f,
            }
        );
        return view;
    }

    static SceneObject BuildHerbwife()
    {
        var view = Build<HealerCharacterController>(Herbwife);
        // A trigger blocks nobody. It sits on a child object, so Receiver names the root of the
        // view.
        view.GreetingZone = view
            .Object.AddChild("greeting zone")
            .AddComponent(
                new SphereCollider
                {
                    Radius = 5,
                    IsTrigger = true,
                    Receiver = view.Object,
                }
            );
        // With PlayOnEnable off, the sparks stay out until something plays the emitter through
        // WorkEmitters.
        view.WorkEmitters.Add(
            view.Object.AddChild("embers", new Vector3(0, 0.9f, 0.4f))
                .AddComponent(new Particles(ParticleLooks.Sparks) { PlayOnEnable = false })
        );
        return view.Object;
    }
}
