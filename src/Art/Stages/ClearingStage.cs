using Emberhold.Art.Clearing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Stages;

/// <summary>The forest clearing with a controllable survivor and no game logic.</summary>
public sealed class ClearingStage : Stage
{
    public override string Name => "clearing";

    public override void Build(World world)
    {
        foreach (var _ in CampScene.Build(world.Scene)) { }
    }
}
