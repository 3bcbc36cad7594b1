/*
 * Pins down how overlay dialogs open, close, stack and react to keys, walking and disposal. The
 * usual path is to add dialogs to a fresh test game, show them, advance simulated time, and read
 * their visible state or recorded callbacks. Time matters: a transition takes half a second, so a
 * run of 0.6 s lets it finish while a shorter one acts in the middle of it. Shown dialogs share
 * one list of current overlays, and the one shown last lies on top and gets the back, submit and
 * cancel keys first.
 */
using System.Globalization;
using Emberhold.Client.App;
using Emberhold.Client.Ui.Dialogs;
using Emberhold.Client.Ui.Dialogs.Notices;
using Emberhold.Game.Core;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Scenes;
using Xunit;

namespace Emberhold.Client.Tests.Ui.Dialogs;

public sealed class OverlayDialogTests : IDisposable
{
    readonly TestGame game = new();

    public void Dispose() => game.Dispose();

    /// <summary>Records its lifecycle callbacks.</summary>
    sealed class Window : ModalDialogController
    {
        /// <summary>
        /// Holds the callbacks in the order they ran; the lifecycle test also adds "told" from
        /// outside, so the event can be placed among them.
        /// </summary>
        public List<string> Events { get; } = [];

        /// <summary>The callback that throws.</summary>
        public string Fault { get; set; } = "";

        protected override void OnShow() => Record("show");

        protected override void OnShown() => Record("shown");

        protected override void OnHide() => Record("hide");

        protected override void OnHidden() => Record("hidden");

        /// <summary>
        /// Turns the back key into a background click, so both ways of closing take the same path
        /// in these tests.
        /// </summary>
        protected override void OnNativeReturn() => CallBackgroundButtonClick();

        void Record(string callback)
        {
            // Recorded before the throw, so a failing callback still appears in the expected
            // sequence.
            Events.Add(callback);
            if (callback == Fault)
                throw new InvalidOperationException(callback);
        }
    }

    /// <summary>
    /// Lifecycle callbacks for a script of actions and waits; each transition takes half a second. "told" marks the
    /// DialogHidden event.
    /// </summary>
    [Theory]
    [InlineData("show 0.4 confirm back walk 0.2 confirm 0.6", "show shown hide hidden told", "off")]
    [InlineData("show 0.6 background 0.2 show confirm 0.4", "show shown hide hidden told", "off")]
    [InlineData("show show 0.6 hide hide 0.6", "show shown hide hidden told", "off")]
    [InlineData("show 0.2 hide 0.4 show 0.2 show 0.6", "show hide shown hidden told show shown", "on")]
    [InlineData("show 0.2 hide fast show 0.6 hide show", "show hide shown hidden told show", "on")]
    [InlineData(
        "fast show 0.2 hide show 0.4 confirm 0.2 confirm",
        "show hide hidden told show shown shown hide hidden",
        "off"
    )]
    [InlineData("show 0.2 dispose 1", "show hidden told", "off")]
    [InlineData("show 0.6 dispose dispose 1", "show shown", "off")]
    [InlineData("show 0.2 dispose init show 0.6", "show hidden told show shown", "on")]
    [InlineData("hide dispose 1", "", "off")]
    [InlineData("show 0.6 hide sleep wake show 0.6", "show shown hide hidden told show shown", "on")]
    public void LifecycleCallbacksFollowTransitions(string steps, string expected, string end)
    {
        var window = game.Add<Window>();
        // Subscribed once, yet "told" must follow "hidden" on every closing the script completes,
        // including one ended by Dispose during opening.
        window.DialogHidden += () => window.Events.Add("told");
        // Steps run in order without any time passing between them unless a number stands there.
        // In "show 0.6 background 0.2 show confirm 0.4" the second show comes 0.2 s into closing
        // and the confirm withdraws it, so no second "show" is recorded and the window ends off.
        foreach (var step in steps.Split(' '))
            switch (step)
            {
                case "show":
                    window.Show();
                    break;
                case "hide":
                    window.Hide();
                    break;
                case "fast":
                    // Stays set for the rest of the script, as no step resets it.
                    window.IsFastClose = true;
                    break;
                case "confirm":
                    window.ConfirmButton!.Click();
                    break;
                case "background":
                    window.BackgroundButton!.Click();
                    break;
                case "back":
                    game.GoBack();
                    break;
                case "walk":
                    game.StartMoving();
                    break;
                case "sleep":
                    // Deactivates the window's object while it is closing; the script expects the
                    // closing to be completed with "hidden" and "told", and the window to be
                    // usable again after waking.
                    window.Object.Active = false;
                    break;
                case "wake":
                    window.Object.Active = true;
                    break;
                case "init":
                    window.Init(game.Manager);
                    break;
                case "dispose":
                    // The outcome depends on the moment: 0.2 s into opening it yields "hidden
                    // told" without "shown" or "hide", while after a finished opening it adds no
                    // callback. A second Dispose must be harmless.
                    window.Dispose();
                    break;
                default:
                    // Any word that is not an action is read as seconds, so a misspelt action
                    // fails with a FormatException. The invariant culture keeps "0.4" readable
                    // where the decimal sign is a comma.
                    game.Run(double.Parse(step, CultureInfo.InvariantCulture));
                    break;
            }
        Assert.Equal(expected, string.Join(' ', window.Events));
        var isOn = end == "on";
        Assert.Equal((isOn, isOn), (window.IsShow, window.Root.Active));
        // The shared list must agree with the window: one entry while it is on, even after
        // repeated shows, and none once it is off.
        Assert.Equal(isOn ? 1 : 0, game.Manager.ModelView.DialogsModel.CurrentOverlayDialogs.Count);
    }

