using System.Numerics;
using Emberhold.Client.Common.Kit;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Interface;
using Xunit;

namespace Emberhold.Art.Tests.InventoryScreen;

public sealed class LootDialogTests : ScreenFixture
{
    /// <summary>It is taken from what the player carries.</summary>
    [Fact]
    public void SnareInAChestCannotBeSet()
    {
        var chest = Chest("snare:1");
        Open("loot", ("inventories", chest));
        Click(chest.Cells[0]);
        Assert.False(Ui.UseButton.Interactable);
        Click(chest.Cells[0], times: 2);
        Click(Bag.Cells[0]);
        Assert.True(Ui.UseButton.Interactable);
    }

    [Theory]
    [InlineData("", "character", "", "", null)]
    [InlineData("", "loot", "", "", "loot")]
    [InlineData("stone:20*14 wood:18", "character", "wood:3 knife:1", "Your bag is full. The rest stays here", "loot")]
    [InlineData("stone:20*15", "character", "wood:5 knife:1", "Your bag is full", "loot")]
    public void TakeAllMovesWhatFitsAndClosesAnEmptiedBody(
        string bag,
        string source,
        string left,
        string notice,
        string? dialog
    )
    {
        Fill(Bag, bag);
        var body = Chest("wood:5 knife:1");
        Open("loot", ("inventories", body), ("loot_source", source));
        Press(Key.F);
        Assert.Equal((left, notice), (Contents(body), Ui.Frame.Notice.Label.Text));
        Run(0.3);
        Assert.Equal(dialog, OpenDialog);
        Assert.Equal(dialog is null, Scene.Game.ModelView.DialogsModel.LastSelfClose > 0);
    }

    [Fact]
    public void SubmitKeyAndAmberMarkTheButtonThatTheKeyPresses()
    {
        var chest = Chest("raw_meat:2 wood:1 cooked_meat:1");
        Open("loot", ("inventories", chest));
        Tick();
        Assert.Equal((false, true), (ShowsKey(Ui.UseButton), ShowsKey(Ui.TakeAllButton)));
        Click(chest.Cells[2]);
        Assert.Equal((true, false), (ShowsKey(Ui.UseButton), ShowsKey(Ui.TakeAllButton)));
        // The submit key never uses a harmful item, and a material has no use.
        foreach (var cell in chest.Cells.Take(2))
        {
            Click(cell);
            Assert.Equal((false, true), (ShowsKey(Ui.UseButton), ShowsKey(Ui.TakeAllButton)));
        }

        static bool ShowsKey(ButtonContainer button)
        {
            var texts = button.Root.GetComponentsInChildren<CustomText>();
            var showsKey = texts.Any(static text => text is { Text: "F", IsOn: true });
            Assert.Equal(showsKey, button.Root.GetComponent<Image>()!.Color == Palette.Amber);
            return showsKey;
        }
    }

    [Fact]
    public void SubmitKeyTakesTheRestAfterADragInsteadOfUsingWhatWasDragged()
    {
        var body = Chest("cooked_meat:2 wood:1");
        Open("loot", ("inventories", body), ("loot_source", "character"));
        Drag(body.Cells[0], Bag.Cells[0]);
        Press(Key.F);
        Assert.Equal(("cooked_meat:2 wood:1", ""), (Contents(Bag), Contents(body)));
    }

    [Fact]
    public void SubmitKeyNeverEatsWhatHarms()
    {
        var chest = Chest("raw_meat:2 wood:1");
        Open("loot", ("inventories", chest));
        Drag(chest.Cells[0], Bag.Cells[0]);
        Press(Key.F);
        Press(Key.F);
        Assert.Equal(("raw_meat:2 wood:1", ""), (Contents(Bag), Contents(chest)));
    }

    [Fact]
    public void DoubleClickAndPutAllTransferBothWays()
    {
        Fill(Bag, "wood:18 stone:20*7");
        var chest = Chest("wood:5");
        Open("loot", ("inventories", chest));
        Click(chest.Cells[0], times: 2);
        Assert.Equal((23, ""), (Bag.StackAmount("wood"), Contents(chest)));
        Click(Ui.PutAllButton.Button);
        Assert.Equal((6, 3), (chest.OccupiedCellsCount(), Bag.OccupiedCellsCount()));
        Click(Bag.Cells[7], times: 2);
        Assert.Equal("There is no room for that", Ui.Frame.Notice.Label.Text);
    }

    [Theory]
    [InlineData("Take all", 18, "bandage:5", 20, "bandage:3")]
    [InlineData("double click", 18, "bandage:5", 20, "bandage:3")]
    [InlineData("Take all", 0, "herbs:2 bandage:5 poultice:1", 5, "herbs:2 poultice:1")]
    public void TakenItemsFillTheQuickSlotFirst(string gesture, int before, string taken, int after, string bag)
    {
        var slot = Worn("quick");
        if (!slot.IsEmpty)
            slot.Clear();
        if (before > 0)
            slot.Add(Player.References.InventoryStacks["bandage"].CreateStack(before));
        var chest = Chest(taken);
        Open("loot", ("inventories", chest));
        if (gesture == "Take all")
            Press(Key.F);
        else
            Click(chest.Cells[0], times: 2);
        Assert.Equal(("bandage", after), (slot.Stack!.Id, slot.Stack.GetAmount()));
        Assert.Equal((bag, ""), (Contents(Bag), Contents(chest)));
    }

