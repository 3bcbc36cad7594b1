/*
 * Checks the grid arithmetic of a location: where chunks lie and which ring they belong to, which
 * points a zone covers, and how blocked cells are counted. The chunk and zone tests share one
 * small grid of 6 by 8 chunks.
 */
using System.Numerics;
using Emberhold.Client.Scene.Locations;
using Emberhold.Client.Scene.Locations.Terrain;
using Emberhold.Framework.Data;
using Emberhold.Game.Model.Locations;
using Emberhold.Platform.Tests;
using Xunit;

namespace Emberhold.Client.Tests.Scene;

public sealed class LocationGridTests
{
    /// <summary>
    /// The grid spans 60 by 80 units around the origin. Chunk 0 of 6 is centred at (0 - 3 + 0.5) *
    /// 10 = -25. The outermost ring is border, the next one inward frontier.
    /// </summary>
    static readonly Grid Size = new(ChunkRes: 2, ChunkScale: 10, ChunksCountX: 6, ChunksCountZ: 8, ChunkBorder: 1);

    sealed record Grid(int ChunkRes, float ChunkScale, int ChunksCountX, int ChunksCountZ, int ChunkBorder)
        : ILocationSizeData;

    [Theory]
    [InlineData(0, 3, -25, -5, true, false)]
    [InlineData(1, 3, -15, -5, false, true)]
    [InlineData(2, 2, -5, -15, false, false)]
    [InlineData(3, 6, 5, 25, false, true)]
    [InlineData(3, 7, 5, 35, true, false)]
    public void ChunksAreCentredOnTheOriginAndKnowTheirRing(
        int x,
        int z,
        float atX,
        float atZ,
        bool border,
        bool frontier
    )
    {
        using var test = new TestWorld();
        var chunk = new LocationControllerChunk(Size, x, z, test.World.Scene.Create("root"));
        Assert.Equal((new Vector3(atX, 0, atZ), border, frontier), (chunk.Position, chunk.IsBorder, chunk.IsFrontier));
    }

    /// <summary>
    /// The zone covers chunks 2 to 3 in x and 3 in z, that is -10 up to 10 and -10 up to 0, with
    /// the upper limits excluded.
    /// </summary>
    [Theory]
    [InlineData(-10, -10, true)]
    [InlineData(9.9f, -0.1f, true)]
    [InlineData(10, -5, false)]
    [InlineData(0, 0, false)]
    public void ZonesCoverTheirLastChunkButNotItsFarEdge(float x, float z, bool inside)
    {
        var view = JsonReader.ReadNode("""{"empty_zones": [[2, 3, 3, 3]]}""");
        foreach (var key in (string[])["layer_0", "layer_1", "layer_2", "layer_wet", "layer_mix", "grass"])
            view[$"{key}_scale"] = new List<object?> { 1, 1 };
        var zones = new LocationControllerGeneratorChunkZones(Size, new LocationViewDescription("field", view));
        Assert.Equal(inside, zones.EmptyZonesContains(new Vector3(x, 0, z)));
        Assert.True(zones.LootZonesContains(new Vector3(x, 0, z)), "Without loot zones, loot may lie anywhere");
    }

    [Fact]
    public void BlockedCellsAreCountedAndDoNotAlias()
    {
        var slots = new LocationControllerBlockedSlots(null!);
        // Removing from a free cell must not count below zero, or the two additions and one
        // removal that follow would leave it free.
        slots.RemoveSlot(1, 12);
        slots.AddSlot(1, 12);
        slots.AddSlot(1, 12);
        // These cells would collide with (1, 12) if keys were joined digits or ignored the order
        // of the coordinates.
        Assert.False(slots.CheckSlot(11, 2) || slots.CheckSlot(12, 1));
        slots.RemoveSlot(1, 12);
        Assert.True(slots.CheckSlot(1, 12));
        slots.RemoveSlot(1, 12);
        Assert.False(slots.CheckSlot(1, 12));
    }
}
