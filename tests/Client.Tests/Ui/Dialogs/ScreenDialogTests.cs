/*
 * Checks the controller that keeps at most one screen dialog open, and the events it raises while
 * dialogs replace each other, fail or are disposed. The test class itself plays the scene and its
 * UI, so turning the scene UI on or off lands in the same log as the dialogs' own steps and the
 * model's events. Tests open dialogs through the model, which passes the request to the
 * controller, and then compare the whole log, so the order of steps matters as much as their
 * number.
 */
using Emberhold.Client.App;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Scene;
using Emberhold.Client.Ui.Dialogs;
using Emberhold.Client.Ui.Tooltips;
using Emberhold.Client.Unused;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.ModelViews;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Xunit;

namespace Emberhold.Client.Tests.Ui.Dialogs;

public sealed class ScreenDialogTests : IMainSceneController, IUiController, IDisposable
{
    readonly TestGame game = new();
    /// <summary>
    /// One log for dialogs, model events and scene UI; tests that look at a later phase clear it
    /// first.
    /// </summary>
    readonly List<string> events = [];
    readonly DialogsController dialogs;
    readonly DialogModelView model;

    public ScreenDialogTests()
    {
        dialogs = new DialogsController
        {
            Dialogs =
            [
                game.AddWithPlaceholders(new ScreenDialog("craft", events.Add)),
                game.AddWithPlaceholders(new ScreenDialog("loot", events.Add)),
            ],
        };
        game.World.Scene.Create("dialogs").AddComponent(dialogs);
        // Passing this as the scene controller routes the EnableUi calls back into the log.
        dialogs.Init(game.Manager, this);
        model = game.Manager.ModelView.DialogsModel;
        model.SetDialogs(dialogs);
        model.OnDialogShow += dialog => events.Add($"{dialog.DialogId} is shown");
        model.OnDialogHide += dialog => events.Add($"{dialog.DialogId} is hidden");
    }

    event Action<bool>? IUiController.UiEnableChanged
    {
        // The interface requires the event, but nothing here raises it, so subscriptions are
        // dropped.
        add { }
        remove { }
    }

    event Action? ISceneController.OnInited
    {
        add { }
        remove { }
    }

    IUiController IMainSceneController.UiController => this;

    bool IMainSceneController.IsHome => true;

    /// <summary>
    /// Throws so that a dialog test that starts to depend on the canvas fails visibly; the camera
    /// and light members do the same.
    /// </summary>
    Canvas IUiController.MainCanvas => throw new NotSupportedException();

    Camera IUiController.MainCamera => throw new NotSupportedException();

    ITooltipService? IUiController.TooltipService => null;

    public void Dispose() => game.Dispose();

    void ISceneController.Init(GameManager manager) { }

    void ISceneController.AddChild(string id, ISceneController controller) { }

    void ISceneController.OnSceneLoad(GameManager manager) { }

    UiLightController IUiController.UiLightController => throw new NotSupportedException();

    void ISceneController.OnSceneUnload() { }

    void IMainSceneController.SetEnableFog(bool enable) { }

    void IUiController.EnableUi(bool enable) => events.Add(enable ? "scene on" : "scene off");

    void IUiController.FollowNotify(string text, NotifyHudType type, bool isLimited) { }

    void IUiController.Notify(string text, NotifyHudType type, bool isLimited) { }

    [Fact]
    public void OpeningADialogReplacesTheCurrentOne()
    {
        Open("craft", 5);
        // Handlers of this event serve one hide: "craft was left" is logged when loot replaces
        // craft, but neither later closing of loot logs such a line.
        dialogs.OnCurrentDialogHide += dialog => events.Add($"{dialog.DialogId} was left");
        Open("loot");
        // Opening the dialog that is already open closes and reopens it, so it becomes its own
        // predecessor: "loot after 'loot' 0".
        Open("loot");
        // The unknown id and the two hides together produce a single closing of loot, and no
        // further "scene off".
        Open("no such dialog");
        dialogs.HideDialog();
        dialogs.HideDialog();
        Assert.Equal(
            [
                "scene off",
                "craft after '' 5",
                "craft is shown",
                "craft goes",
                "craft was left",
                "craft is hidden",
                "scene on",
                "scene off",
                "loot after 'craft' 0",
                "loot is shown",
                "loot goes",
                "loot is hidden",
                "scene on",
                "scene off",
                "loot after 'loot' 0",
                "loot is shown",
                "loot goes",
                "loot is hidden",
                "scene on",
            ],
            events
        );
    }

