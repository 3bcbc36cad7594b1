using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Ai;
using Emberhold.Game.Model.Ai.Behaviours;
using Emberhold.Game.Model.Ai.Conditions;
using Emberhold.Game.Model.Ai.Graphs;
using Emberhold.Game.Model.Ai.Nodes;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Tests.Model.Actions;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Game.Tests.Model.Ai;

public sealed class BehaviourTests() : ActionFixture(Records)
{
    const string Records = """
        {
          "behaviours": {"loop": {"type": "external", "id": "loop"}},
          "behaviour_tree_nodes": {"loop": {"type": "composite", "nodes": [{"type": "external", "node": "loop"}]}},
          "blackboards": {"character": {"vars_blacklist": ["secret"]}}
        }
        """;

    const string Count = """{"type": "add_var", "key": "n", "value": 1}""";

    /// <summary>A reaver at the origin, facing +z, with the player as target at the given spot.</summary>
    [Theory]
    [InlineData("""{"type": "and"}""", 0, 1, true)]
    [InlineData("""{"type": "or"}""", 0, 1, false)]
    [InlineData("""{"type": "detect_enemy_cone", "enemies": ["player"], "radius": 9, "angle": 90}""", 4.9f, 5, true)]
    [InlineData("""{"type": "detect_enemy_cone", "enemies": ["player"], "radius": 9, "angle": 90}""", 5.1f, 5, false)]
    [InlineData("""{"type": "detect_enemy_radius", "enemies": ["player"], "radius": 5}""", 3, -4, true)]
    [InlineData("""{"type": "radius_detect_target", "detect_requirement": {}}""", -5, 0, true)]
    [InlineData("""{"type": "radius_detect_target", "detect_requirement": {}}""", 20, 0, false)]
    [InlineData("""{"type": "target_in_weapon_range"}""", 0, 1.4f, true)]
    [InlineData("""{"type": "target_in_weapon_range"}""", 0, 3, false)]
    [InlineData("""{"type": "stuck_in_path_to_target"}""", 0, 20, false)]
    [InlineData("""{"type": "stuck_in_path_to_target"}""", 0, 31, true)]
    [InlineData("""{"type": "hd_stuck_in_path_to_target", "definition": 999}""", 0, 31, false)]
    [InlineData("""{"type": "hd_stuck_in_path_to_target", "definition": 0}""", 0, 40, true)]
    [InlineData("""{"type": "charge_has_room", "action": "boar_rush"}""", 0, 8, true)]
    [InlineData("""{"type": "charge_has_room", "action": "boar_rush"}""", 0, 12, false)]
    [InlineData("""{"type": "inside_bounds", "bounds": [-1, -1, 2, 2]}""", 0, 1, true)]
    [InlineData("""{"type": "point_of_interest_distance", "key": "none", "distance": 99}""", 0, 1, false)]
    [InlineData("""{"type": "expiring_var", "var": "never_set"}""", 0, 1, true)]
    [InlineData("""{"type": "stat_max", "stat": "health"}""", 0, 1, true)]
    [InlineData("""{"type": "item", "item": "club"}""", 0, 1, true)]
    [InlineData("""{"type": "item_player", "item": "club"}""", 0, 1, false)]
    [InlineData("""{"type": "full_inventories"}""", 0, 1, false)]
    [InlineData(
        """{"type": "tagged_inventory_slot_is_empty", "inventories": "equip", "inventory": "equipment", "cell_tag": "quick"}""",
        0,
        1,
        true
    )]
    [InlineData(
        """{"type": "tagged_inventory_slot_is_empty", "inventories": "equip", "inventory": "equipment", "cell_tag": "tail"}""",
        0,
        1,
        false
    )]
    [InlineData(
        """{"type": "specific_avatars_in_avatar_relative_rectaingle", "avatars": ["player"], "rect_center": [0, 0, 3], "rect_forward_extends": 6, "rect_side_extends": 2}""",
        0,
        5,
        true
    )]
    [InlineData(
        """{"type": "specific_avatars_in_avatar_relative_rectaingle", "avatars": ["player"], "rect_center": [0, 0, 3], "rect_forward_extends": 6, "rect_side_extends": 2}""",
        1.1f,
        1,
        false
    )]
    public void ConditionAnswers(string json, float x, float z, bool expected)
    {
        AddWall(new Vector3(10, 1, 0), new Vector3(1, 2, 4), Layers.AttackCollider);
        var npc = Reaver();
        Hero.SetPosition(new Vector3(x, 0, z), true, true);
        npc.Owner.SetPlayerTarget();
        Assert.Equal(expected, Read<IBehaviourNodeConditionDescription>(json).Build().Check(npc));
    }

