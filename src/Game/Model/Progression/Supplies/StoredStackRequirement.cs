using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Progression.Supplies;

/// <summary>Met if the item lies in any of the location's <see cref="ItemStores"/>.</summary>
[DslEntityScope(EntityScope.Location)]
public sealed class StoredStackRequirement(DataNode node) : Requirement(node)
{
    [DslField(type: "inventory_stacks")]
    readonly string stackId = node.GetString("stack_id");

    public override bool Check(IEntity entity, IArguments arguments) =>
        ItemStores.Find((LocationModel)entity).Any(store => store.Contents.StackAmount(stackId) > 0);
}

sealed class SupplyRequirementTypes : TypeTable<IRequirement>
{
    public SupplyRequirementTypes() => Add<StoredStackRequirement>("stored_stack");
}
