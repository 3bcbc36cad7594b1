/*
 * Adds presentation pieces chosen from data: a scene view with conditional templates, a sound
 * action that stops a music shot, and resolvers that decide which scenes to unload on a scene
 * change. The resolvers form a small hierarchy in which the base computes the unload list and
 * calls an overridable hook for ids that must go regardless. The tables at the end register the
 * classes by data name.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Presentation;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Unused;

/// <summary>A scene whose template depends on the player.</summary>
public sealed class GameSceneRequirementNameView(string id, DataNode node) : GameSceneView(id, node)
{
    /// <summary>The first entry whose requirement is met is loaded.</summary>
    public List<SceneName> SceneNames { get; } =
        node.GetNodeList("scene_names").ConvertAll(static name => new SceneName(name));
}

/// <summary>
/// Pairs a template name with the condition for using it. As the first match is loaded, an entry
/// with a broad condition hides those after it, so narrow ones belong first.
/// </summary>
public sealed class SceneName(DataNode node)
{
    [DslEntityScope(EntityScope.Player)]
    public IRequirement Requirement { get; } = node.TryGetDescription<IRequirement>("requirement");

    public string Name { get; } = node.GetString("name");
}

public sealed class StopMusicShotSoundAction : ISoundAction
{
    /// <summary>
    /// Takes a node like the other data-built types here, but reads nothing from it.
    /// </summary>
    public StopMusicShotSoundAction(DataNode _) { }

    public void Use(ILocationMusic music) => music.StopMusicShot();
}

/// <summary>Keeps the child scenes that the next scene also uses.</summary>
public class NotUnloadSameSceneUnloadResolver(string id, DataNode node) : SceneUnloadResolver(id, node)
{
    /// <summary>
    /// Suppose previous "A" has children x, y and z, and next has x. Except leaves y and z, and
    /// adding the previous id gives y, z, A. Forced ids join after Except, so they are unloaded
    /// even if next uses them, and Union drops repeats. With no next scene, the previous children
    /// are copied into a new list.
    /// </summary>
    public override List<string> GetUnloadSceneIds(GameSceneView previous, GameSceneView? next) =>
        next is null
            ? [.. previous.SceneIds]
            : [.. previous.SceneIds.Except(next.SceneIds).Union(GetForcedUnloads(previous)).Union([previous.Id])];

    /// <summary>
    /// Hook for subclasses to name scenes that may not be kept; nothing is forced by default.
    /// </summary>
    protected virtual IEnumerable<string> GetForcedUnloads(GameSceneView previous) => [];
}

/// <summary>Keeps shared child scenes, except those listed as always unloaded.</summary>
public sealed class NotUnloadSameSceneExceptSelectedUnloadResolver(string id, DataNode node)
    : NotUnloadSameSceneUnloadResolver(id, node)
{
    /// <summary>Keys of <see cref="GameSceneAdditiveView.Scenes"/>.</summary>
    public HashSet<string> AlwaysUnloadSceneIds { get; } = node.GetHashSetList("always_unload_scene_ids");

    /// <summary>
    /// The configured values are keys, so each is translated through Scenes into a scene id. A key
    /// that this scene lacks yields null, which OfType removes, so one list can serve scenes with
    /// different keys. A previous scene of another type forces nothing.
    /// </summary>
    protected override IEnumerable<string> GetForcedUnloads(GameSceneView previous) =>
        previous is GameSceneAdditiveView additive
            ? AlwaysUnloadSceneIds.Select(additive.Scenes.GetValueOrDefault).OfType<string>()
            : [];
}

sealed class UnusedSoundActionTypes : TypeTable<ISoundAction>
{
    public UnusedSoundActionTypes()
    {
        Add<StopMusicShotSoundAction>("stop_music_shot");
    }
}

sealed class UnusedGameSceneViewTypes : TypeTable<GameSceneView>
{
    public UnusedGameSceneViewTypes()
    {
        Add<GameSceneRequirementNameView>("requirement_name");
    }
}

sealed class UnusedSceneUnloadResolverTypes : TypeTable<SceneUnloadResolver>
{
    public UnusedSceneUnloadResolverTypes()
    {
        Add<NotUnloadSameSceneUnloadResolver>("not_unload_same_scene");
        Add<NotUnloadSameSceneExceptSelectedUnloadResolver>("not_unload_same_scene_except_selected");
    }
}
