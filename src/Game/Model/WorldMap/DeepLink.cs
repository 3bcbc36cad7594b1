using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.WorldMap;

/// <summary>The in-game action of an external link.</summary>
public abstract class DeepLink(string id, DataNode node) : Description(id)
{
    [DslEntityScope(EntityScope.Player)]
    [DslGivesArgument("player", "location", "character")]
    readonly IRequirement requirement = node.TryGetDescription<IRequirement>("requirement");

    /// <param name="location">Null while travelling.</param>
    public virtual bool Check(Player player, IEntity? location) =>
        requirement.Check(player, GetArguments(player, location));

    /// <summary>Runs the action without checking its requirement.</summary>
    public abstract void Invoke(Player player, IEntity? location);

    protected static Arguments GetArguments(Player player, IEntity? location) =>
        new()
        {
            ["player"] = player,
            ["location"] = location,
            ["character"] = player.Character,
        };
}

public sealed class EmptyDeepLink(string id, DataNode node) : DeepLink(id, node)
{
    public override void Invoke(Player player, IEntity? location) { }
}

public sealed class ActionDeepLink(string id, DataNode node) : DeepLink(id, node)
{
    [DslField(type: "actions")]
    readonly string actionId = node.GetString("action_id");

    public override bool Check(Player player, IEntity? location) =>
        base.Check(player, location)
        && player.References.Actions[actionId].Check(player, GetArguments(player, location));

    public override void Invoke(Player player, IEntity? location) =>
        player.References.Actions[actionId].Make(player, GetArguments(player, location));
}

public sealed class OpenDialogDeepLink(string id, DataNode node) : DeepLink(id, node)
{
    [DslField(type: "dialogs")]
    readonly string dialogId = node.GetString("dialog_id");
    readonly DataNode @params = node.TryGetNode("params");

    public override void Invoke(Player player, IEntity? location) =>
        player.Context.ModelView.DialogsModel.Open(
            dialogId,
            @params.ToDictionary(value => value.Key, value => value.Value)
        );
}

/// <summary>Invokes the first link whose check passes.</summary>
public sealed class CompositeDeepLink(string id, DataNode node) : DeepLink(id, node)
{
    readonly List<DeepLink> deeplinks =
    [
        .. node.GetNodeList("deeplinks").Select(link => BuildTypedDescription<DeepLink>("", link)),
    ];

    public override bool Check(Player player, IEntity? location) =>
        base.Check(player, location) && deeplinks.Exists(link => link.Check(player, location));

    public override void Invoke(Player player, IEntity? location) =>
        deeplinks.Find(link => link.Check(player, location))?.Invoke(player, location);
}

sealed class DeepLinkTypes : TypeTable<DeepLink>
{
    public DeepLinkTypes()
    {
        Add<EmptyDeepLink>("");
        Add<ActionDeepLink>("action");
        Add<OpenDialogDeepLink>("open_dialog");
        Add<CompositeDeepLink>("composite");
    }
}
