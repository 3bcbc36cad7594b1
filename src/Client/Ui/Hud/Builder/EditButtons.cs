using Emberhold.Client.Scene.Construction;
using Emberhold.Client.Ui.Questing;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Model.Construction;

namespace Emberhold.Client.Ui.Hud.Builder;

/// <summary>Starts moving the selected furniture.</summary>
public sealed class ReplaceBuildButton() : BuildButtonController(BuildButtons.ItemEdit)
{
    public override string KeyId => "sync_spell_button_2";

    protected override void OnClick()
    {
        PlayClick();
        Tool.PrepareMoving();
    }
}

/// <summary>Puts the selected furniture back in the player's bag.</summary>
public sealed class PickUpBuildButton() : BuildButtonController(BuildButtons.ItemEdit)
{
    public override string KeyId => "delete_button";

    protected override void OnClick()
    {
        PlayClick();
        var (view, furniture) = (Structure.StructureView, Structure.Building!.Description);
        var result = Tool.TryCompleteFurnitureRemoveInModel(checkOnly: false);
        if (result != ECheckRemoveFurnitureState.OK)
        {
            Owner.ShowTooltip(TermOf(result));
            return;
        }
        PlayRandom(view.PickUpSound);
        ResetPanel();
        Analytics.SendBuilderRemove(furniture.Id, furniture.Type, 0);
    }

    static string? TermOf(ECheckRemoveFurnitureState refusal) =>
        refusal switch
        {
            ECheckRemoveFurnitureState.ERROR_NO_INVENTORY_PLACE => "ui_notify_inventory_is_full",
            ECheckRemoveFurnitureState.ERROR_NOT_PICKABLE => "builder_notify_not_pickable",
            ECheckRemoveFurnitureState.ERROR_SOMETHING_INSIDE => "builder_notify_not_empty",
            ECheckRemoveFurnitureState.ERROR_BROKEN => "builder_notify_broken",
            _ => null,
        };
}

/// <summary>Destroys the selected floor or wall once the player has confirmed it.</summary>
public sealed class DestroyBuildButton() : BuildButtonController(BuildButtons.BuildingEdit)
{
    public override string KeyId => "delete_button";

    protected override void OnClick()
    {
        PlayClick();
        if (!TryDestroy(checkOnly: true))
            return;
        var asked = Structure;
        Battle.BattleUiController.Container.OverlayDialogsController.ConfirmDeleteDialog?.Ask(
            World.Texts.Translate(asked.StructureView.Name),
            isConfirmed =>
            {
                // Build mode can end under the dialog, for example when the player dies.
                if (isConfirmed && InitedController && IsOn && Structure == asked)
                    Demolish();
            }
        );
    }

    void Demolish()
    {
        var (view, building) = (Structure.StructureView, (GradeableBuilding)Structure.Building!);
        if (!TryDestroy(checkOnly: false))
            return;
        PlayRandom(view.DestroySound);
        ResetPanel();
        Analytics.SendBuilderRemove(building.GradeableBuildingDescription.Id, CategoryOf(view), building.GradeIndex);
    }

    bool TryDestroy(bool checkOnly)
    {
        if (Tool.TryDestroyBuildingInModel(checkOnly) == ECheckBuilding.OK)
            return true;
        Owner.ShowTooltip("ui_destroy_build_button_block");
        return false;
    }
}

/// <summary>Upgrades the selected floor or wall, and shows what that costs.</summary>
public sealed class UpgradeBuildButton() : BuildButtonController(BuildButtons.BuildingEdit)
{
    public required Color ActiveColor { get; init; }

    public required Color InactiveColor { get; init; }

    public required WidgetList<PriceItem> Price { get; init; }

    /// <summary>Guidance target named after the next grade. It has no id while the player cannot pay for that grade.</summary>
    public UiAssistTarget GradeTarget { get; set; } = null!;

    public override string KeyId => "sync_spell_button_2";

    protected override bool Check() =>
        Structure.Building is GradeableBuilding { IsBroken: false, NextGradeDescription: not null } building
        && building.GradeableBuildingDescription.GradeUpRequirement.Check(Manager.Player!);

    protected override void OnAttach()
    {
        var result = Tool.TryUpgradeBuildingInModel(checkOnly: true);
        var building = (GradeableBuilding)Structure.Building!;
        Icon.Color = result == ECheckBuilding.OK ? ActiveColor : InactiveColor;
        GradeTarget.SetUiTargetId(
            result == ECheckBuilding.OK ? $"ui_builder_upgrade_to_{building.GradeIndex + 1}" : ""
        );
        Price.Show(PriceItem.Of(building.NextGradeDescription), (row, cost) => row.Show(cost, Battle.Character));
    }

    protected override void OnClick()
    {
        var (view, next) = (Structure.StructureView, Structure.GetNextStructureView()!);
        var building = (GradeableBuilding)Structure.Building!;
        var result = Tool.TryUpgradeBuildingInModel(checkOnly: false);
        if (result == ECheckBuilding.ERROR_PRICE)
        {
            PlayClick();
            var missing = PriceItem.DescribeMissing(building.NextGradeDescription, Battle.Character);
            Owner.ShowText(World.Texts.Translate("ui_builder_missing", missing));
            return;
        }
        if (result != ECheckBuilding.OK)
        {
            Refuse(next.RequirementString);
            return;
        }
        Analytics.SendBuilderUpgrade(building.GradeableBuildingDescription.Id, CategoryOf(view), building.GradeIndex);
        PlayRandom(view.UpgradeSound);
        Analytics.SendBuildingUpgradeBuilding(view.Name);
    }
}

/// <summary>The repair button. Structures cannot be repaired, so no mode offers it.</summary>
public sealed class FixBuildButton : BuildButtonController
{
    protected override bool Check() => false;

    protected override void OnClick() => PlayClick();
}
