using Emberhold.Platform.Drawing;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Unused;

/// <summary>Hides its renderers, such as a roof, while any collider is inside its trigger.</summary>
public sealed class SyncHideTop : Component, IStart, ITriggerReceiver, ITriggerStay
{
    List<MeshRenderer> renderers = [];

    public void Start() => renderers = Object.GetComponentsInChildren<MeshRenderer>();

    public void TriggerEntered(Collider trigger, Collider other) { }

    public void TriggerStayed(Collider trigger, Collider other) => SetVisible(false);

    /// <summary>A collider that is still inside hides it again in the next physics step.</summary>
    public void TriggerExited(Collider trigger, Collider other) => SetVisible(true);

    void SetVisible(bool visible)
    {
        foreach (var renderer in renderers)
            if (renderer.Exists())
                renderer.Enabled = visible;
    }
}
