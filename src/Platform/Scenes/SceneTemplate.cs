namespace Emberhold.Platform.Scenes;

/// <summary>
/// What a scene is loaded from. The function fills an empty scene, part by part, so that the screen does not stand still
/// meanwhile: each part takes one frame, and tells which share of the scene stands, from 0 to 1.
/// </summary>
public sealed class SceneTemplate(Func<Scene, IEnumerable<float>> build)
{
    /// <summary>For a scene that is there at once.</summary>
    public SceneTemplate(Func<SceneObject> build)
        : this(scene => BuildAtOnce(scene, build)) { }

    public IEnumerable<float> Build(Scene scene) => build(scene);

    static IEnumerable<float> BuildAtOnce(Scene scene, Func<SceneObject> build)
    {
        build().MoveTo(scene);
        return [];
    }
}
