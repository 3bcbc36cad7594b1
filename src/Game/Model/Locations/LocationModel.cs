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

namespace Emberhold.Game.Model.Locations;

/// <summary>The saved state of a location: characters, objects and triggers.</summary>
public sealed partial class LocationModel : Entity
{
    public const string HomeId = "home";

    readonly OrderedDictionary<string, Vector3> pointsOfInterest;
    readonly OrderedDictionary<string, bool> triggers;
    readonly Dictionary<string, List<CharacterModel>> parties = [];

    /// <param name="id">The description id.</param>
    /// <param name="saved">Empty for a new location, which then needs <see cref="Init"/>.</param>
    public LocationModel(string id, EntityContext context, DataNode saved)
        : base(id, context, saved)
    {
        Description = context.References.Locations[id];
        Saved.Order(
            "seed noise_shift_a noise_scale_a noise_shift_b noise_scale_b noise_shift_c noise_scale_c location_objects "
                + "loot_objects triggers resource_objects bush_objects campfires characters builder last_update version "
                + "spawn_pending points_of_interest"
        );
        pointsOfInterest = Saved.VectorMap("points_of_interest").Value;
        triggers = Saved
            .Map("triggers", static (values, id) => values.GetBool(id), static (to, value) => to.WriteValue(value))
            .Value;
        Version = Saved.Int("version").Of(() => Version);
        Saved.Bool("spawn_pending").Optional().Of(() => IsNewlyGenerated);
        var seed = Description.Seed == -1 ? RandomSource.World.Range(0, int.MaxValue) : Description.Seed;
        Seed = Saved.Int("seed", seed).Value;
        NoiseShiftA = Saved.Vector("noise_shift_a", Description.GenerateNoiseShiftA(this)).Value;
        NoiseScaleA = Saved.Float("noise_scale_a", Description.GenerateNoiseScaleA(this)).Value;
        NoiseShiftB = Saved.Vector("noise_shift_b", Description.GenerateNoiseShiftB(this)).Value;
        NoiseScaleB = Saved.Float("noise_scale_b", Description.GenerateNoiseScaleB(this)).Value;
        NoiseShiftC = Saved.Vector("noise_shift_c", Description.GenerateNoiseShiftC(this)).Value;
        NoiseScaleC = Saved.Float("noise_scale_c", Description.GenerateNoiseScaleC(this)).Value;

        Characters = AddSaved("characters", node => new Characters(this, Context, node));
        foreach (var character in Characters)
        foreach (var party in character.Parties)
            GetOrCreateParty(party).Add(character);
        LegacyLootMirrorReconciler.Reconcile(saved, context.References.LootObjects.ContainsKey);
        LocationObjects = AddSaved("location_objects", node => new LocationObjects(this, Context, node));
        LootObjects = AddSaved("loot_objects", node => new LootObjects(this, node));
        ResourceObjects = AddSaved("resource_objects", node => new ResourceObjects(this, node));
        BushObjects = AddSaved("bush_objects", node => new BushObjects(this, node));
        Campfires = AddSaved("campfires", node => new LocationCampfiresCollection(this, node));
        Actions = AddProperty("actions", new LocationEntityActions());
        ControlActions = AddProperty("location_control_actions", new LocationEntityActions());

        Builder = AddSaved(
            "builder",
            node => new BuilderModel(
                Description.GridSizeX,
                Description.GridSizeZ,
                Context,
                node,
                Description.BuilderGridType
            )
        );
        ReportLostFurniture(saved);
        HysteresisZone = new HysteresisZoneLocationObject(
            new Vector2(Description.MaxBorderX, Description.MaxBorderZ),
            Description.LeaveBorder
        );
        LastUpdate = Saved.Double("last_update").Of(() => LastUpdate);
        Resources = AddSaved("resources", node => new ResourceCollection(Description.Resources, node));
        SbyteDataItems = Saved.Part("sbyte_data", static node => new SbyteDataItems(node));
        IntDataItems = Saved.Part("int_data", static node => new IntDataItems(node));
        FloatDataItems = Saved.Part("float_data", static node => new FloatDataItems(node));
        VectorDataItems = Saved.Part("vector_data", static node => new VectorDataItems(node));
        Place(Characters);
        Place(LocationObjects);
        Place(LootObjects);
        Place(ResourceObjects);
        Place(BushObjects);
        Place(Campfires);
        (Builder.Foundaments.Location, Builder.Walls.Location, Builder.Furnitures.Location) = (this, this, this);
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

    /// <summary>The fire at which the player can cook, or null.</summary>
    public Vector3? FirePosition => Description.Fire ?? Campfires.FirstOrDefault()?.Position;

    public HysteresisZoneLocationObject HysteresisZone { get; }

    /// <summary>The main action runner.</summary>
    public LocationEntityActions Actions { get; }

    /// <summary>The runner of the use and attack loops that the player's buttons start.</summary>
    public LocationEntityActions ControlActions { get; }

    /// <summary>The context in which the location's objects run their resolvers.</summary>
    public BattleContext BattleContext => field ??= new((Player)Context.Player, this);

    /// <summary>Location-scoped numeric resources.</summary>
    public IResourceCollection Resources { get; }

    public SbyteDataItems SbyteDataItems { get; }

    public IntDataItems IntDataItems { get; }

    public FloatDataItems FloatDataItems { get; }

    public VectorDataItems VectorDataItems { get; }

    /// <summary>Time of generation or of the last building update.</summary>
    public double LastUpdate { get; private set; }

    /// <summary>Never saved.</summary>
    public PlayerNoise? LastPlayerNoise { get; private set; }

    /// <summary>Lets enemies hear the player.</summary>
    /// <param name="radius">In metres, such as <see cref="PlayerNoise.Blow"/>.</param>
    public void MakePlayerNoise(Vector3 position, float radius) =>
        LastPlayerNoise = new PlayerNoise(position, radius, Context.TsNow.PlayClock.Now);

    /// <summary>Returns a location flag, such as an opened gate; false if unset.</summary>
    public bool CheckTrigger(string id) => triggers.GetValueOrDefault(id);

    /// <summary>True while the player raids the base of this location.</summary>
    public bool IsSiege => CheckTrigger("siege");

    /// <summary>The attack that is under way, or null.</summary>
    public LocationAttackDescription? CurrentAttack =>
        Description.Attack is { } attack && attack.Requirement.Check(this) ? attack : null;

    /// <summary>The announced attack, or null. It stays announced while it is under way.</summary>
    public LocationAttackDescription? NextAttack =>
        Description.Attack is { Approach: { } approach } attack && approach.Check(this) ? attack : null;

    public void SetTrigger(string id, bool value)
    {
        triggers[id] = value;
        SavedFields.MarkChanged();
        GameRoot.Current.AnalyticsManager?.BunkerTrigger(id);
        CallTriggerChange(id, value);
    }

    public void CallTriggerChange(string id, bool value) => TriggerChanged?.Invoke(id, value);

    public void RemoveTrigger(string id)
    {
        triggers.Remove(id);
        SavedFields.MarkChanged();
    }

    public bool CheckPointOfInterest(string id) => pointsOfInterest.ContainsKey(id);

    /// <summary>Throws if the point is not set.</summary>
    public Vector3 GetPointOfInterest(string id) => pointsOfInterest[id];

    public void AddPointOfInterest(string id, Vector3 position)
    {
        pointsOfInterest[id] = position;
        SavedFields.MarkChanged();
    }

    /// <summary>Stops both runners. The scene leaves when the control runner reports Stopped on the next tick.</summary>
    public void Leave()
    {
        Actions.Stop();
        ControlActions.Stop();
        HysteresisZone.Clear();
    }

    public void SetVersion(int version) => Version = version;

    /// <summary>Lets the objects of a collection answer their events while they are in it.</summary>
    void Place<T>(IndexedCollection<T> objects)
        where T : class, IIndexed, ILocationObject
    {
        foreach (var placed in objects)
            placed.Events.Location = this;
        objects.Added += added => added.Events.Location = this;
        objects.Removed += removed => removed.Events.Location = null;
    }

    /// <summary>A new or emptied home has no furniture either, but only a damaged save lacks the list itself.</summary>
    void ReportLostFurniture(DataNode saved)
    {
        var builder = saved.TryGetNode("builder");
        if (Id == HomeId && saved.ContainsKey("last_update") && !builder.TryGetNode("furnitures").ContainsKey("items"))
            AnalyticsService.TrackException(
                new InvalidDataException(
                    $"No furniture on home location! ({!saved.ContainsKey("builder")}, {builder.ContainsKey("furnitures")}, 0)"
                )
            );
    }
}
