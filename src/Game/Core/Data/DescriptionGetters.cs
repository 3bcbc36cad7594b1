using Emberhold.Framework.Data;

namespace Emberhold.Game.Core.Data;

/// <summary>Reads nested typed objects of a record, such as its price or reward.</summary>
public static class DescriptionGetters
{
    /// <summary>Builds the rule or record under the key. Throws if the key is missing.</summary>
    public static T GetDescription<T>(this DataNode node, string key)
        where T : class => Description.BuildTypedDescription<T>(node.GetNode(key));

    /// <summary>Builds the rule or record under the key, or the family's default type if the key is missing.</summary>
    public static T TryGetDescription<T>(this DataNode node, string key)
        where T : class => Description.BuildTypedDescription<T>(node.TryGetNode(key));

    /// <summary>Builds one object per node of the list under the key.</summary>
    public static List<T> GetDescriptionList<T>(this DataNode node, string key)
        where T : class => node.GetNodeList(key).ConvertAll(Description.BuildTypedDescription<T>);
}
