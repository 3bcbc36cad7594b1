/*
 * Sets up a player with a small hand-written shop so that tests can give rewards, move time, and
 * save and load. The constructor expands the short JSON, builds the game on it and then loads the
 * new player; the fixture itself acts as host and dialogs for the payments manager. Load swaps in
 * a new player on the same game, and Reload does so from the current player's saved text. The
 * fragile reward reads a per-thread flag, which lets a test make it fail on demand.
 */
using System.Text.RegularExpressions;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Shop;
using Emberhold.Game.Shop.Inbox;
using Emberhold.Game.Shop.Payments;
using Emberhold.Game.Telemetry;

namespace Emberhold.Game.Tests.Shop;

/// <summary>A real player on the shipped content, with a small shop of its own. The clock starts at 1000.</summary>
public abstract class ShopFixture : IShopHost, IPurchaseDialogs, IDisposable
{
    /// <summary>
    /// An @ and one letter stand for an external reference to the reward of that name, so this is
    /// not valid JSON until Expand has run. The typo_set and typo_jar items point at the stacks
    /// sett and jarr, which have no set or box below, and the stages of the jar are listed from
    /// last to first.
    /// </summary>
    const string Shop = """
        {
            "resources": {"a": {"type": "static_resource"}, "b": {"type": "static_resource"}, "c": {"type": "static_resource"}},
            "rewards": {
                "a": {"type": "static_resource", "resource": "a", "amount": 1},
                "b": {"type": "static_resource", "resource": "b", "amount": 1},
                "c": {"type": "fragile"}
            },
            "actions": {
                "pouch": {"requirement": {}, "price": {}, "reward": @c},
                "bundle": {"requirement": {}, "price": {"type": "static_resource", "resource": "donut", "amount": 50}, "reward": @c}
            },
            "transaction": {"pouch": {}},
            "offers": {"sale": {"type": "time_limited", "duration": 60}},
            "inbox_items": {
                "groups": {
                    "goods": {"type": "stack", "max_amount": 3, "take_size": 2, "expiring_time": 100, "take_reward": {"type": "inbox_stack_take"}},
                    "dice": {"type": "dota_gacha", "max_amount": 9},
                    "sets": {"type": "deffered_set", "max_amount": 1},
                    "jars": {"type": "cumulative_box", "max_amount": 1},
                    "letters": {"type": "content_note", "max_amount": 1, "expiring_time": 100}
                },
                "items": {
                    "berries": {"group": "goods", "stack": "berries", "received_reward": @a}, "dice": {"group": "dice", "stack": "dice"},
                    "set": {"group": "sets", "stack": "set"}, "jar": {"group": "jars", "stack": "jar"},
                    "letter": {"group": "letters", "stack": "letter"},
                    "typo_set": {"group": "sets", "stack": "sett"}, "typo_jar": {"group": "jars", "stack": "jarr"}
                }
            },
            "shop_dota_gachas": {"dice": {
                "type": "shop_dota_gacha",
                "main_rewards_generator": {"type": "weight", "random": "loot", "rewards": [
                    {"weight": 1, "reward": @a}, {"weight": 1, "reward": @c}
                ]},
                "additional_rewards_generator": {"type": "determined", "rewards": [{"try_number": 2, "reward": @b}]}
            }},
            "shop_deffered_sets": {"set": {
                "first_reward": @a, "repeatable_rewards": {"r": {"period": 100, "reward": @b}}, "lifetime": 300, "finish_reward": @c
            }},
            "shop_cumulative_boxes": {"jar": {"reward_stages": {
                "2": {"rewards_generator": {"type": "guaranteed", "rewards": [{"reward": @c}]}},
                "1": {"resource_value": 25, "rewards_generator": {"type": "guaranteed", "rewards": [{"reward": @b}]}},
                "0": {"resource_value": 10, "rewards_generator": {"type": "guaranteed", "rewards": [{"reward": @a}]}}
            }}}
        }
        """;

    /// <summary>
    /// Kept per thread, so breaking the reward in one test does not reach tests that run on other
    /// threads.
    /// </summary>
    [ThreadStatic]
    static bool isBroken;

    protected ShopFixture()
    {
        // A thread may be reused by a later test, so a flag left set is cleared first.
        isBroken = false;
        Game = new(GameContent.With(Expand(Shop)), new FragileTypes());
        PaymentsManager = new(this);
        Load(Game.References.NewPlayerNode.GetNode("player").Copy());
    }

    /// <summary>
    /// Replaced by every Load, so a reference taken before Reload points to a disposed player.
    /// </summary>
    public Player Player { get; private set; } = null!;

    public PaymentsManager PaymentsManager { get; }

    public AnalyticsManager AnalyticsManager { get; } = new();

    protected TestGame Game { get; }

    protected ShopInbox Inbox => Player.ShopInbox;

    /// <summary>The amounts of the resources a, b and c.</summary>
    protected string Got => string.Join(' ', "abc".Select(id => Player.Resource($"{id}").GetAmount()));

    /// <summary>Makes the reward c throw.</summary>
    protected static void Break(bool value = true) => isBroken = value;

    public virtual void Dispose()
    {
        Game.Dispose();
        GC.SuppressFinalize(this);
    }

    void IPurchaseDialogs.SetPurchaseInProgress(bool isInProgress) { }

    void IPurchaseDialogs.ShowPurchaseMessage(string captionTerm, string textTerm) { }

    protected static DataNode Node(string json) => JsonReader.ReadNode(Expand(json));

    protected void Load(DataNode saved)
    {
        Player?.Dispose();
        Player = new("0", Game.Context, saved);
        Player.Init();
    }

    /// <summary>
    /// The text is taken before Load disposes the old player.
    /// </summary>
    protected void Reload() => Load(JsonReader.ReadNode(Player.ToSavedText()));

    /// <summary>
    /// Takes an absolute time: At(1060) is 60 after the start. The clock moves first because the
    /// timers are built on it.
    /// </summary>
    protected void At(double time)
    {
        Game.Clock.Sync(time);
        Game.Timers.Update();
    }

    static string Expand(string json) => Regex.Replace(json, "@(.)", """{"type": "external", "id": "$1"}""");

    public sealed class FragileReward(DataNode node) : Reward(node)
    {
        public override IRewardResult Award(IEntity entity, IArguments arguments)
        {
            // The throw is evaluated as the argument, before Add is called, so a broken reward
            // leaves c unchanged.
            entity.Resource("c").Add(isBroken ? throw new InvalidOperationException("Broken") : 1);
            return EmptyResult();
        }
    }

    sealed class FragileTypes : TypeTable<IReward>
    {
        public FragileTypes() => Add<FragileReward>("fragile");
    }
}
