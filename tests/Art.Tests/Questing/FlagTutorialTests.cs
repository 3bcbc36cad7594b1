using System.Numerics;
using Emberhold.Art.Questing;
using Emberhold.Art.Tests.Play;
using Emberhold.Client.Scene.Questing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Art.Tests.Questing;

public sealed class FlagTutorialTests
{
    [Fact]
    public void FlagTutorialMarksItsTargetThenTheExitAndThenEnds()
    {
        using var play = new PlayFixture(data: QuestStages.FlagTutorial);
        var (player, scene) = (play.Game.Player!, play.Battle.Object);
        var (marker, arrow) = (Find<TutorialTargetController>(), Find<TutorialExitController>());
        play.Run(1.5);
        var crate = play.Battle.Location.LootObjects["hut_crate"].Single();
        Assert.True(marker.ShowOnTarget && Vector3.Distance(marker.Root.Transform.Position, crate.Position) < 1);

        player.BoolFlags["searched"].SetActive(true);
        play.Teleport(new Vector3(36, 0, 5));
        play.Run(2);
        Assert.False(marker.ShowOnTarget);
        Assert.Equal(90, arrow.CurrentAngle, 1f);
        Assert.Equal(41, Find<TutorialExitLabelTargetController>().Root.Transform.Position.X);

        // A second change must not start a second wait, which would outlive the tutorial.
        player.BoolFlags["searched"].SetActive(false);
        player.BoolFlags["left"].SetActive(true);
        play.Battle.OpenDialog("stats");
        play.Run(0.5);
        play.Battle.DialogsController.HideDialog();
        play.Run(0.5);
        Assert.False(marker.Exists() || arrow.Exists());
        Assert.DoesNotContain(scene.GetComponentsInChildren<Label>(), static label => label.Text == "Way out");

        T Find<T>()
            where T : class => scene.GetComponentInChildren<T>()!;
    }
}
