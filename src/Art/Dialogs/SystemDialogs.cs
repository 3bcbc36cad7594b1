/*
 * Builds the application-wide canvas: the modal windows, a toast for short notices, the startup
 * sounds and the manager that refers to them. The layout methods create a controller, arrange its
 * content through DialogWindow and store in it the labels, fields and buttons it works with;
 * Notice alone assembles its tree by hand. Build parents the windows to an area of their own and
 * the toast directly to the canvas, which keeps the toast in front. Message is public because the
 * scene dialogs reuse it.
 */
using System.Numerics;
using Emberhold.Art.Kit;
using Emberhold.Art.Sounds;
using Emberhold.Client.App;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Common.Sounds;
using Emberhold.Client.Common.Tweens;
using Emberhold.Client.Ui.Dialogs;
using Emberhold.Client.Ui.Dialogs.Notices;
using Emberhold.Client.Ui.Dialogs.Startup;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Sound;
using Emberhold.Platform.Text;

namespace Emberhold.Art.Dialogs;

/// <summary>Layouts of the application-wide dialogs, on a canvas above every scene.</summary>
static class SystemDialogs
{
    /// <summary>
    /// Higher than the 50 of the scene dialogs, so these windows cover them.
    /// </summary>
    const int Order = 100;

    /// <summary>Leaves room for a caption, five lines and a button on a canvas 1080 units high.</summary>
    const float PictureWidth = 1040;

    public static SceneObject Build()
    {
        var canvas = SceneObject.Rectangle("system dialogs");
        canvas.AddComponent(
            new Canvas
            {
                Kind = CanvasKind.Overlay,
                Order = Order,
                MinWidth = ScreenFrame.MinCanvasWidth,
            }
        );
        // Created before the toast is attached, so it comes earlier among the canvas's children.
        // The windows are added later but inside this area, and so they still draw behind the
        // toast.
        var windows = canvas.AddArea("windows");
        var notice = Notice();
        notice.Object.SetParent(canvas);
        // The initializer runs first, so the dialogs, the audio sources and StartupSounds all
        // exist before the manager is added to the canvas. The sounds are components of the same
        // canvas object; the fire loops and the click does not.
        canvas.AddComponent(
            new ModalDialogsManager
            {
                LoadProgressDialog = Add(LoadProgress()),
                CloseAppDialog = Add(CloseApp()),
                ServerSelectionDialogController = Add(ServerSelection()),
                LicenseDialogController = Add(License()),
                PatchNoteDialogContoller = Add(PatchNote()),
                SystemRequirementsDialogController = Add(SystemRequirements()),
                ResetGameProgressDialog = Add(ResetProgress()),
                RestoreProgressDialog = Add(RestoreProgress()),
                RenameDialog = Add(Rename()),
                ShowMessageNotifyDialog = Add(Message(new ShowMessageNotifyDialog())),
                ActionInProgressDialog = Add(
                    InProgress(new ActionInProgressDialog(), "ui_action_in_progress_dialog_text")
                ),
                ConnectionWaitDialogController = Add(
                    InProgress(new ConnectionWaitDialogController(), "ui_connection_wait_dialog_text")
                ),
                ConnectionLostDialog = Add(ConnectionLost()),
                UpdateGameDialogController = Add(UpdateGame()),
                NotifyAndQuitDialog = Add(NotifyAndQuit()),
                SystemNotificationDialog = notice,
                StartupSounds = canvas.AddComponent(
                    new StartupSounds
                    {
                        Click = canvas.AddComponent(new AudioSource { Clip = InterfaceSounds.Click }),
                        Fire = canvas.AddComponent(new AudioSource { Clip = NatureSounds.Fire, Loops = true }),
                    }
                ),
            }
        );
        return canvas;

        // Puts the dialog into the windows area rather than directly on the canvas, and returns it
        // with its concrete type for the assignment.
        T Add<T>(T dialog)
            where T : Component
        {
            dialog.Object.SetParent(windows);
            return dialog;
        }
    }

    /// <summary>Also used by the scene dialogs.</summary>
    public static T Message<T>(T dialog)
        where T : ShowMessageNotifyDialog
    {
        // The width passed here is only a starting value, because the fitter is later told to
        // follow the content.
        var window = new DialogWindow(dialog, DialogIcons.Flame, DialogWindow.Medium);
        dialog.Picture = window.AddPicture();
        dialog.Header = window.AddTitle();
        dialog.Body = window.AddText();
        dialog.ConfirmLabel = window.AddConfirm();
        // The window is as wide as its texts, or as the picture while there is one.
        foreach (var text in (CustomText[])[dialog.Header, dialog.Body])
            text.Object.Sized(width: DialogWindow.Medium - 80);
        // Replaces the height that AddPicture derives from the panel's starting width. The picture
        // becomes 1040 by 585, and with the side padding of 40 on each side the window is 1120
        // wide while the picture is shown. Without the picture, the texts' width of Medium - 80
        // plus the same padding brings it back to Medium.
        dialog.Picture.Object.Sized(PictureWidth, PictureWidth * 9 / 16);
        // Needed for the widths set above to take effect, since the window otherwise keeps the
        // width it was created with.
        window.Panel.GetComponent<ContentFitter>()!.FitsWidth = true;
        // The veil's image and the background button share one object, so the button leads to the
        // image.
        dialog.Veil = dialog.BackgroundButton!.Object.GetComponent<Image>();
        return dialog;
    }

