using System.Numerics;
using Emberhold.Client.Ui.InventoryScreen.Stats;
using Emberhold.Client.Ui.Tooltips;
using Emberhold.Framework.Data;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Model.Rules.Amounts;
using Emberhold.Game.Unused;
using Emberhold.Platform.Hosting;
using Xunit;

namespace Emberhold.Art.Tests.InventoryScreen;

public sealed class InventoryGestureTests : ScreenFixture
{
    [Theory]
    [InlineData("wood:5", 0, 2, "- - wood:5")]
    [InlineData("wood:5 stone:3", 0, 1, "stone:3 wood:5")]
    [InlineData("wood:5 wood:18", 0, 1, "wood:3 wood:20")]
    [InlineData("wood:5", 0, 0, "wood:5")]
    [InlineData("- wood:5", 0, 1, "- wood:5")]
    public void DragMovesSwapsOrMerges(string before, int from, int to, string after)
    {
        Fill(Bag, before);
        Open("stats");
        Drag(Bag.Cells[from], Bag.Cells[to]);
        Assert.Equal(after, Contents(Bag));
        Assert.False(Ui.DragAndDropCellController.Root.Active);
        Assert.All(Bag.Cells, cell => Assert.Equal(!cell.IsEmpty, ViewModel.Slots[cell].Container.Icon.Object.Active));
    }

    [Theory]
    [InlineData("double click")]
    [InlineData("slot")]
    [InlineData("figure")]
    [InlineData("key")]
    public void EquippingSwapsTheWeaponAndUpdatesTheStats(string gesture)
    {
        if (!Worn("quick").IsEmpty)
            Worn("quick").Clear();
        Fill(Bag, "spear:1");
        Open("stats");
        var dialog = Scene.Dialogs.GetDialogController<StatsDialog>("stats");
        Assert.Equal("8", dialog.Stats.AttackLabel.AmountStat.Text);
        if (gesture == "slot")
            Drag(Bag.Cells[0], Worn("weapon"));
        else if (gesture == "figure")
            Drag(PositionOf(Bag.Cells[0]), PositionOf(dialog.Rotator));
        else
            Click(Bag.Cells[0], gesture == "key" ? 1 : 2);
        if (gesture == "key")
            Press(Key.F);
        Assert.Equal(("knife:1", "spear"), (Contents(Bag), Worn("weapon").Stack!.Id));
        var label = dialog.Stats.AttackLabel;
        Assert.Equal(("15", label.IncreaseColor), (label.AmountStat.Text, label.AmountStat.Color));
        Run(1.1);
        Assert.Equal(label.DefaultColor, label.AmountStat.Color);
    }

    [Theory]
    [InlineData("bandage", 2, false)]
    [InlineData("bandage", 2, true)]
    [InlineData("cooked_meat", 20, false)]
    public void FoodThatFindsTheQuickSlotTakenIsEatenWithTheSubmitKey(string held, int amount, bool isDragged)
    {
        Worn("quick").Clear();
        Worn("quick").Add(Player.References.InventoryStacks[held].CreateStack(amount));
        Fill(Bag, "cooked_meat:2");
        Player.Character.Stats["hunger"].SetAmount(50);
        Open("stats");
        if (isDragged)
            Drag(PositionOf(Bag.Cells[0]), PositionOf(Scene.Dialogs.GetDialogController<StatsDialog>("stats").Rotator));
        else
            Click(Bag.Cells[0], times: 2);
        Assert.StartsWith("The quick slots are taken. Use it with F", Ui.Frame.Notice.Label.Text);
        Press(Key.F);
        Assert.Equal(("cooked_meat:1", held), (Contents(Bag), Worn("quick").Stack!.Id));
    }

    /// <summary>Only the pause between two clicks decides whether they are a double click.</summary>
    [Theory]
    [InlineData(0.1, 0.2, true)]
    [InlineData(0.02, 0.3, false)]
    public void DoubleClickAllowsForSlowFingers(double held, double pause, bool equips)
    {
        Fill(Bag, "spear:1");
        Open("stats");
        Tick(0.3);
        var slot = PositionOf(Bag.Cells[0]);
        for (var i = 0; i < 2; i++)
        {
            Press(slot);
            Run(held);
            Release(slot);
            Run(pause);
        }
        Assert.Equal(equips ? "spear" : "knife", Worn("weapon").Stack!.Id);
    }

