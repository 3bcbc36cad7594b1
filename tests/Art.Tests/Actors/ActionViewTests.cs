using System.Numerics;
using System.Runtime.CompilerServices;
using Emberhold.Art.Construction;
using Emberhold.Art.InventoryScreen;
using Emberhold.Art.Tests.Play;
using Emberhold.Art.Vehicles;
using Emberhold.Client.App;
using Emberhold.Client.Scene.Actions;
using Emberhold.Client.Scene.Actors.Animation;
using Emberhold.Client.Scene.Equipment;
using Emberhold.Client.Scene.Markers;
using Emberhold.Client.Scene.Props;
using Emberhold.Client.Ui.Hud.Notices;
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Core.Geometry;
using Emberhold.Game.Model.Actions;
using Emberhold.Game.Model.Actions.Views;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Construction;
using Emberhold.Game.Model.Construction.Furniture;
using Emberhold.Game.Model.Entities.Properties;
using Emberhold.Game.Model.Items.Stacks;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Model.Locations.Loot;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Presentation;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Tests.Model.Vehicles;
using Xunit;

namespace Emberhold.Art.Tests.Actors;

public sealed class ActionViewTests
{
    /// <param name="Target">"npc", "resource", "loot", a furniture id, or empty.</param>
    /// <param name="Action">Keys of the action's record.</param>
    /// <param name="View">Keys of the view's record.</param>
    /// <param name="Owner">Like the target; empty for the player.</param>
    /// <param name="Item">Given to the player first.</param>
    sealed record Case(string Target = "", string Action = "", string View = "", string Owner = "", string Item = "");

    const string Proxy = "\"proxy_location_action_id\": \"deactivate_pressed_state\", ";
    const string Area = "\"radius\": 1, \"angle\": 40";
    const string Arrow = "\"arrow_speed\": 20, \"min_charge_time\": 0.6, \"miss_overcharge_time\": 1";
    const string Pool = "\"effect_path\": \"Prefabs/LocationScreen/Sfx/spore_pool\"";

    /// <summary>Keys that build a view without any effect.</summary>
    static readonly string[] EmptyViews =
    [
        "character_sneak",
        "character_speed_up",
        "character_healing",
        "player_leave_location",
        "player_force_leave_location",
        "show_tutorial_location_leave_dialog",
    ];

    /// <summary>Action types of the views whose key is not an action type.</summary>
    static readonly Dictionary<string, string> ActionTypes = new()
    {
        ["feedback_process_proxy"] = "process_proxy",
        ["dig_out_loot_object"] = "unlock_loot_object",
        ["block_ui"] = "delay",
        ["sit_by_fire"] = "emotion",
    };

