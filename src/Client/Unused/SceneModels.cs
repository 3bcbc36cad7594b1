using Emberhold.Client.App;
using Emberhold.Client.Scene;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Unused;

namespace Emberhold.Client.Unused;

public sealed class GameSceneRequirementNameModel(GameManager manager, GameSceneRequirementNameView view)
    : GameSceneSimpleModel(manager, view)
{
    public override string GetSceneName() =>
        view.SceneNames.Find(name => name.Requirement.Check(Manager.Player!))?.Name
        ?? throw new InvalidOperationException($"scene {view.Id} type requirement_name all requirement return false");
}

sealed class UnusedGameSceneTypes : TypeTable<GameSceneModelBase>
{
    public UnusedGameSceneTypes()
    {
        Add<GameSceneRequirementNameModel>("requirement_name");
    }
}