    [Theory]
    [InlineData("show", "show hide hidden")]
    [InlineData("shown", "show shown hide hidden")]
    [InlineData("hide", "show shown hide hidden")]
    [InlineData("hidden", "show shown hide hidden")]
    public void DialogWhoseCallbackThrowsCanBeClosedAndShownAgain(string fault, string expected)
    {
        var window = game.Add<Window>();
        window.Fault = fault;
        // Catches a fault thrown straight out of Show; it is null when Show returns normally and
        // the fault comes up later in the game.
        var thrown = Record.Exception(window.Show);
        game.Run(0.6);
        game.GoBack();
        game.Run(0.6);
        // The fault may surface from Show or among the exceptions collected by the game, so both
        // are joined. Exactly one must exist: a lost exception and one reported twice both fail
        // here.
        Assert.Equal(fault, Assert.Single([.. game.TakeExceptions(), thrown], e => e is not null)!.Message);
        Assert.Equal(expected, string.Join(' ', window.Events));
        // With a faulty "show" the window gets no "shown", but the back key must still take it
        // through "hide" and "hidden" to a reusable state.
        Assert.Equal((false, true), (window.Root.Active, window.CanBeUsed));
        Assert.Empty(game.Manager.ModelView.DialogsModel.CurrentOverlayDialogs);

        window.Fault = "";
        window.Show();
        Assert.True(window.Root.Active);
    }

    [Fact]
    public void DialogShownBeforeInitStaysHidden()
    {
        // AddWithPlaceholders does not initialise the window, unlike game.Add, so Show has to
        // throw and leave nothing half open.
        var window = game.AddWithPlaceholders(new Window());
        window.Root.Active = false;
        Assert.Throws<InvalidOperationException>(window.Show);
        Assert.Equal((false, true), (window.Root.Active, window.CanBeUsed));
    }

    /// <summary>Covers a window without a property in the holder, also one that is already initialised.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void HolderInitialisesEachDialogOfItsLayoutOnce(bool isInited)
    {
        var holder = game.AddWithPlaceholders(new OverlayDialogsController());
        var window = game.AddWithPlaceholders(new Window());
        // The window is tied to the holder by its place in the scene alone, so Init has to find it
        // among the holder's children.
        window.Object.SetParent(holder.Object);
        // Covers a window initialised earlier: a second initialisation by the holder would attach
        // the button handlers twice.
        if (isInited)
            window.Init(game.Manager);
        holder.Init(game.Manager);
        Assert.Same(window, holder.Find<Window>());
        Assert.True(holder.ConfirmDeleteDialog.InitedController);
        window.Show();
        game.Run(0.6);
        game.Sounds.Clear();
        window.ConfirmButton!.Click();
        // One click must give one sound; two would mean that the handler was attached twice.
        Assert.Single(game.Sounds);
        holder.Dispose();
        // Disposing the holder also disposes the dialogs it found, even one that was initialised
        // before it.
        Assert.Equal((false, false), (window.InitedController, window.Root.Active));
    }

