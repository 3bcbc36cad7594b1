using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Locations.Checkers;

public sealed class ConstantChecker(string id, DataNode node) : LocationObjectCheckerBase(id, node)
{
    protected override bool OnCheck(in CheckArgs args) => Type == "true";
}

public sealed class AndLocationObjectChecker(string id, DataNode node) : LocationObjectCheckerBase(id, node)
{
    [DslField(type: "location_object_checkers")]
    readonly List<string> checkers = node.GetStringList("checkers");

    protected override bool OnCheck(in CheckArgs args)
    {
        foreach (var checker in checkers)
            if (!args.Check(checker))
                return false;
        return true;
    }
}

/// <summary>Also passes if the list is empty. Reasons of members that fail before the passing one are kept.</summary>
public sealed class OrLocationObjectChecker(string id, DataNode node) : LocationObjectCheckerBase(id, node)
{
    [DslField(type: "location_object_checkers")]
    readonly List<string> checkers = node.GetStringList("checkers");

    protected override bool OnCheck(in CheckArgs args) => args.CheckAny(checkers);
}

public abstract class WrappingChecker(string id, DataNode node) : LocationObjectCheckerBase(id, node)
{
    [DslField("checker", "location_object_checkers", Required = true)]
    protected string InnerChecker { get; } = node.GetString("checker");
}

public sealed class NotLocationObjectChecker(string id, DataNode node) : WrappingChecker(id, node)
{
    protected override bool OnCheck(in CheckArgs args) => !args.Check(InnerChecker);
}

/// <summary>Adds a notification when the inner checker fails.</summary>
public sealed class NotificationLocationObjectChecker(string id, DataNode node) : WrappingChecker(id, node)
{
    [DslField(type: "terms")]
    readonly string notification = node.GetString("notification");

    protected override bool OnCheck(in CheckArgs args)
    {
        if (args.Check(InnerChecker))
            return true;
        args.Reasoner.AddNotification(notification);
        return false;
    }
}

public sealed class ComingSoonChecker(string id, DataNode node) : LocationObjectCheckerBase(id, node)
{
    protected override bool OnCheck(in CheckArgs args)
    {
        args.Reasoner.AddSpeech("player_speech_bubble_coming_soon", args.Owner);
        return false;
    }
}

public sealed class RequirementChecker(string id, DataNode node) : LocationObjectCheckerBase(id, node)
{
    [DslEntityScope(EntityScope.Player)]
    [DslGivesArgument("location_object", "character", "location")]
    readonly IRequirement requirement = node.GetDescription<IRequirement>("requirement");

    protected override bool OnCheck(in CheckArgs args) =>
        requirement.Check(
            args.Player,
            new Arguments
            {
                ["location_object"] = args.Target,
                ["character"] = args.Owner,
                ["location"] = args.Location,
            }
        );
}

sealed class CompositeCheckerTypes : TypeTable<ILocationObjectChecker>
{
    public CompositeCheckerTypes()
    {
        Add<ConstantChecker>("true", "false", "show_tutorial_location_leave_dialog");
        Add<AndLocationObjectChecker>("and");
        Add<OrLocationObjectChecker>("or");
        Add<NotLocationObjectChecker>("not");
        Add<NotificationLocationObjectChecker>("notification");
        Add<ComingSoonChecker>("coming_soon");
        Add<RequirementChecker>("requirement");
    }
}
