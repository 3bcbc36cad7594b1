using System.Runtime.CompilerServices;
using Emberhold.Framework.Data;
using Emberhold.Game.Checks;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Construction;
using Emberhold.Game.Model.Construction.Furniture;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Items.Traders;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Model.Locations.Points;
using Emberhold.Game.Model.Players;
using Emberhold.Game.Model.Players.Healing;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Model.Progression.Contracts;
using Emberhold.Game.Model.Progression.Crafting;
using Emberhold.Game.Model.Progression.Questing;
using Emberhold.Game.Model.Progression.RewardTracks;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Model.Rules.Amounts;
using Emberhold.Game.Model.Rules.Flags;
using Emberhold.Game.Model.WorldMap;
using Emberhold.Game.Shop.Boxes;
using Emberhold.Game.Shop.Inbox;
using Emberhold.Game.Shop.Offers;
using Emberhold.Game.Tests.Model.Actors;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Game.Tests.Model.Rules;

/// <summary>Smoke test: builds every registered rule type and runs it on a fully equipped entity.</summary>
public sealed class EveryRuleTests : CharacterFixture
{
    // Keys that most rule types need.
    const string Common = """
        {
            "id": "named", "action": "named", "amount": 1, "first": 1, "second": 1, "durability": 1, "probability": 1, "subset_size": 1,
            "requirement": {}, "reward": {}, "else_reward": {}, "true_requirement": {}, "false_requirement": {},
            "resource": "coins", "stat": "health", "state": "busy", "effect": "itch", "flag": "seen", "random": "loot",
            "stack": "wood", "stack_id": "wood", "reward_stack": "wood", "tool_tag": "tool", "stacks": {"wood": 1},
            "trader": "ane", "recipe": "salt", "research": "hearth", "quest": "hunt", "board_id": "landing",
            "point": {"type": "player"}, "start_point": {"type": "player"}, "end_point": {"type": "owner"},
            "requirement_point": {"type": "player"}, "requirement_else_point": {"type": "player"}, "points": [{"type": "player"}],
            "entity_id": "player", "location_1_argument": "location", "location_2_argument": "location"
        }
        """;

    // Overrides by "family key", from Cases/, one file per subject.
    static readonly Dictionary<string, object?> Special = Directory
        .GetFiles(Path.Combine(AppContext.BaseDirectory, "Model/Rules/Cases"))
        .SelectMany(file => JsonReader.ReadNode(File.ReadAllText(file)))
        .ToDictionary();

    const string StaticData = """
        {
            "amounts": {"named": {"type": "single"}},
            "prices": {"named": {}},
            "requirements": {"named": {}},
            "rewards": {"named": {}},
            "actions": {"named": {"requirement": {}, "price": {}, "reward": {} } },
            "resources": {
                "coins": {"type": "static_resource"},
                "energy": {"type": "recovery_resource", "time_recovery": 60, "max_amount": 100},
                "today": {"type": "expiring_resource", "period": 200}
            },
            "effects": {"itch": {"type": "tick", "time": 2}},
            "locations": {"home": {"builder_grid_type": "home", "chunk_scale": 8, "chunk_grid_size": 4,
                "chunks_count_x": 1, "chunks_count_z": 1} },
            "builder_furnitures": {
                "ward": {"type": "shredder", "workbench": "ward", "reward": {}, "size_x": 1, "size_z": 1,
                    "foundament_checker": {"type": "any"} },
                "safe": {"type": "container", "inventory": "bag", "foundament_checker": {"type": "any"} },
                "pen": {"type": "workbench", "workbench": "pen", "foundament_checker": {"type": "any"} },
                "site": {"type": "collection", "collection": "site", "foundament_checker": {"type": "any"} }
            },
            "builder_collections": {"site": {"collections": {}, "reward": {} } },
            "player_collections": {"site": {"collections": {}, "reward": {} } },
            "workbenches": {"ward": {"type": "fuel", "recipes": {}, "recipes_time_modifier": {"type": "single"}, "fuel": {},
                "input_inventory": "bag", "output_inventory": "bag", "fuel_inventory": "bag"},
                "pen": {"type": "pet", "recipes": {}, "recipes_time_modifier": {"type": "single"}, "input_inventory": "bag",
                    "output_inventory": "bag", "feed_egg_inventory": "bag", "egg_inventory": "bag"} },
            "location_object_components": {"wear": {"type": "location_sbyte", "item_id": "wear"} },
            "location_objects": {"gate": {"components": {"wear": "wear"} } },
            "loot_objects": {"default": {"inventory": "bag"} },
            "healers": {"0": {"items": [{}, {}, {}]} },
            "global_maps": {"0": {"min_speed": 1, "max_speed": 2, "seconds_per_energy": 1, "event_groups": {}, "random": "loot",
                "map_points": {"points": [[0, 0]], "groups": {"all": [0]} }, "code_locations": {"vault": {"enter_reward": {} } },
                "events": {"fair": {"type": "preset", "time": 9, "locations": ["home"], "points_group": "all"} },
                "locations": {"home": {"levels": ["home"]} }, "enter_map_reward": {} } },
            "inbox_items": {"groups": {"goods": {"type": "stack", "max_amount": 5} }, "items": {"wood": {"group": "goods"} } },
            "shop_dota_gachas": {"dice": {"type": "shop_dota_gacha", "main_rewards_generator": {"type": "guaranteed"},
                "additional_rewards_generator": {"type": "guaranteed", "rewards": [{}, {}]} } },
            "shop_cumulative_boxes": {"jar": {"reward_stages": {} } },
            "offers": {"sale": {"type": "time_limited"} },
            "loot_object_views": {"default": {} },
            "researches": {"hearth": {
                "start_requirement": {}, "level_requirement": {}, "requirement": {}, "price": {}, "clear_reward": {}
            } },
            "quests": {"hunt": {"task": {} } },
            "contract_boards": {"landing": {
                "type": "default", "num_contracts": {"type": "single"}, "level_amount": {"type": "single"},
                "contracts_pool": {}, "resources": {}
            } },
            "pet_colors": {"red": {} },
            "pet_colors_view": {"red": {} },
            "versions": {"second": {"requirement": {} } },
            "weapon_stat_amounts": {"force": {"type": "base", "stat": "force"} },
            "player_inventories": {"box": {"inventory": "bag"}},
            "traders": {"ane": {"inventory": "bag", "recipe_reward": {} } },
            "trader_recipes": {
                "salt": {"requirement": {}, "reward": {}, "set_price_reward": {}, "set_reward_reward": {} }
            },
            "tools": {"axe": {"speed_modifier": 1, "durability_price": 1}},
            "items": {"axe": {"type": "gathering", "tool": "axe", "weapon": "spear"}},
            "inventory_stacks": {
                "wood": {"type": "limited", "max_amount": 20},
                "dog": {"type": "pet"},
                "puppy": {"type": "child_pet", "growth_points": {"type": "limited_resource"} },
                "basket": {"type": "pet_box", "stack": "puppy", "gender_amount": {"type": "single"},
                    "rank_amount": {"type": "single"}, "max_rank_amount": {"type": "single"} },
                "axe": {"type": "durability", "max_durability": 10, "tags": ["tool"]}
            }
        }
        """;

