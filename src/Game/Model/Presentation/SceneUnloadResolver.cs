using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Model.Presentation;

/// <summary>Selects the scenes to unload on a scene switch. The next scene may be null.</summary>
public abstract class SceneUnloadResolver(string id, DataNode node) : TypedDescription(id, node)
{
    public abstract List<string> GetUnloadSceneIds(GameSceneView previous, GameSceneView? next);
}

/// <summary>Unloads all scenes.</summary>
public sealed class SimpleSceneUnloadResolver(string id, DataNode node) : SceneUnloadResolver(id, node)
{
    public override List<string> GetUnloadSceneIds(GameSceneView previous, GameSceneView? next) =>
        [.. previous.SceneIds];
}
