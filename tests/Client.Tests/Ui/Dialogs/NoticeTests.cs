/*
 * Exercises the ready-made notice dialogs in a simulated game: a yes/no question, a fatal notice
 * that quits, a confirmation by typed key, a message that pauses and a link to the shop. Dialogs
 * are set up before they are shown, because setup can be ignored afterwards, and 0.6 s is run so
 * that the opening transition is over before a button is clicked. Results are read from collected
 * answers, sounds and the state of dialog and game.
 */
using Emberhold.Client.Ui.Dialogs;
using Emberhold.Client.Ui.Dialogs.Notices;
using Xunit;

namespace Emberhold.Client.Tests.Ui.Dialogs;

public sealed class NoticeTests : IDisposable
{
    /// <summary>
    /// xUnit builds a new instance of the class for each test and data row, so no row sees the
    /// dialogs, sounds or pause state of another.
    /// </summary>
    readonly TestGame game = new();

    public void Dispose() => game.Dispose();

    /// <summary>Each way of closing the dialog, the reported answer and the number of click sounds.</summary>
    [Theory]
    [InlineData("confirm", "True", 1)]
    [InlineData("cancel", "False", 1)]
    [InlineData("background", "False", 0)]
    [InlineData("back", "False", 1)]
    [InlineData("walk", "False", 1)]
    [InlineData("hide", "", 0)]
    public void YesNoDialogReportsItsAnswerOnce(string closeWith, string expected, int clicks)
    {
        var dialog = game.Add<YesNoDialog>();
        dialog.CancelButton = Platform.Interface.Widgets.Button(dialog.Root, "No");
        // The cancel button is assigned after game.Add has initialised the dialog, so it is
        // disposed and initialised again for Init to pick the button up.
        dialog.Dispose();
        dialog.Init(game.Manager);
        var answers = new List<bool>();
        dialog.AddOnConfirm(answers.Add);
        dialog.Show();
        game.Run(0.6);
        // Drops the sounds of opening, so that the count below covers closing alone.
        game.Sounds.Clear();
        // The second pass closes a dialog that is already closing: it must add neither an answer
        // nor a click sound.
        for (var i = 0; i < 2; i++)
            switch (closeWith)
            {
                case "confirm":
                    dialog.ConfirmButton!.Click();
                    break;
                case "cancel":
                    dialog.CancelButton.Click();
                    break;
                case "background":
                    dialog.BackgroundButton!.Click();
                    break;
                // On the second pass the dialog is no longer shown, so "back" falls to the default
                // branch and calls Hide.
                case "back" when dialog.IsShow:
                    game.GoBack();
                    break;
                case "walk":
                    game.StartMoving();
                    break;
                default:
                    dialog.Hide();
                    break;
            }
        Assert.Equal(expected, string.Join(' ', answers));
        Assert.Equal(clicks, game.Sounds.Count(sound => sound == ModalDialogController.ClickSound));
        Assert.False(dialog.IsShow);
    }

    [Theory]
    [InlineData("04", "Sorry\n\n<size=70%><alpha=#80>#04")]
    [InlineData("", "Sorry")]
    [InlineData(null, "Sorry")]
    public void FatalNoticeShowsItsCodeAndOnlyQuits(string? code, string expected)
    {
        var dialog = game.Add<NotifyAndQuitDialog>();
        // A later code replaces this one: with "04" the body ends in #04, and with null or an
        // empty code no trace of 99 may remain.
        dialog.SetFailCode("99");
        dialog.SetText("End", "Sorry");
        dialog.SetFailCode(code);
        dialog.Show();
        game.Run(0.6);
        Assert.Equal(("End", expected), (dialog.Header.Text, dialog.Body.Text));
        dialog.BackgroundButton!.Click();
        game.GoBack();
        Assert.True(dialog.IsShow);
        dialog.ConfirmButton!.Click();
        game.Run(0.1);
        Assert.True(game.World.Application.HasQuit);
    }

    [Fact]
    public void ProtectedConfirmRequiresTheValidationKey()
    {
        var dialog = game.Add<RestoreProgressDialog>();
        var answers = new List<bool>();
        dialog.AddOnConfirm(answers.Add);
        dialog.Setup("<b>Eve</b>", "42");
        dialog.Show();
        game.Run(0.6);
        dialog.InputField.Text = "1";
        dialog.ConfirmButton!.Click();
        // A wrong key keeps the dialog open and empties the field, so the player has to type the
        // whole key again.
        Assert.Equal((true, ""), (dialog.IsShow, dialog.InputField.Text));
        dialog.InputField.Text = dialog.ValidationKeyLabel.Text;
        dialog.ConfirmButton.Click();
        Assert.Equal([true], answers);
        Assert.Contains("<b>Eve</b>", dialog.Text.Text);
        // The player name holds tags, which must appear as plain characters and not as formatting.
        Assert.False(dialog.Text.HasMarkup);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void MessagePausesTheGameUntilHidden(bool dispose)
    {
        game.AddContent("""{"wolves": {"name": "ui_locked", "description": "ui_notify_locked"}}""");
        var dialog = game.Add<ShowMessageNotifyDialog>();
        dialog.Setup("wolves", pauseGame: true);
        dialog.Show();
        // Setup is ignored while the dialog is shown.
        dialog.Setup("wolves", pauseGame: false);
        Assert.Equal((true, "Locked"), (game.Manager.PauseService.IsPaused, dialog.Header.Text));
        game.Run(0.6);
        dialog.Hide();
        game.Run(0.2);
        // Closing takes longer than 0.2 s, and the pause lasts until it ends: another 0.4 s
        // finishes it, while Dispose ends the pause at once.
        Assert.True(game.Manager.PauseService.IsPaused);
        if (dispose)
            dialog.Dispose();
        else
            game.Run(0.4);
        Assert.False(game.Manager.PauseService.IsPaused);
    }

    [Fact]
    public void ConfirmOpensTheShopOnTheConfiguredTab()
    {
        var (dialog, asked) = (game.Add<GoToShopDialog>(), "");
        dialog.ShopTabKey = "food";
        game.Manager.ModelView.DialogsModel.Selection.Selected += (_, _, item) =>
            asked = $"{item!.IdDialog} {item.Param!["category"]}";
        foreach (var button in new[] { dialog.SkipButton, dialog.ConfirmButton! })
        {
            // On the second pass this proves that the skip button of the first pass selected
            // nothing.
            Assert.Equal("", asked);
            dialog.Show();
            game.Run(0.6);
            button.Click();
            game.Run(0.6);
            Assert.True(dialog.CanBeUsed);
        }
        Assert.Equal("shop food", asked);
    }
}
