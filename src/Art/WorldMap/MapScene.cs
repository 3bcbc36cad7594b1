/*
 * Builds the world map scene in code and registers it, with the templates its pools need, in the
 * asset library. Build makes the land first, because the camera's drag needs the ground collider,
 * then the canvases, the regions with their places, the road, the lighting and the HUD, and wires
 * them into one GlobalMapController. The default map's data supplies the points, and an index into
 * Regions doubles as the tier level. Land meshes and the cloud texture are kept in static fields
 * and used again by later builds. MapDaylight adjusts the light and haze once, when the scene
 * awakes.
 */
using System.Numerics;
using Emberhold.Art.Actors.Equipment;
using Emberhold.Art.Hud;
using Emberhold.Art.Kit;
using Emberhold.Art.Parts;
using Emberhold.Art.Questing;
using Emberhold.Client.App;
using Emberhold.Client.Common.Pools;
using Emberhold.Client.Common.Tweens;
using Emberhold.Client.Scene.Lighting;
using Emberhold.Client.Scene.WorldMap;
using Emberhold.Client.Ui.Dialogs;
using Emberhold.Client.Ui.WorldMap;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Model;
using Emberhold.Game.Model.WorldMap;
using Emberhold.Platform.Assets;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Navigation;
using Emberhold.Platform.Noise;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Sound;

namespace Emberhold.Art.WorldMap;

/// <summary>The world map scene. Places stand where the default map's data puts them.</summary>
public static class MapScene
{
    /// <summary>
    /// Also serves as the shadow distance, so moving the camera changes how far shadows reach.
    /// </summary>
    const float CameraDistance = 70;
    internal const float CameraPitch = 52;

    /// <summary>The shapes that cut the fog of war open; the map has no minimap to share this layer with.</summary>
    const int RevealLayer = Layers.MiniMapObjects;

    /// <summary>The regions in the order that "tier_level" counts them, each with the area that is open from then on.</summary>
    static readonly (string Id, Vector2 Min, Vector2 Max)[] Regions =
    [
        ("map_near_shore", new(-27, -24), new(16, 28)),
        ("map_far_shore", new(-27, -24), new(38, 36)),
    ];

    /// <summary>Half the width of the river and its banks.</summary>
    const float RiverReach = 2.4f;

    /// <summary>Edge length of the fog's meshes, most of which are culled.</summary>
    const float FogChunk = 40;

    /// <summary>The range in z in which the ferry crosses.</summary>
    static readonly (float Min, float Max) Ferry = (7, 8);

    /// <summary>Sets a landmark back, so that the player's pin stands in front of it.</summary>
    static readonly Vector3 LandmarkOffset = new(0, 0, 0.4f);

    static readonly Material Water = new("water", "map water") { Color = Color.White };
    /// <summary>
    /// Without a depth test, lines drawn with this stay visible where the ground rises above them.
    /// The order of 20 puts them after the cloud shadows at 5.
    /// </summary>
    static readonly Material Overlaid = new("unlit", "map road")
    {
        Blend = Blend.Transparent,
        TestsDepth = false,
        VisibleSides = Sides.Both,
        Order = 20,
    };
    /// <summary>
    /// Computed on first use, when the lighting is built, and then shared by every later build of
    /// the scene.
    /// </summary>
    static readonly Lazy<Texture> Clouds = new(CreateClouds);
    static readonly Material FogOfWar = new("map_fog");
    static readonly Color FogHollow = Color.FromHex("#66768E");
    static readonly Color FogTop = Color.FromHex("#D2D8DE");
    /// <summary>
    /// The sheet that carries this is flat at height 2, so with a depth test any higher ground
    /// would cut holes into the shadows.
    /// </summary>
    static readonly Material CloudShadows = new("map_clouds")
    {
        Blend = Blend.Transparent,
        TestsDepth = false,
        Order = 5,
    };
    /// <summary>
    /// Filled by the first BuildLand and kept from then on. The meshes depend on the map's points
    /// but the cache has no key, which holds only as long as Build uses the default map.
    /// </summary>
    static List<(Mesh Land, Mesh? Water)>? chunks;

