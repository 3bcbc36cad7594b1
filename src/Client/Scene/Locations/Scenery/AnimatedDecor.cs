/*
 * Swaps scenery from its intact renderers to its broken ones when a character enters the trigger.
 * The decor that holds the component hands over the location through Init, and the first Break
 * sets IsBroken, on which the look depends.
 */
using Emberhold.Client.Scene.Effects;
using Emberhold.Client.Scene.Locations.Objects;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Locations.Scenery;

/// <summary>Breaks once, when a character steps on it. It is intact again on the next visit.</summary>
public sealed class DecorDestruction : Component, ITriggerReceiver, ILocationPart
{
    /// <summary>
    /// Null until Init has run; a Break before that still changes the look but plays no location
    /// sound.
    /// </summary>
    LocationController? location;

    public required Collider TriggerCollider { get; init; }

    public List<Renderer> Renderers { get; init; } = [];

    public List<Renderer> RenderersBroken { get; init; } = [];

    public SfxInstanceController? BreakSfx { get; init; }

    public string BreakSound { get; init; } = "";

    public bool IsBroken { get; private set; }

    public void Init(LocationController location) => this.location = location;

    public void TriggerEntered(Collider trigger, Collider other)
    {
        // Triggers notice every layer, including the ground and the player's target search.
        if (SceneObjectController.CharacterOf(other) is not null)
            Break();
    }

    public void TriggerExited(Collider trigger, Collider other) { }

    public void Break()
    {
        if (IsBroken)
            return;
        // Must be set before Show, which reads it to choose the visible list.
        IsBroken = true;
        Show();
        BreakSfx?.Play();
        // Stops later contacts at the collider; the check above covers direct calls to Break.
        TriggerCollider.Enabled = false;
        location?.PlaySound(BreakSound, Transform);
    }

    protected override void OnAwake() => Show();

    void Show()
    {
        Renderers.ForEach(renderer => renderer.Enabled = !IsBroken);
        RenderersBroken.ForEach(renderer => renderer.Enabled = IsBroken);
    }
}
