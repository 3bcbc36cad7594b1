/*
 * Checks how pointer input reaches widgets and world objects: hover, press, click, drag, hit
 * testing and occlusion. Listener and Draggable write the events they receive to one shared log,
 * so the order of entries shows the order of dispatch across widgets. Frame clears that log, sends
 * input through TestScreen, runs one frame and returns the entries joined by commas for
 * comparison. xUnit creates a new instance for each test case, so the panel and the log start
 * fresh, while pointer position and button state carry over between the frames of one test.
 */
using System.Numerics;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Platform.Tests.Interface;

/// <summary>
/// Fixture: a 1920×1080 screen with a 400-unit panel at the bottom left, holding two 100-unit cells, "left" at x = 0
/// and "right" at x = 200.
/// </summary>
public sealed class PointerTests : IDisposable
{
    readonly TestScreen test = new();
    readonly List<string> log = [];
    readonly SceneObject panel;
    readonly SceneObject left;
    readonly SceneObject right;

    public PointerTests()
    {
        panel = Add("panel", test.Canvas, 0, 400);
        left = Add("left", panel, 0, 100);
        right = Add("right", panel, 200, 100);
    }

    public void Dispose() => test.Dispose();

    /// <summary>
    /// Pins the widget to the bottom left corner of its parent. The Image makes it a target for the
    /// pointer.
    /// </summary>
    SceneObject Add(string name, SceneObject parent, float x, float size)
    {
        var created = SceneObject.Rectangle(name, parent);
        created.Rect.Pin(Vector2.Zero, new Vector2(x, 0), new Vector2(size));
        created.AddComponent<Image>();
        return created;
    }

    /// <summary>
    /// Takes the log as a parameter so that listeners on several widgets write to the same list.
    /// </summary>
    sealed class Listener(List<string> log)
        : Component,
            IPointerDown,
            IPointerUp,
            IPointerClick,
            IPointerEnter,
            IPointerExit
    {
        public void PointerDown(PointerEvent e) => log.Add($"{Object.Name} down");

        public void PointerUp(PointerEvent e) => log.Add($"{Object.Name} up");

        public void PointerClick(PointerEvent e) => log.Add($"{Object.Name} click");

        public void PointerEnter(PointerEvent e) => log.Add($"{Object.Name} enter");

        public void PointerExit(PointerEvent e) => log.Add($"{Object.Name} exit");
    }

    sealed class Draggable(List<string> log) : Component, IPotentialDrag, IBeginDrag, IDrag, IEndDrag, IDrop
    {
        public bool AtOnce { get; init; }

        /// <summary>
        /// Has to run before the drag begins, because the flag decides how far the pointer must
        /// travel first.
        /// </summary>
        public void PotentialDrag(PointerEvent e) => e.UsesDragThreshold = !AtOnce;

        public void BeginDrag(PointerEvent e) => log.Add($"{Object.Name} begin {e.Delta.X} {e.Delta.Y}");

        public void Drag(PointerEvent e) => log.Add($"{Object.Name} drag {e.Delta.X}");

        public void EndDrag(PointerEvent e) => log.Add($"{Object.Name} end");

        public void Drop(PointerEvent e) => log.Add($"{Object.Name} takes {e.Dragged?.Name}");
    }

    /// <summary>
    /// An empty result means that no logging handler ran during this frame.
    /// </summary>
    string Frame(Action<Input> sendInput)
    {
        log.Clear();
        test.Frame(sendInput);
        return string.Join(", ", log);
    }

    /// <summary>
    /// The fixed y of 50 lies inside the cells, which are 100 units high, so x alone picks the
    /// target: 50 hits left and 250 hits right.
    /// </summary>
    static Action<Input> Move(float x) => input => input.Move(new Vector2(x, 50));

    static void Press(Input input) => input.Press(PointerButton.Primary);

    static void Release(Input input) => input.Release(PointerButton.Primary);

    [Fact]
    public void ReleaseGoesToPressedWidget()
    {
        // The panel listens too, to show what reaches a parent: it is entered along with left, but
        // down, up and click stop at left's own handler.
        foreach (var widget in new[] { left, right, panel })
            widget.AddComponent(new Listener(log));
        Assert.Equal("left enter, panel enter", Frame(Move(50)));
        Assert.Equal("left down", Frame(Press));
        Assert.Equal("left up, left click", Frame(Release));

        Assert.Equal("left down", Frame(Press));
        // The panel logs nothing here, since the pointer moves between two of its children and
        // never leaves it.
        Assert.Equal("left exit, right enter", Frame(Move(250)));
        // The pointer is over right by now, so left gets its up but no click, and right gets
        // nothing.
        Assert.Equal("left up", Frame(Release));
        // Events sent within one frame are dispatched one by one, in order. The first press and
        // release make a full click, while ReleaseAll ends the second press with an up and no
        // click, although the pointer is still over left.
        Assert.Equal(
            "right exit, left enter, left down, left up, left click, left down, left up",
            Frame(input =>
            {
                input.Move(new Vector2(50, 50));
                Press(input);
                Release(input);
                Press(input);
                // The window loses focus.
                input.ReleaseAll();
            })
        );
    }

