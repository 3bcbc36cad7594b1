/*
 * Turns a Figure into a playable character object. Build makes the animated figure, attaches the
 * controller and fills the CharacterContainer, the shared record through which game code reaches
 * the mover, markers, effects and icons. The With methods then add optional parts and return the
 * same view, so they can be chained, but they rely on what Build has put in the container. Figures
 * on the human skeleton also get a ragdoll and breath. Effects are attached by template id, and
 * capsules are sized from the figure by Fit.
 */
using System.Numerics;
using Emberhold.Art.Actors.Equipment;
using Emberhold.Art.Kit;
using Emberhold.Art.Parts;
using Emberhold.Client.Common;
using Emberhold.Client.Scene.Actors;
using Emberhold.Client.Scene.Actors.Animation;
using Emberhold.Client.Scene.Actors.Extensions;
using Emberhold.Client.Scene.Effects;
using Emberhold.Client.Scene.Lighting;
using Emberhold.Client.Scene.Targets;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Actors;

/// <summary>Builds the templates of characters in play: a figure plus its mover, markers, effects and minimap icons.</summary>
static class CharacterViews
{
    /// <summary>
    /// Radius of the marker sensors, in contrast to the colliders that are fitted to the body.
    /// </summary>
    const float UseRange = 2.6f;

    static readonly Material Shade = new("unlit", "contact shadow") { Blend = Blend.Transparent, Order = -22 };

    static readonly Mesh ContactShadow = TemplateParts.Shared(
        "contact shadow",
        static builder =>
        {
            builder.Color = Color.FromHex("#0C121E");
            // A disc of radius 1 whose inner part, up to 0.35, is raised by 0.001. The paint step
            // below uses that tiny height to tell the inside (alpha 0.28) from the rim (alpha 0),
            // so flattening the disc would make it invisible.
            builder.Lathe([new(1, 0), new(0.35f, 0.001f), new(0, 0.001f)], 8, capped: false);
            builder.Paint(static (at, _, color) => color.WithAlpha(at.Y > 0 ? 0.28f : 0));
        }
    );

    static readonly Mesh EmberPot = TemplateParts.Shared(
        "ember pot",
        static builder => builder.Turned(Carpentry.Iron, default, 7, new(0.06f, 0), new(0.1f, 0.05f), new(0.09f, 0.1f))
    );

    /// <summary>
    /// At 0.075 wide they fit inside the pot's mouth of 0.09, and AddEmberPot sets them at its rim,
    /// 0.1 up.
    /// </summary>
    static readonly Mesh Embers = TemplateParts.Shared(
        "belt embers",
        static builder => builder.Turned(Palette.Amber * 1.2f, default, 6, new(0.075f, 0), new(0.04f, 0.04f))
    );

    public static CharacterController Build<TController>(Figure figure)
        where TController : CharacterController, new() => Build<TController, CharacterContainer>(figure);

    public static CharacterController Build<TController, TContainer>(Figure figure)
        where TController : CharacterController, new()
        where TContainer : CharacterContainer, new()
    {
        var container = figure.BuildAnimated<TContainer>();
        var root = container.Object;
        var controller = root.AddComponent(new TController { CharacterContainer = container });
        // Relies on BuildAnimated having added the listener; without one this throws.
        root.GetComponent<CharacterAnimatorListener>()!.CharacterController = controller;
        root.Layer = Layers.Character;
        container.ContactShadow = AddContactShadow(root, figure.Radius);
        // The mover ignores the PlayerObstacle layer, so such obstacles do not stop other
        // characters. WithPlayerParts clears the mask for the player.
        container.CharacterMove = root.AddComponent(
            Fit(new CharacterMover { ExcludedLayers = Layers.Mask(Layers.PlayerObstacle) }, figure)
        );
        container.PhysicalCollisionControllers.Add(root.AddComponent<PhysicalCollisionController>());
        container.UseMarckController = AddMarker<UseMarckController>(root, figure, UseRange);
        container.EnemyMarckController = AddMarker<EnemyMarckController>(root, figure, UseRange);
        var trigger = new SceneObject("character trigger", root);
        trigger.AddComponent(Fit(new CapsuleCollider { IsTrigger = true, IsPassive = true }, figure));
        container.DoorTriggerController = trigger.AddComponent<DoorTriggerController>();
        // Outlasts the spray: it is emitted for 0.1 s and its pieces live 0.8 s at most, so 1.2 s
        // cuts nothing short.
        container.BloodSfx = AddEffect(container.HitTransfrom.Object, "blood", lifetime: 1.2f);
        container.FxPlaces.Add(AddEffect(container.NameTransform.Object, "dizzy", lifetime: 1.5f));
        // The ragdoll and mouth anchor are laid out for human bones, so animals skip them.
        if (figure.Skeleton == HumanBody.Skeleton)
            AddHumanParts(container);
        return controller;
    }