    readonly Dictionary<string, object> known = [];
    readonly LocationModel place;

    public EveryRuleTests()
        : base(StaticData)
    {
        var player = Game.Player;
        var references = Game.References;
        player.Add("stats", new ResourceCollection(references.Stats, []));
        player.Add("states", new States(player, references.States, []));
        player.Add("global_map", new GlobalMapMovement(player, []));
        player.Add("healer", new PlayerHealerModel(Game.Context, EmptyRaw.Default));
        player.Add("effects", new Effects(player, references.Effects, []));
        player.Add(
            "bool_flags",
            new BoolFlags(new BoolFlagsDescription("0", new() { ["flags"] = new List<object?> { "seen" } }), [])
        );
        foreach (var name in new[] { "inventories", "equip" })
        {
            var inventories = player.Add(name, new Inventories(player));
            inventories.AddInventory(new Inventory(player, 0, references.Inventories["bag"]));
            inventories.Add(references.InventoryStacks["axe"].CreateStack());
        }
        var kennel = player.Add("kennel", new Inventories(player));
        kennel.AddInventory(new Inventory(player, 0, references.Inventories["bag"]));
        kennel.Add(references.InventoryStacks["dog"].CreateStack());
        kennel.Add(references.InventoryStacks["puppy"].CreateStack());
        player.Add("player_inventories", new PlayerInventoriesModel(player, []));
        player.Add("trader", new PlayerTraderModel(player, []));
        player.Add("shop_inbox", new ShopInbox(new Player("0", Game.Context, []), []));
        player.Add("shop_dota_gachas", new ShopDotaGachas(references.ShopDotaGachasDescriptions, []));
        player.Add("shop_cumulative_boxes", new ShopCumulativeBoxes(references.ShopCumulativeBoxDescriptions, []));
        player.Add("offers", new OfferService(Game.Context, []));
        player.Add("quests", new Quests(references.Quests, []));
        player.Add("contract_boards", new ContractBoardModels(Game.Context, []));
        player.Add("versions", new VersionsModel(references.Versions, EmptyRaw.Default));
        player.Add("researches", new Researches(player, references.Researches, []));
        player.Add(
            "daily_login_reward_track",
            new RewardTrack(player, new RewardTrackResolver(references.RewardTracks, []), EmptyRaw.Default)
        );
        foreach (var name in new[] { "player", "global_map", "workbench" })
            known[name] = player;
        foreach (var name in new[] { "character", "target", "source" })
            known[name] = Hero;
        place = new LocationModel("home", Game.Context, []);
        place.AddPointOfInterest("well", default);
        Hero.SetPointOfInterest("den", default);
        known["location"] = place;
        known["building"] = BuildFurniture("site");
        player.Add("collections", new PlayerCollectionModels(Game.Context, []));
        known["color"] = "red";
        known["resource"] = "coins";
        known["stack"] = "wood";
        known["inventory_id"] = "inventories";
        known["inventories"] = "kennel";
    }