    [Fact]
    public void DragSuppressesClickAndDropsBeforeEnding()
    {
        left.AddComponent(new Listener(log));
        left.AddComponent(new Draggable(log));
        right.AddComponent(new Draggable(log));
        Frame(Move(50));
        Assert.Equal("left down", Frame(Press));
        // 54 is 4 pixels away from the press at 50, too little to start a drag.
        Assert.Equal("", Frame(Move(54)));
        // BeginDrag reports the distance from the press, 80 - 50 = 30, and Drag the step since the
        // last position, 80 - 54 = 26.
        Assert.Equal("left begin 30 0, left drag 26", Frame(Move(80)));
        // A frame without movement sends no Drag.
        Assert.Equal("", Frame(static _ => { }));
        // No click follows although the pointer is still over left, and left does not take its own
        // drop.
        Assert.Equal("left up, left end", Frame(Release));

        Frame(Press);
        // Both deltas count from the new press at 80, since the pointer gets there in one step:
        // 250 - 80 = 170.
        Assert.Equal("left exit, left begin 170 0, left drag 170", Frame(Move(250)));
        // Drop reaches right, the widget under the pointer, before left hears that its drag has
        // ended.
        Assert.Equal("left up, right takes left, left end", Frame(Release));
    }

    [Fact]
    public void DragWithoutThresholdStartsAtOnceAndSkipsDropOnOrigin()
    {
        left.AddComponent(new Draggable(log) { AtOnce = true });
        Frame(Move(50));
        Frame(Press);
        // One pixel is enough once the threshold is off.
        Assert.Equal("left begin 1 0, left drag 1", Frame(Move(51)));
        left.Active = false;
        // The drag still ends although its target was deactivated.
        Assert.Equal("left end", Frame(Release));
    }

    /// <summary>The handler of the drag may be the clicked widget, its parent or its child.</summary>
    [Theory]
    [InlineData(true, 1, true)]
    [InlineData(true, 7, true)]
    [InlineData(true, 8, false)]
    [InlineData(false, 7, true)]
    [InlineData(false, 8, false)]
    public void PressThatStaysWithinTheDragThresholdIsAClick(bool dragsAtOnce, int pixels, bool clicks)
    {
        // In the last pair the press lands on right, which has no Listener, so the click has to go
        // to its parent, the panel.
        foreach (var (clicked, dragged) in new[] { (left, left), (left, panel), (panel, right) })
        {
            var listener = clicked.AddComponent(new Listener(log));
            var draggable = dragged.AddComponent(new Draggable(log) { AtOnce = dragsAtOnce });
            var start = dragged == right ? 250 : 50;
            Frame(Move(start));
            Frame(Press);
            // Seven pixels still count as a click and eight do not, even if the drag itself began
            // at once.
            Frame(Move(start + pixels));
            // Coming back does not undo a drag.
            Frame(Move(start + 1));
            // The click must be the last entry, so a drag that began at once has to log its end
            // before it.
            Assert.Equal(clicks, Frame(Release).EndsWith($"{clicked.Name} click"));
            listener.Destroy();
            // A Draggable that stayed on left would be closer to the pressed widget than the one
            // on panel in the next round.
            draggable.Destroy();
            Frame(static _ => { });
        }
    }

    [Fact]
    public void PointerOverIsLatchedAtPress()
    {
        var ui = test.World.Interface;
        // Touch 0 starts on left, touch 1 outside the panel, which ends at 400.
        Frame(static input => input.Touch(0, PointerPhase.Pressed, new Vector2(50, 50)));
        Frame(static input => input.Touch(1, PointerPhase.Pressed, new Vector2(900, 900)));
        Frame(static input => input.Touch(0, PointerPhase.Moved, new Vector2(900, 900)));
        Frame(static input => input.Touch(1, PointerPhase.Moved, new Vector2(50, 50)));
        // The touches have changed places by now, yet each keeps the answer from its press.
        Assert.True(ui.IsPointerOver(0));
        Assert.False(ui.IsPointerOver(1));
        Frame(static input => input.Touch(0, PointerPhase.Released, new Vector2(50, 50)));
        // The answer outlasts the release for the rest of this frame and is gone in the next one.
        Assert.True(ui.IsPointerOver(0));
        Frame(Move(50));
        Assert.False(ui.IsPointerOver(0));
        // The mouse has no button down here, so hovering alone counts for it.
        Assert.True(ui.IsPointerOver(Input.Mouse));
    }