    [Fact]
    public void TimeInAVariableIsAGameTime()
    {
        // While the game is closed, the play clock stands still.
        Game.Clock.Sync(Game.Clock.Now + 8 * 3600);
        var npc = Reaver();
        npc.Owner.SetVar("now", Game.Clock.Now);
        var hasExpired = Read<IBehaviourNodeConditionDescription>("""{"type": "expiring_var", "var": "now"}""").Build();
        var isNew = Read<IBehaviourNodeConditionDescription>("""{"type": "var_period", "key": "now", "period": 10}""")
            .Build();
        Assert.True(isNew.Check(npc) && !hasExpired.Check(npc));
        Game.Clock.Update(11);
        Assert.True(hasExpired.Check(npc) && !isNew.Check(npc));
    }

    [Fact]
    public void DeadPlayerIsNoPrey()
    {
        var npc = Reaver();
        var (alive, isPrey) = (
            Read<IBehaviourNodeConditionDescription>("""{"type": "player_is_alive"}""").Build(),
            Read<ITargetFilter>("""{"type": "alive"}""")
        );
        Assert.True(alive.Check(npc) && isPrey.Pass(npc, Hero));
        Hero.Harm(1000, default);
        Assert.False(alive.Check(npc) || isPrey.Pass(npc, Hero));
    }

    [Theory]
    [InlineData(
        $$"""{"type": "composite", "nodes": [{"type": "look_at_target"}, {{Count}}]}""",
        EBehaviourTreeNodeResult.FAIL,
        5
    )]
    [InlineData($$"""{"type": "counter", "count": 3, "node": {{Count}} }""", EBehaviourTreeNodeResult.SUCCESS, 3)]
    [InlineData(
        $$"""{"type": "check_var_lesser", "key": "n", "amount": 2, "node": {{Count}} }""",
        EBehaviourTreeNodeResult.FAIL,
        2
    )]
    [InlineData(
        $$"""{"type": "random_weight", "nodes": [{"behavior": {"type": "null"} }, {"behavior": {{Count}} }]}""",
        EBehaviourTreeNodeResult.SUCCESS,
        5
    )]
    [InlineData("""{"type": "random_weight"}""", EBehaviourTreeNodeResult.FAIL, 0)]
    [InlineData("""{"type": "combo", "strikes": ["fist"]}""", EBehaviourTreeNodeResult.FAIL, 0)]
    [InlineData("""{"type": "set_var", "key": "n", "value": -3}""", EBehaviourTreeNodeResult.SUCCESS, 0)]
    public void FiveRunsOfATree(string json, EBehaviourTreeNodeResult result, int counted)
    {
        var (npc, tree) = (Reaver(), Read<IBehaviourTreeNodeDescription>(json).Build());
        tree.Init();
        Assert.Equal(result, Enumerable.Range(0, 5).Select(_ => tree.Run(npc)).ToList()[^1]);
        Assert.Equal(counted, npc.Owner.GetVar("n"));
    }

    [Theory]
    [InlineData(false, 1)]
    [InlineData(true, 0)]
    public void FirstPassingTransitionSwitchesOncePerStep(bool checkBefore, int runs)
    {
        var machine = (StateMachineBehaviour)
            Behaviour(
                    $$"""
                    {"type": "state_machine", "start_node": "a", "nodes": {
                      "a": {"check_before": {{(checkBefore ? "true" : "false")}}, "behaviour_tree": {{Count}},
                            "transitions": {"a": {"type": "false"}, "c": {"type": "true"}, "b": {"type": "true"} } },
                      "b": {"behaviour_tree": {{Count}}, "transitions": {} },
                      "c": {"behaviour_tree": {{Count}}, "transitions": {"b": {"type": "true"} } } } }
                    """
                )
                .Build();
        var npc = Reaver();
        machine.Update(0.1, npc);
        Assert.Equal(("c", runs), (machine.CurrentNode, (int)npc.Owner.GetVar("n")));
    }

