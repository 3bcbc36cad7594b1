using System.Numerics;
using Emberhold.Art.Stages;
using Emberhold.Art.Tests.Actors;
using Emberhold.Game.Core.Geometry;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Combat.Attacks;
using Emberhold.Platform.Hosting;
using Xunit;

namespace Emberhold.Art.Tests.Play;

/// <summary>Keys at a low frame rate, where each frame of delay costs the player a tenth of a second or more.</summary>
public sealed class InputLatencyTests : IDisposable
{
    const double Frame = 0.1;

    readonly PlayFixture play = new();

    public InputLatencyTests()
    {
        foreach (var animal in play.Battle.Location.Characters.ToList())
            play.Battle.Location.Characters.RemoveItem(animal);
    }

    CharacterModel Hero => play.Battle.Character;

    public void Dispose() => play.Dispose();

    [Fact]
    public void PlayerStartsAndStopsInTheFrameOfTheKey()
    {
        play.Tick(Frame);
        var start = Hero.Position;
        play.World.Input.Press(Key.D);
        play.Tick(Frame);
        Assert.InRange(Hero.Position.GroundDistance(start), 0.2f, 0.6f);

        play.Tick(Frame);
        var end = Hero.Position;
        play.World.Input.Release(Key.D);
        for (var frame = 0; frame < 8; frame++)
            play.Tick(Frame);
        Assert.InRange(Hero.Position.GroundDistance(end), 0, 0.3f);
    }

    [Fact]
    public void AttackBeginsInTheFrameOfTheKey()
    {
        Hero.Equip.ClearCells();
        Hero.Wear("spear");
        FightStages.Spawn(play.Battle, "wolf", Hero.Position + Vector3.UnitX * 1.8f);
        play.Run(0.3);
        play.World.Input.Press(Key.Space);
        play.Tick(Frame);
        Assert.Contains(
            play.Battle.Location.Actions.Current,
            action => action is IWeaponAttackLocationAction attack && attack.Character == Hero
        );
    }
}
