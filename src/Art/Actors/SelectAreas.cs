/*
 * Builds flat ground quads whose circle or lane is painted by one shader, and shows samples of
 * them around the hero on a stage. BuildCircle and BuildLine each return a root object carrying a
 * view, its animation and a quad from AddQuad. Show positions two of these through its local Place
 * function, then sets what is specific to each shape and starts it; a third ring uses a custom
 * view directly.
 */
using System.Numerics;
using Emberhold.Art.Stages;
using Emberhold.Client.App;
using Emberhold.Client.Scene.Markers;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Actors;

/// <summary>Ground markings drawn by the "select_area" shader.</summary>
public static class SelectAreas
{
    /// <summary>Must match the shader's.</summary>
    const float LaneLength = 20;

    public static Stage Stage { get; } = new PlayStage("select_areas", Show);

    public static SceneObject BuildCircle()
    {
        var root = new SceneObject("circle select area");
        var view = root.AddComponent(new CircleSelectAreaView { MeshRenderer = AddCircleQuad(root) });
        // The animation takes the finished view in its constructor, so the view has to be created
        // first and is linked back afterwards.
        view.Animation = root.AddComponent(new CircleSelectAreaAnimation(view));
        return root;
    }

    public static SceneObject BuildLine()
    {
        var root = new SceneObject("line select area");
        // Centring the quad at half its length makes it span z 0 to 20, so the lane starts at the
        // root and swings around that end when rotated.
        var quad = AddQuad(root, LineSelectAreaView.MaxWidth, LaneLength, LaneLength / 2);
        // Selects the lane variant of the shader. AddQuad makes a new material per call, so
        // circles keep theirs without the keyword.
        quad.Material!.SetKeyword("LINE", true);
        var view = root.AddComponent(new LineSelectAreaView { MeshRenderer = quad });
        view.Animation = root.AddComponent(new LineSelectAreaAnimation(view));
        return root;
    }

    /// <summary>
    /// The side is twice the largest radius, so a circle of any permitted size fits on the quad.
    /// </summary>
    static MeshRenderer AddCircleQuad(SceneObject root) =>
        AddQuad(root, 2 * CircleSelectAreaView.MaxRadius, 2 * CircleSelectAreaView.MaxRadius, 0);

    static MeshRenderer AddQuad(SceneObject root, float width, float length, float centerZ)
    {
        var quad = Figure.Anchor("quad", root, new Vector3(0, 0.1f, centerZ), new Vector3(90, 0, 0)).Object;
        quad.Layer = Layers.Effects;
        // The quad is pitched by 90 degrees to lie flat, which turns its local y into the ground's
        // z; length therefore goes into y. The 0.1 lift above keeps it off the ground plane.
        quad.Transform.LocalScale = new Vector3(width, length, 1);
        var material = new Material("select_area") { Blend = Blend.Transparent, VisibleSides = Sides.Both };
        return quad.AddComponent(new MeshRenderer(Mesh.Square, material) { CastsShadow = false });
    }

    static void Show(BattleController battle)
    {
        var hero = battle.Character.Position;
        var sector = Place<CircleSelectAreaView>(BuildCircle, Palette.Amber, 200, 0.004f);
        sector.SetAngle(100);
        sector.SetInnerRadius(0.3f, 5, 0.004f);
        sector.Play(1, 5);
        var lane = Place<LineSelectAreaView>(BuildLine, Palette.Snow, 90, 0.04f);
        lane.SetWidth(1.2f);
        lane.Play(1, 6);

        // The ring bypasses Place, so its position and look are set here; its centre is offset
        // from the hero by 1 to the side and 3.5 ahead.
        var ring = battle.World.Scene.Create("ring");
        ring.Transform.Position = hero + new Vector3(-1, 0, 3.5f);
        ring.AddComponent(
            new CircleSelectAreaCustomView(AddCircleQuad(ring))
            {
                Color = Palette.Rust.WithAlpha(0.4f),
                Radius = 2,
                InnerRadius = 0.5f,
                BorderWidth = 0.02f,
            }
        );

        T Place<T>(Func<SceneObject> build, Color color, float yaw, float borderWidth)
            where T : SelectAreaView
        {
            // T must be the view type that build adds to its root, otherwise the lookup yields
            // null and the next call fails.
            var view = build().GetComponent<T>()!;
            view.SetParent(battle.LocationController.Transform);
            view.Init();
            // The ground position is two-dimensional: the hero's world z becomes the vector's
            // second component, and height is dropped.
            view.SetPosition(new Vector2(hero.X, hero.Z));
            view.SetRotation(yaw);
            view.SetColor(color.WithAlpha(0.3f));
            view.SetBorderWidth(borderWidth);
            view.SetBorderAlpha(0.9f);
            return view;
        }
    }
}
