using Emberhold.Framework.Data;
using Emberhold.Game.Core;

namespace Emberhold.Game.Model.Rules;

public sealed class EntityIdRequirement(DataNode node) : Requirement(node)
{
    readonly string id = node.GetString("id");

    public override bool Check(IEntity entity, IArguments arguments) => entity.Id == id;
}

/// <summary>Asks its question about another entity than the one it was given.</summary>
public abstract class OtherEntityRequirement(DataNode node) : Requirement(node)
{
    [DslEntityScope(EntityScope.None)]
    public IRequirement Requirement { get; } = node.GetDescription<IRequirement>("requirement");

    public override bool Check(IEntity entity, IArguments arguments) =>
        Requirement.Check(Other(entity, arguments), arguments);

    protected abstract IEntity Other(IEntity entity, IArguments arguments);
}

/// <summary>About an entity that the caller names.</summary>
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

/// <summary>About the player that the caller names, and that of this machine when he names none.</summary>
public sealed class PlayerEntityRequirement(DataNode node) : OtherEntityRequirement(node)
{
    protected override IEntity Other(IEntity entity, IArguments arguments) =>
        arguments.ContainsKey("player") ? arguments.GetEntity("player")! : entity.Context.Player;
}

/// <summary>About the character of the player.</summary>
[DslEntityScope(EntityScope.Player)]
public sealed class PlayerCharacterRequirement(DataNode node) : OtherEntityRequirement(node)
{
    protected override IEntity Other(IEntity entity, IArguments arguments) => entity.Get<IEntity>("character");
}
