using System.Numerics;
using Emberhold.Client.Ui.Hud.Builder;
using Emberhold.Game.Model.Construction;
using Emberhold.Game.Model.Items.Rules;
using Emberhold.Game.Model.WorldMap;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.EndToEnd.Playthrough;

/// <summary>Steps for the hut at home: passing its door, upgrading it and sheltering in it.</summary>
static class HutSteps
{
    static readonly Vector3 Door = new(-1, 0, 2);
    static readonly Vector3 Middle = new(1, 0, 5);

    extension(ScriptedPlayer player)
    {
        /// <summary>True from the warning until the last boar has left.</summary>
        public bool IsStampedeDue =>
            Stampede.GetSecondsLeft(player.Game.Player!) is not null || player.Battle.Location.CheckTrigger("stampede");

        /// <summary>
        /// Returns the next point on the way to a goal that the path does not reach. A closed door blocks paths, but opens for
        /// the player. With a breach in the walls no door is needed.
        /// </summary>
        public Vector3 ThroughDoor(Vector3 goal, Vector3 pathEnd)
        {
            if (!player.Battle.IsHome || IsIndoors(pathEnd) == IsIndoors(goal))
                return goal;
            var across = Vector3.UnitZ * (IsIndoors(goal) ? 1 : -1);
            return player.GroundDistance(Door - across * 0.5f) < 0.8f ? Door + across : Door - across * 0.9f;
        }

        public void LeaveHut()
        {
            if (player.Battle.IsHome && IsIndoors(player.Character.Position))
                player.WalkTo(Door - Vector3.UnitZ * 1.2f);
        }

        /// <summary>
        /// Waits in the hut, and fights only the boars that break in. Returns whether the herd has damaged the walls, which are
        /// mended by then.
        /// </summary>
        public bool OutlastStampede()
        {
            player.Arm();
            while (player.IsStampedeDue)
            {
                player.TryWalkTo(Middle, 0.6f, () => player.IsUnderAttack);
                player.WaitUntil(() => !player.IsStampedeDue || player.IsUnderAttack, 400);
                player.Screenshot("stampede");
                player.Defend();
            }
            var walls = player.Battle.Location.Builder.Walls;
            player.Note(
                $"outlasted the Stampede behind walls with {string.Join(' ', walls.Select(static wall => wall.Health))} health"
            );
            var isDamaged = walls.Any(static wall => wall.Health < wall.Description.Health);
            player.Wait(12);
            return isDamaged;
        }

        /// <summary>Replaces the walls that the last herd broke.</summary>
        public void MendWalls()
        {
            var (home, walls) = (player.Battle.Location, player.Battle.Location.Builder.Walls);
            var gaps = walls
                .Where(static wall => wall.IsBroken)
                .Select(wall => (Wall: wall, Position: home.GetWorldPosition(wall)))
                .ToList();
            if (gaps.Count == 0)
                return;
            // A body is preferred to a broken wall as the use target.
            player.LootBodies();
            foreach (var (wall, position) in gaps)
            {
                player.Approach(wall, position);
                player.HoldUntil(Key.E, () => !walls.Contains(wall));
            }
            var grades = gaps.ConvertAll(static gap => gap.Wall.GradeableBuildingDescription.Grades[0]);
            player.Obtain([.. GetPrice(grades)]);
            player.GoTo("home");
            foreach (var ((_, position), grade) in gaps.Zip(grades))
            {
                player.WalkTo(position + (Middle - position).Normalized());
                player.Press(Key.B);
                player.Wait(1);
                player.Choose(grade.Id);
                player.ClickAt(position);
                player.Press<OkBuildButton>();
                player.Press(Key.Escape);
                player.Wait(1);
            }
            player.Upgrade(player.Battle.Location.Builder.Walls);
        }

        /// <summary>Selects a part in the builder's palette.</summary>
        public void Choose(string viewId)
        {
            player.Click(player.FindAll<BuilderPanelItem>().Single(item => item.View.Id == viewId).Button);
            player.Wait(0.5);
        }

        public void Press<T>()
            where T : BuildButtonController
        {
            player.Click(player.FindAll<T>().Single().Button);
            player.Wait(0.5);
        }

        /// <summary>Raises floors or walls from wattle to logs, in as many rounds as the bag requires.</summary>
        public void Upgrade(GradeableBuildings buildings)
        {
            foreach (var batch in buildings.Where(static building => building.GradeIndex == 0).Chunk(7).ToList())
            {
                player.Obtain([.. GetPrice(batch.Select(static building => building.NextGradeDescription!))]);
                player.GoTo("home");
                player.WalkTo(Door - Vector3.UnitZ * 2.5f);
                player.Press(Key.B);
                player.Wait(1);
                foreach (var building in batch)
                {
                    player.Select(building);
                    player.Click(player.FindAll<UpgradeBuildButton>().Single().Button);
                    player.Wait(0.3);
                    Assert.Equal(1, building.GradeIndex);
                }
                player.Screenshot("upgrade");
                player.Press(Key.Escape);
                player.Wait(1);
            }
        }

        /// <summary>Clicks around a structure until it is selected, because furniture and walls hide parts of it.</summary>
        void Select(IBuilding building)
        {
            var position = player.Battle.Location.GetWorldPosition(building);
            var aims =
                from y in (float[])[0, 1, 2]
                from x in (float[])[0, 0.85f, -0.85f]
                from z in (float[])[0, 0.85f, -0.85f]
                select position + new Vector3(x, y, z);
            foreach (var aim in aims)
            {
                player.ClickAt(aim);
                if (player.Battle.BuilderController.Tool.SelectedStructure?.Building == building)
                    return;
            }
            player.Screenshot("failure");
            Assert.Fail($"The {building.Id} at {position} cannot be selected.");
        }
    }

    static IEnumerable<(string Id, int Amount)> GetPrice(IEnumerable<GradeDescription> grades) =>
        grades
            .SelectMany(static grade => ((InventoryStacksPrice)grade.BuildPrice).Stacks)
            .GroupBy(static item => item.Key, static (id, items) => (id, items.Sum(static item => item.Value)));

    static bool IsIndoors(Vector3 point) => point is { X: > -4 and < 4, Z: > 2 and < 8 };
}
