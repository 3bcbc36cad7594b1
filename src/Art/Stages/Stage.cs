using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Stages;

/// <summary>
/// A small scene that shows one feature in isolation. The tests run every stage and fail on an exception or an empty
/// picture.
/// </summary>
public abstract class Stage
{
    /// <summary>The name for the command line: <c>./play --stage shore</c>.</summary>
    public abstract string Name { get; }

    public abstract void Build(World world);
}
