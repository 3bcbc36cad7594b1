/*
 * Compares the navigation mesh with the physics world in raid locations, so that paths stay
 * passable for the player's body. The theory first takes away what may move or open, then scans a
 * grid for spots that are on the mesh but too tight. Two further tests check one route past an
 * opened gate and the lack of mesh around gas vents.
 */
using System.Numerics;
using Emberhold.Art.Stages;
using Emberhold.Art.Tests.Play;
using Emberhold.Client.Scene.Locations.Scenery;
using Emberhold.Client.Scene.Locations.Triggers;
using Emberhold.Game.Core.Geometry;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Art.Tests.Locations;

public sealed class PathWidthTests
{
    /// <summary>Paths may cross animals and people, who move, and doors that open on approach.</summary>
    [Theory]
    [InlineData("home")]
    [InlineData("Trees_01_1")]
    [InlineData("ferry_landing")]
    [InlineData("black_mire")]
    [InlineData("wolf_fell")]
    [InlineData("old_quarry")]
    [InlineData("reaver_stockade")]
    [InlineData("lost_sledge")]
    [InlineData("herbwife_tent")]
    [InlineData("stranded_miller")]
    [InlineData("seed_vault", 0)]
    [InlineData("seed_vault", 1)]
    [InlineData("seed_vault", 2)]
    [InlineData("seed_vault", 3)]
    public void PathsLeadOnlyWhereThePlayersBodyFits(string place, int level = 0)
    {
        using var play = new PlayFixture(game => RaidStages.GoTo(game, place, level));
        play.Run(0.2);
        var characters = play.Battle.Location.Characters;
        foreach (var walker in characters.Where(npc => npc.AvatarDescription.Id != "powder_keg").ToList())
            characters.RemoveItem(walker);
        // Takes the player's own body off its usual layer, so that the overlap probes do not
        // report it as an obstacle.
        play.Battle.PlayerView.Object.Layer = Layers.Effects;
        foreach (
            var door in play.Battle.LocationController.Object.GetComponentsInChildren<BunkerOpenCloseDoorTriggerController>()
        )
            door.Blocker.Active = false;
        play.Run(0.1);

        var blocked = new List<Vector3>();
        var border = play.Battle.Location.Description.MaxBorderX - 1;
        for (var x = -border; x < border; x += 0.25f)
        for (var z = -border; z < border; z += 0.25f)
        {
            var spot = new Vector3(x, 0, z);
            if (IsWalkable(spot) && !HasRoom(spot))
                blocked.Add(spot);
        }

        Assert.Empty(blocked);

        // Snapping may move a point by up to 0.3, so the second condition keeps just the spots
        // that lie on the mesh themselves.
        static bool IsWalkable(Vector3 spot) =>
            NavMeshHelper.TrySnapToNavMesh(spot, 0.3f, out var nearest) && nearest.GroundDistance(spot) < 0.001f;

        // Probes of radius 0.3 at three heights cover the body from 0.05 to 1.8 above the ground;
        // a hit at one height is enough to fail the spot.
        bool HasRoom(Vector3 spot) =>
            !((float[])[0.35f, 0.9f, 1.5f]).Any(height =>
                play.World.Physics.Overlaps(spot + Vector3.UnitY * height, 0.3f, Layers.BlockingMask(Layers.Character))
            );
    }

    [Fact]
    public void PathOutOfTheStockadePassesItsLever()
    {
        using var play = new PlayFixture(static game => RaidStages.GoTo(game, "reaver_stockade"));
        play.Run(0.2);
        play.Battle.Location.SetTrigger("back_gate_open", true);
        play.Run(2);

        var path = NavMeshHelper.FindPath(new Vector3(1.8f, 0, 13.3f), new Vector3(-1, 0, 16), 0.3f);

        // The straight line between the two points is about 3.9 long, so a limit of 7 leaves room
        // for a small bend but not for a long way round.
        Assert.InRange(NavMeshHelper.ComputePathLength(path!), 3, 7);
    }

    [Fact]
    public void PathsLeadAroundGas()
    {
        using var play = new PlayFixture(static game => RaidStages.GoTo(game, "black_mire"));
        play.Run(0.2);
        var vents = play
            .Battle.LocationController.Object.GetComponentsInChildren<LocationDamageTriggerController>()
            .ToList();
        // Without this check the next assertion would pass on an empty list.
        Assert.NotEmpty(vents);
        Assert.DoesNotContain(
            vents,
            static vent => NavMeshHelper.TrySnapToNavMesh(vent.Transform.Position.OnGround(), 1.4f, out _)
        );
    }
}