    /// <summary>
    /// Stores factories, so no scene or model is built yet. The paths come from TemplatePath, as do
    /// those of the pools in Build; a key pooled there without a template here could not be
    /// resolved.
    /// </summary>
    internal static void Register(AssetLibrary assets)
    {
        assets.Add($"Scenes/{GameSceneManager.MapScene}", static () => new SceneTemplate(Build));
        assets.AddTemplate(TemplatePath(CachedPointerController.PoolKey), MapHud.EventPointer);
        foreach (var key in MapLandmarks.Events.Keys)
            assets.AddTemplate(TemplatePath(key), () => BuildEventModel(key));
        MapIcons.Register(assets);
    }

    /// <summary>Builds the scene's tree, inactive.</summary>
    public static SceneObject Build()
    {
        // The references must be loaded by now, since the land, the regions and the places are all
        // built from them.
        var references = GameRoot.Current.References;
        var map = references.GlobalMaps[GlobalMapDescription.DefaultId];
        var scene = new SceneObject(GlobalMapController.ObjectName);
        // BuildLand runs first, as an argument, and its ground collider becomes the surface that
        // the camera's drag works on.
        var rig = BuildCamera(scene, BuildLand(scene, map));
        var ui = scene.AddChild("interface");
        // The orders stack the canvases: markers 0, pointers 5, main canvas 10, dialogs 20,
        // notices 60. Keep a new canvas within this sequence.
        var markers = AddCanvas(ui, "markers", order: 0);
        var places = SceneObject.Rectangle("places", markers.Object);
        var pointers = AddCanvas(ui, "pointers", order: 5);
        var labels = places.AddComponent(
            new MapLabels
            {
                Offset = MapMarkers.PlateOffset,
                Pointers = pointers.Object,
                Camera = rig.Camera,
                Marker = GuidanceMarkers.MapMarkerReach,
            }
        );
        var dialogs = AddCanvas(scene, "screen dialogs", order: 20);
        var notices = AddCanvas(scene, "notices", order: 60);
        notices.Kind = CanvasKind.Overlay;

        // LocationPoints gets one entry per region, in the order of Regions. EventPoints gets a
        // factory instead of finished markers, so event plates can be made as they are needed.
        var container = new GlobalMapContainer
        {
            LocationPoints = new([
                .. Regions.Index().Select(region => BuildRegion(scene, places, references, region.Index)),
            ]),
            EventPoints = new(() => MapMarkers.Event(places)),
            PlayerPoint = MapMarkers.Player(markers.Object),
            RoadController = BuildRoad(scene),
            GraphicsController = BuildLighting(scene),
            GlobalMapCanvasController = scene.AddComponent(new GlobalMapCanvasController { MapUiCanvas = ui }),
        };
        var hud = MapHud.Build(scene, rig, AddCanvas(ui, "main canvas", order: 10), markers.Object, pointers.Object);
        // The labels were created before the HUD and the player's pin existed, so the rectangles
        // they have to reckon with are handed over only now.
        labels.Panels = MapHud.GetPanels(hud);
        labels.Pin = [container.PlayerPoint.PinArea, container.PlayerPoint.TimeRoot.Rect];
        // Each button is paired with the offset at which MapMarkers pinned it. Use the same
        // constants here, or the labels would reckon with a wrong height.
        labels.Buttons =
        [
            (container.PlayerPoint.GoInButtonController.Button.Object.Rect, MapMarkers.EnterOffset),
            (hud.Container.SpeedUpButtonController.Button.Object.Rect, MapMarkers.RunOffset),
        ];
        // Comes last because it refers to nearly everything above. Event pointers get the pointers
        // canvas as their parent; the event models' pools name only a key and a path.
        scene.AddComponent(
            new GlobalMapController
            {
                Container = scene.AddComponent(container),
                GlobalMapUiController = hud,
                DialogsController = dialogs.Object.AddComponent(
                    new DialogsController { DialogsCanvas = dialogs.Object }
                ),
                ObjectPool = scene
                    .AddChild("pools")
                    .AddComponent(
                        new ObjectsCacheItem
                        {
                            Cache =
                            [
                                .. MapLandmarks.Events.Keys.Select(static key => new ObjectPoolController(
                                    key,
                                    TemplatePath(key)
                                )),
                                new(CachedPointerController.PoolKey, TemplatePath(CachedPointerController.PoolKey))
                                {
                                    Parent = pointers.Object,
                                },
                                .. HeldItems.CreatePools(),
                                .. HudOverlays.Pools(markers.Object, notices.Object),
                            ],
                        }
                    ),
            }
        );
        return scene;
    }