    /// <summary>Adds the minimap icons of a character that is not the player.</summary>
    public static CharacterController WithMinimapIcons(this CharacterController view)
    {
        view.CharacterContainer.MiniMapIconLive = AddIcon(view.Object, MinimapMark.Enemy);
        view.CharacterContainer.MiniMapIconLoot = AddIcon(view.Object, MinimapMark.Corpse);
        view.Object.AddComponent(
            new MinimapIconsSO
            {
                EnemyMinimapMeshes = [MinimapIcons.Aggressive, MinimapIcons.Neutral, MinimapIcons.Friendly],
            }
        );
        return view;
    }

    /// <summary>Adds the dust that area attacks raise where they land.</summary>
    /// <param name="ahead">Metres in front of the attacker.</param>
    public static CharacterController WithDust(this CharacterController view, float ahead = 0)
    {
        var place = Figure.Anchor("dust", view.Object, new Vector3(0, 0, ahead)).Object;
        view.CharacterContainer.AttackSplashSfx = AddEffect(place, "dust", lifetime: 1);
        return view;
    }

    /// <summary>Adds the minimap icon that leads the player back to the bag.</summary>
    public static CharacterController WithTombstone(this CharacterController view)
    {
        view.CharacterContainer.MiniMapIconTombstone = AddIcon(view.Object, MinimapMark.Tombstone);
        return view;
    }

    public static CharacterController WithNameLabel(this CharacterController view)
    {
        var canvas = SceneObject.Rectangle("name label", view.CharacterContainer.NameTransform.Object);
        canvas.AddComponent(new Canvas { Kind = CanvasKind.World });
        // Makes one canvas unit a hundredth of a scene unit: the text box of 400 by 36 becomes 4
        // by 0.36, and the offset of -15 becomes 0.15 below the anchor.
        canvas.Transform.LocalScale = new Vector3(0.01f);
        view.CharacterContainer.TextName = canvas
            // Below the anchor, because markers stand above it.
            .AddPinned("text", Anchors.Center, 0, -15, 400, 36)
            .Write(TextStyle.Hud(24).Outlined);
        view.CharacterContainer.TextName.Object.AddComponent<Group>();
        return view;
    }

    /// <summary>Adds the parts that only the player's own character has.</summary>
    public static CharacterController WithPlayerParts(this CharacterController view)
    {
        // Needs a view made by Build, since it uses the mover, the animator and a bone named
        // "Hips".
        var container = view.CharacterContainer;
        container.CharacterMove!.ExcludedLayers = 0;
        container.MiniMapIconLive = AddIcon(view.Object, MinimapMark.Player);
        view.WithTombstone();
        container.StinkSfx = AddEffect(container.HitTransfrom.Object, "stink");
        // Emitters shoot along their local y axis, so a pitch of 80 sends the stream forwards and
        // 10 degrees above level. No lifetime is passed, so it does not remove itself.
        container.UrineSfx = AddEffect(
            Figure.Anchor("stream", view.Object, new Vector3(0, 0.85f, 0.25f), new Vector3(80, 0, 0)).Object,
            "stream"
        );
        // Must follow the line above, because it takes the transform of the stream just created.
        container.UrinePixelate = view.Object.AddComponent(
            new CommandBufferPixelate { GenTransform = container.UrineSfx.Transform }
        );
        (container.CommonAnimatorController, container.BikeAnimatorController) = (
            container.Animator.Machine,
            HumanMachines.Rider
        );
        BuildingPlan.AddTo(container);
        var crossbow = Figure
            .Anchor(
                "belt crossbow",
                view.Object.Find("Hips")!,
                new Vector3(0.2f, -0.02f, -0.06f),
                new Vector3(80, 0, 90)
            )
            .Object;
        crossbow.AddComponent(new MeshRenderer(HeldItems.BeltCrossbow, HeldItems.Material));
        view.Object.AddComponent(new CharacterCrossbowController(crossbow));
        AddEmberPot(view.Object.Find("Hips")!);
        return view;
    }