    public static TheoryData<string, string> Rules =>
        KeysOf(typeof(IReward), typeof(IRequirement), typeof(IPrice), typeof(IAmount), typeof(IPointOfInterest));

    public static TheoryData<string, string> Observers => KeysOf(typeof(IRequirementObserver), typeof(IPriceObserver));

    IFurnitureBuilding BuildFurniture(string id) =>
        place.Builder.BuildFurniture(Game.Player, place, 0, 0, 0, Game.References.BuilderFurnitures[id], false);

    static TheoryData<string, string> KeysOf(params Type[] families) =>
        [
            .. from type in typeof(TypeTable).Assembly.GetTypes()
            where type.IsSubclassOf(typeof(TypeTable)) && !type.IsAbstract
            from row in ((TypeTable)Activator.CreateInstance(type)!).Rows
            where families.Contains(row.Family)
            select (row.Family.Name, row.Key),
        ];

    [Theory]
    [MemberData(nameof(Rules))]
    public void RuleBuildsAndRuns(string family, string key)
    {
        using var world = new World();
        var node = NodeOf(family, key);
        known["cell_index"] = node.GetLong("cell_index");
        if (node.ContainsKey("component_id"))
        {
            place.LocationObjects.AddItem("gate");
            known["location_object"] = place.LocationObjects["gate"][0];
        }
        if (node.GetBool("in_pen"))
            known["workbench"] = ((WorkbenchFurnitureBuilding)BuildFurniture("pen")).Workbench;
        var entity = node.GetString("for") switch
        {
            "character" => Hero,
            "location" => Location,
            "account" => new Player("0", Game.Context, []),
            "place" => place,
            "map" => new GlobalMapModel(Game.Context, Game.References.GlobalMaps["0"], [], Game.Player),
            "ward" or "safe" or "pen" => BuildFurniture(node.GetString("for")),
            "workbench" => ((ShredderBuilding)BuildFurniture("ward")).Workbench,
            _ => (IEntity)Game.Player,
        };
        switch (family)
        {
            case nameof(IReward):
                var reward = Description.BuildTypedDescription<IReward>(node);
                Assert.NotNull(reward.Award(entity, ArgumentsFor(reward)));
                break;
            case nameof(IRequirement):
                var requirement = Description.BuildTypedDescription<IRequirement>(node);
                requirement.Check(entity, ArgumentsFor(requirement));
                break;
            case nameof(IAmount):
                var amount = Description.BuildTypedDescription<IAmount>(node);
                Assert.True(double.IsFinite(amount.Generate(entity, ArgumentsFor(amount))));
                break;
            case nameof(IPointOfInterest):
                var point = Description.BuildTypedDescription<IPointOfInterest>(node);
                Assert.True(float.IsFinite(point.Generate(new(entity, place, Hero, ArgumentsFor(point))).Length()));
                break;
            default:
                var price = Description.BuildTypedDescription<IPrice>(node);
                if (price.Check(entity, ArgumentsFor(price)))
                    price.Pay(entity, ArgumentsFor(price))?.Invoke();
                break;
        }
    }

    /// <summary>
    /// Builds arguments that include only the entities the rule declares with
    /// <see cref="DslRequiresArgumentAttribute"/>; the content check relies on those declarations.
    /// </summary>
    Arguments ArgumentsFor(object rule)
    {
        var needed = RuleCheck.ArgumentsOf(rule).ToHashSet();
        var arguments = new Arguments();
        foreach (var (name, value) in known)
            if (value is not IEntity || needed.Contains(name))
                arguments[name] = value;
        return arguments;
    }

    /// <summary>A closed screen drops its observers, so a detached observer must be collectable.</summary>
    [Theory]
    [MemberData(nameof(Observers))]
    public void AnObserverLeavesNoSubscriptionBehind(string family, string key)
    {
        var observer = AttachAndDetach(family, key);
        GC.Collect();
        Assert.False(observer.IsAlive);
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    WeakReference AttachAndDetach(string family, string key)
    {
        IRuleObserver observer =
            family == nameof(IPriceObserver)
                ? Description.BuildTypedDescription<IPrice>(NodeOf(nameof(IPrice), key)).Observe(Game.Player)
                : Description
                    .BuildTypedDescription<IRequirement>(NodeOf(nameof(IRequirement), key))
                    .Observe(Game.Player);
        observer.Attach();
        // Covers a double attach and a respawn, which replaces the character.
        observer.Attach();
        Game.Player.Exchange("character", Create("hunter"));
        observer.Detach();
        return new WeakReference(observer);
    }

    static DataNode NodeOf(string family, string key)
    {
        var node = JsonReader.ReadNode(Common);
        // Arithmetic amounts take amount nodes as operands, not plain numbers.
        if (family == nameof(IAmount) && key != "single")
            node["first"] = node["second"] = node["amount"] = new DataNode { ["type"] = "single", ["amount"] = 1L };
        foreach (var (name, value) in (Special.GetValueOrDefault($"{family} {key}") as DataNode)?.Copy() ?? [])
            node[name] = value;
        // An observer key without a rule of its own names a stand-in.
        node["type"] = node.GetString("type", key);
        return node;
    }
}
