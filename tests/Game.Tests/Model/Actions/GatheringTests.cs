using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Model.Actions.Interaction;
using Emberhold.Game.Model.Entities.Events;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Model.Locations.Checkers;
using Emberhold.Game.Model.Locations.Gathering;
using Xunit;

namespace Emberhold.Game.Tests.Model.Actions;

public sealed class GatheringTests : ActionFixture
{
    int Wood => Hero.Inventories.StackAmount("wood");

    [Fact]
    public void HoldingUseWalksToATreeAndFellsIt()
    {
        var gathered = new List<GatherEvent>();
        GameEventBus.Instance!.Subscribe<GatherEvent>(gathered.Add);
        GiveHatchet(20);
        var tree = AddResource("spruce", 6, 2);
        Assert.Null(Use(tree, hold: true));
        Assert.Equal((0, 20 - tree.Description.Health), (tree.Amount, Hero.FindTool("hatchet")!.Durability));
        Assert.True(Wood > 0);
        Assert.Contains(new GatherEvent("wood", "meadow", Wood), gathered);
        Assert.Equal(tree.Description.Health, Player.Resources["experience"].GetAmount());
    }

    [Theory]
    [InlineData(1)]
    [InlineData(6)]
    public void OneClickMakesExactlyOneHitFromAnyDistance(float distance)
    {
        GiveHatchet(20);
        var tree = AddResource("spruce", distance, 0);
        Use(tree);
        Assert.Equal((tree.Description.Health - 1, "default"), (tree.Amount, ActiveStates(Hero)));
    }

    [Fact]
    public void ToolThatBreaksStopsTheWorkAndIsNamed()
    {
        GiveHatchet(2);
        var tree = AddResource("spruce", 1, 0);
        Assert.Equal(Reasons.RequiredTool, Use(tree, hold: true));
        Assert.Equal((tree.Description.Health - 2, 0), (tree.Amount, Wood));
    }

    [Fact]
    public void FullBagRefusesBeforeWalking()
    {
        GiveHatchet(20);
        Hero.Inventories.Give("stone", 1000);
        var tree = AddResource("spruce", 6, 0);
        Assert.Equal(Reasons.InventoryIsFull, Use(tree, hold: true));
        Assert.Equal((tree.Description.Health, Vector3.Zero), (tree.Amount, Hero.Position));
    }

    [Fact]
    public void ResourceDepletedDuringTheWindUpGivesNothing()
    {
        var pebbles = AddResource("pebbles", 1, 0);
        Start("""{"type": "gather"}""", pebbles);
        pebbles.Amount = 0;
        RunUntil(() => IsIdle);
        Assert.Equal((0, 0), (pebbles.Amount, Player.Resources["experience"].GetAmount()));
    }

    [Theory]
    [InlineData("spruce", 1)]
    [InlineData("pebbles", 0)]
    public void MissingToolOrZeroSpeedDoesNotBlockTheCharacter(string resource, double speed)
    {
        Hero.Stats["gathering_speed_modifier"].SetAmount(speed);
        Start("""{"type": "gather"}""", AddResource(resource, 1, 0));
        Assert.Equal("default", ActiveStates(Hero));
    }

    [Theory]
    [InlineData(50, false, ResourceSearch.NothingThere, 0)]
    [InlineData(1, false, ResourceSearch.NoTool, 1)]
    [InlineData(50, true, ResourceSearch.NotAllowed, 3)]
    public void AutoModeGathersUntilItCannotAndSaysWhy(
        int durability,
        bool isBagFull,
        ResourceSearch expected,
        int left
    )
    {
        GiveHatchet(durability);
        if (isBagFull)
            Hero.Inventories.Give("rope", 1000);
        ResourceObjectModel[] resources =
        [
            AddResource("spruce", 9, 3),
            AddResource("pebbles", -4, 0),
            AddResource("nettles", 2, 2),
        ];
        Assert.Equal((expected, left), (RunAutoMode(), resources.Count(resource => resource.CanUse)));
        Press("stop_auto");
        RunUntil(() => IsIdle);
        Assert.Equal("default", ActiveStates(Hero));
    }

    [Fact]
    public void AutoModeSkipsAnUnreachableResource()
    {
        AddWall(new Vector3(1.5f, 1, 0), new Vector3(0.2f, 2, 70));
        var (behindWall, reachable) = (AddResource("pebbles", 4, 0), AddResource("pebbles", -9, 0));
        Assert.Equal(ResourceSearch.NothingThere, RunAutoMode());
        Assert.Equal((true, false), (behindWall.CanUse, reachable.CanUse));
    }

    [Fact]
    public void AutoModeReturnsToAResourceAfterEveryFight()
    {
        var pebbles = AddResource("pebbles", 9, 0);
        var enemy = AddNpc("wolf", 0, -30);
        Press("character_auto");
        var uses = 0;
        Location.Actions.Current.OfType<CharacterAutoLocationAction>().Single().OnVisibleTargetSelected += _ => uses++;
        for (var fight = 1; fight <= 5; fight++)
        {
            RunUntil(() => uses == fight);
            Hero.EnemyTarget.Item = enemy;
            Hero.States.Activate("cancel_action");
            Run(0.2);
            Hero.EnemyTarget.Item = null;
        }
        RunUntil(() => !pebbles.CanUse);
    }

    ResourceSearch RunAutoMode()
    {
        Press("character_auto");
        ResourceSearch? result = null;
        Location.Actions.Current.OfType<CharacterAutoLocationAction>().Single().OnResourceUnavailable += code =>
            result = code;
        RunUntil(() => result is not null);
        return result!.Value;
    }

    void GiveHatchet(int durability) =>
        Hero.Inventories.Add(
            Game.References.InventoryStacks["hatchet"].CreateStack(new DataNode { ["durability"] = durability })
        );
}
