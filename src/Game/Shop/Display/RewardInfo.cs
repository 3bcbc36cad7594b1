/*
 * Builds the rows that show what a reward would give or what an award gave. A preview goes through
 * Rows, which unwraps nested rewards by calling GetInfo again until it reaches resources or inbox
 * items; a result is unwrapped in the same way from its own parts. Both end in ResourceRows or
 * InboxRows, which take names and sprites from the view tables. Each reward and each result runs
 * inside Isolate, so a failure costs only the rows of the innermost one that broke.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Shop.Inbox;

namespace Emberhold.Game.Shop.Display;

/// <summary>Turns rewards and their results into display rows. Rewards that have nothing to show yield none.</summary>
public static class RewardInfo
{
    /// <summary>Previews rewards for the player's current state. A broken reward is reported and skipped.</summary>
    public static List<SingleRewardInfo> GetInfo(Player player, params IEnumerable<IReward> rewards) =>
        [.. rewards.SelectMany(reward => Isolate(() => Rows(player, reward)))];

    /// <summary>Describes what an award gave.</summary>
    public static List<SingleRewardInfo> GetInfo(References references, IRewardResult result) =>
        Isolate(() =>
            result switch
            {
                CompositeRewardResult composite =>
                [
                    .. composite.RewardResults.SelectMany(part =>
                        part is EmptyRewardResult ? [SingleRewardInfo.Blank] : GetInfo(references, part)
                    ),
                ],
                ShopInboxRewardResult inbox => InboxRows(references, inbox.ItemId, inbox.Amount),
                StaticResourceRewardResult resource => ResourceRows(references, resource.ResourceId, resource.Amount),
                _ => [],
            }
        );

    /// <summary>
    /// Random rewards list each candidate instead of drawing one: entries of 10 and 20 of a
    /// resource give two rows, 10 and 20. A chance reward shows its full amount without the chance.
    /// A gated reward whose requirement fails falls through to the last case and yields no rows, as
    /// do entity rewards of other types. Amounts that are generated use the player's state at the
    /// time of the call.
    /// </summary>
    static List<SingleRewardInfo> Rows(Player player, IReward reward)
    {
        var references = player.References;
        return reward switch
        {
            CompositeReward composite => GetInfo(player, composite.Rewards),
            ExternalReward external => GetInfo(player, references.Rewards[external.RewardId]),
            EntityReward { Type: "player_entity" } scoped => GetInfo(player, scoped.Reward),
            ProbabilityReward chance => GetInfo(player, chance.Reward),
            RandomWeightReward weighted => GetInfo(player, weighted.Rewards.Select(entry => entry.Reward)),
            PandoraBoxRandomReward weighted => GetInfo(player, weighted.Rewards.Select(entry => entry.Reward)),
            RequirementReward gated when gated.Requirement.Check(player, Arguments.None) => GetInfo(
                player,
                gated.Reward
            ),
            RequirementElseReward choice => GetInfo(
                player,
                choice.Requirement.Check(player, Arguments.None) ? choice.Reward : choice.ElseReward
            ),
            StaticResourceReward resource => ResourceRows(references, resource.ResourceId, resource.Amount),
            StaticResourceAmountReward resource => ResourceRows(
                references,
                resource.ResourceId,
                resource.Amount.Generate(player)
            ),
            SetResourceAmountReward resource => ResourceRows(
                references,
                resource.ResourceId,
                resource.Amount.Generate(player)
            ),
            CooldownStaticResourceReward cooldown => ResourceRows(
                references,
                cooldown.ResourceId,
                cooldown.Period.Generate(player)
            ),
            ExperienceReward experience => ResourceRows(references, experience.ResourceId, experience.Amount),
            ShopInboxReward inbox =>
            [
                .. InboxRows(references, inbox.StackId, inbox.Amount, inbox.RewardInfoData)
                    .Select(row => row with { IsInInbox = !inbox.ToBag }),
            ],
            _ => [],
        };
    }

    /// <summary>
    /// A resource without a view is treated as having nothing to show, so it yields no row and no
    /// error is reported.
    /// </summary>
    static List<SingleRewardInfo> ResourceRows(References references, string id, double amount) =>
        references.ResourceViewDescriptions.TryGetValue(id, out var view)
            ?
            [
                new(
                    id,
                    view.Icon,
                    amount,
                    view.Name,
                    view.Description,
                    view.Material,
                    AmountFormat: view.AmountFormatter
                ),
            ]
            : [];

    /// <summary>
    /// The display overrides come only with previews; award results carry none, so their weapon
    /// rows use the defaults.
    /// </summary>
    static List<SingleRewardInfo> InboxRows(
        References references,
        string itemId,
        int amount,
        RewardInfoData? data = null
    )
    {
        // The row is identified by the item's stack id, not by the inbox item id, so different
        // items that share a stack get the same id and can be merged by it.
        var id = references.ShopInboxItemsDescription.Items[itemId].StackId;
        // The type of the item's group decides which view table holds the stack id. A new group
        // type needs a case here, or its items silently show nothing.
        switch (references.ShopInboxItemsDescription.GroupOf(itemId).Type)
        {
            case "stack":
                var item = references.InventoryStackViews[id];
                return [new(id, item.Sprite, amount, item.Name, item.Description)];
            case "weapon_stack":
                return [WeaponRow(references, id, amount, data ?? new(EmptyRaw.Default))];
            case "gacha" or "special_box" or "simple_box" or "gift_box":
                var box = references.ShopGachasViewDescriptions[id];
                return [new(id, box.BigSprite, amount, box.Name, box.Title)];
            case "dota_gacha" or "new_dota_gacha":
                var dice = references.ShopDotaGachasViewDescriptions[id];
                return [new(id, dice.InboxSprite, amount, dice.Name, dice.Description, "Store")];
            default:
                return [];
        }
    }

    /// <summary>
    /// The amount is hidden but still stored in the row, so merging can sum it.
    /// </summary>
    static SingleRewardInfo WeaponRow(References references, string id, int amount, RewardInfoData data)
    {
        var view = references.InventoryStackViews[id];
        // An override is a key into this view's custom sprites; a key the view lacks makes the row
        // fail rather than fall back to the normal sprite.
        var sprite = data.Sprite == "" ? view.Sprite : view.CustomSprites[data.Sprite];
        return new(id, sprite, amount, view.Name, view.Description, data.Material, ShowAmount: false)
        {
            InventoryStack = references.InventoryStacks[id].CreateStack(),
            HidePoints = data.HidePoints,
        };
    }

    /// <summary>
    /// The callback has to return a finished list. A lazy sequence would run after the try block,
    /// and its exceptions would escape.
    /// </summary>
    static List<SingleRewardInfo> Isolate(Func<List<SingleRewardInfo>> build)
    {
        try
        {
            return build();
        }
        catch (Exception exception)
        {
            // Nested calls catch their own errors first, so a broken part of a composite is
            // reported once, and the parts before and after it keep their rows.
            AnalyticsService.TrackException(exception);
            return [];
        }
    }
}
