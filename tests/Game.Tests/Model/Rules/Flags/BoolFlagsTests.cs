/*
 * Checks how a set of named flags is saved and how rules reach it. One test works on a BoolFlags
 * built directly; the other puts one on a player, where a reward changes a flag and a requirement
 * observer reports the change.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Model.Rules.Flags;
using Emberhold.Game.Persistence;
using Xunit;

namespace Emberhold.Game.Tests.Model.Rules.Flags;

public class BoolFlagsTests
{
    [Fact]
    public void SavesActiveFlagsInDataOrderThenUnknownOnes()
    {
        var description = new BoolFlagsDescription("0", JsonReader.ReadNode("""{"flags": ["a", "b", "c"]}"""));
        // The saved list holds "c", which the description defines, and "x", which it does not; "x"
        // must survive the next save, behind the defined flags.
        var flags = new BoolFlags(description, ["c", "x"]);
        var changes = 0;
        flags["a"].Changed += () => changes++;
        flags["a"].SetActive(true);
        // Cleared here so that the assert below speaks only for the repeated call: setting a flag
        // to the value it has must not mark the data for saving.
        CryptoManager.Dirty = false;
        flags["a"].SetActive(true);

        Assert.Equal(1, changes);
        Assert.False(CryptoManager.Dirty);
        Assert.Equal("""["a","c","x"]""", flags.ToSavedText());
    }

    [Fact]
    public void ObserverSeesFlagSetByReward()
    {
        using var game = new TestGame();
        game.Player.Add(
            "bool_flags",
            new BoolFlags(new BoolFlagsDescription("0", JsonReader.ReadNode("""{"flags": ["a"]}""")), [])
        );
        var observer = Rule<IRequirement>("""{"type": "bool_flag", "flag": "a"}""").Observe(game.Player);
        var events = "";
        observer.Completed += _ => events += '+';
        observer.Incompleted += _ => events += '-';
        observer.Attach();
        Rule<IReward>("""{"type": "set_bool_flag", "flag": "a", "value": true}""").Award(game.Player);
        // Without "value" the reward switches the flag off, which gives the '-'.
        Rule<IReward>("""{"type": "set_bool_flag", "flag": "a"}""").Award(game.Player);
        observer.Detach();
        Rule<IReward>("""{"type": "set_bool_flag", "flag": "a", "value": true}""").Award(game.Player);
        Assert.Equal("+-", events);

        static T Rule<T>(string json)
            where T : class => Description.BuildTypedDescription<T>(JsonReader.ReadNode(json));
    }
}