    /// <summary>Views that need a target, an owner, an item or record keys.</summary>
    static readonly Dictionary<string, Case> Cases = new()
    {
        ["simple_attack"] = new("npc"),
        ["transport_to_character_impact"] = new(
            "npc",
            View: "\"kill_phrases\": [\"notify_tool_broken\"]",
            Owner: "vehicle"
        ),
        ["fly_projectile"] = new(
            "npc",
            "\"fly_speed\": 8, \"damage_action\": \"impale\"",
            "\"projectile_pool_id\": \"spear\"",
            Owner: "projectile"
        ),
        ["simple_attack_and_use_action"] = new("npc", "\"action_id\": \"stagger\""),
        ["radius_attack"] = new("npc", Area),
        ["self_radius_attack"] = new("npc", Area),
        ["cone_attack"] = new("npc", Area),
        ["cone_attack_spawn"] = new("npc", Area + ", \"action_id\": \"stagger\""),
        ["aimed_shot"] = new("npc", Area + ", \"arrow_speed\": 30"),
        ["grenade_launcher_attack"] = new("npc", Area),
        ["bombardier_attack"] = new("npc", "\"distance_range\": [1, 2], \"amount\": 3, \"shell_radius\": 1"),
        ["charge_attack"] = new(
            "npc",
            Area + ", \"speed\": 8, \"acceleration\": 20, \"distance\": 4, \"bounds\": [-40, -40, 80, 80]"
        ),
        ["bow_attack"] = new("npc", Arrow),
        ["crossbow_attack"] = new("npc", Arrow),
        ["use_crossbow_slot"] = new("npc", Arrow + ", \"slot\": \"crossbow\""),
        ["attack_wall"] = new("wall"),
        ["pet_loot"] = new(
            "burrow",
            """ "use_requirement": {}, "pet_weariness_requirement": {"type": "false"}, "start_reward": {}, "cancel_reward": {}, "complete_reward": {} """
        ),
        ["siege"] = new("wall", Item: "iron_axe"),
        ["start_siege_c4"] = new("wall", Item: "c4_explosive"),
        ["siege_c4"] = new("wall", "\"building_damage_delay\": 1, \"weapon_id\": \"c4_explosive\""),
        ["object_radius_attack"] = new("", "\"weapon\": \"pitch_pot\""),
        ["prepare_to_throw_item"] = new(
            "",
            "\"item_slot\": \"quick\", \"activate_state\": \"using_quick_dpad\"",
            "\"trajectory_prefab\": \"Props/throw_curve\""
        ),
        ["use_location_collection"] = new("loot"),
        ["use_bunker_door_collection"] = new("collection"),
        ["stun_character"] = new("npc", "\"duration\": 1", "\"run_animation\": true, \"animation\": \"Stun\""),
        ["push_character"] = new(
            "npc",
            "\"curve_name\": \"CharacterPush\", \"duration\": 1, \"stun_action_id\": \"stagger\""
        ),
        ["player_damage_area"] = new("", "\"time\": 1, \"tick_time\": 1", Pool),
        ["player_damage_area_static"] = new("", "\"time\": 1, \"tick_time\": 1", Pool),
        ["follow_target"] = new("npc"),
        ["follow_bounced_target"] = new("npc"),
        ["gather"] = new("resource"),
        ["use_target"] = new("resource"),
        ["unlock_loot_object"] = new("loot"),
        ["open_unlocked_loot_object"] = new("loot"),
        ["dig_out_loot_object"] = new("loot"),
        ["block_ui"] = new("", "\"delay\": 1"),
        ["conveyor"] = new("loot"),
        ["unlock_chest"] = new("furniture_basket"),
        ["open_unlocked_chest"] = new("furniture_basket"),
        ["open_gradable_chest"] = new("furniture_chest_small"),
        ["loot_container"] = new("furniture_basket"),
        ["loot_weapon_stand"] = new("furniture_oiling_rack"),
        ["repair_furniture"] = new("furniture_stool", "\"duration\": 1"),
        ["disassemble_building"] = new("furniture_stool", "\"duration\": 1"),
        ["open_building_dialog"] = new("furniture_stove", "\"dialog_id\": \"workbench\""),
        ["open_trophy_dialog"] = new("furniture_ward"),
        ["open_dialog"] = new("loot", "\"dialog_id\": \"inventory\""),
        ["equip_dummy"] = new("furniture_coat_stand"),
        ["furniture_shower"] = new("furniture_sauna"),
        ["bunker_shower"] = new("loot"),
        ["use_terminal_watch_tower"] = new("terminal"),
        ["use_collection"] = new("collection"),
        ["place_item"] = new(
            "",
            "\"delay\": 1, \"place_offset\": [0, 0, 1], \"complete_action\": \"use_cleanliness\"",
            "\"cached_item_id\": \"snare_kit\""
        ),
        ["emotion"] = new("", "\"delay\": 2, \"first_phase_delay\": 1, \"emotion_state_id\": \"pressed\""),
        ["sit_by_fire"] = new("", "\"delay\": 2, \"first_phase_delay\": 1, \"emotion_state_id\": \"pressed\""),
        ["use_lying_minigun"] = new("lying", "\"delay\": 1, \"take_reward_id\": \"test\""),
        ["equip_event_npc"] = new("npc"),
        ["character_use_default"] = new("npc"),
        ["use_trader"] = new("trader"),
        ["mechanic"] = new("npc"),
        ["process_proxy"] = new("loot", Proxy + "\"duration\": 1", "\"bar_sound\": \"sounds_tools_drill\""),
        ["feedback_process_proxy"] = new("loot", Proxy + "\"duration\": 1", "\"animation_id\": \"ActionTerminal\""),
        ["delay_proxy"] = new("", Proxy + "\"delay\": 1"),
        ["use_quick_slot"] = new("", "\"slot\": \"quick\""),
        ["character_zoom_out"] = new("", "\"delay\": 1", "\"height_multiplier\": 1"),
        ["character_roll"] = new("", "\"delay\": 0.7"),
        ["play_guitar"] = new(
            "",
            "",
            "\"sound_list\": {\"sounds_tools_drill\": 2}, \"animation\": \"ActionEmotion\", \"animation_index\": 5"
        ),
        ["speech"] = new("", "", "\"text\": \"notify_tool_broken\""),
        ["show_notify_message"] = new("", "", "\"header\": \"notify_tool_broken\", \"text\": \"notify_tool_broken\""),
    };

