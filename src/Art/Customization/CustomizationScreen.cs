using System.Numerics;
using Emberhold.Art.Kit;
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
    /// <summary>Above the loading screen, which is still up at the first start, and below the system dialogs.</summary>
    const int Order = 95;

    public static Stage Stage { get; } =
        new ScreenStage(
            "customization",
            static screens => screens.Game.DialogsManager.DialogsController.ShowDialog(CustomizationDialog.Id, null)
        );

    /// <summary>The game manager's own dialog host, with this dialog in it.</summary>
    public static SceneObject BuildHost()
    {
        var canvas = SceneObject.Rectangle("game dialogs");
        canvas.AddComponent(
            new Canvas
            {
                Kind = CanvasKind.Overlay,
                Order = Order,
                MinWidth = ScreenFrame.MinCanvasWidth,
            }
        );
        canvas.AddComponent(new DialogsController { DialogsCanvas = canvas, Dialogs = [Build(canvas)] });
        return canvas;
    }

    static CustomizationDialog Build(SceneObject canvas)
    {
        var root = canvas.AddArea("customization").Hidden();
        ScreenBackdrop.Add(root, "camp");
        var window = SceneObject.Rectangle("window", root);
        window.Rect.Size = new Vector2(1400, 880);
        window.AddComponent(new Row { Spacing = 56, StretchesHeight = true });
        var figure = AddFigure(window);
        var panel = Widgets.Panel(window, "choices").AsColumn(16, padding: 40).Sized(width: 640);
        panel.AddText(TextStyle.Title, "ui_customization_title");
        panel.AddText(TextStyle.Paragraph, "ui_customization_intro");
        panel.AddDivider();

        var nameRow = AddLine(panel, "name");
        var well = AddWell(nameRow);
        var name = well.AddText(TextStyle.Number.Centered).Shrinking();
        name.Rect.Stretch(12, 0, 12, 0);
        var rename = nameRow.AddIconButton(DialogIcons.Pen);
        well.GetComponent<Image>()!.IsPointerTarget = true;
        well.AddComponent<Button>().Clicked += () => rename.Click();
        var genderRow = AddLine(panel, "body");
        var (male, female) = (AddChoice(genderRow, "man"), AddChoice(genderRow, "woman"));
        var (skin, hair, hairColor, beard) = (
            AddPicker(panel, "skin"),
            AddPicker(panel, "hair"),
            AddPicker(panel, "hair_color"),
            AddPicker(panel, "beard")
        );
        SceneObject.Rectangle("gap", panel).FillHeight();
        var container = new CustomizationDialogContainer
        {
            Root = root,
            CharacterRoot = figure,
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
            ConfirmButton = panel.AddButton("ui_customization_confirm", isPrimary: true).Button,
        };
        return canvas.AddComponent(new CustomizationDialog { Container = container });
    }

    static SceneObject AddFigure(SceneObject window)
    {
        var stage = SceneObject.Rectangle("figure", window).FillWidth();
        stage.AddArea("glow", -160).Paint(DetailPanels.Glow, Palette.Amber.WithAlpha(0.3f));
        stage
            .AddPinned("shadow", new Vector2(0.5f, 0), 0, 0, 460, 90)
            .Paint(DetailPanels.Glow, Color.Black.WithAlpha(0.8f));
        var model = Widgets.Model(stage);
        model.Rect.Stretch();
        model.ShowHeight(1.95f);
        model.ModelRoot.Transform.Yaw = 164;
        stage.AddComponent(new DragRotator(model.ModelRoot.Transform));
        return model.ModelRoot;
    }

    static SceneObject AddLine(SceneObject panel, string id)
    {
        var row = panel.AddRow().Sized(height: Widgets.Height + 8);
        row.AddText(TextStyle.Label, $"ui_customization_{id}").Shrinking().Object.Sized(168, 40);
        return row;
    }

    static SceneObject AddWell(SceneObject row)
    {
        var well = SceneObject.Rectangle("value", row).FillWidth().Sized(height: Widgets.Height);
        well.Paint(Widgets.Sunken);
        return well;
    }

    static (Button Button, Image Frame) AddChoice(SceneObject row, string id)
    {
        var button = row.AddButton($"ui_customization_{id}");
        return (button.Button, button.Root.AddArea("selected").Floating().Paint(Shapes.Frame(8, 3), Palette.Amber));
    }

    static CustomizationStatController AddPicker(SceneObject panel, string id)
    {
        var row = AddLine(panel, id);
        var previous = row.AddIconButton(KitIcons.Left);
        var well = AddWell(row);
        var swatch = SceneObject.Rectangle("swatch", well);
        swatch.Rect.Stretch(12, 12, 68, 12);
        var value = well.AddText(TextStyle.Label).Shrinking();
        value.Rect.Stretch(16, 0, 64, 0);
        var position = well.AddText(TextStyle.Caption with { Alignment = TextAlignment.MiddleRight });
        position.Rect.Stretch(0, 0, 14, 0);
        return row.AddComponent(
            new CustomizationStatController
            {
                ButtonLast = previous,
                ButtonNext = row.AddIconButton(KitIcons.Right),
                Swatch = swatch.Paint(Color.Clear, 5),
                ValueLabel = value,
                PositionLabel = position,
                Group = row.AddComponent<Group>(),
            }
        );
    }
}
