using Emberhold.Framework.Numbers;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Lighting;

/// <summary>Marks the point light on the same object for baking into the meshes of its room.</summary>
public sealed class CustomPointLight : Component
{
    public int RoomIndex { get; init; }

    /// <summary>The meshes in its range are rebaked on every incremental bake.</summary>
    public bool Animated { get; init; }

    /// <summary>Used when the baker runs in alternative-colour mode.</summary>
    public Color ColorAlt { get; init; } = new(1, 0, 0);

    /// <summary>Set it after a change, to rebake the light's meshes.</summary>
    public bool IsDirty { get; set; }

    public PointLight Light => GetComponent<PointLight>()!;

    public bool On => Light.Enabled;

    public void Switch(bool on) => (Light.Enabled, IsDirty) = (on, true);
}
