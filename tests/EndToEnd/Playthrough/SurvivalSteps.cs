using System.Numerics;
using Emberhold.Game.Model.Entities.Properties;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Platform.Hosting;

namespace Emberhold.EndToEnd.Playthrough;

/// <summary>Steps that keep the player alive between tasks.</summary>
static class SurvivalSteps
{
    static readonly string[] Medicine = ["poultice", "bandage"];
    static readonly string[] Food = ["cooked_meat", "bread", "dried_meat", "roasted_mushrooms", "berries"];
    static readonly string[] Drink = ["full_waterskin", "herbal_tea", "broth", "berries"];

    extension(ScriptedPlayer player)
    {
        public double Health => player.Stat("health");

        public double Stat(string id) => player.Character.Stats[id].GetAmount();

        /// <summary>Fights off attackers, dresses wounds, and eats and drinks, picking berries if the place has any.</summary>
        public void LookAfterSelf()
        {
            player.Defend();
            if (player.Battle.IsHome && player.IsStampedeDue)
            {
                player.OutlastStampede();
                player.MendWalls();
            }
            if (player.Health < 60)
                player.Heal(80);
            if (player.Battle.IsHome && player.Health < 60 && !player.Reserved.Contains("rest"))
                player.Recover();
            if (player.Battle.IsHome && player.Stat("cold") > 55)
                player.WarmUp();
            if (player.Battle.IsHome && player.Stat("thirst") > 50 && player.Count("waterskin") > 0)
                player.BoilWater();
            if (Math.Max(player.Stat("hunger"), player.Stat("thirst")) < 65 || player.Reserved.Contains("meal"))
                return;
            using var reservation = player.Reserve(["meal", "berries"]);
            do
            {
                player.Consume(Food, () => player.Stat("hunger") > 35);
                player.Consume(Drink, () => player.Stat("thirst") > 35);
            } while (Math.Max(player.Stat("hunger"), player.Stat("thirst")) > 45 && player.Harvest("berry_bush"));
        }

        /// <summary>Makes enough bandages to heal, and returns home.</summary>
        void Recover()
        {
            using var reservation = player.Reserve(["rest"]);
            player.Obtain("bandage", (int)(100 - player.Health) / 25 + 2);
            player.Heal(85);
            player.GoTo("home");
        }

        /// <summary>Stands at the location's fire, lighting it if necessary.</summary>
        public void WarmUp()
        {
            var fire = player.Battle.Location.Campfires.First();
            var position = fire.GetProperty<Vector3Property>(PropertyKeys.Position).Value;
            if (!fire.Check() && player.Count("wood") < 2)
                return;
            player.TryWalkTo(position, 1.6f, null);
            if (!fire.Check() && player.TryApproachSafely(fire, position))
            {
                player.Press(Key.E);
                player.Confirm(player.Overlays.CampfireDialog!);
            }
            player.WaitUntil(() => player.Stat("cold") < 5 || player.IsUnderAttack);
        }

        /// <summary>Fills the empty waterskin at the fire.</summary>
        void BoilWater()
        {
            player.WarmUp();
            if (player.Character.States["warming"].Activated)
                player.Craft("full_waterskin");
        }

        public void TalkTo(string avatarId)
        {
            var villager = player.Battle.Location.Characters.Single(npc => npc.AvatarDescription.Id == avatarId);
            player.Approach(villager, villager.Position);
            player.Press(Key.E);
        }

        public bool IsHealing =>
            player.Game.References.InventoryStacks[Medicine[0]].UseBehaviour.IsAtWork(player.Character);

        /// <summary>Uses a remedy, unless one is still at work.</summary>
        public void DressWounds(double health) =>
            player.Consume(Medicine, () => player.Health < health && !player.IsHealing);

        /// <summary>Uses one remedy after the other until an enemy attacks.</summary>
        public void Heal(double health)
        {
            do
            {
                player.DressWounds(health);
                player.WaitUntil(() => !player.IsHealing || player.Health >= health || player.IsUnderAttack, 60);
            } while (
                player.Health < health && !player.IsUnderAttack && Medicine.Any(item => player.CellsOf(item).Count > 0)
            );
        }

        /// <summary>Walks to a point, fighting whatever attacks on the way.</summary>
        public void WalkSafelyTo(Vector3 goal)
        {
            do
            {
                player.LookAfterSelf();
                player.WalkTo(goal, 1.5f, () => player.IsUnderAttack);
            } while (player.IsUnderAttack);
        }

        /// <summary>Walks up to an object until it is the use target, fighting whatever attacks on the way.</summary>
        public bool TryApproachSafely(ILocationObject target, Vector3 position)
        {
            // An attacker can drop out of sight again, and a fight can leave the walk blocked for a moment.
            for (var setbacks = 0; setbacks < 4; )
            {
                player.Defend();
                player.TryWalkTo(position, 0.3f, () => player.IsUnderAttack || IsThere());
                if (player.IsUnderAttack)
                    continue;
                if (player.GroundDistance(position) < 4)
                    break;
                setbacks++;
            }
            return player.TryTargetFromAnySide(target, position);

            bool IsThere() => player.Character.UseTarget.Item == target && player.GroundDistance(position) < 2;
        }
    }
}
