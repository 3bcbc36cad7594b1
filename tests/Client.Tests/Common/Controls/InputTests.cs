/*
 * Presses keys and pad buttons in a test game and checks which input events follow, by the names
 * of the context properties that raise them. The constructor subscribes to all keyboard button
 * sources of the context, and the tests then alternate between changing the input state and
 * running the game, since edges are raised while it runs. Later tests add dialogs and the virtual
 * cursor, which change what the confirm and attack keys do.
 */
using System.Numerics;
using Emberhold.Client.Common.Controls;
using Emberhold.Client.Ui.Dialogs;
using Emberhold.Client.Ui.Dialogs.Notices;
using Emberhold.Client.Unused;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Interface;
using Xunit;

namespace Emberhold.Client.Tests.Common.Controls;

public sealed class InputTests : IDisposable
{
    readonly TestGame game = new();
    readonly List<string> raised = [];

    public InputTests()
    {
        // Finds the sources by reflection, so a new property of this type is recorded without a
        // change here, and may then appear in the expected texts.
        foreach (var property in typeof(InputContext).GetProperties())
            if (property.GetValue(Context) is KeyboardUiButtonEventSource source)
                source.Callback += _ => raised.Add(property.Name);
    }

    InputController Controller => game.Manager.InputController;

    InputContext Context => Controller.InputContext;

    Input Input => game.World.Input;

    public void Dispose() => game.Dispose();

    [Theory]
    [InlineData(Key.E, false, "UseButtonDown SyncUseButtonDown UseButtonUp SyncUseButtonUp")]
    [InlineData(Key.E, true, "SyncUseButtonDown SyncUseButtonUp")]
    [InlineData(Key.Tab, false, "InventoryButtonDown InventoryButtonUp TabulateButtonClick")]
    [InlineData(Key.Tab, true, "TabulateButtonClick")]
    [InlineData(Key.F, true, "SubmitButtonDown SubmitButtonUp")]
    [InlineData(
        Key.LeftControl,
        false,
        "RightPerkButtonDown SpeedLimitButtonDown RightPerkButtonUp SpeedLimitButtonUp"
    )]
    [InlineData(Key.Backspace, false, "Cancel")]
    public void KeyRaisesItsEdgesOnceUnlessLocked(Key key, bool isLocked, string expected)
    {
        // The lock holds back battle actions such as use and inventory, while the sync, tabulate
        // and submit events still pass.
        if (isLocked)
            Context.SetDisableBattleInput(true);
        Input.Press(key);
        // Running on with the key down would reveal an edge that is raised again while it is held.
        game.Run(0.1);
        Input.Release(key);
        game.Run(0.1);
        Assert.Equal(expected, string.Join(' ', raised));
    }

    [Fact]
    public void TapWithinOneFrameIsNotLost()
    {
        Input.Press(Key.Q);
        // No frame sees the key down, so both edges must come from the recorded changes and not
        // from the current state.
        Input.Release(Key.Q);
        game.Run(0.1);
        Assert.Equal(["QuickSlotButtonDown", "QuickSlotButtonUp"], raised);
    }

    [Theory]
    [InlineData(Key.LeftControl, "RightPerkButtonDown RightPerkButtonUp RightPerkButtonDown")]
    [InlineData(Key.RightControl, "RightPerkButtonDown")] // The left one is still held.
    public void KeyPressedAgainWithinOneFrameIsReleasedFirst(Key second, string expected)
    {
        Input.Press(Key.LeftControl);
        game.Run(0.1);
        // Releasing and pressing the same key in one frame must give an up between two downs. The
        // right key joins the held left one in the same action, so it adds no edge.
        if (second == Key.LeftControl)
            Input.Release(second);
        Input.Press(second);
        game.Run(0.1);
        // Control also triggers the speed limit, which is left out here.
        Assert.Equal(expected, string.Join(' ', raised.Where(static name => name.StartsWith("RightPerk"))));
    }

    [Fact]
    public void KeyReleasedDuringLockIsReleasedWhenLockEnds()
    {
        Input.Press(Key.P);
        game.Run(0.1);
        Context.SetDisableBattleInput(true);
        // The release is held back by the lock and must be made up for when it ends, or the action
        // would stay down.
        Input.Release(Key.P);
        game.Run(0.1);
        Assert.Equal(["LeftPerkButtonDown"], raised);
        Context.SetDisableBattleInput(false);
        game.Run(0.1);
        Assert.Equal("LeftPerkButtonUp", raised[^1]);
    }

    [Fact]
    public void GamepadSourceHasNoHudBindings()
    {
        Assert.Equal(
            ("sneak_button", "Ctrl"),
            Controller.InputSource.GetBindingInfo("right_perk_button") is var link
                ? (link.Name, link.Description)
                : default
        );
        // Replaces the keyboard source while keeping the same context, so the subscriptions made
        // in the constructor still record its events.
        Controller.InputSource = new DiscreteGamepadInputEventSource(Context, new InputMap(Input));
        Assert.Same(InputSourceLink.Empty, Controller.InputSource.GetBindingInfo("use_button"));
        Input.Press(PadButton.West);
        game.Run(0.1);
        Assert.Equal(["UseButtonDown"], raised);
    }

