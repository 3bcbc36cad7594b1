/*
 * Exercises small scene components one at a time, among them wires, faders, tweens, pointer input,
 * animator scripts, sounds and scrolling textures. A typical test creates objects in the headless
 * world, adds the component, lets time pass with Run or Tick, and reads the outcome from
 * transforms, renderers or recorded callbacks. xUnit creates a new instance of the class for each
 * test case, so the world held in the field is not shared between cases and Dispose ends it after
 * each one. Expected values often rest on the exact seconds run, so durations and assertions have
 * to be changed together.
 */
using System.Numerics;
using Emberhold.Client.Common.Controls;
using Emberhold.Client.Common.Tweens;
using Emberhold.Client.Scene.Effects;
using Emberhold.Client.Scene.Props;
using Emberhold.Client.Unused;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Sound;
using Emberhold.Platform.Tests;
using Xunit;

namespace Emberhold.Client.Tests.Scene;

public sealed class SceneScriptTests : IDisposable
{
    readonly TestWorld test = new();

    public void Dispose() => test.Dispose();

    /// <summary>
    /// The number of points grows with the length of the wire. At length 1 there is a single point,
    /// so the middle index 1 / 2 = 0 is also the end point and its height is 0.
    /// </summary>
    [Theory]
    [InlineData(8, 5, -0.811f)]
    [InlineData(1, 1, 0)]
    public void WireSagsInTheMiddleAndEndsAtItsEndPoint(float length, int count, float middleHeight)
    {
        var (start, end) = (test.World.Scene.Create("start"), test.World.Scene.Create("end"));
        end.Transform.Position = new Vector3(length, 0, 0);
        var line = start.AddComponent(new LineRenderer());
        start.AddComponent(new WireCatenary(line, start.Transform, end.Transform));

        // The points are read only after some frames, in which the component can lay out the line.
        test.Run(0.1);

        Assert.Equal((count, end.Transform.Position), (line.Points.Length, line.Points[^1]));
        Assert.Equal(middleHeight, line.Points[count / 2].Y, 0.001f);
    }

    [Fact]
    public void FaderStopsShortOfOpaqueAndHidesItsChildrenAfterFadingOut()
    {
        // The child has to exist before the fader is added, because adding the fader hides it at
        // once, without a frame.
        var root = test.World.Scene.Create("fader");
        var child = new SceneObject("child", root).AddComponent(new MeshRenderer());
        var fader = root.AddComponent<MaterialColorFader>();
        Assert.False(child.Enabled);

        fader.ShowTrue();
        test.Run(0.5);
        Assert.True(child.Enabled);
        // Fading in ends at an alpha of 0.9, not 1.
        Assert.Equal(0.9f, child.Tint.A, 0.001f);

        fader.ShowFalse();
        test.Run(0.5);
        // The renderer itself is switched off after the fade, so the child is not merely drawn
        // with zero alpha.
        Assert.False(child.Enabled);
    }

    [Fact]
    public void LidSnapsOrEasesToItsFractionUntilDisposed()
    {
        var lid = test.World.Scene.Create("lid");
        var chest = lid.AddComponent(new AnimatedChestContainer(lid.Transform, default, new Vector3(0, 80, 0)));

        // The fraction scales the open angle of 80 degrees: 0.5 gives 40, and with instant set it
        // applies before any frame has run.
        chest.StateSwitcher(0.5f, instant: true);
        Assert.Equal(40, Yaw(lid), 0.1f);
        chest.StateSwitcher(1, instant: false);
        test.Tick();
        // One frame into the eased move the lid has left 40 but is still well short of 80.
        Assert.InRange(Yaw(lid), 41, 60);
        test.Run(1.5);
        // Disposing in the same frame cancels the closing move before it turns the lid, so the yaw
        // stays at 80 even after another second.
        chest.StateSwitcher(0, instant: false);
        chest.Dispose();
        test.Run(1);
        Assert.Equal(80, Yaw(lid), 0.1f);
    }

    [Fact]
    public void RandomizedTweenWaitsAndEndsWithinItsRanges()
    {
        var vane = test.World.Scene.Create("vane");
        vane.AddComponent(
            new RotateAnimationRandomizer(vane.AddComponent<RotateAnimation>())
            {
                Delay = (1, 2),
                Duration = (1, 2),
                To = (new Vector3(0, 60, 0), new Vector3(0, 70, 0)),
            }
        );

        // The shortest possible delay is 1 s, so whatever was drawn, the vane cannot have moved
        // after 0.9 s.
        test.Run(0.9);
        Assert.Equal(0, Yaw(vane), 0.1f);
        test.Run(1.3);
        Assert.InRange(Yaw(vane), 60, 70);
    }

