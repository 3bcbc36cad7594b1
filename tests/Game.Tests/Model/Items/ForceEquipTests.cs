using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Items.Stacks;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Rules;
using Xunit;

namespace Emberhold.Game.Tests.Model.Items;

public sealed class ForceEquipTests
{
    const string Inbox = """
        {"inbox_items": {"groups": {"goods": {"type": "stack", "max_amount": 5}}, "items": {"cloth_cap": {"group": "goods", "stack": "cloth_cap"}}}}
        """;

    [Theory]
    [InlineData(null, false, "fur_cap", 0, 0)]
    [InlineData("cloth_cap", true, "fur_cap", 0, 1)]
    [InlineData("fur_cap", false, "fur_cap", 1, 0)]
    [InlineData("fur_cap", true, null, 0, 0)]
    public void DisplacedItemIsNeverLost(string? worn, bool isBagFull, string? equipped, int inBag, int inInbox)
    {
        using var game = new TestGame(GameContent.With(Inbox));
        var player = new Player("0", game.Context, game.References.NewPlayerNode.GetNode("player").Copy());
        player.Init();
        var (bag, head) = (player.Character.Inventories, player.Character.TaggedEquip["head"]);
        bag.ClearCells();
        if (worn is not null)
            player.Character.Equip.Give(worn, 1);
        if (isBagFull)
            bag.Give("stone", 1000);

        Description
            .BuildTypedDescription<IReward>(
                JsonReader.ReadNode("""{"type": "force_equip_stack", "stack": "fur_cap", "durability": 7}""")
            )
            .Award(player);

        var isNew = head.Stack is IDurabilityInventoryStack { Durability: 7 };
        Assert.Equal(equipped, isNew ? head.Stack!.Id : null);
        Assert.Equal((false, inBag, inInbox), (head.IsEmpty, bag.StackAmount("fur_cap"), player.ShopInbox.Items.Count));
    }
}
