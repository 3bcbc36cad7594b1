using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actions.Interaction;
using Emberhold.Game.Model.Construction.Workbenches;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.ModelViews;

namespace Emberhold.Game.Model.Locations.Checkers;

/// <summary>Passes while there is no screen dialog and the player is not being asked to wash.</summary>
public sealed class CleanlinessChecker(string id, DataNode node) : LocationObjectCheckerBase(id, node)
{
    protected override bool OnCheck(in CheckArgs args) =>
        args.Context.DialogModelView is var dialogs
        && dialogs.OverlayDialogsController?.Find<ICleanlinessDialog>() is not { IsShow: true }
        && dialogs.Dialogs?.CurrentDialog is null;
}

/// <summary>Passes for an intact pet enclosure at home.</summary>
public class OpenEnclosureDialogChecker(string id, DataNode node) : LocationObjectCheckerBase(id, node)
{
    protected override bool OnCheck(in CheckArgs args) =>
        !args.RequiredTarget.GetValue<bool>("is_broken") && args.Location.Id == LocationModel.HomeId;
}

/// <summary>Additionally requires that the player has a pet.</summary>
public sealed class OpenPetsDialogChecker(string id, DataNode node) : OpenEnclosureDialogChecker(id, node)
{
    public const string DogsEnclosureWorkbenchViewId = "dogs_enclosure_workbench";

    protected override bool OnCheck(in CheckArgs args)
    {
        if (args.RequiredTarget.GetProperty<PetWorkbench>(PropertyKeys.Workbench).HasAnyPets(args.Player))
            return base.OnCheck(args);
        var view = args.Context.References.ContentViews[DogsEnclosureWorkbenchViewId];
        args.Reasoner.AddNotification(view.ParamsNode.GetString("dog_required_message"), Reasons.LowPriority);
        return false;
    }
}

/// <summary>Passes if the player has a pet that can dig and is not tired.</summary>
public sealed class PetLootChecker(string id, DataNode node) : LocationObjectCheckerBase(id, node)
{
    protected override bool OnCheck(in CheckArgs args)
    {
        var action = args.Context.References.LocationActions.Get<PetLootLocationActionDescription>("pet_loot");
        var arguments = args.Context.CreateArguments();
        if (args.Target is not null)
            arguments["loot"] = args.Target;
        var hasPet = action.UseRequirement.Check(args.Player, arguments);
        if (hasPet && !action.PetWearinessReguirement.Check(args.Player, arguments))
            return true;
        args.Reasoner.AddNotification(hasPet ? "ui_tired_dog_notify" : "ui_notify_dog_door");
        return false;
    }
}

sealed class DialogCheckerTypes : TypeTable<ILocationObjectChecker>
{
    public DialogCheckerTypes()
    {
        Add<CleanlinessChecker>("cleanliness");
        Add<OpenPetsDialogChecker>("open_pets_dialog");
        Add<OpenEnclosureDialogChecker>("open_feeding_dialog", "open_egg_incubator_dialog");
        Add<PetLootChecker>("pet_loot");
    }
}
