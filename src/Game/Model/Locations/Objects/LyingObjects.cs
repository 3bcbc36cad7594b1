/*
 * Models objects that have a place in the location, and builds triggers, traps and doors on top by
 * inheritance. Each constructor reads its own values from the saved node and registers them as
 * properties under the same keys, after its base constructor has run. Code that holds only an
 * ILocationObject can thus read them by key, while the typed getters serve code that knows the
 * class. Place moves an object, and changes of position or rotation mark the saved fields as
 * changed.
 */
using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Model.Entities;
using Emberhold.Game.Model.Entities.Properties;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Model.Locations.Objects;

/// <summary>An object with a saved position, such as a thrown spear.</summary>
public class LyingObjectModel : LocationObjectModel
{
    readonly Vector3Property position;
    readonly Vector3Property rotation;

    public LyingObjectModel(string uid, EntityContext context, LocationObjectDescription description, DataNode saved)
        : base(uid, context, description, saved)
    {
        // Must come before the bounds, which are computed from Position and so need this field
        // set.
        position = AddProperty("position", new Vector3Property(saved.GetVector3("position")));
        rotation = AddProperty("rotation", new Vector3Property(saved.GetVector3("rotation")));
        // The bounds are fixed at the initial position.
        AddProperty("bounds", new BoundsProperty(new Bounds(Position, Vector3.Zero)));
        // Subscribed only after the saved values are in, so reading them raises no change mark
        // through these handlers.
        position.Changed += MarkChanged;
        rotation.Changed += MarkChanged;
    }

    public Vector3 Position => position.Value;

    /// <summary>Euler angles in degrees.</summary>
    public Vector3 Rotation => rotation.Value;

    /// <summary>
    /// Example: an object loaded at (2, 0, 3) and then placed at (5, 0, 3) still has zero-size
    /// bounds at (2, 0, 3).
    /// </summary>
    public Bounds Bounds => Get<BoundsProperty>("bounds").Value;

    /// <summary>
    /// Sealed, so every subclass moves the same way. It writes into the existing properties rather
    /// than replacing them, which keeps the Changed handlers attached.
    /// </summary>
    public sealed override void Place(Vector3 position, Vector3 rotation)
    {
        this.position.Value = position;
        this.rotation.Value = rotation;
    }

    static void MarkChanged(IProperty property) => SavedFields.MarkChanged();
}

/// <summary>An object bound to a location trigger.</summary>
public class TriggerReferenceLocationObjectModel : LyingObjectModel
{
    readonly StringProperty triggerId;

    public TriggerReferenceLocationObjectModel(
        string uid,
        EntityContext context,
        LocationObjectDescription description,
        DataNode saved
    )
        : base(uid, context, description, saved) =>
        triggerId = AddProperty("trigger_id", new StringProperty(saved.GetString("trigger_id")));

    public string TriggerId => triggerId.Value;
}

public sealed class TrapLocationObjectModel : TriggerReferenceLocationObjectModel
{
    public TrapLocationObjectModel(
        string uid,
        EntityContext context,
        LocationObjectDescription description,
        DataNode saved
    )
        : base(uid, context, description, saved)
    {
        AddProperty("trap_id", new StringProperty(saved.GetString("trap_id")));
        AddProperty("collider", new Vector2Property(saved.GetVector2("collider")));
        AddProperty("effect", new Vector2Property(saved.GetVector2("effect")));
    }

    /// <summary>
    /// The key and property type must match those in the constructor, or the lookup fails.
    /// </summary>
    public string TrapId => Get<StringProperty>("trap_id").Value;

    /// <summary>Size of the area that springs the trap.</summary>
    public Vector2 ColliderSize => Get<Vector2Property>("collider").Value;

    public Vector2 EffectShapeSize => Get<Vector2Property>("effect").Value;
}

/// <summary>A door opened by a trigger, with the roof of the room behind it.</summary>
public class TriggerDoorObjectModel : TriggerReferenceLocationObjectModel
{
    public TriggerDoorObjectModel(
        string uid,
        EntityContext context,
        LocationObjectDescription description,
        DataNode saved
    )
        : base(uid, context, description, saved) =>
        AddProperty("roof_id", new StringProperty(saved.GetString("roof_id")));

    public string RoofId => Get<StringProperty>("roof_id").Value;
}

/// <summary>A door with an unlock price.</summary>
public sealed class LockedTriggerDoorObjectModel : TriggerDoorObjectModel
{
    public LockedTriggerDoorObjectModel(
        string uid,
        EntityContext context,
        LocationObjectDescription description,
        DataNode saved
    )
        : base(uid, context, description, saved) =>
        AddProperty("price_id", new StringProperty(saved.GetString("price_id")));

    /// <summary>
    /// The key equals PropertyKeys.PriceId, so code without this type can read the same value
    /// through GetValue.
    /// </summary>
    public string PriceId => Get<StringProperty>("price_id").Value;
}
