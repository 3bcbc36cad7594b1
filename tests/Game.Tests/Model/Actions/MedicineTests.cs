using Emberhold.Game.Model.Actions.Interaction;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Items;
using Xunit;

namespace Emberhold.Game.Tests.Model.Actions;

public sealed class MedicineTests : ActionFixture
{
    static readonly string[] Medicine = ["bandage", "poultice", "salve"];

    [Theory]
    [InlineData("bandage", 12.5, 25)]
    [InlineData("poultice", 35, 70)]
    [InlineData("salve", 30, 45)]
    public void OneRemedyWorksAtATime(string item, double seconds, double healed)
    {
        Hero.Stats["health"].SetAmount(5);
        Assert.True(ItemUsage.TryUse(Hold(item)));
        Hero.Effects.Update(seconds / 2);
        Assert.InRange(Hero.Stats["health"].GetAmount(), 5 + healed * 0.4, 5 + healed * 0.6);
        foreach (var next in Medicine)
        {
            var use = Hold(next);
            Assert.Equal((UseBlocker.AtWork, false), (ItemUsage.FindBlocker(use), ItemUsage.TryUse(use)));
            Assert.Equal(1, use.Stack.GetAmount());
        }
        Hero.Effects.Update(seconds / 2);
        Assert.Equal(5 + healed, Hero.Stats["health"].GetAmount());
        Assert.True(ItemUsage.TryUse(Hold("bandage")));
    }

    [Theory]
    [InlineData(5, 75)]
    [InlineData(100, 100)]
    public void BandageStopsBleedingAtFullHealthAndWhileARemedyWorks(double health, double healed)
    {
        Hero.Stats["health"].SetAmount(health);
        ItemUsage.TryUse(Hold("poultice"));
        Hero.States.Activate("bleeding");
        var use = Hold("bandage");
        Assert.Equal((UseBlocker.None, true), (ItemUsage.FindBlocker(use), ItemUsage.TryUse(use)));
        Assert.False(Hero.States["bleeding"].Activated);
        Assert.Equal(0, Hero.Inventories.StackAmount("bandage"));
        // It does not add to the healing.
        Hero.Effects.Update(60);
        Assert.Equal(healed, Hero.Stats["health"].GetAmount());
    }

    /// <summary>Effects stand still there, also one that began in the last place.</summary>
    [Fact]
    public void RemediesHealAtOnceOnTheMap()
    {
        Hero.Stats["health"].SetAmount(5);
        ItemUsage.TryUse(Hold("bandage"));
        Hero.Effects.Update(6);
        var health = Hero.Stats["health"].GetAmount();
        var use = Hold("poultice", isOnMap: true);
        Assert.Equal((UseBlocker.None, true), (ItemUsage.FindBlocker(use), ItemUsage.TryUse(use)));
        Assert.Equal(health + 70, Hero.Stats["health"].GetAmount());
    }

    [Fact]
    public void BandageDoesNotReviveTheDead()
    {
        Hero.Stats["health"].SetAmount(5);
        ItemUsage.TryUse(Hold("bandage"));
        Hero.Harm(9, CharacterDamageHit.Unowned(DamageDeliveryKind.Trap, null, default));
        Hero.Effects.Update(5);
        Assert.True(Hero.IsDead);
        Assert.Empty(Hero.Effects.EffectsData);
    }

    /// <summary>An NPC uses items with the player as the owner of the rules.</summary>
    [Fact]
    public void BandageHealsItsUser()
    {
        var reaver = AddNpc("raider", 3, 0);
        foreach (var character in (CharacterModel[])[Hero, reaver])
        {
            character.Stats["health"].SetAmount(10);
            character.States.Activate("bleeding");
        }
        var stack = Game.References.InventoryStacks["bandage"].CreateStack(1);
        ItemUsage.TryUse(new ItemUse(Player, Location, reaver, reaver.Inventories, stack));
        reaver.Effects.Update(12.5);
        Assert.Equal((35, 10), (reaver.Stats["health"].GetAmount(), Hero.Stats["health"].GetAmount()));
        Assert.Equal((false, true), (reaver.States["bleeding"].Activated, Hero.States["bleeding"].Activated));
    }

    /// <summary>Food is eaten at once, so a stack of it would otherwise replace bandages in a fight.</summary>
    [Fact]
    public void StackOfFoodHealsNoMoreThanABandage() =>
        Assert.Empty(
            from stack in Game.References.InventoryStacks.Values
            where stack.Useable && !Medicine.Contains(stack.Id)
            from restored in stack.UseBehaviour.GetRestoredStats(Player)
            where restored.Stat == "health" && restored.Amount * stack.CreateStack().MaxAmount > 25
            select stack.Id
        );

    ItemUse Hold(string item, bool isOnMap = false)
    {
        Hero.Inventories.ClearCells();
        var cell = Hero.Inventories.Add(Game.References.InventoryStacks[item].CreateStack(1)).AddedCellInfo!.Cell;
        return new ItemUse(Player, isOnMap ? null : Location, Hero, Hero.Inventories, cell.Stack!);
    }
}