    /// <summary>
    /// The one place that forms these paths, so that registration and pools agree.
    /// </summary>
    static string TemplatePath(string key) => $"WorldMap/{key}";

    static Canvas AddCanvas(SceneObject parent, string name, int order) =>
        SceneObject
            .Rectangle(name, parent)
            .AddComponent(new Canvas { Order = order, MinWidth = ScreenFrame.MinCanvasWidth });

    /// <summary>Returns the ground collider.</summary>
    static Collider BuildLand(SceneObject scene, GlobalMapDescription map)
    {
        // The terrain is needed even when the chunks are cached, because the builders of the
        // tracks and the fog use it as well.
        var (land, terrain) = (scene.AddChild("land"), new MapTerrain(map.MapPoints.Points));
        foreach (var chunk in chunks ??= [.. terrain.BuildChunks()])
        {
            land.AddChild("chunk").AddComponent(new MeshRenderer(chunk.Land, TemplateParts.Lit));
            if (chunk.Water is not null)
                land.AddChild("water").AddComponent(new MeshRenderer(chunk.Water, Water) { CastsShadow = false });
        }
        land.AddChild("tracks")
            .AddComponent(
                new MeshRenderer(TemplateParts.Shared("map tracks", terrain.BuildTracks), TemplateParts.Lit)
                {
                    CastsShadow = false,
                }
            );

        // Steps by whole chunks from the lower corner, so the last row or column may reach past
        // the map's edge but never falls short of it.
        for (var x = MapTerrain.Min.X; x < MapTerrain.Max.X; x += FogChunk)
        for (var z = MapTerrain.Min.Y; z < MapTerrain.Max.Y; z += FogChunk)
        {
            var corner = new Vector2(x, z);
            // The corner is part of the name because each square of fog is a mesh of its own; one
            // shared name would stand for different shapes.
            var mesh = TemplateParts.Shared($"map fog {corner}", builder => BuildFog(builder, terrain, corner));
            land.AddChild("fog of war").AddComponent(new MeshRenderer(mesh, FogOfWar) { CastsShadow = false });
        }
        // The collider is a flat slab over the whole map. Dragging therefore works against height
        // 0, whatever the hills look like.
        return AddSlab(land.AddChild("ground"), MapTerrain.Min, MapTerrain.Max);
    }

    /// <summary>Puffs of cloud over a square of the map, pale at their tops.</summary>
    static void BuildFog(MeshBuilder builder, MapTerrain terrain, Vector2 corner)
    {
        // A chunk of 40 in 25 cells gives cells of 1.6 and 25 × 25 × 2 = 1250 triangles.
        const int cells = 25;
        const float cell = FogChunk / cells;
        const float spacing = 5.7f;
        for (var column = 0; column < cells; column++)
        for (var row = 0; row < cells; row++)
        {
            var (x, z) = (corner.X + column * cell, corner.Y + row * cell);
            // At works from the position alone, without random state, which is what lets
            // neighbouring cells and chunks meet along their edges.
            var (a, b, c, d) = (At(x, z), At(x, z + cell), At(x + cell, z + cell), At(x + cell, z));
            Facet(a, b, c);
            Facet(a, c, d);
        }

        void Facet((Vector3 Point, float Rise) a, (Vector3 Point, float Rise) b, (Vector3 Point, float Rise) c)
        {
            // One colour for the whole triangle gives the faceted look. Rises of 0.9, 0.6 and 0.3
            // average 0.6, so the facet lies 60% of the way from hollow to top.
            builder.Color = Color.Lerp(FogHollow, FogTop, (a.Rise + b.Rise + c.Rise) / 3);
            builder.Triangle(a.Point, b.Point, c.Point);
        }

        (Vector3 Point, float Rise) At(float x, float z)
        {
            var at = new Vector3(x, 0, z);
            // Shifts the corner sideways, with the scatter scaled to 1.6 × 0.2 = 0.32, to hide the
            // regular grid. Y is zeroed because the height is set at the end.
            at += MeshBuilder.Scatter(at, 1) with { Y = 0 } * (cell * 0.2f);
            var (highest, size) = (0f, 0f);
            for (var i = 0; i < 9; i++)
            {
                // Visits the 3 × 3 puff cells around the corner: i / 3 picks the column and i % 3
                // the row. For x = 10 and z = 3 the own cell is (1, 0), and i = 5 gives (1, 1). If
                // the scatter stays within ±1, a puff two cells away is too far off to matter.
                var place = new Vector3(MathF.Floor(x / spacing) + i / 3 - 1, 0, MathF.Floor(z / spacing) + i % 3 - 1);
                // Seeded by the puff's cell, so every corner that looks at this puff finds the
                // same centre and radius.
                var noise = MeshBuilder.Scatter(place, 2);
                var center = (place + new Vector3(0.5f + noise.X * 0.35f, 0, 0.5f + noise.Z * 0.35f)) * spacing;
                var radius = spacing * (0.78f + noise.Y * 0.28f);
                // Falls from 1 at the centre to 0 at the rim and stays 0 beyond. Halfway out it is
                // 1 - 0.25 = 0.75.
                var rise = Math.Max(1 - Vector3.DistanceSquared(at, center) / (radius * radius), 0);
                // Compares heights, not rises: 0.5 on a radius of 6 makes 3 and beats 0.7 on a
                // radius of 4, which makes 2.8. With no puff in reach both values stay 0 and the
                // fog is flat there.
                if (rise * radius > highest * size)
                    (highest, size) = (rise, radius);
            }
            // Ground below 0 counts as 0, so the fog does not sag into low places such as the
            // river bed.
            var ground = Math.Max(terrain.GetHeight(new Vector2(at.X, at.Z)), 0);
            return (at with { Y = ground + 2.1f + highest * size * 0.7f }, highest);
        }
    }

