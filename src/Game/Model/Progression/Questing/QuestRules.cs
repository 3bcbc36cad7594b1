using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Progression.Questing;

[DslEntityScope(EntityScope.Player)]
public abstract class QuestRewardBase(DataNode node) : Reward(node)
{
    [DslField("quest", "quests")]
    public string QuestId { get; } = node.GetString("quest");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        Apply(entity.Quests()[QuestId], entity, arguments);
        return EmptyResult();
    }

    protected abstract void Apply(Quest quest, IEntity player, IArguments arguments);
}

/// <summary>Activates the quest unless it is already activated or completed.</summary>
public sealed class QuestReward(DataNode node) : QuestRewardBase(node)
{
    protected override void Apply(Quest quest, IEntity player, IArguments arguments)
    {
        if (quest.CheckActivate())
            quest.Activate();
    }
}

/// <summary>Counts towards an activated quest. The argument "inc_amount" overrides the amount.</summary>
public class QuestCounterIncReward(DataNode node) : QuestRewardBase(node)
{
    readonly int amount = node.GetInt("amount", 1);

    protected virtual string AmountArgument => "inc_amount";

    protected override void Apply(Quest quest, IEntity player, IArguments arguments)
    {
        if (quest.Activated && quest.CheckIncCounter())
            quest.IncCounter(
                player,
                arguments.ContainsKey(AmountArgument) ? unchecked((int)arguments.GetLong(AmountArgument)) : amount
            );
    }
}

public sealed class ResetQuestReward(DataNode node) : QuestRewardBase(node)
{
    protected override void Apply(Quest quest, IEntity player, IArguments arguments) => quest.Reset();
}

[DslEntityScope(EntityScope.Player)]
public abstract class QuestRequirement(DataNode node) : Requirement(node)
{
    [DslField("quest", "quests")]
    public string QuestId { get; } = node.GetString("quest");

    public override bool Check(IEntity entity, IArguments arguments) => Check(entity.Quests()[QuestId]);

    protected abstract bool Check(Quest quest);
}

/// <summary>Met once the quest is activated, even after it completes.</summary>
public sealed class QuestActiveRequirement(DataNode node) : QuestRequirement(node)
{
    protected override bool Check(Quest quest) => quest.Activated;
}

public sealed class QuestCompletedRequirement(DataNode node) : QuestRequirement(node)
{
    protected override bool Check(Quest quest) => quest.Activated && quest.Completed;
}

public sealed class QuestInProgressRequirement(DataNode node) : QuestRequirement(node)
{
    protected override bool Check(Quest quest) => quest.IsInProgress;
}

public sealed class QuestRequirementObserver(IEntity player, QuestRequirement requirement)
    : RequirementObserver<QuestRequirement>(player, requirement)
{
    protected override Action? Subscribe()
    {
        var quest = Player.Quests()[Requirement.QuestId];
        quest.OnActivated += OnChanged;
        quest.OnCompleted += OnChanged;
        quest.OnReset += OnChanged;
        return () =>
        {
            quest.OnActivated -= OnChanged;
            quest.OnCompleted -= OnChanged;
            quest.OnReset -= OnChanged;
        };
    }

    void OnChanged(Quest quest) => NotifyIfChanged();
}

sealed class QuestRewardTypes : TypeTable<IReward>
{
    public QuestRewardTypes()
    {
        Add<QuestReward>("quest");
        Add<QuestCounterIncReward>("quest_counter_inc");
        Add<ResetQuestReward>("reset_quest");
    }
}

sealed class QuestRequirementTypes : TypeTable<IRequirement>
{
    public QuestRequirementTypes()
    {
        Add<QuestActiveRequirement>("quest_active");
        Add<QuestCompletedRequirement>("quest_completed");
        Add<QuestInProgressRequirement>("quest_in_progress");
    }
}

sealed class QuestObserverTypes : TypeTable<IRequirementObserver>
{
    public QuestObserverTypes() => Add<QuestRequirementObserver>("quest_completed", "quest_in_progress");
}
