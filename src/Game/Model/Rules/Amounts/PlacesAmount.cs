using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;

namespace Emberhold.Game.Model.Rules.Amounts;

/// <summary>An amount with associated world positions for display.</summary>
public sealed class PlacesAmount(DataNode node) : Amount(node)
{
    readonly IAmount amount = node.GetAmount("amount");

    public List<Vector3> Places { get; } = node.GetVector3List("places");

    public override double Generate(IEntity entity, IArguments arguments) => amount.Generate(entity, arguments);
}