    /// <summary>A flat layer over the whole map.</summary>
    static SceneObject AddSheet(SceneObject parent, string name, Material material)
    {
        var (min, max) = (MapTerrain.Min, MapTerrain.Max);
        var mesh = TemplateParts.Shared(
            "map sheet",
            builder =>
                builder.Quad(new(min.X, 2, min.Y), new(min.X, 2, max.Y), new(max.X, 2, max.Y), new(max.X, 2, min.Y))
        );
        var sheet = parent.AddChild(name);
        sheet.AddComponent(new MeshRenderer(mesh, material) { CastsShadow = false });
        return sheet;
    }

    /// <summary>A collider whose top is the ground plane.</summary>
    static BoxCollider AddSlab(SceneObject owner, Vector2 min, Vector2 max) =>
        owner.AddComponent(
            new BoxCollider
            {
                Center = new Vector3((min.X + max.X) / 2, -0.5f, (min.Y + max.Y) / 2),
                Size = new Vector3(max.X - min.X, 1, max.Y - min.Y),
            }
        );

    static CameraDrag BuildCamera(SceneObject scene, Collider ground)
    {
        // The rig is what gets dragged, and the camera hangs on it at a fixed offset. The listener
        // sits on the rig, at the point looked at, not up at the camera.
        var rig = scene.AddChild("camera rig");
        rig.AddComponent<AudioListener>();
        // The reveal shapes are masked out here because only MapFogOfWar is meant to see them,
        // through its own layer mask. Near and far lie on either side of the camera's distance of
        // 70.
        var camera = rig.AddChild("camera")
            .AddComponent(
                new Camera
                {
                    FieldOfView = 28,
                    Backdrop = Backdrop.Color,
                    Background = Palette.DuskHigh,
                    Near = 30,
                    Far = 140,
                    Mask = ~Layers.Mask(Layers.Interface, RevealLayer),
                }
            );
        camera.Transform.LocalAngles = new Vector3(CameraPitch, 0, 0);
        // Uses Forward, so the angles must be set first. At a pitch of 52 degrees the camera ends
        // up about 55 above the rig and 43 behind it, looking straight at the rig's origin.
        camera.Transform.LocalPosition = -camera.Transform.Forward * CameraDistance;
        rig.AddComponent(new MapFogOfWar { ViewCamera = camera, FogOfWarLayers = Layers.Mask(RevealLayer) });
        return rig.AddComponent(
            new CameraDrag
            {
                Camera = camera,
                Collider = ground,
                ClampX = new(-22, 32),
                ClampZ = new(-20, 31),
            }
        );
    }

