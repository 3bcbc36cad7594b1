using Emberhold.Framework.Diagnostics;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Unused;

/// <summary>Sets the draw order of a transparent renderer whenever this component is enabled.</summary>
public sealed class SortingLayerController : Component
{
    const int OrdersPerLayer = 1 << 16;

    // In draw order.
    static readonly string[] Layers = ["Default", "Effects"];

    public required Renderer Renderer { get; init; }

    /// <summary>"Default" or "Effects". A later layer draws over every order of an earlier one.</summary>
    public string SortingLayer { get; set; } = Layers[0];

    public short SortingOrder { get; set; }

    protected override void OnEnabled()
    {
        var layer = Array.IndexOf(Layers, SortingLayer);
        if (layer < 0)
            Log.Warning($"Unknown sorting layer '{SortingLayer}' on {Object.Name}");
        Renderer.Order = Math.Max(layer, 0) * OrdersPerLayer + SortingOrder;
    }
}
