/*
 * Builds the modal dialogs of the world map and hands them to one GlobalOverlayDialogsController,
 * through which the rest of the map reaches them. Build makes the canvas, fills every dialog slot
 * and then puts the canvas under its parent. Pages lays out the dialogs made of a picture and
 * text, GoTo the larger one for choosing how to travel, and AddStat and AddChoice make the
 * repeated pieces of GoTo. Parts are added to a window in reading order, so moving a call also
 * moves what it adds on screen.
 */
using Emberhold.Art.BattlePass;
using Emberhold.Art.Dialogs;
using Emberhold.Art.Kit;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.WorldMap;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.WorldMap;

/// <summary>Layouts of the map's modal dialogs.</summary>
static class MapDialogs
{
    /// <summary>
    /// Number of threat icons made in advance; a higher threat would have no icon to show it.
    /// </summary>
    const int MaxThreat = 5;
    const int MaxLoot = 5;

    public static GlobalOverlayDialogsController Build(SceneObject parent)
    {
        var canvas = SceneDialogs.Build<GlobalOverlayDialogsController>();
        // The canvas is built for this controller type, so the component is expected to be there.
        var holder = canvas.GetComponent<GlobalOverlayDialogsController>()!;
        holder.BuyEnergyDialog = canvas.AddDialog(ItemDialogs.ResetEnergy());
        holder.GoToDialog = canvas.AddDialog(GoTo());
        holder.EmergenceDialog = canvas.AddDialog(
            Pages(new EmergenceDialog(), "ui_map_show_event", "ui_button_not_now")
        );
        holder.TutorialDialog = canvas.AddDialog(Pages(new TutorialDialog(), "ui_map_next_page", null));
        holder.DiaryNotifyDialog = canvas.AddDialog(BattlePassLayouts.Notice());
        // Done last, when the holder has all of its dialogs.
        canvas.SetParent(parent);
        return holder;
    }

    /// <summary>
    /// Fills the fields that the page dialogs share and returns the same dialog, so that the call
    /// can stand inside AddDialog.
    /// </summary>
    static T Pages<T>(T dialog, string confirmTerm, string? cancelTerm)
        where T : MapPagesDialog
    {
        var window = new DialogWindow(dialog, icon: null, DialogWindow.Medium);
        dialog.Image = window.AddPicture();
        dialog.Title = window.AddTitle();
        dialog.Description = window.AddText();
        // Without a term there is no cancel button and CancelButton stays unset, as for the
        // tutorial, which has only its confirm button.
        if (cancelTerm is not null)
            dialog.CancelButton = window.AddButton(cancelTerm);
        window.AddConfirm(confirmTerm);
        return dialog;
    }

    /// <summary>
    /// Lays out every variant of the dialog at once: the walk and run choices, the line saying that
    /// the place is closed, and the button for a requirement. Nothing is hidden here, so which of
    /// them shows is left to the dialog.
    /// </summary>
    static GoToDialog GoTo()
    {
        var dialog = new GoToDialog();
        var window = new DialogWindow(dialog, icon: null, DialogWindow.Medium);
        dialog.CaptionLabel = window.AddTitle();
        dialog.Image = window.AddPicture();
        dialog.DescriptionText = window.AddText();
        dialog.DetourHint = window.AddText();
        dialog.DetourHint.Color = Palette.Amber;

        var stats = window.Panel.AddRow(16).Sized(height: 96);
        var (threat, loot) = (AddStat(stats, "ui_map_threat"), AddStat(stats, "ui_map_loot"));
        // The icons are made without sprites. The last argument is the whole loot box with its
        // caption, reached through Parent because AddStat returns only the inner row.
        dialog.Stats = new LocationStatsController(
            [.. Enumerable.Range(0, MaxThreat).Select(_ => threat.AddIcon(null, 32, KitColors.Warning))],
            [.. Enumerable.Range(0, MaxLoot).Select(_ => loot.AddIcon(null, 48))],
            loot.Parent!
        );

        dialog.AvailablePanel = window.Panel.AddRow(16);
        var walk = AddChoice(dialog.AvailablePanel, MapIcons.Walker, "ui_map_walk", isPrimary: false);
        var run = AddChoice(dialog.AvailablePanel, MapIcons.Runner, "ui_map_run", isPrimary: true);
        // AddChoice has already put the time into Details, and the price label follows below, so
        // the line reads time, bolt, price. The walk choice gets neither bolt nor price.
        run.Details.AddIcon(ScreenIcons.Bolt, 20, Widgets.Sunken);
        // The key tip goes on the run button alone, the same button that is kept as RunButton.
        KitButtons.AddKeyTip(run.Button.Object, "submit_button", Widgets.Sunken);
        dialog.RunButton = run.Button;
        // Each controller sits on the object of its own button; walking comes first, in the same
        // order as on screen.
        dialog.MovementControllers =
        [
            walk.Button.Object.AddComponent(
                new WalkMovementController { MoveButton = walk.Button, TimeLabel = walk.Time }
            ),
            run.Button.Object.AddComponent(
                new RunMovementController
                {
                    MoveButton = run.Button,
                    TimeLabel = run.Time,
                    PriceLabel = run.Details.AddText(TextStyle.Label with { Color = Widgets.Sunken }),
                }
            ),
        ];

        dialog.AccessDeniedGo = window.Panel.AddRow(12, align: 0.5f).Sized(height: 56);
        dialog.AccessDeniedGo.AddIcon(KitIcons.Lock, 28, KitColors.Warning);
        dialog.AccessDeniedGo.AddText(TextStyle.Label with { Color = KitColors.Warning }, "ui_map_closed");
        // Created with an empty caption; the label is kept in RequiredButtonLabel so that its text
        // can be set later.
        dialog.RequiredButton = Widgets.Button(window.Panel, "", isPrimary: true);
        dialog.RequiredButtonLabel = dialog.RequiredButton.SetCaption();

        dialog.CloseButton = window.AddCloseButton();
        return dialog;
    }

    /// <summary>Returns the row for the icons.</summary>
    static SceneObject AddStat(SceneObject parent, string term)
    {
        // As high as the row that holds it, 96. The icon row inside is 48 high, which just fits
        // the loot icons of 48 and leaves room around the threat icons of 32.
        var box = parent.AddStack(2).FillWidth().Sized(height: 96);
        box.Paint(Widgets.Sunken.WithAlpha(0.7f), 10);
        box.AddText(TextStyle.Caption, term);
        return box.AddRow(8, align: 0.5f).Sized(height: 48);
    }

    static (Button Button, SceneObject Details, CustomText Time) AddChoice(
        SceneObject parent,
        Sprite icon,
        string term,
        bool isPrimary
    )
    {
        // Dark ink on the amber of the primary choice, light ink on the other, used for the icon
        // and both lines of text.
        var ink = isPrimary ? Widgets.Sunken : Palette.Bone;
        var choice = parent.AddRow(16, align: 0.5f).FillWidth().Sized(height: 88);
        choice.Name = term;
        choice.AddComponent(
            new Image { Sprite = Shapes.Panel(10), Color = isPrimary ? Palette.Amber : Widgets.Raised }
        );
        choice.AddIcon(icon, 48, ink);
        // A fixed width keeps the two choices alike, however long their texts are.
        var lines = choice.AddColumn(0).Sized(width: 128);
        lines.AddText(TextStyle.Heading with { Color = ink }, term);
        var details = lines.AddRow(6);
        // The button is added to the whole row, so a press anywhere on the choice counts. The time
        // label becomes the first child of the details.
        return (choice.AddComponent<Button>(), details, details.AddText(TextStyle.Label with { Color = ink }));
    }
}
