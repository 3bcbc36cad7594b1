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

/// <summary>Keeps the child scenes that the next scene also uses.</summary>
public class NotUnloadSameSceneUnloadResolver(string id, DataNode node) : SceneUnloadResolver(id, node)
{
    public override List<string> GetUnloadSceneIds(GameSceneView previous, GameSceneView? next) =>
        next is null
            ? [.. previous.SceneIds]
            : [.. previous.SceneIds.Except(next.SceneIds).Union(GetForcedUnloads(previous)).Union([previous.Id])];

    protected virtual IEnumerable<string> GetForcedUnloads(GameSceneView previous) => [];
}

/// <summary>Keeps shared child scenes, except those listed as always unloaded.</summary>
public sealed class NotUnloadSameSceneExceptSelectedUnloadResolver(string id, DataNode node)
    : NotUnloadSameSceneUnloadResolver(id, node)
{
    /// <summary>Keys of <see cref="GameSceneAdditiveView.Scenes"/>.</summary>
    public HashSet<string> AlwaysUnloadSceneIds { get; } = node.GetHashSetList("always_unload_scene_ids");

    protected override IEnumerable<string> GetForcedUnloads(GameSceneView previous) =>
        previous is GameSceneAdditiveView additive
            ? AlwaysUnloadSceneIds.Select(additive.Scenes.GetValueOrDefault).OfType<string>()
            : [];
}
