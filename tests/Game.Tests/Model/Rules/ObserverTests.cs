/*
 * Checks that requirement observers raise Completed and Incompleted in step with the state they
 * watch. Both theories build a requirement from JSON, observe it on a loaded player, and drive the
 * player through Change while the events are recorded as '+' and '-'. The first theory covers
 * single requirements, the second "and" and "or" over two of them. The player has to be put in the
 * unmet state before Attach, so that the first '+' stands for a real transition.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Tests.Model.Players;
using Xunit;

namespace Emberhold.Game.Tests.Model.Rules;

/// <summary>Requirement observers on a real player.</summary>
public sealed class ObserverTests : IDisposable
{
    /// <summary>
    /// The "external" row resolves its id "is_busy" here, so it tests a state on the player's
    /// character through two levels of requirement.
    /// </summary>
    readonly TestGame game = new(
        GameContent.With(
            """{"requirements": {"is_busy": {"type": "player_character", "requirement": {"type": "state", "state": "busy"} } } }"""
        )
    );

    public void Dispose()
    {
        // Makes any report left over from a test fail that test, even when its own asserts passed.
        Assert.Empty(game.TakeReports());
        game.Dispose();
    }

    [Theory]
    [InlineData("""{"type": "external", "id": "is_busy"}""")]
    [InlineData("""{"type": "research", "research": "hearth"}""")]
    [InlineData("""{"type": "is_stack_equipped", "stacks": ["knife"]}""")]
    [InlineData("""{"type": "is_enemy_target_selected"}""")]
    [InlineData("""{"type": "inventory_empty_slot", "reward_stack": "stone"}""")]
    [InlineData("""{"type": "resource_amount", "resource": "donut", "amount": 5}""")]
    public void ObserverEventsMatchTheRequirementState(string json)
    {
        var player = game.LoadPlayer();
        var requirement = Description.BuildTypedDescription<IRequirement>(JsonReader.ReadNode(json));
        Change(player, requirement.Type, false);
        var observer = requirement.Observe(player);
        var events = "";
        observer.Completed += _ => events += '+';
        observer.Incompleted += _ => events += '-';
        observer.Attach();

        var results = "";
        // Ends on true so that the change made after Detach is a real one to false; an observer
        // that still listened would add a second '-' to the events.
        foreach (var isMet in new[] { true, false, true })
        {
            Change(player, requirement.Type, isMet);
            // Check is read next to the events, so an observer that notifies but holds a stale
            // result, or the reverse, is caught by the final comparison.
            results += observer.Check() ? '+' : '-';
        }
        observer.Detach();
        Change(player, requirement.Type, false);

        Assert.Equal(("+-+", "+-+"), (results, events));
    }

    /// <summary>The resource notifies on every change, also when its result stays the same.</summary>
    [Theory]
    [InlineData("and", "donut=5 donut=6 learn donut=7 donut=1 donut=2 forget learn donut=5", "  + -   +")]
    [InlineData("or", "donut=5 donut=6 learn donut=1 donut=2 forget donut=5", "+    -+")]
    public void CombinationNotifiesOnlyWhenItsResultChanges(string type, string steps, string expected)
    {
        var player = game.LoadPlayer();
        Change(player, "resource", false);
        Change(player, "research", false);
        var observer = Description
            .BuildTypedDescription<IRequirement>(
                JsonReader.ReadNode(
                    $$"""
                    {"type": "{{type}}", "requirements": [
                        {"type": "resource_amount", "resource": "donut", "amount": 5},
                        {"type": "research", "research": "hearth"}
                    ]}
                    """
                )
            )
            .Observe(player);
        // Holds the last event of the current step, or a space when there was none. It is reset
        // after each step, so a character's place in the result tells which step caused it.
        var notice = ' ';
        observer.Completed += _ => notice = '+';
        observer.Incompleted += _ => notice = '-';
        observer.Attach();
        var notices = "";
        // In the "and" row, donut=5 and donut=6 stay silent because the research is missing, and
        // "learn" gives '+'. donut=7 changes nothing and donut=1 gives '-'. The next '+' comes
        // only with the last donut=5, when both parts hold again.
        foreach (var step in steps.Split(' '))
        {
            // Other steps are read as an amount from their last character alone, so amounts in the
            // step text must be single digits.
            if (step is "learn" or "forget")
                Change(player, "research", step == "learn");
            else
                player.Resource("donut").SetAmount(step[^1] - '0');
            notices += notice;
            notice = ' ';
        }
        observer.Detach();
        Assert.Equal(expected, notices);
    }

    /// <summary>
    /// Brings the player to a state where the requirement named by subject is met or unmet. Subject
    /// is a requirement type, or the plain "research" and "resource" of the combination test. A new
    /// row in the first theory needs its own case here, or it falls to the default and merely
    /// changes the donut amount.
    /// </summary>
    static void Change(Player player, string subject, bool isMet)
    {
        var character = player.Character;
        switch (subject)
        {
            case "external" when isMet:
                character.States.Activate("busy");
                break;
            case "external":
                character.States.Deactivate("busy");
                break;
            case "research" when isMet:
                player.Researches.ResearchDictionary["hearth"].Buy(player);
                break;
            case "research":
                player.Researches.ResearchDictionary["hearth"].Clear(player);
                break;
            case "is_stack_equipped" when isMet:
                character.Equip.Give("knife", 1);
                break;
            case "is_stack_equipped":
                character.Equip.RemoveStackAmount("knife", 1);
                break;
            // Any target will do for this requirement, so the character serves as its own.
            case "is_enemy_target_selected":
                character.EnemyTarget.Item = isMet ? character : null;
                break;
            case "inventory_empty_slot" when isMet:
                character.Inventories.ClearCells();
                break;
            // The amount is meant to be more than the cells can hold, so that no room is left for
            // another "stone".
            case "inventory_empty_slot":
                character.Inventories.Give("stone", 10000);
                break;
            // The rows ask for 5, so 5 just meets the requirement and 4 just misses it.
            default:
                player.Resource("donut").SetAmount(isMet ? 5 : 4);
                break;
        }
    }
}
