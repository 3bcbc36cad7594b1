/*
 * Amounts that change what a calculation is about: one reads its number from the arguments, the
 * others evaluate a nested amount in a different setting. OtherEntityAmount asks its subclass for
 * the entity through Other and passes the arguments on unchanged. EntityArgumentsAmount does the
 * reverse, keeping the entity and replacing the arguments.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core;

namespace Emberhold.Game.Model.Amounts;

/// <summary>A number that the caller gives.</summary>
public sealed class ArgumentAmount(DataNode node) : Amount(node)
{
    readonly string argument = node.GetString("argument");

    public override double Generate(IEntity entity, IArguments arguments) => arguments.GetDouble(argument);
}

/// <summary>An amount of another entity than the one it was given.</summary>
public abstract class OtherEntityAmount(DataNode node) : Amount(node)
{
    [DslEntityScope(EntityScope.None)]
    readonly IAmount amount = node.GetDescription<IAmount>("amount");

    public override double Generate(IEntity entity, IArguments arguments) =>
        amount.Generate(Other(entity, arguments), arguments);

    protected abstract IEntity Other(IEntity entity, IArguments arguments);
}

/// <summary>Of an entity that the caller names.</summary>
public sealed class EntityAmount(DataNode node) : OtherEntityAmount(node)
{
    /// <summary>
    /// Holds the name of an argument: with "target", the nested amount is evaluated for the entity
    /// passed as "target".
    /// </summary>
    [DslField(type: "arguments")]
    readonly string entityId = node.GetString("entity_id");

    protected override IEntity Other(IEntity entity, IArguments arguments) => arguments.GetEntity(entityId)!;
}

[DslRequiresArgument("character")]
public sealed class CharacterEntityAmount(DataNode node) : OtherEntityAmount(node)
{
    protected override IEntity Other(IEntity entity, IArguments arguments) => arguments.GetEntity("character")!;
}

/// <summary>Of the character of the player.</summary>
[DslEntityScope(EntityScope.Player)]
public sealed class PlayerCharacterAmount(DataNode node) : OtherEntityAmount(node)
{
    /// <summary>
    /// Read from the given entity, not from the arguments, so it also works with Arguments.None.
    /// </summary>
    protected override IEntity Other(IEntity entity, IArguments arguments) => entity.Get<IEntity>("character");
}

/// <summary>Knows the player whatever the caller gave.</summary>
public sealed class EntityArgumentsAmount(DataNode node) : Amount(node)
{
    [DslGivesArgument("player")]
    readonly IAmount amount = node.GetDescription<IAmount>("amount");

    /// <summary>
    /// The caller's arguments are replaced, not merged, so an argument only the caller gave does
    /// not reach the nested amount.
    /// </summary>
    public override double Generate(IEntity entity, IArguments arguments) =>
        amount.Generate(entity, entity.Context.Arguments);
}
