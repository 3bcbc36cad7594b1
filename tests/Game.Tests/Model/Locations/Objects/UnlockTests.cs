/*
 * Checks when an unlock model changes state, raises its change event and gives its reward. Each
 * case runs a list of steps on a model built from a requirement and saved data, and both the
 * reward and the event write to the player's notes, so a single string shows what happened and in
 * which order.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Locations.Objects;
using Xunit;

namespace Emberhold.Game.Tests.Model.Locations.Objects;

public sealed class UnlockTests
{
    /// <param name="expected">The reward's note and the raised flags, in order.</param>
    [Theory]
    [InlineData("true", "{}", "unlock", true, "reward True")]
    [InlineData("false", "{}", "unlock", false, "")]
    [InlineData("true", "{}", "lock", false, "False")]
    [InlineData("true", """{"unlocked": true}""", "open", true, "")]
    [InlineData("false", "{}", "open", true, "True")]
    [InlineData("false", "{}", "change unlock", true, "False True")]
    public void RaisesChangesAndRewardsOnlyRealUnlocks(
        string requirement,
        string saved,
        string steps,
        bool isUnlocked,
        string expected
    )
    {
        using var game = new TestGame("{}", new TestRewardTypes());
        var node = JsonReader.ReadNode(
            $$"""
            {"unlock_requirement": {"type": "{{requirement}}"}, "unlock_location_reward": {"type": "note", "text": "reward"} }
            """
        );
        var model = new UnlockModel(new UnlockDescription("unlock", node), JsonReader.ReadNode(saved));
        model.OnChanged += flag => game.Player.Note($"{flag}");
        // A successful Unlock gives the reward before raising True. SetState skips both
        // requirement and reward, and raises nothing if the state is already the wanted one. Lock
        // raises False even on a model that was locked from the start. For "change unlock", the
        // new description raises False, and having no requirement or reward it then lets Unlock
        // through with a bare True.
        foreach (var step in steps.Split(' '))
            if (step == "unlock")
                model.Unlock(game.Player, Arguments.None);
            else if (step == "lock")
                model.Lock();
            else if (step == "open")
                model.SetState(true);
            else
                model.ChangeDescription(new UnlockDescription("unlock", []));
        Assert.Equal((isUnlocked, expected), (model.IsUnlocked, game.Player.TakeNotes()));
    }
}
