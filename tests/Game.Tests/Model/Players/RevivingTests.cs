/*
 * Follows a character through death and revival and checks where its items and looks end up. The
 * tests load a player with chosen transfer requirements, fill the character, kill it with 1000
 * harm and call ReviveCharacter, which puts a new character in player.Character. The earlier
 * reference then serves as the corpse, so it has to be kept before reviving.
 */
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Items.Storage;
using Xunit;

namespace Emberhold.Game.Tests.Model.Players;

public sealed class RevivingTests
{
    /// <summary>
    /// Totals are summed by item id across the given inventories, so moving, splitting or merging
    /// stacks makes no difference, but a lost or doubled item does.
    /// </summary>
    static Dictionary<string, int> Count(params IInventories[] inventories) =>
        inventories
            .SelectMany(inventory => inventory.Cells)
            .Where(cell => !cell.IsEmpty)
            .GroupBy(cell => cell.Stack!.Id)
            .ToDictionary(group => group.Key, group => group.Sum(cell => cell.Stack!.GetAmount()));

    /// <summary>Covers each combination of transfer rules, with and without a reload while dead.</summary>
    [Theory]
    [InlineData(true, true, false)]
    [InlineData(true, false, false)]
    [InlineData(false, true, false)]
    [InlineData(false, false, false)]
    [InlineData(true, true, true)]
    [InlineData(true, false, true)]
    [InlineData(false, false, true)]
    public void EveryItemEndsUpOnRevivedCharacterOrCorpse(bool keepsEquip, bool keepsInventory, bool isReloaded)
    {
        using var game = new TestGame(
            GameContent.With(
                $$"""
                {"requirements": {
                    "transfer_equip_on_death_requirement": {"type": "{{(keepsEquip ? "true" : "false")}}"},
                    "transfer_inventory_on_death_requirement": {"type": "{{(keepsInventory ? "true" : "false")}}"}
                } }
                """
            )
        );
        var player = game.LoadPlayer();
        var old = player.Character;
        // The backpack goes on before the filling starts, so that the cells it brings are filled
        // as well.
        old.TaggedEquip["backpack"].Add(game.References.InventoryStacks["backpack"].CreateStack(1));
        string[] items = ["wood", "stone", "hide", "rope", "cloth", "torch", "hatchet", "satchel"];
        // Runs until no cell is free, cycling through eight different items, so that a transfer
        // which drops or overwrites something shows up in the totals.
        for (var i = 0; old.Inventories.FreeCellsCount() > 0; i++)
            old.Inventories.Add(game.References.InventoryStacks[items[i % items.Length]].CreateStack(20));
        var before = Count(old.Inventories, old.Equip);

        old.Harm(1000, CharacterDamageHit.Unowned(DamageDeliveryKind.Trap, "pit", default));
        if (isReloaded)
        {
            // Loading builds new objects. The character must be fetched again, or the assertions
            // would look at one that the revival never touched.
            player = game.LoadPlayer(player.ToSavedText());
            old = player.Character;
        }
        player.ReviveCharacter();

        var revived = player.Character;
        Assert.False(revived.IsDead);
        Assert.Equal(keepsEquip, !revived.Equip.IsEmpty);
        // The inventory follows only if the equipment does too. With keepsInventory alone, the
        // revived character starts empty and the corpse holds the items.
        Assert.Equal(keepsEquip && keepsInventory, !revived.Inventories.IsEmpty);
        // The corpse goes on showing its chest piece even when the equipment has moved to the
        // revived character. When it has not moved, the worn items must also appear in the
        // corpse's inventories for the totals to match.
        Assert.False(old.TaggedEquip["chest"].IsEmpty);
        // The corpse's equipment is only visual and is not counted.
        Assert.Equal(
            before.OrderBy(item => item.Key),
            Count(revived.Inventories, revived.Equip, old.Inventories).OrderBy(item => item.Key)
        );
    }

    [Fact]
    public void WhatBreaksByDyingIsGoneAndABrokenBackpackLeavesItsContents()
    {
        // Equipment is set to be transferred, but with a transfer_equip_modifier of 1 neither the
        // backpack nor the mittens survive it.
        using var game = new TestGame(
            GameContent.With(
                """
                {
                    "inventory_stacks": {"backpack": {"type": "durability", "max_durability": 10, "tags": ["backpack"]}},
                    "amounts": {"transfer_equip_modifier": {"type": "single", "amount": 1}},
                    "requirements": {
                        "transfer_equip_on_death_requirement": {"type": "true"},
                        "transfer_inventory_on_death_requirement": {"type": "false"}
                    }
                }
                """
            )
        );
        var player = game.LoadPlayer();
        var old = player.Character;
        old.TaggedEquip["backpack"].Add(game.References.InventoryStacks["backpack"].CreateStack(1));
        // The wood is placed in the second inventory part, which relies on the backpack having
        // been put on in the step before.
        old.Inventories.InventoryParts[1].Cells[0].Add(game.References.InventoryStacks["wood"].CreateStack(7));
        old.TaggedEquip["hands"].Add(game.References.InventoryStacks["fur_mittens"].CreateStack(1));
        old.Harm(1000, CharacterDamageHit.Unowned(DamageDeliveryKind.Trap, "pit", default));
        player.ReviveCharacter();
        // The wood must remain with the corpse: it can neither vanish with the backpack nor follow
        // the character.
        Assert.Equal(
            (true, 7),
            (player.Character.TaggedEquip["backpack"].IsEmpty, old.Inventories.StackAmount("wood"))
        );
        Assert.True(player.Character.TaggedEquip["hands"].IsEmpty);
    }

    [Fact]
    public void RevivedCharacterLooksTheSameAndIsNotYetHealthy()
    {
        using var game = new TestGame(GameContent.With());
        var player = game.LoadPlayer();
        player.Character.Stats["hair"].SetAmount(2);
        player.Character.Harm(1000, CharacterDamageHit.Unowned(DamageDeliveryKind.Trap, "pit", default));
        player.ReviveCharacter();
        // The hair value is carried over from the dead character, while health is set anew to 80,
        // since the old value had just been reduced by 1000.
        Assert.Equal(
            (2, 80),
            (player.Character.Stats["hair"].GetAmount(), player.Character.Stats["health"].GetAmount())
        );
    }
}
