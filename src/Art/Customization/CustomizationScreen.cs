/*
 * Builds the appearance dialog inside a dialog host and offers two stages that open it. BuildHost
 * creates the canvas and calls Build, which gathers the figure, the rows and the buttons from the
 * helper methods into one CustomizationDialogContainer. Show opens the dialog through the running
 * game's host and returns that container, so the stages work on the same controls as a player.
 */
using System.Numerics;
using Emberhold.Art.Kit;
using Emberhold.Art.Parts;
using Emberhold.Art.Stages;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.Customization;
using Emberhold.Client.Ui.Dialogs;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Text;

namespace Emberhold.Art.Customization;

/// <summary>The layout of the appearance dialog: the figure on the left, the choices on the right.</summary>
static class CustomizationScreen
{
    /// <summary>
    /// Sets the window's size and also enters the camera framing in AddFigure, so a change here
    /// alters how much of the figure is seen.
    /// </summary>
    const float WindowHeight = 860;

    /// <summary>
    /// The second stage opens the dialog and then clicks the button for the woman, so the choice
    /// passes through the button's own click handling.
    /// </summary>
    public static IReadOnlyList<Stage> Stages { get; } =
    [
        new ScreenStage("customization", static screens => Show(screens)),
        new ScreenStage("customization_woman", static screens => Show(screens).FemaleGenderButton.Click()),
    ];

    /// <summary>The game manager's own dialog host, with this dialog in it.</summary>
    public static SceneObject BuildHost()
    {
        var canvas = SceneObject.Rectangle("game dialogs");
        // Must come before Build, which runs in the next statement and reads the Canvas back with
        // GetComponent. Without it the container would hold null.
        canvas.AddComponent(new Canvas { MinWidth = ScreenFrame.MinCanvasWidth });
        canvas.AddComponent(new DialogsController { DialogsCanvas = canvas, Dialogs = [Build(canvas)] });
        return canvas;
    }

    /// <summary>
    /// Shows the dialog by its id, then looks up the same id to reach the container.
    /// </summary>
    static CustomizationDialogContainer Show(PlayScreens screens)
    {
        var host = screens.Game.DialogsManager.DialogsController;
        host.ShowDialog(CustomizationDialog.Id, null);
        return host.GetDialogController<CustomizationDialog>(CustomizationDialog.Id).Container;
    }

    static CustomizationDialog Build(SceneObject canvas)
    {
        // Only this root is hidden at first. The dialog component goes on the canvas, outside the
        // hidden part.
        var root = canvas.AddArea("customization").Hidden();
        ScreenBackdrop.Add(root, "camp");
        var window = SceneObject.Rectangle("window", root);
        window.Rect.Size = new Vector2(1400, WindowHeight);
        // The panel takes 640 of the 1400 units and the spacing 56, which leaves 1400 - 640 - 56 =
        // 704 for the figure.
        window.AddComponent(new Row { Spacing = 56, StretchesHeight = true });
        var figure = AddFigure(window);
        var panel = Widgets.Panel(window, "choices").AsColumn(14, padding: 40).Sized(width: 640);
        panel.AddText(TextStyle.Title, "ui_customization_title");
        panel.AddText(TextStyle.Paragraph, "ui_customization_intro");
        panel.AddDivider();

        var nameRow = AddLine(panel, "name");
        var well = AddWell(nameRow);
        var name = well.AddText(TextStyle.Number.Centered).Shrinking();
        name.Rect.Stretch(12, 0, 12, 0);
        var rename = nameRow.AddIconButton(DialogIcons.Pen);
        // The image comes from the Paint call in AddWell. It has to be a pointer target for the
        // button added next to be clickable.
        well.GetComponent<Image>()!.IsPointerTarget = true;
        // Forwards to the pen button, so handlers are needed on that one only.
        well.AddComponent<Button>().Clicked += () => rename.Click();
        var genderRow = AddLine(panel, "body");
        var (male, female) = (AddChoice(genderRow, "man"), AddChoice(genderRow, "woman"));
        // Each call adds its row when it is evaluated, so the order in this tuple is the order of
        // the rows in the panel.
        var (skin, hair, hairColor, beard) = (
            AddPicker(panel, "skin"),
            AddPicker(panel, "hair"),
            AddPicker(panel, "hair_color"),
            AddPicker(panel, "beard")
        );
        // Takes up the spare height and so pushes the confirm button, which the initializer below
        // creates, to the panel's bottom.
        SceneObject.Rectangle("gap", panel).FillHeight();
        var container = new CustomizationDialogContainer
        {
            Root = root,
            Canvas = canvas.GetComponent<Canvas>()!,
            CharacterRoot = figure,
            Ember = EmberBowl.Template,
            NameLabel = name,
            RemameButton = rename,
            MaleGenderButton = male.Button,
            MaleGenderSelectionImage = male.Frame,
            FemaleGenderButton = female.Button,
            FemaleGenderSelectionImage = female.Frame,
            SkinColor = skin,
            HairStyle = hair,
            HairColor = hairColor,
            BeardStyle = beard,
            ConfirmButton = panel
                .AddButton("ui_customization_confirm", isPrimary: true, binding: "submit_button")
                .Button,
        };
        return canvas.AddComponent(new CustomizationDialog { Container = container });
    }