    public static TheoryData<string> Keys
    {
        get
        {
            FactoryManager.Init(typeof(GameManager).Assembly);
            var factory = FactoryManager.Factory;
            return
            [
                .. factory
                    .GetKeys<ILocationActionView>()
                    .Where(factory.HasVariant<ILocationAction>)
                    .Union(ActionTypes.Keys)
                    .Except(EmptyViews),
            ];
        }
    }

    /// <summary>Each action is disposed early first, and then runs to its end.</summary>
    [Theory]
    [MemberData(nameof(Keys))]
    public void ViewLeavesNothingBehind(string key)
    {
        using var play = new PlayFixture(data: key == "fly_projectile" ? VehicleStages.SpearData : null);
        var (interrupted, interruptedView) = Run(play, key, isDisposedEarly: true);
        var (completed, completedView) = Run(play, key, isDisposedEarly: false);
        // Collected only once, because that stops the tests of all threads.
        GC.Collect();
        Assert.False(interruptedView.IsAlive, "A subscription still references the view that was disposed early");
        Assert.False(completedView.IsAlive, "A subscription still references the view");
        GC.KeepAlive((interrupted, completed));
    }

    static (ILocationAction Action, WeakReference View) Run(PlayFixture play, string key, bool isDisposedEarly)
    {
        var (battle, player) = (play.Battle, play.Battle.PlayerView);
        var cameraDistance = battle.CameraSystemController.TargetCameraDistance;
        var (action, view) = Start(play, key);
        // Pooled: the second charge is the first one again.
        if (key == "siege_c4")
            Assert.True(battle.Object.GetComponentsInChildren<C4PlantedController>().Single().ModelGo.Active);
        if (isDisposedEarly)
        {
            play.Run(0.1);
            action.Dispose();
        }
        for (var waited = 0; waited < 10 && action.CurrentStatus != LocationActionStatus.Complete; waited++)
            play.Run(1);
        player.CancelActions();
        player.Model.States.Deactivate(StateIds.Auto);
        action.Dispose();
        // Auto mode can end in the middle of a swing, whose clip plays to its end.
        play.Run(key == "character_auto" ? 1.5 : 0.5);

        // A screen that does not open must not leave the HUD disabled.
        if (play.Errors.RemoveAll(error => error.Contains("Dialog controller not found")) > 0)
            Assert.True(battle.BattleUiController.IsUiEnabled);
        Assert.DoesNotContain(
            battle.Object.GetComponentsInChildren<LootChestProgressBarController>(),
            bar => bar.IsPlaing
        );
        Assert.Empty(battle.Object.GetComponentsInChildren<CircleAreaFieldController>());
        Assert.Equal(cameraDistance, battle.CameraSystemController.TargetCameraDistance);
        Assert.False(player.IsWorking(), "The action's pose is still playing");
        return (action, view);
    }

    [Fact]
    public void EveryActionThatAsksForAViewHasARecord()
    {
        using var play = new PlayFixture();
        var references = play.Game.References;
        var missing = references.LocationActions.Values.Where(action =>
            action.NeedCreateView
            && !(
                references.LocationActionsView.TryGetValue(action.Id, out var view)
                && FactoryManager.Factory.HasVariant<ILocationActionView>(view.Type)
            )
        );
        Assert.Empty(missing.Select(action => action.Id));
    }

    [Fact]
    public void ActionWithoutAViewRecordIsReportedOnce()
    {
        using var play = new PlayFixture(data: """{"location_actions": {"bare": {"type": "delay", "delay": 0.1}}}""");
        for (var i = 0; i < 2; i++)
        {
            play.Battle.BattleContext.AddAction("bare", play.Battle.Character);
            play.Run(0.3);
        }
        Assert.Contains("LocationControllerActions::OnRemoveAction::delay::home", Assert.Single(play.Errors));
        play.Errors.Clear();
    }

    [Fact]
    public void FlyingWeaponSticksInItsTargetForAWhile()
    {
        using var play = new PlayFixture(data: VehicleStages.SpearData);
        var target = play.Spawn("bear", 4).Model;
        VehicleStages.LaunchSpear(play.Battle, target);
        play.Run(3);
        var spear = play.Battle.Object.GetComponentInChildren<ThrowEquipmentController>()!;
        target.SetPosition(target.Position + new Vector3(0, 0, -6), sendEvent: true, strictConfirm: true);
        play.Run(0.1);
        Assert.InRange(spear.Transform.Position.GroundDistance(target.Position), 0, 1.5f);
        play.Run(3);
        Assert.False(spear.Inited);
    }

