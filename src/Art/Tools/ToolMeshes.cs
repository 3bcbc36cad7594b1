/*
 * Builds the meshes of the hand tools once, when the class is initialised, and keeps them in
 * static properties. Each tool passes Make a drawing function, which calls Handle first and then
 * adds the metal parts to the same builder. Parts take the builder's current colour, so the order
 * of colour changes and shapes matters.
 */
using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;

namespace Emberhold.Art.Tools;

/// <summary>Things for the right hand: the palm is at the origin, the handle goes along z, the working end ahead and down.</summary>
static class ToolMeshes
{
    /// <summary>
    /// These colours must stay above the tools: static initialisers run from top to bottom, and
    /// Make draws at once, so a tool placed higher would be drawn with unset colours.
    /// </summary>
    static readonly Color Wood = Color.Lerp(Palette.Rust, Palette.Bone, 0.3f);
    static readonly Color Iron = Color.Lerp(Palette.Stone, Palette.Slate, 0.25f);
    static readonly Color Edge = Palette.Snow * 0.85f;

    public static Mesh Hatchet { get; } =
        Make(
            "hatchet",
            static tool =>
            {
                Handle(tool, -0.13f, 0.42f);
                tool.Color = Iron;
                tool.Box(new Vector3(0, 0, 0.36f), new Vector3(0.036f, 0.05f, 0.06f));
                // Lying on its side: wide and thin towards the edge.
                tool.Box(new Vector3(0, -0.06f, 0.365f), new Vector3(0.014f, 0.08f, 0.125f), new Vector2(2.2f, 0.45f));
                tool.Color = Edge;
                // The bright strip reaches from y -0.116 to -0.098 and so overlaps the blade,
                // which ends at -0.1, without a gap.
                tool.Box(
                    new Vector3(0, -0.107f, 0.365f),
                    new Vector3(0.005f, 0.018f, 0.135f),
                    new Vector2(2.6f, 0.93f)
                );
            }
        );

    public static Mesh Pickaxe { get; } =
        Make(
            "pickaxe",
            static tool =>
            {
                Handle(tool, -0.28f, 0.5f);
                tool.Color = Iron;
                tool.Box(new Vector3(0, 0, 0.47f), new Vector3(0.045f, 0.07f, 0.06f));
                tool.Tube(
                    [new Vector3(0, 0.03f, 0.47f), new Vector3(0, 0.15f, 0.45f), new Vector3(0, 0.26f, 0.39f)],
                    [0.024f, 0.019f, 0.003f],
                    4
                );
                // Mirrors the upper spike in y; change both together.
                tool.Tube(
                    [new Vector3(0, -0.03f, 0.47f), new Vector3(0, -0.15f, 0.45f), new Vector3(0, -0.26f, 0.39f)],
                    [0.024f, 0.019f, 0.003f],
                    4
                );
            }
        );

    /// <summary>
    /// Leaves the colour of the grip set, so callers choose their own before the next shape. The
    /// grip is slightly thicker than the wood it covers; for the hatchet it runs from -0.11 to
    /// -0.02, just behind the palm.
    /// </summary>
    static void Handle(MeshBuilder tool, float from, float to)
    {
        tool.Color = Wood;
        tool.Post(new Vector3(0, 0, from), new Vector3(0, 0, to), 0.019f, 0.016f, 6);
        tool.Color = Palette.Rust * 0.6f;
        tool.Post(new Vector3(0, 0, from + 0.02f), new Vector3(0, 0, from + 0.11f), 0.022f, 0.021f, 6);
    }

    static Mesh Make(string name, Action<MeshBuilder> draw)
    {
        var builder = new MeshBuilder();
        draw(builder);
        return builder.Build(name);
    }
}