    /// <summary>
    /// Cancel means staying and confirm means quitting, so the primary button is the one that ends
    /// the application.
    /// </summary>
    static CloseAppDialogController CloseApp()
    {
        var dialog = new CloseAppDialogController();
        var window = new DialogWindow(dialog, DialogIcons.Door);
        window.AddTitle("ui_close_app_dialog_caption");
        window.AddText("ui_close_app_dialog_text");
        dialog.CancelButton = window.AddButton("ui_button_stay");
        window.AddConfirm("ui_button_quit");
        return dialog;
    }

    /// <summary>
    /// The wording is entirely fixed by terms; the controller receives only the two buttons, with
    /// cancel as the refusal to load.
    /// </summary>
    static LoadProgressDialogController LoadProgress()
    {
        var dialog = new LoadProgressDialogController();
        var window = new DialogWindow(dialog, DialogIcons.Survivor);
        window.AddTitle("ui_load_progress_dialog_caption");
        window.AddText("ui_load_progress_dialog_text");
        dialog.CancelButton = window.AddButton("ui_load_progress_dialog_no");
        window.AddConfirm("ui_load_progress_dialog_yes");
        return dialog;
    }

    static ConnectionLostDialogController ConnectionLost()
    {
        var dialog = new ConnectionLostDialogController();
        var window = new DialogWindow(dialog, DialogIcons.Waves);
        // The texts are created without a term and then given an empty TermText, which is what the
        // controller keeps. It can so change the message by choosing a term instead of supplying a
        // translated string.
        dialog.Header = window.AddTitle().Object.AddComponent<TermText>();
        dialog.Text = window.AddText().Object.AddComponent<TermText>();
        window.AddConfirm("ui_button_try_again");
        return dialog;
    }

    /// <summary>
    /// Serves both the running action and the wait for a connection, which differ only in
    /// controller and term. No button is added, so the controller's ConfirmButton and CancelButton
    /// are not set here.
    /// </summary>
    static T InProgress<T>(T dialog, string term)
        where T : ModalDialogController
    {
        var window = new DialogWindow(dialog, icon: null);
        // Takes the full width in the column, so that the ring inside can keep its size of 56.
        var slot = SceneObject.Rectangle("place", window.Panel);
        slot.AddComponent(new LayoutElement { PreferredHeight = 64 });
        var ring = SceneObject.Rectangle("ring", slot);
        ring.Rect.Size = new Vector2(56);
        ring.AddComponent(new Image { Sprite = Shapes.Frame(28, 6), Color = Widgets.Raised });
        // Uses the same frame sprite as the ring and lies on top of it, but fills only 0.3 of the
        // circle. The spinner sits on this object, so the amber arc turns while the ring beneath
        // stays still.
        var arc = ring.AddArea("hand");
        arc.AddComponent(
            new Image
            {
                Sprite = Shapes.Frame(28, 6),
                Color = Palette.Amber,
                FillMethod = FillMethod.Clockwise,
                FillAmount = 0.3f,
            }
        );
        arc.AddComponent(new Spinner(new Vector3(0, 0, -200)));
        window.AddText(term);
        return dialog;
    }

    /// <summary>
    /// The second button leads to further reading and is stored as GoToButton, so no cancel button
    /// is assigned. Accepting is the only answer the buttons offer.
    /// </summary>
    static LicenseDialogController License()
    {
        var dialog = new LicenseDialogController();
        var window = new DialogWindow(dialog, DialogIcons.Flame, DialogWindow.Medium);
        window.AddTitle("ui_license_dialog_caption");
        dialog.Text = AddScrollingText(window);
        dialog.GoToButton = window.AddButton("ui_button_read_more");
        window.AddConfirm("ui_license_dialog_accept");
        return dialog;
    }

    /// <summary>
    /// Arranged like the licence dialog, except that the title also comes from the controller.
    /// </summary>
    static PatchNoteDialogContoller PatchNote()
    {
        var dialog = new PatchNoteDialogContoller();
        var window = new DialogWindow(dialog, DialogIcons.Page, DialogWindow.Medium);
        dialog.Title = window.AddTitle();
        dialog.Text = AddScrollingText(window);
        dialog.GoToHomeButton = window.AddButton("ui_button_read_more");
        window.AddConfirm("ui_button_continue");
        return dialog;
    }

