using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Model.Rules.Flags;

/// <summary>Met if the player's flag is active.</summary>
[DslEntityScope(EntityScope.Player)]
public sealed class BoolFlagRequirement(DataNode node) : Requirement(node)
{
    [DslField("flag")]
    public string FlagId { get; } = node.GetString("flag");

    public override bool Check(IEntity entity, IArguments arguments) => entity.BoolFlags()[FlagId].IsActive;
}

/// <summary>Notifies whenever the flag changes.</summary>
public sealed class BoolFlagRequirementObserver(IEntity player, BoolFlagRequirement requirement)
    : RequirementObserver<BoolFlagRequirement>(player, requirement)
{
    protected override Action? Subscribe()
    {
        var flag = Player.BoolFlags()[Requirement.FlagId];
        flag.Changed += OnChanged;
        return () => flag.Changed -= OnChanged;
    }

    void OnChanged() => Notify(Check());
}

[DslEntityScope(EntityScope.Player)]
public sealed class SetBoolFlagReward(DataNode node) : Reward(node)
{
    readonly string flag = node.GetString("flag");
    readonly bool value = node.GetBool("value");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        entity.BoolFlags()[flag].SetActive(value);
        return EmptyResult();
    }
}

sealed class FlagRequirementTypes : TypeTable<IRequirement>
{
    public FlagRequirementTypes() => Add<BoolFlagRequirement>("bool_flag");
}

sealed class FlagRequirementObserverTypes : TypeTable<IRequirementObserver>
{
    public FlagRequirementObserverTypes() => Add<BoolFlagRequirementObserver>("bool_flag");
}

sealed class FlagRewardTypes : TypeTable<IReward>
{
    public FlagRewardTypes() => Add<SetBoolFlagReward>("set_bool_flag");
}