    static QualitySetterGlobalMap BuildLighting(SceneObject scene)
    {
        var sun = scene.AddChild("sun");
        sun.Transform.LocalAngles = new Vector3(42, 62, 0);
        var light = sun.AddComponent<SunLight>();
        // Must share an object with the quality setter below, because OnAwake looks it up there
        // and tints its FogColor.
        sun.AddComponent(new MapDaylight(light));
        return sun.AddComponent(
            new QualitySetterGlobalMap
            {
                MobileShadow = sun.AddComponent(
                    new MobileShadow
                    {
                        SunLight = light,
                        ShadowDistance = CameraDistance,
                        ShadowOpacity = 0.6f,
                    }
                ),
                Clouds = AddSheet(scene, "cloud shadows", CloudShadows),
                CloudTexture = Clouds.Value,
                CloudTileOffset = new Vector4(0.016f, 0.016f, 0, 0),
                FogColor = Color.FromHex("#8797A8"),
                FogDistance = new Vector2(62, 200),
            }
        );
    }

    /// <summary>Adds the road, with obstacles along the river so that only the ferry crosses it.</summary>
    static RoadController BuildRoad(SceneObject scene)
    {
        const float Step = 2;
        var road = scene.AddChild("road");
        // Obstacles are 2 deep and centred, so starting one unit below the ferry covers z from 5
        // to 7 and ends exactly at its edge. The next one covers 3 to 5.
        for (var z = Ferry.Min - Step / 2; z > MapTerrain.Min.Y; z -= Step)
            AddRiver(z);
        // Starts at 9 and so covers 8 to 10, which leaves just the strip from 7 to 8 open for the
        // ferry.
        for (var z = Ferry.Max + Step / 2; z < MapTerrain.Max.Y; z += Step)
            AddRiver(z);
        // The "is var" pattern always matches; it only names the new child inside the expression,
        // so the null branch is never taken. Each border object carries the collider of its own
        // region.
        return road.AddComponent(
            new RoadController
            {
                MapBorders =
                [
                    .. Regions.Select(region =>
                        road.AddChild(region.Id) is var border
                            ? new MapBorder(region.Id, border, AddShores(border, region.Min, region.Max))
                            : null!
                    ),
                ],
                Surface = road.AddComponent<WalkableSurface>(),
                WalkLineRenderer = AddLine(road, "walk", Color.White),
                RunLineRenderer = AddLine(road, "run", Palette.Amber),
            }
        );

        void AddRiver(float z) =>
            road.AddChild("river", new Vector3(MapTerrain.RiverAt(z), 0, z))
                .AddComponent(new NavigationObstacle { Size = new Vector3(2 * RiverReach, 1, Step) });
    }

    /// <summary>A collider over a region's land and the ferry's crossing.</summary>
    static MeshCollider AddShores(SceneObject owner, Vector2 min, Vector2 max)
    {
        var builder = new MeshBuilder();
        // Builds the shore in strips one unit deep. The ferry's bounds are whole numbers, like the
        // regions' edges, so exactly the strip at z = 7 is the crossing and runs over the river
        // unbroken.
        for (var z = min.Y; z < max.Y; z++)
        {
            var river = MapTerrain.RiverAt(z + 0.5f);
            if (z >= Ferry.Min && z < Ferry.Max)
                AddStrip(z, min.X, max.X);
            else
            {
                // The near bank stops at the region's edge if the river lies beyond it. With the
                // river at 15 and an edge at 16, the strip ends at 12.6, and the far bank would
                // start at 17.4, so AddStrip drops it.
                AddStrip(z, min.X, Math.Min(river - RiverReach, max.X));
                AddStrip(z, river + RiverReach, max.X);
            }
        }
        var mesh = builder.Build("map shores");
        var collider = new MeshCollider();
        collider.SetTriangles(mesh.Positions, mesh.GetTriangles());
        return owner.AddComponent(collider);

        void AddStrip(float z, float from, float to)
        {
            if (from < to)
                builder.Quad(new(from, 0, z), new(from, 0, z + 1), new(to, 0, z + 1), new(to, 0, z));
        }
    }

    /// <summary>
    /// Created disabled and without points; whoever holds the line sets its course and enables it.
    /// Used for the walk and run lines and for the revenge event's trail.
    /// </summary>
    internal static LineRenderer AddLine(SceneObject parent, string name, Color color) =>
        parent
            .AddChild(name)
            .AddComponent(
                new LineRenderer
                {
                    Material = Overlaid,
                    StartWidth = 0.24f,
                    EndWidth = 0.24f,
                    Colors = new Gradient((0, color.WithAlpha(0.3f)), (0, color), (1, color)),
                    Enabled = false,
                }
            );

