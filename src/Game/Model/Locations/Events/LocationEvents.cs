using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Core.Ticking;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Model.Rules.Amounts;

namespace Emberhold.Game.Model.Locations.Events;

/// <summary>A trigger in a location's "events" that decides when an action runs.</summary>
[DslEntityScope(EntityScope.Player)]
public abstract class LocationEventDescription(string id, DataNode node) : TypedDescription(id, node)
{
    /// <summary>Ignored by the kinds that fire on every tick.</summary>
    public IAmount Probability { get; } = node.GetAmount("probability", 1);

    /// <summary>The locations that run a shared event without listing it.</summary>
    [DslAllowedValues("all", "cold")]
    readonly string places = node.GetString("places");

    public bool IsSharedBy(LocationDescription location) => places == "all" || places == "cold" && location.Cold;
}

public abstract class ActionLocationEventDescription(string id, DataNode node) : LocationEventDescription(id, node)
{
    [DslEntityScope(EntityScope.Player)]
    readonly IRequirement playerRequirement = node.TryGetDescription<IRequirement>("player_requirement");

    [DslEntityScope(EntityScope.Location)]
    readonly IRequirement locationRequirement = node.TryGetDescription<IRequirement>("location_requirement");

    public LocationEventActionDescription Action { get; } =
        node.GetDescription<LocationEventActionDescription>("action");

    public bool Check(Player player, LocationModel location) =>
        playerRequirement.Check(player) && locationRequirement.Check(location);
}

public class SingleLocationEventDescription(string id, DataNode node) : ActionLocationEventDescription(id, node)
{
    /// <summary>Seconds from the player's arrival.</summary>
    public double Delay { get; } = node.GetDouble("delay");
}

public class PeriodLocationEventDescription(string id, DataNode node) : ActionLocationEventDescription(id, node)
{
    /// <summary>Seconds; evaluated on every tick.</summary>
    public IAmount Period { get; } = node.GetAmount("period", 1);

    /// <summary>Returns whether the event may fire again after the given number of times.</summary>
    public virtual bool AllowsMore(Player player, int count) => true;
}

public class RequirementLocationEventDescription(string id, DataNode node) : ActionLocationEventDescription(id, node);

public sealed class RequirementElseLocationEventDescription(string id, DataNode node)
    : RequirementLocationEventDescription(id, node)
{
    public LocationEventActionDescription ElseAction { get; } =
        node.GetDescription<LocationEventActionDescription>("else_action");
}

public sealed class ExternalLocationEventDescription(string id, DataNode node) : LocationEventDescription(id, node)
{
    [DslField("id", "location_events", Required = true)]
    public string EventId { get; } = node.GetString("id");
}

/// <summary>The running state of an event. It is not saved: every visit starts the location's events anew.</summary>
public abstract class LocationEvent
{
    public static LocationEvent Create(LocationEventDescription description) =>
        FactoryManager.Factory.Build<LocationEvent>(description.Type, description);

    public abstract void Update(Player player, LocationModel location, double deltaTime);
}

public abstract class LocationEvent<T>(T description) : LocationEvent
    where T : ActionLocationEventDescription
{
    protected T Description => description;

    public override string ToString() => description.Id;

    protected bool Roll(Player player) => description.Probability.Generate(player) >= RandomSource.World.Value;

    protected static Arguments CreateArguments(Player player, LocationModel location) =>
        new() { ["player"] = player, ["location"] = location };

    protected void MakeAction(Player player, LocationModel location) =>
        description.Action.Make(player, location, CreateArguments(player, location));
}

/// <summary>Fires once, on the first tick after its delay on which its requirements hold.</summary>
public class SingleLocationEvent(SingleLocationEventDescription description)
    : LocationEvent<SingleLocationEventDescription>(description)
{
    double elapsed;
    bool isOver;

    protected virtual bool WaitsForRequirements => true;

    public override void Update(Player player, LocationModel location, double deltaTime)
    {
        elapsed += deltaTime;
        if (isOver || elapsed <= Description.Delay)
            return;
        var isAllowed = Description.Check(player, location);

        // Set first, so that an action that throws halfway is not repeated on every tick.
        isOver = isAllowed || !WaitsForRequirements;
        if (isAllowed && Roll(player))
            MakeAction(player, location);
    }
}

/// <summary>Checks its requirements exactly once, on the first tick after its delay.</summary>
public sealed class OnceSingleRequirementLocationEvent(SingleLocationEventDescription description)
    : SingleLocationEvent(description)
{
    protected override bool WaitsForRequirements => false;
}

/// <summary>Tries to fire once per period. A backlog is worked off at one period per tick.</summary>
public sealed class PeriodLocationEvent(PeriodLocationEventDescription description)
    : LocationEvent<PeriodLocationEventDescription>(description)
{
    double elapsed;
    int count;

    public override void Update(Player player, LocationModel location, double deltaTime)
    {
        elapsed += deltaTime;
        var period = Description.Period.Generate(player);
        if (elapsed <= period)
            return;
        elapsed -= period;
        if (!Roll(player) || !Description.AllowsMore(player, count) || !Description.Check(player, location))
            return;
        count++;
        MakeAction(player, location);
    }
}

/// <summary>Fires on every tick on which its requirements hold; otherwise runs the else action, if it has one.</summary>
public sealed class RequirementLocationEvent(RequirementLocationEventDescription description)
    : LocationEvent<RequirementLocationEventDescription>(description)
{
    public override void Update(Player player, LocationModel location, double deltaTime)
    {
        if (Description.Check(player, location))
            MakeAction(player, location);
        else if (Description is RequirementElseLocationEventDescription branch)
            branch.ElseAction.Make(player, location, CreateArguments(player, location));
    }
}

/// <summary>Runs a shared record of "location_events".</summary>
public sealed class ExternalLocationEvent(ExternalLocationEventDescription description) : LocationEvent
{
    LocationEvent? shared;

    public override void Update(Player player, LocationModel location, double deltaTime)
    {
        shared ??= Create(player.References.LocationEvents.Resolve(description.EventId));
        shared.Update(player, location, deltaTime);
    }
}

/// <summary>Runs the events of one visit to a location, in data order: those that locations share, then its own.</summary>
public sealed class LocationEventSystem : System<LocationEvent>
{
    readonly BattleContext context;

    public LocationEventSystem(BattleContext context)
        : base("location_event")
    {
        this.context = context;
        var location = context.LocationModel.Description;
        var shared = context.Player.References.LocationEvents.Values.Where(item => item.IsSharedBy(location));
        foreach (var description in shared.Concat(location.Events.Values))
            Add(LocationEvent.Create(description));
    }

    protected override void Update(LocationEvent item, double deltaTime) =>
        item.Update(context.Player, context.LocationModel, deltaTime);
}

sealed class LocationEventTypes : TypeTable<LocationEvent, LocationEventDescription>
{
    public LocationEventTypes()
    {
        Add<ExternalLocationEvent, ExternalLocationEventDescription>("external");
        Add<SingleLocationEvent>("single", "single_requirement");
        Add<OnceSingleRequirementLocationEvent>("once_single_requirement");
        Add<PeriodLocationEvent>("period", "period_requirement");
        Add<RequirementLocationEvent>("requirement");
        Add<RequirementLocationEvent, RequirementElseLocationEventDescription>("requirement_else");
    }
}
