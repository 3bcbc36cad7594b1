/*
 * Assembles the object tree that shows a location and registers the art that locations use. Build
 * makes two siblings under the caller's parent: a location root with ground, container and
 * controller, and a lighting root with sun, shadow and night glow. The camera is added apart from
 * them, by whoever needs that view. Register is the single entry point that calls the registration
 * of the ground, lighting, mechanism, hazard and place classes in turn.
 */
using System.Numerics;
using Emberhold.Art.Campfires;
using Emberhold.Art.Locations.Places;
using Emberhold.Art.Nature;
using Emberhold.Art.Parts;
using Emberhold.Art.Vault;
using Emberhold.Client.Scene.Effects;
using Emberhold.Client.Scene.Lighting;
using Emberhold.Client.Scene.Locations;
using Emberhold.Client.Scene.Vegetation;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Navigation;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Locations;

/// <summary>The parts that every scene showing a location needs: the location root and its lighting.</summary>
public static class LocationScene
{
    const string Snowfall = "Weather/snowfall";

    /// <summary>
    /// Water and footprints are both transparent. Their different orders, -20 here and -25 below,
    /// settle which is drawn first where they overlap.
    /// </summary>
    static readonly Material SwampWater = new("swamp_water") { Blend = Blend.Transparent, Order = -20 };

    static readonly Material Footprint = new("lit", "footprints") { Blend = Blend.Transparent, Order = -25 };

    /// <param name="parent">Must stand at the origin, unrotated and unscaled.</param>
    public static (LocationController Location, SunLightSystem Sun) Build(SceneObject parent) =>
        (BuildRoot(parent.AddChild("location")), BuildLighting(parent.AddChild("lighting")));

    /// <summary>The view of a location: from above, without minimap icons and with darker corners.</summary>
    public static Camera AddCamera(SceneObject parent)
    {
        // The mask is inverted: it takes in every layer but the two named. Far lies beyond 110,
        // where the longest fog range in Lightings ends, so distant ground fades before it is cut
        // off.
        var camera = parent
            .AddChild("camera")
            .AddComponent(
                new Camera
                {
                    FieldOfView = 26,
                    Backdrop = Backdrop.Color,
                    Near = 4,
                    Far = 140,
                    Mask = ~Layers.Mask(Layers.Interface, Layers.MiniMapObjects),
                }
            );
        Vignette.AddTo(camera);
        return camera;
    }

    /// <summary>
    /// A new class of places has to be called from here as well, or a scene that asks for its
    /// templates by name will not find them.
    /// </summary>
    internal static void Register(AssetLibrary assets)
    {
        GroundTextures.Register(assets);
        Lightings.Register(assets);
        Gatherables.Register(assets);
        Chests.Register(assets);
        assets.AddTemplate("Prefabs/LocationScreen/Terrain/ChestsPrefabs/Firepit_Winter", Campfire.BuildFirepit);
        Mechanisms.Register(assets);
        Hazards.Register(assets);
        SeedVault.Register(assets);
        HearthClearing.Register(assets);
        BirchHollow.Register(assets);
        FerryLanding.Register(assets);
        BlackMire.Register(assets);
        ReaverPlaces.Register(assets);
        WolfFell.Register(assets);
        EventPlaces.Register(assets);
    }

    static LocationController BuildRoot(SceneObject root)
    {
        // A child of its own, because the collider needs the Ground layer and the root must not
        // take that layer on.
        var ground = new SceneObject("ground collider", root) { Layer = Layers.Ground };
        root.AddComponent<FoliageController>();
        // The arguments are evaluated first, so the reflection controller, collider and walkable
        // surface are already attached when the container joins the root. The snowfall is passed
        // as a template with its build method and is not built here.
        var container = root.AddComponent(
            new LocationContainer
            {
                ReflectionController = root.AddComponent<ReflectionController>(),
                LocationCollider = ground.AddComponent<BoxCollider>(),
                NavigationSurface = ground.AddComponent<WalkableSurface>(),
                SwampWaterMaterial = SwampWater,
                SwampReed = TemplateParts.Shared("swamp reed", static () => MirePlants.Sedge(1)),
                SwampReedMaterial = TemplateParts.Swaying,
                Footprint = TemplateParts.Shared("footprint", Rocks.Footprint),
                FootprintMaterial = Footprint,
                WeatherSnowSfx = new Template(Snowfall, BuildSnowfall),
            }
        );
        // Comes last, because the controller needs the finished container.
        return root.AddComponent(new LocationController { LocationContainer = container });
    }

    /// <summary>
    /// The sun is created first because the shadow component refers to it. The point light hangs 2
    /// m up and starts disabled, so it gives no light until something enables it.
    /// </summary>
    static SunLightSystem BuildLighting(SceneObject root)
    {
        var sun = root.AddChild("sun").AddComponent<SunLight>();
        return root.AddComponent(
            new SunLightSystem
            {
                MobileShadow = root.AddComponent(new MobileShadow { SunLight = sun, ShadowDistance = 29 }),
                PointLight = root.AddChild("night glow", new Vector3(0, 2, 0))
                    .AddComponent(new PointLight { Enabled = false }),
            }
        );
    }

    /// <summary>Hangs in front of the camera and stays upright. Some of the snow is blown along the ground.</summary>
    static SceneObject BuildSnowfall()
    {
        var snow = new SceneObject("snowfall");
        // The offset is in the space of the falling snow, so it turns along with the pose set
        // further down.
        var blown = snow.AddChild("blown snow", new Vector3(0, -5.4f, 3.2f));
        // With a speed of 0, wind alone moves these flakes, and the factor of 7 against 1.4 makes
        // them race past the falling ones. The short life keeps about 70 * 1.4 = 98 of them in
        // view.
        blown.AddComponent(
            new Particles(
                ParticleLooks.Snow with
                {
                    IsWeather = true,
                    Area = new Vector3(16, 0.2f, 13),
                    Life = 1.4f,
                    Rate = 70,
                    Speed = 0,
                    Size = (0.025f, 0.05f),
                    Stretch = 0.07f,
                    WindFactor = 7,
                }
            )
        );
        // The pitch of -55 cancels that of a camera looking down by 55 degrees, which makes the
        // snow fall straight. A camera with another pitch needs another angle here.
        snow.Transform.SetLocalPose(new Vector3(0, 2, 18), Angles.ToRotation(-55, 0, 0));
        // A long life at a high rate: about 150 * 6 = 900 flakes at a time, which makes this the
        // costlier of the two emitters.
        snow.AddComponent(
            new Particles(
                ParticleLooks.Snow with
                {
                    IsWeather = true,
                    Area = new Vector3(16, 3, 14),
                    Life = 6,
                    Rate = 150,
                    Size = (0.05f, 0.1f),
                    WindFactor = 1.4f,
                }
            )
        );
        return snow;
    }
}
