using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Scenes;

/// <summary>A scene that the game can lead to.</summary>
public class GameSceneView(string id, DataNode node) : TypedDescription(id, node)
{
    /// <summary>What is loaded for it.</summary>
    public string Name { get; } = node.GetString("name");

    /// <summary>The object in it that carries its controller.</summary>
    public string ControllerName { get; } = node.GetString("controller_name");

    /// <summary>Which of its scenes go when the player leaves it.</summary>
    [DslField("resolver_id", "scene_unload_resolvers", Required = true)]
    public string SceneUnloadResolverId { get; } = node.GetString("resolver_id");

    /// <summary>All that have to be loaded, itself first.</summary>
    public virtual IEnumerable<string> SceneIds => [Id];
}

/// <summary>One that brings others along, which it may share with the next.</summary>
public sealed class GameSceneAdditiveView(string id, DataNode node) : GameSceneView(id, node)
{
    /// <summary>By the names under which its controller knows them.</summary>
    [DslField(ValueType = "scene_views")]
    public IReadOnlyDictionary<string, string> Scenes { get; } =
        node.GetNode("scenes").ToMap(static (scenes, child) => scenes.GetString(child));

    public override IEnumerable<string> SceneIds => [Id, .. Scenes.Values];
}

/// <summary>One that looks different for different players.</summary>
public sealed class GameSceneRequirementNameView(string id, DataNode node) : GameSceneView(id, node)
{
    /// <summary>The first one that fits is loaded.</summary>
    public List<SceneName> SceneNames { get; } =
        node.GetNodeList("scene_names").ConvertAll(static name => new SceneName(name));
}

public sealed class SceneName(DataNode node)
{
    [DslEntityScope(EntityScope.Player)]
    public IRequirement Requirement { get; } = node.TryGetDescription<IRequirement>("requirement");

    public string Name { get; } = node.GetString("name");
}