    /// <summary>
    /// The index picks the region's area and is also matched against the TierLevel of the location
    /// views, so a location whose tier has no entry in Regions gets no place.
    /// </summary>
    static TierLocationPoints BuildRegion(SceneObject scene, SceneObject markers, References references, int index)
    {
        var (id, min, max) = Regions[index];
        var root = scene.AddChild(id);
        var revealed = root.AddChild("revealed");
        const float Spacing = 6;
        // Overlapping discs 24 across, set 6 apart, cover the area. The near shore gets rows from
        // -21 to 21 and columns from -23 to 13, so 8 × 7 = 56 discs. On RevealLayer they open the
        // fog without being drawn by the main camera.
        for (var z = min.Y + 3; z <= max.Y - 2; z += Spacing)
        for (var x = min.X + 4; x <= max.X - 2; x += Spacing)
            AddGlow(revealed, new Vector3(x, 0, z), 24, Color.White.WithAlpha(0.62f)).Layer = RevealLayer;
        // The first region is open from the start and needs no animation. A later one grows its
        // discs from half size, spreading from the map's origin, where their parent stands.
        var opening =
            index == 0
                ? null
                : revealed.AddComponent(
                    new ScaleAnimation
                    {
                        From = new Vector3(0.5f),
                        To = Vector3.One,
                        Duration = 2.5f,
                        Delay = 1,
                    }
                );

        var map = references.GlobalMaps[GlobalMapDescription.DefaultId];
        var views = references.GlobalMapsView[map.Id].Locations;
        // ToDictionary runs at once, so all landmarks and plates of the region exist when this
        // returns, and two locations with the same id would make it throw.
        return new TierLocationPoints(
            id,
            root,
            opening,
            map.Locations.Values.Where(location => views[location.Id] is { Event: "" } view && view.TierLevel == index)
                .ToDictionary(
                    location => location.Id,
                    location => BuildPlace(root, markers, location.Id, map.MapPoints.Points[location.PointId])
                )
        );
    }

    static GlobalMapLocationPointContainer BuildPlace(SceneObject region, SceneObject markers, string id, Vector2 point)
    {
        // A map point's Y becomes the world's z. The place starts inactive and is the object that
        // the container later knows as RootGo, since AddLandmark puts its button here.
        var place = region.AddChild(id, new Vector3(point.X, 0, point.Y));
        place.Active = false;
        var glow = AddGlow(place, new Vector3(0, 0.3f, 0), 10, Palette.Amber.WithAlpha(0.55f));
        glow.Active = false;
        return MapMarkers.Place(markers, id, AddLandmark(place, id), AddIconsOverlay(place), glow);
    }

    static SceneObject BuildEventModel(string key)
    {
        var model = new SceneObject(key);
        // AddLandmark has to run first: it adds the "model" child, which the stockade below takes
        // as Children[0] for its unraided look.
        var (button, icons) = (AddLandmark(model, key), AddIconsOverlay(model));
        model.AddComponent(
            key switch
            {
                "event_stockade" => new StartRaidEventPoint3DController
                {
                    ColliderButton = button,
                    IconsOverlay = icons,
                    DefaultGo = model.Children[0],
                    RaidedGo = model
                        .AddMesh(
                            TemplateParts.Shared("map raided stockade", MapLandmarks.RaidedStockade),
                            LandmarkOffset
                        )
                        .Object.Hidden(),
                },
                "event_revenge" => new RevengeEventPoint3DController
                {
                    ColliderButton = button,
                    IconsOverlay = icons,
                    Line = AddLine(model, "trail", KitColors.Danger),
                },
                _ => new EventPoint3dController { ColliderButton = button, IconsOverlay = icons },
            }
        );
        return model;
    }

    static ColliderButton AddLandmark(SceneObject owner, string id)
    {
        // Only the mesh is set back. The trigger and the button sit on the owner, so the area to
        // click stays centred on the map point.
        owner.AddChild("model", LandmarkOffset).AddComponent(new MeshRenderer(MapLandmarks.Get(id), TemplateParts.Lit));
        owner.AddComponent(new SphereCollider { Radius = 2.4f, IsTrigger = true });
        return owner.AddComponent<ColliderButton>();
    }

