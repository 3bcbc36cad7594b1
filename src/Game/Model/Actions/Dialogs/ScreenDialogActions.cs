/*
 * Handles use points that lead to full screen dialogs. The actions turn the character to the
 * target and complete at once, without waiting for the dialog to close. The first leaves the
 * opening to the view; the others open the dialog themselves, and their subclasses vary only the
 * arguments passed to it.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Locations.Objects;

namespace Emberhold.Game.Model.Actions.Dialogs;

public sealed class OpenDialogActionDescription(string id, DataNode node) : LocationActionDescriptionBase(id, node)
{
    [DslField(type: "dialogs")]
    public string DialogId { get; } = node.GetString("dialog_id");

    [DslField("params")]
    public DataNode DialogParams { get; } = node.TryGetNode("params");
}

/// <summary>Turns to the target and completes. The view opens the screen dialog.</summary>
public sealed class OpenDialogLocationAction(
    OpenDialogActionDescription description,
    BattleContext context,
    CharacterModel owner,
    ILocationObject? target
) : CharacterLocationAction<OpenDialogActionDescription>(description, context, owner, target)
{
    protected override void OnStart()
    {
        FaceTarget();
        Deactivate(StateIds.Stealth);
        Complete();
    }
}

/// <summary>Opens a screen dialog on the workbench behind one use point of a building.</summary>
public class OpenPointOnBuildingDialogLocationAction(
    OpenDialogActionDescription description,
    BattleContext context,
    CharacterModel owner,
    ILocationObject target
) : CharacterLocationAction<OpenDialogActionDescription>(description, context, owner, target)
{
    /// <summary>
    /// Subclasses override this to change what the dialog receives. This version needs a target
    /// with a workbench property.
    /// </summary>
    protected virtual Dictionary<string, object?> GetArguments() =>
        new() { ["workbench"] = Target!.GetProperty<IModel>(PropertyKeys.Workbench) };

    protected override void OnStart()
    {
        FaceTarget();
        Context.DialogModelView.Open(Description.DialogId, GetArguments());
        Complete();
    }
}

public sealed class OpenHunterDialogLocationAction(
    OpenDialogActionDescription description,
    BattleContext context,
    CharacterModel owner,
    ILocationObject target
) : OpenPointOnBuildingDialogLocationAction(description, context, owner, target)
{
    /// <summary>
    /// Passes no arguments, so the target's workbench is not read.
    /// </summary>
    protected override Dictionary<string, object?> GetArguments() => [];
}

/// <summary>Opens the kennel's care dialog on the tab of the use point: the egg or the food.</summary>
public sealed class OpenIncubatorDialogLocationAction(
    OpenDialogActionDescription description,
    BattleContext context,
    CharacterModel owner,
    ILocationObject target
) : OpenPointOnBuildingDialogLocationAction(description, context, owner, target)
{
    /// <summary>
    /// Copies the base arguments, so the workbench is kept, and adds the tab. Type "egg_incubator"
    /// gives "egg"; any other type, such as "feeding", gives "feed".
    /// </summary>
    protected override Dictionary<string, object?> GetArguments() =>
        new(base.GetArguments()) { ["tab_id"] = Description.Type == "egg_incubator" ? "egg" : "feed" };
}
