/*
 * Tests the dialogs owned by the modal dialogs manager, such as license, connection, restore,
 * rename, notification and quit dialogs, in the way the rest of the game uses them. The manager is
 * initialised once per test, and network parts are stubs whose events the tests raise by hand.
 * Where a dialog answers through a task or callback, the tests check both the value and that it is
 * reported once or not at all. Simulated time must run between steps, because dialogs open and
 * close over half a second.
 */
using Emberhold.Client.App;
using Emberhold.Game.Core;
using Emberhold.Game.Net;
using Emberhold.Game.Net.Session;
using Emberhold.Game.Net.Social;
using Emberhold.Platform.Hosting;
using Emberhold.Platform.Interface;
using Xunit;

namespace Emberhold.Client.Tests.Ui.Dialogs;

public sealed class SystemDialogTests : IDisposable
{
    readonly TestGame game = new();
    readonly ModalDialogsManager dialogs;

    public SystemDialogTests()
    {
        dialogs = game.AddWithPlaceholders(new ModalDialogsManager());
        dialogs.Init(game.Manager);
    }

    public void Dispose() => game.Dispose();

    [Fact]
    public void LicenseDialogClosesOnlyOnAccept()
    {
        var (agreement, accepted) = (dialogs.LicenseDialogController, 0);
        agreement.AddOnConfirm(() => accepted++);
        agreement.Show();
        game.Run(0.6);
        game.GoBack();
        game.StartMoving();
        agreement.BackgroundButton!.Click();
        // Back key, walking and a background click must all leave the agreement open and
        // unaccepted.
        Assert.Equal((true, 0), (agreement.IsShow, accepted));
        agreement.ConfirmButton!.Click();
        // The second click hits a dialog that is already closing and must not count as another
        // acceptance.
        agreement.ConfirmButton.Click();
        Assert.Equal((false, 1), (agreement.IsShow, accepted));
        // The handler is used up by the confirmation, so none is left for a later showing.
        Assert.Null(agreement.TakeOnConfirm());
    }

    [Theory]
    [InlineData("restarting", "The server is restarting")]
    [InlineData("too_many_services", "The server is busy")]
    [InlineData("not_authorize", "Sign-in failed")]
    [InlineData("timeout", "Connection lost")]
    [InlineData("", "Connection lost")]
    public void ConnectionLostDialogShowsReasonAndReconnects(string reason, string caption)
    {
        var session = Stub<IBtlConnectManager>.Make();
        // The stub raises the start of authentication inside ResetConnection, so a click on
        // reconnect swaps the lost dialog for the waiting one at once, without running the game.
        session.Answers[nameof(IBtlConnectManager.ResetConnection)] = _ =>
        {
            session.Raise(nameof(IBtlConnectManager.OnStartAuthenticated));
            return null;
        };
        ((IConnectionDialogs)dialogs).Follow(session.Object);
        var (lost, wait) = (dialogs.ConnectionLostDialog, dialogs.ConnectionWaitDialogController);
        session.Raise(nameof(IBtlConnectManager.OnStartAuthenticated));
        Assert.Equal((false, true), (lost.IsShow, wait.IsShow));
        session.Raise(nameof(IBtlConnectManager.OnClosed), reason);
        Assert.Equal((true, false), (lost.IsShow, wait.IsShow));
        // A reason without a caption of its own falls back to the general one: "timeout" and an
        // empty reason both give "Connection lost".
        Assert.Equal(caption, lost.Header.GetComponent<Emberhold.Client.Common.Kit.CustomText>()!.Text);
        game.Run(0.6);
        lost.ConfirmButton!.Click();
        Assert.Equal((false, true), (lost.IsShow, wait.IsShow));
        session.Raise(nameof(IBtlConnectManager.OnAuthenticated));
        Assert.Equal((false, false), (lost.IsShow, wait.IsShow));
    }

    [Theory]
    [InlineData(UdpConnectState.Closed, true)]
    [InlineData(UdpConnectState.Connecting, false)]
    public void CheckClosedShowsDialogOnlyForAClosedSession(UdpConnectState state, bool expected)
    {
        var (session, connection) = (Stub<IBtlConnectManager>.Make(), Stub<IUdpWrapper>.Make());
        session.Answers[$"get_{nameof(IBtlConnectManager.UdpUserWrapper)}"] = _ => connection.Object;
        connection.Answers[$"get_{nameof(IUdpWrapper.ConnectState)}"] = _ => state;
        // Called before a session is attached: it must neither throw nor open the dialog, which
        // would also break the Connecting row at the end.
        dialogs.ConnectionLostDialog.CheckClosed();
        dialogs.ConnectionLostDialog.InitBtlConnect(session.Object);
        dialogs.ConnectionLostDialog.CheckClosed();
        Assert.Equal(expected, dialogs.ConnectionLostDialog.IsShow);
    }

    [Fact]
    public void MessagesAreQueued()
    {
        var (message, read) = (dialogs.ShowMessageNotifyDialog, new List<string>());
        // All three messages are requested at once while one dialog serves them, so the later two
        // have to wait.
        foreach (var text in (string[])["one", "two", "three"])
            ((IConnectionDialogs)dialogs).ShowMessage("News", text);
        // Each closing brings up the next message. The fourth pass finds the queue empty and reads
        // "-", which shows that no message is repeated.
        for (var i = 0; i < 4; i++)
        {
            game.Run(0.6);
            read.Add(message.IsShow ? message.Body.Text : "-");
            message.Hide();
            game.Run(0.6);
        }
        Assert.Equal(["one", "two", "three", "-"], read);
    }