    [Fact]
    public void DialogCanBeDisposedFromItsHiddenEvent()
    {
        var window = game.Add<Window>();
        // The window is disposed from inside its own closing, so the steps after the event must
        // cope with an already disposed window and leave no animation running.
        window.DialogHidden += window.Dispose;
        window.Show();
        window.Hide();
        game.Run(0.6);
        Assert.Equal((false, false, false), (window.InitedController, window.IsAnimate, window.Root.Active));
    }

    [Fact]
    public void BackKeyClosesOneDialogPerPress()
    {
        var manager = game.AddWithPlaceholders(new ModalDialogsManager());
        game.Manager.ModalDialogsManager = manager;
        manager.Init(game.Manager);
        // The screen dialog closes itself on the back key, which lets it stand beneath the two
        // overlays as the third thing to close.
        var screen = new DialogsController { Dialogs = [game.AddWithPlaceholders(new ScreenDialog("craft"))] };
        game.World.Scene.Create("dialogs").AddComponent(screen);
        screen.Init(game.Manager, null);
        game.Manager.ModelView.DialogsModel.SetDialogs(screen);
        game.Manager.ModelView.DialogsModel.Selection.Item = new("craft");
        var (first, second) = (game.Add<Window>(), game.Add<Window>());
        first.Show();
        second.Show();
        game.Run(0.6);

        var seen = new List<string>();
        // Five presses walk down the stack: the overlay shown last, the one below it, the screen
        // dialog, then the quit question with nothing left to close, and at last the quit question
        // itself.
        for (var i = 0; i < 5; i++)
        {
            game.GoBack();
            // Lets each closing finish, so that a press is not swallowed by the transition started
            // by the one before.
            game.Run(0.6);
            seen.Add(
                string.Concat(
                    first.IsShow ? "1" : "-",
                    second.IsShow ? "2" : "-",
                    screen.CurrentDialog.Exists() ? "craft" : "-",
                    manager.CloseAppDialog.IsShow ? "quit?" : "-"
                )
            );
        }
        Assert.Equal(["1-craft-", "--craft-", "----", "---quit?", "----"], seen);
    }

    [Theory]
    [InlineData(0.3, false)]
    [InlineData(0.7, true)]
    public void BackKeyRightAfterADialogClosedByItselfDoesNotAskToQuit(double delay, bool asks)
    {
        var manager = game.AddWithPlaceholders(new ModalDialogsManager());
        game.Manager.ModalDialogsManager = manager;
        manager.Init(game.Manager);
        var window = game.Add<Window>();
        window.Show();
        game.Run(2);
        window.Hide();
        // Hide starts a half-second transition. A press at 0.3 s falls inside it and was probably
        // meant for the closing window, so it must not ask to quit; at 0.7 s the window is gone
        // and the question appears.
        game.Run(delay);
        game.GoBack();
        Assert.Equal(asks, manager.CloseAppDialog.IsShow);
    }

    [Fact]
    public void LastShownDialogIsOnTop()
    {
        var (first, second) = (game.Add<Window>(), game.Add<Window>());
        // Shown in reverse order of creation, so the result can't come from the order in which the
        // dialogs were added: showing must move a dialog to the end of the canvas children.
        second.Show();
        first.Show();
        Assert.Same(first.Object, game.Canvas.Children[^1]);
    }

    [Fact]
    public void MovingClosesOnlyDismissableDialogs()
    {
        // Ordinary windows surround the two dialogs that ignore walking, so the test also catches
        // a loop that stops at the first dialog it cannot dismiss.
        ModalDialogController[] dialogs =
        [
            game.Add<Window>(),
            game.Add<NotifyAndQuitDialog>(),
            game.Add<ActionInProgressDialog>(),
            game.Add<Window>(),
            game.Add<YesNoDialog>(),
        ];
        foreach (var dialog in dialogs)
            dialog.Show();
        game.Run(0.6);
        game.Sounds.Clear();
        game.StartMoving();
        Assert.Equal([false, true, true, false, false], dialogs.Select(dialog => dialog.IsShow));
        // Three dialogs close at once, but a single sound may be played.
        Assert.Single(game.Sounds);
        game.Manager.ModelView.DialogsModel.HideAllOverlayDialogs();
        // HideAllOverlayDialogs goes further than walking: it also closes the progress dialog, and
        // the quit notice alone remains.
        Assert.Equal([false, true, false, false, false], dialogs.Select(dialog => dialog.IsShow));
    }