    [Theory]
    [InlineData("""{"type": "external", "id": "loop"}""")]
    [InlineData("""{"type": "external", "id": "missing"}""")]
    [InlineData("""{"type": "state_machine", "start_node": "missing", "nodes": {}}""")]
    [InlineData(
        """{"type": "state_machine", "nodes": {"": {"behaviour_tree": {"type": "external", "node": "loop"}, "transitions": {}}}}"""
    )]
    [InlineData(
        """{"type": "state_machine", "nodes": {"": {"behaviour_tree": {"type": "null"}, "transitions": {"b": {"type": "true"}}}}}"""
    )]
    public void BadReferenceLeavesTheCharacterIdle(string json)
    {
        var owner = Reaver().Owner;
        owner.SetBehaviour(Behaviour(json));
        Assert.IsType<NullBehaviour>(owner.Behaviour);
        Assert.NotEmpty(Game.TakeReports());
    }

    [Theory]
    [InlineData("""{"type": "follow_player", "target": {"type": "player"}}""", true)]
    [InlineData(
        """{"type": "switch_weapon_follow", "target": {"type": "closest_enemy", "all_avatars": true}, "weapons": {"fist": 1}}""",
        true
    )]
    [InlineData("""{"type": "follow_player", "target": {"type": "enemy"}}""", false)]
    [InlineData(
        """{"type": "detect_player", "target": {"type": "player"}, "detect_requirement": {"type": "false"}, "detect_reward": {}, "undetect_reward": {}}""",
        false
    )]
    public void TrackingBehaviourWalksUpAndStrikes(string json, bool strikes)
    {
        var npc = Reaver();
        Hero.SetPosition(new Vector3(0, 0, 6), true, true);
        var behaviour = Behaviour(json).Build();
        for (var step = 0; step < 40; step++)
        {
            behaviour.Update(0.1, npc);
            Run(0.1);
        }
        Assert.Equal(strikes, Hero.LastHitCharacter == npc.Owner);
    }

    [Fact]
    public void GraphPathCannotLeaveItsFolder()
    {
        Assert.NotNull(BehaviourGraph.Load("mother_stump"));
        Assert.Null(BehaviourGraph.Load("../references/avatars"));
    }

    [Fact]
    public void EquippingWithAFullBagKeepsTheOldPiece()
    {
        var npc = Reaver();
        npc.Owner.WeaponCell!.Add(npc.References.InventoryStacks["club"].CreateStack());
        npc.Owner.Inventories.ClearCells();
        while (npc.Owner.Inventories.FreeCellsCount() > 0)
            npc.Owner.Inventories.Add(npc.References.InventoryStacks["bow"].CreateStack());
        Read<IBehaviourTreeNodeDescription>("""{"type": "equip_item", "stack": "bow"}""").Build().Run(npc);
        Assert.Equal("bow", npc.Owner.Weapon.Id);
        Assert.Single(npc.Owner.Inventories.GetStacksById<IInventoryStack>("club"));
    }

    [Theory]
    [InlineData(double.NaN)]
    [InlineData(double.PositiveInfinity)]
    public void VariablesStayFinite(double value)
    {
        Hero.SetVar("n", value);
        Assert.True(double.IsFinite(Hero.GetVar("n")));
    }

    [Fact]
    public void IndentPathEndsOnTheBox()
    {
        var approach = new PointApproach(new Vector3(10, 0, 0), 2, MoveToPointMode.Indent);
        Assert.Equal(
            [Vector3.Zero, new Vector3(8, 0, 0)],
            approach.CutAtBox([Vector3.Zero, new(9, 0, 0), new(10, 0, 0)])
        );
        Assert.Empty(approach.CutAtBox([new(9, 0, 0), new(10, 0, 0)]));
    }

    [Fact]
    public void BlackboardOfEveryKindSurvivesTwoSaves()
    {
        const string values = """
            {"bool":true,"int":3,"long":5000000000,"float":1.5,"double":0.25,"string":"a\"b","chars":"true","vector":[1,0,2.5],"comparison":"Greater","int_list":[1,2],"long_list":[3],"float_list":[0.5],"double_list":[0.5],"string_list":["a"],"chars_list":["{"],"string_set":["a"],"int_set":[4],"string_map":{"a":"b"},"int_map":{"a":1},"bool_map":{"a":true},"double_map":{"a":0.5},"vector_map":{"a":[1,2,3]}}
            """;
        var declarations = new DataNode
        {
            ["secret"] = JsonReader.ReadNode("""{"type": "int", "value": 1}"""),
            ["target"] = new DataNode { ["type"] = "character" },
            ["victims"] = JsonReader.ReadNode("""{"type": "character_list", "value": []}"""),
        };
        foreach (var type in JsonReader.ReadNode(values).Keys)
            declarations[type] = new DataNode { ["type"] = type };
        var saved = values;
        for (var save = 0; save < 2; save++)
        {
            var blackboard = new Blackboard(declarations);
            blackboard["target"].Value = Hero;
            BlackboardSerializer.LoadBlackboard(
                JsonReader.ReadNode(saved),
                blackboard,
                BlackboardDescription.BlackboardScope.Character
            );
            var writer = new JsonWriter(new CustomStringBuilder(1024));
            BlackboardSerializer.SerializeBlackboard(
                writer,
                blackboard,
                BlackboardDescription.BlackboardScope.Character
            );
            Assert.Equal(values, saved = writer.GetString());
            Assert.Contains("victims", Assert.Single(Game.TakeReports()));
        }
    }

