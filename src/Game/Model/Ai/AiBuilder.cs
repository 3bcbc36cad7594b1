using Emberhold.Framework.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Ai.Conditions;
using Emberhold.Game.Model.Ai.Nodes;

namespace Emberhold.Game.Model.Ai;

/// <summary>Instantiates the stateful AI objects of one character from their shared descriptions.</summary>
public static class AiBuilder
{
    [ThreadStatic]
    static HashSet<object>? inProgress;

    public static IBehaviour Build(this IBehaviourDescription description) => Build<IBehaviour>(description);

    public static IBehaviourTreeNode Build(this IBehaviourTreeNodeDescription description) =>
        Build<IBehaviourTreeNode>(description);

    public static IBehaviourNodeCondition Build(this IBehaviourNodeConditionDescription description) =>
        Build<IBehaviourNodeCondition>(description);

    /// <summary>Throws if "external" records refer to each other in a circle, which would overflow the stack.</summary>
    public static T Build<T>(ITyped description)
        where T : class
    {
        if (!(inProgress ??= []).Add(description))
            throw new FormatException($"A \"{description.Type}\" {typeof(T).Name} contains itself.");
        try
        {
            return FactoryManager.Factory.Build<T>(description.Type, description);
        }
        finally
        {
            inProgress.Remove(description);
        }
    }
}
