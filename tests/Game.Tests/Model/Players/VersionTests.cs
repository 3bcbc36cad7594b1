/*
 * Checks that a player's assignment to content versions is decided once and then kept in the save.
 * Start loads new static data, initialises the players from the save, offers the versions and
 * stores the result for the next call, so the calls depend on their order.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Rules;
using Xunit;

namespace Emberhold.Game.Tests.Model.Players;

public sealed class VersionTests
{
    /// <summary>Each start loads different static data and continues from the previous save.</summary>
    [Fact]
    public void AssignmentAtFirstOfferIsPermanent()
    {
        // The version "gone" is absent from the static data, and loading must cope with that.
        var save = """{"versions": {"active": ["gone"], "offered": ["gone"]}, "name": "Ane"}""";
        // At this first offer "old" is assigned and "new" is turned down, and both outcomes must
        // hold from here on.
        Assert.Equal((true, false, false), Start("true", "true", "false"));
        // The assignment persists when the requirements change.
        Assert.Equal((true, false, false), Start("true", "false", "true"));
        // A disabled variant applies to no player, and a new one is still offered.
        Assert.Equal((false, false, true), Start("false", "false", "true", "late"));
        // "old" applies again once it is active, although it was disabled in between and its
        // requirement now fails. "new" stays refused although its requirement now holds.
        Assert.Equal((true, false, false), Start("true", "false", "true"));

        (bool, bool, bool) Start(string isActive, string forOld, string forNew, string third = "new")
        {
            using var game = new TestGame(
                GameContent.With(
                    $$"""
                    {"versions": {
                        "old": {"active": {{isActive}}, "requirement": {"type": "{{forOld}}"} },
                        "off": {"requirement": {} },
                        "{{third}}": {"active": true, "requirement": {"type": "{{forNew}}"} }
                    } }
                    """
                )
            );
            var players = new PlayersManager();
            players.Init(game.Context, JsonReader.ReadNode(save), "1");
            players.OfferVersions();
            save = players.Self!.ToSavedText();
            return (Plays("old"), Plays("off"), Plays(third));

            bool Plays(string version) =>
                Description
                    .BuildTypedDescription<IRequirement>(new DataNode { ["type"] = "version", ["version"] = version })
                    .Check(players.Self!);
        }
    }
}
