/*
 * Checks that the view of an inventory price shows owned and needed amounts, and follows the
 * inventory. Stubs stand for the player and the bag, and the view is built by the factory from its
 * key. The test then changes the stubbed amount, raises the change event and destroys the view,
 * reading the rows after each step.
 */
using Emberhold.Client.Ui.Prices;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Items.Rules;
using Emberhold.Game.Model.Items.Stacks;
using Emberhold.Game.Model.Items.Storage;
using Xunit;

namespace Emberhold.Client.Tests.Ui;

public sealed class PriceViewTests : IDisposable
{
    readonly TestGame game = new();

    public void Dispose() => game.Dispose();

    [Fact]
    public void PriceViewTracksOwnedAmounts()
    {
        FactoryManager.Init(typeof(IPriceView).Assembly);
        GameRoot.Current = game;
        foreach (var id in (string[])["wood", "stone"])
            game.References.InventoryStackViews.Add(id, new InventoryStackView(id, []));
        var (owned, bag, player) = (3, Stub<IInventories>.Make(), Stub<IEntity>.Make());
        // The lambda captures the variable, so setting owned later changes the answer. Shown
        // amounts are twice the answer: 3 wood gives 6, and 1 stone gives 2.
        bag.Answers[nameof(IInventories.StackAmount)] = args => args[0] is "wood" ? owned : 1;
        // The player is its own character, so any other lookup on either gives the same bag.
        player.Answers[nameof(IEntity.Get)] = args => args[0] is "character" ? player.Object : bag.Object;
        // One row more than the price has stacks; the spare must be inactive, or Shown would list
        // it.
        var rows = game.AddWithPlaceholders(
            new DescriptionResourceCostsContainer
            {
                Items =
                [
                    .. Enumerable
                        .Range(0, 3)
                        .Select(_ => game.AddWithPlaceholders(new DescriptionResourceCostController())),
                ],
            }
        );
        var price = new InventoryStacksPrice(JsonReader.ReadNode("""{"stacks": {"wood": 8, "stone": 2}}"""));

        var view = FactoryManager.Factory.Build<IPriceView>("inventory_stacks", player.Object, price, rows);
        view.Init();
        Assert.Equal("too few 6/8, 2/2", Shown());
        owned = 4;
        bag.Raise(nameof(IInventories.InventoryChanged), bag.Object);
        Assert.Equal("8/8, 2/2", Shown());
        view.Destroy();
        Assert.Equal("", Shown());

        string Shown() =>
            string.Join(
                ", ",
                rows.Items.Where(row => row.Object.Active)
                    .Select(row =>
                        row.NotEnoughAmountLabel.Object.Active
                            ? $"too few {row.NotEnoughAmountLabel.Text}{row.NeedAmountLabel.Text}"
                            : row.CurrentAmountLabel.Text + row.NeedAmountLabel.Text
                    )
            );
    }
}