    [Fact]
    public void MergeCombinesAndSortsEvenAFullChest()
    {
        var chest = Chest("wood:15 stone:1 wood:15 knife:1 stone:2 wood:1");
        Open("loot", ("inventories", chest));
        Click(Ui.MergeButton.Button);
        var stacks = chest.Cells.Select(cell => cell.Stack).ToList();
        Assert.Equal(["knife:1", "stone:3", "wood:11", "wood:20"], Contents(chest).Split(' ').Order());
        Assert.Equal(stacks.OrderByDescending(stack => stack?.GetDescription().SortingOrder ?? 0), stacks);
        Assert.Contains("wood:20 wood:11", Contents(chest));
    }

    [Fact]
    public void ScreenThatFailsWhileOpeningReleasesItsSlotsWhenClosed()
    {
        var chest = Chest("wood:1");
        Assert.Throws<InvalidCastException>(() => Open("loot", ("inventories", chest), ("building", "a text")));
        Assert.Contains(chest.Cells[0], ViewModel.Slots.Keys);
        Scene.Dialogs.HideDialog();
        Assert.DoesNotContain(chest.Cells[0], ViewModel.Slots.Keys);
    }

    [Fact]
    public void SortLosesNothingWhenAListenerThrows()
    {
        var chest = Chest("- wood:3 knife:1 - stone:2");
        chest.Cells[1].StackRemoved += (_, _) => throw new InvalidOperationException();
        SortInventory.MergeAndSort(chest);
        Assert.Equal(["knife:1", "stone:2", "wood:3"], Contents(chest).Split(' ').Order());
        Assert.NotEmpty(Errors);
        Errors.Clear();
    }

    [Theory]
    [InlineData(15, true)]
    [InlineData(45, false)]
    public void NearlyVerticalDragScrollsALongList(float degrees, bool scrolls)
    {
        var chest = Chest("wood:1*48", "loot_24", "loot_24");
        Open("loot", ("inventories", chest));
        Tick();
        var start = PositionOf(chest.Cells[20]);
        var end =
            start
            + 90 * new Vector2(MathF.Sin(float.DegreesToRadians(degrees)), MathF.Cos(float.DegreesToRadians(degrees)));
        Press(start);
        Move(end);
        Assert.Equal((scrolls, !scrolls), (Ui.LootScroll.Position.Y < 1, ViewModel.IsDragging));
        // Closing in mid-gesture must leave the slots working.
        Open("loot", ("inventories", chest));
        Release(end);
        Click(chest.Cells[0], times: 2);
        Assert.Equal("wood:1", Contents(Bag));
    }

    [Fact]
    public void SlotsFollowTheirCellsWhenAnEarlierPartIsRemoved()
    {
        var chest = Chest("- - wood:6 stone:1", "counter", "counter", "counter");
        Open("loot", ("inventories", chest));
        chest.RemoveInventory(0);
        Tick();
        Click(chest.Cells[0]);
        Click(Ui.SplitButton.Button);
        Assert.Equal("wood:3 stone:1 wood:3", Contents(chest));
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void RandomGesturesConserveEveryItem(int seed)
    {
        var random = new RandomSource(seed);
        Fill(Bag, "wood:7 satchel:1 backpack:1 bandage:3 spear:1 berries:5 fur_cap:1");
        var chest = Chest("wood:19 wood:4 bandage:9 knife:1 berries:18 satchel:1 stone:20*3", "loot_16");
        var (before, layouts) = (Totals(), new HashSet<string>());
        Open("stats");
        for (var step = 0; step < 500; step++)
        {
            var buttons = new[] { Ui.SplitButton, Ui.TakeAllButton, Ui.PutAllButton, Ui.MergeButton };
            switch (random.Range(0, 10))
            {
                case < 4:
                    Drag(AnySlot(preferFilled: true), AnySlot());
                    break;
                case < 7:
                    Click(AnySlot(preferFilled: true), random.Range(1, 3));
                    break;
                case 7:
                    Click(OpenDialog == "loot" ? buttons[random.Range(0, 4)].Button : Ui.SplitButton.Button);
                    break;
                default:
                    Press(AnySlot(preferFilled: true));
                    Move(AnySlot());
                    if (random.Value < 0.5f)
                        Press(Key.Backspace);
                    Open(random.Value < 0.5f ? "stats" : "loot", ("inventories", chest));
                    Release(AnySlot());
                    break;
            }
            Assert.Equal(before, Totals());
            Assert.False(ViewModel.IsDragging);
            layouts.Add(Contents(Bag));
        }
        Assert.True(layouts.Count > 50, $"Only {layouts.Count} layouts: the gestures miss the slots");

        Vector2 AnySlot(bool preferFilled = false)
        {
            var views = ViewModel.Slots.Values.Where(view => view.IsOn).ToList();
            if (preferFilled && views.FindAll(view => !view.CellModel!.IsEmpty) is [_, ..] filled)
                views = filled;
            return PositionOf(views[random.Range(0, views.Count)]);
        }

        string Totals() =>
            string.Join(
                ' ',
                new[] { Bag, Player.Character.Equip, chest }
                    .SelectMany(inventories => inventories.Cells)
                    .Select(cell => cell.Stack)
                    .OfType<IInventoryStack>()
                    .GroupBy(stack => stack.Id, (id, stacks) => $"{id}:{stacks.Sum(stack => stack.GetAmount())}")
                    .Order()
            );
    }
}
