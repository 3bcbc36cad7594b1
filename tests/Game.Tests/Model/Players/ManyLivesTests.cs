using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Model.Characters;
using Emberhold.Game.Model.Inventories;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Model.Players;
using Xunit;

namespace Emberhold.Game.Tests.Model.Players;

/// <summary>Fuzz test: random gathering, corpse looting, deaths and reloads never duplicate or lose an item.</summary>
public sealed class ManyLivesTests : IDisposable
{
    const string Rules = """
        {
            "amounts": {
                "transfer_equip_modifier": {"type": "single", "amount": 0},
                "transfer_inventory_modifier": {"type": "single", "amount": 0}
            },
            "requirements": {
                "transfer_equip_on_death_requirement": {"type": "probability", "probability": 0.6},
                "transfer_inventory_on_death_requirement": {"type": "probability", "probability": 0.6}
            }
        }
        """;

    readonly TestGame game = new(GameContent.With(Rules));
    readonly Dictionary<string, int> owned = [];
    Player player;
    LocationModel home;

    public ManyLivesTests()
    {
        player = game.LoadPlayer();
        home = new LocationModel("home", game.Context, []);
        Count(owned);
    }

    public void Dispose() => game.Dispose();

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void EachThingIsThereOnce(int seed)
    {
        var random = new RandomSource(seed);
        for (var step = 0; step < 600; step++)
        {
            switch (random.Range(0, 12))
            {
                case 0:
                    Die(random.Range(0, 2) == 0);
                    break;
                case 1:
                    Reload();
                    break;
                case < 5:
                    Find(random);
                    break;
                default:
                    Drag(random);
                    break;
            }
            var found = new Dictionary<string, int>();
            Count(found);
            Assert.Equal((step, Tell(owned)), (step, Tell(found)));
        }
        Assert.InRange(home.Characters.Count, 5, 600);
    }

    static string Tell(Dictionary<string, int> things) =>
        string.Join(", ", things.OrderBy(thing => thing.Key).Select(thing => $"{thing.Value} {thing.Key}"));

    /// <summary>A corpse's equipment is only visual and is not counted.</summary>
    void Count(Dictionary<string, int> things)
    {
        foreach (var place in Places())
        foreach (var cell in place.Cells)
            if (cell.Stack is { } stack)
                things[stack.Id] = things.GetValueOrDefault(stack.Id) + stack.GetAmount();
    }

    List<IInventories> Places() =>
        [player.Character.Equip, player.Character.Inventories, .. home.Characters.Select(corpse => corpse.Inventories)];

    void Die(bool isClosed)
    {
        game.Clock.Sync(game.Clock.Now + 1);
        player.Character.Harm(1000, CharacterDamageHit.Unowned(DamageDeliveryKind.Trap, "pit", default));
        home.Characters.AddItem(player.Character);
        if (isClosed)
            Reload();
        player.ReviveCharacter();
    }

    void Reload()
    {
        var (savedPlayer, savedHome) = (player.ToSavedText(), home.ToSavedText());
        player = game.LoadPlayer(savedPlayer);
        home = new LocationModel("home", game.Context, JsonReader.ReadNode(savedHome));
    }

    void Find(RandomSource random)
    {
        var stacks = game.References.InventoryStacks;
        var found = stacks.GetAt(random.Range(0, stacks.Count)).Value.CreateStack(random.Range(1, 20));
        var amount = found.GetAmount();
        var rest = player.Character.Inventories.Add(found).Result ? 0 : found.GetAmount();
        if (amount > rest)
            owned[found.Id] = owned.GetValueOrDefault(found.Id) + amount - rest;
    }

    void Drag(RandomSource random)
    {
        var places = Places().FindAll(place => place.InventoryParts.Count > 0);
        var from = places[random.Range(0, places.Count)];
        var to = places[random.Range(0, Math.Min(places.Count, 3))];
        var (fromPart, toPart) = (random.Range(0, from.InventoryParts.Count), random.Range(0, to.InventoryParts.Count));
        var (fromCell, toCell) = (random.Range(0, from.CellsCount(fromPart)), random.Range(0, to.CellsCount(toPart)));
        if (from.CheckDragItemTo(fromPart, fromCell, to, toPart, toCell))
            from.DragItemTo(fromPart, fromCell, to, toPart, toCell, create: true);
    }
}