    [Fact]
    public void EnergyLineShootsOutHoldsAndRetractsLeavingItsTip()
    {
        var (root, tip) = (test.World.Scene.Create("line"), test.World.Scene.Create("tip"));
        var line = root.AddComponent(new LineRenderer());
        root.AddComponent(
            new ShiftingEffectLine(
                line,
                tip.AddComponent(
                    new Particles(new ParticleLook { Mesh = new Mesh("spark"), Material = new Material("unlit") })
                )
            )
        );

        // At 0.5 s the line is at full reach, with its last point 200 up. One second later it has
        // shrunk to two points ending at height 0, while the tip object remains at 200.
        test.Run(0.5);
        Assert.Equal((12, new Vector3(0, 200, 0)), (line.Points.Length, line.Points[^1]));
        test.Run(1);
        Assert.Equal((2, 0, 200), (line.Points.Length, line.Points[^1].Y, tip.Transform.Position.Y));
    }

    /// <summary>
    /// Both cases drag equally far, so only the time between press and release decides: 0.1 s
    /// counts as a tap despite the movement, 0.3 s does not.
    /// </summary>
    [Theory]
    [InlineData(0.1, 1)]
    [InlineData(0.3, 0)]
    public void DraggedModelTurnsAndReturnsAndOnlyAShortPressIsATap(double seconds, int expectedTaps)
    {
        var (model, input, taps) = (test.World.Scene.Create("model"), new InputController(), 0);
        var rotation = model.AddComponent(new HeroRotation(input) { Root = model.Transform });
        rotation.OnClickModel += () => taps++;

        rotation.PointerDown(Pointer());
        // Moving 60 to the left turns the model by +30 degrees, half a degree per unit and with
        // the opposite sign.
        test.World.Input.Move(new Vector2(-60, 0));
        test.Run(seconds);
        Assert.Equal(30, Yaw(model), 0.1f);
        // The cursor is locked while the model is held and has to be released again by PointerUp,
        // which the last assertion checks.
        Assert.False(input.CursorCanMove);
        rotation.PointerUp(Pointer());
        // The return is gradual, so the test allows 5 s and accepts a remainder of up to one
        // degree.
        test.Run(5);

        Assert.InRange(Yaw(model), 0, 1);
        Assert.Equal((expectedTaps, true), (taps, input.CursorCanMove));
    }

    [Fact]
    public void HoverRelayReportsBothWaysUntilDisposed()
    {
        var relay = test.World.Scene.Create("relay").AddComponent<GuiTriggerController>();
        List<bool> reports = [];
        relay.AddAction((_, isInside) => reports.Add(isInside));

        relay.PointerEnter(Pointer());
        relay.PointerExit(Pointer());
        // The last PointerEnter comes after Dispose and must add nothing, which is why only two
        // reports are expected.
        relay.Dispose();
        relay.PointerEnter(Pointer());

        Assert.Equal([true, false], reports);
    }

    [Fact]
    public void DebugBoxHasTwelveEdgesAndExpires()
    {
        DebugBounds.DrawBounds(new Bounds(default, Vector3.One), 1);
        var box = test.World.Scene.Find("debug bounds")!;
        Assert.Equal(
            12,
            box.GetComponentsInChildren<LineRenderer>()
                .Select(edge => edge.Points[0] + edge.Points[1])
                .Distinct()
                .Count()
        );

        // The box was given a lifetime of 1 s, so its object is gone after 1.1 s.
        test.Run(1.1);
        Assert.False(box.Exists());
    }

    /// <summary>
    /// A pose of 4 is passed through unchanged, while 0 asks for a random one from 1 to 6.
    /// </summary>
    [Theory]
    [InlineData(4, 4, 4)]
    [InlineData(0, 1, 6)]
    public void PoseIsTheGivenOneOrAnyOfSix(int pose, int min, int max)
    {
        var rest = new ClipBuilder("rest", 1, loops: true).Pose(0, []).Build();
        var machine = new AnimatorMachine(
            new AnimatorParameters { Triggers = ["Play"], Ints = ["State"] },
            new AnimatorLayer("base", [new("rest", rest)], [])
        );
        // Two hundred draws make the random case dependable: with equally likely poses, the chance
        // of missing a given one is (5/6)^200, less than one in 10^15. Checking the minimum and
        // the maximum then shows both ends of the range.
        var animators = Enumerable
            .Range(0, 200)
            .Select(_ => test.World.Scene.Create("idler").AddComponent(new Animator(machine)))
            .ToList();
        animators.ForEach(animator => animator.Object.AddComponent(new PoseChoiser(animator, pose)));

        test.Tick();

        var poses = animators.ConvertAll(animator => animator.GetInt(TextHash.Of("State")));
        Assert.Equal((min, max), (poses.Min(), poses.Max()));
    }

