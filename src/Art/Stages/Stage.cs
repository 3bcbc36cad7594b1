using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Stages;

/// <summary>
/// A small scene that shows one thing of the game by itself: for whoever changes it, and for the tests, which run every
/// stage and fail on a fault or an empty picture.
/// </summary>
public abstract class Stage
{
    /// <summary>Opens it: <c>./play --stage campfire</c>.</summary>
    public abstract string Name { get; }

    public abstract void Build(World world);
}
