using Emberhold.Game.Model.Items.Rules;
using Emberhold.Game.Model.Items.Stacks;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Locations;

namespace Emberhold.Game.Model.Progression.Supplies;

/// <summary>Counts what the player has in the bag, in the equipment and at home, and what of it open tasks leave over.</summary>
/// <param name="reserved">Amounts that open tasks still take.</param>
sealed class Stock(Player player, LocationModel? home, IEnumerable<KeyValuePair<string, int>> reserved)
{
    readonly List<IInventories> stores = home is null
        ? []
        : [.. ItemStores.Find(home).Select(static store => store.Contents)];

    /// <summary>Amounts that open tasks still take, with all materials.</summary>
    Dictionary<string, int> Needed => field ??= AddMaterials();

    public int CountCarried(string itemId) => player.Character.OwnedAmount(itemId);

    /// <summary>Counts the carried pieces except those that are worn out but do not break, such as an axe.</summary>
    /// <param name="durability">What a piece needs to count as usable.</param>
    public int CountUsable(string itemId, int durability = 1) =>
        CountCarried(itemId)
        - player
            .Character.Inventories.Cells.Concat(player.Character.Equip.Cells)
            .Count(cell =>
                cell.Stack is IDurabilityInventoryStack stack && stack.Id == itemId && stack.Durability < durability
            );

    public int CountAtHome(string itemId) => stores.Sum(store => store.StackAmount(itemId));

    /// <summary>Counts what open tasks and their materials leave over; negative if the player lacks some.</summary>
    public int CountSpare(string itemId) => CountOwned(itemId) - Needed.GetValueOrDefault(itemId);

    /// <summary>
    /// Returns the material of which most of the bag's amount is spare; if all is needed, the largest amount. Empty if there is none.
    /// </summary>
    /// <param name="wanted">Items that are not spare.</param>
    public string FindSpareMaterial(IReadOnlySet<string> wanted) =>
        player
            .Character.Inventories.Cells.Select(static cell => cell.Stack?.Id ?? "")
            .Where(id =>
                id != "" && player.References.InventoryStackViews[id].UseBehaviour == "" && !wanted.Contains(id)
            )
            .Distinct()
            .Select(id => (Id: id, Amount: player.Character.Inventories.StackAmount(id)))
            .OrderByDescending(item => Math.Clamp(CountSpare(item.Id), 0, item.Amount))
            .ThenByDescending(static item => item.Amount)
            .FirstOrDefault()
            .Id
        ?? "";

    int CountOwned(string itemId) => CountCarried(itemId) + CountAtHome(itemId);

    /// <summary>
    /// Returns the reserved goods with all that the missing ones are made of or found with, down to the raw materials. What can be
    /// made in two ways counts with the materials of both.
    /// </summary>
    Dictionary<string, int> AddMaterials()
    {
        var (references, all) = (player.References, new Dictionary<string, int>());
        // Some recipes need their own product.
        var products = new HashSet<string>();
        foreach (var (id, amount) in reserved)
            Add(id, amount);
        return all;

        void Add(string itemId, int amount)
        {
            if (amount <= 0 || !products.Add(itemId))
                return;
            all[itemId] = all.GetValueOrDefault(itemId) + amount;
            var missing = Math.Min(amount, all[itemId] - CountOwned(itemId));
            if (missing > 0)
            {
                if (references.FindStation(itemId) is var (_, product))
                    foreach (var price in product.Price)
                        Add(price.StackId, price.Amount * product.CountRounds(missing));
                if (references.FindRecipe(itemId)?.Price is InventoryStacksPrice materials)
                    foreach (var (id, price) in materials.Stacks)
                        Add(id, price * missing);
                if (references.ItemSources.TryGetValue(itemId, out var source))
                    foreach (var tool in source.BreakInTools.Keys)
                        Add(tool, 1);
            }
            products.Remove(itemId);
        }
    }
}
