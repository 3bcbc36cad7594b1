/*
 * Models the containers of a location and the collection that creates them. LootObjects.Create
 * builds a model from a description id, has Init give it an inventory and award the creation
 * reward, and only then adds it to the collection. A model keeps two positions: Place sets the
 * saved one, SetPosition the actual one that Position returns, and neither call changes the other.
 * The radius, use position and waypoints are set by separate calls after construction and stay out
 * of the save.
 */
using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Geometry;
using Emberhold.Game.Model.Entities;
using Emberhold.Game.Model.Entities.Collections;
using Emberhold.Game.Model.Entities.Properties;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Model.Locations.Loot;

/// <summary>A chest, crate or other container in a location.</summary>
public sealed class LootObjectModel : LocationObjectModel
{
    public const string UidPrefix = "loot_";

    readonly LootObjectDescription lootDescription;
    readonly Vector3Property savedPosition;
    readonly Vector3Property savedRotation;
    readonly ActualProperty<Vector3> actualPosition;
    readonly IntProperty templateIndex;

    /// <param name="saved">Empty for a new container, which then needs <see cref="Init"/>.</param>
    public LootObjectModel(string uid, EntityContext context, LocationObjectDescription description, DataNode saved)
        : base(UidPrefix + uid, context, description, saved)
    {
        lootDescription = context.References.LootObjects[description.Id];
        // The lambda reads the field when it is invoked, not here: the field is still unassigned
        // while the property is being built, so nothing may invoke it before the assignment
        // completes.
        savedPosition = AddProperty(
            PropertyKeys.Position,
            new Vector3Property(Saved.Vector("position").Of(() => savedPosition!.Value))
        );
        savedRotation = AddProperty(
            PropertyKeys.Rotation,
            new Vector3Property(Saved.Vector("rotation").Of(() => savedRotation!.Value))
        );
        var variants = context.References.LootObjectViews[description.Id].Templates.Count;
        // The draw happens on each construction, even when the saved data already holds a
        // "prefab_index", so loading a container uses the "loot_prefabs" generator too.
        var variant = context.Player.Randoms()["loot_prefabs"].GetInt(variants, advance: true);
        templateIndex = AddProperty(
            PropertyKeys.TemplateIndex,
            new IntProperty(Saved.Int("prefab_index", variant).Of(() => TemplateIndex))
        );
        UnlockModel = AddProperty(PropertyKeys.Unlock, new UnlockModel(lootDescription.UnlockDescription, Saved));
        Inventories = AddSaved<IInventories>(PropertyKeys.Inventories, node => new Inventories(this, node));
        // A change inside an inventory sets no property of this model, so it has to be reported to
        // the save explicitly.
        Inventories.InventoryChanged += static _ => SavedFields.MarkChanged();
        actualPosition = AddProperty(PropertyKeys.ActualPosition, new ActualProperty<Vector3>(default));
        AddProperty(PropertyKeys.Bounds, new ActualProperty<Bounds>(default));
    }

    public IInventories Inventories { get; }

    public UnlockModel UnlockModel { get; }

    /// <inheritdoc cref="LootObjectDescription.IsHidden"/>
    public bool IsHidden => lootDescription.IsHidden;

    /// <summary>The position that the scene reports; not saved.</summary>
    public Vector3 Position => actualPosition.Value;

    /// <summary>Index into the view's templates.</summary>
    public int TemplateIndex => templateIndex.Value;

    /// <summary>
    /// Like InitedRadius, this is a plain property that is not saved. Both read as zero until
    /// InitUsePosition and InitRadius are called.
    /// </summary>
    public Vector3 InitedUsePosition { get; private set; }

    public float InitedRadius { get; private set; }

    /// <summary>
    /// Tests only the requirement of the "unlock" description against the given location; it does
    /// not ask whether the container is already open.
    /// </summary>
    public bool CanUnlock(IEntity location) => UnlockModel.Description.UnlockRequirement.Check(location);

    /// <summary>
    /// Expects the uid without the prefix, as the constructor does: "3" becomes "loot_3", while
    /// "loot_3" would become "loot_loot_3".
    /// </summary>
    public override void SetUId(string uid) => UId = UidPrefix + uid;

    /// <summary>Gives a new container its inventory and fills it.</summary>
    public override void Init(IEntity location)
    {
        // Inventories restored from saved data are dropped first. The new one must be in place
        // before the reward below is awarded, because that reward fills it.
        Inventories.RemoveInventories();
        Inventories.AddInventory(new Inventory(this, 0, Context.References.Inventories[lootDescription.InventoryId]));
        var arguments = Context.Player.CreationArguments(location);
        // The reward receives the container both as the awarded entity and as this argument, so
        // nested rules that act on another entity can still reach it.
        arguments["location_object"] = this;
        lootDescription.CreationReward.Award(this, arguments);
    }

    public override void Place(Vector3 position, Vector3 rotation)
    {
        savedPosition.Value = position;
        savedRotation.Value = rotation;
    }

    /// <summary>
    /// The point is put on the ground before it is stored, so Position can differ from the point
    /// passed in. Until the first call Position is the zero vector.
    /// </summary>
    public void SetPosition(Vector3 position) => actualPosition.Value = position.OnGround();

    public void InitRadius(float radius) => InitedRadius = radius;

    public void InitUsePosition(Vector3 position) => InitedUsePosition = position;

    /// <summary>Stores the points where a pet digs. They are copied, because the model outlives the scene.</summary>
    public void SetWaypoints(IEnumerable<Transform> waypoints) =>
        SetProperty(
            PropertyKeys.Waypoints,
            new NonSerializableProperty<Vector3[]>([.. waypoints.Select(point => point.Position)])
        );

    public override void Serialize(ISerializeWriter writer) => Saved.Write(writer);
}

public sealed class LootObjects(IEntity location, DataNode saved) : IndexedCollection<LootObjectModel>(location, saved)
{
    /// <summary>Builds, fills and adds a container. Throws if the id is unknown.</summary>
    /// <param name="initData">Initial state in save format, such as the position.</param>
    public LootObjectModel Create(string descriptionId, DataNode? initData = null)
    {
        var loot =
            BuildItem(GetNextStringIndex(), descriptionId, initData ?? EmptyRaw.Default)
            ?? throw new KeyNotFoundException($"There is no loot object '{descriptionId}'.");
        // Init runs before AddItem, so a creation reward that walks the location's containers does
        // not meet this one yet, and a reward that throws leaves no half-filled container in the
        // collection.
        loot.Init(Location);
        AddItem(loot);
        return loot;
    }

    /// <summary>
    /// Returns null unless the id is in all three tables. The constructor indexes the loot and view
    /// tables directly, so these checks keep it from failing on an incomplete record.
    /// </summary>
    protected override LootObjectModel? BuildItem(string uid, string descriptionId, DataNode saved)
    {
        var references = Location.Context.References;
        return
            references.LocationObjectDescriptions.TryGetValue(descriptionId, out var description)
            && references.LootObjects.ContainsKey(descriptionId)
            && references.LootObjectViews.ContainsKey(descriptionId)
            ? new LootObjectModel(uid, Location.Context, description, saved)
            : null;
    }

    protected override string GetItemId(LootObjectModel item) => item.Id;

    protected override string GetDescriptionId(LootObjectModel item) => item.Id;
}