    [Theory]
    [InlineData(Input.Mouse)]
    [InlineData(3)]
    public void ClickThatClosesPanelStaysOverUiForItsFrame(int pointer)
    {
        left.AddComponent<Button>().Clicked += () => panel.Active = false;
        // Press and release arrive in one frame, so the panel is already off when the frame ends.
        Frame(input =>
        {
            if (pointer == Input.Mouse)
            {
                input.Move(new Vector2(50, 50));
                Press(input);
                Release(input);
                return;
            }
            input.Touch(pointer, PointerPhase.Pressed, new Vector2(50, 50));
            input.Touch(pointer, PointerPhase.Released, new Vector2(50, 50));
        });
        Assert.False(panel.Active);
        // Without this rule, code that asks later in the same frame would take the click on the
        // closed panel for one in the world.
        Assert.True(test.World.Interface.IsPointerOver(pointer));
        Frame(static _ => { });
        Assert.False(test.World.Interface.IsPointerOver(pointer));
    }

    [Theory]
    [InlineData("as it is", "left")]
    [InlineData("no target", "panel")]
    [InlineData("hidden", "panel")]
    [InlineData("behind right", "right")]
    [InlineData("lets through", "panel")]
    [InlineData("on a canvas that is off", "panel")]
    [InlineData("clipped", null)]
    [InlineData("above all", "other")]
    public void HitTestFindsTopmostTarget(string change, string? expected)
    {
        // Left covers the point (50, 50) at first. No frame runs between the change and FindAt, so
        // the hit test has to see the change at once.
        switch (change)
        {
            case "no target":
                left.GetComponent<Image>()!.IsPointerTarget = false;
                break;
            case "hidden":
                left.Active = false;
                break;
            case "behind right":
                // Right now covers the same square as left and comes later among the children, so
                // it lies on top.
                right.Rect.AnchoredPosition = Vector2.Zero;
                break;
            case "lets through":
                left.AddComponent(new Group { BlocksPointer = false });
                break;
            case "on a canvas that is off":
                left.AddComponent(new Canvas { Enabled = false });
                break;
            case "clipped":
                // The panel now ends at x = 40, so the clip cuts away the part of left that holds
                // x = 50.
                panel.Rect.Size = new Vector2(40, 400);
                panel.AddComponent<Clip>();
                break;
            case "above all":
                var other = SceneObject.Rectangle("other canvas");
                // Order 1 puts this canvas above the one of the fixture, and the 60 units of its
                // widget still cover the point.
                other.AddComponent(new Canvas { Order = 1 });
                Add("other", other, 0, 60);
                other.MoveTo(test.World.Scene);
                break;
        }
        var found = new List<SceneObject>();
        // The topmost hit comes first in the list. An empty list gives null, which the clipped
        // case expects.
        test.World.Interface.FindAt(new Vector2(50, 50), found);
        Assert.Equal(expected, found.FirstOrDefault()?.Name);
    }

    [Fact]
    public void DisabledButtonIgnoresPointerButNotCode()
    {
        var clicks = 0;
        var button = left.AddComponent<Button>();
        button.Clicked += () => clicks++;
        // The group sits on the parent, so turning it off has to disable the button below it.
        var group = panel.AddComponent<Group>();
        test.Click(left);
        button.Interactable = false;
        test.Click(left);
        button.Interactable = true;
        group.Interactable = false;
        test.Click(left);
        Assert.Equal(1, clicks);
        // The group is still off here, but a call from code goes through.
        button.Click();
        Assert.Equal(2, clicks);
    }

    /// <summary>Simulates a gamepad cursor by injecting mouse input during Update.</summary>
    sealed class Stick(Vector2 position) : Component, IUpdate
    {
        /// <summary>
        /// Input sent from here waits for the dispatch of the next frame, whereas input passed to
        /// Frame goes in before the tick and is dispatched in that same frame.
        /// </summary>
        public void Update()
        {
            World.Input.Move(position);
            World.Input.Press(PointerButton.Primary);
        }
    }

