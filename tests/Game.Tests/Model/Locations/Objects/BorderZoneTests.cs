/*
 * Checks the events a border zone raises as an object moves along the Z axis, with a gap between
 * the distance that triggers entering and the one that ends it. Each case is a path whose
 * neighbouring points become single moves, and the raised events are collected as words in order.
 */
using System.Numerics;
using Emberhold.Game.Model.Locations.Objects;
using Xunit;

namespace Emberhold.Game.Tests.Model.Locations.Objects;

public sealed class BorderZoneTests
{
    /// <summary>The playable area ends at 10 and the margin at 12.</summary>
    [Theory]
    [InlineData(true, new[] { 0f, 11, 9, 11.9f }, "")]
    [InlineData(true, new[] { 0f, 12, 12.5f, 13 }, "enter stay stay")]
    [InlineData(true, new[] { 0f, 13, 12.5f, 12.5f }, "enter stay")]
    [InlineData(true, new[] { 0f, -12, -11, -10, -12, -9 }, "enter stay exit")]
    [InlineData(true, new[] { 13f, 14 }, "")]
    [InlineData(false, new[] { 0f, 13, 0 }, "")]
    public void RaisesEventsWithHysteresis(bool isPlayer, float[] path, string expected)
    {
        // The zone compares the mover with the player, so the cart crossing to 13 and back raises
        // nothing.
        var (zone, player) = (new HysteresisZoneLocationObject(new Vector2(10), 2), new SimpleLocationObject("player"));
        var mover = isPlayer ? player : new SimpleLocationObject("cart");
        List<string> raised = [];
        zone.Events.OnEnter += _ => raised.Add("enter");
        zone.Events.OnExit += _ => raised.Add("exit");
        zone.OnStay += _ => raised.Add("stay");

        // A path of n points gives n - 1 moves, and the new position is passed before the old one.
        // For 0, 13, 12.5, 12.5 the moves give enter, stay and nothing, as the last one does not
        // change position. A path that starts at 13 raises no event, because it never crosses from
        // inside.
        foreach (var (from, to) in path.Zip(path.Skip(1)))
            zone.Process(player, mover, new Vector3(0, 0, to), new Vector3(0, 0, from));

        Assert.Equal(expected, string.Join(' ', raised));
    }
}
