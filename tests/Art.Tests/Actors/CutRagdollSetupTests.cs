/*
 * Builds the "ragdoll_setup" stage in a test world, presses keys at it and reads the outcome from
 * the height of a head and the renderer of a hand.
 */
using Emberhold.Art.Stages;
using Emberhold.Client.Scene.Actors.Animation;
using Emberhold.Client.Unused;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Tests;
using Xunit;

namespace Emberhold.Art.Tests.Actors;

public sealed class CutRagdollSetupTests
{
    [Fact]
    public void TabTogglesTheRagdollAndSpaceSeversTheHands()
    {
        using var test = new TestWorld();
        AllAssets.Register(test.World.Assets);
        AllStages.List.Single(stage => stage.Name == "ragdoll_setup").Build(test.World);
        // The order of the scene's roots matters: the first setup supplies the head, and the
        // second must carry the witch controller.
        var setups = test
            .World.Scene.Objects.Select(root => root.GetComponent<CutRagdollSetup>())
            .OfType<CutRagdollSetup>()
            .ToList();
        var head = setups[0].Object.Find("Head")!.Transform;
        var hand = setups[1].GetComponent<CharacterAnimatorControllerWitch>()!.Left;
        test.Run(0.1);

        Press(Key.Tab);
        Assert.InRange(head.Position.Y, -0.1f, 0.6f);
        Press(Key.Tab);
        Assert.InRange(head.Position.Y, 1.3f, 2);
        Assert.True(hand.SelfRenderer.Enabled);
        Press(Key.Space);
        Assert.False(hand.SelfRenderer.Enabled);

        // Holds the key for 0.1 s so that a tick sees it down, then leaves 1.8 s for the body to
        // settle before anything is measured.
        void Press(Key key)
        {
            test.World.Input.Press(key);
            test.Run(0.1);
            test.World.Input.Release(key);
            test.Run(1.8);
        }
    }
}
