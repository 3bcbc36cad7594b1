using Emberhold.Game.Core;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Model.Rules.Amounts;

namespace Emberhold.Game.Model.Players.Resources;

public sealed class ResourceAmountObserver(IEntity entity, ResourceAmount amount) : AmountObserver(entity, amount)
{
    readonly IResource resource = entity.Resource(amount.Resource);

    public override void Attach() => resource.AmountChanged += OnChanged;

    public override void Detach() => resource.AmountChanged -= OnChanged;

    void OnChanged(IResource changed, double oldValue, double newValue) => CallChanged();
}

/// <summary>Notifies on every change of the resource, even if the result is the same.</summary>
public sealed class ResourceRequirementObserver : RequirementObserver<IRequirement>
{
    readonly string resourceId;

    public ResourceRequirementObserver(IEntity player, ResourceRequirement requirement)
        : base(player, requirement) => resourceId = requirement.ResourceId;

    public ResourceRequirementObserver(IEntity player, ResourceAmountRequirement requirement)
        : base(player, requirement) => resourceId = requirement.ResourceId;

    protected override Action? Subscribe()
    {
        var resource = Player.Resource(resourceId);
        resource.AmountChanged += OnChanged;
        return () => resource.AmountChanged -= OnChanged;
    }

    void OnChanged(IResource resource, double oldValue, double newValue) => Notify(Check());
}

/// <summary>Notifies when the level is reached or lost.</summary>
public sealed class LevelRequirementObserver(IEntity player, LevelRequirement requirement)
    : RequirementObserver<LevelRequirement>(player, requirement)
{
    protected override Action? Subscribe()
    {
        var experience = Requirement.GetExperienceResource(Player);
        experience.LevelChanged += OnChanged;
        return () => experience.LevelChanged -= OnChanged;
    }

    void OnChanged(IResource resource, int oldLevel, int newLevel)
    {
        var isReached = newLevel >= Requirement.Level - 1;
        if (isReached != oldLevel >= Requirement.Level - 1)
            Notify(isReached);
    }
}

/// <summary>Notifies when the price becomes affordable or unaffordable.</summary>
public sealed class StaticResourcePriceObserver(IEntity player, ResourcePrice price)
    : PriceObserver<ResourcePrice>(player, price)
{
    protected override Action? Subscribe()
    {
        var resource = Player.Resource(Price.ResourceId);
        resource.AmountChanged += OnChanged;
        return () => resource.AmountChanged -= OnChanged;
    }

    void OnChanged(IResource resource, double oldValue, double newValue)
    {
        var isEnough = newValue >= Price.Amount;
        if (isEnough != oldValue >= Price.Amount)
            Notify(isEnough);
    }
}
