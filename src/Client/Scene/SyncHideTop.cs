using Emberhold.Platform.Drawing;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene;

/// <summary>Hides what it belongs to while somebody stands in its trigger: a roof over the player's head.</summary>
public sealed class SyncHideTop : Component, IStart, ITriggerReceiver, ITriggerStay
{
    List<MeshRenderer> renderers = [];

    public void Start() => renderers = Object.GetComponentsInChildren<MeshRenderer>();

    public void TriggerEntered(Collider trigger, Collider other) { }

    public void TriggerStayed(Collider trigger, Collider other) => Show(false);

    /// <summary>Whoever is still inside hides it again in the next step.</summary>
    public void TriggerExited(Collider trigger, Collider other) => Show(true);

    void Show(bool shown)
    {
        foreach (var renderer in renderers)
            if (renderer.Exists())
                renderer.Enabled = shown;
    }
}
