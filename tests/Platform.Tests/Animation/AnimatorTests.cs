using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Platform.Tests.Animation;

public class AnimatorTests
{
    static readonly int Chop = TextHash.Of("Chop");
    static readonly int Speed = TextHash.Of("MoveSpeed");

    /// <summary>A one-second clip that holds a part at the given height.</summary>
    static ClipBuilder Raised(string name, float height, bool loops = true, string part = "arm") =>
        new ClipBuilder(name, 1, loops).Pose(0, new KeyPose { { part, Vector3.Zero, new Vector3(0, height, 0) } });

    static AnimatorMachine Machine(params AnimatorLayer[] above) =>
        new(
            new AnimatorParameters
            {
                Floats = ["MoveSpeed", "ActionSpeed"],
                Ints = ["ActionIndex"],
                Triggers = ["Chop", "Stop"],
            },
            [
                new AnimatorLayer(
                    "Base",
                    [
                        new AnimatorState(
                            "stand",
                            new Motion("MoveSpeed", (0, Raised("idle", 0).Build()), (2, Raised("run", 2).Build()))
                        ),
                        new AnimatorState(
                            "chop",
                            Raised("chop", 10, loops: false).Curve("LeftHand", (0, 1)).Event(0.5f, "Hit", 3).Build()
                        )
                        {
                            Tag = "Action",
                            SpeedParameter = "ActionSpeed",
                        },
                    ],
                    [
                        new AnimatorTransition(AnimatorTransition.Any, "chop", 0.2f, Condition.Is("Chop")),
                        new AnimatorTransition("chop", "stand", 0.2f) { ExitTime = 1 },
                    ]
                ),
                .. above,
            ]
        );

    sealed class Listener : Component
    {
        public List<int> Hits { get; } = [];

        public void Hit(int strength) => Hits.Add(strength);
    }

    static (Animator Animator, SceneObject Arm) Body(TestWorld test, AnimatorMachine machine)
    {
        var body = test.World.Scene.Create("body");
        var arm = new SceneObject("arm", body);
        arm.Transform.LocalPosition = new Vector3(0, 100, 0);
        new SceneObject("leg", body);
        return (body.AddComponent(new Animator(machine)), arm);
    }

    static float Height(SceneObject part) => part.Transform.LocalPosition.Y;

    [Fact]
    public void TriggerEntersStateAndExitTimeReturns()
    {
        using var test = new TestWorld();
        var (animator, arm) = Body(test, Machine());
        var listener = animator.Object.AddComponent<Listener>();
        var action = TextHash.Of("Action");
        test.Tick();
        Assert.Equal(100, Height(arm));

        animator.SetTrigger(Chop);
        test.Tick();
        // The tag matches as soon as the transition starts.
        Assert.True(animator.HasTag(action));
        Assert.NotEqual(animator.Current().Tag, action);
        Assert.False(animator.GetBool(Chop));
        test.Run(0.1);
        Assert.InRange(Height(arm), 102, 108);
        test.Run(0.3);
        Assert.Equal(110, Height(arm), 1e-3f);
        Assert.Equal(1, animator.GetFloat(TextHash.Of("LeftHand")));
        Assert.Equal([], listener.Hits);
        test.Run(0.2);
        Assert.Equal([3], listener.Hits);

        test.Run(0.5);
        Assert.True(animator.HasTag(action));
        test.Run(0.3);
        Assert.False(animator.HasTag(action));
        Assert.Equal((100, 0), (Height(arm), animator.GetFloat(TextHash.Of("LeftHand"))));
        Assert.Equal([3], listener.Hits);
    }

    [Fact]
    public void FloatParametersDriveBlendTreeAndSpeed()
    {
        using var test = new TestWorld();
        var (animator, arm) = Body(test, Machine());
        animator.SetFloat(Speed, 0.5f);
        test.Tick();
        Assert.Equal(100.5f, Height(arm), 1e-4f);
        animator.SetFloat(Speed, 50);
        test.Tick();
        Assert.Equal(102, Height(arm), 1e-4f);

        animator.SetFloat(TextHash.Of("ActionSpeed"), 2);
        animator.SetTrigger(Chop);
        test.Run(0.45);
        Assert.InRange(animator.Current().Time, 0.8f, 0.9f);
    }

