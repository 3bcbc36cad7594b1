/*
 * Gives the scripted player its combat skills, from gathering equipment before a battle to
 * breaking walls and killing enemies. The two long fights are loops that judge the situation
 * afresh on each pass: leave a blast, heal, choose a weapon, then strike or walk. Walks and blows
 * are kept short or end early on a change, so that the next pass can react. Targets, blast zones
 * and attackers are read from the live location each time, and deadlines count the world's time,
 * not real time.
 */
using System.Numerics;
using Emberhold.Game.Core.Geometry;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Combat.Attacks;
using Emberhold.Game.Model.Combat.Weapons;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Navigation;
using Emberhold.Platform.Scenes;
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

        // False at 0 health, at 60 or more, and when the quick slot is empty or holds anything but
        // these two items. Strike also stops on it, so that Kill can press the quick key on its
        // next pass.
        bool NeedsQuickHealing =>
            player.Health is > 0 and < 60
            && !player.IsHealing
            && player.Character.TaggedEquip["quick"].Stack?.Id is "bandage" or "poultice";

        /// <summary>Heals, and gets a sound weapon, furs, dressings and food besides the given items.</summary>
        public void PrepareForBattle(params (string Id, int Amount)[] items)
        {
            using var reservation = player.Reserve(items.Select(static item => item.Id));
            // The cast comes before the division, which then drops the remainder: 40 health asks
            // for 60 / 25 = 2 bandages, and 80 health asks for none.
            player.Obtain("bandage", (int)(100 - player.Health) / 25);
            player.Heal(85);
            foreach (var (id, cell) in ((string, string)[])[("fur_coat", "chest"), ("fur_trousers", "legs")])
                if (player.Character.TaggedEquip[cell].Stack?.Id != id)
                {
                    player.Obtain(id);
                    player.Equip(id, cell);
                }
            // Adds up the durability left on all barbed spears among the weapon tools. Two spears
            // with 20 and 15 left make 35, which is under 45, so the request below is for three
            // spears instead of two.
            var blows = player
                .Character.Tools("weapon")
                .Where(static found => found.Tool.Id == "barbed_spear")
                .Sum(static found => found.Tool.Durability);
            player.Obtain([
                .. items,
                ("barbed_spear", player.Count("barbed_spear") + (blows < 45 ? 1 : 0)),
                ("bandage", 10),
                ("berries", 12),
            ]);
            // Kill heals in mid-fight by using the quick slot, and does so only if it finds a
            // bandage or poultice there.
            if (player.CellsOf("bandage").Count > 0)
                player.Equip("bandage", "quick");
            player.Arm();
        }

        /// <summary>Chops or blasts a wall from the south, and keeps away from a charge while its fuse burns.</summary>
        public void BreakWall(int x, int y)
        {
            var location = player.Battle.Location;
            // Single throws unless exactly one wall has these coordinates, so a changed map fails
            // here and not later in the fight.
            var wall = location.Builder.Walls.Single(wall => (wall.X, wall.Y) == (x, y));
            var position = location.GetWorldPosition(wall);
            for (var attempt = 0; !wall.IsBroken; attempt++)
            {
                // The last blow can land after a fight has begun.
                Assert.True(
                    attempt < 8 && (player.TryApproachSafely(wall, position - Vector3.UnitZ * 0.8f) || wall.IsBroken),
                    $"The wall at {position} cannot be broken from {player.Character.Position}."
                );
                // The hold ends in one of three ways. A broken wall ends the loop, a burning
                // charge leads to the retreat below, and an attack starts another pass, of which
                // there are at most eight.
                player.HoldUntil(Key.E, () => wall.IsBroken || IsMined() || player.IsUnderAttack);
                if (!IsMined())
                    continue;
                // South is towards negative Z. The player goes from 0.8 to about 5.5 units away
                // from the wall before waiting for the blast.
                player.WalkTo(position - Vector3.UnitZ * 5.5f, 1);
                player.WaitUntil(() => wall.IsBroken, 5);
            }
            player.Wait(0.5);

            bool IsMined() => wall.GetValue<bool>(PropertyKeys.IsBombed);
        }

        /// <summary>Kills everything that is attacking the player.</summary>
        public void Defend()
        {
            // The attacker is looked up again after each kill, so one that joins late is fought
            // too.
            while (player.FindAttacker() is { } attacker)
                player.Kill(attacker);
        }

        /// <summary>Kills all creatures with a tag, nearest first, and recovers between the fights.</summary>
        public void KillAll(string tag, Func<CharacterModel, bool>? filter = null)
        {
            // The search runs again after each fight because both the player and the creatures
            // have moved, so the nearest one may have changed.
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

        /// <summary>
        /// Chases a creature and attacks until it is dead, striking first at any enemy that comes between. Prey that reaches
        /// the location's exit gets away.
        /// </summary>
        public void Kill(CharacterModel enemy)
        {
            var (deadline, wounds) = (player.World.Time.Now + 180, new List<string>());
            // Each hit is recorded as damage and weapon id, so that the timeout message and the
            // closing note show what hurt the player.
            player.Character.OnHit += OnHit;
            // Boars that run from a lost siege leave the location.
            while (!enemy.IsDead && player.Battle.Location.Characters.Contains(enemy))
            {
                // With zero seconds to wait, this serves as a check on each pass that the player
                // lives and that the 180 seconds are not used up.
                player.WaitUntil(
                    () => player.World.Time.Now < deadline && !player.Character.IsDead,
                    0,
                    $"the {enemy.AvatarDescription.Id} at {enemy.Position} to die; took {string.Join(", ", wounds)}"
                );
                // Leaving a blast comes before healing, and healing before attacking, because the
                // later steps can keep the player in one place.
                player.Dodge();
                if (player.NeedsQuickHealing)
                    player.Press(Key.Q);
                if (player.Health < 40)
                    player.DressWounds(70);
                player.Arm();
                // Keeps the place where the enemy stood when the walk began. Once it is more than
                // 2 units from there, the walk stops and the next pass aims at its new position.
                var spot = enemy.Position;
                if (HasTarget())
                    player.Strike();
                else if (enemy.AvatarDescription.Tags.Contains("prey") && player.IsNearExit(spot))
                    break;
                else
                    player.TryWalkTo(
                        spot,
                        1,
                        () => enemy.IsDead || HasTarget() || enemy.Position.GroundDistance(spot) > 2
                    );
            }
            player.Character.OnHit -= OnHit;
            player.Note(
                $"{(enemy.IsDead ? "killed" : "lost")} a {enemy.AvatarDescription.Id}; took {string.Join(", ", wounds)}"
            );
            // A blast announced during the fight can still be due after the enemy is dead.
            player.Dodge();

            void OnHit(
                CharacterModel _,
                int damage,
                Vector3 source,
                WeaponDescription? weapon,
                int state,
                string avatarId
            ) => wounds.Add($"{damage} {weapon?.Id}");

            // Accepts the chosen enemy or any other that is attacking, if no obstacle lies
            // between. With an attack range of 1.5, a target counts within 1.8 units, or within
            // 5.4 if it is aggressive.
            bool HasTarget() =>
                player.Character.EnemyTarget.Item is CharacterModel { IsDead: false } target
                && (target == enemy || IsAttacking(target))
                // A loaded belt crossbow marks targets that the attack key neither hits nor approaches.
                && player.GroundDistance(target.Position)
                    < Math.Max(
                        player.Character.GetAttackRange() + 0.3f,
                        target.Attitude == Attitude.Aggressive ? 5.4f : 0
                    )
                && !WeaponStrike.IsBlocked(player.Character.Position, target.Position);
        }

        /// <summary>
        /// Sets Mother Stump on fire whenever her bark is dry, strikes while it burns, and otherwise steps out of the red
        /// circles and kills her brood.
        /// </summary>
        public void BurnMotherStump()
        {
            var stump = player.Battle.Location.Characters.Single(static npc =>
                npc.AvatarDescription.Id == "mother_stump"
            );
            var (start, deadline, fires) = (player.World.Time.Now, player.World.Time.Now + 900, 0);
            while (!stump.IsDead)
            {
                player.WaitUntil(
                    () => player.World.Time.Now < deadline && !player.Character.IsDead,
                    0,
                    $"Mother Stump to die; {stump.Stats["health"].GetAmount()} health left after {fires} fires"
                );
                player.Dodge();
                if (player.Health < 50)
                    player.DressWounds(75);
                // While "block_hits" is active, blows are useless and the branches below apply in
                // order: kill attackers, wait out "soaked", use the torch if no pots are left,
                // throw from the right distance, or walk to that distance. Once it is inactive,
                // the last branch attacks.
                var isOpen = !stump.States["block_hits"].Activated;
                if (!isOpen && player.FindAttacker() is { } pod)
                    player.Kill(pod);
                else if (!isOpen && stump.States["soaked"].Activated)
                    player.Wait(0.1);
                else if (!isOpen && player.Count("pitch_pot") == 0)
                {
                    // The torch is not in the Weapons list, so Arm puts a real weapon back in hand
                    // as soon as the stump can be hurt.
                    if (player.Character.WeaponStack?.Id != "torch")
                        player.Equip("torch", "weapon");
                    Approach(1.2f);
                    if (player.Character.EnemyTarget.Item == stump)
                        player.Strike();
                }
                else if (!isOpen && player.GroundDistance(stump.Position) is > 3.4f and < 6)
                {
                    // The pot takes the place of any bandage in the quick slot. NeedsQuickHealing
                    // is then false, so Kill does not throw a pot when it means to heal, and
                    // wounds are left to DressWounds.
                    if (player.Character.TaggedEquip["quick"].Stack?.Id != "pitch_pot")
                        player.Equip("pitch_pot", "quick");
                    // A throw roots the player for longer than a pod flies.
                    player.WaitUntil(() => !player.Announced.OfType<BombardierWeaponAttackLocationAction>().Any());
                    player.Press(Key.Q);
                    player.Wait(1);
                    fires++;
                }
                else if (!isOpen)
                    player.TryWalkTo(
                        stump.Position + (player.Character.Position - stump.Position).Normalized() * 4.6f,
                        0.5f,
                        () => player.IsInBlast(player.Character.Position)
                    );
                else
                {
                    player.Arm();
                    if (player.Character.EnemyTarget.Item == stump)
                        player.Strike();
                    else
                        Approach(1.2f);
                }
            }
            player.Note($"burnt Mother Stump in {player.World.Time.Now - start:0} s with {fires} pots");

            // Stops early once the stump is targeted, or when a blast threatens, which the next
            // pass dodges.
            void Approach(float distance) =>
                player.TryWalkTo(
                    stump.Position,
                    distance,
                    () => player.Character.EnemyTarget.Item == stump || player.IsInBlast(player.Character.Position)
                );
        }

        /// <summary>Equips the best weapon in the bag.</summary>
        public void Arm()
        {
            // With none of the listed weapons in the bag, the search gives null and the current
            // weapon stays. A spear in hand gives way to a bow, which stands earlier in the list.
            if (
                Weapons.FirstOrDefault(id => player.Count(id) > 0) is { } best
                && player.Character.WeaponStack?.Id != best
            )
                player.Equip(best, "weapon");
        }

        /// <summary>Holds the attack key for a few blows, or until the target changes.</summary>
        void Strike()
        {
            // Callers must first check that a character is targeted, since a null target would
            // fail in the condition below. The limit of 2.5 seconds returns control to their
            // loops, which check health and deadlines.
            var (target, end) = ((CharacterModel)player.Character.EnemyTarget.Item!, player.World.Time.Now + 2.5);
            player.HoldUntil(
                Key.Space,
                () =>
                    target.IsDead
                    || player.Character.EnemyTarget.Item != target
                    || player.World.Time.Now > end
                    || player.NeedsQuickHealing
                    || player.IsInBlast(player.Character.Position)
            );
        }

        /// <summary>Steps to the nearest place that no blast will reach, and waits there while the old one is unsafe.</summary>
        void Dodge()
        {
            var start = player.Character.Position;
            if (!player.IsInBlast(start))
                return;
            // Tries eight directions on rings 1 to 7 units away, nearest ring first. The query is
            // lazy, so it stops at the first good point. The margin of 0.4 exceeds the walk's
            // tolerance of 0.25, so stopping a little short is still outside the blast.
            var refuges =
                from distance in Enumerable.Range(1, 7)
                from step in Enumerable.Range(0, 8)
                let point = start + Angles.Direction(step * 45) * distance
                where !player.IsInBlast(point, margin: 0.4f) && !WeaponStrike.IsBlocked(start, point)
                select point;
            // If no refuge is found, the target is the starting point itself.
            player.TryWalkTo(refuges.FirstOrDefault(start), 0.25f, () => !player.IsInBlast(start));
            // Waits for the old place to clear, but gives up at once if the player's present place
            // is in a blast, so that the caller can dodge again.
            player.WaitUntil(() => !player.IsInBlast(start) || player.IsInBlast(player.Character.Position), 10);
        }

        /// <summary>Attacks that are about to strike, with zones marked on the ground.</summary>
        IEnumerable<IWeaponAttackLocationAction> Announced =>
            player
                .Battle.Location.Actions.Current.OfType<IWeaponAttackLocationAction>()
                .Where(attack => !attack.CastCompleted && attack.Character != player.Character);

        /// <summary>Checks a point against the lit powder kegs and the red zones on the ground.</summary>
        bool IsInBlast(Vector3 point, float margin = 0)
        {
            // Kegs count only while "block_hits" is active on them. A margin of 0.4 widens their
            // radius from 4.5 to 4.9 and the clearance around marked zones from 0.3 to 0.7.
            var location = player.Battle.Location;
            return location.Characters.Any(keg =>
                    keg is { IsDead: false, AvatarDescription.Id: "powder_keg" }
                    && keg.States["block_hits"].Activated
                    && keg.Position.GroundDistance(point) < 4.5f + margin
                ) || player.Announced.Any(attack => attack.Endangers(point, 0.3f + margin));
        }

        // Gives the nearest attacker within 12 units, or null. The path search comes last, so it
        // runs only for those that pass the cheaper tests.
        CharacterModel? FindAttacker() =>
            player
                .Battle.Location.Characters.Where(npc =>
                    IsAttacking(npc)
                    && player.GroundDistance(npc.Position) < 12
                    && !WeaponStrike.IsBlocked(player.Character.Position, npc.Position)
                    && player.CanReach(npc.Position)
                )
                .MinBy(npc => player.GroundDistance(npc.Position));

        /// <summary>False for an enemy that is only seen through a window.</summary>
        bool CanReach(Vector3 point)
        {
            var path = new NavigationPath();
            player.World.Navigation.FindPath(player.Character.Position, point, path);
            // Anything closer than 2.5 units counts as reachable whatever the path. Otherwise the
            // path must have a last corner within 0.7 of the point, so an empty path or one that
            // stops short gives false.
            return player.GroundDistance(point) < 2.5f
                || path.Corners is [.., var end] && end.GroundDistance(point) < 0.7f;
        }
    }

    /// <summary>
    /// An aggressive npc that is not targeting the player still counts while its "fighting" state
    /// is active.
    /// </summary>
    static bool IsAttacking(CharacterModel npc) =>
        npc is { IsDead: false, Attitude: Attitude.Aggressive }
        && (npc.TargetPlayer || npc.States["fighting"].Activated);
}
