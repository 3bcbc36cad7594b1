/*
 * Checks in the wolf_fell raid that hanging bait barely sways with the player 2.2 units aside, but
 * swings at least 15 degrees and causes bleeding at 0.85 units.
 */
using System.Numerics;
using Emberhold.Art.Tests.Play;
using Emberhold.Client.Scene.Props;
using Emberhold.Platform.Drawing;
using Xunit;

namespace Emberhold.Art.Tests.Locations;

public sealed class HungBaitTests : RaidFixture
{
    [Fact]
    public void BaitSwaysAndSpringsOnlyWhenThePlayerIsUnderIt()
    {
        Enter("wolf_fell");
        var bait = Battle.Object.GetComponentInChildren<HangedMeatController>()!.Object.Parent!;
        var meat = bait.Find("rope")!.GetComponentInChildren<MeshRenderer>()!.Transform;

        Play.Teleport(bait.Transform.Position + new Vector3(2.2f, 0, 0));
        Assert.InRange(WidestSwing(), 1, 8);
        Assert.False(Hero.States["bleeding"].Activated);

        Play.Teleport(bait.Transform.Position + new Vector3(0.85f, 0, 0));
        Assert.InRange(WidestSwing(), 15, 30);
        Assert.True(Hero.States["bleeding"].Activated);

        float WidestSwing() =>
            Enumerable
                .Range(0, 20)
                .Max(_ =>
                {
                    Play.Run(0.05);
                    // Up.Y is the cosine of the tilt from vertical. Rounding can lift it just
                    // above 1, where Acos returns NaN, so it is capped.
                    return float.RadiansToDegrees(MathF.Acos(Math.Min(meat.Up.Y, 1)));
                });
    }
}
