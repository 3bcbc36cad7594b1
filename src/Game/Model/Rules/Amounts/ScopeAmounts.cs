using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Model.Rules.Amounts;

/// <summary>Reads a number from the caller's arguments.</summary>
public sealed class ArgumentAmount(DataNode node) : Amount(node)
{
    readonly string argument = node.GetString("argument");

    public override double Generate(IEntity entity, IArguments arguments) => arguments.GetDouble(argument);
}

/// <summary>Base class of amounts that evaluate an inner amount on a different entity.</summary>
public abstract class OtherEntityAmount(DataNode node) : Amount(node)
{
    [DslEntityScope(EntityScope.None)]
    readonly IAmount amount = node.GetAmount("amount");

    public override double Generate(IEntity entity, IArguments arguments) =>
        amount.Generate(Other(entity, arguments), arguments);

    protected abstract IEntity Other(IEntity entity, IArguments arguments);
}

/// <summary>Evaluates an amount on the entity in the named argument.</summary>
public sealed class EntityAmount(DataNode node) : OtherEntityAmount(node)
{
    [DslField(type: "arguments")]
    readonly string entityId = node.GetString("entity_id");

    protected override IEntity Other(IEntity entity, IArguments arguments) => arguments.GetEntity(entityId)!;
}

[DslRequiresArgument("character")]
public sealed class CharacterEntityAmount(DataNode node) : OtherEntityAmount(node)
{
    protected override IEntity Other(IEntity entity, IArguments arguments) => arguments.GetEntity("character")!;
}

/// <summary>Evaluates an amount on the player's character.</summary>
[DslEntityScope(EntityScope.Player)]
public sealed class PlayerCharacterAmount(DataNode node) : OtherEntityAmount(node)
{
    protected override IEntity Other(IEntity entity, IArguments arguments) => entity.CharacterEntity();
}
