using Emberhold.Framework.Core;
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Model.Rules.Amounts;

/// <summary>A data-driven function of one number.</summary>
public interface ICalculator : ITyped
{
    double Number(double input);
}

/// <summary>
/// Piecewise linear interpolation over a table. Extrapolates from the last two rows above the table, and interpolates
/// from 0 below it.
/// </summary>
public class FloatTableCalculator : ICalculator
{
    [DslField("selector")]
    readonly SortedList<int, double> table = [];

    readonly int min;

    public FloatTableCalculator(DataNode node)
    {
        Type = node.GetString("type");
        var selector = node.GetNode("selector");
        foreach (var key in selector.Keys)
            table[int.Parse(key)] = selector.GetDouble(key);
        min = node.GetInt("min");
    }

    public string Type { get; }

    public virtual double Number(double input)
    {
        var keys = table.Keys;
        var next = 0;
        while (next < keys.Count && keys[next] <= input)
            next++;
        var from = next > 0 ? keys[next - 1] : 0;
        var to =
            next < keys.Count ? keys[next]
            : keys.Count > 1 ? keys[^2]
            : 0;
        var start = table.GetValueOrDefault(from);
        var slope = to == from ? 0 : (table.GetValueOrDefault(to) - start) / (to - from);
        return Math.Max(start + (input - from) * slope, min);
    }
}

/// <summary>A <see cref="FloatTableCalculator"/> that truncates its result to an integer.</summary>
public sealed class TableCalculator(DataNode node) : FloatTableCalculator(node)
{
    public override double Number(double input) => base.Number(input).ToInt();
}
