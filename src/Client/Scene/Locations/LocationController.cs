using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Common.Sounds;
using Emberhold.Client.Scene.Behaviours;
using Emberhold.Client.Scene.Effects;
using Emberhold.Client.Scene.Lighting;
using Emberhold.Client.Scene.Locations.Generation;
using Emberhold.Client.Scene.Locations.Terrain;
using Emberhold.Client.Scene.Sounds;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Rules.Randoms;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Navigation;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Locations;

/// <summary>A position and facing in a location.</summary>
/// <param name="Id">Null for generated slots.</param>
/// <param name="Rotation">Euler angles in degrees.</param>
/// <param name="Radius">Only clear slots have one.</param>
public readonly record struct LocationSlot(string? Id, Vector3 Position, Vector3 Rotation = default, float Radius = 0)
{
    public Vector2 Position2D => new(Position.X, Position.Z);
}

/// <summary>The scene that shows a location: the play scene, or a stage.</summary>
public interface ILocationHost
{
    BattleContext BattleContext { get; }

    SunLightSystem SunLightController { get; }

    Camera LocationCamera { get; }
}

public sealed class LocationContainer : Component
{
    /// <summary>Parent of everything generated. It stands at the origin, unrotated and unscaled.</summary>
    public SceneObject LocationObject => Object;

    public Transform LocationTransform => Transform;

    public required ReflectionController ReflectionController { get; init; }

    public WalkableSurface? NavigationSurface { get; init; }

    /// <summary>Flat ground, resized to the location.</summary>
    public required BoxCollider LocationCollider { get; init; }

    public required Material SwampWaterMaterial { get; init; }

    public required Mesh SwampReed { get; init; }

    public required Material SwampReedMaterial { get; init; }

    /// <summary>One print in soft ground, pointing along +z.</summary>
    public required Mesh Footprint { get; init; }

    public required Material FootprintMaterial { get; init; }

    /// <summary>Attached to the camera where the location has snowfall.</summary>
    public required Template WeatherSnowSfx { get; init; }
}

/// <summary>
/// Builds the scene of one location from its model. Positions are not saved but generated from the seed on every load, so
/// the order of random draws during <see cref="Init"/> must never change.
/// </summary>
public sealed class LocationController : ControllerBase
{
    public required LocationContainer LocationContainer { get; init; }

    public GameManager Manager { get; private set; } = null!;

    public ILocationHost Host { get; private set; } = null!;

    public BattleContext BattleContext => Host.BattleContext;

    public LocationModel LocationModel { get; private set; } = null!;

    public LocationDescription Description => LocationModel.Description;

    public LocationViewDescription ViewDescription { get; private set; } = null!;

    /// <summary>Half the playable width, less one metre.</summary>
    public float LocationScaleX => Description.MaxBorderX - 1;

    public float LocationScaleZ => Description.MaxBorderZ - 1;

    /// <summary>Indexed [x, z]. Enumeration runs x outer, z inner.</summary>
    public LocationControllerChunk[,] Chunks { get; private set; } = new LocationControllerChunk[0, 0];

    public List<LocationSlot> CharactersSlots { get; } = [];

    public List<LocationSlot> FixedEntranceSlots { get; } = [];

    /// <summary>One per side, facing the centre.</summary>
    public List<LocationSlot> RandomEntranceSlots { get; } = [];

    public List<LocationSlot> ClearSlots { get; } = [];

    public LocationSlot? PlayerSpawnSlot { get; internal set; }

    public LocationControllerGeneratorNoise GeneratorNoise { get; private set; } = null!;

    public LocationControllerGenerator Generator { get; private set; } = null!;

    public LocationControllerObjectsCollection ObjectsCollection { get; private set; } = null!;

    public LocationControllerBlockedSlots BlockedSlots { get; private set; } = null!;

    public LocationSoundsController LocationSoundsController { get; } = new();

    /// <summary>Null where characters leave no tracks.</summary>
    public RoadsSystem? RoadsSystem { get; private set; }

    /// <summary>Null where characters leave no tracks.</summary>
    public Footprints? Footprints { get; private set; }

    public SinRandomModel DecorationsRandom { get; private set; } = null!;

    /// <summary>Grass was hidden (true) or restored in a zone. Undergrowth follows it.</summary>
    public event Action<GroundRect, bool>? OnFlexGrass;

    public void Init(GameManager manager, ILocationHost host, LocationModel model)
    {
        (Manager, Host, LocationModel) = (manager, host, model);
        ViewDescription = manager.References.LocationsView[Description.Id];
        CallInited();
        Generate();

        var size = Description.ChunkScale * Math.Max(Description.ChunksCountX, Description.ChunksCountZ);
        InitSunLight(size);
        InitWorldSize(size.ToInt());
        UntilDisposed.Add(LocationSoundsController).Init(manager, model);
        if (ViewDescription.HasRoadSystem)
        {
            UntilDisposed.Add(RoadsSystem ??= Object.AddComponent<RoadsSystem>()).Init(manager, size);
            var prints = new Footprints(LocationContainer.Footprint, LocationContainer.FootprintMaterial);
            Footprints = new SceneObject("footprints", Object).AddComponent(prints);
            UntilDisposed.Add(() =>
            {
                Footprints?.Object.Destroy();
                Footprints = null;
            });
        }
        InitCameraEffects();
        // The first path query builds the visibility graph; pay for it behind the loading screen.
        World.Navigation.FindPath(default, Vector3.One, new NavigationPath());
    }

