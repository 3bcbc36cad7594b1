/*
 * Holds one vehicle's saved resources, inventories and paint, together with the driving values
 * that the scene reports. Fuel and dirt are kept twice: as exact amounts in fuelCached and
 * dirtCached, and as saved resources that follow in steps or on StoreFuelResource. Code that
 * changes the Fuel resource directly has to refresh the cache, as UseFuel does, or the next store
 * overwrites the change; dirt refreshes its cache through an event. Requests to the scene leave as
 * events, and the scene answers through the setters. A fuel behaviour exists only while an item
 * with an entry in FuelBehaviors lies in the fuel cell.
 */
using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Entities;
using Emberhold.Game.Model.Entities.Properties;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Model.Presentation;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Model.Vehicles;

/// <summary>A vehicle: its saved condition and cargo, and the driving state that the scene feeds it.</summary>
public sealed class TransportModel : LocationEntity
{
    /// <summary>
    /// DriveMagnitude reports anything smaller than this as exactly 0, so jitter at a standstill
    /// has no direction.
    /// </summary>
    const double MinDriveMagnitude = 0.001;

    readonly Vector3Property speed;
    readonly BoundsProperty bounds;
    readonly NonSerializableProperty<float> angularVelocity;
    readonly LimitedResource dirt;
    readonly IResource progress;
    readonly IResource grade;
    readonly IResource forwardSpeed;
    /// <summary>
    /// Null while the fuel cell is empty or its item has no entry in FuelBehaviors. It is tied to
    /// one stack, so a new stack needs a new behaviour.
    /// </summary>
    IFuelBehaviour? fuelBehaviour;
    double fuelCached;
    /// <summary>
    /// Reaches the saved resource only through StoreFuelResource, unlike fuel, which is also synced
    /// in steps.
    /// </summary>
    float dirtCached;

    public TransportModel(string id, EntityContext context, TransportDescription description, DataNode saved)
        : base(id, context, saved)
    {
        // Set before the saved parts are created, because the factory for the resources reads it.
        Description = description;
        UnlockModel = AddProperty(PropertyKeys.Unlock, new UnlockModel(description.UnlockDescription, Saved));
        Saved.String("id").Of(() => Id);
        PaintPattern = Saved.String("paint_pattern", description.DefaultPaintPattern).Of(() => PaintPattern);
        Resources = AddSaved("resources", node => new ResourceCollection(Description.Resources, node));
        PositionProperty = AddProperty(PropertyKeys.Position, new Vector3Property(default));
        bounds = AddProperty(PropertyKeys.Bounds, new BoundsProperty(default));
        speed = AddProperty("speed", new Vector3Property(default));
        angularVelocity = AddProperty("angular_velocity", new NonSerializableProperty<float>(0));
        Slots = AddInventories("slots", description.Slots);
        Inventories = AddInventories(PropertyKeys.Inventories, description.Inventories);

        // These ids have to exist in the "resources" node of the description, since the driving
        // code relies on them by name.
        Fuel = Resources.Get<LimitedResource>("motorcycle_fuel");
        dirt = Resources.Get<LimitedResource>("dirt");
        (Health, CurrentSelection) = (Resources["health"], Resources["current_selected"]);
        (progress, grade) = (Resources[description.ProgressResourceId], Resources[description.GradeResourceId]);
        forwardSpeed = Resources["forward_speed"];
        ReadCachedAmounts();

        // Dirt changed from outside has to reach the cache too, or the next StoreFuelResource
        // would put the old amount back.
        dirt.AmountChanged += (_, _, amount) => dirtCached = (float)amount;
        FuelCell.StackAdded += (cell, _) => BuildFuelBehaviour(cell.Stack);
        FuelCell.StackRemoved += (_, _) => fuelBehaviour = null;
        // A stack loaded from the save was in the cell before the handlers above were attached, so
        // its behaviour has to be built by hand.
        BuildFuelBehaviour(FuelCell.Stack);
    }

    public event Action<Vector3>? OnPositionChanged;

    /// <summary>Raised with Euler angles in degrees.</summary>
    public event Action<Vector3>? OnRotationChanged;

