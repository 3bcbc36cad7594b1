/*
 * Fills the asset library with character templates, handing it a factory function per path instead
 * of a finished object. Register first runs the registrations of bodies, effects, props and held
 * items, then adds the characters themselves. A creature gets two paths from one name, a plain
 * figure under "Characters/" and a playable view under ViewFolder, while the fallen survivor has
 * just a view. The human characters derive from the one Survivor figure and differ by mesh,
 * machine, controller or look. The Build methods create a view from a figure through
 * CharacterViews, add parts such as icons and dust, and return its scene object.
 */
using System.Numerics;
using Emberhold.Art.Actors.Equipment;
using Emberhold.Art.Actors.Wardrobe;
using Emberhold.Client.Scene.Actors;
using Emberhold.Client.Scene.Actors.Appearance;
using Emberhold.Client.Scene.Actors.Npcs;
using Emberhold.Client.Scene.Effects;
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
        Gender: 0,
        SkinColor: 0,
        HaircutColor: 0,
        Haircut: 0,
        Beard: 0,
        Clothes: new ClothesSlots(1, -1, 3, 0, 2, -1, Hands: 1)
    );

    /// <summary>
    /// Used twice, by the plain thief through Dress and by the playable one as its Costume, so an
    /// edit here changes both alike.
    /// </summary>
    static readonly CharacterGenerationData ThiefLook = new(
        Gender: 0,
        SkinColor: 1,
        HaircutColor: 1,
        Haircut: 0,
        Beard: 1,
        Clothes: new ClothesSlots(4, -1, 2, 1, 1, 1, Hands: 0)
    );

    /// <summary>
    /// Makes a new Figure at each read. Raider and Captain are copies with changes, so the
    /// skeleton, the radius of 0.3 and the height of 1.8 hold for them too.
    /// </summary>
    internal static Figure Survivor => new("survivor", HumanBody.Skeleton, null, HumanMachines.Survivor, 0.3f, 1.8f);

    /// <summary>
    /// Keeps the survivor's skeleton, so RaiderBody.Dressed has to be skinned to the human bones.
    /// </summary>
    static Figure Raider =>
        Survivor with
        {
            Name = "raider",
            Mesh = RaiderBody.Dressed,
            Machine = HumanMachines.Raider,
        };

    /// <summary>Dressed in its own equipment, so that the mail coat shows.</summary>
    static Figure Captain => Survivor with { Name = "raider_captain", Machine = HumanMachines.Raider };

    public static void Register(AssetLibrary assets)
    {
        BodyCatalogue.Register(assets);
        CharacterEffects.Register(assets);
        SiegeProps.Register(assets);
        CombatEffects.Register(assets);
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
        AddAnimal("hare", static () => Hare.Figure);
        AddCreature("bear", static () => Bear.Figure.Build(), BuildBear);
        AddCreature("boar", static () => Boar.Figure.Build(), BuildBoar);
        AddCreature("puffball", static () => Fungi.Puffball.Build(), BuildPuffball);
        AddCreature("spitcap", static () => Fungi.Spitcap.Build(), BuildSpitcap);
        AddCreature("mother_stump", MotherStump.Build, MotherStump.BuildView);
        AddCreature("powder_keg", static () => PowderKeg.Figure.Build(), PowderKeg.BuildView);
        AddCreature("snare", static () => Snare.Figure.Build(), Snare.BuildView);
        AddCreature("raider_captain", static () => Captain.Build(), BuildCaptain);
        AddCreature("thief", static () => Dress(Survivor.Build(), ThiefLook), BuildThief);

        void AddCreature(string name, Func<SceneObject> plain, Func<SceneObject> view)
        {
            // The name ends both paths: "bear" gives "Characters/bear" and
            // "Prefabs/LocationScreen/Characters/bear". View records that point into ViewFolder
            // must follow when a creature is renamed.
            assets.AddTemplate($"Characters/{name}", plain);
            assets.AddTemplate(ViewFolder + name, view);
        }

        // Takes the figure as a function, so that it is read when one of the two factories runs
        // and not during registration.
        void AddAnimal(string name, Func<Figure> figure) =>
            AddCreature(
                name,
                () => figure().Build(),
                () => CharacterViews.Build<CharacterController>(figure()).WithMinimapIcons().Object
            );
    }

    /// <summary>
    /// Changes the given object and returns the same one, so that a lambda can build and dress in
    /// one expression. The object must carry a SkinnedRenderer: the exclamation mark only silences
    /// the compiler, and a missing renderer would go into the array as null.
    /// </summary>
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
        view.WithTombstone();
        return view.Object;
    }

    /// <summary>
    /// Unlike the captain, the raider comes with a mesh of its own, and both combining steps of its
    /// container are switched off.
    /// </summary>
    static SceneObject BuildRaider()
    {
        var view = CharacterViews.Build<BotCharacterController>(Raider).WithMinimapIcons().WithDust(ahead: 1.3f);
        view.CharacterContainer.CombineBodyMesh = view.CharacterContainer.CombineBodyTexture = false;
        return view.Object;
    }

    static SceneObject BuildCaptain() =>
        CharacterViews.Build<BotCharacterController>(Captain).WithMinimapIcons().WithDust().Object;

    /// <summary>
    /// Starts from the survivor's figure, not the raider's; only the controller is the raider's.
    /// The clothes come from the Costume.
    /// </summary>
    static SceneObject BuildThief()
    {
        var view = CharacterViews.Build<RaiderCharacterController>(Survivor).WithMinimapIcons();
        ((DressedCharacterController)view).Costume = ThiefLook;
        return view.Object;
    }

    static SceneObject BuildBear() =>
        CharacterViews.Build<CharacterController>(Bear.Figure).WithMinimapIcons().WithDust(ahead: 1.5f).Object;

    static SceneObject BuildBoar()
    {
        var view = CharacterViews.Build<CharacterController>(Boar.Figure).WithMinimapIcons().WithDust();
        view.CharacterContainer.MuzzleDistance = 0.95f;
        // No silhouette: boars gather behind the house, and it would show on the walls.
        view.CharacterContainer.MeshRenderer.OwnMaterial().RemoveTag(XRayReplacement.Tag);
        return view.Object;
    }

    static SceneObject BuildPuffball()
    {
        var view = CharacterViews
            .Build<CharacterController, BlastCharacterContainer>(Fungi.Puffball)
            .WithMinimapIcons();
        // The cast holds because the second type argument above chose this container. Burn and
        // blood effects hang on the hit point, whereas the death burst hangs on the view's root.
        var body = (BlastCharacterContainer)view.CharacterContainer;
        body.BurnSfx = CharacterViews.AddEffect(body.HitTransfrom.Object, "stink");
        body.BloodSfx = CharacterViews.AddEffect(body.HitTransfrom.Object, "dust", lifetime: 1);
        body.DeathSplashSfx = CharacterViews.AddEffect(view.Object, "spore_burst", lifetime: 1.5f);
        return view.Object;
    }

    static SceneObject BuildSpitcap()
    {
        var view = CharacterViews.Build<CharacterController>(Fungi.Spitcap).WithMinimapIcons();
        // The cap is wider than the silhouette's depth bias, so that the face would show through it.
        view.CharacterContainer.MeshRenderer.OwnMaterial().RemoveTag(XRayReplacement.Tag);
        // The jet needs its own anchor, 0.6 above and 0.5 in front of the view's origin and turned
        // by 90 degrees about X, since the effect takes its place from its parent.
        var spout = Figure.Anchor("spout", view.Object, new Vector3(0, 0.6f, 0.5f), new Vector3(90, 0, 0));
        view.CharacterContainer.AttackSplashSfx = CharacterViews.AddEffect(spout.Object, "spore_jet", lifetime: 1);
        view.CharacterContainer.BloodSfx = CharacterViews.AddEffect(
            view.CharacterContainer.HitTransfrom.Object,
            "dust",
            lifetime: 1
        );
        return view.Object;
    }
}
