/*
 * Sends touches, keys and scrolling through a test game and records what the touch controller and
 * the on-screen stick make of them. This class is the receiver of the stick's movement and also
 * listens for taps and pinches, so all of it lands in one list in the order it happened. Input
 * takes effect when the game passes a frame, and some tests also update the stick by hand.
 * Disabling the keyboard brings the stick into use.
 */
using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Client.Common.Controls;
using Emberhold.Client.Unused;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Client.Tests.Common.Controls;

public sealed class GestureTests : IDpadProducer, IDisposable
{
    readonly TestGame game = new();
    readonly List<string> calls = [];
    readonly DpadController dpad;

    public GestureTests()
    {
        game.World.Scene.Create("gestures").AddComponent<TouchController>();
        var area = SceneObject.Rectangle("d-pad", game.Canvas);
        area.Rect.Stretch();
        var stick = SceneObject.Rectangle("base", area);
        // A width of 200 puts full speed 100 away from the centre.
        stick.Rect.Size = new Vector2(200);
        var container = new DpadContainer
        {
            DpadView = stick,
            DpadTransform = stick.Rect,
            JoystickTransform = SceneObject.Rectangle("knob", stick).Rect,
        };
        dpad = area.AddComponent(new DpadController { DpadContainer = container });
        dpad.Init(game.Manager, this);
        dpad.SetEnabled(true);
        TouchController.OnSimpleTap += OnTap;
        TouchController.OnPinchEnd += OnPinchEnd;
    }

    public void Dispose()
    {
        // These events are static and would keep calling this instance after its test.
        TouchController.OnSimpleTap -= OnTap;
        TouchController.OnPinchEnd -= OnPinchEnd;
        game.Dispose();
    }

    [Fact]
    public void TutorialHintBlocksTheDpadUntilItsStepAndEndsOnTheFirstMove()
    {
        game.Manager.InputController.SetKeyboardEnable(false);
        // The hint belongs to the second of these two states, so the stick stays disabled while
        // the index is 0.
        var step = new StateIndex { States = [new(), new()] };
        var hint = dpad.Object.AddComponent(new TutorialDpadPulsationController { StateElement = step, Dpad = dpad });
        game.Run(0.3);
        Assert.False(dpad.IsEnabled);

        step.State = 1;
        game.Run(0.3);
        Assert.Equal((true, true), (dpad.IsEnabled, hint.Exists()));

        // The first movement removes the hint, and the scale must return to one from wherever the
        // pulsation had brought it.
        dpad.Run(Vector2.UnitX);
        game.Run(0.1);
        Assert.Equal((false, Vector3.One), (hint.Exists(), dpad.Transform.LocalScale));
    }

    [Theory]
    [InlineData(300, 200, 10, "tap")]
    [InlineData(300, 200, 50, "reset add:0.5 stop")]
    [InlineData(300, 200, 400, "reset add:1 stop")]
    [InlineData(700, 200, 50, "")]
    [InlineData(60, 60, 50, "")]
    public void DragInLowerLeftDrivesTheStick(float x, float y, float distance, string expected)
    {
        // A drag of 50 gives 50 / 100 = 0.5 and one of 400 is capped at 1, while 10 is short
        // enough to remain a tap. Starting at x = 700 or in the corner at (60, 60) misses the
        // stick's region.
        game.Manager.InputController.SetKeyboardEnable(false);
        Touch(0, PointerPhase.Pressed, x, y);
        Touch(0, PointerPhase.Moved, x + distance, y);
        // The first move starts the drag and gives "reset". It takes another one, even on the same
        // spot, to give "add".
        Touch(0, PointerPhase.Moved, x + distance, y);
        Touch(0, PointerPhase.Released, x + distance, y);
        Assert.Equal(expected, string.Join(' ', calls));
    }

    [Fact]
    public void HidingTheStickDuringDragStopsMovement()
    {
        game.Manager.InputController.SetKeyboardEnable(false);
        Touch(0, PointerPhase.Pressed, 300, 200);
        Touch(0, PointerPhase.Moved, 350, 200);
        // Switching to the keyboard hides the stick with the finger still down. It has to send
        // "stop" itself, as no release will do it.
        game.Manager.InputController.SetKeyboardEnable(true);
        Assert.Equal(["reset", "stop"], calls);
    }

    [Fact]
    public void KeysDriveTheHiddenStick()
    {
        // The keyboard is in use by default, so the stick is hidden, yet it still turns keys into
        // movement.
        Assert.False(dpad.DpadContainer.DpadView.Active);
        game.World.Input.Press(Key.W);
        // The key is held for two frames and up for two. The release gives a single "stop", and
        // the frame after it adds nothing.
        for (var frame = 0; frame < 4; frame++)
        {
            if (frame == 2)
                game.World.Input.Release(Key.W);
            game.Pass(0.01);
            dpad.CallUpdate();
        }
        Assert.Equal(["add:1", "reset", "add:1", "stop"], calls);
    }

    [Fact]
    public void HeldKeyStopsWalkingWhileTheGameAsksWhetherToQuit()
    {
        var dialogs = game.AddWithPlaceholders(new ModalDialogsManager());
        game.Manager.ModalDialogsManager = dialogs;
        dialogs.Init(game.Manager);
        game.World.Input.Press(Key.W);
        Pass(2);
        // W stays down throughout. The open dialog causes one "stop" over two frames, and once it
        // is gone walking resumes without a new press.
        dialogs.CloseAppDialog.Show();
        Pass(2);
        dialogs.CloseAppDialog.Hide();
        // Gives the dialog time to finish hiding before the next frame is judged.
        game.Run(0.6);
        Pass(1);
        Assert.Equal(["add:1", "reset", "add:1", "stop", "add:1", "reset"], calls);

        void Pass(int frames)
        {
            for (; frames > 0; frames--)
            {
                game.Pass(0.01);
                dpad.CallUpdate();
            }
        }
    }

    [Fact]
    public void TwoFingersAndTheWheelPinch()
    {
        Touch(0, PointerPhase.Pressed, 1000, 800);
        Touch(1, PointerPhase.Pressed, 1100, 800);
        // The distance between the fingers grows from 100 to 250, which is the 150 reported when
        // the pinch ends.
        Touch(1, PointerPhase.Moved, 1250, 800);
        // A third finger ends the pinch, and fingers beyond the buffer are ignored.
        for (var finger = 2; finger < 30; finger++)
            Touch(finger, PointerPhase.Pressed, 1500, 800);
        // The wheel counts as a complete pinch of its own, with 60 per unit: -2 gives -120.
        game.World.Input.Scroll(new Vector2(0, -2));
        game.Pass(0.01);
        Assert.Equal(["pinch:150", "pinch:-120"], calls);
    }

    void IDpadProducer.Add(Vector2 direction, float speed) => calls.Add($"add:{speed:0.##}");

    void IDpadProducer.Reset() => calls.Add("reset");

    void IDpadProducer.Stop() => calls.Add("stop");

    void OnTap(TouchControllerGesture gesture) => calls.Add("tap");

    void OnPinchEnd(TouchControllerPinch pinch) => calls.Add($"pinch:{pinch.TotalMagnitudePinch:0}");

    void Touch(int finger, PointerPhase phase, float x, float y)
    {
        // Passes a frame after each event, so that phases of the same finger do not fall together.
        game.World.Input.Touch(finger, phase, new Vector2(x, y));
        game.Pass(0.01);
    }
}
