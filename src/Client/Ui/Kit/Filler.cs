using System.Numerics;
using System.Reflection;
using Emberhold.Client.Ui.Dialogs;
using Emberhold.Client.Ui.States;
using Emberhold.Framework.Diagnostics;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Kit;

/// <summary>
/// Lets everything open from its first day: whatever a part of the interface refers to and nobody has laid out yet gets a
/// plain widget of its kind, labelled with its name. The log tells of each, until there is none.
/// </summary>
public static class Filler
{
    static readonly NullabilityInfoContext Nullability = new();

    /// <summary>States that nobody described keep every number that is written to them.</summary>
    sealed class AnyState : StateGroup
    {
        public override int MaxState => int.MaxValue;
    }

    /// <summary>Fills everything on an object and below it. It is asleep, as a template builds it.</summary>
    public static void Fill(SceneObject tree)
    {
        foreach (var part in tree.GetComponentsInChildren<Component>(includeInactive: true))
            if (part.GetType().Assembly != typeof(Component).Assembly)
                Fill(part);
    }

    static void Fill(Component part)
    {
        var filled = new List<string>();
        SceneObject? column = null;
        if (part is ModalDialogController { Root: null } dialog)
        {
            FillWindow(dialog);
            filled.Add(nameof(dialog.Root));
            column = dialog.Root;
        }
        foreach (var property in part.GetType().GetProperties())
        {
            if (
                property.SetMethod is not { IsPublic: true }
                || property.PropertyType.IsValueType
                || property.GetValue(part) is not null
                || Nullability.Create(property).WriteState == NullabilityState.Nullable
            )
                continue;
            column ??= MakeColumn(part.Object, part.GetType().Name);
            if (Make(column, property.Name, property.PropertyType) is not { } widget)
                continue;
            property.SetValue(part, widget);
            filled.Add(property.Name);
        }
        // Below all that it answers.
        if (part is ModalDialogController { ConfirmButton: { } confirm } && column is not null)
            confirm.Object.MoveToLast();
        if (filled.Count > 0)
            Log.Warning($"{part.GetType().Name} of {part.Object.Path} is not laid out: {string.Join(", ", filled)}");
    }

    static object? Make(SceneObject column, string name, Type kind)
    {
        if (kind == typeof(SceneObject) || kind == typeof(RectTransform))
        {
            var thing = SceneObject.Rectangle(name, column);
            return kind == typeof(SceneObject) ? thing : thing.Rect;
        }
        if (!kind.IsAssignableTo(typeof(Component)))
            return null;
        Component widget =
            kind == typeof(CustomText) ? Text(column, name)
            : kind == typeof(TermText) ? Text(column, name).Object.AddComponent<TermText>()
            : kind == typeof(Label) ? Widgets.Text(column, name)
            : kind == typeof(Button) ? Widgets.Button(column, name)
            : kind == typeof(Toggle) ? Widgets.Toggle(column, name)
            : kind == typeof(Slider) ? Widgets.Slider(column)
            : kind == typeof(TextField) ? Widgets.Field(column, name)
            : kind == typeof(Dropdown) ? Widgets.Dropdown(column)
            : kind == typeof(ScrollView) ? Widgets.List(column)
            : kind == typeof(ModelView) ? Widgets.Model(column)
            : kind == typeof(ClipPlayer) ? SceneObject.Rectangle(name, column).AddComponent(new ClipPlayer())
            : kind.IsAssignableFrom(typeof(AnyState)) ? SceneObject.Rectangle(name, column).AddComponent<AnyState>()
            : MakePart(column, name, kind);
        widget.Object.Name = name;
        return widget;
    }

    /// <summary>A part with references of its own.</summary>
    static Component MakePart(SceneObject column, string name, Type kind)
    {
        var part = (Component)Activator.CreateInstance(kind)!;
        MakeColumn(column, name).AddComponent(part);
        Fill(part);
        return part;
    }

    static CustomText Text(SceneObject column, string name) =>
        SceneObject
            .Rectangle(name, column)
            .AddComponent(
                new CustomText
                {
                    Text = name,
                    FontSize = 22,
                    Color = Palette.Bone,
                }
            );

    static SceneObject MakeColumn(SceneObject parent, string name)
    {
        var column = SceneObject.Rectangle(name, parent);
        column.AddComponent(new Column { Spacing = 8, StretchesWidth = true });
        return column;
    }

    /// <summary>In the middle of the screen; a press anywhere else leaves it.</summary>
    static void FillWindow(ModalDialogController dialog)
    {
        dialog.Object.Rect.Stretch();
        var root = dialog.Root = SceneObject.Rectangle(nameof(dialog.Root), dialog.Object);
        root.Rect.Stretch();
        root.AddComponent(new Column { Alignment = new Vector2(0.5f) });
        root.AddComponent(new Image { Color = Palette.Slate.WithAlpha(0.9f) });
        dialog.BackgroundButton ??= root.AddComponent(new Button { Look = ControlLook.Still });
        dialog.ConfirmButton ??= Widgets.Button(root, nameof(dialog.ConfirmButton), isLoud: true);
    }
}
