using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.WorldMap;

/// <summary>Passes while the player is at the map location.</summary>
[DslEntityScope(EntityScope.Player)]
public sealed class CurrentLocationRequirement(DataNode node) : Requirement(node)
{
    [DslField(type: "global_map_locations")]
    readonly string location = node.GetString("location");

    public override bool Check(IEntity entity, IArguments arguments) =>
        entity.GlobalMapMovement().GlobalMapLocationDescription.Id == location;
}

/// <summary>Passes while the player is on that level of the current map location.</summary>
[DslEntityScope(EntityScope.Player)]
public sealed class CurrentLocationLevelRequirement(DataNode node) : Requirement(node)
{
    readonly int level = node.GetInt("level");

    public override bool Check(IEntity entity, IArguments arguments) =>
        entity.GlobalMapMovement().CurrentLevel == level;
}

/// <summary>Passes while the player is inside a location rather than on the map.</summary>
[DslEntityScope(EntityScope.Player)]
public sealed class InsideLocationRequirement(DataNode node) : Requirement(node)
{
    public override bool Check(IEntity entity, IArguments arguments) => entity.GlobalMapMovement().IsInsideLocation;
}

public sealed class CurrentLocationRequirementObserver(IEntity player, CurrentLocationRequirement requirement)
    : RequirementObserver<CurrentLocationRequirement>(player, requirement)
{
    protected override Action? Subscribe()
    {
        var map = Player.GlobalMapMovement();
        map.LocationChanged += OnChanged;
        return () => map.LocationChanged -= OnChanged;
    }

    void OnChanged(GlobalMapMovement map, GlobalMapLocationDescription location) => Notify(Check());
}

public sealed class InsideLocationRequirementObserver(IEntity player, InsideLocationRequirement requirement)
    : RequirementObserver<InsideLocationRequirement>(player, requirement)
{
    protected override Action? Subscribe()
    {
        var map = Player.GlobalMapMovement();
        map.InsideLocationChanged += OnChanged;
        return () => map.InsideLocationChanged -= OnChanged;
    }

    void OnChanged(GlobalMapMovement map) => Notify(Check());
}

sealed class CurrentLocationRequirementTypes : TypeTable<IRequirement>
{
    public CurrentLocationRequirementTypes()
    {
        Add<CurrentLocationRequirement>("current_location");
        Add<CurrentLocationLevelRequirement>("current_location_level");
        Add<InsideLocationRequirement>("inside_location");
    }
}

sealed class CurrentLocationObserverTypes : TypeTable<IRequirementObserver>
{
    public CurrentLocationObserverTypes()
    {
        Add<CurrentLocationRequirementObserver>("current_location");
        Add<InsideLocationRequirementObserver>("inside_location");
    }
}