    [Fact]
    public void DragHighlightsMatchingSlotsAndAWrongDropIsExplained()
    {
        Fill(Bag, "fur_cap:1");
        Open("stats");
        Press(PositionOf(Bag.Cells[0]));
        Move(PositionOf(Worn("legs")));
        Assert.Equal([Worn("head")], ViewModel.Slots.Where(slot => slot.Value.Highlighted).Select(slot => slot.Key));
        Release(PositionOf(Worn("legs")));
        Assert.Equal(("fur_cap:1", "That does not go there"), (Contents(Bag), Ui.Frame.Notice.Label.Text));
        Assert.DoesNotContain(ViewModel.Slots.Values, slot => slot.Highlighted);
    }

    [Fact]
    public void PackAddsCellsAndComesOffOnlyWhenEmpty()
    {
        Fill(Bag, "satchel:1 wood:5");
        Open("stats");
        Click(Bag.Cells[0], times: 2);
        Drag(Bag.Cells[1], Bag.Cells[19]);
        Drag(Worn("backpack"), Bag.Cells[0]);
        Assert.Equal((20, "wood"), (Bag.CellsCount(), Bag.Cells[19].Stack!.Id));
        Drag(Bag.Cells[19], Bag.Cells[1]);
        Drag(Worn("backpack"), Bag.Cells[0]);
        Assert.Equal((15, "satchel:1 wood:5"), (Bag.CellsCount(), Contents(Bag)));
        Assert.Equal(15, Ui.BackpackSlotsController.Cells.Count(view => view.AcceptsGestures));
    }

    /// <summary>The new pack lies in the first row, or in a cell that belongs to the worn one.</summary>
    [Theory]
    [InlineData("satchel", "backpack", 19, 0, 25)]
    [InlineData("satchel", "backpack", 19, 18, 25)]
    [InlineData("backpack", "satchel", 19, 18, 20)]
    [InlineData("backpack", "satchel", 20, 0, 25)]
    public void AnotherPackTakesOverTheContentsIfTheyFit(string worn, string pack, int stones, int cell, int size)
    {
        Fill(Bag, $"{worn}:1");
        Open("stats");
        Click(Bag.Cells[0], times: 2);
        Fill(Bag, $"stone:20*{stones} {pack}:1");
        Drag(Bag.Cells[stones], Bag.Cells[cell]);
        Click(Bag.Cells[cell], times: 2);
        var isReplaced = size == (pack == "backpack" ? 25 : 20);
        Assert.Equal(isReplaced ? pack : worn, Worn("backpack").Stack!.Id);
        Assert.Equal(
            (size, stones * 20, 1),
            (Bag.CellsCount(), Bag.StackAmount("stone"), Bag.StackAmount(isReplaced ? worn : pack))
        );
    }

    [Fact]
    public void EatingLowersTheNeedAndAFullStomachSaysSo()
    {
        Fill(Bag, "cooked_meat:5");
        Player.Character.Stats["hunger"].SetAmount(1);
        Open("stats");
        Click(Bag.Cells[0]);
        Assert.Equal("Eat", Ui.UseButton.ButtonLabel!.Text);
        Click(Ui.UseButton.Button);
        var needs = Scene.Dialogs.GetDialogController<StatsDialog>("stats").Stats.NeedLabels;
        Assert.Equal(("cooked_meat:4", "100"), (Contents(Bag), needs["hunger"].AmountStat.Text));
        Player.Character.Stats["cold"].SetAmount(-9);
        Assert.Equal("100", needs["cold"].AmountStat.Text);
        Player.Character.Stats["defecate"].SetAmount(100);
        Player.Character.Stats["hunger"].SetAmount(50);
        Scene.Game.ModelView.SecondsRate.CallTick();
        Press(Key.F);
        Assert.Equal(("cooked_meat:4", "Nature calls"), (Contents(Bag), Ui.UseButton.ButtonLabel.Text));
    }

