using System.Numerics;
using Emberhold.Game.Core.Geometry;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Combat.Attacks;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Platform.Hosting;
using Xunit;

namespace Emberhold.EndToEnd.Playthrough;

static class FightSteps
{
    /// <summary>Best first.</summary>
    static readonly string[] Weapons =
    [
        "crank_gun",
        "masterwork_bow",
        "arbalest",
        "barbed_spear",
        "bow",
        "iron_axe",
        "spear",
        "club",
        "hatchet",
        "knife",
    ];

    extension(ScriptedPlayer player)
    {
        public bool IsUnderAttack => player.FindAttacker() is not null;

        /// <summary>Heals, and gets a sound weapon, furs, dressings and food besides the given items.</summary>
        public void PrepareForBattle(params (string Id, int Amount)[] items)
        {
            using var reservation = player.Reserve(items.Select(static item => item.Id));
            player.Obtain("bandage", (int)(100 - player.Health) / 18);
            player.Heal(85);
            foreach (var (id, cell) in ((string, string)[])[("fur_coat", "chest"), ("fur_trousers", "legs")])
                if (player.Character.TaggedEquip[cell].Stack?.Id != id)
                {
                    player.Obtain(id);
                    player.Equip(id, cell);
                }
            var blows = player
                .Character.Tools("weapon")
                .Where(static found => found.Tool.Id == "barbed_spear")
                .Sum(static found => found.Tool.Durability);
            player.Obtain([
                .. items,
                ("barbed_spear", player.Count("barbed_spear") + (blows < 45 ? 1 : 0)),
                ("bandage", 6),
                ("berries", 12),
            ]);
            player.Arm();
        }

        /// <summary>Chops or blasts a wall from the south, and keeps away from a charge while its fuse burns.</summary>
        public void BreakWall(int x, int y)
        {
            var location = player.Battle.Location;
            var wall = location.Builder.GetWallModel(x, y)!;
            var position = location.GetWorldPosition(wall);
            for (var attempt = 0; !wall.IsBroken; attempt++)
            {
                Assert.True(
                    attempt < 8 && player.TryApproachSafely(wall, position - Vector3.UnitZ * 0.8f),
                    $"The wall at {position} cannot be broken from {player.Character.Position}."
                );
                player.HoldUntil(Key.E, () => wall.IsBroken || IsMined() || player.IsUnderAttack);
                if (!IsMined())
                    continue;
                player.WalkTo(position - Vector3.UnitZ * 5.5f, 1);
                player.WaitUntil(() => wall.IsBroken, 5);
            }
            player.Wait(0.5);

            bool IsMined() => wall.GetValue<bool>(PropertyKeys.IsBombed);
        }

        /// <summary>Kills everything that is attacking the player.</summary>
        public void Defend()
        {
            while (player.FindAttacker() is { } attacker)
                player.Kill(attacker);
        }

        /// <summary>Kills all creatures with a tag, nearest first, and recovers between the fights.</summary>
        public void KillAll(string tag, Func<CharacterModel, bool>? filter = null)
        {
            while (
                player
                    .Battle.Location.Characters.Where(npc => !npc.IsDead && npc.AvatarDescription.Tags.Contains(tag))
                    .Where(filter ?? (static _ => true))
                    .MinBy(npc => player.GroundDistance(npc.Position))
                    is { } enemy
            )
            {
                player.Kill(enemy);
                player.LookAfterSelf();
            }
        }

        /// <summary>Chases a creature and attacks until it is dead, striking first at any enemy that comes between.</summary>
        public void Kill(CharacterModel enemy)
        {
            var deadline = player.World.Time.Now + 180;
            while (!enemy.IsDead)
            {
                player.WaitUntil(
                    () => player.World.Time.Now < deadline && !player.Character.IsDead,
                    0,
                    $"the {enemy.AvatarDescription.Id} at {enemy.Position} to die"
                );
                if (player.Health < 45)
                    player.Heal(70);
                player.Arm();
                var spot = enemy.Position;
                if (HasTarget())
                    player.Strike();
                else
                    player.TryWalkTo(
                        spot,
                        1,
                        () => enemy.IsDead || HasTarget() || enemy.Position.GroundDistance(spot) > 2
                    );
            }
            player.Note($"killed a {enemy.AvatarDescription.Id}");
            player.Wait(0.5);

            bool HasTarget() =>
                player.Character.EnemyTarget.Item is CharacterModel { IsDead: false } target
                && (target == enemy || IsAttacking(target))
                && !WeaponStrike.IsBlocked(player.Character.Position, target.Position);
        }

        /// <summary>Takes the best weapon in the bag in hand.</summary>
        public void Arm()
        {
            if (
                Weapons.FirstOrDefault(id => player.Count(id) > 0) is { } best
                && player.Character.WeaponStack?.Id != best
            )
                player.Equip(best, "weapon");
        }

        /// <summary>Holds the attack key for a few blows, or until the target changes.</summary>
        void Strike()
        {
            var (target, end) = ((CharacterModel)player.Character.EnemyTarget.Item!, player.World.Time.Now + 2.5);
            player.HoldUntil(
                Key.Space,
                () => target.IsDead || player.Character.EnemyTarget.Item != target || player.World.Time.Now > end
            );
        }

        CharacterModel? FindAttacker() =>
            player
                .Battle.Location.Characters.Where(npc =>
                    IsAttacking(npc)
                    && player.GroundDistance(npc.Position) < 12
                    && !WeaponStrike.IsBlocked(player.Character.Position, npc.Position)
                )
                .MinBy(npc => player.GroundDistance(npc.Position));
    }

    static bool IsAttacking(CharacterModel npc) =>
        npc is { IsDead: false, Attitude: Attitude.Aggressive }
        && (npc.TargetPlayer || npc.States["has_target"].Activated);
}
