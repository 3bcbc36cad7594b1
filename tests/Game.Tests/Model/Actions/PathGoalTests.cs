using System.Numerics;
using Emberhold.Game.Model.Actions.Movement;
using Xunit;

namespace Emberhold.Game.Tests.Model.Actions;

public sealed class PathGoalTests : ActionFixture
{
    [Fact]
    public void PathEndsAtTheRememberedPoint()
    {
        var (wolf, den) = (AddNpc("wolf", 0, 0), new Vector3(7, 0, -4));
        wolf.SetPointOfInterest("den", den);

        Location.Actions.AddAction(
            new PathToPointOfInterestLocationAction(new("path", new() { ["key"] = "den" }), Context, wolf, null)
        );

        Assert.Equal(0, Vector3.Distance(den, wolf.Path.Value[^1]), 0.01f);
    }

    [Fact]
    public void RandomGoalStaysWithinTheRadiusAndTheBorder()
    {
        var border = Location.Description.MaxBorderX;
        var wolf = AddNpc("wolf", border - 1, 0);
        var action = new RandomRadiusPathLocationAction(new("path", new() { ["radius"] = 5 }), Context, wolf, null);

        var goals = Enumerable
            .Range(0, 100)
            .Select(_ => action.FindPath())
            .OfType<Vector3[]>()
            .Select(path => path[^1])
            .ToList();

        Assert.InRange(goals.Max(goal => Vector3.Distance(goal, wolf.Position)), 4, 5.01f);
        Assert.InRange(goals.Max(goal => goal.X), border - 1, border + 0.01f);
    }
}