    [Theory]
    [InlineData(false, true, 0, false)]
    [InlineData(true, true, 1, true)]
    [InlineData(true, false, 1, false)]
    [InlineData(true, false, 0, true)]
    public void KeyboardModeDependsOnDeviceAndPreference(
        bool hasKeyboard,
        bool isDesktop,
        int preference,
        bool expected
    )
    {
        // A preference of 0 asks for the keyboard and 1 turns it off. Without a keyboard the mode
        // is off in spite of a 0, and on a desktop it is on in spite of a 1.
        game.World.Preferences.SetInt("keyboard", preference);
        Controller.Init(hasKeyboard, isDesktop);
        // Init also writes its decision back, so the stored value can differ from the one set
        // above.
        Assert.Equal(
            (expected, expected ? 0 : 1),
            (Controller.KeyboardEnabled, game.World.Preferences.GetInt("keyboard"))
        );
    }

    [Theory]
    [InlineData(false, "FireButtonDown FireButtonUp")]
    [InlineData(true, "")]
    public void SpaceAttacksUnlessDialogIsOpen(bool isDialogOpen, string expected)
    {
        AddCursor();
        if (isDialogOpen)
            game.Add<OkNotifyDialog>().Show();
        game.Press(Key.Space);
        // Space also raises submit events, which are not the subject here.
        Assert.Equal(expected, string.Join(' ', raised.Where(static name => name.StartsWith("Fire"))));
    }

    /// <summary>The dialog opens or closes while the key is down.</summary>
    [Theory]
    [InlineData(Key.F, false, "")]
    [InlineData(Key.Enter, false, "")]
    [InlineData(Key.Space, false, "SubmitButtonDown FireButtonDown SubmitButtonUp FireButtonUp")]
    [InlineData(Key.F, true, "SubmitButtonDown SubmitButtonUp")]
    [InlineData(Key.Space, true, "SubmitButtonDown FireButtonDown SubmitButtonUp FireButtonUp")]
    public void ConfirmKeyCountsOnlyIfPressedInADialog(Key key, bool isDialogOpen, string expected)
    {
        AddCursor();
        var dialog = game.Add<OkNotifyDialog>();
        if (isDialogOpen)
            dialog.Show();
        // Lets the dialog finish opening before the key goes down.
        game.Run(1);
        Input.Press(key);
        game.Run(0.1);
        // Turns the dialog's state around while the key is held. F and Enter pressed without a
        // dialog stay silent although one is open at the release, and F pressed in a dialog still
        // gets its up after the dialog has closed.
        if (isDialogOpen)
            dialog.Hide();
        else
            dialog.Show();
        game.Run(1);
        Input.Release(key);
        game.Run(0.1);
        // Both sides are sorted, since the order between submit and fire does not matter here.
        // Removing empty entries turns an empty text into an empty list.
        Assert.Equal(
            expected.Split(' ', StringSplitOptions.RemoveEmptyEntries).Order(),
            raised.Where(static name => name.StartsWith("Submit") || name.StartsWith("Fire")).Order()
        );
    }

    [Fact]
    public void ReleasingAnAttackDoesNotConfirmDialogOpenedMeanwhile()
    {
        AddCursor();
        var dialog = game.Add<OkNotifyDialog>();
        Input.Press(Key.Space);
        game.Run(0.1);
        dialog.Show();
        game.Run(1);
        Input.Release(Key.Space);
        game.Run(0.1);
        // The key went down as an attack, so its release ends the attack but must not press the
        // button of the dialog that has opened since.
        Assert.True(dialog.IsShow);
        Assert.Contains("FireButtonUp", raised);
    }

    [Fact]
    public void VirtualCursorMovesWithAxesAndClicks()
    {
        AddCursor();
        var (button, clicks) = (Widgets.Button(game.Canvas, ""), 0);
        // Places the button where the cursor will arrive: half a second at 650 per second is 325
        // to the right of the centre.
        button.Object.Rect.AnchoredPosition = new Vector2(325, 0);
        button.Clicked += () => clicks++;
        // Has no effect until cursor mode is allowed, so it is called again below.
        Context.SetVirtualCursorMode(true);
        Assert.False(Context.VirtualCursorMode);
        Context.CursorModeAllowed = true;
        Context.SetVirtualCursorMode(true);

        Input.Press(Key.D);
        game.Run(0.5);
        Input.Release(Key.D);
        // Raises the click through the context after the key is up, so the cursor rests on the
        // button.
        Context.VirtualPointerDown.CallDefault();
        Context.VirtualPointerUp.CallDefault();
        game.Run(0.1);
        // The cursor starts at the horizontal centre, 960. The tolerance of 1 allows for rounding
        // over the frames.
        Assert.Equal(960 + 325, Input.Position.X, 1f);
        Assert.Equal(1, clicks);
    }

    /// <summary>
    /// Called by the tests that need dialogs or the cursor. The plain key tests run without them.
    /// </summary>
    void AddCursor()
    {
        game.Manager.ModelView.DialogsModel.SetDialogs(game.AddWithPlaceholders(new DialogsController()));
        game.AddWithPlaceholders(new VirtualCursorController()).Init(game.Manager);
    }
}
