using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Items.Storage;

namespace Emberhold.Game.Model.Items;

public sealed class MechanicRecipeDescription(string id, DataNode node) : Description(id)
{
    /// <summary>Units produced per batch.</summary>
    public int RewardAmount { get; } = node.GetInt("reward_amount");

    /// <summary>Ingredients per batch.</summary>
    [DslField(type: "inventory_stacks")]
    public IReadOnlyDictionary<string, int> Price { get; } = node.GetIntDictionary("price");
}

/// <summary>The one recipe that the items laid before the mechanic fit, and how often they pay for it.</summary>
public sealed record MechanicOffer(MechanicRecipeDescription Recipe, int Batches)
{
    const int MinItemKinds = 3;

    public int Amount => Recipe.RewardAmount * Batches;

    /// <summary>Returns null unless every cell is filled, with at least three kinds of item that fit just one recipe.</summary>
    public static MechanicOffer? Find(References references, IInventories price)
    {
        var amounts = new Dictionary<string, int>();
        foreach (var cell in price.Cells)
        {
            if (cell.Stack is not { } stack)
                return null;
            amounts[stack.Id] = stack.GetAmount();
        }
        var matches = references.MechanicRecipes.Values.Where(recipe => amounts.Keys.All(recipe.Price.ContainsKey));
        if (amounts.Count < MinItemKinds || matches.ToList() is not [var match])
            return null;

        var batches = Divide(references.InventoryStacks[match.Id].CreateStack().MaxAmount, match.RewardAmount);
        foreach (var (id, needed) in match.Price)
            batches = Math.Min(batches, Divide(amounts.GetValueOrDefault(id), needed));
        return new MechanicOffer(match, batches);

        static int Divide(int amount, int divisor) => divisor > 0 ? amount / divisor : 0;
    }

    /// <summary>Takes the ingredients and puts the product into the empty cell.</summary>
    public void Make(References references, IInventories price, IInventoryCell output)
    {
        // Built first, so that a bad record costs the player nothing.
        var product = references.InventoryStacks[Recipe.Id].CreateStack(Amount);
        foreach (var (id, needed) in Recipe.Price)
            price.RemoveStackAmount(id, needed * Batches);
        output.Add(product);
    }
}