    [Fact]
    public void SplitKeepsTheLargerHalf()
    {
        Fill(Bag, "wood:5");
        Open("stats");
        Click(Bag.Cells[0]);
        Press(Key.S);
        Assert.Equal("wood:3 wood:2", Contents(Bag));
    }

    [Theory]
    [InlineData(0, "wood:3 stone:3 wood:2")]
    [InlineData(1, "wood:5 stone:2 stone:1")]
    [InlineData(2, "wood:5 stone:3")]
    public void KeysActOnTheStackWhoseSecondClickDeselectedIt(int clickedNext, string after)
    {
        Fill(Bag, "wood:5 stone:3");
        Open("stats");
        Click(Bag.Cells[0]);
        Tick(0.3);
        Click(Bag.Cells[0]);
        Assert.Null(ViewModel.CurrentSelected.Item);
        if (clickedNext > 0)
            Click(Bag.Cells[clickedNext]);
        Press(Key.S);
        Assert.Equal(after, Contents(Bag));
    }

    [Fact]
    public void KeysSpareADeselectedStackOnceAnotherHasBeenDragged()
    {
        Fill(Bag, "wood:5 stone:3");
        Open("stats");
        Click(Bag.Cells[0]);
        Click(Bag.Cells[0]);
        Drag(Bag.Cells[1], Worn("legs"));
        Press(Key.S);
        Assert.Equal("wood:5 stone:3", Contents(Bag));
    }

    [Theory]
    [InlineData("confirm", "- stone:3")]
    [InlineData("cancel", "wood:5 stone:3")]
    [InlineData("other selected", "- stone:3")]
    [InlineData("replaced", "flint:1 stone:3")]
    public void DeleteDestroysOnlyTheStackThatWasAskedAbout(string then, string after)
    {
        Fill(Bag, "wood:5 stone:3");
        Open("stats");
        Click(Bag.Cells[0]);
        Click(Ui.DeleteButton.Button);
        var dialog = Scene.Overlays.ConfirmDeleteDialog!;
        Run(0.6);
        if (then == "other selected")
            ViewModel.CurrentSelected.Item = Bag.Cells[1];
        if (then == "replaced")
        {
            Bag.RemoveStack(0, 0);
            Fill(Bag, "flint:1");
        }
        Press(then == "cancel" ? Key.Backspace : Key.Enter);
        Assert.Equal((after, false, "stats"), (Contents(Bag), dialog.IsShow, OpenDialog));
    }

    [Theory]
    [InlineData(Key.Tab, "stats")]
    [InlineData(Key.V, "craft")]
    public void ShortcutOpensAndClosesItsScreen(Key key, string dialogId)
    {
        Run(0.2);
        for (var i = 0; i < 2; i++)
        {
            Press(key);
            Run(0.3);
            Assert.Equal(dialogId, OpenDialog);
            Press(key);
            Run(0.3);
            Assert.Null(OpenDialog);
        }
    }

    [Fact]
    public void LockedSlotsOpenWithTheirCondition()
    {
        Open("stats");
        var (quick, bolts) = (ViewModel.Slots[Worn("second_quick")], ViewModel.Slots[Worn("crossbow")]);
        Assert.Equal((false, false), (quick.AcceptsGestures, bolts.AcceptsGestures));
        Player.Resources["energy_subscription"].SetAmount(1);
        Player.BoolFlags["mechanic_quest_end"].SetActive(true);
        Assert.Equal((true, true), (quick.AcceptsGestures, bolts.AcceptsGestures));
        Fill(Bag, "berries:2");
        Drag(Bag.Cells[0], Worn("second_quick"));
        Assert.Equal("", Contents(Bag));
        Player.Resources["energy_subscription"].SetAmount(0);
        Drag(Worn("second_quick"), Bag.Cells[1]);
        Assert.Equal(("- berries:2", false), (Contents(Bag), quick.AcceptsGestures));
    }

