/*
 * Connects the shared upgrade and paint buttons to one chest, from construction until Dispose. A
 * click opens an overlay dialog; the upgrade is carried out here once confirmed, while the
 * recolouring dialog makes its purchase itself. The chest's OnGradeUp event brings the buttons and
 * the loot title up to date. As the widgets belong to the shared container, the owner must dispose
 * this object before another chest uses them, or one click would act for both.
 */
using Emberhold.Client.App;
using Emberhold.Client.Common.Kit;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Construction;
using Emberhold.Game.Model.Construction.Furniture;

namespace Emberhold.Client.Ui.InventoryScreen.Loot;

/// <summary>Runs the loot dialog's upgrade and paint buttons while it shows a chest of a base.</summary>
sealed class ChestButtonsController : IDisposable
{
    readonly GameManager manager;
    readonly InventoryUiContainer ui;
    readonly ContainerFurnitureBuilding chest;

    /// <summary>The same chest, if it may be upgraded here.</summary>
    readonly GradableContainerFurnitureBuilding? gradable;

    public ChestButtonsController(
        GameManager manager,
        InventoryUiContainer ui,
        ContainerFurnitureBuilding chest,
        bool gradableMode
    )
    {
        (this.manager, this.ui, this.chest) = (manager, ui, chest);
        // Null if upgrading is not allowed here or the chest is of a kind without grades; the
        // upgrade button then stays hidden.
        gradable = gradableMode ? chest as GradableContainerFurnitureBuilding : null;
        gradable?.OnGradeUp += OnGradeChanged;
        ui.ChestGradeUpButton.Button.Clicked += OfferGradeUp;
        ui.ChestPaintButton.Button.Clicked += OfferPaint;
        UpdateButtons();
    }

    /// <summary>
    /// Read at each use, so it follows the current location, which must not be null.
    /// </summary>
    BuilderModel Builder => manager.LocationsManager.Current!.Builder;

    public void Dispose()
    {
        gradable?.OnGradeUp -= OnGradeChanged;
        ui.ChestGradeUpButton.Button.Clicked -= OfferGradeUp;
        ui.ChestPaintButton.Button.Clicked -= OfferPaint;
        ui.ChestGradeUpButton.Root.Active = ui.ChestPaintButton.Root.Active = false;
    }

    void UpdateButtons()
    {
        ui.ChestGradeUpButton.Root.Active = gradable is { IsGradable: true };
        // Painting needs both a view that permits it and the player's home location.
        ui.ChestPaintButton.Root.Active =
            manager.References.FurnitureViews[chest.Description.Id].CanPaint
            && manager.Player!.GlobalMapMovement.IsHomeLocation;
    }

    /// <summary>
    /// The upgrade may have been the last one, which hides the button, and the title is looked up
    /// again from the chest's present description.
    /// </summary>
    void OnGradeChanged()
    {
        UpdateButtons();
        ui.LootTitleLabel.Text = manager.World.Texts.Translate(
            manager.References.InventoryStackViews[chest.Description.Id].Name
        );
    }

    void OfferGradeUp()
    {
        if (gradable is null || manager.OverlayDialogs?.ActionStacksPayDialog is not { CanBeUsed: true } dialog)
            return;
        manager.PlaySound(UiSounds.Click);
        dialog.Setup(
            manager.Player!.Character,
            gradable.GetGradeUpPrice(),
            gradable.GetNextGradeBuildingDescription().Id,
            gradable.CheckFoundationForNextBuilding(Builder)
        );
        dialog.AddOnConfirm(OnGradeUpAnswered);
        dialog.Show();
    }

    void OnGradeUpAnswered(bool confirmed)
    {
        // The check is repeated on confirmation, since materials or foundation may have changed
        // while the dialog was open. The gradable chest cannot be null, as OfferGradeUp returns
        // early without one.
        var arguments = new Arguments { ["player"] = manager.Player };
        if (!confirmed || !gradable!.CheckGradeUp(Builder, arguments))
            return;
        gradable.GradeUp(arguments);
        // Sent after GradeUp, so the description is the one the chest has by then.
        manager.AnalyticsManager.SendBuilderUpgrade(chest.Description.Id, chest.Description.Type, 0);
    }

    void OfferPaint()
    {
        if (manager.OverlayDialogs?.ChestRecoloringDialog is not { CanBeUsed: true } dialog)
            return;
        manager.PlaySound(UiSounds.Click);
        dialog.Setup(chest);
        dialog.Show();
    }
}