    [Theory]
    [InlineData("yes", true)]
    [InlineData("a wrong number", false)]
    [InlineData("back", false)]
    [InlineData("hidden", false)]
    public async Task RestoringProgressRequiresExplicitConfirmation(string answer, bool expected)
    {
        var wanted = ((ISocialDialogs)dialogs).AskToLoadProgress();
        game.Run(0.6);
        dialogs.LoadProgressDialog.ConfirmButton!.Click();
        game.Run(0.6);
        // IsCompleted is checked first, so a task that was not finished fails the test instead of
        // blocking it in await.
        Assert.True(wanted.IsCompleted && await wanted);

        var restore = dialogs.RestoreProgressDialog;
        var confirmed = ((ISocialDialogs)dialogs).ConfirmRestore("Ada", "uid");
        game.Run(0.6);
        // "1" stands for a wrong key; it keeps the dialog open when confirmed, as confirmation
        // needs the text of the key label.
        restore.InputField.Text = answer == "yes" ? restore.ValidationKeyLabel.Text : "1";
        if (answer == "hidden")
            restore.Hide();
        else if (answer != "back")
            restore.ConfirmButton!.Click();
        // After a wrong number, or in the "back" row, the dialog is still open and is left through
        // its background, which must complete the task with false. Hiding it from code has to
        // complete the task as well.
        if (restore.IsShow)
            restore.BackgroundButton!.Click();
        game.Run(0.6);
        Assert.True(confirmed.IsCompleted);
        Assert.Equal(expected, await confirmed);
    }

    /// <summary>Text typed over the old name, and the name reported.</summary>
    [Theory]
    [InlineData("Rex", "")]
    [InlineData("Rex  ", "")]
    [InlineData("   ", "")]
    [InlineData("Żółć", "Żółć")]
    [InlineData("Wolf\\n", "Wolf")]
    [InlineData("A name that no one can remember", "A name that no one can r")]
    public void RenameReportsOnlyAChangedCleanedName(string typed, string expected)
    {
        // The name starts empty, so an empty expected value means that nothing was reported.
        var (rename, name) = (dialogs.RenameDialog, "");
        rename.SetName("Rex");
        rename.OnConfirm += newName => name = newName;
        rename.Show();
        game.Run(0.6);
        // The typed text replaces the old name. "Rex" with trailing spaces is trimmed to the old
        // name and not reported, a backslash followed by n is removed from "Wolf\n", and the long
        // name is cut to 24 characters.
        game.World.Input.Type(typed);
        game.Run(0.1);
        // Typing must not count as movement.
        game.StartMoving();
        Assert.True(rename.IsShow);
        game.Press(Key.Enter);
        Assert.Equal((expected, false), (name, rename.IsShow));

        name = "";
        game.Run(0.6);
        // Second showing: the handler from the first one must be gone, so confirming "Ash" leaves
        // the name empty.
        rename.Show();
        game.Run(0.6);
        rename.InputText.Text = "Ash";
        rename.ConfirmButton!.Click();
        Assert.Equal("", name);
        // The player's controls must work again after the dialog, although typing had suspended
        // movement.
        Assert.True(game.Manager.InputController.EnableInputPolling);
    }

    [Fact]
    public void NotificationHidesAfterItsShowTime()
    {
        var notice = dialogs.SystemNotificationDialog;
        notice.AlphaAnimation.CanvasGroup = notice.Root.AddComponent<Group>();
        notice.Show("Saved", 1.5f, NotifyType.Message);
        // The 1.5 s are not counted from the call alone: after 2.4 s the notice is still at full
        // alpha.
        game.Run(2.4);
        Assert.Equal((true, 1f), (notice.Root.Active, notice.AlphaAnimation.CanvasGroup.Alpha));
        game.Run(0.25);
        // A show time of 0 means no automatic hiding. The call comes 2.65 s after the first, so
        // what remains of the first notice's timing must not hide this one during the next 5 s.
        notice.Show("Saved again", 0, NotifyType.Error);
        game.Run(5);
        Assert.Equal((true, 1f), (notice.Root.Active, notice.AlphaAnimation.CanvasGroup.Alpha));
        // A timed notice over a permanent one brings the hiding back: it is gone after 2.9 s.
        notice.Show("Saved once more", 1.5f, NotifyType.Error);
        game.Run(2.9);
        Assert.False(notice.Root.Active);
    }

    [Fact]
    public void QuittingAsksForConfirmation()
    {
        // The back key finds the quit dialog through the game manager, so the manager of dialogs
        // has to be registered there first.
        game.Manager.ModalDialogsManager = dialogs;
        game.GoBack();
        game.Run(0.6);
        dialogs.CloseAppDialog.CancelButton.Click();
        // Cancelling ends the pause at once, before the dialog has finished closing.
        Assert.False(game.Manager.PauseService.IsPaused);
        game.Run(0.6);
        Assert.Equal((true, false), (dialogs.CloseAppDialog.CanBeUsed, game.World.Application.HasQuit));
        // Uses the real Escape key for the second opening, so the path from input to the quit
        // question is covered as well.
        game.World.Input.Press(Key.Escape);
        game.World.Input.Release(Key.Escape);
        game.Run(0.6);
        // The keys of the last fight or container never confirm the quit dialog.
        game.Press(Key.Space);
        game.Press(Key.F);
        game.Run(0.1);
        Assert.Equal((true, false), (dialogs.CloseAppDialog.IsShow, game.World.Application.HasQuit));
        game.Press(Key.Enter);
        game.Run(0.1);
        Assert.True(game.World.Application.HasQuit);
    }
}
