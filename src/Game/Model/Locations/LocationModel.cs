using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Actions;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Construction;
using Emberhold.Game.Model.Entities;
using Emberhold.Game.Model.Entities.Collections;
using Emberhold.Game.Model.Locations.Bushes;
using Emberhold.Game.Model.Locations.Campfires;
using Emberhold.Game.Model.Locations.Gathering;
using Emberhold.Game.Model.Locations.Loot;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Persistence;

namespace Emberhold.Game.Model.Locations;

/// <summary>The saved state of a location: characters, objects and triggers.</summary>
public sealed partial class LocationModel : Entity
{
    readonly OrderedDictionary<string, Vector3> pointsOfInterest;
    readonly OrderedDictionary<string, bool> triggers;
    readonly Dictionary<string, List<CharacterModel>> parties = [];

    /// <param name="id">The description id.</param>
    /// <param name="saved">Empty for a new location, which then needs <see cref="Init"/>.</param>
    public LocationModel(string id, EntityContext context, DataNode saved)
        : base(id, context)
    {
        Description = context.References.Locations[id];
        pointsOfInterest = saved
            .TryGetNode("points_of_interest")
            .ToMap(static (points, id) => points.GetFloatList(id).GetVector3());
        triggers = saved.TryGetNode("triggers").ToMap(static (triggers, id) => triggers.GetBool(id));
        Version = saved.GetInt("version");
        var seed = Description.Seed == -1 ? RandomSource.World.Range(0, int.MaxValue) : Description.Seed;
        Seed = saved.GetInt("seed", seed);
        NoiseShiftA = saved.GetLeadingVector3("noise_shift_a", Description.GenerateNoiseShiftA(this));
        NoiseScaleA = saved.GetFloat("noise_scale_a", Description.GenerateNoiseScaleA(this));
        NoiseShiftB = saved.GetLeadingVector3("noise_shift_b", Description.GenerateNoiseShiftB(this));
        NoiseScaleB = saved.GetFloat("noise_scale_b", Description.GenerateNoiseScaleB(this));
        NoiseShiftC = saved.GetLeadingVector3("noise_shift_c", Description.GenerateNoiseShiftC(this));
        NoiseScaleC = saved.GetFloat("noise_scale_c", Description.GenerateNoiseScaleC(this));

        Characters = AddProperty("characters", new Characters(this, context, saved.TryGetNode("characters")));
        foreach (var character in Characters)
        foreach (var party in character.Parties)
            GetOrCreateParty(party).Add(character);
        LegacyLootMirrorReconciler.Reconcile(saved, context.References.LootObjects.ContainsKey);
        LocationObjects = AddProperty(
            "location_objects",
            new LocationObjects(this, context, saved.TryGetNode("location_objects"))
        );
        LootObjects = AddProperty("loot_objects", new LootObjects(this, saved.TryGetNode("loot_objects")));
        ResourceObjects = AddProperty(
            "resource_objects",
            new ResourceObjects(this, saved.TryGetNode("resource_objects"))
        );
        BushObjects = AddProperty("bush_objects", new BushObjects(this, saved.TryGetNode("bush_objects")));
        Campfires = AddProperty("campfires", new LocationCampfiresCollection(this, saved.TryGetNode("campfires")));
        Actions = AddProperty("actions", new LocationEntityActions());
        ControlActions = AddProperty("location_control_actions", new LocationEntityActions());

        Builder = AddProperty(
            "builder",
            new BuilderModel(
                Description.GridSizeX,
                Description.GridSizeZ,
                context,
                saved.TryGetNode("builder"),
                Description.BuilderGridType
            )
        );
        ReportLostFurniture(saved);
        HysteresisZone = new HysteresisZoneLocationObject(
            new Vector2(Description.MaxBorderX, Description.MaxBorderZ),
            Description.LeaveBorder
        );
        LastUpdate = saved.GetDouble("last_update");
        Resources = AddProperty(
            "resources",
            new ResourceCollection(Description.Resources, saved.TryGetNode("resources"))
        );
        SbyteDataItems = new SbyteDataItems(saved.TryGetNode("sbyte_data"));
        IntDataItems = new IntDataItems(saved.TryGetNode("int_data"));
        FloatDataItems = new FloatDataItems(saved.TryGetNode("float_data"));
        VectorDataItems = new VectorDataItems(saved.TryGetNode("vector_data"));
        if (context.HasPlayer)
            Builder.UpdateBrokenBuildings(context.Player, this);
        ProcessUnprocessedPlayerCorpses();
        ClearDeadCharacters();
    }

    /// <summary>Raised with the id and value on every write, even if unchanged.</summary>
    public event Action<string, bool>? TriggerChanged;

    public LocationDescription Description { get; }

    /// <summary>The description version that the location was generated from.</summary>
    public int Version { get; private set; }

    /// <summary>Terrain generation seed.</summary>
    public int Seed { get; }

    public Vector3 NoiseShiftA { get; }