    [Theory]
    [InlineData("""{"type": "move_to_point", "point_id": "post"}""")]
    [InlineData("""{"type": "chase_target", "target": "$target"}""")]
    [InlineData("""{"type": "attack_target", "target": "$target"}""")]
    public void GraphNodeFailsIfItsActionRecordIsMissing(string node)
    {
        var npc = Reaver();
        npc.Owner.SetPointOfInterest("post", new Vector3(-4, 0, 0));
        Hero.SetPosition(new Vector3(0, 0, 6), true, true);
        Assert.Equal(NodeStatus.Running, Tick());
        npc.Owner.States.Activate("cancel_action");
        Run(2);

        npc.References.LocationActions.Clear();
        Assert.Equal(NodeStatus.Failure, Tick());

        NodeStatus Tick()
        {
            var graph = new BehaviourGraph(
                JsonReader.ReadNode($$"""{"blackboard": {"target": {"type": "character"} }, "root": {{node}} }""")
            );
            graph.Blackboard["target"].Value = Hero;
            return graph.Tick(npc);
        }
    }

    [Fact]
    public void GraphWalksToAPointThenChasesAndStrikes()
    {
        var graph = new BehaviourGraph(
            JsonReader.ReadNode(
                """
                {"blackboard": {"target": {"type": "character"}}, "root": {"type": "sequence", "nodes": [
                  {"type": "add_point_of_interest", "point_id": "post", "point_type": "random_shift", "point": [-4, 0, 0], "radius": 0.1},
                  {"type": "move_to_point", "point_id": "post", "indent": 0},
                  {"type": "check", "condition": {"type": "point_of_interest_distance", "point_id": "post", "distance": 0.6}},
                  {"type": "detect_target", "profile_id": "nearest_survivor", "target": "$target"},
                  {"type": "while", "condition": {"type": "has_target", "target": "$target"}, "node": {"type": "selector", "nodes": [
                    {"type": "chase_target", "target": "$target"}, {"type": "chase_target", "target": "$target"}]}},
                  {"type": "attack_target", "target": "$target"}]}}
                """
            )
        );
        var npc = Reaver();
        Hero.SetPosition(new Vector3(0, 0, 6), true, true);
        RandomSource.World.Seed(1);
        var status = NodeStatus.Running;
        RunUntil(() => status != NodeStatus.Running || (status = graph.Tick(npc)) != NodeStatus.Running);
        Assert.Equal(NodeStatus.Success, status);
        Assert.Same(npc.Owner, Hero.LastHitCharacter);
    }

    [Theory]
    [InlineData("""{"type": "game_time_wait", "second": 1}""")]
    [InlineData("""{"type": "game_time_wait", "seconds": "$missing"}""")]
    [InlineData("""{"type": "game_time_wait", "seconds": "$count"}""")]
    [InlineData("""{"type": "move_to_point", "mode": "Fly"}""")]
    public void MalformedGraphIsRejected(string root)
    {
        Assert.Throws<FormatException>(() =>
            new BehaviourGraph(
                JsonReader.ReadNode($$"""{"blackboard": {"count": {"type": "int"} }, "root": {{root}} }""")
            )
        );
        Game.TakeReports();
    }

    static T Read<T>(string json)
        where T : class => Description.BuildTypedDescription<T>(JsonReader.ReadNode(json));

    static IBehaviourDescription Behaviour(string json) =>
        Description.BuildTypedDescription<IBehaviourDescription>("test", JsonReader.ReadNode(json));

    Agent Reaver() => new(Context, AddNpc("raider", 0, 0));
}
