/*
 * Drives the tweens frame by frame in a test world and checks the values they write, when they
 * finish and what their callbacks do. A recording tween turns each write into text, which the
 * timing tests compare per tick. The later tests run the concrete tweens for transforms, images
 * and labels, mostly without a duration, so that the end value is there as soon as Play returns.
 * Time passes only through the world's ticks.
 */
using System.Globalization;
using System.Numerics;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Common.Tweens;
using Emberhold.Client.Unused;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Tests;
using Xunit;

namespace Emberhold.Client.Tests.Common;

public class TweenTests
{
    /// <summary>Records every value it applies.</summary>
    sealed class Numbers : BaseNumberAnimation
    {
        public List<string> Seen { get; } = [];

        protected override void SetNumber(float value) =>
            Seen.Add(value.ToString("0.##", CultureInfo.InvariantCulture));
    }

    /// <summary>
    /// One pass takes 0.2 seconds on a straight curve, so a tick of 0.1 advances the value by 5.
    /// </summary>
    static Numbers Make(TestWorld test) =>
        test
            .World.Scene.Create("tween")
            .AddComponent(
                new Numbers
                {
                    From = 0,
                    To = 10,
                    Duration = 0.2f,
                    Curve = Curve.Line,
                }
            );

    /// <summary>Each frame lasts half a pass. "-" is a frame without a write, "!" is the finish.</summary>
    [Theory]
    [InlineData("", "5 10 ! - -")]
    [InlineData("delay", "- 5 10 ! -")]
    [InlineData("end delay", "5 10 - - ! -")]
    [InlineData("back", "5 10 - 5 0 ! -")]
    [InlineData("loop", "5 10 0 5 10 0 5")]
    [InlineData("loop back", "5 10 - 5 0 0 5 10 - 5 0")]
    public void TweenAppliesExpectedValuesPerFrame(string how, string frames)
    {
        using var test = new TestWorld();
        var tween = Make(test);
        // The delay outlasts the first tick and ends inside the second. That tick still yields 5,
        // a full half pass, and not the 2.5 that the remaining 0.05 seconds would give.
        tween.Delay = how == "delay" ? 0.15f : 0;
        tween.EndDelay = how == "end delay" ? 0.15f : 0;
        tween.Loop = how.Contains("loop");
        tween.PinPong = how.Contains("back");
        var finished = 0;
        tween.AddOnFinish(_ => finished++);
        tween.Play(false);
        // Starting a pass writes nothing by itself; the first value comes with the first tick.
        Assert.Equal([], tween.Seen);

        var seen = new List<string>();
        foreach (var _ in frames.Split(' '))
        {
            // A finish takes precedence over values written in the same tick, and two writes in
            // one tick would show up joined by a plus sign, so a doubled update cannot pass
            // unnoticed.
            test.Tick(0.1);
            if (finished > 0)
                seen.Add("!");
            else
                seen.Add(tween.Seen.Count == 0 ? "-" : string.Join('+', tween.Seen));
            // The list keeps its finish mark, so the tween must stay stopped in the frames after
            // it too. Looping rows never get a mark and must go on playing.
            Assert.Equal(!seen.Contains("!"), tween.IsPlaying);
            tween.Seen.Clear();
            finished = 0;
        }
        Assert.Equal(frames, string.Join(' ', seen));
    }

    [Fact]
    public void ImmediatePlayFinishesWithoutStoppingARunningPass()
    {
        using var test = new TestWorld();
        var tween = Make(test);
        var finished = new List<string>();
        tween.Play(false);
        test.Tick(0.1);
        tween.AddOnFinish(_ => finished.Add("first"));
        // This callback registers another while callbacks are being run. The new one has to wait
        // for the next finish, which the running pass supplies two ticks later.
        tween.AddOnFinish(same => same.AddOnFinish(_ => finished.Add("later")));
        // An immediate play writes the end value and fires the callbacks at once, yet the pass
        // begun earlier goes on. As "first" does not appear again at the second finish, a callback
        // serves one finish only.
        tween.Play(true);
        Assert.Equal(["5", "10"], tween.Seen);
        Assert.Equal(["first"], finished);
        Assert.True(tween.IsPlaying);
        test.Tick(0.1);
        test.Tick(0.1);
        Assert.Equal(["first", "later"], finished);

        // With no duration the inverted pass ends inside the call, leaving the value at From.
        tween.Duration = 0;
        tween.PlayInvert();
        Assert.Equal("0", tween.Seen[^1]);
        Assert.False(tween.IsPlaying);
    }

    [Fact]
    public void StopDuringEndDelayDropsFinishCallbacks()
    {
        using var test = new TestWorld();
        var tween = Make(test);
        tween.EndDelay = 1;
        var finished = false;
        tween.AddOnFinish(_ => finished = true);
        tween.Play(false);
        // Half a second covers the pass of 0.2 seconds but not the end delay of 1, so the tween is
        // still waiting.
        for (var i = 0; i < 5; i++)
            test.Tick(0.1);
        Assert.True(tween.IsPlaying);
        tween.StopAndReset();
        // Two more seconds exceed the whole delay, which shows that the callback was dropped and
        // not merely late.
        for (var i = 0; i < 20; i++)
            test.Tick(0.1);
        Assert.False(finished || tween.IsPlaying);
        Assert.Equal(["5", "10", "0"], tween.Seen);
    }

