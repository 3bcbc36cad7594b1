/*
 * Runs thousands of seeded random inventory operations and checks after each one that no item has
 * appeared or vanished. A ledger of expected totals per stack id is changed only by the steps that
 * create, destroy or trade items. Drags, splits, wear, reloads and trader changes must leave it
 * true. The operations pick among the hunter's bag, equipment, a chest and the trader's goods, and
 * the check adds the trader's leftovers. At the end the containers are emptied and the hunter's
 * stats must equal those measured at the start.
 */
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Items.Stacks;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Items.Traders;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Model.Rules.Flags;
using Xunit;

namespace Emberhold.Game.Tests.Model.Items.Storage;

/// <summary>
/// Fuzz test: random inventory operations never duplicate or lose items, or apply an equip effect twice.
/// </summary>
public sealed class ItemConservationTests : IDisposable
{
    static readonly string[] Clothes = ["fur_cap", "fur_coat", "fur_trousers", "fur_boots", "fur_mittens"];

    /// <summary>
    /// One trade of this recipe costs 2 wood and gives 25 stone. The trade step in the test repeats
    /// both numbers, so change them together.
    /// </summary>
    readonly TestGame game = new(
        GameContent.With(
            """
            {
                "traders": {"ane": {"inventory": "satchel", "recipe_reward": {"type": "trader_recipe", "recipe": "quarry"}}},
                "trader_recipes": {"quarry": {
                    "requirement": {}, "reward": {},
                    "set_price_reward": {"type": "trader_recipe_price",
                        "stacks": [{"type": "limited", "stack_id": "wood", "amount": 2}]},
                    "set_reward_reward": {"type": "trader_recipe_reward",
                        "price": {"type": "limited", "stack_id": "stone", "amount": 25}}
                }}
            }
            """
        )
    );
    /// <summary>
    /// Expected total per stack id over all containers. An id stays here after its total drops to
    /// 0, so a copy that turns up later still fails the check.
    /// </summary>
    readonly Dictionary<string, int> owned = [];
    /// <summary>
    /// Not readonly, because a reload replaces the hunter, the chest and the trader with new
    /// instances.
    /// </summary>
    CharacterModel hunter;
    IInventories chest;
    PlayerTraderModel trader;

    public ItemConservationTests()
    {
        game.Player.Add("bool_flags", new BoolFlags(game.References.BoolFlags["0"], []));
        game.Player.Add(
            "resources",
            new ResourceCollection(
                game.References.ResourceDescriptions,
                JsonReader.ReadNode("""{"energy_subscription": {"amount": 1}}""")
            )
        );
        hunter = game.LoadCharacter("""{"0": {"id": "bag"}}""", """{"0": {"id": "equipment"}}""");
        chest = Load("""{"0": {"id": "loot_16"}}""");
        trader = new PlayerTraderModel(game.Player, []);
        AttachToPlayer();
    }

    /// <summary>
    /// Built anew on each access, so it follows reloads and trader changes. The order matters:
    /// index 0 is the bag and index 1 the equipment, which the test relies on. The trader's goods
    /// come last and only while there are any, so the count is 3 or 4.
    /// </summary>
    List<IInventories> All =>
        trader.Inventories is { } goods
            ? [hunter.Inventories, hunter.Equip, chest, goods]
            : [hunter.Inventories, hunter.Equip, chest];

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void RandomOperationsConserveItemsAndStats(int seed)
    {
        var random = new RandomSource(seed);
        // Taken while nothing is equipped, as the baseline for the final comparison.
        var before = Stats();
        var maxEquipped = 0;
        var trades = 0;
        for (var step = 0; step < 4000; step++)
        {
            // The upper bound is exclusive, as these values serve directly as indexes. Both
            // containers may be the same one.
            var from = random.Range(0, All.Count);
            var to = random.Range(0, All.Count);
            switch (random.Range(0, 14))
            {
                case 0:
                    AddRandomItem(from, random);
                    break;
                case 1:
                    RemoveRandomAmount(from, random);
                    break;
                case 2:
                    Split(from, random);
                    break;
                case 3:
                    WearAndRepair(from, random);
                    break;
                // When a guard fails, the number falls through to the default drag. A roll of 4 at
                // step 13, for example, drags an item instead of reloading.
                case 4 when step % 10 == 0:
                    SaveAndLoad();
                    break;
                case 5 when step % 5 == 0:
                    // The goods on the counter must end up with the hunter or in the leftovers, as
                    // the ledger is not changed here.
                    trader.SetTrader(null);
                    break;
                case 5 when trader.Trader is null:
                    var ane = game.References.Traders["ane"];
                    trader.SetTrader(ane);
                    // The reward selects the recipe, which sets the price and the goods that a
                    // later roll of 6 trades for.
                    ane.RecipeReward.Award(game.Player);
                    break;
                case 6 when trader.CheckTrade():
                    trader.Trade();
                    trades++;
                    // The plain indexer is enough for wood, since a possible trade means some was
                    // added earlier. Stone may not have an entry yet, so it starts from 0.
                    owned["wood"] -= 2;
                    owned["stone"] = owned.GetValueOrDefault("stone") + 25;
                    break;
                default:
                    Drag(from, to, random);
                    break;
            }
            AssertOwned(step);
            maxEquipped = Math.Max(maxEquipped, All[1].OccupiedCellsCount());
        }
        // Guards against a run that never equipped or traded anything.
        Assert.InRange(maxEquipped, 4, 10);
        Assert.InRange(trades, 1, 1000);
        // The backpack can be unequipped only when empty, so clear the bag first.
        All[0].ClearCells();
        All[1].ClearCells();
        // An effect applied twice, or not removed on unequipping, would leave a difference here.
        Assert.Equal(before, Stats());
    }

