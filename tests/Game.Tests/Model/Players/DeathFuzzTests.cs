using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Locations;
using Xunit;

namespace Emberhold.Game.Tests.Model.Players;

/// <summary>Fuzz test: random gathering, corpse looting, deaths and reloads never duplicate or lose an item.</summary>
public sealed class DeathFuzzTests : IDisposable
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

    public DeathFuzzTests()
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
    public void ItemsAreNeverDuplicatedOrLost(int seed)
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
                    PickUp(random);
                    break;
                default:
                    Drag(random);
                    break;
            }
            var found = new Dictionary<string, int>();
            Count(found);
            Assert.Equal((step, Describe(owned)), (step, Describe(found)));
        }
        Assert.InRange(home.Characters.Count, 5, 600);
    }

    static string Describe(Dictionary<string, int> items) =>
        string.Join(", ", items.OrderBy(item => item.Key).Select(item => $"{item.Value} {item.Key}"));

    /// <summary>A corpse's equipment is only visual and is not counted.</summary>
    void Count(Dictionary<string, int> items)
    {
        foreach (var inventory in AllInventories())
        foreach (var cell in inventory.Cells)
            if (cell.Stack is { } stack)
                items[stack.Id] = items.GetValueOrDefault(stack.Id) + stack.GetAmount();
    }

    List<IInventories> AllInventories() =>
        [player.Character.Equip, player.Character.Inventories, .. home.Characters.Select(corpse => corpse.Inventories)];

    void Die(bool isClosed)
    {
        game.Clock.Update(1);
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

    void PickUp(RandomSource random)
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
        var inventories = AllInventories().FindAll(inventory => inventory.InventoryParts.Count > 0);
        var from = inventories[random.Range(0, inventories.Count)];
        var to = inventories[random.Range(0, Math.Min(inventories.Count, 3))];
        var (fromPart, toPart) = (random.Range(0, from.InventoryParts.Count), random.Range(0, to.InventoryParts.Count));
        var (fromCell, toCell) = (random.Range(0, from.CellsCount(fromPart)), random.Range(0, to.CellsCount(toPart)));
        if (from.CheckDragItemTo(fromPart, fromCell, to, toPart, toCell))
            from.DragItemTo(fromPart, fromCell, to, toPart, toCell, create: true);
    }
}
