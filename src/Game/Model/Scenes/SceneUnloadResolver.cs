using Emberhold.Framework.Data;
using Emberhold.Game.Core;

namespace Emberhold.Game.Model.Scenes;

/// <summary>Decides which of its scenes go when the player leaves one for another, or for none.</summary>
public abstract class SceneUnloadResolver(string id, DataNode node) : TypedDescription(id, node)
{
    public abstract List<string> GetUnloadSceneIds(GameSceneView previous, GameSceneView? next);
}

/// <summary>All of them.</summary>
public sealed class SimpleSceneUnloadResolver(string id, DataNode node) : SceneUnloadResolver(id, node)
{
    public override List<string> GetUnloadSceneIds(GameSceneView previous, GameSceneView? next) =>
        [.. previous.SceneIds];
}

/// <summary>Those that the next one needs stay, but for the scene itself.</summary>
public class NotUnloadSameSceneUnloadResolver(string id, DataNode node) : SceneUnloadResolver(id, node)
{
    public override List<string> GetUnloadSceneIds(GameSceneView previous, GameSceneView? next) =>
        next is null
            ? [.. previous.SceneIds]
            : [.. previous.SceneIds.Except(next.SceneIds).Union(GoingAnyway(previous)).Union([previous.Id])];

    protected virtual IEnumerable<string> GoingAnyway(GameSceneView previous) => [];
}

/// <summary>The same, but for some that begin anew each time.</summary>
public sealed class NotUnloadSameSceneExceptSelectedUnloadResolver(string id, DataNode node)
    : NotUnloadSameSceneUnloadResolver(id, node)
{
    /// <summary>As the scene knows them, see <see cref="GameSceneAdditiveView.Scenes"/>.</summary>
    public HashSet<string> AlwaysUnloadSceneIds { get; } = node.GetHashSetList("always_unload_scene_ids");

    protected override IEnumerable<string> GoingAnyway(GameSceneView previous) =>
        previous is GameSceneAdditiveView additive
            ? AlwaysUnloadSceneIds.Select(additive.Scenes.GetValueOrDefault).OfType<string>()
            : [];
}