    /// <summary>Two stacked dialogs; each key press confirms or cancels only the topmost.</summary>
    [Theory]
    [InlineData(Key.F, "yes yes")]
    [InlineData(Key.Enter, "yes yes")]
    [InlineData(Key.Backspace, "no no")]
    public void SubmitAndCancelReachOnlyTheTopmostDialog(Key key, string expected)
    {
        var answers = new List<string>();
        var dialogs = (OkNotifyDialog[])[game.Add<OkNotifyDialog>(), game.Add<OkNotifyDialog>()];
        foreach (var dialog in dialogs)
        {
            dialog.AddOnConfirm(answer => answers.Add(answer ? "yes" : "no"));
            dialog.Show();
        }
        game.Run(0.6);
        game.Press(key);
        // The dialog shown last, at index 1, takes the first press; the one beneath must stay open
        // until the second press.
        Assert.Equal((true, false), (dialogs[0].IsShow, dialogs[1].IsShow));
        game.Press(key);
        Assert.False(dialogs[0].IsShow);
        Assert.Equal(expected, string.Join(' ', answers));
    }

    [Theory]
    [InlineData(0.1)]
    [InlineData(-0.1)]
    public void PressThatBeganBeforeTheDialogHadAppearedDoesNotConfirm(double shownAfter)
    {
        var dialog = game.Add<OkNotifyDialog>();
        // The sign gives the order: 0.1 presses the button 0.1 s before Show, and -0.1 shows the
        // dialog first and presses while it is still opening.
        if (shownAfter < 0)
            dialog.Show();
        game.World.Input.Press(PadButton.South);
        game.Run(Math.Abs(shownAfter));
        if (shownAfter > 0)
            dialog.Show();
        game.Run(0.6);
        // The button is released after the dialog is fully open. That release belongs to a press
        // begun too early and must not count as a confirmation.
        game.World.Input.Release(PadButton.South);
        game.Run(0.1);
        Assert.True(dialog.IsShow);
        // A full press and release on the open dialog does confirm, so the earlier press must not
        // leave the button blocked.
        game.World.Input.Press(PadButton.South);
        game.Run(0.1);
        game.World.Input.Release(PadButton.South);
        game.Run(0.1);
        Assert.False(dialog.IsShow);
    }

    [Fact]
    public void InstantiatedDialogCanBeShownUntilItsSceneEnds()
    {
        GameRoot.Current = game.Manager;
        game.World.Assets.AddTemplate(
            "Prefabs/Ui/LiftDialog",
            static () =>
            {
                var template = SceneObject.Rectangle("lift");
                template.AddComponent<Window>();
                Filler.Fill(template);
                return template;
            }
        );
        var dialogs = game.Manager.ModelView.DialogsModel;
        // Without an overlay holder there is no canvas to put the dialog on, so the result is null
        // even though the template exists. Once a holder is set, the id "lift_dialog" leads to the
        // template path ending in "LiftDialog".
        Assert.Null(dialogs.InstantiateDialog("lift_dialog"));
        dialogs.SetOverlayDialogs(new OverlayDialogsController { DialogsCanvas = game.Canvas });
        var dialog = dialogs.InstantiateDialog("lift_dialog")!;
        dialog.Show();
        Assert.Equal([dialog], dialogs.CurrentOverlayDialogs);
        // Asking again for the same id returns the existing dialog and not a second copy.
        Assert.Same(dialog, dialogs.InstantiateDialog("lift_dialog"));

        // Removing the holder, as at the end of a scene, must also drop the dialog that is still
        // shown from the current overlays.
        dialogs.SetOverlayDialogs(null);
        Assert.Empty(dialogs.CurrentOverlayDialogs);
    }

    [Fact]
    public void TypingDoesNotSubmitOrCancel()
    {
        var dialog = game.Add<ProtectedConfimDialog>();
        dialog.Show();
        game.Run(0.6);
        dialog.InputField.Text = dialog.ValidationKeyLabel.Text;
        // While the input field is selected, F and Backspace are text input; without a selected
        // field they confirm and cancel, as the test of the topmost dialog shows.
        game.World.Interface.Select(dialog.InputField.Object);
        foreach (var key in (Key[])[Key.F, Key.W, Key.Backspace])
            game.Press(key);
        Assert.True(dialog.IsShow);
        // The keys pressed above may have changed the text, so the valid key is written again
        // before Enter submits it.
        dialog.InputField.Text = dialog.ValidationKeyLabel.Text;
        game.Press(Key.Enter);
        Assert.False(dialog.IsShow);
    }
}