    [Fact]
    public void FlyingWeaponLooksLikeItsItemUntilItReturnsToThePool()
    {
        using var play = new PlayFixture(data: VehicleStages.SpearData);
        VehicleStages.LaunchSpear(play.Battle, play.Spawn("bear", 4).Model, "scythe");
        play.Run(0.1);
        var view = play
            .Battle.Object.GetComponentInChildren<ThrowEquipmentController>()!
            .WeaponContainer.WeaponGenerationView!;
        Assert.Equal("scythe", view.MeshFilter!.Mesh!.Name);

        play.Run(7);

        Assert.Equal("spear", view.MeshFilter.Mesh.Name);
    }

    [Fact]
    public void FlyingWeaponFallsWithTheRagdollOfItsTarget()
    {
        using var play = new PlayFixture(data: VehicleStages.SpearData);
        var target = play.Spawn("raider", 4).Model;
        VehicleStages.LaunchSpear(play.Battle, target);
        while (play.Battle.Location.LocationObjects["spear_projectile"].Any())
            play.Run(0.1);
        var spear = play
            .Battle.Object.GetComponentsInChildren<ThrowEquipmentController>()
            .Single(item => item.CharacterController is null);
        var height = spear.Transform.Position.Y;

        target.Stats["health"].SetAmount(0);
        play.Run(2.5);

        Assert.InRange(spear.Transform.Position.Y, -0.1f, height * 0.7f);
    }

    [Theory]
    [InlineData("wolf", 1, true)]
    [InlineData("wolf", 100, false)]
    [InlineData("deer", 1, false)]
    public void DriverRemarksOnlyOnAnEnemyRunDownAndKilled(string avatar, int health, bool remarks)
    {
        using var play = new PlayFixture();
        var (battle, victim) = (play.Battle, play.Spawn(avatar).Model);
        const string View = """ "kill_phrases": ["notify_tool_broken"], "say_phrase_after_kill_probability": 1 """;
        AddRecords(play, "transport_to_character_impact", new Case(View: View));
        var bike = TestVehicles.Create(battle.Location.Context);
        bike.Driver = battle.Character;
        bike.SetVelocity(new Vector3(8, 0, 0));
        victim.Stats["health"].SetAmount(health);

        battle.BattleContext.AddAction("test", bike, victim);
        play.Run(0.5);

        Assert.Equal(remarks, battle.Object.GetComponentsInChildren<SpeechHudController>().Count > 0);
    }

    [Fact]
    public void ChestAtHomeOpensWithoutAPose()
    {
        using var play = new PlayFixture();
        Start(play, "unlock_chest");
        Assert.False(
            play.Battle.PlayerView.AnimatorController.Animator.GetBool(CharacterParameters.ActionUseContainer)
        );
    }

    [Fact]
    public void FailingViewIsReportedOnceAndTheActionStillRuns()
    {
        using var play = new PlayFixture();
        AddRecords(play, "delay", new Case(Action: "\"delay\": 0.2"), viewType: "gather");
        for (var i = 0; i < 2; i++)
        {
            var action = play.Battle.BattleContext.BuildAction("test", play.Battle.Character);
            var completed = false;
            action.OnComplete += _ => completed = true;
            play.Battle.Location.Actions.AddAction(action);
            play.Run(0.5);
            Assert.True(completed);
        }
        Assert.Single(play.Errors, error => error.Contains("The view of location action 'test' failed"));
        play.Errors.Clear();
    }

    [Fact]
    public void ToolStaysInHandBetweenSwingsAndIsPutAwayWhenItBreaks()
    {
        using var play = new PlayFixture();
        var player = play.Battle.PlayerView;
        player.Model.Wear("club");
        player.Model.Inventories.Give("hatchet", 1);
        var hatchet = player.Model.Inventories.GetStacksById<IDurabilityInventoryStack>("hatchet")[0];
        hatchet.AddDurability(2 - hatchet.Durability);
        var tree = play.Battle.Location.ResourceObjects["spruce"].First();
        foreach (var heldAfterwards in (string[])["hatchet", "club"])
        {
            play.Battle.BattleContext.AddAction("gather", player.Model, tree);
            play.Run(0.4);
            Assert.Equal(("hatchet", true), (player.Holding(), player.IsWorking()));
            play.Run(1.5);
            Assert.Equal(heldAfterwards, player.Holding());
        }
        Assert.StartsWith(
            "Broken: Stone Hatchet",
            play.Battle.BattleUiController.FollowNotices.NotifyItem1.Notice.Text,
            StringComparison.Ordinal
        );
    }

