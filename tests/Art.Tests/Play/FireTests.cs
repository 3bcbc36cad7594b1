using System.Numerics;
using Emberhold.Art.Stages;
using Emberhold.Client.Scene.Locations.Objects;
using Xunit;

namespace Emberhold.Art.Tests.Play;

[Collection(nameof(StageRun))]
public sealed class FireTests : RaidFixture
{
    [Theory]
    [InlineData("ferry_landing")]
    [InlineData("old_quarry")]
    [InlineData("herbwife_tent")]
    public void StandingFireHeals(string place)
    {
        Enter(place);
        var fire = Battle.LocationController.Object.GetComponentsInChildren<WarmthArea>().First();
        Hero.Stats["health"].SetAmount(50);
        Play.Teleport(fire.Transform.Position + Vector3.UnitX);
        Play.RunUntil(() => Hero.Stats["health"].GetAmount() > 50, 7);
    }

    /// <summary>Guidance leads to the position in the location's data.</summary>
    [Theory]
    [InlineData("ferry_landing")]
    [InlineData("herbwife_tent")]
    [InlineData("stranded_miller")]
    public void StandingFireWarmsWhereTheDataHasIt(string place)
    {
        Enter(place);
        Play.Teleport(Battle.Location.FirePosition!.Value + Vector3.UnitX);
        Assert.True(Hero.States["warming"].Activated);
    }
}
