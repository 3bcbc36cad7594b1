/*
 * Checks sliding switches: a graphics quality knob with four stops, and an on/off switch with two.
 * The tests build the controls by hand from rectangles, start them with Init and call the pointer
 * handlers directly. They then compare the state, the knob's position or label, and the changes
 * reported through ChangeState.
 */
using System.Numerics;
using Emberhold.Client.Common;
using Emberhold.Client.Common.Kit;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Client.Tests.Common;

public sealed class SlideToggleTests : IDisposable
{
    readonly TestGame game = new();

    public void Dispose() => game.Dispose();

    /// <summary>
    /// Drags the knob by the given UI units, or clicks that far from the track's centre, on a small screen.
    /// </summary>
    [Theory]
    [InlineData("pull", 49, GraphicsQuality.Low, "")]
    [InlineData("pull", 50, GraphicsQuality.Low, "")]
    [InlineData("pull", 51, GraphicsQuality.High, "High")]
    [InlineData("pull", 150, GraphicsQuality.Ultra, "Ultra")]
    [InlineData("pull", -900, GraphicsQuality.UltraLow, "UltraLow")]
    [InlineData("click", 400, GraphicsQuality.Ultra, "Ultra")]
    [InlineData("click", -50, GraphicsQuality.Low, "")]
    public void KnobSnapsToTheNearestStop(string gesture, float units, GraphicsQuality expected, string expectedChanges)
    {
        // At this size a screen pixel differs from a UI unit, so a handler that mixes them up
        // would miss the stops.
        game.World.Screen.Resize(new Vector2(1280, 720));
        var track = SceneObject.Rectangle("track", game.Canvas);
        var knob = SceneObject.Rectangle("knob", track);
        var label = SceneObject.Rectangle("label", knob).AddComponent<CustomText>();
        var (toggle, changes) = (new GraphicStateToggleController(), new List<GraphicsQuality>());
        toggle.ToggleTransform = knob.Rect;
        toggle.ToggleLabel = label;
        toggle.ToggleLabelLocalize = label.Object.AddComponent<TermText>();
        toggle.ToggleBackground = track.AddComponent<Image>();
        // The stops run from UltraLow to Ultra. Low is at -50, so a pull of 49 ends at -1 and
        // falls back, while 51 ends at 1 and goes on to High. Pulls and clicks beyond the ends
        // land on the outermost stop.
        toggle.Stops = [new(-150, 0), new(-50, 0), new(50, 0), new(150, 0)];
        toggle.Looks =
        [
            .. Enum.GetValues<GraphicsQuality>()
                .Order()
                .Select(_ => new ToggleLook("", Color.White, Color.White, null)),
        ];
        track.AddComponent(toggle);
        // Attached before Init, so the cases that expect no changes also prove that Init reports
        // none.
        toggle.ChangeState = changes.Add;
        toggle.Init(GraphicsQuality.Low);

        // A pull has to begin on the knob, which Init put at -50; a click goes straight to its
        // target.
        var e = new PointerEvent(0) { Position = PixelsAt(gesture == "pull" ? -50 : units) };
        if (gesture == "click")
        {
            toggle.PointerClick(e);
        }
        else
        {
            toggle.PotentialDrag(e);
            e.Position = PixelsAt(units - 50);
            toggle.Drag(e);
            toggle.EndDrag(e);
        }
        // UltraLow has the value -1, so adding 1 turns a quality into the index of its stop.
        Assert.Equal((expected, toggle.Stops[(int)expected + 1]), (toggle.CurrentState, knob.Rect.AnchoredPosition));
        Assert.Equal(expectedChanges, string.Join(' ', changes));

        // Turns a distance from the track's centre into the screen position a pointer event
        // carries.
        Vector2 PixelsAt(float x) => game.World.Interface.WorldToScreen(track.Rect.PointToWorld(new Vector3(x, 0, 0)));
    }

    [Theory]
    [InlineData(40, false, "On")]
    [InlineData(-1, false, "Off")]
    [InlineData(-1, true, "Off")]
    public void AnOnOffSwitchSnapsBackOrFlips(float knobAt, bool before, string expected)
    {
        var track = SceneObject.Rectangle("track", game.Canvas);
        var label = SceneObject.Rectangle("label", track).AddComponent<CustomText>();
        var changes = 0;
        var toggle = track.AddComponent(
            new ToggleController
            {
                ToggleTransform = SceneObject.Rectangle("knob", track).Rect,
                ToggleLabelLocalize = label.Object.AddComponent<TermText>(),
                Stops = [new(-40, 0), new(40, 0)],
                ChangeState = _ => changes++,
            }
        );
        toggle.Init(before);
        // Places the knob as if it had been dragged there. EndDrag then goes by the nearer stop:
        // -1 is closer to -40 than to 40 and means off.
        toggle.ToggleTransform.AnchoredPosition = new Vector2(knobAt, 0);
        toggle.EndDrag(new PointerEvent(0));
        // A change is reported only if the result differs from the starting state, so falling back
        // to off counts 0.
        Assert.Equal((expected, expected == "On" != before ? 1 : 0), (label.Text, changes));
        // A click flips the switch, wherever the pointer is.
        toggle.PointerClick(new PointerEvent(0));
        Assert.Equal(expected == "On" ? "Off" : "On", label.Text);
    }
}
