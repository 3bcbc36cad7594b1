using System.Numerics;
using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;

namespace Emberhold.Art.Parts;

/// <summary>Shared wood colours and the log shape.</summary>
static class Timber
{
    public static readonly Color Bark = Color.FromHex("#5A4434");
    public static readonly Color Wood = Color.FromHex("#82603F");

    /// <summary>Freshly cut wood.</summary>
    public static readonly Color Cut = Color.FromHex("#BC9663");

    /// <summary>Adds a log with bark and growth rings on both ends.</summary>
    public static void Log(MeshBuilder builder, Vector3 from, Vector3 to, float radius)
    {
        var over = Vector3.Normalize(to - from) * 0.005f;
        builder.Color = Bark;
        builder.Post(from, to, radius, radius * 0.96f, 8);
        builder.Color = Cut;
        builder.Post(from - over, to + over, radius * 0.86f, radius * 0.83f, 8);
        builder.Color = Cut * 0.78f;
        builder.Post(from - over * 2, to + over * 2, radius * 0.42f, radius * 0.4f, 8);
    }
}
