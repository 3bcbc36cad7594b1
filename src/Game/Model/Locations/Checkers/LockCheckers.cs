/*
 * Answers whether a container or door can be unlocked or opened, and whether a location trigger
 * has the wanted value. The answers come from the unlock object of the container, the triggers of
 * the location and the home flag of the context. A door counts as closed while its trigger is not
 * set. Some checkers add their own reason on failure, and the base class may add the speech of the
 * record after it. LockCheckerTypes maps the type names in data to the classes.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Locations.Objects;

namespace Emberhold.Game.Model.Locations.Checkers;

/// <summary>Passes while the container is still locked.</summary>
public sealed class UnlockChestChecker(string id, DataNode node) : LocationObjectCheckerBase(id, node)
{
    protected override bool OnCheck(in CheckArgs args) => !args.RequiredTarget.GetUnlock().IsUnlocked;
}

/// <summary>Passes for an unlocked container. At home every container counts as unlocked.</summary>
public sealed class OpenUnlockedChestChecker(string id, DataNode node) : LocationObjectCheckerBase(id, node)
{
    /// <summary>
    /// The home test comes first, so at home the target is not read and may even be null.
    /// </summary>
    protected override bool OnCheck(in CheckArgs args) =>
        args.Context.IsAtHome || args.RequiredTarget.GetUnlock().IsUnlocked;
}

/// <summary>Passes if the container's unlock requirement is met.</summary>
public sealed class OpportunityToOpenChestChecker(string id, DataNode node) : LocationObjectCheckerBase(id, node)
{
    protected override bool OnCheck(in CheckArgs args)
    {
        // The container has to be in the arguments before the requirement runs, so that the
        // requirement can refer to it as "loot".
        var arguments = args.Context.CreateArguments();
        arguments["loot"] = args.Target;
        if (args.RequiredTarget.GetUnlock().Description.UnlockRequirement.Check(args.Location, arguments))
            return true;
        // Added besides the speech of the record, which the base class appends after this method
        // returns false.
        args.Reasoner.AddSpeech("ui_locked", args.Owner, "bad");
        return false;
    }
}

public sealed class IsHomeChecker(string id, DataNode node) : LocationObjectCheckerBase(id, node)
{
    protected override bool OnCheck(in CheckArgs args) => args.Context.IsAtHome;
}

/// <summary>Passes if the location trigger is set.</summary>
public class LocationTriggerChecker(string id, DataNode node) : LocationObjectCheckerBase(id, node)
{
    /// <summary>
    /// Added on failure in addition to the inherited speech; the two fields are independent.
    /// </summary>
    [DslField(type: "terms")]
    readonly string notification = node.GetString("notification");

    public string TriggerId { get; } = node.GetString("trigger_id");

    /// <summary>
    /// The trigger value that lets the check pass. Subclasses change this property, since OnCheck
    /// is sealed.
    /// </summary>
    public virtual bool ExpectedValue => true;

    protected sealed override bool OnCheck(in CheckArgs args)
    {
        // With the inverse checker, a set trigger gives true == false, so the check fails and the
        // notification is added.
        if (args.Location.CheckTrigger(TriggerId) == ExpectedValue)
            return true;
        if (notification != "")
            args.Reasoner.AddNotification(notification);
        return false;
    }
}

public sealed class InverseLocationTriggerChecker(string id, DataNode node) : LocationTriggerChecker(id, node)
{
    public override bool ExpectedValue => false;
}

/// <summary>Despite its name, passes for a trigger door that is still closed.</summary>
public sealed class TriggerDoorOpenedChecker(string id, DataNode node) : LocationObjectCheckerBase(id, node)
{
    /// <summary>
    /// A target that is null or not a trigger door fails quietly here, whereas RequiredTarget would
    /// throw.
    /// </summary>
    protected override bool OnCheck(in CheckArgs args) =>
        args.Target is TriggerDoorObjectModel door && !args.Location.CheckTrigger(door.TriggerId);
}

/// <summary>Passes for a closed scene door whose requirement the player meets.</summary>
public sealed class OpenLocationDoorChecker(string id, DataNode node) : LocationObjectCheckerBase(id, node)
{
    protected override bool OnCheck(in CheckArgs args)
    {
        var door = args.RequiredTarget;
        // A set trigger means that the door is already open. This is no refusal worth explaining,
        // so no reason is added here.
        if (args.Location.CheckTrigger(door.GetValue<string>(PropertyKeys.TriggerId)))
            return false;
        var requirement = args.Context.References.Requirements[door.GetValue<string>(PropertyKeys.RequirementId)];
        // The requirement is tested against the player, not against the owner of the check.
        if (requirement.Check(args.Player, args.Context.CreateArguments()))
            return true;
        // The property holds the reason to add; an empty one leaves the refusal without a reason
        // from this method.
        if (door.GetValue<string>(PropertyKeys.ClosedNotify) is not "" and var reason)
            args.Reasoner.AddReason(Reasons.NormalPriority, reason);
        return false;
    }
}

sealed class LockCheckerTypes : TypeTable<ILocationObjectChecker>
{
    public LockCheckerTypes()
    {
        Add<UnlockChestChecker>("unlock_chest");
        Add<OpenUnlockedChestChecker>("open_unlocked_chest");
        Add<OpportunityToOpenChestChecker>("opportunity_to_open_chest");
        Add<IsHomeChecker>("is_home");
        Add<LocationTriggerChecker>("location_trigger");
        Add<InverseLocationTriggerChecker>("inverse_location_trigger");
        // The type name in data says "closed", which is what the class tests.
        Add<TriggerDoorOpenedChecker>("trigger_door_closed");
        Add<OpenLocationDoorChecker>("open_location_door");
    }
}
