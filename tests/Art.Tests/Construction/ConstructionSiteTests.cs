using System.Numerics;
using Emberhold.Client.Scene.Construction.Structures;
using Emberhold.Client.Unused;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Construction;
using Emberhold.Game.Model.Construction.Furniture;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Art.Tests.Construction;

public sealed class ConstructionSiteTests
{
    const string Frame = "furniture_sledge_frame";

    [Fact]
    public void SledgeGrowsByMaterialThenLeavesAndSpeedsUpTravel()
    {
        using var home = new BuildingFixture();
        var player = home.Play.Game.Player!;
        var walkSpeed = player.GlobalMapMovement.WalkSpeed;
        var site = (CollectionFurnitureBuilding)home.AddFurniture(Frame);
        var parts = home.ViewOf<TransportCollectionStructureController>(site).CollectionObjects;
        site.Collection.Add("plank", 7);
        site.Collection.Add("rope", 4);
        Assert.Equal([false, false, true, false], parts.Select(part => part.Active));

        Finish(home, site);

        Assert.Empty(home.Model.Furnitures.Values);
        Assert.True(home.Play.Game.OverlayDialogs!.CustomNotifyDialog!.IsShow);
        Assert.Equal(4 / 3.0, player.GlobalMapMovement.WalkSpeed / walkSpeed, 0.01);
        Assert.Equal(
            ECheckPlaceFurnitureState.ERROR_RRQUIREMENT,
            home.Model.CheckBuildFurniture(player, site.X, site.Y, site.FurnitureDescription)
        );
    }

    [Theory]
    [InlineData("", null)]
    [InlineData("furniture_stool", "furniture_stool")]
    [InlineData("furniture_lost", Frame)]
    public void SiteBecomesItsReplacementOrStaysIfThatIsMissing(string replacement, string? standing)
    {
        using var home = new BuildingFixture(
            $$"""{"builder_furnitures": {"{{Frame}}": {"replace_furniture_id": "{{replacement}}"} } }"""
        );
        var site = (CollectionFurnitureBuilding)home.AddFurniture(Frame);
        site.Rotation = 3;
        Swap(home, site, parts => new ReplaceCollectionStructureController { CollectionObjects = parts });

        Finish(home, site);

        var piece = home.Model.GetFurnitureModel(site.X, site.Y);
        Assert.Equal((standing, standing is null ? null : (int?)3), (piece?.Id, piece?.Rotation));
        Assert.Equal(
            standing == Frame,
            home.Play.Errors.RemoveAll(error => error.Contains("furniture_lost", StringComparison.Ordinal)) > 0
        );
    }

    [Fact]
    public void FinishedForgeLeavesACarriedBenchInTheBag()
    {
        using var home = new BuildingFixture();
        var hero = home.Battle.Character;
        hero.Inventories.Give("furniture_gun_bench", 1);

        Finish(home, (CollectionFurnitureBuilding)home.AddFurniture("furniture_forge_site"));

        Assert.Equal("furniture_gun_bench", home.Model.Furnitures.Values.Single().Id);
        Assert.Equal(1, hero.OwnedAmount("furniture_gun_bench"));
    }

    [Fact]
    public void FinishedSiteThatWasNotReplacedIsReplacedOnTheNextVisit()
    {
        using var home = new BuildingFixture();
        var site = (CollectionFurnitureBuilding)home.AddFurniture("furniture_forge_site");
        home.ViewOf<CollectionStructureController>(site).Dispose();
        Finish(home, site);
        Assert.Equal("furniture_forge_site", home.Model.Furnitures.Values.Single().Id);

        Swap(home, site, parts => new ReplaceCollectionStructureController { CollectionObjects = parts });
        home.Play.Run(0.1);
        Assert.Equal("furniture_gun_bench", home.Model.Furnitures.Values.Single().Id);
    }

    [Fact]
    public void BunkerDoorOpensOnlyWithTheCompletionEffect()
    {
        using var home = new BuildingFixture();
        var site = (CollectionFurnitureBuilding)home.AddFurniture(Frame);
        var door = Swap(home, site, parts => new BunkerStructureController { CollectionObjects = parts });
        Finish(home, site);
        Assert.Equal(
            (false, true, false),
            (door.CheckUse, door.CollectionObjects[0].Active, door.CollectionObjects[1].Active)
        );

        door.CompleteFx([]);

        Assert.Equal((false, true), (door.CollectionObjects[0].Active, door.CollectionObjects[1].Active));
    }

    [Fact]
    public void GateIsPassableOnlyWhileFullyOpen()
    {
        using var home = new BuildingFixture();
        var building = home.AddFurniture("furniture_shed_gate");
        var gate = home.ViewOf<DecorationStructureController>(building)
            .Object.GetComponentsInChildren<BuilderBikeGarageGatewayController>()
            .Single();
        var position = home.Battle.Location.GetWorldPosition(building);

        home.Teleport(position - Vector3.UnitZ * 2);
        Assert.Equal((true, true), (gate.IsOpen, gate.Blocker.Active));
        home.Play.Run(BuilderBikeGarageGatewayController.SwingSeconds);
        Assert.False(gate.Blocker.Active);

        home.Teleport(position - Vector3.UnitZ * 6);
        Assert.Equal((false, true), (gate.IsOpen, gate.Blocker.Active));
    }

    static void Finish(BuildingFixture home, CollectionFurnitureBuilding site)
    {
        foreach (var (id, amount) in site.Collection.Description.Collections)
            site.Collection.Add(id, amount);
        site.Collection.Complete(home.Play.Game.Player!, Arguments.None);
        home.Play.Run(0.1);
    }

    /// <summary>Lets another kind of controller run the site's view.</summary>
    static T Swap<T>(BuildingFixture home, IBuilding site, Func<List<SceneObject>, T> create)
        where T : CollectionStructureController
    {
        var old = home.ViewOf<CollectionStructureController>(site);
        old.Dispose();
        var controller = old.Object.AddComponent(create(old.CollectionObjects));
        controller.Container = old.Container;
        controller.Init(home.Builder, old.StructureView);
        controller.Attach(site);
        return controller;
    }
}