    /// <summary>The figure from the thighs up, lit by the embers it carries.</summary>
    static SceneObject AddFigure(SceneObject window)
    {
        // Reaches below the screen's edge in every aspect ratio.
        const float below = 260;
        // How far the picture reaches above the window. Together with the part below, it makes the
        // view 860 + 260 + 60 = 1180 units high.
        const float above = 60;
        // Layout units for one metre of the figure; a larger value brings the figure closer.
        const float metre = 780;
        // Height in metres at the lower edge of the view, which cuts the figure off at the thighs.
        const float lowestHeight = 0.46f;
        var stage = SceneObject.Rectangle("figure", window).FillWidth();
        stage.AddArea("glow", -200).Paint(Gradients.Glow, Palette.Amber.WithAlpha(0.3f));
        var model = Widgets.Model(stage);
        model.Light = new StudioLight
        {
            Rotation = Angles.ToRotation(-8, 38, 0),
            Color = Color.FromHex("#FFC890"),
            Intensity = 1.7f,
            FromAbove = Color.FromHex("#7E9CC8"),
            FromBelow = Color.FromHex("#6E4A34"),
        };
        // Negative insets let the model's picture extend past its area on all four sides.
        model.Rect.Stretch(-180, -below, -180, -above);
        // 1180 / 780 gives about 1.51 metres of visible height.
        var height = (WindowHeight + below + above) / metre;
        model.ShowHeight(height / 1.08f);
        // Centres the view at 0.46 + 1.51 / 2, about 1.22 metres, so it spans roughly 0.46 to
        // 1.97. X and Z stay as they are after ShowHeight, so this step follows it.
        model.Camera.Transform.LocalPosition = model.Camera.Transform.LocalPosition with
        {
            Y = lowestHeight + height / 2,
        };
        model.ModelRoot.Transform.Yaw = 166;
        // Dragging on the figure's area turns the same model root that is returned and becomes the
        // container's CharacterRoot.
        stage.AddComponent(new DragRotator(model.ModelRoot.Transform));
        return model.ModelRoot;
    }

    /// <summary>
    /// The id completes the label's text key: "skin" gives "ui_customization_skin". A new id needs
    /// a text under that key.
    /// </summary>
    static SceneObject AddLine(SceneObject panel, string id)
    {
        var row = panel.AddRow().Sized(height: Widgets.Height + 8);
        row.AddText(TextStyle.Label, $"ui_customization_{id}").Shrinking().Object.Sized(168, 40);
        return row;
    }

    /// <summary>
    /// Fills the width left in the row. Build relies on the Image that Paint leaves on the well.
    /// </summary>
    static SceneObject AddWell(SceneObject row)
    {
        var well = SceneObject.Rectangle("value", row).FillWidth().Sized(height: Widgets.Height);
        well.Paint(Widgets.Sunken);
        return well;
    }

    /// <summary>
    /// The returned frame floats over the button as its selection mark, without affecting the
    /// button's layout.
    /// </summary>
    static (Button Button, Image Frame) AddChoice(SceneObject row, string id)
    {
        var button = row.AddButton($"ui_customization_{id}");
        return (button.Button, button.Root.AddArea("selected").Floating().Paint(Shapes.Frame(8, 3), Palette.Amber));
    }

    /// <summary>
    /// Lays out the previous button, the well and the next button. The next button is created in
    /// the initializer, after the well, and so ends up last in the row.
    /// </summary>
    static CustomizationStatController AddPicker(SceneObject panel, string id)
    {
        var row = AddLine(panel, id);
        var previous = row.AddIconButton(KitIcons.Left);
        var well = AddWell(row);
        var swatch = SceneObject.Rectangle("swatch", well);
        swatch.Rect.Stretch(12, 12, 12, 12);
        var value = well.AddText(TextStyle.Label).Shrinking();
        // The insets keep three things apart at the right: the mark covers 16 to 44 units from the
        // edge, the position text ends at 52 and the value ends at 104.
        value.Rect.Stretch(16, 0, 104, 0);
        var position = well.AddText(TextStyle.Caption with { Alignment = TextAlignment.MiddleRight });
        position.Rect.Stretch(0, 0, 52, 0);
        // Starts out clear, so nothing shows until a colour is set through the controller's
        // Swatch.
        var colors = swatch.Paint(Color.Clear, 5);
        // Drawn over the swatch, on a disc that keeps it readable.
        var mark = well.AddPinned("current", new Vector2(1, 0.5f), -16, 0, 28, 28);
        mark.Paint(Shapes.Disc, Widgets.Sunken);
        mark.AddIcon(KitIcons.Check, 20, Palette.Amber);
        return row.AddComponent(
            new CustomizationStatController
            {
                ButtonLast = previous,
                ButtonNext = row.AddIconButton(KitIcons.Right),
                Swatch = colors,
                ValueLabel = value,
                PositionLabel = position,
                Group = row.AddComponent<Group>(),
                CurrentMark = mark,
            }
        );
    }
}
