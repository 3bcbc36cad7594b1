using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Construction.Furniture;
using Emberhold.Game.Model.Entities.Events;
using Emberhold.Game.Model.Items.Rules;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Tests.Model.Actions;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Game.Tests.Model.Combat;

public sealed class SiegeTests() : ActionFixture("""{"player_inventories": {"stolen": {"inventory": "sack"} } }""")
{
    [Theory]
    [InlineData(false, 50)]
    [InlineData(true, 60)]
    public void BlowLandsUnlessItsToolIsTakenAway(bool isTaken, int health)
    {
        var wall = AddBaseWall();
        Hero.Inventories.Give("hatchet", 1);
        Context.AddAction("siege", Hero, wall);
        Run(0.3);
        if (isTaken)
            Hero.Inventories.ClearCells();
        RunUntil(() => IsIdle, 2);
        Assert.Equal((health, true), (wall.Health, Hero.States[StateIds.Default].Activated));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ChargeBreaksWallAndFurnitureBesideItEvenIfTheLocationIsLeft(bool leaves)
    {
        var wall = AddBaseWall(grade: 2);
        var (beside, apart) = (AddFurniture("furniture_stool", 0, 0), AddFurniture("furniture_stool", 1, 0));
        Hero.Inventories.Give("c4_explosive", 1);
        Context.AddAction("start_siege_c4", Hero, wall);
        RunUntil(() => wall.GetValue<bool>(PropertyKeys.IsBombed), 2);
        if (leaves)
            Location.Actions.DisposeActions();
        RunUntil(() => IsIdle, 6);
        Assert.Equal((true, true, false), (wall.IsBroken, beside.IsBroken, apart.IsBroken));
        Assert.False(wall.GetValue<bool>(PropertyKeys.IsBombed));
    }

    [Fact]
    public void WallIsSavedAsBrokenWhileTheChargeOnItBurns()
    {
        var wall = AddBaseWall(grade: 2);
        Hero.Inventories.Give("c4_explosive", 1);
        Context.AddAction("start_siege_c4", Hero, wall);
        Assert.False(IsSavedAsBroken());
        RunUntil(() => Hero.Inventories.StackAmount("c4_explosive") == 0, 2);
        Assert.Equal((false, true), (wall.IsBroken, IsSavedAsBroken()));

        bool IsSavedAsBroken()
        {
            var writer = new JsonWriter(new CustomStringBuilder(256));
            wall.Serialize(writer);
            return JsonReader.ReadNode(writer.GetString()).GetBool("broken");
        }
    }

    [Fact]
    public void ChargeOnFurnitureExplodesThereAndHitsTheLivingInRangeWhomNoWallShields()
    {
        List<string> kills = [];
        GameEventBus.Instance!.Subscribe<KillEvent>(kill => kills.Add(kill.AvatarId));
        var stool = AddFurniture("furniture_stool", 15, 15);
        var at = Location.GetWorldPosition(stool);
        var (dead, near, far) = (
            AddNpc("bear", at.X, at.Z),
            AddNpc("bear", at.X + 3.5f, at.Z),
            AddNpc("bear", at.X + 3.6f, at.Z)
        );
        var whole = far.Stats["health"].GetAmount();
        var shielded = AddNpc("bear", at.X - 2, at.Z);
        AddWall(at + new Vector3(-1, 1, 0), new Vector3(0.2f, 2, 2), Layers.AttackCollider);
        dead.Stats["health"].SetAmount(0);
        AddNpc("hare", at.X, at.Z + 1);
        Context.AddAction("siege_c4", Hero, stool);
        RunUntil(() => IsIdle, 6);
        Assert.True(near.Stats["health"].GetAmount() < whole);
        Assert.Equal((whole, whole), (far.Stats["health"].GetAmount(), shielded.Stats["health"].GetAmount()));
        Assert.Equal(["hare"], kills);
    }

    [Fact]
    public void RevengeInventoryIsSharedAmongTheListedFurniture()
    {
        var (listed, other) = (AddFurniture("furniture_basket", 2, 2), AddFurniture("furniture_chest_large", 4, 4));
        var stolen = Player.PlayerInventory("stolen");
        stolen.Give("wood", 3);
        stolen.Give("iron", 2);
        var knives = listed.Bag().FreeCellsCount() - 2;
        listed.Bag().Give("knife", knives);
        Description
            .BuildTypedDescription<IReward>(
                JsonReader.ReadNode(
                    """{"type": "share_revenge_inventory", "inventory_id": "stolen", "buildings_id": ["furniture_basket"]}"""
                )
            )
            .Award(Player, Context.CreateArguments());
        Assert.Equal((3, 2), (listed.Bag().StackAmount("wood"), listed.Bag().StackAmount("iron")));
        Assert.Equal(knives, listed.Bag().StackAmount("knife"));
        Assert.True(stolen.IsEmpty && other.Bag().IsEmpty);
    }

    IFurnitureBuilding AddFurniture(string id, int x, int y) =>
        Location.Builder.BuildFurniture(Player, Location, x, y, 0, Game.References.BuilderFurnitures[id], false);
}
