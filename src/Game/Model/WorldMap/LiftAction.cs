using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actions;
using Emberhold.Game.Model.Actions.Dialogs;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.ModelViews;

namespace Emberhold.Game.Model.WorldMap;

/// <summary>A requirement with a notice of its own.</summary>
public class LiftLockDescription(DataNode node)
{
    [DslEntityScope(EntityScope.Player), DslGivesArgument("location")]
    public IRequirement Requirement { get; } = node.TryGetDescription<IRequirement>("requirement");

    /// <summary>Shown when the floor is chosen while this requirement fails.</summary>
    [DslField("notification", "terms")]
    public string NotificationTerm { get; } = node.GetString("notification");
}

public sealed class LiftFloorDescription(string name, DataNode node) : LiftLockDescription(node)
{
    public string FloorName => name;

    /// <summary>Level index in the lift's map location.</summary>
    public int LevelId { get; } = node.GetInt("level_id");

    /// <summary>Checked after the floor's own requirement.</summary>
    [DslField("further_locks")]
    public List<LiftLockDescription> FurtherLocks { get; } =
    [.. node.GetNodeList("further_locks").Select(static further => new LiftLockDescription(further))];
}

public sealed class UseLiftLocationActionDescription(string id, DataNode node) : LocationActionDescriptionBase(id, node)
{
    [DslField("location", "global_map_locations")]
    public string LocationId { get; } = node.GetString("location");

    [DslField("current_floor_notification", "terms")]
    public string CurrentFloorNotificationTerm { get; } =
        node.GetString("current_floor_notification", "notification_lift_on_this_floor");

    /// <summary>In the order of the buttons.</summary>
    [DslField("floors")]
    public OrderedDictionary<string, LiftFloorDescription> LiftFloorDescriptions { get; } =
        node.TryGetNode("floors").ToMap(static (floors, name) => new LiftFloorDescription(name, floors.GetNode(name)));
}

/// <summary>Lets the player choose another level of a map location, and takes them to its lift.</summary>
public sealed class UseLiftLocationAction(
    UseLiftLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    ILocationObject? target
) : OverlayDialogLocationActionBase<UseLiftLocationActionDescription, ILiftDialog>(description, context, owner, target)
{
    const string EntranceId = "lift_entrance";

    readonly FloorState[] shownStates = new FloorState[description.LiftFloorDescriptions.Count];

    GlobalMapMovement Movement => Context.Player.GlobalMapMovement;

    /// <summary>A floor can lock while the dialog is open, such as when a card runs out.</summary>
    public override void Update(double deltaTime)
    {
        base.Update(deltaTime);
        if (!IsComplete && UpdateStates())
            Dialog!.SetState(shownStates);
    }

    protected override void SetupDialog(ILiftDialog dialog)
    {
        UpdateStates();
        dialog.SetState(shownStates);
    }

    protected override void OnConfirmed()
    {
        var floor = Description.LiftFloorDescriptions.GetAt(Dialog!.SelectedFloor).Value;
        var state = GetState(floor);
        if (state != FloorState.AvailableFloor)
        {
            Context.Player.ShowNotificationMessage(
                NotifyHudType.Bad,
                state == FloorState.CurrentFloor
                    ? Description.CurrentFloorNotificationTerm
                    : FindClosedLock(floor)!.NotificationTerm
            );
            return;
        }

        var map = Movement.GlobalMapDescription;
        if (
            Context.References.GlobalMapsView[map.Id].Locations[Description.LocationId].Event is { Length: > 0 } eventId
        )
            Movement.TrySpawnEvent(eventId);
        Movement.SetLocation(map.Locations[Description.LocationId], floor.LevelId, EntranceId);
        Context.LocationModel.Leave();
    }

    /// <summary>Returns whether any state changed.</summary>
    bool UpdateStates()
    {
        var hasChanged = false;
        for (var i = 0; i < shownStates.Length; i++)
            if (GetState(Description.LiftFloorDescriptions.GetAt(i).Value) is var state && state != shownStates[i])
                (shownStates[i], hasChanged) = (state, true);
        return hasChanged;
    }

    FloorState GetState(LiftFloorDescription floor) =>
        floor.LevelId == Movement.CurrentLevel ? FloorState.CurrentFloor
        : FindClosedLock(floor) is null ? FloorState.AvailableFloor
        : FloorState.UnavailableFloor;

    LiftLockDescription? FindClosedLock(LiftFloorDescription floor)
    {
        var arguments = Context.CreateArguments();
        return !floor.Requirement.Check(Context.Player, arguments)
            ? floor
            : floor.FurtherLocks.Find(further => !further.Requirement.Check(Context.Player, arguments));
    }
}
