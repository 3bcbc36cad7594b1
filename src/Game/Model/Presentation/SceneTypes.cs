using Emberhold.Game.Core.Data;

namespace Emberhold.Game.Model.Presentation;

sealed class GameSceneViewTypes : TypeTable<GameSceneView>
{
    public GameSceneViewTypes()
    {
        Add<GameSceneView>("simple");
        Add<GameSceneAdditiveView>("additive");
        Add<GameSceneRequirementNameView>("requirement_name");
    }
}

sealed class SceneUnloadResolverTypes : TypeTable<SceneUnloadResolver>
{
    public SceneUnloadResolverTypes()
    {
        Add<SimpleSceneUnloadResolver>("simple");
        Add<NotUnloadSameSceneUnloadResolver>("not_unload_same_scene");
        Add<NotUnloadSameSceneExceptSelectedUnloadResolver>("not_unload_same_scene_except_selected");
    }
}
