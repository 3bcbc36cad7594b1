using System.Numerics;
using Emberhold.Art.Tests.Hud;
using Emberhold.Client.Common.Pools;
using Emberhold.Client.Scene.Props;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Sound;
using Xunit;

namespace Emberhold.Art.Tests.Play;

public sealed class PauseTests : HudFixture
{
    /// <summary>A wolf attacks, a fire burns, a fuse is lit and the player runs.</summary>
    [Fact]
    public void PlaceStandsStillWhileTheQuestionToQuitIsOpen()
    {
        Spawn("wolf", 6);
        Battle.Location.Campfires.First().Light();
        var charge = Game.CacheManager.Take<C4PlantedController>(CacheType.Object, C4PlantedController.PoolKey);
        charge.Init(Game, Hero.Position + new Vector3(0, 1, 3), 0, default);
        World.Input.Press(Platform.Hosting.Key.W);
        Run(1);
        Assert.True(Sounds().Count >= 2);

        Game.ModalDialogsManager!.CloseAppDialog.Show();
        Run(0.1);
        var (before, sounds) = (Poses(), Sounds());
        Run(1);
        Assert.Equal(before, Poses());
        Assert.Equal(sounds, Sounds());
        Assert.All(sounds, static source => Assert.True(source.IsWaiting));

        Game.ModalDialogsManager.CloseAppDialog.Hide();
        Run(1);
        Assert.True(Poses().Zip(before).Count(static pair => pair.First != pair.Second) > 5);
        Assert.DoesNotContain(Sounds(), static source => source.IsWaiting);
    }

    List<(string, Vector3, Quaternion, int)> Poses() =>
        [
            .. Battle
                .LocationController.Object.GetComponentsInChildren<Renderer>()
                .Select(static part =>
                    (
                        part.Object.Path,
                        part.Transform.Position,
                        part.Transform.Rotation,
                        (part as Particles)?.Count ?? 0
                    )
                ),
        ];

    List<AudioSource> Sounds() =>
        [
            .. Game
                .Object.GetComponentsInChildren<AudioSource>()
                .Where(static source => source is { IsPlaying: true, IsPausable: true }),
        ];
}