    /// <summary>Adds a scrollable text area.</summary>
    static CustomText AddScrollingText(DialogWindow window)
    {
        // The frame is a child of the panel's column, and its height comes from the PageFrame
        // added below. That component measures the list's content and adds a margin of 16 above
        // and below, up to 400. A content height of 200 gives a frame of 232; one of 500 would
        // need 532, gets 400 and scrolls.
        var frame = SceneObject.Rectangle("frame", window.Panel);
        frame.AddComponent(new Image { Sprite = Shapes.Panel(8), Color = Widgets.Sunken });
        var list = Widgets.List(frame);
        frame.AddComponent(new PageFrame(list.Content));
        // The vertical insets have to equal the margin that PageFrame adds. With larger insets the
        // visible area would be smaller than the text, and even short texts would scroll.
        list.Object.Rect.Stretch(24, PageFrame.Margin, 12, PageFrame.Margin);
        // Belongs to the scrolled content rather than to the frame, so that its height drives both
        // the scrolling and the frame's size.
        var text = list.Content.Object.AddText(TextStyle.Message with { Size = 20 });
        text.Alignment = TextAlignment.TopLeft;
        text.LineSpacing = 20;
        return text;
    }

    /// <summary>
    /// Offers no cancel button, so the layout gives no choice besides updating.
    /// </summary>
    static UpdateGameDialogController UpdateGame()
    {
        var dialog = new UpdateGameDialogController();
        var window = new DialogWindow(dialog, DialogIcons.Up);
        window.AddTitle("ui_update_game_dialog_caption");
        window.AddText("ui_sync_update_game_dialog_message");
        window.AddConfirm("ui_button_update");
        return dialog;
    }

    static SystemRequirementsDialogController SystemRequirements()
    {
        var dialog = new SystemRequirementsDialogController();
        var window = new DialogWindow(dialog, DialogIcons.Warning);
        window.AddTitle("ui_system_requirements_caption");
        window.AddText("system_requirements_dialog_android_memory_text");
        dialog.CheckBox = Widgets.Toggle(window.Panel, "");
        // Centres the box and its label as a pair, in line with the centred texts above.
        dialog.CheckBox.GetComponent<Row>()!.Alignment = new Vector2(0.5f);
        // Relies on the label being the toggle's last child. If Widgets.Toggle ordered its
        // children differently, the term would end up on another object.
        dialog.CheckBox.Object.Children[^1].AddComponent(new TermText { Term = "ui_do_not_show_again" });
        window.AddConfirm("ui_button_continue");
        return dialog;
    }

    /// <summary>
    /// Both texts are fixed, so the controller needs nothing but the two buttons.
    /// </summary>
    static YesNowNotifyDialog ResetProgress()
    {
        var dialog = new YesNowNotifyDialog();
        var window = new DialogWindow(dialog, DialogIcons.Question);
        window.AddTitle("ui_reset_progress_dialog_caption");
        window.AddText("ui_reset_progress_dialog_text");
        dialog.CancelButton = window.AddButton("ui_button_cancel");
        window.AddConfirm("ui_button_continue");
        return dialog;
    }

    static RestoreProgressDialog RestoreProgress()
    {
        var dialog = new RestoreProgressDialog();
        var window = new DialogWindow(dialog, DialogIcons.Survivor);
        window.AddTitle("ui_game_progress_dialog_restore_button");
        dialog.Text = window.AddText();
        // Smaller and fainter than the text above it, so that it reads as a detail.
        dialog.Uid = window.AddText(size: 18);
        dialog.Uid.Color = Palette.Bone.WithAlpha(0.6f);
        window.AddGap(8);
        window.AddText("ui_restore_progress_dialog_key", 18);
        // The key stands in title style and amber directly above the input field, where it can be
        // compared with what is typed. The controller supplies it.
        dialog.ValidationKeyLabel = window.AddTitle();
        dialog.ValidationKeyLabel.Color = Palette.Amber;
        dialog.InputField = Widgets.Field(window.Panel, "");
        dialog.InputField.Label.Alignment = TextAlignment.Centered;
        dialog.CancelButton = window.AddButton("ui_button_cancel");
        window.AddConfirm("ui_confirm_button");
        return dialog;
    }

    /// <summary>
    /// The header and the body come from the controller, and the single button quits, so the layout
    /// offers no way back into the game.
    /// </summary>
    static NotifyAndQuitDialog NotifyAndQuit()
    {
        var dialog = new NotifyAndQuitDialog();
        var window = new DialogWindow(dialog, DialogIcons.Warning);
        dialog.Header = window.AddTitle();
        // Markup shrinks and fades the error code, which has to stay readable.
        dialog.Body = window.AddText(size: 26);
        (dialog.Body.Color, dialog.Body.HasMarkup) = (Color.White, true);
        window.AddConfirm("ui_button_quit");
        return dialog;
    }

