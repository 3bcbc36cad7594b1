using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Art.Campfires;

public static class CampfireMeshes
{
    static readonly Color Charred = Color.FromHex("#2A211D");
    static readonly Color CutWood = Color.FromHex("#B08D5C");

    /// <summary>Stones in a ring on ash.</summary>
    public static Mesh Hearth()
    {
        var builder = new MeshBuilder { Color = Color.FromHex("#3B3633") };
        builder.Lathe([new(0.75f, 0), new(0.62f, 0.05f), new(0, 0.07f)], 10, capped: false);
        builder.Color = Palette.Stone * 0.85f;
        for (var i = 0; i < 9; i++)
        {
            var way = Angles.Direction(i * 40 + (i % 3) * 4);
            builder.Rock(way * 0.72f + new Vector3(0, 0.08f, 0), new Vector3(0.36f, 0.28f, 0.3f), 20 + i, detail: 0);
        }
        return builder.Build("hearth");
    }

    /// <summary>Logs that lean on each other, black where they burn.</summary>
    public static Mesh Logs()
    {
        var builder = new MeshBuilder();
        for (var i = 0; i < 6; i++)
        {
            var way = Angles.Direction(i * 60 + 12);
            var (foot, top) = (way * 0.46f + new Vector3(0, 0.06f, 0), way * 0.04f + new Vector3(0, 0.62f, 0));
            builder.Color = Color.FromHex("#5A4434");
            builder.Post(foot, top, 0.075f, 0.055f, 6);
        }
        builder.Paint(
            (at, normal, color) =>
                normal.Y < -0.5f && at.Y < 0.2f
                    ? CutWood
                    : Color.Lerp(color, Charred, Math.Clamp((at.Y - 0.1f) * 2.2f, 0, 1))
        );
        return builder.Build("burning logs");
    }

    /// <summary>Felled and stripped: to sit on.</summary>
    public static Mesh Seat()
    {
        var builder = new MeshBuilder { Color = Color.FromHex("#5A4434") };
        builder.Post(new Vector3(-1.1f, 0.22f, 0), new Vector3(1.1f, 0.24f, 0.05f), 0.24f, 0.21f, 8);
        builder.Paint((_, normal, color) => MathF.Abs(normal.X) > 0.9f ? CutWood : color * (0.9f + normal.Y * 0.15f));
        return builder.Build("log to sit on");
    }
}
