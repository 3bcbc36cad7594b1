using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.ModelViews.Buttons;
using Xunit;

namespace Emberhold.Art.Tests.Hud;

public sealed class ButtonRuleTests : HudFixture
{
    sealed class FixedState(string id, List<string> checkedIds)
        : PriorityButtonModelState(id, new DataNode { ["priority"] = id[1] - '0' })
    {
        public override bool Check(BattleContext context, CharacterModel character)
        {
            checkedIds.Add(Id);
            return char.IsUpper(Id[0]);
        }
    }

    /// <summary>A state is a letter, upper case if it passes, and a priority.</summary>
    [Theory]
    [InlineData("", "x0 Y0 Z9", "Y0", "x0 Y0")]
    [InlineData("", "x0 y0", null, "x0 y0")]
    [InlineData("priority", "a5 B5 C3", "B5", "a5 B5")]
    [InlineData("priority", "B5 D5", "B5", "B5")]
    [InlineData("priority", "E1 F9", "F9", "E1 F9")]
    public void PicksStateWithoutNeedlessChecks(string type, string states, string? expected, string expectedChecks)
    {
        var checks = new List<string>();
        foreach (var id in states.Split(' '))
            Game.References.ButtonModelStates[id] = new FixedState(id, checks);
        var node = new DataNode { ["states"] = states.Split(' ').Cast<object?>().ToList() };
        var button = FactoryManager.Factory.Build<ButtonViewModel>(
            type,
            Game.References,
            new ButtonViewModelDescription("test", node)
        );
        button.ChangeState(Battle.BattleContext, Hero);
        Assert.Equal((expected, expectedChecks), (button.CurrentState.Item?.Id, string.Join(' ', checks)));

        button.CurrentState.Selected += (_, _, _) => Assert.Fail("The state did not change.");
        button.ChangeState(Battle.BattleContext, Hero);
    }

    /// <summary>The character is busy and sneaking.</summary>
    [Theory]
    [InlineData("""{"type": "character_state", "state": "player_stealth"}""", true, true)]
    [InlineData("""{"type": "character_state", "state": "player_stealth", "except": ["busy"]}""", false, false)]
    [InlineData("""{"type": "action_unbroken", "require_state": false, "ui_block": false}""", false, true)]
    [InlineData("""{"type": "action_unbroken", "require_state": false, "except": ["player_stealth"]}""", true, true)]
    [InlineData("""{"type": "player_requirement", "requirement_id": "never"}""", false, false)]
    [InlineData("""{"type": "character_requirement", "requirement_id": "never", "require_state": false}""", true, true)]
    [InlineData("""{"type": "action_block_ui"}""", false, false)]
    [InlineData("""{"type": "current_entity_action_type", "action_type": "gather"}""", false, false)]
    public void StatusCheckersEnableAndGreyOut(string checker, bool isEnabled, bool looksEnabled)
    {
        Game.References.Requirements["never"] = Description.BuildTypedDescription<IRequirement>(
            new DataNode { ["type"] = "false" }
        );
        Hero.States.Activate(StateIds.Busy);
        Hero.States.Activate(StateIds.Stealth);
        var button = new ButtonDescription("test", JsonReader.ReadNode($$"""{"status_checkers": [{{checker}}]}"""));
        Assert.Equal(
            (isEnabled, looksEnabled, true),
            (button.IsEnabled(Player), button.IsUiEnabled(Player), button.IsVisible(Player))
        );
    }

    [Theory]
    [InlineData("""{"type": "resource", "resource": "hunger"}""")]
    [InlineData("""{"type": "state", "state": "warming"}""")]
    [InlineData("""{"type": "use_target"}""")]
    [InlineData("""{"type": "enemy_target"}""")]
    [InlineData("""{"type": "inventory_cell", "inventories": "equip", "cell_index": 1}""")]
    [InlineData("""{"type": "change_equiped_weapon"}""")]
    [InlineData("""{"type": "quick_slot_equipped", "slot": "quick"}""")]
    public void TriggerFiresUntilDetached(string trigger)
    {
        var count = 0;
        var detach = Description
            .BuildTypedDescription<TriggerDescription>("test", JsonReader.ReadNode(trigger))
            .Attach(Hero, () => count++);
        ChangeEverything();
        Assert.NotEqual(0, count);
        detach();
        count = 0;
        ChangeEverything();
        Assert.Equal(0, count);

        void ChangeEverything()
        {
            Hero.Stats["hunger"].SetAmount(Hero.Stats["hunger"].GetAmount() + 1);
            Hero.States.Activate("warming");
            Hero.States.Deactivate("warming");
            Hero.UseTarget.Item = Hero.EnemyTarget.Item = null;
            foreach (
                var (tag, item) in ((string, string)[])
                    [("weapon", "club"), ("quick", "berries"), ("head", "fur_cap"), ("chest", "fur_coat")]
            )
                Equip(tag, item);
        }
    }
}