    static RenameDialogController Rename()
    {
        var dialog = new RenameDialogController();
        var window = new DialogWindow(dialog, DialogIcons.Pen);
        window.AddTitle("ui_rename_dialog_caption");
        dialog.InputText = Widgets.Field(window.Panel, "");
        // The field is created with an empty string, and the term supplies the placeholder, so
        // that it is localized like the other texts. The field must have a placeholder object for
        // this to work.
        dialog.InputText.Placeholder!.AddComponent(new TermText { Term = "ui_rename_dialog_placeholder" });
        dialog.CancelButton = window.AddButton("ui_button_cancel");
        window.AddConfirm("ui_rename_dialog_confirm");
        return dialog;
    }

    /// <summary>
    /// Creates five rows up front for the controller to fill, so the dialog can list at most five
    /// servers. ServerItems keeps the rows in their order from top to bottom.
    /// </summary>
    static ServerSelectionDialogController ServerSelection()
    {
        var dialog = new ServerSelectionDialogController();
        var window = new DialogWindow(dialog, DialogIcons.Servers);
        window.AddTitle("ui_server_selection_dialog_caption");
        for (var i = 0; i < 5; i++)
        {
            var row = SceneObject.Rectangle("server", window.Panel);
            row.AddComponent(new LayoutElement { PreferredHeight = Widgets.Height });
            var name = row.AddText(TextStyle.Message);
            // Insets the name by 24 units at the sides; the row's background still spans the full
            // width.
            name.Rect.Stretch(24, 0, 24);
            name.Alignment = TextAlignment.MiddleLeft;
            // The button added below sits on the row itself, so the row's image has to accept the
            // pointer.
            row.Paint(Widgets.Raised).IsPointerTarget = true;
            // The outline starts hidden, so no server looks selected until the controller shows
            // one.
            dialog.ServerItems.Add(
                row.AddComponent(
                    new ServerItemController
                    {
                        Highlight = row.AddOutline(Palette.Amber).Object.Hidden(),
                        NameLabel = name,
                        ItemButton = row.AddComponent<Button>(),
                    }
                )
            );
        }
        window.AddConfirm("ui_button_play");
        // The same button under a second property. It has to be read after the confirm button has
        // been added, since ConfirmButton is null before that.
        dialog.ButtonPlay = dialog.ConfirmButton!;
        return dialog;
    }

    /// <summary>A toast at the top edge of the screen.</summary>
    static SystemNotificationDialog Notice()
    {
        // Without a veil or a button, the toast informs without interrupting: the screen below
        // stays visible and usable.
        var toast = SceneObject.Rectangle("notice");
        toast.Rect.Stretch();
        var root = Widgets.Panel(toast, "root");
        // Only the inner panel is hidden. The outer object stays active, with the controller and
        // the alpha animation on it.
        root.Active = false;
        // Anchored to the middle of the top edge and moved 32 units down. The height is 56, and
        // the width of 0 is replaced by the fitter.
        root.Rect.Pin(new Vector2(0.5f, 1), new Vector2(0, -32), new Vector2(0, 56));
        root.AddComponent(
            new Row
            {
                Padding = new Edges(24, 0, 32, 0),
                Spacing = 12,
                StretchesHeight = true,
            }
        );
        // The reverse of the dialog windows: the width follows the message while the height stays
        // as set above.
        root.AddComponent(new ContentFitter { FitsWidth = true, FitsHeight = false });
        // The group lets the alpha animation fade the icon and the text together with the panel.
        // As it does not block the pointer, presses go through to whatever lies beneath.
        var group = root.AddComponent(new Group { BlocksPointer = false });
        var icon = SceneObject.Rectangle("sign", root);
        icon.AddComponent(
            new Image
            {
                Sprite = DialogIcons.Flame,
                Color = Palette.Amber,
                PreservesAspect = true,
            }
        );
        // Only the width is reserved. The row stretches the icon to its own height, and
        // PreservesAspect keeps the flame from being distorted.
        icon.AddComponent(new LayoutElement { PreferredWidth = 28 });
        var text = root.AddText(TextStyle.Message);
        text.Alignment = TextAlignment.Centered;
        // The controller receives a colour each for messages, warnings and errors, so a single
        // toast can serve all three. AlphaAnimation is a component of the outer object but works
        // on the group of the inner panel.
        return toast.AddComponent(
            new SystemNotificationDialog
            {
                Root = root,
                MessageText = text,
                AlphaAnimation = toast.AddComponent(new AlphaAnimation { CanvasGroup = group }),
                MessageColor = Palette.Bone,
                WarningColor = Palette.Amber,
                ErrorColor = KitColors.Warning,
            }
        );
    }
}