    public override void Dispose()
    {
        CallDispose();
        base.Dispose();
        foreach (
            var slots in (List<LocationSlot>[])[CharactersSlots, FixedEntranceSlots, RandomEntranceSlots, ClearSlots]
        )
            slots.Clear();
        PlayerSpawnSlot = null;
    }

    /// <summary>The chunk under a ground point; null on the outermost ring and beyond.</summary>
    public LocationControllerChunk? GetChunk(float x, float z)
    {
        var (countX, countZ) = (Description.ChunksCountX, Description.ChunksCountZ);
        var (ix, iz) = (CellOf(x, Description.ChunkScale, countX), CellOf(z, Description.ChunkScale, countZ));
        return ix <= 0 || ix >= countX - 1 || iz <= 0 || iz >= countZ - 1 ? null : Chunks[ix, iz];
    }

    /// <summary>
    /// Hides or restores the grass in a zone. Only the chunk under the zone's centre is changed. Calls nest: each hiding needs its
    /// own restoring.
    /// </summary>
    public void FlexGrass(GroundRect zone, bool flex)
    {
        GetChunk(zone.X + zone.Width / 2, zone.Z + zone.Depth / 2)?.ChunkTerrain?.FlexGrass(zone, flex);
        OnFlexGrass?.Invoke(zone, flex);
    }

    /// <summary>Hides the grass under a box in every chunk that it touches.</summary>
    public void ClearGrass(Bounds area)
    {
        var zone = new GroundRect(area.Min.X, area.Min.Z, area.Size.X, area.Size.Z);
        foreach (var chunk in Chunks)
            if (chunk.Bounds.Expanded(1).Intersects(area))
                chunk.ChunkTerrain?.FlexGrass(zone, flex: true);
        OnFlexGrass?.Invoke(zone, true);
    }

    /// <summary>Shows the designer's zones and clear slots until the location is disposed.</summary>
    public void DrawGizmos()
    {
        var draw = new DebugDraw("location gizmos", width: 0.25f);
        UntilDisposed.Add(draw.Root.Destroy);
        Generator.Zones.DrawGizmos(draw);
        foreach (var slot in ClearSlots)
            draw.WireSphere(Color.White, slot.Position, slot.Radius);
    }

    /// <summary>Plays nothing for an empty id.</summary>
    public ISoundUnit? PlaySound(string id, Transform? follow = null) =>
        id == "" ? null : Manager.SoundManager?.PlaySound(id, follow);

    /// <summary>Index of the cell at a coordinate, in a row of cells centred on the origin. Halves round to even.</summary>
    internal static int CellOf(float coordinate, float cellSize, int count) =>
        MathF.Round(coordinate / cellSize + count * 0.5f - 0.5f).ToInt();

    void Generate()
    {
        var state = RandomSource.World.State;
        RandomSource.World.Seed(LocationModel.Seed);
        try
        {
            DecorationsRandom = new SinRandomModel("decor", LocationModel.Seed);
            CreateChunks();
            ObjectsCollection = UntilDisposed.Add(new LocationControllerObjectsCollection(LocationModel));
            BlockedSlots = new LocationControllerBlockedSlots(ObjectsCollection);
            GeneratorNoise = new LocationControllerGeneratorNoise(LocationModel);
            Generator = UntilDisposed.Add(new LocationControllerGenerator(this));
            Generator.Generate();
        }
        finally
        {
            // Otherwise every visit would replay the same "random" events.
            RandomSource.World.State = state;
        }
    }

    void CreateChunks()
    {
        Chunks = new LocationControllerChunk[Description.ChunksCountX, Description.ChunksCountZ];
        for (var z = 0; z < Description.ChunksCountZ; z++)
        for (var x = 0; x < Description.ChunksCountX; x++)
            Chunks[x, z] = UntilDisposed.Add(
                new LocationControllerChunk(Description, x, z, LocationContainer.LocationObject)
            );
    }

    void InitSunLight(float size)
    {
        var sun = Host.SunLightController;
        sun.LocationSize = size;
        if (World.Assets.Find<SunLightSystemData>(ViewDescription.SunLightSystemData) is { } data)
            sun.SunLightSystemData = data;
        if (ViewDescription.FixedSunLightSystemData != "")
            sun.SetFixedSunLight(ViewDescription.FixedSunLightSystemData);
    }

    void InitWorldSize(int size)
    {
        World.Graphics.Values.Set("_WorldSize", size);
        World.Graphics.Values.Set("_WorldSizeHalf", size / 2f);
    }

    void InitCameraEffects()
    {
        var camera = Host.LocationCamera;
        if (ViewDescription.LayerWetTexPath != "")
            UntilDisposed.Add(LocationContainer.ReflectionController).Init(Manager, ViewDescription, camera);
        if (ViewDescription.Snowfall)
            UntilDisposed.Add(LocationContainer.WeatherSnowSfx.Create(camera.Object).Destroy);
        if (!ViewDescription.DisableXRayCamera)
            UntilDisposed.Add(XRayReplacement.AttachTo(camera).Destroy);
    }
}
