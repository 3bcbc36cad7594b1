using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Model.Presentation;

/// <summary>Describes a scene that the game can switch to.</summary>
public class GameSceneView(string id, DataNode node) : TypedDescription(id, node)
{
    /// <summary>The name of the scene template to load.</summary>
    public string Name { get; } = node.GetString("name");

    /// <summary>The name of the object that holds the scene's controller.</summary>
    public string ControllerName { get; } = node.GetString("controller_name");

    /// <summary>The resolver that selects the scenes to unload on leaving.</summary>
    [DslField("resolver_id", "scene_unload_resolvers", Required = true)]
    public string SceneUnloadResolverId { get; } = node.GetString("resolver_id");

    /// <summary>The ids of all scenes to load, starting with this one.</summary>
    public virtual IEnumerable<string> SceneIds => [Id];
}

/// <summary>A scene with additive child scenes, which it may share with the next scene.</summary>
public sealed class GameSceneAdditiveView(string id, DataNode node) : GameSceneView(id, node)
{
    /// <summary>Child scene ids, keyed by the names that the controller uses.</summary>
    [DslField(ValueType = "scene_views")]
    public IReadOnlyDictionary<string, string> Scenes { get; } =
        node.GetNode("scenes").ToMap(static (scenes, child) => scenes.GetString(child));

    public override IEnumerable<string> SceneIds => [Id, .. Scenes.Values];
}
