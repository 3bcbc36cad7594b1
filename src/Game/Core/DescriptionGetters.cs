using Emberhold.Framework.Data;

namespace Emberhold.Game.Core;

/// <summary>Reads what stands inside a record as an object of its own, such as its price or its reward.</summary>
public static class DescriptionGetters
{
    /// <summary>The rule or record that the node under the key describes. The key must be there.</summary>
    public static T GetDescription<T>(this DataNode node, string key)
        where T : class => Description.BuildTypedDescription<T>(node.GetNode(key));

    /// <summary>The same; without the key, the default of the family.</summary>
    public static T TryGetDescription<T>(this DataNode node, string key)
        where T : class => Description.BuildTypedDescription<T>(node.TryGetNode(key));

    /// <summary>One for each node of the list under the key.</summary>
    public static List<T> GetDescriptionList<T>(this DataNode node, string key)
        where T : class => node.GetNodeList(key).ConvertAll(Description.BuildTypedDescription<T>);
}
