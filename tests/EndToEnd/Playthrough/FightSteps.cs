using Emberhold.Game.Core.Geometry;
using Emberhold.Game.Model.Actors;
using Emberhold.Platform.Hosting;
using Xunit;

namespace Emberhold.EndToEnd.Playthrough;

static class FightSteps
{
    /// <summary>Chases a creature and strikes at it until it is dead.</summary>
    public static void Kill(this ScriptedPlayer player, CharacterModel enemy)
    {
        for (var round = 0; round < 150 && !enemy.IsDead; round++)
        {
            Assert.False(player.Character.IsDead, $"The player died while fighting {enemy.Id}.");
            var spot = enemy.Position;
            if (IsTargeted())
                player.Press(Key.Space, 1);
            else
                player.WalkTo(spot, 1, until: () => IsTargeted() || enemy.Position.GroundDistance(spot) > 2);
            player.Wait(0.05);
        }
        Assert.True(enemy.IsDead, $"{enemy.Id} got away.");
        player.Wait(1.5);

        bool IsTargeted() => player.Character.EnemyTarget.Item == enemy;
    }
}
