using System.Numerics;
using Emberhold.Art.Stages;
using Emberhold.Art.Tests.Actors;
using Emberhold.Game.Core.Geometry;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Ai;
using Xunit;

namespace Emberhold.Art.Tests.Play;

/// <summary>Reavers whose paths lead through each other, in the open and round the corner of a wall.</summary>
public sealed class PassingTests : IDisposable
{
    readonly PlayFixture play = new();

    public PassingTests() => play.RemoveCharacters();

    public void Dispose() => play.Dispose();

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ReaversWhoMeetHeadOnPassEachOther(bool isAtCorner)
    {
        var (start, goal) = FindWay(isAtCorner);
        var (one, other) = (Spawn(start), Spawn(goal));
        play.RunUntil(() => Walk(one, goal) & Walk(other, start), 6);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ReaverWalksRoundAMateWhoStandsOnItsPath(bool isAtCorner)
    {
        var (start, goal) = FindWay(isAtCorner);
        var mate = Spawn(isAtCorner ? FindPath(start, goal)[1] : (start + goal) / 2);
        var (reaver, place) = (Spawn(start), mate.Position);
        play.RunUntil(() => Walk(reaver, goal), 6);
        Assert.Equal(place, mate.Position);
    }

    [Fact]
    public void ChaseLeadsRoundAMateWhoStandsAtACorner()
    {
        var (start, goal) = FindWay(isAtCorner: true);
        play.Teleport(goal);
        Spawn(FindPath(start, goal)[1]);
        var agent = new Agent(play.Battle.BattleContext, Spawn(start));
        play.RunUntil(
            () =>
            {
                if (agent.IsIdle)
                    agent.Follow(play.Battle.Character);
                return agent.CanReach(play.Battle.Character);
            },
            6
        );
    }

    /// <summary>Paths are planned for a human body.</summary>
    [Fact]
    public void BearFollowsItsPathBetweenTwoObstacles()
    {
        var hero = play.Battle.Character;
        foreach (var side in (float[])[-4.55f, 4.55f])
            play.AddObstacle(hero.Position + new Vector3(side, 0, 3), new Vector3(8, 2, 0.5f));
        play.Run(0.1);
        FightStages.Spawn(play.Battle, "bear", hero.Position + 6 * Vector3.UnitZ).SetPlayerTarget();
        play.RunUntil(() => hero.Health() < 100, 12);
    }

    (Vector3 Start, Vector3 Goal) FindWay(bool isAtCorner)
    {
        var open = play.Battle.Character.Position + new Vector3(0, 0, 3);
        if (!isAtCorner)
            return (open - 4 * Vector3.UnitX, open + 4 * Vector3.UnitX);
        var pen = FightStages.BuildPen(play.Battle, 18, 14);
        play.Run(0.3);
        return (pen + new Vector3(-4, 0, 1), pen + new Vector3(1, 0, -4));
    }

    /// <summary>Starts the next walk whenever the last one has ended, as behaviours do. Returns whether the reaver has arrived.</summary>
    bool Walk(CharacterModel reaver, Vector3 goal)
    {
        var agent = new Agent(play.Battle.BattleContext, reaver);
        if (reaver.Position.GroundDistance(goal) < 0.5f)
            return true;
        if (agent.IsIdle)
            agent.Walk(FindPath(reaver.Position, goal), 1);
        return false;
    }

    static Vector3[] FindPath(Vector3 start, Vector3 goal) => NavMeshHelper.FindPath(start, goal, 0.5f)!;

    /// <summary>Spawns a reaver without a behaviour of its own.</summary>
    CharacterModel Spawn(Vector3 position)
    {
        var reaver = FightStages.Spawn(play.Battle, "raider", position);
        reaver.SetBehaviour(play.Battle.Character.Behaviour.Description);
        return reaver;
    }
}
