/*
 * Checks how objects of the home location act on the player and the world: a felled tree, a
 * campfire, a bush, the sun's light and the fog. The tests share one fixture field, but xUnit
 * creates a new instance of the class for each test and disposes it afterwards, so no state
 * carries over. They change a model or move the player, run time where the effect needs it, and
 * read the result from the view, the player or the graphics.
 */
using System.Numerics;
using Emberhold.Art.Tests.Play;
using Emberhold.Client.Common;
using Emberhold.Client.Scene.Locations;
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Rules;
using Emberhold.Platform.Drawing;
using Xunit;

namespace Emberhold.Art.Tests.Locations;

public sealed class SceneObjectTests : IDisposable
{
    /// <summary>
    /// The data leaves the home location without avatars.
    /// </summary>
    readonly PlayFixture play = new(data: """{"locations": {"home": {"avatars": {}}}}""");

    LocationController Location => play.Battle.LocationController;

    CharacterModel Player => play.Battle.Character;

    public void Dispose() => play.Dispose();

    [Fact]
    public void FelledTreeLeavesItsBatchFallsAndFreesTheGroundOnce()
    {
        var (model, tree) = Location.ObjectsCollection.LocationResources.First(pair =>
            pair.Key.LocationObjectId == "spruce"
        );
        var (renderer, slots) = (tree.Container.ResourceRenderer, Location.BlockedSlots);
        var batch = tree.Object.Parent!.GetComponent<MeshRenderer>()!;
        var batchedVertices = batch.Mesh!.VertexCount;
        slots.Init(2, 38, 38);
        var (x, z) = slots.GetGridCellCoords(model.Position);
        var gathered = 0;
        tree.OnGathered += _ => gathered++;

        play.Teleport(model.Position + Vector3.UnitX);

        model.Amount--;
        play.Run(0.1);
        Assert.True(renderer.Enabled);
        // The tree's vertices must move out of the shared mesh, not be copied: the batch shrinks
        // by just as many as the tree's own mesh has. A batch left without a mesh counts as 0.
        Assert.Equal(batchedVertices - renderer.Mesh!.VertexCount, batch.Mesh?.VertexCount ?? 0);
        Assert.NotEqual(Quaternion.Identity, renderer.Transform.LocalRotation);
        Assert.True(slots.CheckSlot(x, z));

        // Adds a second hold on the tree's cell. Felling must release one hold, so the cell stays
        // blocked until RemoveSlot; a double release, for instance on the drop to -1, would free
        // it too early.
        slots.AddSlot(x, z);
        model.Amount = 0;
        model.Amount = -1;
        play.Run(1.5);
        Assert.InRange(renderer.Transform.Up.Y, -1, 0.8f);
        // The player stands on the +X side, so a negative Up.X means the crown tips away.
        Assert.True(renderer.Transform.Up.X < 0, "It falls on the player.");
        Assert.Equal(1, gathered);
        Assert.True(slots.CheckSlot(x, z));
        slots.RemoveSlot(x, z);
        Assert.False(slots.CheckSlot(x, z));

        play.Run(5);
        Assert.False(renderer.Object.Active);
    }

    [Fact]
    public void CampfireWarmsOnlyWhileItBurnsAndThePlayerIsNear()
    {
        var (campfire, view) = Location.ObjectsCollection.LocationCampfires.Single();
        var beside = view.Transform.Position + new Vector3(1.2f, 0, 0);
        var warming = Player.States["warming"];
        play.Teleport(beside);
        Assert.False(warming.Activated);

        Light();
        Assert.True(warming.Activated);
        // "with" binds tighter than "+", so this is the spot beside the fire with Z set to -14 and
        // then X lowered by 1.
        play.Teleport(new Vector3(-1, 0, 0) + beside with { Z = -14 });
        Assert.False(warming.Activated);
        play.Teleport(beside);
        Assert.True(warming.Activated);

        // Burning time is measured on the game clock, so that clock is moved on by the full
        // duration; the short run lets the fire notice.
        play.Game.Context.TsNow!.Update((float)campfire.Description.Duration);
        play.Run(1.1);
        Assert.False(warming.Activated);

        Light();
        // The fire is burning and the player is beside it, so disposal itself has to end the
        // warming.
        view.Dispose();
        Assert.False(warming.Activated);

        void Light()
        {
            var wood = JsonReader.ReadNode(
                """{"r": {"type": "entity_limited_inventory_stack", "stack": "wood", "amount": 2}}"""
            );
            wood.GetDescription<IReward>("r").Award(Player);
            campfire.Enable(play.Game.Player!);
        }
    }

    [Fact]
    public void BushReleasesThePlayerWhenTheLocationUnloads()
    {
        var bush = Location.ObjectsCollection.LocationBushes.Values.First();
        play.Teleport(bush.Transform.Position);
        Assert.True(Player.InBushes);
        // The player does not move, so no exit from the bush can clear the flag; Dispose must do
        // it.
        bush.Dispose();
        Assert.False(Player.InBushes);
    }

    /// <summary>
    /// The rows bracket both changeovers: opacity halves from 0.5 to 0.25 by 5.5 and is 0 at 6,
    /// then is 1 at 7 with the point light off. In the evening it is 0.5 at 18.5 and 0 at 19.
    /// </summary>
    [Theory]
    [InlineData(0, true, 0.5f)]
    [InlineData(5.5f, true, 0.25f)]
    [InlineData(6, true, 0)]
    [InlineData(7, false, 1)]
    [InlineData(18.5f, true, 0.5f)]
    [InlineData(19, true, 0)]
    public void ShadowsFadeOutWhileSunAndMoonChangePlaces(float hour, bool hasGlow, float shadowOpacity)
    {
        var sun = play.Battle.SunLightController;
        sun.UpdateLightColor(hour);
        Assert.Equal((hasGlow, shadowOpacity), (sun.PointLight.Enabled, sun.MobileShadow.ShadowOpacity));
    }

    [Fact]
    public void FogStaysOffThroughAQualityChangeUntilItIsEnabledAgain()
    {
        var fog = play.World.Graphics.Fog;
        play.Battle.SetEnableFog(false);
        play.Game.CurrentQuality.Item = GraphicsQuality.Low;
        // Raising the quality must not switch the fog back on against the earlier
        // SetEnableFog(false).
        play.Game.CurrentQuality.Item = GraphicsQuality.High;
        Assert.False(fog.Enabled);
        play.Battle.SetEnableFog(true);
        Assert.True(fog.Enabled);
        play.Game.CurrentQuality.Item = GraphicsQuality.Low;
        Assert.False(fog.Enabled);
    }
}