    [Fact]
    public void StartScriptsEnterThePoseWhoseTimeEventIsRaisedOncePerVisit()
    {
        List<float> times = [];
        var clip = new ClipBuilder("lie", 1, loops: true).Pose(0, []).Build();
        var machine = new AnimatorMachine(
            new AnimatorParameters { Triggers = ["Lie", "Rise"], Ints = ["Pose"] },
            new AnimatorLayer(
                "base",
                [new("stand", clip), new("lie", clip) { Behaviours = [CreateTimeEvent] }],
                [new("stand", "lie", 0, Condition.Is("Lie")), new("lie", "stand", 0, Condition.Is("Rise"))]
            )
        );
        // Two scripts act on the same animator: one writes the pose number 3, the other fires the
        // trigger that leads from "stand" to "lie".
        var animator = test.World.Scene.Create("corpse").AddComponent(new Animator(machine));
        animator.Object.AddComponent(new AnimatedCorpse(animator, "Pose", 3));
        animator.Object.AddComponent(new AnimatorSetTrigger(animator, "Lie"));

        // The clip lasts 1 s and loops, so 2.2 s pass the 0.5 s mark more than once. Leaving and
        // re-entering the state makes two visits, and exactly two events show that looping does
        // not raise the event again.
        test.Run(2.2);
        animator.SetTrigger("Rise");
        test.Run(0.2);
        animator.SetTrigger("Lie");
        test.Run(2.2);

        Assert.Equal((3, 2), (animator.GetInt(TextHash.Of("Pose")), times.Count));
        Assert.All(times, time => Assert.InRange(time, 0.5f, 0.6f));

        // The layer receives this method itself, not a finished behaviour, so the handler has to
        // be attached here, where the behaviour is created.
        StateBehaviour CreateTimeEvent()
        {
            var behaviour = new AnimatorStateMachineBehaviourEventAtTime(0.5f);
            behaviour.StateEvent += state => times.Add(state.Time);
            return behaviour;
        }
    }

    [Fact]
    public void TriggerRelayReportsEachEntryUntilItsObjectDisablesItself()
    {
        var (volume, visitor) = (test.World.Scene.Create("volume"), test.World.Scene.Create("visitor"));
        var (body, entered) = (visitor.AddComponent<BoxCollider>(), new List<Collider>());
        volume.AddComponent(new BoxCollider { IsTrigger = true });
        volume.AddComponent<TriggerColliderEvent>().TriggerEnter += entered.Add;

        Visit();
        Visit();
        // Nothing is asserted until a frame has passed, since the disabling takes effect by then.
        // The third visit must go unreported.
        volume.AddComponent<ComponentDisable>();
        test.Tick();
        Visit();

        Assert.Equal([body, body], entered);

        void Visit()
        {
            // The visitor ends at 5, outside the volume, so that the next visit counts as a new
            // entry.
            foreach (var x in (float[])[0, 5])
            {
                visitor.Transform.Position = new Vector3(x, 0, 0);
                test.Run(0.1);
            }
        }
    }

    /// <summary>
    /// With two clips the valid indexes are 0 and 1. Both 2 and -1 must neither throw nor touch the
    /// source, whose Clip stays null.
    /// </summary>
    [Theory]
    [InlineData(1, true)]
    [InlineData(2, false)]
    [InlineData(-1, false)]
    public void AudioEventPlaysItsClipAndIgnoresABadIndex(int index, bool plays)
    {
        var source = test.World.Scene.Create("speaker").AddComponent<AudioSource>();
        AudioClip[] clips = [new(4, 1, static _ => { }), new(4, 1, static _ => { })];

        source.Object.AddComponent(new AudioEventsManager(source, clips)).Play(index);

        Assert.Equal((plays, plays ? clips[1] : null), (source.IsPlaying, source.Clip));
    }

