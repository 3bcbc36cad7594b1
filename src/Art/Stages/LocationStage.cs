/*
 * Builds one location on its own, without entering the play scene. Build starts a game,
 * CreateModel generates the model from the seed, and Show creates the scene and fills the
 * properties that the scene reads back through ILocationHost. Those properties are null until Show
 * has run, so Build sets the hour, camera, fog and shadows only afterwards. Parse turns a typed
 * name into the same kind of stage as the listed ones.
 */
using System.Numerics;
using Emberhold.Art.Locations;
using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Scene.Effects;
using Emberhold.Client.Scene.Lighting;
using Emberhold.Client.Scene.Locations;
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Stages;

/// <summary>
/// A generated location through the game's camera. The listed stages include a survivor for scale. Any other location opens
/// as <c>location:id[:seed[:hour[:x,z[,distance[,pitch]]]]]</c>, without the survivor; empty fields keep their defaults.
/// <c>zones:</c> in place of <c>location:</c> also outlines its zones and clear slots.
/// </summary>
public sealed class LocationStage(string id, int? seed = null, float hour = 10, Vector3? focus = null)
    : Stage,
        ILocationHost
{
    /// <summary>
    /// Both the default camera distance and the reference for fog and shadows: at 25 the fog scale
    /// is 1 and the shadow distance 29.
    /// </summary>
    const float Distance = 25;
    const float DefaultPitch = 55;

    float pitch = DefaultPitch;
    bool hasSurvivor = true;

    /// <summary>
    /// The Y of each focus is the camera's distance from the target, not a height; X and Z give the
    /// point on the ground.
    /// </summary>
    public static IReadOnlyList<Stage> List { get; } =
    [
        new LocationStage("home", focus: new Vector3(-2.5f, Distance, -4.5f)),
        new LocationStage("Trees_01_1", focus: new Vector3(2.5f, Distance, 2)),
        new LocationStage("ferry_landing", focus: new Vector3(1, 34, 7)),
        new LocationStage("black_mire_1", focus: new Vector3(2, Distance, 1)),
        new LocationStage("black_mire_2", focus: new Vector3(1, Distance, 0)),
        new LocationStage("old_quarry", focus: new Vector3(3, Distance, 8)),
        new LocationStage("wolf_fell", focus: new Vector3(7, Distance, 7)),
        new LocationStage("vault_gatehouse", focus: new Vector3(0, 38, 3)),
        new LocationStage("lost_sledge", focus: new Vector3(0, Distance, -1)),
        new LocationStage("herbwife_tent", focus: new Vector3(1, Distance, 0)),
        new LocationStage("stranded_miller", focus: new Vector3(1, Distance, 0)),
        new LocationStage("wolf_fell", focus: new Vector3(0, 130, 0)) { ShowsZones = true },
    ];

    /// <summary>
    /// The prefix keeps the two wolf_fell entries apart. Seed, hour and camera are not part of the
    /// name, so parsed stages that differ only in those share one.
    /// </summary>
    public override string Name => ShowsZones ? $"zones_{id}" : $"location_{id}";

    public bool ShowsZones { get; init; }

    public LocationController Location { get; private set; } = null!;

    public BattleContext BattleContext { get; private set; } = null!;

    public SunLightSystem SunLightController { get; private set; } = null!;

    public Camera LocationCamera { get; private set; } = null!;

    public static LocationStage? Parse(string name)
    {
        // Needs a known prefix and an id; other names give null. For example,
        // "location:wolf_fell:3:22:7,7,40,60" leaves "3", "22" and "7,7,40,60" in rest, which
        // become seed 3, hour 22, a focus of (7, 40, 7) and a pitch of 60. With only "7,7" the
        // distance stays 25 and the pitch 55.
        if (name.Split(':') is not [("location" or "zones") and var kind, var id, .. var rest])
            return null;
        var numbers = rest.ElementAtOrDefault(2)?.Split(',').Select(float.Parse).ToArray();
        return new LocationStage(
            id,
            int.TryParse(rest.ElementAtOrDefault(0), out var seed) ? seed : null,
            float.TryParse(rest.ElementAtOrDefault(1), out var hour) ? hour : 10,
            numbers is [var x, var z, .. var more] ? new Vector3(x, more.FirstOrDefault(Distance), z) : null
        )
        {
            ShowsZones = kind == "zones",
            pitch = numbers is [_, _, _, var angle] ? angle : DefaultPitch,
            // Pictures for the game are taken of these stages, and the player may look different.
            hasSurvivor = false,
        };
    }

    public override void Build(World world)
    {
        var game = StageGame.Begin(world);
        game.LoadManager.Object.Active = false;
        Show(game, CreateModel(game, id, seed));
        if (ShowsZones)
            Location.DrawGizmos();
        game.DayNightTimeManager.SetCurrentTime(hour);
        game.DayNightTimeManager.EnableTimer(false);
        // Hours 7 and 17 themselves count as day, so campfires are lit only strictly outside that
        // range.
        if (hour is < 7 or > 17)
            foreach (var campfire in Location.ObjectsCollection.LocationCampfires.Values)
            foreach (var part in campfire.Container.EnableObjects)
                part.Active = true;

        // Splits the focus into a ground point and a distance: (1, 34, 7) becomes target (1, 0, 7)
        // and distance 34. Without a focus the camera looks at the origin from 25.
        var (target, distance) = ((focus ?? default) with { Y = 0 }, focus?.Y ?? Distance);
        // Backs away along the view direction from a point 0.75 above the target, so it relies on
        // the angles that Show has already given the camera.
        LocationCamera.Transform.Position =
            target + new Vector3(0, 0.75f, 0) - LocationCamera.Transform.Forward * distance;
        SunLightController.PointLight.Transform.Position = target with { Y = 2 };
        // Fog and shadows stretch with the camera distance so that a far view is not swallowed: at
        // 34 the scale is 1.36 and the shadow distance 39.44.
        SunLightController.SetFogDistanceScale(distance / Distance);
        SunLightController.MobileShadow.ShadowDistance = 29 * distance / Distance;
        if (!hasSurvivor)
            return;
        var survivor = world.Assets.Find<Template>("Characters/survivor")!.Create(target, Angles.FromYaw(200));
        foreach (var renderer in survivor.GetComponentsInChildren<SkinnedRenderer>())
            renderer.OwnMaterial().SetTag(XRayReplacement.Tag, "Empty");
    }

    /// <summary>A new location whose seed, noise and counts all follow from one number.</summary>
    public static LocationModel CreateModel(GameManager game, string id, int? seed)
    {
        // Reseeds the shared world random source before the model is constructed, so a call also
        // affects whatever draws from that source next.
        RandomSource.World.Seed(seed ?? 1);
        // A null seed and an explicit 1 seed the random source alike, but only the explicit one is
        // handed to the model as saved data.
        var saved = seed is null ? [] : new DataNode { ["seed"] = seed };
        var model = new LocationModel(id, game.Player!.Context, saved);
        model.Init(game.Player);
        return model;
    }

    /// <summary>Builds the scene for a model, without characters or interface.</summary>
    public void Show(GameManager game, LocationModel model)
    {
        var root = game.World.Scene.Create("stage");
        (Location, SunLightController) = LocationScene.Build(root);
        LocationCamera = LocationScene.AddCamera(root);
        LocationCamera.Far = 300;
        LocationCamera.Transform.LocalAngles = new Vector3(pitch, 45, 0);
        BattleContext = new BattleContext(game.Player!, model, game.Engine);
        game.CurrentQuality.Item = GraphicsQuality.Ultra;
        SunLightController.Init(game);
        // Init receives this stage as its host, so the camera, light and battle context are all
        // assigned before it.
        Location.Init(game, this, model);
    }
}
