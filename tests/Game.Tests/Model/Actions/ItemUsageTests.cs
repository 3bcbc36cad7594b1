using Emberhold.Game.Model.Actions.Interaction;
using Emberhold.Game.Model.Construction.Furniture;
using Emberhold.Game.Model.Construction.Workbenches;
using Emberhold.Game.Model.Items;
using Emberhold.Game.Model.Items.Storage;
using Xunit;

namespace Emberhold.Game.Tests.Model.Actions;

public sealed class ItemUsageTests() : ActionFixture(StaticData)
{
    const string StaticData = """
        {"requirements": {"no_online_raid_requirement":
            {"type": "not", "requirement": {"type": "resource", "resource": "map_visits", "amount": 9} } } }
        """;

    [Theory]
    [InlineData("wood", "", UseBlocker.NotUsable)]
    [InlineData("torch", "", UseBlocker.NotUsable)]
    [InlineData("berries", "", UseBlocker.NoEffect)]
    [InlineData("berries", "hungry", UseBlocker.None)]
    [InlineData("berries", "hungry away", UseBlocker.None)]
    [InlineData("berries", "hungry urgent", UseBlocker.Defecation)]
    [InlineData("berries", "hungry relieving", UseBlocker.Defecation)]
    [InlineData("furniture_kennel", "", UseBlocker.None)]
    [InlineData("furniture_kennel", "stored", UseBlocker.NotUsable)]
    [InlineData("furniture_kennel", "raided", UseBlocker.Raid)]
    [InlineData("furniture_kennel", "away", UseBlocker.NotAtHome)]
    [InlineData("pup_hound", "", UseBlocker.NoKennel)]
    [InlineData("pup_hound", "kennel", UseBlocker.None)]
    [InlineData("pup_hound", "kennel away", UseBlocker.NotAtHome)]
    public void BlockerNamesWhatPreventsTheUse(string item, string situation, UseBlocker blocker)
    {
        var use = Hold(item, situation.Contains("stored") ? Hero.Equip : Hero.Inventories);
        foreach (var need in (string[])["hunger", "thirst"])
            Hero.Stats[need].SetAmount(situation.Contains("hungry") ? 50 : 0);
        if (situation.Contains("urgent"))
            Hero.Stats["defecate"].SetAmount(100);
        if (situation.Contains("relieving"))
            Hero.States.Activate("defecating");
        if (situation.Contains("raided"))
            Player.Resources["map_visits"].SetAmount(9);
        if (situation.Contains("kennel"))
            BuildKennel();
        if (situation.Contains("away"))
            LeaveHome();
        Assert.Equal(blocker, ItemUsage.FindBlocker(use));
    }

    [Fact]
    public void WaterInAQuickSlotCanBeDrunkWhileTheBagIsFull()
    {
        Hero.Inventories.Give("stone", 20 * Hero.Inventories.CellsCount());
        Hero.Stats["thirst"].SetAmount(90);
        var slot = Hero.TaggedEquip["quick"];
        slot.Add(Game.References.InventoryStacks["full_waterskin"].CreateStack());
        Assert.True(ItemUsage.TryUse(new ItemUse(Player, Location, Hero, Hero.Equip, slot.Stack!)));
        Assert.Equal((40, 1), (Hero.Stats["thirst"].GetAmount(), Player.ShopInbox.CountAvailable("waterskin")));
    }

    [Fact]
    public void PetBoxIsUsedUpOnlyIfTheKennelHasRoom()
    {
        var kennel = BuildKennel();
        var room = kennel.OutputInventories.FreeCellsCount();
        for (; room > 0; room--)
        {
            var puppy = ItemUsage.OpenPetBox(Hold("pup_hound"));
            Assert.Single(kennel.OutputInventories.Cells, cell => cell.Stack is not null && cell.Stack == puppy);
        }
        var last = Hold("pup_hound");
        Assert.Equal(UseBlocker.KennelFull, ItemUsage.FindBlocker(last));
        Assert.Null(ItemUsage.OpenPetBox(last));
        Assert.Equal(1, Hero.Inventories.StackAmount("pup_hound"));
    }

    [Fact]
    public void PuppyKeepsWhatItHasLearntWhenItGrowsUp()
    {
        var kennel = BuildKennel();
        var puppy = ItemUsage.OpenPetBox(Hold("pup_hound"))!;
        puppy.AddPerk("fetch");
        var index = kennel.OutputInventories.Cells.ToList().FindIndex(cell => cell.Stack == puppy);
        // Growing up adds random ones.
        Assert.Equal("fetch", kennel.UpgradePet(Player, 0, index).Perks[0]);
    }

    ItemUse Hold(string item, IInventories? inventories = null)
    {
        var added = Hero.Inventories.Add(Game.References.InventoryStacks[item].CreateStack(1)).AddedCellInfo!;
        return new ItemUse(Player, Location, Hero, inventories ?? Hero.Inventories, added.Cell.Stack!);
    }

    PetWorkbench BuildKennel()
    {
        var kennel = Game.References.BuilderFurnitures["furniture_kennel"];
        var piece = Location.Builder.BuildFurniture(Player, Location, 3, 3, 0, kennel, sendEvent: false, isFree: true);
        return (PetWorkbench)((WorkbenchFurnitureBuilding)piece).Workbench;
    }
}
