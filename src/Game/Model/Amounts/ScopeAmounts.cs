using Emberhold.Framework.Data;
using Emberhold.Game.Core;

namespace Emberhold.Game.Model.Amounts;

/// <summary>A number that the caller gives.</summary>
public sealed class ArgumentAmount(DataNode node) : Amount(node)
{
    readonly string argument = node.GetString("argument");

    public override double Generate(IEntity entity, IArguments arguments) => arguments.GetDouble(argument);
}

/// <summary>An amount of an entity that the caller names.</summary>
public sealed class EntityAmount(DataNode node) : InnerAmount(node)
{
    readonly string entityId = node.GetString("entity_id");

    public override double Generate(IEntity entity, IArguments arguments) =>
        Amount.Generate(arguments.GetEntity(entityId)!, arguments);
}

public sealed class CharacterEntityAmount(DataNode node) : InnerAmount(node)
{
    public override double Generate(IEntity entity, IArguments arguments) =>
        Amount.Generate(arguments.GetEntity("character")!, arguments);
}

/// <summary>Knows the player whatever the caller gave.</summary>
public sealed class EntityArgumentsAmount(DataNode node) : InnerAmount(node)
{
    public override double Generate(IEntity entity, IArguments arguments) =>
        Amount.Generate(entity, entity.Context.Arguments);
}

/// <summary>An amount of the character of the player.</summary>
public sealed class PlayerCharacterAmount(DataNode node) : InnerAmount(node)
{
    public override double Generate(IEntity entity, IArguments arguments) =>
        Amount.Generate(entity.Get<IEntity>("character"), arguments);
}
