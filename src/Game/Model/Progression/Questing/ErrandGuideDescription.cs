using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Model.Progression.Questing;

/// <summary>
/// Guidance for one kind of errand step, with placeholders such as "{item}" for what the step is about, or for an attack.
/// </summary>
public sealed class ErrandGuideDescription(string id, DataNode node) : Description(id)
{
    /// <summary>A function, because the content check ignores unread keys of a node that a record keeps.</summary>
    readonly Func<DataNode> template = () => node;

    /// <summary>Unfilled, for the content check.</summary>
    [DslField(Required = true)]
    public List<QuestAssistDescription> Assists { get; } = node.GetDescriptionList<QuestAssistDescription>("assists");

    public static bool IsPlaceholder(string text) => text is ['{', .., '}'];

    /// <param name="values">Strings by placeholder. One that stands alone may have a value of any type.</param>
    public List<QuestAssistDescription> Fill(DataNode values) =>
        ((DataNode)Fill(template(), values)!).GetDescriptionList<QuestAssistDescription>("assists");

    static object? Fill(object? value, DataNode values)
    {
        switch (value)
        {
            case string text when IsPlaceholder(text):
                return values[text];
            case string text:
                foreach (var (placeholder, replacement) in values)
                    if (replacement is string part)
                        text = text.Replace(placeholder, part, StringComparison.Ordinal);
                return text;
            case List<object?> list:
                return list.ConvertAll(element => Fill(element, values));
            case DataNode node:
                var filled = new DataNode(node.Count);
                foreach (var (key, element) in node)
                    filled[key] = Fill(element, values);
                return filled;
            default:
                return value;
        }
    }
}
