using Emberhold.Client.Ui.InventoryScreen.Handlers;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Construction.Furniture;
using Emberhold.Game.Model.Construction.Workbenches;
using Emberhold.Game.Model.Rules.Amounts;
using Emberhold.Platform.Interface;

namespace Emberhold.Client.Ui.InventoryScreen.Stations;

/// <summary>The screen of a totem, given as the "building" parameter: its fuel, and how much of its life is left.</summary>
public sealed class TrophyDialog : WorkbenchDialog
{
    const string TrophyDialogViewId = "trophy_dialog";

    ShredderBuilding building = null!;
    IAmount lifetime = null!;

    public override string DialogId => "trophy";

    public ConversionContainer Container { get; set; } = null!;

    /// <summary>Empties as the totem's working time approaches its limit.</summary>
    public Image ExpiringTime { get; set; } = null!;

    protected override IWorkbench ReadWorkbench() => building.Workbench;

    protected override ConversionContainer ChoosePanel(WorkbenchView view) => Container;

    protected override InventoryButtonsHandler Bind()
    {
        var view = Manager.References.ContentViews[TrophyDialogViewId].ParamsNode;
        building = RequireParam<ShredderBuilding>("building");
        lifetime = Manager.References.Amounts[view.GetString("expiring_time_amount_id")];
        var builder = Manager.LocationsManager.Current?.Builder;
        builder?.OnRemoveFurniture += OnRemoveFurniture;
        UntilClosed.Add(() => builder?.OnRemoveFurniture -= OnRemoveFurniture);
        var handler = base.Bind();
        Container.Details.Icon.Sprite = World.Assets.Find<Sprite>(view.GetString("head_icon"));
        Container.Details.TextLabel.Text = World.Texts.Translate(view.GetString("description"));
        return handler;
    }

    protected override void UpdateUi()
    {
        base.UpdateUi();
        ExpiringTime.FillAmount =
            1 - (float)(building.Workbench.WorkingTime / lifetime.Generate(Player, Arguments.None));
    }

    protected override string StatusTerm(WorkbenchRecipeDescription? recipe) =>
        Workbench.Working ? "ui_trophy_burning" : "ui_trophy_needs_fuel";

    void OnRemoveFurniture(FurnitureBuildingDescription description, int x, int y, bool useSfx)
    {
        if (description == building.Description && (x, y) == (building.X, building.Y))
            DialogsController!.HideDialog();
    }
}
