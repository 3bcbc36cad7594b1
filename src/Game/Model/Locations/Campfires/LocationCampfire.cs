using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Entities;
using Emberhold.Game.Model.Entities.Collections;
using Emberhold.Game.Model.Entities.Properties;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Rules;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Model.Locations.Campfires;

public sealed class LocationCampfireDescription(string id, DataNode node) : Description(id)
{
    /// <summary>Awarded to a character that enters the burning fire's area, or is inside when it is lit.</summary>
    [DslField("enter_reward"), DslEntityScope(EntityScope.Character)]
    public IReward EnterTriggerReward { get; } = node.GetDescription<IReward>("enter_reward");

    /// <summary>Awarded to a character that leaves the burning fire's area, or is inside when it goes out.</summary>
    [DslField("leave_reward"), DslEntityScope(EntityScope.Character)]
    public IReward LeaveTriggerReward { get; } = node.GetDescription<IReward>("leave_reward");

    [DslEntityScope(EntityScope.Player)]
    public IPrice StartPrice { get; } = node.GetDescription<IPrice>("start_price");

    /// <summary>Burn time in seconds.</summary>
    public double Duration { get; } = node.GetDouble("duration");
}

public delegate void LocationCampfireHandler(LocationCampfire campfire);

/// <summary>A fireplace that burns for a fixed time after the player pays for it. Only the lighting time is saved.</summary>
public sealed class LocationCampfire : LocationEntity, IIndexed
{
    readonly Vector3Property position;
    readonly BoundsProperty bounds;

    // Time of the play clock; 0 if the fire has never been lit.
    readonly SavedField<double> litAt;

    public LocationCampfire(LocationCampfireDescription description, EntityContext context, DataNode saved)
        : base(description.Id, context, saved)
    {
        Description = description;
        litAt = Saved.Double("ts");
        bounds = AddProperty(PropertyKeys.Bounds, new BoundsProperty(default));
        position = AddProperty(PropertyKeys.Position, new Vector3Property(default));
    }

    /// <summary>Raised when the fire is lit.</summary>
    public event LocationCampfireHandler? Enabled;

    public override string LocationObjectId => "location_campfire";

    public LocationCampfireDescription Description { get; }

    public Vector3 Position => position.Value;

    /// <summary>Returns whether the fire is burning.</summary>
    public bool Check() => litAt.Value > 0 && Context.TsNow.PlayClock.Now <= litAt.Value + Description.Duration;

    /// <summary>Pays the start price and restarts the burn time. Does nothing if the player cannot pay.</summary>
    public void Enable(IEntity player)
    {
        if (!Description.StartPrice.Check(player, Arguments.None))
            return;
        Description.StartPrice.Pay(player, Arguments.None);
        Light();
    }

    /// <summary>Restarts the burn time for free.</summary>
    public void Light()
    {
        litAt.Value = Context.TsNow.PlayClock.Now;
        Enabled?.Invoke(this);
    }

    public void SetPosition(Vector3 value) => position.Value = value;

    public void SetBounds(Bounds value) => bounds.Value = value;
}

public sealed class LocationCampfiresCollection(IEntity location, DataNode saved)
    : IndexedCollection<LocationCampfire>(location, saved)
{
    protected override LocationCampfire? BuildItem(string uid, string descriptionId, DataNode saved) =>
        Location.Context.References.LocationCampfires.TryGetValue(descriptionId, out var description)
            ? new LocationCampfire(description, Location.Context, saved)
            : null;

    protected override string GetItemId(LocationCampfire item) => item.Id;

    protected override string GetDescriptionId(LocationCampfire item) => item.Id;
}

/// <summary>Lights every campfire that does not burn.</summary>
[DslEntityScope(EntityScope.Location)]
public sealed class LightCampfiresReward(DataNode node) : Reward(node)
{
    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        foreach (var campfire in ((LocationModel)entity).Campfires.Where(static fire => !fire.Check()))
            campfire.Light();
        return EmptyResult();
    }
}

sealed class CampfireRewardTypes : TypeTable<IReward>
{
    public CampfireRewardTypes() => Add<LightCampfiresReward>("light_campfires");
}
