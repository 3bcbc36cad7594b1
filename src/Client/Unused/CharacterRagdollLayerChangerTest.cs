using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Unused;

/// <summary>Developer tool: moves the active objects of a body from one layer to another, once each time it is asked.</summary>
public sealed class CharacterRagdollLayerChangerTest : Component, IUpdate
{
    public int FromLayer { get; set; } = Layers.Ragdoll;

    public int ToLayer { get; set; } = Layers.EnemyRagdoll;

    public bool ChangeLayer { get; set; }

    public void Update()
    {
        if (ChangeLayer)
            Change(Object);
        ChangeLayer = false;
    }

    void Change(SceneObject part)
    {
        if (!part.Active)
            return;
        if (part.Layer == FromLayer)
            part.Layer = ToLayer;
        foreach (var child in part.Children)
            Change(child);
    }
}