    public event Action? OnPaintChanged;

    public event Action? OnExhaustShot;

    /// <summary>Raised with the position and the yaw in degrees.</summary>
    public event Action<Vector3, float>? OnPositionReset;

    public TransportDescription Description { get; }

    public IResourceCollection Resources { get; }

    /// <summary>The cargo.</summary>
    public Inventories Inventories { get; }

    /// <summary>The paint cell and the fuel cell.</summary>
    public Inventories Slots { get; }

    public UnlockModel UnlockModel { get; }

    public CharacterModel? Driver { get; set; }

    public string PaintPattern { get; private set; }

    public IResource Health { get; }

    public IResource CurrentSelection { get; }

    public LimitedResource Fuel { get; }

    public int FuelMin => Description.RideFuelMin;

    /// <summary>
    /// The exact fuel. <see cref="Fuel"/> follows in steps, so that driving does not dirty the save every frame, but
    /// always lands on empty, full and the ride minimum.
    /// </summary>
    public double FuelCached
    {
        get => fuelCached;
        set
        {
            // Spending more than is left lands on exactly 0, so the equality test below sees the
            // empty tank and writes it at once.
            fuelCached = Math.Max(0, value);
            var difference = Math.Abs(Fuel.GetAmount() - fuelCached);
            var isAtMark = fuelCached == 0 || fuelCached == Fuel.Maximum || fuelCached == FuelMin;
            // With 50 saved and a step of 3, an amount of 48 stays in the cache, while 47 is 3
            // away and is written. Going from a saved 1 to 0 is written as well, although the
            // difference alone would be too small.
            if (difference > 0 && (isAtMark || difference >= Description.FuelSyncDelta))
                Fuel.SetAmount(fuelCached);
        }
    }

    public float DirtMaximum => (float)dirt.Maximum;

    public Vector3Property PositionProperty { get; }

    public Quaternion Rotation { get; private set; } = Quaternion.Identity;

    public Vector3 Velocity => speed.Value;

    public float AngularVelocity => angularVelocity.Value;

    public float InputTorque { get; private set; }

    public float InputSteer { get; private set; }

    public TransportDynamicParameters DynamicParamenters { get; } = new();

    public Curve TorqueFromSpeed => Context.References.CurveReferences.GetByKey("BikeTorqueFromSpeed");

    /// <summary>The speed times the forward component of the velocity; negative in reverse.</summary>
    public float DriveMagnitude
    {
        get
        {
            // Driving straight ahead at 5 gives 5 * 5 = 25, straight back gives -25, and sliding
            // sideways gives 0 at any speed.
            var magnitude = Velocity.Length() * Vector3.Dot(Velocity, Vector3.Transform(Vector3.UnitZ, Rotation));
            return Math.Abs(magnitude) < MinDriveMagnitude ? 0 : magnitude;
        }
    }

    /// <summary>
    /// Keeps the sign of DriveMagnitude, so reversing gives a negative value. It is not limited to
    /// 1.
    /// </summary>
    public float DriveSpeedNormalized => DriveMagnitude / (float)forwardSpeed.GetAmount();

    /// <summary>
    /// The two cells are told apart by index alone, so the inventory named by the description's
    /// Slots has to keep paint first and fuel second.
    /// </summary>
    IInventoryCell PaintCell => Slots.Cells[0];

    IInventoryCell FuelCell => Slots.Cells[1];

    /// <summary>
    /// Has to be called after changing saved state held in plain properties or inventories, as
    /// Paint and AddInventories do.
    /// </summary>
    public static void MarkChanged() => SavedFields.MarkChanged();

    public double AmountOf(string resourceId) => Resources[resourceId].GetAmount();

    /// <summary>
    /// The cache notices fuel running out during a drive, and the resource notices a tank that was
    /// emptied without a refresh of the cache.
    /// </summary>
    public bool HasFuel() => fuelCached > 0 && Fuel.GetAmount() > 0;

