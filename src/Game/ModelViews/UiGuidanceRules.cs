using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.ModelViews;

/// <summary>The named widgets that are on screen, as rules see them.</summary>
public interface IUiTargets
{
    /// <summary>Raised with the id of a target that was registered or removed.</summary>
    event Action<string>? UiTargetChanged;

    bool HasUiTarget(string id);
}

/// <summary>Passes while the named widget is on screen.</summary>
public sealed class UiTargetRegisteredRequirement(DataNode node) : Requirement(node)
{
    readonly string uiTargetId = node.GetString("ui_target_id");

    public override bool Check(IEntity entity, IArguments arguments) =>
        entity.Context.ModelView.UiTargets?.HasUiTarget(uiTargetId) == true;
}

public sealed class UiTargetRegisteredRequirementObserver(IEntity player, UiTargetRegisteredRequirement requirement)
    : RequirementObserver<UiTargetRegisteredRequirement>(player, requirement)
{
    protected override Action? Subscribe()
    {
        if (Player.Context.ModelView.UiTargets is not { } targets)
            return null;
        targets.UiTargetChanged += OnChanged;
        return () => targets.UiTargetChanged -= OnChanged;
    }

    void OnChanged(string id) => NotifyIfChanged();
}

sealed class UiGuidanceRequirementTypes : TypeTable<IRequirement>
{
    public UiGuidanceRequirementTypes() => Add<UiTargetRegisteredRequirement>("ui_target_registered");
}

sealed class UiGuidanceObserverTypes : TypeTable<IRequirementObserver>
{
    public UiGuidanceObserverTypes() => Add<UiTargetRegisteredRequirementObserver>("ui_target_registered");
}
