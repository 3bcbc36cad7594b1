using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Model.Presentation;

sealed class GameSceneViewTypes : TypeTable<GameSceneView>
{
    public GameSceneViewTypes()
    {
        Add<GameSceneView>("simple");
        Add<GameSceneAdditiveView>("additive");
    }
}

sealed class SceneUnloadResolverTypes : TypeTable<SceneUnloadResolver>
{
    public SceneUnloadResolverTypes()
    {
        Add<SimpleSceneUnloadResolver>("simple");
    }
}