    /// <summary>
    /// Compares the saved amount, which during a drive can differ from FuelCached by less than one
    /// sync step. Exactly the minimum is enough.
    /// </summary>
    public bool AvailableRide() => Fuel.GetAmount() >= FuelMin;

    /// <summary>Writes the cached fuel and dirt to their resources.</summary>
    public void StoreFuelResource()
    {
        Fuel.SetAmount(fuelCached);
        dirt.SetAmount(dirtCached);
    }

    public bool CheckAvailableToFuel(IEntity player) => fuelBehaviour?.Check(player, this) == true;

    public void UseFuel(IEntity player)
    {
        if (fuelBehaviour is null)
            return;
        // The behaviour starts from the exact amounts, and what it changes in the resources is
        // read back afterwards. Without the store, reading back would return the fuel spent since
        // the last sync.
        StoreFuelResource();
        fuelBehaviour.Use(player, this);
        ReadCachedAmounts();
    }

    /// <summary>Applies damage scaled by "damage_reaction_modifier"; negative damage repairs.</summary>
    public void HitTransport(float damageForTransport)
    {
        var damage = AmountOf("damage_reaction_modifier") * damageForTransport;
        // The loss is capped at the health left, so health stops at 0: with a modifier of 0.5, a
        // hit of 40 becomes 20 and takes only 15 from a health of 15. A negative value passes the
        // cap and is added.
        Health.Add(-Math.Min(damage, Health.GetAmount()));
    }

    /// <summary>
    /// The limit itself already counts as broken.
    /// </summary>
    public bool IsBroken() => Health.GetAmount() <= AmountOf("hp_broken_limit");

    public float GetDirt() => dirtCached;

    /// <summary>
    /// Changes only the cache; the amount is saved with the next StoreFuelResource.
    /// </summary>
    public void SetDirt(float value) => dirtCached = Math.Clamp(value, 0, DirtMaximum);

    public int GetGrade() => grade.GetAmount().ToInt();

    /// <summary>
    /// Grade 0 stands for a vehicle not yet owned, and grade 1 is the first usable one.
    /// </summary>
    public bool IsLocked() => GetGrade() < 1;

    public bool IsUnlocked() => !IsLocked();

    public bool Available() => IsUnlocked();

    public float GetProgress() => (float)progress.GetAmount();

    /// <summary>
    /// Throws KeyNotFoundException if the upgrade table has no row for the current grade, so a
    /// table needs a row for each grade that is asked about, 0 included.
    /// </summary>
    public int GetNextGradeResourceAmountRequired() => Description.Grades[GetGrade()].RequiredResourceAmount.ToInt();

    public bool IsMaxGrade() => GetNextGradeResourceAmountRequired() == 0;

    /// <summary>
    /// The last grade is ruled out first, because its requirement of 0 would be met by a progress
    /// of 0. Otherwise progress equal to the requirement is enough.
    /// </summary>
    public bool CanMakeUpgrade() =>
        !IsMaxGrade() && Description.Grades[GetGrade()].RequiredResourceAmount <= GetProgress();

    public bool CurrentSelected() => CurrentSelection.GetAmount() > 0;

    public bool NotCurrentSelected() => !CurrentSelected();

    /// <summary>Returns whether this vehicle is the one ridden on the map.</summary>
    public bool CheckRide() => AmountOf("motorcycle_ride") > 0;

    /// <summary>
    /// Does nothing when the saved fuel is below the minimum; callers that need to know can ask
    /// AvailableRide first.
    /// </summary>
    public void Ride()
    {
        if (AvailableRide())
            Description.RideReward.Award(this);
    }

    public void Reset() => Description.HomeReward.Award(this);

    /// <summary>Buys the pattern named by the item in the paint cell, and uses up one of that item.</summary>
    public void ChangePaintPattern(IEntity player)
    {
        if (PaintCell.Stack is not { } stack || stack.GetAmount() <= 0)
            return;
        // The id of the item doubles as the id of the pattern.
        var pattern = Description.PaintPatterns[stack.Id];
        if (!pattern.Price.Check(player, Arguments.None))
            return;
        // The item is taken only after the price check, so a player who cannot pay keeps it.
        Slots.AddStackAmount(stack.Id, -1, 0, 0);
        Paint(player, pattern);
    }

