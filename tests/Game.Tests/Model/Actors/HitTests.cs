/*
 * Checks what a hit does to a character, from health and credit through death to loot, and how
 * hits are built and measured for range. Hit applies the damage, and CheckAndMakeDrop then pays
 * the death reward and fills the loot; Harm does both in one call. Tests build a
 * CharacterDamageHit, apply it and compare health, recorded attacker, notes, reports and the
 * inventories rendered by Describe. Characters, items and the game itself come from the base
 * fixture.
 */
using System.Numerics;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Persistence;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Game.Tests.Model.Actors;

/// <summary>
/// The extra avatar is a wolf whose death reward is a note without text, which throws when awarded.
/// </summary>
public sealed class HitTests()
    : CharacterFixture(
        """{"avatar_extensions": {"cursed_wolf": {"base_id": "wolf", "death_reward": {"type": "note"} } } }"""
    )
{
    /// <summary>
    /// Builds a new hit on each read. The final 2 is the weapon state, chosen non-zero so that a
    /// recorded state can be told from the default 0.
    /// </summary>
    CharacterDamageHit SpearHit =>
        CharacterDamageHit.FromCharacter(
            Hero,
            Hero,
            DamageDeliveryKind.Weapon,
            "spear",
            new(1, 0, 0),
            Game.References.Weapons["spear"],
            2
        );

    /// <summary>
    /// Empty cells are skipped but the order of parts and cells is kept, so an expected string such
    /// as "bag: meat*3" also fixes where stacks lie. It serves both carried items and worn
    /// equipment.
    /// </summary>
    static string Describe(IInventories inventories) =>
        string.Join(
            ", ",
            inventories.InventoryParts.Select(part =>
                $"{part.Id}: "
                + string.Join(
                    ' ',
                    part.Cells.Where(cell => !cell.IsEmpty).Select(cell => $"{cell.Stack!.Id}*{cell.Stack.GetAmount()}")
                )
            )
        );

    /// <summary>
    /// The accepted amount is capped by current health, not by the distance to the floor: 20 health
    /// with a floor of 15 accepts 20 of 30 yet loses 5. Healing is reported uncapped, so -25 at 90
    /// health returns -25 although 10 points fit. Credit needs health to fall, which is why a hit
    /// at the floor and a heal leave no attacker. A lethal hit on 0.5 health reports 0 but still
    /// earns credit.
    /// </summary>
    [Theory]
    [InlineData(100, 0, 30, 70, 30, true)]
    [InlineData(20, 0, 30, 0, 20, true)]
    [InlineData(0.5, 0, 30, 0, 0, true)]
    [InlineData(20, 15, 30, 15, 20, true)]
    [InlineData(15, 15, 30, 15, 15, false)]
    [InlineData(40, 0, -25, 65, -25, false)]
    [InlineData(90, 0, -25, 100, -25, false)]
    public void HitClampsDamageAndRecordsAttacker(
        double health,
        int floor,
        int damage,
        int healthAfter,
        int accepted,
        bool isCredited
    )
    {
        Hero.Stat("health").SetAmount(health);
        Hero.Stat("min_health").SetAmount(floor);
        var wolf = Create("wolf", "7");
        var fangs = Game.References.Weapons["fangs"];
        var events = "";
        Hero.OnHit += (who, harm, position, weapon, state, avatar) => events += $"{harm} {weapon?.Id} {state} {avatar}";

        var hit = CharacterDamageHit.FromCharacter(wolf, Hero, DamageDeliveryKind.Weapon, "fangs", default, fangs, 1);
        Assert.Equal(accepted, Hero.Hit(damage, hit));
        Assert.Equal((healthAfter, healthAfter == 0), (Hero.Stat("health").GetAmount(), Hero.IsDead));
        // Listeners get the requested damage, before any clamping, so this compares with damage
        // and not with accepted.
        Assert.Equal($"{damage} fangs 1 wolf", events);
        Assert.Equal(isCredited ? wolf : null, Hero.LastHitCharacter);
        Assert.Equal(isCredited ? hit.Attribution : default, Hero.LastDamageAttribution);
        // The death time is the game clock at the killing hit and stays 0 for a survivor.
        Assert.Equal(healthAfter == 0 ? Game.Clock.Now : 0, Hero.DeathTs);
    }

    [Fact]
    public void BlockedHitStillRaisesEventAndAggression()
    {
        var wolf = Others.CreateAvatar("wolf", default, Game.Player)!;
        wolf.States.Activate("block_hits");
        var hits = 0;
        wolf.OnHit += (_, _, _, _, _, _) => hits++;
        // The block does not show in the return value: 30 comes back although health stays at 40.
        Assert.Equal(30, wolf.Hit(30, SpearHit));
        Assert.Equal((40, 1, 1), (wolf.Stat("health").GetAmount(), wolf.AggressionLevel, hits));
        // A blocked hit leaves no trace of its attacker, even though it raised the event and the
        // aggression.
        Assert.Equal((0, null), (wolf.LastHitState, wolf.LastHitCharacter));
    }

    [Fact]
    public void DeathRewardsOnceAndMovesItemsToLoot()
    {
        var wolf = Others.CreateAvatar("wolf", default, Game.Player)!;
        Wear(wolf, "backpack", "pack");
        Give(wolf, "letter");
        Give(wolf, "letter");
        Give(wolf, "letter");
        var drops = 0;
        wolf.OnMakeDrop += _ => drops++;

        wolf.Hit(40, SpearHit);
        // Hit kills but makes no drop, so the two stages can be checked apart.
        Assert.True(wolf.IsDead && !wolf.DropMade);
        wolf.CheckAndMakeDrop();
        // Striking the corpse again must neither pay nor drop a second time.
        wolf.Harm(40, SpearHit);
        Assert.Equal((1, "paid"), (drops, Game.Player.TakeNotes()));
        // The loot overflows three cells. The backpack's contents drop, the backpack itself does not.
        Assert.Equal("loot_16: meat*2 letter*1 letter*1, loot_24: letter*1 spear*1", Describe(wolf.Inventories));
        // The worn spear appears in the loot and also stays on the body, so the corpse keeps its
        // equipment.
        Assert.Equal("body: spear*1", Describe(wolf.Equip));

        // Raising health and killing again shows that the drop is remembered apart from health.
        // The empty notes rely on TakeNotes having drained the earlier "paid".
        wolf.Stat("health").SetAmount(10);
        wolf.Harm(10, SpearHit);
        Assert.Equal((1, ""), (drops, Game.Player.TakeNotes()));
    }

    [Fact]
    public void ThrowingDeathRewardDoesNotCostTheLoot()
    {
        var wolf = Others.CreateAvatar("cursed_wolf", default, Game.Player)!;
        wolf.Harm(40, SpearHit);
        // The loot is complete although the reward threw, and the exception ends up as one report.
        Assert.Equal("loot_16: meat*2 spear*1", Describe(wolf.Inventories));
        Assert.Single(Game.TakeReports());
    }

    /// <summary>Otherwise a reload could award the death a second time.</summary>
    [Fact]
    public void DeathWithoutLootMarksTheSave()
    {
        Hero.Hit(200, SpearHit);
        // Cleared after the killing hit, so that the check below can be met by CheckAndMakeDrop
        // alone.
        CryptoManager.Dirty = false;
        Hero.CheckAndMakeDrop();
        Assert.True(CryptoManager.Dirty);
    }

    [Fact]
    public void PlayerDropsNoLootOnDeath()
    {
        Give(Hero, "meat", 3);
        Hero.Harm(200, SpearHit);
        // The player's death reward is still paid, but the three pieces of meat stay in the bag.
        Assert.Equal(("mourned", "bag: meat*3"), (Game.Player.TakeNotes(), Describe(Hero.Inventories)));
    }

    [Fact]
    public void DropLootDoesNotMutateQuickSlotStack()
    {
        var raider = Create("hunter", "3");
        Give(raider, "arrow", 9);
        // Loot cells hold 10 arrows here, so 9 carried and 5 in the quick slot become 10 and 4.
        // Topping up the first cell from the slot's own stack would shrink it, and the body must
        // still show 5.
        raider.TaggedEquip["quick"].Add(Game.References.InventoryStacks["arrow"].CreateStack(5));
        raider.DropLoot(mainInventoryOnly: false);
        Assert.Equal(
            ("loot_16: arrow*10 arrow*4", "body: arrow*5"),
            (Describe(raider.Inventories), Describe(raider.Equip))
        );
    }

    [Theory]
    [InlineData("hunter", 0, DamageCreditSide.Mob)]
    [InlineData("hunter", 2, DamageCreditSide.Ally)]
    public void AttitudeSelectsCreditSide(string avatar, int attitude, DamageCreditSide side)
    {
        var other = Create(avatar, "5");
        other.Stat("attitude").SetAmount(attitude);
        var hit = CharacterDamageHit.FromCharacterWithoutRetaliationTarget(
            other,
            Hero,
            DamageDeliveryKind.Ability,
            "roar",
            default,
            null,
            0
        );
        Assert.Equal(
            new DamageAttribution("character_5", side, DamageActorKind.Npc, DamageDeliveryKind.Ability, "roar"),
            hit.Attribution
        );
        // The attribution still names the character, but no live reference to it is kept for
        // retaliation.
        Assert.Null(hit.LiveOriginator);
    }

    [Fact]
    public void WeaponHitRequiresMatchingPresentationWeapon()
    {
        var spear = Game.References.Weapons["spear"];
        // A weapon hit needs a weapon description whose id equals the given one: leaving it out
        // and passing the spear as "fangs" are both refused.
        Assert.Throws<ArgumentException>(() => CharacterDamageHit.Unowned(DamageDeliveryKind.Weapon, "spear", default));
        Assert.Throws<ArgumentException>(() =>
            CharacterDamageHit.Unowned(DamageDeliveryKind.Weapon, "fangs", default, spear)
        );
    }

    /// <summary>
    /// Distance is measured to the nearest face of the bounds, and the limit is inclusive. At
    /// distance 5 a half size of 2.5 leaves 2.5, within range 3, while 1.5 leaves 3.5 and misses.
    /// The second Bounds argument therefore has to be half the size.
    /// </summary>
    [Theory]
    [InlineData(5, 3, 2.5f, true)]
    [InlineData(5, 3, 1.5f, false)]
    [InlineData(3, 3, 0, true)]
    [InlineData(0, 0, 0, true)]
    public void LargeTargetIsInRangeAtItsBounds(float distance, float range, float halfSize, bool isReached)
    {
        var target = new Vector3(distance, 0, 0);
        Assert.Equal(
            isReached,
            AttackRangeCheck.IsTargetInRange(default, target, new Bounds(target, new Vector3(halfSize)), range)
        );
    }
}
