/*
 * Plays short clips on small object trees and compares the child's position, and the events heard,
 * with values worked out by hand. Slide builds the clips, which move a child named "lid" and name
 * themselves in their first event. Listener sits on the same object as the player and records the
 * event calls in order. Time moves only through TestWorld's Run and Tick, so a position read
 * straight after Play shows what Play itself applied.
 */
using System.Numerics;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Platform.Tests.Animation;

public class ClipPlayerTests
{
    sealed class Listener : Component
    {
        public List<string> Heard { get; } = [];

        public void Landed() => Heard.Add("landed");

        public void Say(string word) => Heard.Add(word);
    }

    /// <summary>
    /// One cycle lasts 0.5 s: "Say" passes the clip's name at the start and "Landed" comes at the
    /// end. The position offset is relative, so a lid resting at x = 10 ends at 10 + to.
    /// </summary>
    static AnimationClip Slide(string name, float to, bool loops = false) =>
        new ClipBuilder(name, 0.5f, loops)
            .Pose(0, new KeyPose { { "lid", 0, 0, 0 } })
            .Pose(1, new KeyPose { { "lid", new Vector3(0, 90, 0), new Vector3(to, 0, 0) } })
            .Event(0, "Say", name)
            .Event(1, "Landed")
            .Build();

    [Fact]
    public void ClipStartsFromRestPoseAndHoldsLastFrame()
    {
        using var test = new TestWorld();
        var box = test.World.Scene.Create("box");
        var lid = new SceneObject("lid", box);
        lid.Transform.LocalPosition = new Vector3(10, 0, 0);
        var player = box.AddComponent(new ClipPlayer(Slide("open", 1), Slide("fall", 2)));
        var listener = box.AddComponent<Listener>();

        Assert.True(player.Play());
        test.Run(0.25);
        // Halfway through 0.5 s the offset is 0.5, added to the rest position of 10.
        Assert.Equal(10.5f, lid.Transform.LocalPosition.X, 1e-2f);
        test.Run(0.3);
        Assert.False(player.IsPlaying);
        Assert.Equal(11, lid.Transform.LocalPosition.X);

        Assert.True(player.Play("fall"));
        // No time has passed since Play, so the new clip must start from rest at 10 and not from
        // the 11 where "open" stopped.
        Assert.Equal(10, lid.Transform.LocalPosition.X);
        test.Run(0.6);
        Assert.Equal(12, lid.Transform.LocalPosition.X);
        Assert.Equal(["open", "landed", "fall", "landed"], listener.Heard);

        player.Reset();
        Assert.Equal((10, false), (lid.Transform.LocalPosition.X, player.IsPlaying));

        Assert.False(player.Play("no such clip"));
        Assert.False(player.IsPlaying);
    }

    [Fact]
    public void ClipOffsetsWidgetFromItsLayoutPosition()
    {
        using var test = new TestWorld();
        var row = SceneObject.Rectangle("row");
        var lid = SceneObject.Rectangle("lid", row);
        lid.Rect.AnchorMin = lid.Rect.AnchorMax = Vector2.One;
        row.Rect.Size = new Vector2(100);
        var grow = new ClipBuilder("grow", 0.5f).Pose(0, []).Pose(1, new KeyPose { { "lid", 0, 0, 90 } }).Build();
        var player = row.AddComponent(new ClipPlayer(Slide("slide", 20), grow));
        row.MoveTo(test.World.Scene);

        player.Play("slide");
        test.Run(0.25);
        // The anchor at the row's corner puts the lid at 100 / 2 = 50, and half of the 20 offset
        // makes 60. Widening the row to 300 in mid-clip moves that base to 150, hence 170 at the
        // end.
        Assert.Equal(60, lid.Transform.LocalPosition.X, 0.5f);
        row.Rect.Size = new Vector2(300);
        test.Run(0.3);
        Assert.Equal(170, lid.Transform.LocalPosition.X);

        player.Play("grow");
        // "grow" turns the lid without moving it, so the offset left by "slide" must be gone.
        Assert.Equal(150, lid.Transform.LocalPosition.X);
        lid.Rect.AnchoredPosition = new Vector2(-40, 0);
        test.Run(0.6);
        Assert.Equal(110, lid.Transform.LocalPosition.X);
    }

    [Fact]
    public void LoopEventsFireOncePerCycleInLongFrames()
    {
        using var test = new TestWorld();
        var box = test.World.Scene.Create("box");
        _ = new SceneObject("lid", box);
        var player = box.AddComponent(new ClipPlayer(Slide("turn", 1, loops: true)));
        var listener = box.AddComponent<Listener>();
        player.Play();
        for (var i = 0; i < 30; i++)
            test.Tick(0.1);
        // Six loops in three seconds, give or take the boundary.
        Assert.InRange(listener.Heard.Count(static word => word == "turn"), 6, 7);
        // The end event can first fire at 0.5 s, so it is heard once less than the start event,
        // which also fires at 0.
        Assert.InRange(listener.Heard.Count(static word => word == "landed"), 5, 6);
    }
}
