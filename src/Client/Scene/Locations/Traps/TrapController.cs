/*
 * Gives traps their common frame: finding the affected character, dealing damage, and running
 * particles, objects and sound. Trigger events pass through Affected, which drops colliders that
 * are not a relevant character, and then reach the subclass as TriggerEnter or TriggerExit.
 * StartWork and StopWork drive a WorkEffects together with the routine that repeats its sound.
 * Init must run first, since Location, Description and Player are unusable before it.
 */
using System.Collections;
using Emberhold.Client.Common;
using Emberhold.Client.Common.Sounds;
using Emberhold.Client.Scene.Locations.Objects;
using Emberhold.Client.Scene.Locations.Scenery;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Combat.Traps;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Locations.Traps;

/// <summary>The particles and sound of a trap or trigger at work.</summary>
public sealed class WorkEffects
{
    public List<Particles> WorkEmitters { get; init; } = [];

    /// <summary>Active only while it works.</summary>
    public List<SceneObject> WorkObjects { get; init; } = [];

    public string SoundEffect { get; init; } = "";

    /// <summary>
    /// The sound played last, kept so that a replay can cut it off and Stop can fade it out.
    /// </summary>
    ISoundUnit? sound;

    /// <summary>Restarts the sound if it is already playing.</summary>
    public void Start(LocationController location, Transform source)
    {
        WorkEmitters.ForEach(static emitter => emitter.Play());
        WorkObjects.SetActive(true);
        PlaySound(location, source);
    }

    /// <summary>A routine that plays the sound again after each of its configured lengths. A sound without one must loop by itself.</summary>
    public IEnumerator RepeatSound(LocationController location, Transform source)
    {
        // A sound without a view record counts as length 0, which ends the routine at once.
        var length = location.Manager.References.AudioViews.GetValueOrDefault(SoundEffect)?.Length ?? 0;
        while (length > 0)
        {
            // The wait comes first because Start has already played the sound once. With a length
            // of 4, the replays come 4, 8 and 12 seconds later.
            yield return Wait.Seconds(length);
            PlaySound(location, source);
        }
    }

    public void Stop()
    {
        WorkEmitters.ForEach(static emitter => emitter.Stop());
        WorkObjects.SetActive(false);
        sound?.Stop(fadeTime: 0.3f);
        sound = null;
    }

    void PlaySound(LocationController location, Transform source)
    {
        sound?.Stop();
        sound = location.PlaySound(SoundEffect, source);
    }
}

/// <summary>A trap inside a decor template, with a trigger collider on its object. It ignores everything until its decor initialises it.</summary>
public abstract class TrapController<TDescription> : ControllerBase, ILocationPart, ITriggerReceiver
    where TDescription : TrapDescription
{
    Routine? soundRoutine;

    /// <summary>The record in "traps", which also names the source of the damage.</summary>
    public required string TrapId { get; init; }

    public WorkEffects Effects { get; init; } = new();

    protected LocationController Location { get; private set; } = null!;

    protected TDescription Description { get; private set; } = null!;

    protected Player Player => Location.BattleContext.Player;

    public virtual void Init(LocationController location)
    {
        (Location, Description) = (location, location.Manager.References.Traps.Get<TDescription>(TrapId));
        // Called only once both properties are set, because trigger handling relies on them as
        // soon as the controller counts as initialised.
        CallInited();
    }

    protected override void OnDispose()
    {
        // Stopping the effects alone would not be enough: a running RepeatSound would play the
        // sound again after its next wait.
        StopRoutines();
        Effects.Stop();
    }

    public void TriggerEntered(Collider trigger, Collider other)
    {
        if (Affected(other) is { } character)
            TriggerEnter(character);
    }

    public void TriggerExited(Collider trigger, Collider other)
    {
        if (Affected(other) is { } character)
            TriggerExit(character);
    }

    /// <summary>
    /// Pair each call with StopWork. A second call in a row would overwrite soundRoutine, and
    /// StopWork could then no longer stop the first routine.
    /// </summary>
    protected void StartWork()
    {
        Effects.Start(Location, Transform);
        soundRoutine = StartRoutine(Effects.RepeatSound(Location, Transform));
    }

    protected void StopWork()
    {
        soundRoutine?.Stop();
        Effects.Stop();
    }

    /// <summary>
    /// Decides for both entering and leaving who concerns the trap. By default that is only the
    /// player's character; an override can admit others.
    /// </summary>
    protected virtual bool Affects(CharacterModel character) => character == Player.Character;

    protected abstract void TriggerEnter(CharacterModel character);

    protected virtual void TriggerExit(CharacterModel character) { }

    /// <summary>
    /// The amount is generated anew for each hit. The dead are skipped, so callers need not check
    /// first.
    /// </summary>
    protected void CharacterReceiveDamage(CharacterModel character)
    {
        if (!character.IsDead)
            character.Harm(
                Description.Damage.Generate(Location.LocationModel, Location.BattleContext.CreateArguments()).ToInt(),
                CharacterDamageHit.Unowned(DamageDeliveryKind.Trap, TrapId, Transform.Position)
            );
    }

    /// <summary>
    /// The order of the tests matters: Affects may read Player, which goes through Location and
    /// would fail on null before Init.
    /// </summary>
    CharacterModel? Affected(Collider other) =>
        InitedController && SceneObjectController.CharacterOf(other) is { } character && Affects(character)
            ? character
            : null;
}
