using Emberhold.Client.Scene.Locations.Triggers;
using Emberhold.Client.Scene.Targets;
using Emberhold.Platform.Hosting;
using Xunit;

namespace Emberhold.EndToEnd.Playthrough;

/// <summary>Steps for lifts and other machines that belong to a location's scene.</summary>
static class VaultSteps
{
    extension(ScriptedPlayer player)
    {
        public void Use(IUseTargetController machine)
        {
            if (!TryApproach())
            {
                // A body beside it is the use target until it is empty.
                player.LootBodies();
                Assert.True(
                    TryApproach(),
                    $"{machine.LocationObject!.LocationObjectId} does not become the use target."
                );
            }
            player.Press(Key.E);

            bool TryApproach() => player.TryApproachSafely(machine.LocationObject!, machine.Transform.Position);
        }

        /// <summary>Gives a machine the items that it asks for.</summary>
        public void Pay(IUseTargetController machine)
        {
            player.Use(machine);
            player.Confirm(player.Overlays.ActionStacksPayDialog!);
        }

        public void RideLift(int level)
        {
            player.Use(player.FindAll<UseObject>().Single(static part => part.ControllerTag == "vault_lift"));
            var (lift, left) = (player.Overlays.LiftDialog!, player.Battle);
            player.WaitUntil(() => lift is { IsShow: true, IsAnimate: false });
            player.Click(lift.FloorButtons[level]);
            player.WaitUntil(
                () => player.Game.GameSceneManager.CurrentScene?.SceneController != left,
                what: $"the lift to leave for level {level}"
            );
            player.WaitForScene();
            Assert.Equal(level, player.Movement.CurrentLevel);
        }
    }
}
