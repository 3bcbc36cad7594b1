/*
 * Fills a canvas with four panels, each holding a live model above the same night scene. Build
 * sets the light and camera, then calls Show once per subject; Show makes the panel, places the
 * subject under the model's root and adds the title. The screen is assembled detached and joins
 * the scene only when complete.
 */
using System.Numerics;
using Emberhold.Art.Kit;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Stages;

/// <summary>3D models inside UI panels, at night, to show that they ignore the scene's lighting.</summary>
public sealed class ModelsStage : Stage
{
    public override string Name => "models";

    public override void Build(World world)
    {
        var sun = world.Scene.Create("sun");
        Daylight.At(23).Apply(world.Graphics, sun.AddComponent<SunLight>());
        world.Scene.Create("camera").AddComponent<Camera>();

        var screen = SceneObject.Rectangle("screen");
        screen.AddComponent<Canvas>();
        var row = screen.AddArea("row", 64);
        row.AddComponent(
            new Row
            {
                Spacing = 32,
                StretchesHeight = true,
                Alignment = new Vector2(0.5f),
            }
        );
        Show("Survivor", 2.1f, Template("Characters/survivor"), 200);
        Show("Wolf", 3, Template("Characters/wolf"), 130);
        Show("Hatchet", 0.9f, Upright("hatchet"), 70);
        Show("Torch", 0.9f, Upright("torch"), 70);
        screen.MoveTo(world.Scene);

        SceneObject Template(string path) => world.Assets.Find<Template>(path)!.Create();

        // Tips an item template by -90 degrees around X and lifts it by 0.15, so that a tool
        // stands up in its panel.
        SceneObject Upright(string tool)
        {
            var upright = Template($"Icons/Items/{tool}");
            upright.Transform.SetLocalPose(new Vector3(0, 0.15f, 0), Angles.ToRotation(-90, 0, 0));
            return upright;
        }

        // The yaw goes on the model's root and not on the subject, so it turns an upright tool
        // around the vertical without undoing the pose from Upright.
        void Show(string name, float height, SceneObject subject, float yaw)
        {
            var panel = Widgets.Panel(row, name);
            panel.AddComponent(new LayoutElement { PreferredWidth = 420 });
            var model = Widgets.Model(panel);
            model.Rect.Stretch(16, 16, 16, 80);
            model.ShowHeight(height);
            model.ModelRoot.Transform.Yaw = yaw;
            subject.SetParent(model.ModelRoot);
            var title = Widgets.Title(panel, name);
            title.Rect.Stretch(24, 24, 24, 24);
        }
    }
}
