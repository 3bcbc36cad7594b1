/*
 * Checks which migrations run for a save's version and what is left after a failure. The game data
 * lists three migrations: "a", "b" and a composite. Each `NoteMigration` leaves a trace in the
 * player's "went", so that string shows which ones ran and in what order. `TestMigrationTypes`
 * makes the type known to the game.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Persistence.Migrations;
using Xunit;

namespace Emberhold.Game.Tests.Persistence;

public sealed class MigrationTests
{
    /// <summary>Each migration appends its "text" to "went"; the text "fail" throws.</summary>
    [Theory]
    [InlineData("", "", "done", "ab(cd)", 3)]
    [InlineData("", "\"raw_data_version\": 1,", "done", "b(cd)", 3)]
    [InlineData("", "\"raw_data_version\": 3,", "done", "", 3)]
    [InlineData("", "\"raw_data_version\": 4,", "too new", "", 4)]
    // A composite counts as applied only when all of its items succeed.
    [InlineData("fail", "\"raw_data_version\": 2,", "failed", "(c", 2)]
    public void AppliesEachPendingMigrationOnce(string last, string saved, string outcome, string applied, int version)
    {
        using var game = new TestGame(
            $$$$"""
            {"migrations": {"0": {"items": [
                {"type": "test_note", "text": "a"},
                {"type": "test_note", "text": "b"},
                {"type": "composite", "items": [
                    {"type": "test_note", "text": "(c"},
                    {"type": "test_note", "text": "{{{{(last == "" ? "d)" : last)}}}}"}
                ]}
            ]}}}
            """,
            new TestMigrationTypes()
        );
        // `saved` brings its own trailing comma, so an empty string leaves valid JSON without a
        // version.
        var save = JsonReader.ReadNode("{\"player\": {" + saved + "\"went\": \"\"}}");
        var manager = new PlayerMigrationManager(game.References, game.TsNow);
        // A save that is too new gives false rather than an exception, and keeps its version 4.
        if (outcome == "failed")
            Assert.Throws<NotSupportedException>(() => manager.Migrate(save));
        else
            Assert.Equal(outcome == "done", manager.Migrate(save));
        var player = save.GetNode("player");
        // The version counts applied migrations: from 1, "a" is skipped and the result is "b(cd)"
        // with version 3. After the failure "(c" stays in the save while the version remains 2.
        Assert.Equal((applied, version), (player.GetString("went"), player.GetInt("raw_data_version")));
    }

    public sealed class NoteMigration(DataNode node, MigrationContext context) : IMigration
    {
        readonly string text = node.GetString("text");

        public void Migrate(DataNode save)
        {
            if (text == "fail")
                throw new NotSupportedException($"At {context.TsNow.Now}");
            var player = save.GetNode("player");
            player["went"] = player.GetString("went") + text;
        }
    }

    sealed class TestMigrationTypes : TypeTable<IMigration>
    {
        public TestMigrationTypes() => Add<NoteMigration>("test_note");
    }
}
