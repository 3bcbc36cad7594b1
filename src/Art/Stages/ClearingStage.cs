using Emberhold.Art.Clearing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Stages;

/// <summary>The clearing without a game: a survivor can be walked about in it.</summary>
public sealed class ClearingStage : Stage
{
    public override string Name => "clearing";

    public override void Build(World world)
    {
        foreach (var _ in CampScene.Build(world.Scene)) { }
    }
}
