using Emberhold.Art.Tests.InventoryScreen;
using Emberhold.Client.Ui.CellGrid;
using Emberhold.Client.Ui.DailySupply;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Art.Tests.DailySupply;

public sealed class CellGridTests : ScreenFixture
{
    const CellVisualProfileKey Profile = CellVisualProfileKey.Square100Progress;

    readonly CellGridView grid;

    public CellGridTests() =>
        grid = World
            .Assets.Find<Template>(DailyLoginSupplyDialogView.TemplatePath)!
            .Create<DailyLoginSupplyDialogView>(Scene.Overlays.DialogsCanvas!)
            .CellGrid;

    [Fact]
    public void ChangesAreBatchedAndAFailingSourceCostsOnlyItsCell()
    {
        Source[] sources = [new(), new()];
        grid.Populate(Profile, [new(sources[0]), new(sources[1])]);
        sources[0].Throws = true;
        sources[0].Set(default);
        for (var count = 1; count <= 3; count++)
            sources[1].Set(new() { Count = count, CountFormat = CellCountFormat.Multiplier });

        Tick();

        Assert.Equal((2, "x3", false), (sources[1].Builds, grid.GetView(1).Content.Count!.Text, grid.Enabled));
        Assert.Single(Errors);
        Errors.Clear();
    }

    [Fact]
    public void RefillReusesViewsAndInvalidBindingsChangeNothing()
    {
        var (first, second) = (new Source(), new Source());
        grid.Populate(Profile, [new(first)]);
        var view = grid.GetView(0);

        Assert.Throws<ArgumentException>(() => grid.Populate(Profile, [new(second), new(second)]));
        Assert.Throws<ArgumentException>(() => grid.Populate(Profile, [new(second), new(null!)]));
        Assert.Equal((1, false), (grid.Count, first.IsDisposed));
        grid.Populate(Profile, [new(second)]);
        Assert.Equal((view, true), (grid.GetView(0), first.IsDisposed));
        Assert.Throws<IOException>(() =>
            grid.Populate(Profile, [new(new Source()), new(new Source { Throws = true })])
        );
        Assert.Equal((0, false), (grid.Count, view.Object.Active));
    }

    [Fact]
    public void HighlightReplacesTheRarityFrameAndClearingEndsThePress()
    {
        var source = new Source();
        source.Set(new() { Visible = CellVisibleChannels.Rarity | CellVisibleChannels.Lock, ProgressCurrent = 3 });
        grid.Populate(Profile, [new(source, CellInteractionMask.Press, source)]);
        Tick();
        var view = grid.GetView(0);
        Assert.Equal((true, false), (view.Rarity.Frame!.Object.Active, view.Overlay.Lock!.Object.Active));
        Assert.Equal(("3/0", 0), (view.Progress.Label!.Text, view.Progress.Fill!.FillAmount));

        Press(PositionOf(view));
        Assert.Equal(
            (false, view.Theme.RejectedColor),
            (view.Rarity.Frame.Object.Active, view.Surface.InteractionHighlight!.Color)
        );
        grid.Clear();

        Assert.True(source.WasCancelled);
    }

    sealed class Source : ICellSource, ICellInteractionHandler
    {
        ItemCellViewState state;

        public event Action? Changed;

        public bool Throws { get; set; }
        public int Builds { get; private set; }
        public bool IsDisposed { get; private set; }
        public bool WasCancelled { get; private set; }

        public void Set(ItemCellViewState value)
        {
            state = value;
            Changed?.Invoke();
        }

        public ItemCellViewState BuildViewState()
        {
            Builds++;
            return Throws ? throw new IOException() : state;
        }

        public void OnCellPointerDown(CellSlot slot, PointerEvent e) =>
            slot.SetInteractionHighlights(CellHighlightFlags.Selected | CellHighlightFlags.Rejected);

        public void OnCellPointerUp(CellSlot slot, PointerEvent? e) => WasCancelled = e is null;

        public void Dispose() => IsDisposed = true;
    }
}