    static GlobalMapPointWorldIconsOverlay AddIconsOverlay(SceneObject owner)
    {
        var canvas = SceneObject.Rectangle("icons", owner);
        canvas.AddComponent(new Canvas { Kind = CanvasKind.World, ScaleFactor = 0.6f });
        canvas.Transform.LocalPosition = new Vector3(0, 3.5f, 0);
        // Brings the canvas down to map scale: an icon UnitsPerMapUnit wide covers one unit of the
        // map.
        canvas.Transform.LocalScale = new Vector3(1 / GlobalMapPointWorldIconsOverlay.UnitsPerMapUnit);
        return canvas.AddComponent<GlobalMapPointWorldIconsOverlay>();
    }

    static SceneObject AddGlow(SceneObject parent, Vector3 position, float diameter, Color color)
    {
        // Turned by 90 degrees, the square lies flat on the ground, and its scale is the diameter.
        // The object is returned so that callers can change its layer or switch it off.
        var glow = parent.AddChild("glow", position);
        (glow.Transform.LocalAngles, glow.Transform.LocalScale) = (new Vector3(90, 0, 0), new Vector3(diameter));
        glow.AddComponent(new MeshRenderer(Mesh.Square, TemplateParts.Glow) { Tint = color, CastsShadow = false });
        return glow;
    }

    static Texture CreateClouds()
    {
        const int Size = 128;
        var pixels = new byte[Size * Size * 4];
        for (var y = 0; y < Size; y++)
        for (var x = 0; x < Size; x++)
        {
            var density = Density(x, y);
            // Red holds the density around a middle of 0.5: densities of -1, 0 and 1 become 20,
            // 127 and 234.
            pixels[(y * Size + x) * 4] = ToByte(0.5f + density * 0.42f);
            // Green holds the slope, as the difference from a sample two pixels across and one
            // down in the array. Even cloud gives 127. Blue and alpha stay 0.
            pixels[(y * Size + x) * 4 + 1] = ToByte(0.5f + (density - Density(x - 2, y - 1)) * 1.1f);
        }
        return new Texture("map clouds", Size, Size, pixels);

        // Sampled on a torus, so that the texture tiles.
        static float Density(int x, int y)
        {
            var (around, across) = (Angles.Direction(x * 360f / Size), Angles.Direction(y * 360f / Size));
            // The distance from the axis ranges from 0.55 to 1.45 and never reaches 0, so the
            // pattern is not pinched together anywhere.
            var point = around * (1 + across.X * 0.45f) + new Vector3(0, across.Z * 0.8f, 0);
            return CoherentNoise.Perlin.At(point);
        }

        // Clamps before the cast, because the slope's factor can push a value out of range and a
        // plain cast would not hold it at the limits.
        static byte ToByte(float value) => (byte)(Math.Clamp(value, 0, 1) * 255);
    }

    /// <summary>Lights the map by the hour at which it opens. It stays bright enough to be read by night.</summary>
    sealed class MapDaylight(SunLight sun) : Component
    {
        const float HourShare = 0.62f;

        protected override void OnAwake()
        {
            var afternoon = Daylight.At(15);
            // Read once on waking, so the light does not follow the clock while the map is open.
            // Without a game manager the hour is 15, the same as the reference.
            var hour = GameManager.Instance?.DayNightTimeManager.CurrentTime ?? 15;
            var light = Daylight.Blend(afternoon, Daylight.At(hour), HourShare);
            light.Apply(World.Graphics, sun);
            // The ratio to the afternoon's fog, channel by channel. At hour 15 it is 1 and changes
            // nothing; a channel at half the afternoon's value gives 0.5. The afternoon's channels
            // must not be 0.
            var haze = new Color(
                light.Fog.R / afternoon.Fog.R,
                light.Fog.G / afternoon.Fog.G,
                light.Fog.B / afternoon.Fog.B
            );
            World.Graphics.Values.Set("_MapHaze", haze);
            // Multiplies the colour set in BuildLighting, which therefore counts as the
            // afternoon's haze. Running this twice would tint it twice.
            GetComponent<QualitySetterGlobalMap>()!.FogColor *= haze;
            World.Graphics.Fog.Mist = 0;
        }
    }
}
