using Emberhold.Game.Model.Construction.Workbenches;

namespace Emberhold.Client.Ui.InventoryScreen.Stations;

/// <summary>The screen of a crafting station, given as the "workbench" parameter.</summary>
public sealed class ConversionDialog(string dialogId) : WorkbenchDialog
{
    public override string DialogId => dialogId;

    public ConversionContainer SmallPanel { get; set; } = null!;

    public ConversionContainer LargePanel { get; set; } = null!;

    protected override IWorkbench ReadWorkbench() => RequireParam<IWorkbench>("workbench");

    protected override ConversionContainer ChoosePanel(WorkbenchView view) => view.IsSimple ? SmallPanel : LargePanel;
}
