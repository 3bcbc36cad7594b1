using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Client.Scene.WorldMap;
using Emberhold.Client.Ui.WorldMap;
using Emberhold.Game.Model.WorldMap;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Navigation;
using Xunit;

namespace Emberhold.EndToEnd.Playthrough;

/// <summary>Steps for getting from one place to another by the world map.</summary>
static class Travelling
{
    extension(ScriptedPlayer player)
    {
        public GlobalMapMovement Movement => player.Game.Player!.GlobalMapMovement;

        public GlobalMapController Map =>
            (GlobalMapController)player.Game.GameSceneManager.CurrentScene!.SceneController!;

        /// <summary>The id of the map location that the player is in or heading for.</summary>
        public string Place => player.Movement.GlobalMapLocationDescription.Id;

        /// <summary>The map location that the quest guidance marks, or null.</summary>
        public string? GuidedPlace =>
            player.Movement.GlobalMapDescription.Locations.Keys.SingleOrDefault(id =>
                player.Game.MapAssistRegistry.Find(id) is { } anchor
                && anchor == player.Game.MapAssistHighlighter.ActiveTarget
            );

        /// <summary>Travels to a place unless the player is already in it.</summary>
        /// <param name="isGuided">Checks on the way that the quest guidance marks the same place.</param>
        public void GoTo(string mapLocationId, bool isGuided = false)
        {
            if (player.Battle.IsHome)
                player.FurnitureAtHome = [.. player.Battle.Location.Builder.Furnitures.Select(static item => item.Id)];
            if (player.Place == mapLocationId)
                return;
            player.LookAfterSelf();
            player.Note(
                $"sets out for {mapLocationId} with {string.Join(", ", player.Character.Inventories.Cells.Concat(player.Character.Equip.Cells).Where(static cell => !cell.IsEmpty).Select(static cell => $"{cell.Stack!.GetAmount()} {cell.Stack.Id}"))}"
            );
            player.TravelTo(mapLocationId, isGuided);
        }

        /// <summary>Leaves the location, runs to another and enters it.</summary>
        public void TravelTo(string mapLocationId, bool isGuided = false)
        {
            player.LeaveForMap();
            if (isGuided)
                Assert.Equal(mapLocationId, player.GuidedPlace);
            player.SetOut(mapLocationId, run: true);
            player.EnterOnArrival();
        }

        /// <summary>Checks whether walking up to a point could take the player out of the location.</summary>
        public bool IsNearExit(Vector3 point)
        {
            var size = player.Battle.Location.Description;
            return Math.Max(Math.Abs(point.X) - size.MaxBorderX, Math.Abs(point.Z) - size.MaxBorderZ)
                > size.LeaveBorder - 1.5f;
        }

        /// <summary>Walks over the nearest border and pages through the notices that the map opens with.</summary>
        public void LeaveForMap()
        {
            player.LeaveHut();
            var (position, size) = (player.Character.Position, player.Battle.Location.Description);
            var (x, z) = (size.MaxBorderX + size.LeaveBorder + 0.6f, size.MaxBorderZ + size.LeaveBorder + 0.6f);
            Vector3[] exits =
            [
                position with
                {
                    X = x,
                },
                position with
                {
                    X = -x,
                },
                position with
                {
                    Z = z,
                },
                position with
                {
                    Z = -z,
                },
            ];
            var path = new NavigationPath();
            // Water or cliffs can close a side.
            var outward = exits
                .OrderBy(player.GroundDistance)
                .First(exit =>
                    player.World.Navigation.FindPath(position, exit, path)
                    && Vector3.Distance(path.Corners[^1] with { Y = 0 }, exit with { Y = 0 }) < 0.55f
                );
            player.WalkTo(outward, 0, () => player.Movement.ToGlobalMap && player.Game.GameSceneManager.IsSwitching);
            player.WaitForScene();
            player.DismissMapNotices();
        }

        public void DismissMapNotices()
        {
            player.Wait(0.6);
            while (player.Game.ModelView.DialogsModel.CurrentOverlayDialogs is [.., MapPagesDialog pages])
            {
                player.Click(pages.ConfirmButton!);
                player.Wait(0.6);
            }
            if (player.Map.Overlays.DiaryNotifyDialog is { IsShow: true } almanac)
            {
                player.Screenshot("almanac_notice");
                player.Confirm(almanac);
                player.CloseDialog();
            }
        }

        /// <summary>Pans to a place, opens its dialog and starts the trip. It walks if the energy does not suffice.</summary>
        public void SetOut(string mapLocationId, bool run)
        {
            var location = player.Movement.GlobalMapDescription.Locations[mapLocationId];
            player.PanTo(player.Movement.MapPoints.GetV3Position(location));
            var name = player.Map.View.Locations[mapLocationId].GetDisplayName(player.Game.Player!);
            player.Click(
                player
                    .FindAll<GlobalMapPointContainer>()
                    .Single(marker => marker.Root.Active && marker.NameLabel.Text == name)
                    .Button
            );
            var dialog = player.Map.Overlays.GoToDialog;
            player.WaitUntil(() => dialog is { IsShow: true, IsAnimate: false });
            var runs = run && player.Movement.CheckStartBoostPrice(location);
            player.Click(
                dialog.MovementControllers.Single(choice => choice is RunMovementController == runs).MoveButton
            );
            Assert.Equal(location, player.Movement.GlobalMapLocationDescription);
        }

        public void EnterOnArrival()
        {
            var map = player.Map;
            player.WaitUntil(() => !player.Movement.IsMoving, 60);
            player.Click(map.GlobalMapUiController.Container.MainUiController.DestinationInfoController.Button);
            player.Wait(0.6);
            player.Click(map.Container.PlayerPoint.GoInButtonController.Button);
            if (map.Overlays.CustomNotifyWarningDialog is { IsShow: true } warning)
                player.Confirm(warning);
            player.WaitUntil(
                () => player.Movement.IsInsideLocation && !player.Game.GameSceneManager.IsSwitching && player.IsInScene,
                120
            );
            player.WaitForScene();
        }

        void PanTo(Vector3 point)
        {
            const float Tolerance = 7;
            var rig = player.Map.CameraDrag.Transform;
            if (MathF.Abs(point.X - rig.Position.X) > Tolerance)
                player.HoldUntil(
                    point.X > rig.Position.X ? Key.D : Key.A,
                    () => MathF.Abs(point.X - rig.Position.X) <= Tolerance,
                    5
                );
            if (MathF.Abs(point.Z - rig.Position.Z) > Tolerance)
                player.HoldUntil(
                    point.Z > rig.Position.Z ? Key.W : Key.S,
                    () => MathF.Abs(point.Z - rig.Position.Z) <= Tolerance,
                    5
                );
        }
    }
}
