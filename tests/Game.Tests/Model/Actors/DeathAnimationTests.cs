using System.Numerics;
using Xunit;

namespace Emberhold.Game.Tests.Model.Actors;

public sealed class DeathAnimationTests : IDisposable
{
    readonly TestGame game = new(
        """
        {
            "death_animation_associations": {
                "stands": {"type": "empty"},
                "drops": {"type": "same", "animation": "drop"},
                "flies": {"type": "weapon", "items": {"hammer": ["fly", "roll"]}}
            },
            "death_animation_views": {
                "fly_b": {"forces": {"chest": [1, 2, 3], "hips": [0, 5, 0]}, "cut_limbs": [true, false]}
            }
        }
        """
    );

    public void Dispose() => game.Dispose();

    [Theory]
    [InlineData("stands", "hammer")]
    [InlineData("drops", "hammer", "drop")]
    [InlineData("flies", "hammer", "fly", "roll")]
    [InlineData("flies", "knife")]
    public void WeaponSelectsDeathAnimations(string association, string weapon, params string[] expected) =>
        Assert.Equal(expected, game.References.AvatarDeathAnimationViews[association].GetDeathAnimations(weapon));

    [Fact]
    public void ParsesForcesAndCutLimbs()
    {
        var fall = game.References.DeathAnimationViews["fly_b"];
        Assert.Equal([new Vector3(1, 2, 3), new Vector3(0, 5, 0)], fall.ForcesViews);
        Assert.Equal([true, false], fall.CutLimbs);
    }
}
