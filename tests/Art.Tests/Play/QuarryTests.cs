using System.Numerics;
using Emberhold.Art.Stages;
using Emberhold.Art.Tests.Actors;
using Emberhold.Game.Core.Geometry;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Progression.Questing;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Hosting;
using Xunit;

namespace Emberhold.Art.Tests.Play;

/// <summary>The Old Quarry: its reavers, and the gate, doors, roofs and chests of its yard.</summary>
[Collection(nameof(StageRun))]
public sealed class QuarryTests : RaidFixture
{
    int Roofs =>
        Battle
            .LocationController.Object.GetComponentsInChildren<MeshRenderer>()
            .Count(roof => roof.Object.Name == "RoofMesh");

    [Fact]
    public void GateOpensOnlyOnceTheReaversAreGone()
    {
        Enter("old_quarry", keepCharacters: true);
        Play.Teleport(new Vector3(-18, 0, -17.8f));
        Press(Key.E);
        Assert.False(Location.CheckTrigger("yard_open"));

        Living("raider").ForEach(reaver => reaver.Stats["health"].SetAmount(0));
        Play.RunUntil(() => Location.CheckTrigger("cleared"), 3);
        Press(Key.E);
        Assert.True(Location.CheckTrigger("yard_open"));
    }

    [Theory]
    [InlineData(-22, "bunkhouse_open", null, "bunkhouse_chest")]
    [InlineData(-18, "pay_office_open", "iron", "pay_chest")]
    [InlineData(-14, "magazine_open", "powder", "magazine_chest")]
    public void DoorTakesItsPriceLiftsItsRoofAndLetsThePlayerAtTheChest(
        float x,
        string trigger,
        string? price,
        string chestId
    )
    {
        Enter("old_quarry");
        var chest = Location.LootObjects.Single(loot => loot.Id == chestId);
        var dialog = new PlayScreens(Battle).Overlays.ActionStacksPayDialog!;
        Play.Teleport(chest.Position + Vector3.UnitZ * 1.7f);
        Assert.NotSame(chest, Hero.UseTarget.Item);
        Play.Teleport(new Vector3(x, 0, -12.8f));
        Assert.Equal(3, Roofs);

        if (price is not null)
            Give(price, 2);
        Press(Key.E);
        Play.Run(0.7);
        if (price is not null)
        {
            Assert.False(Location.CheckTrigger(trigger));
            dialog.ConfirmButton!.Click();
            Assert.Equal(1, Hero.OwnedAmount(price));
        }
        Play.Run(1);
        Assert.Equal((true, 2), (Location.CheckTrigger(trigger), Roofs));

        // The camera looks north-east, so these two keys walk north.
        Input.Press(Key.W);
        Input.Press(Key.A);
        Play.RunUntil(() => Hero.Position.Z > -9.6f, 3);
        Input.Release(Key.W);
        Input.Release(Key.A);
        Play.Run(1);
        Assert.Same(chest, Hero.UseTarget.Item);
        Input.Press(Key.E);
        Play.RunUntil(() => chest.UnlockModel.IsUnlocked, 12);
        Input.Release(Key.E);
        Play.RunUntil(() => Battle.DialogsController.CurrentDialog is not null, 3);
        Play.Run(3);
        Press(Key.Escape);
        Play.RunUntil(() => Battle.DialogsController.CurrentDialog is null, 3);
        Press(Key.E);
        Play.RunUntil(() => Battle.DialogsController.CurrentDialog is not null, 12);
        // The lock does not open a second time.
        Assert.Empty(Playing("Sounds/unlock"));
    }

    /// <summary>The gate is closed, so neither can walk round the wall.</summary>
    [Theory]
    [InlineData(-14.5f, true)] // The yard's wall is 1 m high.
    [InlineData(-9.5f, false)] // The powder magazine's is 2.5 m high.
    public void ReaverAndPlayerFightAcrossALowWall(float z, bool isLow)
    {
        Enter("old_quarry");
        Hero.Wear("spear");
        Play.Teleport(new Vector3(-11.45f, 0, z));
        var reaver = FightStages.Spawn(Battle, "raider", new Vector3(-12.55f, 0, z));
        Play.Run(5);
        Assert.Equal(isLow, Hero.Health() < 100);
        Press(Key.Space, 2);
        Assert.Equal(isLow, reaver.Health() < 95);
    }

    [Fact]
    public void CompanionWhosePlayerHidesBehindTheHutLosesToAnArcherAndRecovers()
    {
        Enter("old_quarry");
        Hero.States.Activate("block_hits");
        var hut = Location.Description.GridPointToReal(18, 18);
        Play.Teleport(hut + new Vector3(-4.2f, 0, -1.5f));
        var archer = FightStages.Spawn(Battle, "raider_archer", hut + new Vector3(3.5f, 0, -7.8f));
        var hound = FightStages.Spawn(Battle, "hound", hut + new Vector3(-4, 0, -4));
        archer.SetPlayerTarget();
        Play.RunUntil(() => hound.Health() < 40, 30);
        Play.RunUntil(() => hound.Position.GroundDistance(Hero.Position) < 2.6f, 8);
        Assert.False(archer.IsDead);
        Play.RunUntil(() => hound.Health() == 120, 12);
    }

    /// <summary>The player stands outside the low wall of the yard, beside the boards.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void UseKeyIsNotOfferedThroughTheWallOfTheYard(bool isGateOpen)
    {
        Enter("old_quarry");
        Location.SetTrigger("yard_open", isGateOpen);
        Play.Teleport(new Vector3(-11.3f, 0, -11.8f));
        Play.Run(1);
        Assert.Equal("", Hero.UseTarget.Item?.LocationObjectId ?? "");
    }

    [Fact]
    public void VentScaldsThePlayerWhoStandsOnIt()
    {
        Enter("old_quarry");
        Play.Teleport(new Vector3(-14, 0, -10.5f));
        Play.RunUntil(() => Hero.Health() < 100, 3);

        Play.Teleport(new Vector3(-14, 0, -14));
        var health = Hero.Health();
        Play.Run(3);
        Assert.Equal((health, false), (Hero.Health(), Location.CheckTrigger("in_magazine")));
    }

    [Fact]
    public void QuarryTaskCountsEachDeadReaver()
    {
        Enter("old_quarry", keepCharacters: true);
        Play.Game.Engine.Add(new QuestProgressSystem(Play.Game.Player!, Play.Game.LocationsManager));
        var task = Play.Game.Player!.Quests["quest_15_quarry"];
        task.Activate();
        for (var dead = 0; dead < task.CurrentTask.CompleteAmount; dead++)
        {
            Play.Run(0.5);
            Assert.Equal((dead, false), (task.Counter, task.Completed));
            Living("raider")[0].Stats["health"].SetAmount(0);
        }
        Play.RunUntil(() => task.Completed, 1);
        Assert.Empty(Living("raider"));
    }
}