    [Fact]
    public void ScrollersWrapTheirTextureOffsets()
    {
        var line = test.World.Scene.Create("line").AddComponent(new LineRenderer { Material = new Material("unlit") });
        var belt = test.World.Scene.Create("belt").AddComponent(new MeshRenderer { Material = new Material("unlit") });
        line.Object.AddComponent(new LineRendererUVAnimator(line));
        belt.Object.AddComponent(new TextureScroller(belt) { Direction = new Vector2(0, 2) });

        // The belt scrolls at 2 per second, so 0.7 s gives 1.4, which wraps to 0.4. The tolerance
        // leaves room for the last frames.
        test.Run(0.7);

        // In this vector x and y hold the texture scale, z and w the offset, hence Z for the line
        // and W for the vertical belt.
        var id = ShaderValues.Id("_MainTex_ST");
        Assert.Equal(-0.4f, line.OwnMaterial().Values.GetVector(id).Z, 0.08f);
        Assert.Equal(0.4f, belt.Material!.Values.GetVector(id).W, 0.08f);
    }

    [Fact]
    public void XRayPassExistsOnlyWhileItsComponentIsEnabled()
    {
        var prop = test.World.Scene.Create("prop");
        prop.AddComponent(new MeshRenderer(new Mesh("prop"), new Material("unlit")));
        // The second renderer appears as soon as the component is added, but its removal is
        // checked only after a frame.
        var xRay = prop.AddComponent<RenderXRay>();
        Assert.Equal(2, prop.GetComponentsInChildren<Renderer>().Count);

        xRay.Enabled = false;
        test.Tick();

        Assert.Single(prop.GetComponentsInChildren<Renderer>());
    }

    [Theory]
    [InlineData(0.5f, 2)]
    [InlineData(2, 0.5)]
    public void EffectSpeedScalesTheParticlesAndCountdownsOfChildren(float speed, double lifetime)
    {
        var effect = test.World.Scene.Create("effect");
        var smoke = new SceneObject("smoke", effect);
        var particles = smoke.AddComponent(
            new Particles(new ParticleLook { Mesh = new Mesh("puff"), Material = new Material("unlit") })
        );
        // At normal speed the child lives for 0.5 + 0.5 = 1 s, so its lifetime is 1 / speed: 2 s
        // at half speed and 0.5 s at double speed. The checks lie 0.2 s before and after that
        // moment.
        smoke.AddComponent(new AutoDestruct { StopTime = 0.5f, DeadTime = 0.5f });
        // The speed is set on the parent, yet it has to reach both the particles and the countdown
        // of the child.
        effect.AddComponent<SfxSpeedController>().ChangeSpeed(speed);

        test.Run(lifetime - 0.2);
        Assert.Equal((true, speed), (smoke.Exists(), particles.SimulationSpeed));
        test.Run(0.4);
        Assert.False(smoke.Exists());
    }

    /// <summary>
    /// Angles are measured from the point (1, 0, 1), with 0 along +z and 90 along +x. Position (2,
    /// 2) is one unit off on both axes, which gives 45 degrees and a distance of √2.
    /// </summary>
    [Theory]
    [InlineData(1, 6, 0, 5)]
    [InlineData(4, 1, 90, 3)]
    [InlineData(2, 2, 45, 1.414f)]
    public void PointRotatorFacesAwayFromItsPoint(float x, float z, float yaw, float distance)
    {
        var (rotator, position) = (new PointAngleRotator(new Vector3(1, 0, 1)), new Vector3(x, 0, z));

        Assert.Equal(yaw, rotator.UpdateAngle(position), 0.01f);
        Assert.Equal(distance, rotator.GetDistance(position), 0.01f);
    }

    [Fact]
    public void ClickRelayReportsPressAndReleaseUntilUnsubscribed()
    {
        var relay = test.World.Scene.Create("relay").AddComponent<GuiClickController>();
        List<bool> reports = [];
        relay.AddAction(Report);

        relay.PointerDown(Pointer());
        relay.PointerUp(Pointer());
        // Removal works because two delegates made from the same local function compare equal. Two
        // separately written lambdas would not.
        relay.RemoveAction(Report);
        relay.PointerDown(Pointer());

        Assert.Equal([true, false], reports);

        void Report(PointerEvent e, bool isDown) => reports.Add(isDown);
    }

    static PointerEvent Pointer() => new(Input.Mouse);

    static float Yaw(SceneObject turned) => Angles.FromRotation(turned.Transform.Rotation).Y;
}
