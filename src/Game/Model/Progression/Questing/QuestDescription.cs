using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Model.Rules.Amounts;

namespace Emberhold.Game.Model.Progression.Questing;

/// <summary>A quest: one counted task.</summary>
public sealed class QuestDescription(string id, DataNode node) : Description(id)
{
    public const string TutorialQuestIdPrefix = "quest_tutorial_step";

    /// <summary>Activates the quest once it passes. Null for quests that a reward or a contract activates.</summary>
    [DslEntityScope(EntityScope.Player), DslGivesArgument("location", "home")]
    public IRequirement? StartRequirement { get; } =
        node.ContainsKey("start_requirement") ? node.GetDescription<IRequirement>("start_requirement") : null;

    /// <summary>Optional. Resets the quest once it passes, on the map too; the quest can then start again.</summary>
    [DslEntityScope(EntityScope.Player)]
    public IRequirement? ResetRequirement { get; } =
        node.ContainsKey("reset_requirement") ? node.GetDescription<IRequirement>("reset_requirement") : null;

    public QuestTaskDescription Task { get; } = new("task", node.GetNode("task"));

    /// <summary>Id for <see cref="References.GetTaskTerm"/>.</summary>
    public string ViewDescriptionId => Task.ViewDescriptionId == "" ? Id : Task.ViewDescriptionId;

    public bool IsTutorial => Id.StartsWith(TutorialQuestIdPrefix, StringComparison.Ordinal);

    /// <summary>True for quests that the HUD lists and that guidance follows.</summary>
    public bool IsGuided => Task.PostTutorialGuidance || IsTutorial;
}

[DslEntityScope(EntityScope.Player)]
public sealed class QuestTaskDescription(string id, DataNode node) : Description(id)
{
    /// <summary>Without it the quest counts but never completes.</summary>
    [DslField("autocomplete")]
    public bool AutoComplete { get; } = node.GetBool("autocomplete");

    public int CompleteAmount { get; } = node.GetInt("complete_amount");

    /// <summary>Raises the counter to its value. Null for tasks that only rewards count.</summary>
    [DslEntityScope(EntityScope.Player), DslGivesArgument("location", "home")]
    public IAmount? Progress { get; } = node.ContainsKey("progress") ? node.GetAmount("progress") : null;

    public IReward CompleteReward { get; } = node.TryGetDescription<IReward>("complete_reward");

    public string ViewDescriptionId { get; } = node.GetString("view_description_id");

    public bool PostTutorialGuidance { get; } = node.GetBool("post_tutorial_guidance");

    /// <summary>Whether it is guided before all others and listed above them.</summary>
    public bool IsUrgent { get; } = node.GetBool("is_urgent");

    [DslField("assist")]
    public QuestAssistDescription? QuestAssistDescription { get; } =
        node.ContainsKey("assist") ? node.GetDescription<QuestAssistDescription>("assist") : null;
}
