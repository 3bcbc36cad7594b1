using System.Numerics;
using Emberhold.Client.Ui.Customization;
using Emberhold.Game.Model.Actors;
using Emberhold.Platform.Hosting;
using Xunit;

namespace Emberhold.EndToEnd.Playthrough;

/// <summary>First start: accept the agreement, arrive at home, look around.</summary>
sealed class ArrivalChapter : IChapter
{
    public string Name { get; init; } = "arrival";

    public void Play(ScriptedPlayer player)
    {
        player.Confirm(player.Game.ModalDialogsManager!.LicenseDialogController);
        var host = player.Game.DialogsManager.DialogsController;
        player.WaitUntil(() => host.CurrentDialog is CustomizationDialog);
        var looks = ((CustomizationDialog)host.CurrentDialog!).Container;
        player.Click(looks.FemaleGenderButton);
        player.Click(looks.HairStyle.ButtonLast);
        player.Click(looks.HairStyle.ButtonLast);
        player.Screenshot("looks");
        player.Click(looks.ConfirmButton);
        player.WaitForScene();
        Assert.Equal(CharacterGender.Female, player.Character.Gender);
        Assert.True(player.Battle.IsHome);
        player.Screenshot("arrival");

        var (camera, start) = (player.Battle.LocationCamera, player.Character.Position);
        var onScreen = camera.WorldToScreen(start);
        player.Press(Key.Down, 0.6);
        Assert.InRange(player.GroundDistance(start), 1, 5);
        // The camera follows, so the starting point has moved up the screen.
        Assert.True(camera.WorldToScreen(start).Y > onScreen.Y + 50);

        foreach (var goal in (Vector3[])[new(12, 0, -12), new(-12, 0, -12), start])
            player.WalkTo(goal, distance: 2);
    }
}
