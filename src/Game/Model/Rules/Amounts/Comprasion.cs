using Emberhold.Framework.Core;
using Emberhold.Framework.Data;

namespace Emberhold.Game.Model.Rules.Amounts;

/// <summary>A comparison operator for two amounts. NaN fails every comparison.</summary>
public sealed class Comprasion(DataNode node) : ITyped
{
    public string Type { get; } = node.GetString("type");

    public bool Check(double first, double second) =>
        Type switch
        {
            "lesser" => first < second,
            "equal" => first - second == 0,
            "greater" => first > second,
            _ => first >= second,
        };
}
