using System.Numerics;
using Emberhold.Art.Items;
using Emberhold.Art.Kit;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;
using Emberhold.Platform.Text;

namespace Emberhold.Art.Stages;

/// <summary>Every item, as a grid of icons or as models on a stand.</summary>
public sealed class ItemsStage(bool showsModels) : Stage
{
    const int Columns = 15;

    public override string Name => showsModels ? "item_models" : "items";

    public override void Build(World world)
    {
        BuildBackdrop(world);
        if (showsModels)
        {
            BuildStand(world);
            return;
        }
        var screen = SceneObject.Rectangle("screen");
        screen.AddComponent<Canvas>();
        var panel = Widgets.Panel(screen, "items");
        panel.Rect.Pin(new Vector2(0.5f, 1), new Vector2(0, -16), new Vector2(Columns * 120 + 40, 0));
        panel.AddComponent(
            new GridLayout
            {
                Columns = Columns,
                CellSize = new Vector2(104, 140),
                Spacing = new Vector2(16, 4),
                Padding = new Edges(28),
            }
        );
        panel.AddComponent<ContentFitter>();
        foreach (var path in AllItems.Paths)
            AddCell(panel, path[(path.LastIndexOf('/') + 1)..], world.Assets.Find<Sprite>(path)!);
        AddEffects(world, screen);
        screen.MoveTo(world.Scene);
    }

    static void AddCell(SceneObject panel, string name, Sprite icon)
    {
        var entry = SceneObject.Rectangle(name, panel);
        var cell = SceneObject.Rectangle("cell", entry);
        cell.Rect.Stretch(0, 36);
        cell.AddComponent(new Image { Sprite = Shapes.Panel(8), Color = Widgets.Sunken });
        var picture = cell.AddArea("icon", 8);
        picture.AddComponent(new Image { Sprite = icon, PreservesAspect = true });
        var amount = Widgets.Text(cell, $"{name.Length * 7 % 40 + 1}", 18);
        amount.Rect.Stretch(0, 4, 8);
        amount.Alignment = TextAlignment.Bottom | TextAlignment.Right;
        var caption = Widgets.Text(entry, "", 15);
        caption.Rect.Stretch(-8, 0, -8, 106);
        caption.Alignment = TextAlignment.Top | TextAlignment.Center;
        caption.Object.AddComponent(new TermText { Term = $"ui_item_{name}" });
    }

    static void AddEffects(World world, SceneObject screen)
    {
        var panel = Widgets.Panel(screen, "effects");
        panel.Rect.Pin(new Vector2(0.5f, 0), new Vector2(0, 16), new Vector2(EffectIcons.Paths.Count() * 72 + 16, 0));
        panel.AddComponent(new Row { Spacing = 16, Padding = new Edges(16) });
        panel.AddComponent<ContentFitter>();
        foreach (var path in EffectIcons.Paths)
        {
            var icon = SceneObject.Rectangle(path, panel);
            icon.AddComponent(new LayoutElement { PreferredWidth = 56, PreferredHeight = 56 });
            icon.AddComponent(new Image { Sprite = world.Assets.Find<Sprite>(path), Color = Palette.Bone });
        }
    }

    /// <summary>Places the models on a stepped stand, in the same order as the icons.</summary>
    static void BuildStand(World world)
    {
        var stand = world.Scene.Create("stand");
        stand.Transform.Position = new Vector3(0, -0.1f, 0);
        var rows = (AllItems.Paths.Count() + Columns - 1) / Columns;
        var steps = new MeshBuilder { Color = Palette.Stone * 0.85f };
        var i = 0;
        foreach (var path in AllItems.Paths)
        {
            var (row, column) = (i / Columns, i % Columns);
            var position = new Vector3((column - (Columns - 1) / 2f) * 0.43f, (rows - row) * 0.45f, 1.6f - row * 0.55f);
            if (column == 0)
                steps.Box(position with { X = 0, Y = position.Y / 2 }, new Vector3(Columns * 0.45f, position.Y, 0.54f));
            var item = world.Assets.Find<Template>(path)!.Create(position, Quaternion.Identity, stand);
            var box = item.GetComponent<MeshRenderer>()!.Mesh!.Bounds;
            item.Transform.LocalScale = new Vector3(
                Math.Min(0.38f / Math.Max(box.Size.X, Math.Max(box.Size.Y, box.Size.Z)), 1.4f)
            );
            item.Transform.LocalPosition -= new Vector3(0, box.Min.Y * item.Transform.LocalScale.Y, 0);
            item.AddComponent(Spinner.Turntable());
            i++;
        }
        stand.AddComponent(new MeshRenderer(steps.Build("stand"), new Material("lit")));
    }

    static void BuildBackdrop(World world)
    {
        Meadow.Build(world.Scene.Create("meadow"), worn: 0.5f);
        var sun = world.Scene.Create("sun");
        sun.Transform.Rotation = Daylight.RotationAt(10);
        Daylight.At(10).Apply(world.Graphics, sun.AddComponent<SunLight>());
        var camera = world.Scene.Create("camera");
        camera.Transform.Position = new Vector3(0, 4.2f, -7.5f);
        camera.Transform.LookAt(new Vector3(0, 1.3f, 0));
        camera.AddComponent(new Camera { FieldOfView = 36 });
    }
}
