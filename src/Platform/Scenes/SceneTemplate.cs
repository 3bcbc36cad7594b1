namespace Emberhold.Platform.Scenes;

/// <summary>
/// Builds a scene incrementally so that loading does not freeze the screen. Each step of the iterator takes one frame
/// and yields the progress, 0 to 1.
/// </summary>
public sealed class SceneTemplate(Func<Scene, IEnumerable<float>> build)
{
    /// <summary>For a scene that is built in one step.</summary>
    public SceneTemplate(Func<SceneObject> build)
        : this(scene => BuildAtOnce(scene, build)) { }

    public IEnumerable<float> Build(Scene scene) => build(scene);

    static IEnumerable<float> BuildAtOnce(Scene scene, Func<SceneObject> build)
    {
        build().MoveTo(scene);
        return [];
    }
}
