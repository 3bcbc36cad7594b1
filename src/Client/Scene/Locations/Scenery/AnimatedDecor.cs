using System.Collections;
using Emberhold.Client.Scene.Effects;
using Emberhold.Client.Scene.Locations.Objects;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Model.Locations.Generation;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Model.Rules.Amounts;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Locations.Scenery;

/// <summary>Additive fog that fades to black, and so vanishes, once the requirement "witch_zombie_kill" is met.</summary>
public sealed class ToxicFogController : LocationDecorController
{
    const float FadeSeconds = 10;

    bool isFading;

    public required Renderer FogRenderer { get; init; }

    public override void Init(LocationController location, LocationDecorObjectView view)
    {
        base.Init(location, view);
        var observer = location
            .Manager.References.Requirements["witch_zombie_kill"]
            .Observe(location.BattleContext.Player);
        observer.Attach();
        observer.Completed += _ => Fade(0);
        Cleanup.Add(observer.Detach);
        if (observer.Check())
            Fade(1);
    }

    void Fade(float from)
    {
        if (!isFading)
            StartRoutine(Run());

        IEnumerator Run()
        {
            isFading = true;
            for (var t = from; t < 1; t += World.Time.Delta / FadeSeconds)
            {
                FogRenderer.Tint = Color.Lerp(Color.White, Color.Black, t);
                yield return null;
            }
            FogRenderer.Tint = Color.Black;
        }
    }
}

/// <summary>Plays one of several animations at random intervals.</summary>
public sealed class RandomAnimatedDecorController : LocationDecorController, IStart
{
    static readonly int ActionIndex = TextHash.Of("ActionIndex");

    public required Animator Animator { get; init; }

    /// <summary>Seconds.</summary>
    public Between TimeBetweenAnimations { get; init; } = (5, 10);

    public int AnimationsCount { get; init; } = 3;

    public void Start() => StartRoutine(Animate());

    IEnumerator Animate()
    {
        while (true)
        {
            yield return Wait.Seconds(TimeBetweenAnimations.Sample());
            Animator.SetInt(ActionIndex, RandomSource.Cosmetic.Range(0, AnimationsCount));
            Animator.SetTrigger("Action");
        }
    }
}

/// <summary>Breaks once, when a character steps on it. It is intact again on the next visit.</summary>
public sealed class DecorDestruction : Component, ITriggerReceiver, ILocationPart
{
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
        IsBroken = true;
        Show();
        BreakSfx?.Play();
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
