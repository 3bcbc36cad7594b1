/*
 * Checks pets as inventory stacks: their saved state, perks, colours and boxes, and the rules that
 * read or change them in a workbench. Stacks are created from the small game description below and
 * placed in a kennel inventory, which accepts them by tag and perk. Rules find that kennel through
 * arguments naming the workbench entity and the key of its inventories, so a test has to register
 * it on the player first. Results are read back from the cell, the player's notes and the
 * collected reports.
 */
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors.Pets;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Model.Rules.Amounts;
using Xunit;

namespace Emberhold.Game.Tests.Model.Actors.Pets;

public sealed class PetTests : IDisposable
{
    /// <summary>
    /// Both kennel cells take pets, but the second also demands the scent perk and switches equip
    /// behaviour off. Colour 7 is a known id whose text is no valid colour, so it separates looking
    /// up an id from parsing a colour.
    /// </summary>
    readonly TestGame game = new(
        """
        {
            "pet_perks": {"scent": {
                "apply_reward": {"type": "note", "text": "smells"}, "cancel_reward": {"type": "note", "text": "forgets"}
            }},
            "pet_colors_view": {"3": {}, "6": {"color": "#ff8000"}, "7": {"color": "no colour"}},
            "inventories": {"bag": {"cells": {"0": {"type": "simple"}}}, "kennel": {"cells": {
                "any": {"type": "pet", "tag": "pet", "add_reward": {"type": "note", "text": "barks"},
                    "clear_reward": {"type": "note", "text": "whines"}},
                "hunter": {"type": "pet", "tag": "pet", "perk": "scent", "use_behaviour": false}
            }}},
            "inventory_stacks": {
                "dog": {"type": "pet", "tags": ["pet"], "breed": "husky", "consumption": 2.5},
                "puppy": {"type": "child_pet", "tags": ["pet"], "breed": "spitz",
                    "growth_points": {"type": "limited_resource", "max_amount": 10}},
                "basket": {"type": "pet_box", "stack": "dog", "gender_amount": {"type": "single"}, "rank_amount": {"type": "single"},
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
    public void CloneAndSavePreserveState(string id, string saved)
    {
        var stack = game.References.InventoryStacks[id].CreateStack(JsonReader.ReadNode(saved));
        Assert.Equal(saved, stack.ToSavedText());
        // Comparing saved text covers every serialized field at once, including an empty colour, a
        // repeated perk and a puppy's growth boost.
        Assert.Equal(saved, stack.Clone().ToSavedText());
    }

    [Fact]
    public void LearnsOnePerkMoreThanItsRank()
    {
        var dog = Create<PetInventoryStack>("dog");
        dog.AddPerk("scent");
        // At rank 0 there is room for one perk, so this second one is ignored without an
        // exception.
        dog.AddPerk("speed");
        Assert.Equal(["scent"], dog.Perks);
        dog.Rank = 1;
        dog.AddPerk("speed");
        Assert.Equal(["scent", "speed"], dog.Perks);
    }

    [Theory]
    [InlineData("workbench_inventory_pets_consumption", 5)]
    [InlineData("pet_perks_count", 2)]
    public void AmountsReadPetsInAWorkbench(string amount, double expected)
    {
        var kennel = Kennel();
        kennel.Add(
            game.References.InventoryStacks["dog"].CreateStack(JsonReader.ReadNode("""{"perks": ["scent", "scent"]}"""))
        );
        // The first cell is taken, so the clone depends on its scent perk to fit the second one.
        kennel.Add(kennel.InventoryParts[0].Cells[0].Stack!.Clone());
        game.Player.Add("inventories", kennel);
        // The player stands in as the workbench, and the string is the key under which the kennel
        // was added to it.
        var arguments = new Arguments { ["workbench"] = game.Player, ["inventories"] = "inventories" };
        var node = new DataNode { ["type"] = amount, ["stack_tag"] = "pet" };
        // Two dogs consuming 2.5 each give 5. The perk count is 2 although the data of the two
        // dogs lists four entries.
        Assert.Equal(expected, Description.BuildTypedDescription<IAmount>(node).Generate(game.Player, arguments));
    }

    [Theory]
    [InlineData("dog", """{"type": "add_pet_perk", "perk": "scent"}""", "3", "scent scent", 0)]
    [InlineData("dog", """{"type": "pet_color", "color": "7"}""", "7", "scent", 0)]
    [InlineData("dog", """{"type": "pet_color", "color": "x"}""", "6", "scent", 1)]
    [InlineData("puppy", """{"type": "child_pet_color", "color": "x"}""", "3", "scent 7 7", 1)]
    [InlineData("puppy", """{"type": "child_pet_argument_color", "color_argument": "color"}""", "3", "scent 7 6", 0)]
    [InlineData("", """{"type": "pet_color", "color": "x"}""", null, null, 0)]
    public void RewardsModifyThePetInAWorkbenchCell(string id, string json, string? color, string? traits, int reports)
    {
        // The same state is loaded for dogs and puppies. The parent colours can be seen on a puppy
        // alone.
        const string State = """{"color": "3", "rank": 1, "perks": ["scent"], "parent_colors": ["7"]}""";
        var kennel = game.Player.Add("inventories", Kennel());
        // An empty id leaves the cell empty, which covers rewards that find no pet: they change
        // nothing and report nothing.
        if (id != "")
            kennel.Add(game.References.InventoryStacks[id].CreateStack(JsonReader.ReadNode(State)));
        var arguments = new Arguments
        {
            ["workbench"] = game.Player,
            ["inventories"] = "inventories",
            ["inventory_part"] = 0,
            ["cell_index"] = 0,
            ["color"] = "6",
        };

        var reward = Description.BuildTypedDescription<IReward>(JsonReader.ReadNode(json));
        // The result carries the reward's own type even when there is no pet or the colour is
        // unknown.
        Assert.Equal(reward.Type, reward.Award(game.Player, arguments).Type);

        var pet = (IPetInventoryStackBase?)kennel.InventoryParts[0].Cells[0].Stack;
        var parents = (pet as ChildPetInventoryStack)?.ParentColors ?? [];
        // Traits are the perks followed by the parent colours. A puppy's colour rewards leave its
        // own colour at 3 and append a parent colour: the unknown x is replaced by 7, giving
        // "scent 7 7", while the argument colour gives "scent 7 6".
        Assert.Equal((color, traits), (pet?.Color, pet is null ? null : string.Join(' ', [.. pet.Perks, .. parents])));
        Assert.Equal(reports, game.TakeReports().Count);
    }

    [Theory]
    [InlineData("""{"type": "create_pet_box", "stack": "basket"}""", true, "7 1 2 3")]
    [InlineData("""{"type": "create_pet_box", "stack": "basket"}""", false, "6 0 0 0")]
    [InlineData(
        """{"type": "custom_create_pet_box", "stack": "basket", "color": "3", "gender": 1, "rank": 4, "max_rank": 5}""",
        true,
        "3 1 4 5"
    )]
    public void RewardCreatesPetBox(string json, bool hasArguments, string expected)
    {
        var bag = new Inventories(game.Player, JsonReader.ReadNode("""{"0": {"id": "bag"}}"""));
        game.Player.Add("inventories", bag);
        var arguments = new Arguments
        {
            ["color"] = "7",
            ["gender"] = 1.9,
            ["rank"] = 2,
            ["max_rank"] = 3,
        };
        Description
            .BuildTypedDescription<IReward>(JsonReader.ReadNode(json))
            .Award(game.Player, hasArguments ? arguments : Arguments.None);
        var box = Assert.Single(bag.GetStacksById<PetBoxInventoryStack>("basket"));
        // Without arguments the box falls back to colour 6 and zeros. In the custom reward, the
        // values written in its data win over the arguments.
        Assert.Equal(expected, $"{box.Color} {box.Gender} {box.Rank} {box.MaxRank}");
    }

    [Fact]
    public void PerksApplyWhileThePetIsEquipped()
    {
        var kennel = Kennel();
        var dog = Create<PetInventoryStack>("dog");
        // Without the perk one kennel cell accepts the dog; with scent the second does too.
        Assert.Equal(1, kennel.CellsCount(dog));
        dog.AddPerk("scent");
        Assert.Equal(2, kennel.CellsCount(dog));

        kennel.Add(dog);
        // This copy lands in the second cell, which has no rewards and no equip behaviour, so it
        // adds no notes.
        kennel.Add(dog);
        kennel.ClearCells();
        // Perks are applied before the cell's add reward and cancelled after its clear reward, so
        // the two wrap each other.
        Assert.Equal("smells barks whines forgets", game.Player.TakeNotes());

        // Young pets grant no perks.
        kennel.Add(Create<ChildPetInventoryStack>("puppy"));
        Assert.Equal("barks", game.Player.TakeNotes());
    }

    /// <summary>
    /// A dog with an unknown colour gets view 6, while a puppy takes its first known parent colour:
    /// y is skipped and 7 is used.
    /// </summary>
    [Theory]
    [InlineData("dog", """{"color": "7"}""", "7")]
    [InlineData("dog", """{"color": "x"}""", "6")]
    [InlineData("puppy", """{"color": "x", "parent_colors": ["y", "7"]}""", "7")]
    [InlineData("puppy", "{}", "3")]
    public void AnUnknownColourIsReplacedAndReported(string id, string saved, string expected)
    {
        var pet = (IPetInventoryStackBase)game.References.InventoryStacks[id].CreateStack(JsonReader.ReadNode(saved));
        var color = pet.Color;
        Assert.Equal(expected, PetColorResolver.ResolveRuntimeColorView(game.References.PetColorsView, pet, "test").Id);
        // Resolving picks a view for display but must not overwrite the colour stored in the pet.
        Assert.Equal(color, pet.Color);
        // One report is expected whenever the view differs from the pet's own colour.
        Assert.Equal(color == expected ? 0 : 1, game.TakeReports().Count);
    }

    /// <summary>
    /// Short hex doubles each digit, so 8 becomes hex 88, which is 136. Names work as well, and
    /// unreadable text gives black instead of an exception.
    /// </summary>
    [Theory]
    [InlineData("#FF8000", 255, 128, 0)]
    [InlineData("#f80", 255, 136, 0)]
    [InlineData("Gold", 255, 215, 0)]
    [InlineData("no colour", 0, 0, 0)]
    public void ParsesHtmlColors(string text, byte r, byte g, byte b) =>
        Assert.Equal(new Color32(r, g, b), new PetColorViewDescription("3", new DataNode { ["color"] = text }).Color);

    /// <summary>
    /// Each call returns a separate kennel that no rule can find until the test adds it to the
    /// player.
    /// </summary>
    Inventories Kennel() => new(game.Player, JsonReader.ReadNode("""{"0": {"id": "kennel"}}"""));

    T Create<T>(string id) => (T)game.References.InventoryStacks[id].CreateStack();
}
