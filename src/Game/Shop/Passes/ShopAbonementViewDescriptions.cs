using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Model.Rules.Amounts;

namespace Emberhold.Game.Shop.Passes;

/// <summary>Display data of the battle pass with the same id.</summary>
[DslEntityScope(EntityScope.Player)]
public abstract class ShopAbonementBaseViewDescription(string id, DataNode node) : TypedDescription(id, node)
{
    [DslField(type: "terms")]
    public string Name { get; } = node.GetString("name");

    [DslField(type: "terms")]
    public string Description { get; } = node.GetString("description");

    [DslField(type: "sprites")]
    public string InboxSprite { get; } = node.GetString("inbox_sprite");

    [DslField("shop_pack")]
    public string ShopPackId { get; } = node.GetString("shop_pack");

    public string ShopPackCategory { get; } = node.GetString("shop_pack_category");

    [DslField("experience_resource", "resources")]
    public string ExperienceResourceId { get; } = node.GetString("experience_resource");

    public string BuyResultMessage { get; } = node.GetString("buy_result_message");

    [DslField("levelup_animation")]
    public string LevelUpAnimationName { get; } = node.GetString("levelup_animation");

    [DslField("show_reward_animation")]
    public string ShowRewardAnimationName { get; } = node.GetString("show_reward_animation");

    [DslField("hide_reward_animation")]
    public string HideRewardAnimationName { get; } = node.GetString("hide_reward_animation");

    /// <summary>The end of the season on the game clock. No countdown is shown once it has passed.</summary>
    [DslField("end_ts")]
    public IAmount EndTsAmount { get; } = node.GetAmount("end_ts");

    public IRequirement NextQuestsRequirement { get; } = node.GetDescription<IRequirement>("next_quests_requirement");

    public IAmount NextQuestsTs { get; } = node.GetAmount("next_quests_ts");
}

public sealed class ShopAbonementViewDescription(string id, DataNode node) : ShopAbonementBaseViewDescription(id, node)
{
    [DslField("claimed_rewards_resource", "resources")]
    public string ClaimedResourceId { get; } = node.GetString("claimed_rewards_resource");

    [DslField("quests", "quests")]
    public List<string> QuestsIds { get; } = node.GetStringList("quests");
}

public sealed class ShopAbonementQuestViewDescription(DataNode node)
{
    [DslField("quest", "quests")]
    public string QuestId { get; } = node.GetString("quest");

    [DslField("premium")]
    public bool IsPremium { get; } = node.GetBool("premium");

    [DslField("daily")]
    public bool IsDaily { get; } = node.GetBool("daily");

    public IRequirement Requirement { get; } = node.TryGetDescription<IRequirement>("requirement");
}

/// <summary>Display data of a two-track pass. Its quests are split into parts, one tab each.</summary>
public sealed class ShopQuestsBoxViewDescription(string id, DataNode node) : ShopAbonementBaseViewDescription(id, node)
{
    [DslField("free_claimed_rewards_resource", "resources")]
    public string FreeClaimedRewardsResourceId { get; } = node.GetString("free_claimed_rewards_resource");

    [DslField("premium_claimed_rewards_resource", "resources")]
    public string PremiumClaimedRewardsResourceId { get; } = node.GetString("premium_claimed_rewards_resource");

    public IAmount DayAmount { get; } = node.GetAmount("day_amount");

    public List<string> DayDescriptions { get; } = node.GetStringList("day_descriptions");

    public IRequirement NextQuestsByDateRequirement { get; } =
        node.GetDescription<IRequirement>("next_quests_by_date_requirement");

    public IRequirement DailyQuestsStartRequirement { get; } =
        node.GetDescription<IRequirement>("daily_quests_start_requirement");

    public IRequirement NextDailyQuestsRequirement { get; } =
        node.GetDescription<IRequirement>("next_daily_quests_requirement");

    public IAmount NextDailyQuestsTs { get; } = node.GetAmount("next_daily_quests_ts");

    public IAmount QuestComplete { get; } = node.GetAmount("quest_complete");

    /// <summary>Its n-th member opens the n-th part.</summary>
    public CompositeRequirement PartsRequirements { get; } =
        (CompositeRequirement)node.GetDescription<IRequirement>("parts_requirements");

    /// <summary>The start time of each part.</summary>
    [DslField(type: "amounts")]
    public List<string> PartsBeginAmounts { get; } = node.GetStringList("parts_begin_amounts");

    /// <summary>The quests of each part.</summary>
    public List<List<ShopAbonementQuestViewDescription>> Quests { get; } =
    [
        .. (node.GetObjectList("quests") ?? []).Select(part =>
            ((IEnumerable<object?>)part!)
                .Select(quest => new ShopAbonementQuestViewDescription((DataNode)quest!))
                .ToList()
        ),
    ];

    public string NoteListHeader { get; } = node.GetString("note_list_header");

    public string QuestsListHeader { get; } = node.GetString("quests_list_header");

    /// <summary>Shown on a closed part whose start time does not explain why it is closed.</summary>
    [DslField(type: "terms")]
    public string QuestsListLockText { get; } = node.GetString("quests_list_lock_text");

    public bool IsPartOpen(IEntity player, int part) =>
        part < PartsRequirements.Requirements.Count
        && PartsRequirements.Requirements[part].Check(player, Arguments.None);
}

/// <summary>One season: its pass, its time window and the packs of shop view "0" that sell premium and levels.</summary>
public sealed class ShopAbonementViewSettingDescription(DataNode node)
{
    public string SkipPackViewId { get; } = node.GetString("skip_pack_view_id");

    public string BuyPackViewId { get; } = node.GetString("buy_pack_view_id");

    [DslField(type: "shop_abonements")]
    public string AbonementId { get; } = node.GetString("abonement_id");

    [DslField(type: "amounts")]
    public string FinishTs { get; } = node.GetString("finish_ts");

    [DslField(type: "amounts")]
    public string StartTs { get; } = node.GetString("start_ts");

    public double GetTimeToStart(IEntity player) => TimeUntil(player, StartTs);

    public double GetTimeToFinish(IEntity player) => TimeUntil(player, FinishTs);

    public bool IsRunning(IEntity player) => GetTimeToStart(player) <= 0 && GetTimeToFinish(player) > 0;

    static double TimeUntil(IEntity player, string amountId) =>
        player.Context.References.Amounts[amountId].Generate(player) - player.Context.TsNow.Now;
}

public sealed class ShopAbonementViewSettingsDescription(DataNode node)
{
    public List<ShopAbonementViewSettingDescription> Items { get; } =
        node.GetNodeList("items").ConvertAll(item => new ShopAbonementViewSettingDescription(item));

    /// <summary>Returns the first running season, else the last one; null if there are none.</summary>
    public ShopAbonementViewSettingDescription? GetActualSetting(IEntity player) =>
        Items.Find(setting => setting.IsRunning(player)) ?? Items.LastOrDefault();
}

sealed class ShopPassViewTypes : TypeTable<ShopAbonementBaseViewDescription>
{
    public ShopPassViewTypes()
    {
        Add<ShopAbonementViewDescription>("abonement");
        Add<ShopQuestsBoxViewDescription>("quests_box");
    }
}
