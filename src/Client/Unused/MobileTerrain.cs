using Emberhold.Framework.Numbers;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Unused;

/// <summary>Settings for scattering the world map's grass with <see cref="MeshGenerator"/>.</summary>
public sealed class MobileTerrain : Component
{
    /// <summary>The ground that the grass stands on.</summary>
    public Collider? MaskCollider { get; set; }

    public bool Clusters { get; set; }

    public bool ShowClusters { get; set; }

    public int ClusterSize { get; set; } = 15;

    public Vector2Int WorldSize { get; set; } = new(1, 1);

    public Vector2Int WorldOffset { get; set; }

    /// <summary>Storage for the generated grass.</summary>
    public string AssetPath { get; set; } = "Prefabs/GlobalMapScreen/Grass";

    public List<GrassData> GrassTemplates { get; set; } = [];
}
