using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Model.Rules;

public sealed class EntityIdRequirement(DataNode node) : Requirement(node)
{
    readonly string id = node.GetString("id");

    public override bool Check(IEntity entity, IArguments arguments) => entity.Id == id;
}

/// <summary>Base class of requirements that check an inner requirement on a different entity.</summary>
public abstract class OtherEntityRequirement(DataNode node) : Requirement(node)
{
    [DslEntityScope(EntityScope.None)]
    public IRequirement Requirement { get; } = node.GetDescription<IRequirement>("requirement");

    public override bool Check(IEntity entity, IArguments arguments) =>
        Requirement.Check(Other(entity, arguments), arguments);

    protected abstract IEntity Other(IEntity entity, IArguments arguments);
}

/// <summary>Checks the entity in the named argument.</summary>
public sealed class EntityRequirement(DataNode node) : OtherEntityRequirement(node)
{
    [DslField(type: "arguments")]
    readonly string entityId = node.GetString("entity_id");

    protected override IEntity Other(IEntity entity, IArguments arguments) => arguments.GetEntity(entityId)!;
}

[DslRequiresArgument("location")]
public sealed class LocationEntityRequirement(DataNode node) : OtherEntityRequirement(node)
{
    protected override IEntity Other(IEntity entity, IArguments arguments) => arguments.GetEntity("location")!;
}

[DslRequiresArgument("character")]
public sealed class CharacterEntityRequirement(DataNode node) : OtherEntityRequirement(node)
{
    protected override IEntity Other(IEntity entity, IArguments arguments) => arguments.GetEntity("character")!;
}

/// <summary>Checks the "player" argument, or the local player if it is absent.</summary>
public sealed class PlayerEntityRequirement(DataNode node) : OtherEntityRequirement(node)
{
    protected override IEntity Other(IEntity entity, IArguments arguments) =>
        arguments.ContainsKey("player") ? arguments.GetEntity("player")! : entity.Context.Player;
}

/// <summary>Checks the player's character.</summary>
[DslEntityScope(EntityScope.Player)]
public sealed class PlayerCharacterRequirement(DataNode node) : OtherEntityRequirement(node)
{
    protected override IEntity Other(IEntity entity, IArguments arguments) => entity.CharacterEntity();
}
