/*
 * Checks objects that follow or ignore another transform, and two kinds of timed trigger sequence.
 * The follow tests move a target in a TestWorld and tick once so that followers catch up. The
 * sequence tests need no world: they call Update with elapsed time and collect the fired letters
 * in a string.
 */
using System.Numerics;
using Emberhold.Client.Common.Following;
using Emberhold.Client.Common.Pools;
using Emberhold.Client.Unused;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Tests;
using Xunit;

namespace Emberhold.Client.Tests.Common;

public sealed class FollowTests : IDisposable
{
    readonly TestWorld test = new();

    public void Dispose() => test.Dispose();

    [Fact]
    public void StuckArrowTurnsWithItsTargetAndReturnsToPoolWhenTargetIsGone()
    {
        test.World.Assets.AddTemplate(
            "arrow",
            static () =>
            {
                var root = new SceneObject("arrow");
                root.AddComponent(new AttachedToTransformArrowFx { Follower = root.AddComponent<FollowObject>() });
                return root;
            }
        );
        var pool = new ObjectPoolController("arrow", "arrow");
        pool.Init(test.World.Scene.Create("pool"));
        var (arrow, target) = ((AttachedToTransformArrowFx)pool.Take(), test.World.Scene.Create("wolf"));
        target.Transform.Yaw = 30;
        // The arrow is stuck 1 unit along Z while the target has yaw 30. Turning the target to 120
        // adds 90 degrees, so the arrow's yaw goes from 0 to 90 and its offset swings to X: 5 + 1
        // = 6.
        arrow.Init(target.Transform, Vector3.UnitZ, Angles.FromYaw(0), effectTime: 10);

        target.Transform.SetWorldPose(new Vector3(5, 0, 0), Angles.FromYaw(120));
        test.Tick();
        Assert.Equal(90, arrow.Transform.Yaw, 0.01f);
        Assert.Equal(0, Vector3.Distance(new Vector3(6, 0, 0), arrow.Transform.Position), 0.001f);

        target.Destroy();
        // Far less than the effect time of 10 passes, so it is the loss of the target that sends
        // the arrow back.
        test.Run(0.1);
        Assert.Same(arrow, pool.Take());
        // A second Take must give another arrow, or the first one was returned twice.
        Assert.NotSame(arrow, pool.Take());
    }

    [Fact]
    public void FrozenRotationIgnoresParentButPositionFollows()
    {
        var parent = test.World.Scene.Create("parent");
        var child = new SceneObject("child", parent).AddComponent(new FreezeTransform { FreezeRotation = true });
        parent.Transform.SetWorldPose(Vector3.One, Angles.FromYaw(70));
        test.Tick();
        Assert.Equal(Vector3.One, child.Transform.Position);
        // Compares through Angles.Difference because a yaw just below 360 also counts as 0.
        Assert.Equal(0, Angles.Difference(0, child.Transform.Yaw), 0.01f);
    }

    [Fact]
    public void ActionTriggerSequenceFiresEverythingThatIsDue()
    {
        var (sequence, fired) = (new LocationActionTriggerSequence(), "");
        sequence.Add(3, () => fired += "c");
        sequence.Add(1, () => fired += "a");
        sequence.Add(1, () => fired += "b");
        // Both entries at 1 fire in this single update, in the order they were added; the one at 3
        // is not due.
        sequence.Update(2);
        Assert.Equal("ab", fired);
    }

    [Fact]
    public void TriggerSequenceFiresOnePerUpdateInTimeOrder()
    {
        var (sequence, fired) = (new LocationActionViewTriggerSequence(), "");
        sequence.Add(1, () => fired += "b");
        sequence.Add(0.5f, () => fired += "a");
        sequence.Add(1, () => fired += "c");
        sequence.Update(2);
        Assert.Equal("a", fired);
        // All three are due since the first update, yet each call releases just one, even when no
        // time passes. Entries with equal times keep the order they were added in.
        sequence.Update(0);
        sequence.Update(0);
        Assert.Equal("abc", fired);
        // Once the sequence has run, Add is refused even for a time that still lies ahead.
        Assert.Throws<InvalidOperationException>(() => sequence.Add(3, () => { }));
    }
}