    static void AddRecords(PlayFixture play, string key, Case setup, string? viewType = null)
    {
        var (references, factory) = (play.Game.References, FactoryManager.Factory);

        references.Actions["use_cleanliness"] = new ActionDescription(
            "use_cleanliness",
            JsonReader.ReadNode(
                """{"requirement": {}, "price": {"type": "inventory_stacks", "stacks": {"wood": 1}}, "reward": {}}"""
            )
        );
        references.ContentViews["test"] = new ContentView("test", EmptyRaw.Default);
        references.Rewards["test"] = references.Actions["use_cleanliness"].Reward;
        var actionType = ActionTypes.GetValueOrDefault(key, key);
        references.LocationActions["test"] = factory.Build<LocationActionDescriptionBase>(
            actionType,
            "test",
            Record(actionType, setup.Action)
        );
        references.LocationActionsView["test"] = factory.Build<LocationActionViewDescriptionBase>(
            viewType ?? key,
            "test",
            Record(viewType ?? key, setup.View)
        );

        static DataNode Record(string type, string keys) =>
            JsonReader.ReadNode($"{{\"type\": \"{type}\"{(keys == "" ? "" : ", ")}{keys}}}");
    }

    /// <summary>Not inlined, so that no local keeps the view alive.</summary>
    [MethodImpl(MethodImplOptions.NoInlining)]
    static (ILocationAction Action, WeakReference View) Start(PlayFixture play, string key)
    {
        var battle = play.Battle;
        var setup = Cases.GetValueOrDefault(key) ?? new Case();
        AddRecords(play, key, setup);
        if (setup.Item != "")
            battle.Character.Inventories.Give(setup.Item, 1);
        var owner = setup.Owner == "" ? battle.Character : FindTarget(play, setup.Owner)!;
        var action = battle.BattleContext.BuildAction("test", owner, FindTarget(play, setup.Target));
        battle.Location.Actions.AddAction(action);
        return (action, new WeakReference(battle.ActionViews.Views[action]));
    }

    static ILocationObject? FindTarget(PlayFixture play, string target)
    {
        var location = play.Battle.Location;
        return target switch
        {
            "" => null,
            "npc" => play.Spawn("deer").Model,
            "resource" => location.ResourceObjects["deadwood"].First(),
            "loot" => location.LootObjects.First(),
            "burrow" => WithWaypoints(location.LootObjects.First()),
            "wall" => BuildWall(play.Battle),
            "trader" => InviteTrader(play),
            "vehicle" => TestVehicles.Create(location.Context),
            "projectile" => TestVehicles.AddProjectile(location),
            "terminal" => CreateTerminal(),
            "lying" => new LyingObjectModel(
                "test",
                location.Context,
                location.Context.References.LocationObjectDescriptions["default"],
                EmptyRaw.Default
            ),
            _ => PlaceFurniture(location, target),
        };
    }

    static LootObjectModel WithWaypoints(LootObjectModel loot)
    {
        loot.SetWaypoints([]);
        return loot;
    }

    static GradeableBuilding BuildWall(BattleController battle)
    {
        HomeStages.BuildHouse(battle);
        return battle.Location.Builder.Walls.First();
    }

    static CharacterModel InviteTrader(PlayFixture play)
    {
        StationStages.OfferTrade(play.Game, "arrows_for_feathers");
        return play.Spawn("deer").Model;
    }

    static SimpleLocationObject CreateTerminal()
    {
        var terminal = new SimpleLocationObject("default");
        terminal.SetProperty("loading_complete", new BoolProperty(false));
        terminal.SetProperty(PropertyKeys.Position, new Vector3Property(Vector3.Zero));
        return terminal;
    }

    static IFurnitureBuilding PlaceFurniture(LocationModel location, string idOrType)
    {
        var description = location.Context.References.BuilderFurnitures.Values.FirstOrDefault(kind =>
            kind.Id == idOrType || kind.Type == idOrType
        );
        Assert.SkipWhen(description is null, $"The game has no {idOrType} furniture");
        var furniture = FactoryManager.Factory.Build<IFurnitureBuilding>(
            description.Type,
            location.Context,
            description,
            EmptyRaw.Default
        );
        furniture.Init();
        location.Builder.AddExistingFurnitureBuilding(furniture, 8, 8, sendEvent: true);
        return furniture;
    }
}
