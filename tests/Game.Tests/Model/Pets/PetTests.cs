/*
 * Checks pets as inventory items: saving and copying, learning perks, the rewards tied to a
 * kennel's cells, the amounts a workbench reads from its pets, and the choice of a colour. Stacks
 * are created from the descriptions in the game content, with or without saved data. Rewards of
 * type "note" write to the player's notes, which makes the order of perk and cell effects visible,
 * while problems are counted through the game's reports.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Amounts;
using Emberhold.Game.Model.Pets;
using Xunit;

namespace Emberhold.Game.Tests.Model.Pets;

public sealed class PetTests : IDisposable
{
    /// <summary>
    /// The kennel has two cells. Both take stacks tagged "pet", but "hunter" also demands the
    /// "scent" perk, turns the equip behaviour off and has no rewards of its own. Among the
    /// colours, 3 has no value, 6 a valid one and 7 a text that is no colour, and yet all three ids
    /// count as known.
    /// </summary>
    readonly TestGame game = new(
        """
        {
            "pet_perks": {"scent": {
                "apply_reward": {"type": "note", "text": "smells"}, "cancel_reward": {"type": "note", "text": "forgets"}
            }},
            "pet_colors_view": {"3": {}, "6": {"color": "#ff8000"}, "7": {"color": "no colour"}},
            "inventories": {"kennel": {"cells": {
                "any": {"type": "pet", "tag": "pet", "add_reward": {"type": "note", "text": "barks"},
                    "clear_reward": {"type": "note", "text": "whines"}},
                "hunter": {"type": "pet", "tag": "pet", "perk": "scent", "use_behaviour": false}
            }}},
            "inventory_stacks": {
                "dog": {"type": "pet", "tags": ["pet"], "breed": "husky", "consumption": 2.5},
                "puppy": {"type": "child_pet", "tags": ["pet"], "breed": "spitz",
                    "growth_points": {"type": "limited_resource", "max_amount": 10}},
                "basket": {"type": "pet_box", "gender_amount": {"type": "single"}, "rank_amount": {"type": "single"},
                    "max_rank_amount": {"type": "single"}}
            },
            "items": {
                "dog": {"type": "equip", "equip_behaviour": {"type": "pet_perks"}},
                "puppy": {"type": "equip", "equip_behaviour": {"type": "pet_perks"}}
            }
        }
        """
    );

    public void Dispose() => game.Dispose();

    [Theory]
    [InlineData("dog", """{"color":"6","gender":1,"rank":1,"name":"Ulf","perks":["scent","scent"]}""")]
    [InlineData("dog", """{"color":"","gender":0,"rank":0,"name":""}""")]
    [InlineData(
        "puppy",
        """{"parent_colors":["3","6"],"growth_points":{"amount":4,"boost":2},"max_rank":3,"color":"3","gender":0,"rank":0,"name":""}"""
    )]
    [InlineData("basket", """{"color":"3","gender":1,"rank":2,"max_rank":4}""")]
    public void ACopyAndASavedOneAreTheSame(string id, string saved)
    {
        var stack = game.References.InventoryStacks[id].CreateStack(JsonReader.ReadNode(saved));
        // Compares exact text, so the order of fields matters and an empty perk list must be left
        // out, as in the second dog. Perks that occur twice in saved data are kept as they are.
        Assert.Equal(saved, stack.ToSavedText());
        Assert.Equal(saved, stack.Clone().ToSavedText());
    }

    [Fact]
    public void LearnsOnePerkMoreThanItsRank()
    {
        // At rank 0 there is room for one perk, so "speed" is silently ignored. Raising the rank
        // to 1 makes room for the second, but does not bring back the refused one: it has to be
        // added again.
        var dog = Create<PetInventoryStack>("dog");
        dog.AddPerk("scent");
        dog.AddPerk("speed");
        Assert.Equal(["scent"], dog.Perks);
        dog.Rank = 1;
        dog.AddPerk("speed");
        Assert.Equal(["scent", "speed"], dog.Perks);
    }

    [Theory]
    [InlineData("workbench_inventory_pets_consumption", 5)]
    [InlineData("pet_perks_count", 2)]
    public void WorkbenchesKnowTheirPets(string amount, double expected)
    {
        var kennel = new Emberhold.Game.Model.Inventories.Inventories(
            game.Player,
            JsonReader.ReadNode("""{"0": {"id": "kennel"}}""")
        );
        kennel.Add(
            game.References.InventoryStacks["dog"].CreateStack(JsonReader.ReadNode("""{"perks": ["scent", "scent"]}"""))
        );
        // A clone is added because each of the two cells should hold a dog of its own. Two dogs at
        // 2.5 each give the expected consumption of 5. Between them they hold four perk entries,
        // but the perk count must be 2.
        kennel.Add(kennel.InventoryParts[0].Cells[0].Stack!.Clone());
        // The name used here has to match the "inventories" argument, through which the amounts
        // find the kennel on the workbench, a role the player takes in this test.
        game.Player.Add("inventories", kennel);
        var arguments = new Arguments { ["workbench"] = game.Player, ["inventories"] = "inventories" };
        var node = new DataNode { ["type"] = amount, ["stack_tag"] = "pet" };
        Assert.Equal(expected, Description.BuildTypedDescription<IAmount>(node).Generate(game.Player, arguments));
    }

    [Fact]
    public void HelpsAsLongAsItGoesAlong()
    {
        var kennel = new Emberhold.Game.Model.Inventories.Inventories(
            game.Player,
            JsonReader.ReadNode("""{"0": {"id": "kennel"}}""")
        );
        var dog = Create<PetInventoryStack>("dog");
        // Without a perk, just the "any" cell accepts the dog. Learning "scent" opens the "hunter"
        // cell as well.
        Assert.Equal(1, kennel.CellsCount(dog));
        dog.AddPerk("scent");
        Assert.Equal(2, kennel.CellsCount(dog));

        kennel.Add(dog);
        kennel.Add(dog);
        kennel.ClearCells();
        // On entering, the perk is applied before the cell's own reward; on clearing, the cell's
        // reward comes first and the perk is cancelled last. The second Add leaves no note, so the
        // perk is not applied twice.
        Assert.Equal("smells barks whines forgets", game.Player.TakeNotes());

        // What still grows has no perks to help with.
        kennel.Add(Create<ChildPetInventoryStack>("puppy"));
        Assert.Equal("barks", game.Player.TakeNotes());
    }

    [Theory]
    [InlineData("dog", """{"color": "7"}""", "7")]
    [InlineData("dog", """{"color": "x"}""", "6")]
    [InlineData("puppy", """{"color": "x", "parent_colors": ["y", "7"]}""", "7")]
    [InlineData("puppy", "{}", "3")]
    public void AnUnknownColourIsReplacedAndReported(string id, string saved, string expected)
    {
        var pet = (IPetInventoryStackBase)game.References.InventoryStacks[id].CreateStack(JsonReader.ReadNode(saved));
        var color = pet.Color;
        // The id "7" is accepted although its value is not a colour, because what counts is
        // whether the id exists. The puppy with the unknown "x" takes the first of its parents'
        // colours that is known, skipping "y" for "7".
        Assert.Equal(expected, PetColorResolver.ResolveRuntimeColorView(game.References.PetColorsView, pet, "test").Id);
        // Resolving yields a view for display and must not write the replacement back to the pet,
        // or the next save would lose the stored value.
        Assert.Equal(color, pet.Color);
        // One report is expected when a replacement was needed and none when the pet's own colour
        // was used.
        Assert.Equal(color == expected ? 0 : 1, game.TakeReports().Count);
    }

    /// <summary>
    /// Creates the stack without saved data. The cast fails the test at once if the description
    /// builds another class than the one asked for.
    /// </summary>
    T Create<T>(string id) => (T)game.References.InventoryStacks[id].CreateStack();
}
