using Emberhold.Framework.Numbers;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Tests;
using Xunit;

namespace Emberhold.Art.Tests.Actors;

public class CharacterMachineTests
{
    static readonly int Idle = TextHash.Of("ActionIdle");
    static readonly int Process = TextHash.Of("ActionProcess");

    static Animator Create(TestWorld test, string name)
    {
        AllAssets.Register(test.World.Assets);
        return test.World.Assets.Find<Template>($"Characters/{name}")!.Create<Animator>();
    }

    static string State(Animator animator) =>
        animator.HasTag(Process) ? "at work"
        : animator.HasTag(Idle) ? "ready"
        : "free";

    [Fact]
    public void ActionFollowsProcessAndStopTriggers()
    {
        using var test = new TestWorld();
        var animator = Create(test, "survivor");
        test.Tick();
        animator.SetTrigger("ActionGatherHatchet");
        animator.SetTrigger(Process);
        test.Tick();
        Assert.Equal("at work", State(animator));
        test.Run(1.3);
        Assert.Equal("ready", State(animator));

        // Repeat the action, then restart it mid-swing.
        animator.SetTrigger(Process);
        test.Run(0.5);
        animator.SetTrigger("ActionProcessStop");
        animator.SetTrigger(Process);
        test.Run(0.8);
        Assert.Equal("at work", State(animator));
        test.Run(0.6);
        Assert.Equal("ready", State(animator));

        animator.SetTrigger("ActionStop");
        test.Run(0.4);
        Assert.Equal("free", State(animator));
    }

    /// <summary>Unarmed characters of every kind use the fist attack trigger.</summary>
    [Theory]
    [InlineData("raider")]
    [InlineData("wolf")]
    [InlineData("deer")]
    [InlineData("bear")]
    public void FistAttackTriggerPlaysAnAttack(string name)
    {
        using var test = new TestWorld();
        var animator = Create(test, name);
        test.Tick();
        animator.SetTrigger("ActionAttackMeleeFists");
        animator.SetTrigger(Process);
        test.Run(0.3);
        Assert.Equal("at work", State(animator));
        test.Run(1.2);
        Assert.Equal("ready", State(animator));
    }

    [Theory]
    [InlineData(0, 0, "stand")]
    [InlineData(0, 0.8f, "move")]
    [InlineData(4, 0, "sneak stand")]
    [InlineData(5, 0.4f, "sneak move")]
    [InlineData(9, 0.4f, "cold move")]
    public void LocomotionStateFollowsModeAndSpeed(int mode, float speed, string state)
    {
        using var test = new TestWorld();
        var animator = Create(test, "survivor");
        // Reachable from every other locomotion state.
        foreach (var before in (ReadOnlySpan<(int, float)>)[(0, 0), (4, 0), (5, 1), (0, 1)])
        {
            animator.SetInt(TextHash.Of("MoveMode"), before.Item1);
            animator.SetFloat(TextHash.Of("MoveSpeed"), before.Item2);
            test.Run(1);
            animator.SetInt(TextHash.Of("MoveMode"), mode);
            animator.SetFloat(TextHash.Of("MoveSpeed"), speed);
            test.Run(1);
            Assert.Equal(TextHash.Of(state), animator.Current().Name);
        }
    }
}
