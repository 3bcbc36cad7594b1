using System.Numerics;
using Emberhold.Game.Core.Geometry;
using Emberhold.Game.Model.Actions.Movement;
using Xunit;

namespace Emberhold.Game.Tests.Model.Actions;

public sealed class MovementTests : ActionFixture
{
    [Theory]
    [InlineData(1.0 / 30, "turn turn 5 5 4 3 2 1 0 0")]
    [InlineData(0, "turn turn 5 5 4 3 2 1 0 0")]
    [InlineData(1.0 / 15, "turn 5 5 4 2 0 0")]
    [InlineData(0.1, "5 5 5 3 0 0")]
    public void DpadMoveTurnsFirstAndRunsOutInTheSameTimeAtAnyFrameRate(double deltaTime, string expected)
    {
        Context.ManagerModelView.DpadModelView.Direction = Vector3.UnitX;
        Context.ManagerModelView.DpadModelView.Speed = 1;
        var move = (MoveLocationAction)Start("""{"type": "move"}""");
        var trace = new List<string>();
        move.OnUpdate += _ =>
        {
            move.UpdateDpadSpeed();
            trace.Add(move.IsStartPhase ? "turn" : $"{Hero.CurrentDpadSpeed * 5:0}");
        };
        for (var tick = 0; tick < 20; tick++)
        {
            if (tick == 3)
                Context.AddAction("stop_moving", Hero);
            Tick(deltaTime);
        }
        Assert.Equal((expected, "default"), (string.Join(' ', trace), ActiveStates(Hero)));
    }

    [Fact]
    public void DpadMoveEndsAutoModeWithoutCancellingItself()
    {
        Press("character_auto");
        Context.ManagerModelView.DpadModelView.Direction = Vector3.UnitX;
        Start("""{"type": "move"}""");
        Run(1);
        Assert.Equal("manual_move", ActiveStates(Hero));
    }

    [Fact]
    public void PathWalkGoesRoundAWallAndEndsFacingTheTarget()
    {
        AddWall(new Vector3(3, 1, 0), new Vector3(0.2f, 2, 6));
        var chest = AddChest("old_chest", 8, 0);
        var widestDetour = 0f;
        Hero.OnChangePosition += (_, position, _, _) => widestDetour = Math.Max(widestDetour, Math.Abs(position.Z));
        Press("walk_to_object", chest);
        RunUntil(() => IsIdle);
        Assert.InRange(widestDetour, 3, 4);
        Assert.Equal(
            (7.1f, 90, 0),
            (MathF.Round(Hero.Position.X, 2), MathF.Round(Hero.Rotation.Y), Hero.CurrentDpadSpeed)
        );
    }

    [Fact]
    public void BlockedPathWalkGivesUp()
    {
        Hero.OnChangePosition += (_, _, _, _) => Hero.SyncPositionFromTransform(Vector3.Zero);
        Press("walk_to_object", AddChest("old_chest", 8, 0));
        RunUntil(() => IsIdle, maxSeconds: 1);
        Assert.Equal("default", ActiveStates(Hero));
    }

    [Theory]
    [InlineData("open", true)]
    [InlineData("wall", true)]
    [InlineData("enclosed", false)]
    [InlineData("stuck", false)]
    public void NpcFollowsUntilInRangeOrGivesUp(string situation, bool followed)
    {
        var wolf = AddNpc("wolf", 10, 0);
        if (situation == "wall")
            AddWall(new Vector3(5, 1, 0), new Vector3(0.2f, 2, 6));
        if (situation == "enclosed")
            AddWall(new Vector3(5, 1, 0), new Vector3(0.2f, 2, 70));
        if (situation == "stuck")
            wolf.OnChangePosition += (old, _, _, _) => wolf.SyncPositionFromTransform(old);
        Start("""{"type": "follow_target"}""", Hero, wolf);
        RunUntil(() => IsIdle, maxSeconds: 6);
        bool isInRange = wolf.Position.GroundDistance(Hero.Position) <= wolf.GetAttackRange() + 1;
        Assert.Equal((followed, "default"), (isInRange, ActiveStates(wolf)));
    }
}
