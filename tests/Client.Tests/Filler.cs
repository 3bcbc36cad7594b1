/*
 * Walks a component tree, finds settable references that are still empty and creates a fitting
 * widget for each. Fill handles one component at a time, Make picks the widget by property type,
 * and MakePart creates other component types and passes them back to Fill, so nested controllers
 * are completed as well. Dialogs without a root first get a window, whose root then serves as the
 * column for their other placeholders.
 */
using System.Numerics;
using System.Reflection;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Common.States;
using Emberhold.Client.Ui.Dialogs;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Tests;

/// <summary>
/// Fills a UI component's unassigned non-nullable references with placeholder widgets labelled with the property name,
/// so that controllers can be tested without their layouts.
/// </summary>
public static class Filler
{
    /// <summary>Placeholder state group that accepts any index.</summary>
    sealed class AnyState : StateGroup
    {
        /// <summary>
        /// A group clamps its index to this limit, so a controller may select any state although
        /// the placeholder has no elements.
        /// </summary>
        public override int MaxState => int.MaxValue;
    }

    /// <summary>Fills every component in a tree. The tree must not be awake yet, as in a template builder.</summary>
    public static void Fill(SceneObject tree)
    {
        // Components from the platform's own assembly are passed over; only the client's and the
        // tests' own types are filled.
        foreach (var part in tree.GetComponentsInChildren<Component>(includeInactive: true))
            if (part.GetType().Assembly != typeof(Component).Assembly)
                Fill(part);
    }

    static void Fill(Component part)
    {
        // Created on first need, so a component with nothing to fill gets no extra child.
        SceneObject? column = null;
        if (part is ModalDialogController { Root: null } dialog)
        {
            FillWindow(dialog);
            column = dialog.Root;
        }
        foreach (var property in part.GetType().GetProperties())
        {
            // Values set by a builder, or by FillWindow just before, are kept, and nullable
            // properties stay null because their controllers have to cope with that.
            if (
                property.SetMethod is not { IsPublic: true }
                || property.PropertyType.IsValueType
                || property.GetValue(part) is not null
                || new NullabilityInfoContext().Create(property).WriteState == NullabilityState.Nullable
            )
                continue;
            column ??= MakeColumn(part.Object, part.GetType().Name);
            // Types that are neither scene objects, rectangles nor components, such as strings,
            // yield null here and stay unassigned.
            if (Make(column, property.Name, property.PropertyType) is not { } widget)
                continue;
            property.SetValue(part, widget);
        }
        // Keep the confirm button at the bottom.
        if (part is ModalDialogController { ConfirmButton: { } confirm } && column is not null)
            confirm.Object.MoveToLast();
    }

    static object? Make(SceneObject column, string name, Type type)
    {
        if (type == typeof(SceneObject) || type == typeof(RectTransform))
        {
            var child = SceneObject.Rectangle(name, column);
            return type == typeof(SceneObject) ? child : child.Rect;
        }
        if (!type.IsAssignableTo(typeof(Component)))
            return null;
        // Exact types are matched first. The state group case then accepts AnyState's base types,
        // while a class derived from StateGroup could not hold an AnyState and goes on to
        // MakePart.
        Component widget =
            type == typeof(CustomText) ? Text(column, name)
            : type == typeof(TermText) ? Text(column, name).Object.AddComponent<TermText>()
            : type == typeof(Label) ? Widgets.Text(column, name)
            : type == typeof(Button) ? Widgets.Button(column, name)
            : type == typeof(Toggle) ? Widgets.Toggle(column, name)
            : type == typeof(Slider) ? Widgets.Slider(column)
            : type == typeof(TextField) ? Widgets.Field(column, name)
            : type == typeof(Dropdown) ? Widgets.Dropdown(column)
            : type == typeof(ScrollView) ? Widgets.List(column)
            : type == typeof(ModelView) ? Widgets.Model(column)
            : type == typeof(ClipPlayer) ? SceneObject.Rectangle(name, column).AddComponent(new ClipPlayer())
            : type.IsAssignableFrom(typeof(AnyState)) ? SceneObject.Rectangle(name, column).AddComponent<AnyState>()
            : MakePart(column, name, type);
        // Several factories take no name, so it is set here for all of them alike.
        widget.Object.Name = name;
        return widget;
    }

    /// <summary>Creates a component and fills its references recursively.</summary>
    static Component MakePart(SceneObject column, string name, Type type)
    {
        // Needs a concrete type with a public parameterless constructor, otherwise this throws.
        var part = (Component)Activator.CreateInstance(type)!;
        // The part must be attached before it is filled, because Fill puts its column under the
        // part's object.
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

    /// <summary>Builds a centred placeholder window; clicking outside dismisses it.</summary>
    static void FillWindow(ModalDialogController dialog)
    {
        dialog.Object.Rect.Stretch();
        var root = dialog.Root = SceneObject.Rectangle(nameof(dialog.Root), dialog.Object);
        root.Rect.Stretch();
        root.AddComponent(new Column { Alignment = new Vector2(0.5f) });
        root.AddComponent(new Image { Color = Palette.Slate.WithAlpha(0.9f) });
        // The button shares the root's object, which fills the dialog, so a click anywhere on the
        // backdrop reaches it. Buttons assigned earlier are kept.
        dialog.BackgroundButton ??= root.AddComponent(new Button { Tints = ControlTints.None });
        dialog.ConfirmButton ??= Widgets.Button(root, nameof(dialog.ConfirmButton), isPrimary: true);
    }
}
