/*
 * Tests what the player's character has selected and reports when that selection changes the
 * outcome. The requirement compares the use target's location object id with one from data. The
 * observer listens to the selection that its requirement depends on and lets NotifyIfChanged
 * decide whether to report. It is registered for both use and enemy target type names, so it picks
 * the selection by the requirement's class.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Actors.Rules;

/// <summary>Passes if the character's use target has the location object id.</summary>
public sealed class UseTargetIsRequirement(DataNode node) : Requirement(node)
{
    [DslField(type: "location_objects")]
    readonly string locationObjectId = node.GetString("location_object_id");

    /// <summary>Legacy name of "location_object_id".</summary>
    [DslField(type: "location_objects")]
    readonly string useTargetId = node.GetString("use_target_id");

    public override bool Check(IEntity entity, IArguments arguments)
    {
        // The legacy id counts only if the current one is empty. If both are empty the check
        // fails, even when nothing is selected.
        var wanted = locationObjectId == "" ? useTargetId : locationObjectId;
        // Accepts the character itself or an entity that leads to one. Without a character or a
        // selected item the comparison is against null and yields false.
        var character = entity as CharacterModel ?? entity.TryCharacter();
        return wanted != "" && character?.UseTarget.Item?.LocationObjectId == wanted;
    }
}

/// <summary>Observes the use or enemy target of the player's character.</summary>
public sealed class TargetRequirementObserver(IEntity player, IRequirement requirement)
    : RequirementObserver<IRequirement>(player, requirement)
{
    protected override Action? Subscribe()
    {
        if (Player.TryCharacter() is not { } character)
            return null;
        // Anything other than UseTargetIsRequirement falls through to the enemy target, so another
        // use-target requirement would need its own case here.
        var target = Requirement is UseTargetIsRequirement ? character.UseTarget : character.EnemyTarget;
        target.Selected += OnSelected;
        return () => target.Selected -= OnSelected;
    }

    void OnSelected(Selection<ILocationObject> selection, ILocationObject? oldItem, ILocationObject? newItem) =>
        NotifyIfChanged();
}

sealed class TargetRequirementTypes : TypeTable<IRequirement>
{
    public TargetRequirementTypes() => Add<UseTargetIsRequirement>("is_use_target_selected");
}

sealed class TargetRequirementObserverTypes : TypeTable<IRequirementObserver>
{
    public TargetRequirementObserverTypes() =>
        Add<TargetRequirementObserver>("is_use_target_selected", "is_enemy_target_selected");
}
