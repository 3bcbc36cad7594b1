using Emberhold.Client.App;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.InventoryScreen.Cells;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Model.Actors.Pets;

namespace Emberhold.Client.Ui.InventoryScreen.Stacks;

/// <summary>Shows a pet by its coat colour, with its name.</summary>
public class PetStackController(
    GameManager manager,
    InventoryViewModel viewModel,
    InventoryCellContainer container,
    IPetInventoryStackBase stack
) : StackControllerBase<IPetInventoryStackBase>(manager, viewModel, container, stack)
{
    protected PetColorViewDescription ColorView =>
        PetColorResolver.ResolveRuntimeColorView(Manager.References.PetColorsView, Stack, $"{GetType().Name}.LoadIcon");

    protected override string IconPath => ColorView.AdultIconId;

    public override void Init()
    {
        base.Init();
        Stack.OnColorChanged += OnColorChanged;
    }

    public override void Dispose()
    {
        Stack.OnColorChanged -= OnColorChanged;
        base.Dispose();
    }

    protected override void Refresh()
    {
        Container.NameLabel.Text = Stack.Name;
        Container.NameLabel.Object.Active = IsEnabled;
    }

    void OnColorChanged(IPetInventoryStackBase pet, string oldColor, string newColor)
    {
        if (oldColor != newColor)
            LoadIcon();
    }
}

/// <summary>Adds a young pet's grown marker and growth timer.</summary>
public sealed class ChildPetStackController(
    GameManager manager,
    InventoryViewModel viewModel,
    InventoryCellContainer container,
    ChildPetInventoryStack child
) : PetStackController(manager, viewModel, container, child)
{
    readonly Color normalTimerColor = container.TimerLabel?.Color ?? Color.White;

    protected override string IconPath => ColorView.PuppyIconId;

    public override void UpdateStack() => Refresh();

    public void UpdateGrowthTimer(double growthPointsPerSecond, bool isGrowthActive)
    {
        if (Container.TimerLabel is not { } timer)
            return;
        timer.Object.Active = IsEnabled && !child.CheckGrown();
        timer.Text = PetGrowthTimerText.Format(
            child.GrowthPoints.Maximum - child.GrowthPoints.GetAmount(),
            growthPointsPerSecond
        );
        timer.Color = growthPointsPerSecond > 0 && !isGrowthActive ? PetGrowthTimerText.PausedColor : normalTimerColor;
    }

    protected override void Refresh()
    {
        base.Refresh();
        Container.Grown?.Active = IsEnabled && child.CheckGrown();
        if (!IsEnabled && Container.TimerLabel is { } timer)
            (timer.Color, timer.Object.Active) = (normalTimerColor, false);
    }
}