    [Fact]
    public void InterruptedTransitionBlendsFromCurrentPose()
    {
        using var test = new TestWorld();
        var machine = new AnimatorMachine(
            new AnimatorParameters { Triggers = ["Up", "Down"] },
            new AnimatorLayer(
                "Base",
                [
                    new AnimatorState("low", Raised("low", 0).Build()),
                    new AnimatorState("high", Raised("high", 10).Build()),
                    new AnimatorState("deep", Raised("deep", -10).Build()),
                ],
                [
                    new AnimatorTransition("low", "high", 0.5f, Condition.Is("Up")),
                    new AnimatorTransition(AnimatorTransition.Any, "deep", 0.5f, Condition.Is("Down")),
                ]
            )
        );
        var (animator, arm) = Body(test, machine);
        animator.SetTrigger("Up");
        var before = 100f;
        for (var frame = 0; frame < 60; frame++)
        {
            if (frame == 20)
                animator.SetTrigger("Down");
            test.Tick();
            Assert.InRange(Height(arm) - before, -1, 1);
            before = Height(arm);
        }
        Assert.Equal(90, before, 1e-3f);
    }

    [Fact]
    public void TransitionConsumesTriggersButNoBools()
    {
        using var test = new TestWorld();
        var machine = new AnimatorMachine(
            new AnimatorParameters { Bools = ["Held"], Triggers = ["Pull"] },
            new AnimatorLayer(
                "Base",
                [
                    new AnimatorState("rest", Raised("rest", 0).Build()),
                    new AnimatorState("drawn", Raised("drawn", 1).Build()),
                ],
                [new AnimatorTransition("rest", "drawn", 0, Condition.Is("Held"), Condition.Is("Pull"))]
            )
        );
        var (animator, _) = Body(test, machine);
        animator.SetBool(TextHash.Of("Held"), true);
        animator.SetTrigger("Pull");
        test.Run(0.1);
        Assert.Equal((true, false), (animator.GetBool(TextHash.Of("Held")), animator.GetBool(TextHash.Of("Pull"))));
    }

    [Fact]
    public void UnconsumedTriggerStaysSet()
    {
        using var test = new TestWorld();
        var (animator, _) = Body(test, Machine());
        animator.SetTrigger("Stop");
        animator.SetTrigger("no such trigger");
        animator.SetTrigger(0);
        test.Run(0.1);
        Assert.True(animator.GetBool(TextHash.Of("Stop")));
        animator.ResetTrigger(TextHash.Of("Stop"));
        Assert.False(animator.GetBool(TextHash.Of("Stop")));
    }

    [Fact]
    public void DeactivationDropsTriggersAndRestarts()
    {
        using var test = new TestWorld();
        var (animator, arm) = Body(test, Machine());
        test.Tick();
        animator.SetTrigger(Chop);
        test.Run(0.5);
        animator.Object.Active = false;
        animator.SetTrigger(Chop);
        animator.SetBool(Chop, true);
        animator.SetInt(TextHash.Of("ActionIndex"), 7);
        animator.Object.Active = true;
        test.Tick();
        Assert.Equal(TextHash.Of("stand"), animator.Current().Name);
        Assert.Equal((100, 7), (Height(arm), animator.GetInt(TextHash.Of("ActionIndex"))));
    }

    [Fact]
    public void UpperLayerOverridesMaskedPartsUnlessEmpty()
    {
        using var test = new TestWorld();
        var wave = new AnimatorLayer(
            "Wave",
            [new AnimatorState("none"), new AnimatorState("wave", Raised("wave", 50).Build())],
            [new AnimatorTransition("none", "wave", 0.2f, Condition.Is("Stop"))]
        )
        {
            Parts = ["arm"],
        };
        var (animator, arm) = Body(test, Machine(wave));
        animator.SetFloat(Speed, 2);
        test.Tick();
        Assert.Equal(102, Height(arm), 1e-3f);
        animator.SetTrigger("Stop");
        test.Run(0.5);
        Assert.Equal(150, Height(arm), 1e-3f);
        animator.SetLayerWeight(animator.GetLayerIndex("Wave"), 0.5f);
        test.Tick();
        Assert.Equal(126, Height(arm), 1e-3f);
        animator.SetLayerWeight(animator.GetLayerIndex("Throwing"), 1);
        Assert.Equal((0.5f, 0), (animator.GetLayerWeight(1), animator.GetLayerWeight(-1)));
        Assert.False(animator.HasTag(Chop, layer: -1));
    }