    public float NoiseScaleA { get; }

    public Vector3 NoiseShiftB { get; }

    public float NoiseScaleB { get; }

    public Vector3 NoiseShiftC { get; }

    public float NoiseScaleC { get; }

    public Characters Characters { get; }

    public LocationObjects LocationObjects { get; }

    public LootObjects LootObjects { get; }

    public ResourceObjects ResourceObjects { get; }

    public BushObjects BushObjects { get; }

    public LocationCampfiresCollection Campfires { get; }

    public HysteresisZoneLocationObject HysteresisZone { get; }

    /// <summary>The main action runner.</summary>
    public LocationEntityActions Actions { get; }

    /// <summary>The runner of the use and attack loops that the player's buttons start.</summary>
    public LocationEntityActions ControlActions { get; }

    /// <summary>Location-scoped numeric resources.</summary>
    public IResourceCollection Resources { get; }

    public SbyteDataItems SbyteDataItems { get; }

    public IntDataItems IntDataItems { get; }

    public FloatDataItems FloatDataItems { get; }

    public VectorDataItems VectorDataItems { get; }

    /// <summary>Time of generation or of the last building update.</summary>
    public double LastUpdate { get; private set; }

    /// <summary>Returns a location flag, such as an opened gate; false if unset.</summary>
    public bool CheckTrigger(string id) => triggers.GetValueOrDefault(id);

    public void SetTrigger(string id, bool value)
    {
        triggers[id] = value;
        CryptoManager.MarkDirtyAndBumpVersion();
        GameRoot.Current.AnalyticsManager?.BunkerTrigger(id);
        CallTriggerChange(id, value);
    }

    public void CallTriggerChange(string id, bool value) => TriggerChanged?.Invoke(id, value);

    public void RemoveTrigger(string id)
    {
        triggers.Remove(id);
        CryptoManager.MarkDirtyAndBumpVersion();
    }

    public bool CheckPointOfInterest(string id) => pointsOfInterest.ContainsKey(id);

    /// <summary>Throws if the point is not set.</summary>
    public Vector3 GetPointOfInterest(string id) => pointsOfInterest[id];

    public void AddPointOfInterest(string id, Vector3 position)
    {
        pointsOfInterest[id] = position;
        CryptoManager.MarkDirtyAndBumpVersion();
    }

    /// <summary>Stops both runners. The scene leaves when the control runner reports Stopped on the next tick.</summary>
    public void Leave()
    {
        Actions.Stop();
        ControlActions.Stop();
        HysteresisZone.Clear();
    }

    public void SetVersion(int version) => Version = version;

    public override void Serialize(ISerializeWriter writer)
    {
        writer.WriteDictionaryStart();
        writer.WriteKeyValue("seed", Seed);
        writer.WriteKeyValue("noise_shift_a", NoiseShiftA);
        writer.WriteKeyValue("noise_scale_a", NoiseScaleA);
        writer.WriteKeyValue("noise_shift_b", NoiseShiftB);
        writer.WriteKeyValue("noise_scale_b", NoiseScaleB);
        writer.WriteKeyValue("noise_shift_c", NoiseShiftC);
        writer.WriteKeyValue("noise_scale_c", NoiseScaleC);
        writer.WriteKeyValue("location_objects", LocationObjects);
        writer.WriteKeyValue("loot_objects", LootObjects);
        writer.WriteKeyValue("triggers", triggers);
        writer.WriteKeyValue("resource_objects", ResourceObjects);
        writer.WriteKeyValue("bush_objects", BushObjects);
        writer.WriteKeyValue("campfires", Campfires);
        writer.WriteKeyValue("characters", Characters);
        writer.WriteKeyValue("builder", Builder);
        writer.WriteKeyValue("last_update", LastUpdate);
        writer.WriteKeyValue("version", Version);
        if (IsNewlyGenerated)
            writer.WriteKeyValue("spawn_pending", true);
        writer.WriteKeyValue("points_of_interest", pointsOfInterest);
        writer.WriteKeyValue("resources", Resources);
        writer.WriteKeyValue("sbyte_data", SbyteDataItems);
        writer.WriteKeyValue("int_data", IntDataItems);
        writer.WriteKeyValue("float_data", FloatDataItems);
        writer.WriteKeyValue("vector_data", VectorDataItems);
        writer.WriteDictionaryEnd();
    }

    /// <summary>A new or emptied home has no furniture either, but only a damaged save lacks the list itself.</summary>
    void ReportLostFurniture(DataNode saved)
    {
        var builder = saved.TryGetNode("builder");
        if (Id == "home" && saved.ContainsKey("last_update") && !builder.TryGetNode("furnitures").ContainsKey("items"))
            AnalyticsService.TrackException(
                new InvalidDataException(
                    $"No furniture on home location! ({!saved.ContainsKey("builder")}, {builder.ContainsKey("furnitures")}, 0)"
                )
            );
    }
}