    [Fact]
    public void TweenFinishesOnAnInactiveObject()
    {
        using var test = new TestWorld();
        var tween = Make(test);
        tween.EndDelay = 0.5f;
        var finished = false;
        tween.AddOnFinish(_ => finished = true);
        tween.Play(false);
        tween.Object.Active = false;
        // Pass and end delay together need 0.7 seconds. Finishing within 0.3 shows that an
        // inactive object does not wait for them.
        for (var i = 0; i < 3; i++)
            test.Tick(0.1);
        Assert.True(finished);
    }

    [Fact]
    public void TransformTweensMoveRotateAndScaleOnlyOncePlayed()
    {
        using var test = new TestWorld();
        var parent = test.World.Scene.Create("parent");
        parent.Transform.Position = new Vector3(100, 0, 0);
        var target = new SceneObject("thing", parent);
        target.Transform.LocalPosition = Vector3.One;
        var line = target.AddComponent(new LineAnimation { To = new Vector3(5, 0, 0) });
        // Resetting a tween that was never played must leave the target where it is.
        line.StopAndReset();
        Assert.Equal(Vector3.One, target.Transform.LocalPosition);
        line.Play(false);
        // The end point is in world space by default: 5 minus the parent's 100 gives -95. With
        // InLocal set, the same end point lands at 100 + 5 = 105 in the world.
        Assert.Equal(new Vector3(-95, 0, 0), target.Transform.LocalPosition);
        line.InLocal = true;
        line.Play(false);
        Assert.Equal(new Vector3(105, 0, 0), target.Transform.Position);

        target.AddComponent(new ScaleAnimation { To = new Vector3(2) }).Play(false);
        target.AddComponent(new RotateAnimation { To = new Vector3(0, 90, 0) }).Play(false);
        Assert.Equal(new Vector3(2), target.Transform.LocalScale);
        Assert.Equal(90, target.Transform.Yaw, 1e-3f);

        var bend = target.AddComponent(
            new CubicSplineAnimation
            {
                To = new Vector3(4, 0, 0),
                Point = new Vector3(0, 4, 0),
                Point2 = new Vector3(4, 8, 0),
                Duration = 0.2f,
                Curve = Curve.Line,
                PinPong = true,
                InLocal = true,
            }
        );
        bend.Play(false);
        var heights = new List<float>();
        // Each tick is a quarter of the pass. Four ticks reach the end and the fifth is the turn,
        // which writes nothing, so the tick after the loop is the first one backward.
        for (var i = 0; i < 5; i++)
        {
            test.Tick(0.05);
            heights.Add(target.Transform.LocalPosition.Y);
        }
        test.Tick(0.05);
        // A quarter into the backward pass equals three quarters into the forward pass.
        Assert.Equal(heights[2], target.Transform.LocalPosition.Y, 1e-3f);
        // Halfway along a cubic curve both control points weigh 3/8, so the height is 0.375 * 4 +
        // 0.375 * 8 = 4.5.
        Assert.Equal(4.5f, heights[1], 1e-3f);

        bend.PlayInvert();
        test.Tick(0.05);
        Assert.Equal(heights[2], target.Transform.LocalPosition.Y, 1e-3f);
    }

    [Fact]
    public void WidgetTweensFadeFillAndCount()
    {
        using var test = new TestWorld();
        var widget = SceneObject.Rectangle("widget");
        widget.MoveTo(test.World.Scene);
        var image = widget.AddComponent(new Image { Color = new Color(1, 0, 0) });
        var gone = SceneObject.Rectangle("gone");
        gone.MoveTo(test.World.Scene);
        var lost = gone.AddComponent(new Image());
        // The destroyed image stays in the alpha tween's list below, where it has to be passed
        // over: its alpha remains 1.
        gone.DestroyNow();

        widget
            .AddComponent(
                new SpriteFeelAnimation
                {
                    From = -0.5f,
                    To = 2,
                    Progress = image,
                }
            )
            .StopAndReset();
        // The reset applies From, and -0.5 ends up as an empty fill.
        Assert.Equal(0, image.FillAmount);
        var alpha = new AlphaAnimation
        {
            To = 0.25f,
            TweenGroup = false,
            ImageList = [lost, image],
        };
        widget.AddComponent(alpha).Play(false);
        Assert.Equal(new Color(1, 0, 0, 0.25f), image.Color);
        Assert.Equal(1, lost.Color.A);

        var label = widget.AddComponent(new CustomText());
        var counter = widget.AddComponent(
            new CounterAnimation
            {
                To = 12.4f,
                Format = "F0",
                Label = label,
            }
        );
        counter.Play(false);
        Assert.Equal("12", label.Text);
        // Once set, StringFormat wins over Format, which would still round to 12.
        counter.StringFormat = "+{0:F1}";
        counter.Play(false);
        Assert.Equal("+12.4", label.Text);
    }
}
