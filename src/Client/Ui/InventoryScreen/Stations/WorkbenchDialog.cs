using System.Collections;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.Hud;
using Emberhold.Client.Ui.InventoryScreen.Handlers;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Construction.Workbenches;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.InventoryScreen.Stations;

/// <summary>Shows a workbench beside the backpack, and keeps the workbench up to date while it is open.</summary>
public abstract class WorkbenchDialog : InventoryDialog
{
    const string TimerId = "";

    static readonly Wait UpdateInterval = Wait.Seconds(0.1);

    public CustomText TitleLabel { get; set; } = null!;

    /// <summary>The panel of the current showing.</summary>
    public ConversionContainer Panel { get; private set; } = null!;

    protected IWorkbench Workbench { get; private set; } = null!;

    /// <summary>Formats a fuel reserve: empty for none, 30:00 below an hour, and in words from there on.</summary>
    public static string FormatFuelTime(double seconds) =>
        seconds <= 0 ? ""
        : seconds < 3600 ? TextHelper.ParsTimeDigits(seconds)
        : TextHelper.ParsTime(seconds).TrimEnd();

    protected abstract IWorkbench ReadWorkbench();

    protected abstract ConversionContainer ChoosePanel(WorkbenchView view);

    protected override InventoryButtonsHandler Bind()
    {
        Workbench = ReadWorkbench();
        var view = Manager.References.WorkbenchesView[Workbench.Description.Id];
        Panel = ChoosePanel(view);
        Panel.Station.SetUiTargetId($"ui_station_{view.FurnitureId}");
        Panel.Root.Active = true;
        UntilClosed.Add(() => Panel.Root.Active = false);
        Panel.Details.Show(Player, view.FurnitureId, null);
        TitleLabel.Text = World.Texts.Translate(Manager.References.InventoryStackViews[view.FurnitureId].Name);
        BindCells();
        UntilClosed.OnClick(Panel.RecipesButton?.Button, ShowRecipes);
        UntilClosed.OnClick(Panel.SkipButton?.Button, Skip);
        UntilClosed.OnClick(Panel.ReduceButton?.Button, Reduce);
        StartRoutine(UpdateRoutine());
        return CreateHandler();
    }

    protected virtual void UpdateUi()
    {
        Panel.ProgressBar?.FillAmount = (float)Workbench.GetClampProgress(Player);
        // One second is added so that the countdown never reads zero while work remains.
        Panel
            .ProgressBarAmountLabel
            ?.Text =
                Workbench.Progress > 0 ? TextHelper.ParsTime(Workbench.GetInverseProgress(Player) + 1).TrimEnd() : "";
        var recipe = FindMatchingRecipe();
        Panel
            .ResultInfo
            ?.ItemId =
                Workbench.OutputInventories.IsEmpty && recipe?.RewardStack.StackId is { Length: > 0 } product
                    ? product
                    : null;
        Panel.StatusLabel.Text = World.Texts.Translate(StatusTerm(recipe));
        UpdateSpeedUps();
        if (Workbench is not FuelWorkbench burner)
            return;
        Panel.FuelBar.FillAmount = burner.Fuel > 0 ? (float)(burner.Fuel / burner.FuelMax) : 0;
        Panel.FuelTimerLabel.Text = FormatFuelTime(burner.Fuel + burner.GetFuelTs());
    }

    /// <param name="recipe">The first recipe whose ingredients are all present, in any amount.</param>
    protected virtual string StatusTerm(WorkbenchRecipeDescription? recipe) =>
        Workbench.Working ? "ui_conversion_working"
        : recipe is null && Workbench.InputInventories.IsEmpty ? "ui_conversion_needs_materials"
        : recipe?.Price.TrueForAll(item => Workbench.InputInventories.CheckStackAmount(item.StackId, item.Amount))
        != true
            ? "ui_conversion_needs_more_materials"
        : !recipe.CheckAward(Workbench.OutputInventories) ? "ui_conversion_output_full"
        : "ui_conversion_needs_fuel";

    void BindCells()
    {
        var materials = Workbench.InputInventories.InventoryParts[0].Cells;
        foreach (var (index, view) in Panel.MaterialCells.Index())
        {
            view.Container.Root.Active = index < materials.Count;
            if (index < materials.Count)
                BindCell(view, Workbench.InputInventories, materials[index]);
        }
        if (Panel.ResultCell is { } result)
            BindCell(result, Workbench.OutputInventories, Workbench.OutputInventories.Cells[0]);
        Panel.FuelGroup.Active = Workbench is FuelWorkbench;
        if (Workbench is FuelWorkbench { FuelInventories: var fuel })
            BindCell(Panel.FuelCell, fuel, fuel.Cells[0]);
    }

    IEnumerator UpdateRoutine()
    {
        while (true)
        {
            Workbench.Update(Player);
            UpdateUi();
            yield return UpdateInterval;
        }
    }

    IEnumerable<WorkbenchRecipeDescription> Recipes() =>
        Workbench.Description.Recipes.Keys.Select(id => Manager.References.WorkbenchRecipes[id]);

    WorkbenchRecipeDescription? FindMatchingRecipe() =>
        Workbench is { Working: true, Recipe: { } current }
            ? current
            : Recipes().FirstOrDefault(recipe => recipe.CheckPrice(Workbench.InputInventories.Cells));

    void UpdateSpeedUps()
    {
        var canSkip = Workbench.Working && Workbench.Description.SkipPriceId != "";
        var canReduce = Workbench.Working && Workbench.CheckReduce(Player, TimerId);
        Panel.SkipButton?.Root.Active = canSkip;
        Panel.ReduceButton?.Root.Active = canReduce;
        if (canSkip)
            Panel.SkipAmountLabel?.Text = $"{Workbench.SkipPriceAmount(Player, TimerId)}";
        if (canReduce)
            Panel.ReduceAmountLabel?.Text = $"(-{TextHelper.ParsTime(Workbench.ReduceTimeAmount(TimerId)).TrimEnd()})";
    }

    void ShowRecipes()
    {
        if (Manager.OverlayDialogs?.ConversionRecipesDialog is not { CanBeUsed: true } dialog)
            return;
        Manager.PlaySound(UiSounds.Click);
        dialog.Setup(Recipes());
        dialog.Show();
    }

    void Skip()
    {
        // The work may have ended since the button was last refreshed.
        Workbench.Update(Player);
        if (!Workbench.Working)
            return;
        if (!Workbench.CheckSkip(Player, TimerId))
        {
            Manager.OfferCurrency(Frame.Notice);
            return;
        }
        Manager.PlaySound(UiSounds.Click);
        Manager.AnalyticsManager.SendWorkbenchSkip(
            Workbench.Description.Id,
            Workbench.SkipPriceAmount(Player, TimerId)
        );
        Workbench.Skip(Player, TimerId);
        UpdateUi();
    }

    void Reduce()
    {
        if (Workbench.CheckReduce(Player, TimerId))
            RewardedAds.Offer(Manager, "workbench_ads_start", "workbench_ads_reduce", Workbench);
    }
}
