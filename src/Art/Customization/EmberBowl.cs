/*
 * Builds the bowl from meshes drawn in code: Draw makes the bark and the dark filling, DrawEmbers
 * the coals in an emissive material. Build joins them with a glow that faces the camera and a few
 * sparks, and Template exposes the result.
 */
using System.Numerics;
using Emberhold.Art.Items;
using Emberhold.Art.Parts;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Customization;

/// <summary>The village's last ember, in a bark bowl that the figure holds before its chest.</summary>
static class EmberBowl
{
    /// <summary>Parent it to the chest bone.</summary>
    public static Template Template { get; } = new("ember bowl", Build);

    static SceneObject Build()
    {
        var bowl = new SceneObject("ember bowl");
        // Relative to the chest bone: a little below it and in front of the body.
        bowl.Transform.LocalPosition = new Vector3(0, -0.15f, 0.32f);
        bowl.AddMesh(TemplateParts.Shared("ember bowl", Draw));
        bowl.AddMesh(TemplateParts.Shared("bowl embers", DrawEmbers), material: TemplateParts.Emissive);
        var glow = bowl.AddMesh(Mesh.Square, new Vector3(0, 0.05f, 0), scale: 0.7f, material: TemplateParts.Glow);
        (glow.FacesCamera, glow.Tint) = (true, Color.FromHex("#FF8A2C").WithAlpha(0.3f));
        // Changes a copy, so other users of the shared look keep their values.
        var sparks = ParticleLooks.Sparks with
        {
            Rate = 5,
            Size = (0.004f, 0.007f),
            Speed = (0.15f, 0.4f),
            Area = new Vector3(0.05f, 0, 0.05f),
            Turbulence = 0.12f,
            WindFactor = 0,
        };
        bowl.AddChild("sparks", new Vector3(0, 0.05f, 0)).AddComponent(new Particles(sparks));
        return bowl;
    }

    /// <summary>
    /// All parts have nine sides, so their corners line up.
    /// </summary>
    static void Draw(MeshBuilder mesh)
    {
        mesh.Color = ItemColors.BirchBark;
        mesh.Lathe([new(0.045f, -0.05f), new(0.078f, -0.02f), new(0.088f, 0.03f)], 9);
        mesh.Color = ItemColors.BarkInside;
        mesh.Lathe([new(0.092f, 0.02f), new(0.093f, 0.036f)], 9);
        mesh.Color = Palette.Slate * 0.5f;
        mesh.Post(new Vector3(0, 0.034f, 0), new Vector3(0, 0.038f, 0), 0.076f, 0.074f, 9);
    }

    static void DrawEmbers(MeshBuilder mesh)
    {
        // Turning 137.5 degrees per step spreads the coals evenly. Their distance grows from 0.012
        // to 0.054, inside the filling's radius; coals 0, 3 and 6 are the brighter ones.
        for (var i = 0; i < 7; i++)
        {
            mesh.Color = Color.FromHex(i % 3 == 0 ? "#C06418" : "#942E10");
            mesh.Rock(
                Angles.Direction(i * 137.5f) * (0.012f + i * 0.007f) + new Vector3(0, 0.046f, 0),
                new Vector3(0.05f - i % 3 * 0.006f),
                i,
                detail: 0
            );
        }
    }
}
