using System.Numerics;
using Emberhold.Art.Stages;
using Emberhold.Art.Tests.Actors;
using Emberhold.Game.Core.Geometry;
using Emberhold.Game.Model.Combat.Attacks;
using Emberhold.Platform.Hosting;
using Xunit;

namespace Emberhold.Art.Tests.Play;

/// <summary>Keys at a low frame rate, where each frame of delay costs the player a tenth of a second or more.</summary>
public sealed class InputLatencyTests : RaidFixture
{
    const double Frame = 0.1;

    public InputLatencyTests() => Enter();

    [Fact]
    public void PlayerStartsAndStopsInTheFrameOfTheKey()
    {
        Play.Tick(Frame);
        var start = Hero.Position;
        Input.Press(Key.D);
        Play.Tick(Frame);
        Assert.InRange(Hero.Position.GroundDistance(start), 0.2f, 0.6f);

        Play.Tick(Frame);
        var end = Hero.Position;
        Input.Release(Key.D);
        for (var frame = 0; frame < 8; frame++)
            Play.Tick(Frame);
        Assert.InRange(Hero.Position.GroundDistance(end), 0, 0.3f);
    }

    [Fact]
    public void AttackBeginsInTheFrameOfTheKey()
    {
        Hero.Wear("spear");
        FightStages.Spawn(Battle, "wolf", Hero.Position + Vector3.UnitX * 1.8f);
        Play.Run(0.3);
        Input.Press(Key.Space);
        Play.Tick(Frame);
        Assert.Contains(
            Location.Actions.Current,
            action => action is IWeaponAttackLocationAction attack && attack.Character == Hero
        );
    }
}