    /// <summary>Buys a pattern; does nothing if the player cannot pay.</summary>
    public void ChangePaintPattern(IEntity player, string paintId)
    {
        var pattern = Description.PaintPatterns[paintId];
        if (pattern.Price.Check(player, Arguments.None))
            Paint(player, pattern);
    }

    public void CallPaintChanged() => OnPaintChanged?.Invoke();

    public void SetPosition(Vector3 position)
    {
        PositionProperty.Value = position;
        OnPositionChanged?.Invoke(position);
    }

    /// <summary>Stores the rotation that the scene reports, without an event.</summary>
    public void SetRotation(Quaternion rotation) => Rotation = rotation;

    /// <summary>Asks the scene to turn the vehicle. <see cref="Rotation"/> changes once the scene reports back.</summary>
    public void SetRotation(Vector3 eulerAngles) => OnRotationChanged?.Invoke(eulerAngles);

    public void SetVelocity(Vector3 velocity) => speed.Value = velocity;

    public void SetAngularVelocity(float value) => angularVelocity.Value = value;

    public void SetBounds(Bounds value) => bounds.Value = value;

    public void SetControls(float inputTorque, float inputSteer) =>
        (InputTorque, InputSteer) = (inputTorque, inputSteer);

    public void ExhaustShot() => OnExhaustShot?.Invoke();

    /// <summary>
    /// Sets position and rotation at once and raises only OnPositionReset, so listeners to
    /// OnPositionChanged do not hear of the jump.
    /// </summary>
    public void ResetPosition(Vector3 position, float yaw)
    {
        PositionProperty.Value = position;
        Rotation = Angles.ToRotation(0, yaw, 0);
        OnPositionReset?.Invoke(position, yaw);
    }

    Inventories AddInventories(string key, string inventoryId)
    {
        var inventories = AddSaved(key, static node => new Inventories(null, node));
        // A part that came from the save is kept; adding another would give the vehicle a second
        // inventory. The id from the description therefore matters only for a vehicle saved
        // without one.
        if (inventories.InventoryParts.Count == 0)
            inventories.AddPart(inventoryId);
        inventories.InventoryChanged += _ => MarkChanged();
        return inventories;
    }

    void ReadCachedAmounts() => (fuelCached, dirtCached) = (Fuel.GetAmount(), (float)dirt.GetAmount());

    void BuildFuelBehaviour(IInventoryStack? stack)
    {
        // Cleared first, so that an item without an entry does not leave the behaviour of the
        // previous stack in place.
        fuelBehaviour = null;
        if (stack is null || !Description.FuelBehaviors.ContainsKey(stack.Id))
            return;
        var node = Description.FuelBehaviors.GetNode(stack.Id);
        fuelBehaviour = FactoryManager.Factory.Build<IFuelBehaviour>(node.GetString("type"), node, stack);
    }

    /// <summary>
    /// Pays without checking, so callers have to check the price first. The pattern is set before
    /// the event, so that handlers read the new one.
    /// </summary>
    void Paint(IEntity player, PaintPatternDescription pattern)
    {
        pattern.Price.Pay(player, Arguments.None);
        PaintPattern = pattern.Id;
        MarkChanged();
        CallPaintChanged();
    }
}

/// <summary>The forces on a vehicle's wheels.</summary>
public sealed class TransportDynamicParameters
{
    public event Action<TransportDynamicParameters>? OnParametersChanged;

    public float SteerAngle { get; private set; }

    public float Torque { get; private set; }

    public float BreakTorque { get; private set; }

    /// <summary>
    /// All three values are set before the single event, so handlers never see a mix of old and new
    /// forces.
    /// </summary>
    public void SetParameters(float steerAngle, float torque, float breakTorque)
    {
        (SteerAngle, Torque, BreakTorque) = (steerAngle, torque, breakTorque);
        CallOnParametersChanged();
    }

    public void CallOnParametersChanged() => OnParametersChanged?.Invoke(this);
}
