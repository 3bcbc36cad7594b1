using Emberhold.Game.Model;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Shop.Display;

/// <summary>A price as shown beside a buy button.</summary>
public sealed record PriceInfo(string Currency, string SpriteId, double Amount)
{
    /// <summary>Throws for a price that is neither free nor a fixed amount of one resource.</summary>
    public static PriceInfo Of(References references, IPrice price) =>
        price switch
        {
            FreePrice => new("free", "", 0),
            ResourcePrice resource => new(
                resource.ResourceId,
                references.ResourceViewDescriptions[resource.ResourceId].IconSmall,
                resource.Amount
            ),
            EntityPrice scoped => Of(references, scoped.Price),
            _ => throw new NotSupportedException($"A price of type '{price.Type}' cannot be displayed."),
        };
}