    [Fact]
    public void SwappingMachineKeepsParametersAndResetsParts()
    {
        using var test = new TestWorld();
        var (animator, arm) = Body(test, Machine());
        animator.SetFloat(Speed, 2);
        test.Tick();
        animator.Machine = new AnimatorMachine(
            new AnimatorParameters { Floats = ["MoveSpeed"] },
            new AnimatorLayer("Base", [new AnimatorState("ride", Raised("ride", 5, part: "leg").Build())], [])
        );
        test.Tick();
        Assert.Equal((100, 5), (Height(arm), Height(animator.Object.Find("leg")!)));
        Assert.Equal(2, animator.GetFloat(Speed));
    }

    sealed class Steps : StateBehaviour
    {
        public List<string> Seen { get; } = [];

        public override void Enter(Animator animator, StateInfo state) => Seen.Add("enter");

        public override void Update(Animator animator, StateInfo state)
        {
            if (Seen[^1] != "update")
                Seen.Add("update");
        }

        public override void Exit(Animator animator, StateInfo state) => Seen.Add("exit");
    }

    [Fact]
    public void StateBehavioursArePerAnimator()
    {
        using var test = new TestWorld();
        var machine = new AnimatorMachine(
            new AnimatorParameters { Triggers = ["Open"] },
            new AnimatorLayer(
                "Base",
                [
                    new AnimatorState("closed"),
                    new AnimatorState("open", Raised("open", 1).Build()) { Behaviours = [static () => new Steps()] },
                ],
                [
                    new AnimatorTransition("closed", "open", 0.1f, Condition.Is("Open")),
                    new AnimatorTransition("open", "closed", 0.1f) { ExitTime = 1 },
                ]
            )
        );
        var (animator, _) = Body(test, machine);
        var (other, _) = Body(test, machine);
        animator.SetTrigger("Open");
        test.Run(1.3);
        Assert.Equal(["enter", "update", "exit"], animator.GetBehaviour<Steps>()!.Seen);
        Assert.Equal([], other.GetBehaviour<Steps>()!.Seen);
    }

    [Fact]
    public void HandIkAndLookAtReachTheirTargets()
    {
        using var test = new TestWorld();
        var (animator, upper) = Body(test, Machine());
        var lower = new SceneObject("lower", upper);
        var hand = new SceneObject("hand", lower);
        var head = new SceneObject("head", animator.Object);
        lower.Transform.LocalPosition = new Vector3(1, 0, 0);
        hand.Transform.LocalPosition = new Vector3(1, 0, 0);
        var arm = new Arm(upper.Transform, lower.Transform, hand.Transform);
        animator.Aim = new BodyAim(arm, arm, head.Transform, head.Transform);
        var goal = new Vector3(0.5f, 101, 0.7f);
        animator.Object.AddComponent(new Reaching(goal));
        animator.Transform.Yaw = 30;
        animator.Transform.Position = new Vector3(0.1f, 0, 0);
        test.Tick();
        Assert.True(Vector3.Distance(goal, hand.Transform.Position) < 1e-3f, $"{hand.Transform.Position}");
        Assert.True(Vector3.Distance(Vector3.UnitX, hand.Transform.Forward) < 1e-3f);
        Assert.Equal(1, Vector3.Distance(upper.Transform.Position, lower.Transform.Position), 1e-3f);
        // The body's 30 degrees plus 60 degrees of head yaw.
        Assert.Equal(90, head.Transform.Yaw, 1f);
    }

    sealed class Reaching(Vector3 goal) : Component, IAimsBody
    {
        public void AimBody(BodyAim aim)
        {
            aim.Right.Reach(goal, Angles.FromYaw(90), 1);
            aim.Look(new Vector3(1000, 0, 0), 1);
        }
    }

    [Fact]
    public void AnimateDoesNotAllocate()
    {
        using var test = new TestWorld();
        var machine = Machine();
        var bodies = Enumerable.Range(0, 10).Select(_ => Body(test, machine).Animator).ToArray();
        foreach (var animator in bodies)
            animator.SetFloat(Speed, 1);
        test.Run(1);
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 100; i++)
            foreach (var animator in bodies)
                animator.Animate();
        Assert.Equal(before, GC.GetAllocatedBytesForCurrentThread());
    }
}