    /// <summary>
    /// A lifetime of 0, the default, turns automatic removal off, as suits lasting effects such as
    /// breath. Otherwise the effect is removed after that many seconds.
    /// </summary>
    public static SfxInstanceController AddEffect(SceneObject parent, string templateId, float lifetime = 0) =>
        new SceneObject(templateId, parent).AddComponent(
            new SfxInstanceController
            {
                TemplateId = templateId,
                AutoDestruction = lifetime > 0,
                DestructionDelay = lifetime,
            }
        );

    static void AddHumanParts(CharacterContainer container)
    {
        container.AnimatorController.Ragdoll.Bones.AddRange(Ragdoll.Add(container.Object, Ragdoll.Human));
        // A pitch of 95 turns the emitter's y axis forwards and 5 degrees down, so breath leaves
        // the face.
        var mouth = Figure.Anchor(
            "mouth",
            container.Object.Find("Head")!,
            new Vector3(0, 0.04f, 0.15f),
            new Vector3(95, 0, 0)
        );
        container.BreathSfx = AddEffect(mouth.Object, "breath");
    }

    /// <summary>Keeps a figure on the ground where it casts no shadow: at dusk, and at the lowest quality.</summary>
    static Transform AddContactShadow(SceneObject root, float radius)
    {
        var holder = new SceneObject("contact shadow", root);
        // The mesh reaches 1.8 times the figure's radius, for example 0.81 for the boar's 0.45,
        // and floats 0.08 up to clear the ground.
        var shadow = holder.AddMesh(ContactShadow, new Vector3(0, 0.08f, 0), scale: radius * 1.8f, material: Shade);
        (shadow.CastsShadow, shadow.ReceivesShadow) = (false, false);
        // Returns the holder and not the mesh, so callers can move or scale it without losing the
        // mesh's own offset and size.
        return holder.Transform;
    }

    /// <summary>The embers that the player carries are the source of the glow at night.</summary>
    static void AddEmberPot(SceneObject hips)
    {
        var pot = hips.AddMesh(EmberPot, new Vector3(-0.17f, -0.1f, -0.17f), material: HeldItems.Material).Object;
        var embers = pot.AddMesh(Embers, new Vector3(0, 0.1f, 0), material: HeldItems.Material);
        // Lists the embers alone, so the switch leaves the iron pot as it is.
        pot.AddComponent(new SunLightSwitch { Renderers = [embers] });
    }

    static SceneObject AddIcon(SceneObject root, MinimapMark mark)
    {
        var holder = new SceneObject($"{mark} icon", root);
        MinimapIcons.Add(holder, mark);
        return holder;
    }

    /// <summary>
    /// Builds a marker with two triggers: a wide sensor, which starts disabled and reports to the
    /// marker, and a body-sized passive one on the marker itself. Both must exist before the
    /// controller, which receives them in its container.
    /// </summary>
    static T AddMarker<T>(SceneObject root, Figure figure, float range)
        where T : MarckController, new()
    {
        var marker = new SceneObject(typeof(T).Name, root);
        // The sensor has its own object, or other finders would mistake it for the target's collider.
        var sensor = new SceneObject("sensor", marker).AddComponent(
            new CapsuleCollider
            {
                IsTrigger = true,
                Radius = range,
                Receiver = marker,
                Enabled = false,
            }
        );
        var parts = marker.AddComponent(
            new TargetCheckerContainer
            {
                Collider = sensor,
                ColliderUse = marker.AddComponent(
                    Fit(new CapsuleCollider { IsTrigger = true, IsPassive = true }, figure)
                ),
            }
        );
        return marker.AddComponent(new T { Container = parts });
    }

    static T Fit<T>(T capsule, Figure figure)
        where T : CapsuleCollider
    {
        // A capsule cannot be lower than its own diameter, so wide, low figures are raised to it:
        // radius 0.6 and height 0.8 give 1.2. Centring at half the height keeps the bottom at the
        // figure's feet; the boar's 1.1 gives a centre of 0.55.
        var height = Math.Max(figure.Height, figure.Radius * 2);
        (capsule.Radius, capsule.Height, capsule.Center) = (figure.Radius, height, new Vector3(0, height / 2, 0));
        return capsule;
    }
}
