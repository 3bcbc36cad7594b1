using Emberhold.Framework.Data;
using Xunit;

namespace Emberhold.Game.Tests.Model.Players;

public sealed class PlayerTests : IDisposable
{
    readonly TestGame game = new(GameContent.With());

    public void Dispose()
    {
        Assert.Empty(game.TakeReports());
        game.Dispose();
    }

    [Fact]
    public void NewPlayerSurvivesSaveRoundTrip()
    {
        var text = game.LoadPlayer().ToSavedText();
        game.Clock.Update(1);

        var again = game.LoadPlayer(text).ToSavedText();

        Assert.Equal(WithoutTimes(text), WithoutTimes(again));
        Assert.Equal(WithoutTimes(text), WithoutTimes(game.LoadPlayer(again).ToSavedText()));
    }

    [Fact]
    public void EmptyCharacterIsInitializedFromAvatar()
    {
        var player = game.LoadPlayer("""{"init_empty_character": true, "character": {"name": "ghost"}}""");

        Assert.Matches("^Player[5-9][0-9]{3}$", player.Name);
        Assert.Equal(player.Name, player.Character.Name);
        Assert.Equal(game.Clock.Now, player.FirstLaunchTs);
        Assert.Equal(4, player.OpponentNames.Values.Distinct().Count());
        Assert.NotEmpty(player.Character.Inventories.InventoryParts);
        Assert.Equal("Ane", game.LoadPlayer("""{"opponent_names": {"a": "Ane"}}""").OpponentNames.Values.Single());
    }

    [Fact]
    public void PerkIsUnavailableDuringCooldown()
    {
        var slot = game.LoadPlayer().PerkSlots["left"];
        Assert.True(slot.CheckUsePerk());

        slot.SetPerk("zoom_out_active_perk");

        game.Clock.Update(slot.Description.Cooldown);
        Assert.False(slot.CheckUsePerk());
        game.Clock.Update(0.1);
        Assert.True(slot.CheckUsePerk());
    }

    [Fact]
    public void UnparsedSectionsArePreserved()
    {
        const string Quests = """{"berries":{"completed":true,"steps":[1,2.5,null]}}""";

        const string Vehicles = """{"bike":{"unlocked":true,"resources":{"health":40}}}""";

        var save = game.LoadPlayer(
                $$"""{"quests": {{Quests}}, "transport": {{Vehicles}}, "socket_auth": "no credential!"}"""
            )
            .ToSavedText();

        Assert.Contains($"\"transport\":{Vehicles}", save);
        Assert.Contains($"\"quests\":{Quests}", save);
        Assert.Contains("\"socket_auth\":\"no credential!\"", save);
        Assert.DoesNotContain("offers", save);
    }

    [Fact]
    public void ItemsMissingFromDataArePreserved()
    {
        var text = game.LoadPlayer().ToSavedText();
        var content = JsonReader.ReadNode(GameContent.With());
        foreach (var item in new[] { "knife", "cloth_shirt", "berries" })
            Assert.True(content.GetNode("inventory_stacks").Remove(item));

        string savedWithoutItems;
        using (var other = new TestGame(ToText(content)))
            savedWithoutItems = other.LoadPlayer(text).ToSavedText();
        using var again = new TestGame(GameContent.With());

        Assert.Equal(WithoutTimes(text), WithoutTimes(again.LoadPlayer(savedWithoutItems).ToSavedText()));
        game.TakeReports();
    }

    static string WithoutTimes(string save)
    {
        var node = JsonReader.ReadNode(save);
        node.Remove("last_save_ts");
        return ToText(node);
    }

    static string ToText(DataNode node)
    {
        var writer = new JsonWriter(new CustomStringBuilder(64));
        writer.WriteDict(node);
        return writer.GetString();
    }

    [Fact]
    public void StartingStatsIncludeStartingEquipment()
    {
        var character = game.LoadPlayer().Character;

        foreach (var cell in character.Equip.Cells.Where(cell => !cell.IsEmpty))
            cell.Clear();

        Assert.All(
            new[] { "warm_modifier", "armor", "move_speed_modifier", "attack_speed_modifier" },
            stat => Assert.True(character.Stats[stat].IsDefault, stat)
        );
    }
}