    public void Dispose() => game.Dispose();

    static IInventories Load(string saved) => new Inventories(null, JsonReader.ReadNode(saved));

    /// <summary>
    /// Sends every container through its saved text. The ledger is untouched, so anything lost or
    /// doubled by saving shows up in the next check.
    /// </summary>
    void SaveAndLoad()
    {
        hunter = hunter.SaveAndLoad();
        chest = Load(chest.ToSavedText());
        trader = new PlayerTraderModel(game.Player, JsonReader.ReadNode(trader.ToSavedText()));
        AttachToPlayer();
    }

    /// <summary>
    /// Must follow every replacement of the hunter or trader. Otherwise the player would still hold
    /// the old instances, and trades would move items the test no longer looks at.
    /// </summary>
    void AttachToPlayer()
    {
        game.Player.Exchange("character", hunter);
        game.Player.Exchange("trader", trader);
    }

    void AddRandomItem(int container, RandomSource random)
    {
        var stacks = game.References.InventoryStacks;
        // Wood for the trader and clothes must stay common as the number of items grows.
        var item = random.Range(0, 12) switch
        {
            0 or 1 => stacks["wood"],
            2 => stacks[Clothes[random.Range(0, Clothes.Length)]],
            _ => stacks.GetAt(random.Range(0, stacks.Count)).Value,
        };
        var found = item.CreateStack(random.Range(1, 25));
        // Read back from the stack rather than reusing the random number, since some kinds of
        // stack do not hold the requested amount. It must be read before adding, which can change
        // the stack.
        var amount = found.GetAmount();
        var isTaken = (
            random.Range(0, 2) == 0 ? All[container].Add(found) : All[container].AddToWritable(found)
        ).Result;
        // If the stack was not wholly taken, it still holds what did not fit. With 20 offered and
        // 8 left over, the ledger grows by 12. If it was taken, the full amount counts and its
        // present amount is ignored.
        owned[found.Id] = owned.GetValueOrDefault(found.Id) + amount - (isTaken ? 0 : found.GetAmount());
    }

    void RemoveRandomAmount(int container, RandomSource random)
    {
        var (part, cell) = Pick(All[container], random);
        if (
            All[container].InventoryParts[part].Cells[cell].Stack is not { } stack
            || !All[container].CheckRemoveStack(part, cell)
        )
            return;
        // From 1 up to the whole stack, so a stack of 5 loses between 1 and 5 and the cell may
        // become empty.
        var lost = random.Range(1, stack.GetAmount() + 1);
        owned[stack.Id] -= lost;
        All[container].AddStackAmount(stack.Id, -lost, part, cell);
    }

    void Split(int container, RandomSource random)
    {
        var (part, cell) = Pick(All[container], random);
        if (All[container].CheckSplit(part, cell))
            All[container].Split(part, cell);
    }

    void WearAndRepair(int container, RandomSource random)
    {
        var (part, cell) = Pick(All[container], random);
        // The factor is -2, -1, 0 or 1, so the item is worn out completely, left alone or fully
        // repaired. The ledger does not change, so a worn-out item must still be counted.
        if (All[container].InventoryParts[part].Cells[cell].Stack is IDurabilityInventoryStack stack)
            stack.AddDurability(random.Range(-2, 2) * stack.GetMaximumDurability());
    }

    void Drag(int from, int to, RandomSource random)
    {
        var (fromPart, fromCell) = Pick(All[from], random);
        var (toPart, toCell) = Pick(All[to], random);
        if (All[from].CheckDragItemTo(fromPart, fromCell, All[to], toPart, toCell))
            All[from].DragItemTo(fromPart, fromCell, All[to], toPart, toCell, random.Range(0, 2) == 0);
    }

    /// <summary>
    /// The part is drawn first because the number of cells depends on it.
    /// </summary>
    static (int Part, int Cell) Pick(IInventories inventories, RandomSource random)
    {
        var part = random.Range(0, inventories.InventoryParts.Count);
        return (part, random.Range(0, inventories.CellsCount(part)));
    }

    void AssertOwned(int step)
    {
        var stacks = All.Append(trader.Leftovers)
            .SelectMany(container => container.GetLoot(new HashSet<string>()))
            .ToList();
        // An empty stack left in a cell would add 0 to the sums below and go unnoticed there.
        Assert.DoesNotContain(stacks, stack => stack.IsEmpty);
        foreach (var (id, amount) in owned)
            Assert.True(
                amount == stacks.Where(stack => stack.Id == id).Sum(stack => stack.GetAmount()),
                $"step {step}: {id}"
            );
    }

    double[] Stats() =>
        [.. new[] { "warm_modifier", "armor", "move_speed_modifier" }.Select(stat => hunter.Stat(stat).GetAmount())];
}