    [Fact]
    public void InjectedMouseInputIsDispatchedNextFrame()
    {
        left.AddComponent(new Listener(log));
        var stick = test.World.Scene.Create("stick").AddComponent(new Stick(new Vector2(50, 50)));
        Assert.Equal("", Frame(static _ => { }));
        // Stops Update from injecting a second press in the next frame.
        stick.Enabled = false;
        Assert.Equal("left enter, left down", Frame(static _ => { }));
        Assert.Equal("", Frame(static _ => { }));
    }

    /// <summary>
    /// Builds a 1 m chest, a world canvas with a slider 2 m to its right, and a camera 10 m in front.
    /// </summary>
    (Camera Eye, SceneObject Chest, Slider Slider) BuildWorld()
    {
        var scene = test.World.Scene;
        var camera = scene.Create("eye").AddComponent<Camera>();
        camera.Transform.Position = new Vector3(0, 0, -10);
        var chest = scene.Create("chest");
        chest.AddComponent(new Listener(log));
        // The collider is on the child and the listener on the parent, so events have to travel up
        // from lid to chest.
        new SceneObject("lid", chest).AddComponent(new BoxCollider { Size = Vector3.One });

        var sign = SceneObject.Rectangle("sign");
        sign.AddComponent(new Canvas { Kind = CanvasKind.World });
        sign.Rect.Size = new Vector2(100);
        // 100 units at a scale of 0.01 make a sign of 1 m.
        sign.Rect.LocalScale = new Vector3(0.01f);
        // Turned away from the camera, so the slider has to work from the point hit on its own
        // plane.
        sign.Rect.LocalAngles = new Vector3(0, 40, 0);
        sign.Rect.Position = new Vector3(2, 0, 0);
        var whole = SceneObject.Rectangle("slider", sign);
        whole.Rect.Stretch();
        whole.AddComponent<Image>();
        sign.MoveTo(scene);
        return (camera, chest, whole.AddComponent<Slider>());
    }

    [Fact]
    public void WorldObjectsReceivePointerUnlessOccluded()
    {
        var (camera, chest, slider) = BuildWorld();
        var onChest = At(chest.Transform.Position);
        Assert.Equal("chest enter, chest down", Frame(input => Press(input, onChest)));
        // The chest gets events, but the pointer does not count as over the interface there.
        Assert.False(test.World.Interface.IsPointerOver(Input.Mouse));
        // The move comes before the release, so the chest is left first and gets an up without a
        // click.
        Assert.Equal("chest exit, chest up", Frame(input => Release(input, onChest + new Vector2(200, 0))));

        // The slider spans -50 to 50 units, so x = 25 stands for (25 + 50) / 100 = 0.75.
        var onSlider = At(slider.Object.Rect.PointToWorld(new Vector3(25, 0, 0)));
        Frame(input => Press(input, onSlider));
        Assert.True(test.World.Interface.IsPointerOver(Input.Mouse));
        Assert.Equal(0.75f, slider.Value, 0.01f);
        Frame(input => Release(input, onSlider));

        // A collider without a handler, in front of both.
        var pane = test.World.Scene.Create("pane").AddComponent(new BoxCollider { Size = new Vector3(9, 9, 0.1f) });
        pane.Transform.Position = new Vector3(0, 0, -3);
        // The center of the slider would set 0.5, but the pane takes the hit and the value stays
        // at 0.75.
        Frame(input => Press(input, At(slider.Object.Rect.PointToWorld(default))));
        Assert.Equal(0.75f, slider.Value, 0.01f);
        Frame(input => Release(input, onSlider));
        Assert.Equal("", Frame(input => Press(input, onChest)));
        Frame(input => Release(input, onChest));

        // A trigger does not block the pointer, so the chest can be reached again.
        pane.IsTrigger = true;
        Assert.Equal("chest enter, chest down", Frame(input => Press(input, onChest)));
        Frame(input => Release(input, onChest));
        // The panel now fills the screen and takes the press, and the chest merely loses its
        // hover.
        panel.Rect.Pin(Vector2.Zero, Vector2.Zero, new Vector2(1920, 1080));
        Assert.Equal("chest exit", Frame(input => Press(input, onChest)));

        // The var pattern matches any value and serves to name the result, of which X and Y are
        // kept.
        Vector2 At(Vector3 point) => camera.WorldToScreen(point) is var at ? new Vector2(at.X, at.Y) : default;

        // Moves first, so that the button goes down at the new position.
        static void Press(Input input, Vector2 at)
        {
            input.Move(at);
            input.Press(PointerButton.Primary);
        }

        static void Release(Input input, Vector2 at)
        {
            input.Move(at);
            input.Release(PointerButton.Primary);
        }
    }
}