    [Fact]
    public void DialogThatClosesInOnShowRaisesNoShowEvent()
    {
        // The log callback goes to Leave and not to the event list, so the dialog's own lines are
        // missing from the expected log.
        var empty = game.AddWithPlaceholders(new ScreenDialog("empty", text => Leave(text)));
        empty.Init(game.Manager, dialogs);
        dialogs.AddExternalDialogs([empty]);
        Open("empty");
        // HideDialog runs inside OnShow, before the controller could announce the dialog. "empty
        // is shown" must therefore be left out, while the hide event and the return of the scene
        // UI still come.
        Assert.Equal(["scene off", "empty is hidden", "scene on"], events);

        void Leave(string text)
        {
            // Reacts to the line logged by OnShow alone; the "empty goes" line from the hide must
            // not call HideDialog again.
            if (text.StartsWith("empty after", StringComparison.Ordinal))
                dialogs.HideDialog();
        }
    }

    [Theory]
    [InlineData("broken after '' 0")]
    [InlineData("broken goes")]
    public void SceneUiReturnsAfterADialogFails(string fault)
    {
        var broken = game.AddWithPlaceholders(new ScreenDialog("broken", Record));
        broken.Init(game.Manager, dialogs);
        dialogs.AddExternalDialogs([broken]);
        // Xunit.Record is written in full because the local function Record hides the class. Both
        // calls may throw, depending on the row; what counts is that no dialog stays current and
        // the scene UI is on at the end.
        Xunit.Record.Exception(() => Open("broken"));
        Xunit.Record.Exception(dialogs.HideDialog);
        Assert.Null(dialogs.CurrentDialog);
        Assert.Equal("scene on", events[^1]);

        void Record(string text)
        {
            events.Add(text);
            if (text == fault)
                throw new InvalidOperationException(text);
        }
    }

    [Theory]
    [InlineData("")]
    [InlineData("craft")]
    public void DialogOpenedFromAHideHandlerStaysOpen(string asked)
    {
        Open("craft");
        // Opens loot in the middle of closing craft. This nested request wins over the outer one,
        // so even reopening craft ends with loot.
        dialogs.OnCurrentDialogHide += _ => Open("loot");
        events.Clear();
        if (asked == "")
            dialogs.HideDialog();
        else
            Open(asked);
        Assert.Equal("loot", dialogs.CurrentDialog?.DialogId);
        // No "scene on" appears, since loot takes over before craft has finished closing. "craft
        // is hidden" comes last because it is raised after the nested opening returns.
        Assert.Equal(["craft goes", "scene off", "loot after '' 0", "loot is shown", "craft is hidden"], events);
    }

    [Fact]
    public void DisposeClosesAndDisposesAllDialogs()
    {
        Open("craft");
        events.Clear();
        model.ClearOverlayDialogs();
        dialogs.Dispose();
        // Disposing with craft open logs the end of both dialogs, without a "craft goes" line or a
        // hide event.
        Assert.Equal(["craft ends", "loot ends"], events);
        Assert.False(game.Canvas.Find(nameof(ScreenDialog))!.Active);
        Open("loot");
        // Opening after Dispose must do nothing, so the log keeps its two lines.
        Assert.Equal(2, events.Count);
    }

    sealed class AnimatedDialog : AnimatedDialogController
    {
        public override string DialogId => "moving";

        protected override void OnNativeReturn() => DialogsController!.HideDialog();
    }

    /// <summary>A dialog that replaces another waits for its hide animation first.</summary>
    [Theory]
    [InlineData("", 0.4, false)]
    [InlineData("", 0.6, true)]
    [InlineData("craft", 0.6, false)]
    [InlineData("craft", 1.1, true)]
    public void AnimatedDialogIsInteractableAfterItsTransition(string before, double seconds, bool expected)
    {
        var moving = game.AddWithPlaceholders(new AnimatedDialog());
        moving.Init(game.Manager, dialogs);
        dialogs.AddExternalDialogs([moving]);
        if (before != "")
            Open(before);
        Open("moving");
        // Opened alone, the dialog accepts input after half a second: not at 0.4 s but at 0.6 s.
        // When it replaces craft, 0.6 s is too early and 1.1 s is enough. Its root is active in
        // all four cases.
        game.Run(seconds);
        Assert.Equal((expected, true), (moving.CanvasGroup.Interactable, moving.Root.Active));
        moving.NativeReturn();
        game.Run(0.6);
        Assert.Equal((false, false), (moving.CanvasGroup.Interactable, moving.Root.Active));
    }

    /// <summary>
    /// Zero is passed as no parameters at all, which makes the dialog use its own default.
    /// </summary>
    void Open(string id, int with = 0) =>
        model.Open(id, with == 0 ? null : new Dictionary<string, object?> { ["with"] = with });
}
