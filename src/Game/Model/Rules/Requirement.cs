using Emberhold.Framework.Data;
using Emberhold.Game.Core;

namespace Emberhold.Game.Model.Rules;

public abstract class Requirement(DataNode node) : IRequirement
{
    public static readonly IRequirement TrueRequirement = new TrueRequirement(EmptyRaw.Default);
    public static readonly IRequirement FalseRequirement = new FalseRequirement(EmptyRaw.Default);

    public string Type { get; } = node.GetString("type");

    public abstract bool Check(IEntity entity, IArguments arguments);
}

public sealed class TrueRequirement(DataNode node) : Requirement(node)
{
    public override bool Check(IEntity entity, IArguments arguments) => true;
}

public sealed class FalseRequirement(DataNode node) : Requirement(node)
{
    public override bool Check(IEntity entity, IArguments arguments) => false;
}
