/*
 * Switches a lamp with a location trigger. Init applies the current state and then follows
 * changes; both go through Apply, which handles inversion, to the virtual SetLight, where
 * subclasses decide what being lit means.
 */
using Emberhold.Client.Common;
using Emberhold.Client.Scene.Lighting;
using Emberhold.Client.Scene.Locations.Scenery;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Locations.Triggers;

/// <summary>A lamp inside a decor template that follows a location trigger. Without a trigger id it is always on.</summary>
public class LightTriggerController : ControllerBase, ILocationPart
{
    public string Trigger { get; init; } = "";

    public bool InvertTrigger { get; init; }

    /// <summary>Seconds until it switches itself off; 0 for never.</summary>
    public float LifeTime { get; init; }

    public CustomPointLight? CustomPointLight { get; init; }

    public void Init(LocationController location)
    {
        // An empty id counts as a set trigger.
        Apply(Trigger == "" || location.LocationModel.CheckTrigger(Trigger));
        UntilDisposed.FollowTrigger(location.LocationModel, Trigger, Apply);
    }

    protected override void OnDispose() => StopRoutines();

    protected virtual void SetLight(bool on)
    {
        // Cancels a pending switch-off, so relighting grants a full LifeTime: with 10 seconds, a
        // lamp relit after 8 goes out at 18.
        StopRoutines();
        CustomPointLight?.Switch(on);
        if (on && LifeTime > 0)
            this.After(LifeTime, () => SetLight(false));
    }

    /// <summary>
    /// Inequality acts as an exclusive or: with InvertTrigger, a set trigger turns the lamp off and
    /// an unset one turns it on.
    /// </summary>
    void Apply(bool state) => SetLight(state != InvertTrigger);
}

/// <summary>A rotating beacon.</summary>
public sealed class AlarmLightTriggerController : LightTriggerController
{
    public ClipPlayer? AlarmAnimation { get; init; }

    public List<SceneObject> Projections { get; init; } = [];

    public Material? AlertEmissionMaterial { get; init; }

    /// <summary>
    /// Replaces the base version without calling it, so only the members of this class are driven.
    /// A clip that is already playing is left to run on.
    /// </summary>
    protected override void SetLight(bool on)
    {
        if (!on)
            AlarmAnimation?.Stop();
        else if (AlarmAnimation is { IsPlaying: false })
            AlarmAnimation.Play();
        AlertEmissionMaterial?.Glow = on ? 1 : 0;
        Projections.SetActive(on);
    }
}