    [Theory]
    [InlineData(1280, 720)]
    [InlineData(2560, 1080)]
    public void TooltipAppearsAfterItsDelayAndStaysOnScreen(int width, int height)
    {
        Open("stats");
        World.Screen.Resize(new Vector2(width, height));
        Tick();
        var box = ((TooltipManager)Scene.Battle.BattleUiController.TooltipService).TooltipController;
        Move(PositionOf(Worn("weapon")));
        Assert.False(box.Root.Active);
        Run(0.3);
        Assert.Equal("Damage: 8\nAttacks per second: 1.8\nDurability: 40/60", box.AdditionalTextLabel.Text);
        var offset = World.Interface.WorldToScreen(box.Root.Rect.Position) - PositionOf(Worn("weapon"));
        Assert.InRange(offset.Length(), 1, height / 10f);
        Scene.Battle.BattleUiController.TooltipService.ShowItemTooltip(
            "wood",
            World.Interface.ScreenToWorld(World.Screen.Size),
            default
        );
        Run(0.3);
        var corner = World.Interface.WorldToScreen(box.Root.Rect.PointToWorld(new Vector3(box.Root.Rect.Max, 0)));
        Assert.InRange(corner.X, width * 0.8f, width - 1);
        Assert.InRange(corner.Y, height * 0.9f, height - 1);
        Press(Key.Tab);
        Assert.Equal((false, null), (box.Root.Active, OpenDialog));
    }

    [Fact]
    public void NeedsExplainThemselvesUnderThePointer()
    {
        Open("stats");
        var stats = Scene.Dialogs.GetDialogController<StatsDialog>("stats").Stats;
        Move(PositionOf(stats.NeedLabels["defecate"]));
        Run(0.3);
        var box = ((TooltipManager)Scene.Battle.BattleUiController.TooltipService).TooltipController;
        Assert.Equal((true, "Relief"), (box.Root.Active, box.CaptionLabel.Text));
    }

    [Fact]
    public void LockedSlotGoesOnExplainingItselfAfterAClick()
    {
        Open("stats");
        var slot = PositionOf(Worn("second_quick"));
        Move(slot);
        Press(slot);
        Run(0.1);
        Release(slot);
        Run(0.3);
        var box = ((TooltipManager)Scene.Battle.BattleUiController.TooltipService).TooltipController;
        Assert.Equal((true, "Quick slot 2"), (box.Root.Active, box.CaptionLabel.Text));
        Move(PositionOf(Bag.Cells[0]));
        Run(0.3);
        Assert.False(box.Root.Active);
    }

    [Fact]
    public void TooltipStaysAwayWhileTheScreenOpensUnderARestingPointer()
    {
        Open("stats");
        var position = PositionOf(Worn("weapon"));
        Press(Key.Tab);
        Move(position);
        Open("stats");
        Run(1);
        var box = ((TooltipManager)Scene.Battle.BattleUiController.TooltipService).TooltipController;
        Assert.False(box.Root.Active);
        Move(position + Vector2.One);
        Run(0.3);
        Assert.True(box.Root.Active);
    }

    [Theory]
    [InlineData("spear", 1)]
    [InlineData("bow", 1)]
    [InlineData("arbalest", 0.6f)]
    public void AttackRateIncludesTheTimeToDraw(string id, float expected)
    {
        var character = Player.Character;
        var rate = ItemStats.AttacksPerSecond(character, character.Context.References.Weapons[id], null);
        Assert.Equal(expected, rate, 0.05f);
    }

    [Fact]
    public void SelectionRequirementFollowsTheSelectedCellAndItsScope()
    {
        var node = JsonReader.ReadNode(
            """{"type": "ui_inventory_stack_selected", "stack_id": "wood", "ui_scope": "loot"}"""
        );
        var observer = new UiInventoryStackSelectedRequirement(node).Observe(Player);
        var events = new List<bool>();
        observer.Completed += _ => events.Add(true);
        observer.Incompleted += _ => events.Add(false);
        observer.Attach();
        var chest = Chest("wood:1");
        Fill(Bag, "wood:1");
        Open("loot", ("inventories", chest));
        Click(Bag.Cells[0]);
        Assert.Empty(events);
        Click(chest.Cells[0]);
        Click(Ui.Frame.CloseButton);
        Assert.Equal([true, false], events);
    }
}
