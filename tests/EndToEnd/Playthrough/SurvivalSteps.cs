using System.Numerics;
using Emberhold.Game.Model.Locations.Objects;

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
            if (player.Health < 60)
                player.Heal(80);
            if (Math.Max(player.Stat("hunger"), player.Stat("thirst")) < 65 || player.Reserved.Contains("meal"))
                return;
            using var reservation = player.Reserve(["meal", "berries"]);
            do
            {
                player.Consume(Food, () => player.Stat("hunger") > 35);
                player.Consume(Drink, () => player.Stat("thirst") > 35);
            } while (Math.Max(player.Stat("hunger"), player.Stat("thirst")) > 45 && player.Harvest("berry_bush"));
        }

        public void Heal(double health) => player.Consume(Medicine, () => player.Health < health);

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
            do
            {
                player.Defend();
                player.TryWalkTo(position, 0.3f, () => player.IsUnderAttack || IsThere());
            } while (player.IsUnderAttack);
            return player.Character.UseTarget.Item == target;

            bool IsThere() => player.Character.UseTarget.Item == target && player.GroundDistance(position) < 2;
        }
    }
}
