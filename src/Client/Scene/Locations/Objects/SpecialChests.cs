/*
 * Adapts the basic chest to animated opening, timed unlocking, visible locks and loot found by a
 * pet. The variants override Init, SetOpen or SetPosition and call the base version where they
 * still need its work. In the timed chest, the start trigger begins a progress bar and a looping
 * drill sound, and the end trigger asks the model to unlock. The model's unlock event then opens
 * the chest and clears the progress, which a withdrawn start trigger or the guarded character's
 * death also does.
 */
using System.Collections;
using System.Numerics;
using Emberhold.Client.Common.Pools;
using Emberhold.Client.Common.Sounds;
using Emberhold.Client.Scene.Locations.Lying;
using Emberhold.Client.Scene.Markers;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Locations.Loot;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Locations.Objects;

public sealed class EventChestContainer : LocationChestContainer
{
    public Animator Animator { get; set; } = null!;
}

public class AnimatedChestController : LocationChestController
{
    protected Animator Animator => ((EventChestContainer)Container).Animator;

    /// <summary>
    /// Does not call the base version, so the animator alone shows the opening.
    /// </summary>
    public override void SetOpen(bool fromInit) => Animator.SetTrigger("Opened");
}

/// <summary>A chest that unlocks over time between two location triggers, as long as the guarded character lives.</summary>
public sealed class EventChestController : AnimatedChestController
{
    const string GuardedAvatarId = "wave_event_2_main_npc";
    const double DrillSoundLength = 9.822;

    LootChestProgressBarController? progressBar;
    IResource? health;
    ISoundUnit? drill;

    public override bool CheckUse => base.CheckUse && LootModel.UnlockModel.IsUnlocked;

    public override void Init(LocationController location, LootObjectModel loot)
    {
        base.Init(location, loot);
        var unlock = loot.UnlockModel.Description;
        FollowTrigger(unlock.UnlockStartTriggerId, OnStartTrigger);
        FollowTrigger(unlock.UnlockEndTriggerId, OnEndTrigger);
        // Registered after base.Init, which has already posed a chest that was unlocked from the
        // start.
        FollowUnlock(OnUnlockChanged);
        // Added reports only later arrivals, so the characters already present are passed through
        // the same handler first.
        foreach (var character in LocationModel.Characters)
            OnCharacterAdded(character);
        LocationModel.Characters.Added += OnCharacterAdded;
        UntilDisposed.Add(() =>
        {
            LocationModel.Characters.Added -= OnCharacterAdded;
            health?.AmountChanged -= OnHealthChanged;
            ClearProgress();
        });
    }

    public override void SetOpen(bool fromInit) => Animator.SetTrigger(fromInit ? "Opened" : "Open");

    void OnCharacterAdded(CharacterModel character)
    {
        if (character.AvatarDescription.Id != GuardedAvatarId)
            return;
        // Drops the previous subscription, so that only the latest matching character's health can
        // stop the unlocking.
        health?.AmountChanged -= OnHealthChanged;
        health = character.Stats[StatIds.Health];
        health.AmountChanged += OnHealthChanged;
    }

    void OnHealthChanged(IResource resource, double oldAmount, double amount)
    {
        // Without the progress check, a death while nothing is running would still reset the
        // animator.
        if (amount <= 0 && progressBar is not null)
            ClearProgress();
    }

    void OnStartTrigger(bool started)
    {
        if (!started)
            ClearProgress();
        else if (progressBar is null)
            StartProgress();
    }

    void OnEndTrigger(bool ended)
    {
        // Only asks the model. The visible opening waits for OnUnlockChanged, so a refused unlock
        // leaves the chest closed.
        if (ended)
            Unlock();
    }

    void OnUnlockChanged(bool unlocked)
    {
        if (!unlocked)
            return;
        SetOpen(fromInit: false);
        ClearProgress();
        var sounds = Location.Manager.References.LootObjectViews[LootModel.Id].UnlockSounds;
        Location.PlaySound(sounds.ElementAtOrDefault(LootModel.TemplateIndex) ?? "");
    }

    void StartProgress()
    {
        var context = Location.BattleContext;
        Animator.SetTrigger("Unlock");
        progressBar = Location.Manager.CacheManager.Take<LootChestProgressBarController>(
            CacheType.Object,
            LootChestProgressBarController.PoolKey
        );
        // A bar that released itself could already belong to another user when this chest disposes it.
        progressBar.IsAutoDispose = false;
        progressBar.Init(context.PlayClock, Location.Host.LocationCamera);
        progressBar.Show(
            Transform,
            LootModel.UnlockModel.Description.UnlockDuration.Generate(context.Player),
            1,
            new Vector3(0, 160, 0)
        );
        StartRoutine(LoopDrillSound());
    }

    void ClearProgress()
    {
        // The sound loop has to end before the drill is stopped, or it could start another sound.
        // Setting both fields to null lets a later start trigger begin again.
        StopRoutines();
        drill?.Stop();
        progressBar?.Dispose();
        (drill, progressBar) = (null, null);
        Animator.SetTrigger("Reset");
    }

    IEnumerator LoopDrillSound()
    {
        // Has no exit of its own and runs until StopRoutines. An unlock of 25 seconds starts the
        // sound at about 0, 9.8 and 19.6 seconds.
        while (true)
        {
            drill?.Stop();
            drill = Location.PlaySound("sounds_tools_drill", Transform);
            yield return Wait.Seconds(DrillSoundLength);
        }
    }
}

public sealed class PerkLockedLocationChestContainer : LocationChestContainer, ILocationDataItemContainer<sbyte>
{
    public LockerObjectContainer Locker { get; set; } = null!;

    public void InitValue(sbyte lockType) => Locker.InitType(lockType);
}

/// <summary>A chest with a visible lock, whose type comes from a location data item.</summary>
public sealed class PerkLockedLocationChestController : LocationChestController
{
    LockerObjectContainer Locker => ((PerkLockedLocationChestContainer)Container).Locker;

    public override void Init(LocationController location, LootObjectModel loot)
    {
        base.Init(location, loot);
        // Sets the lock's state directly. For an unlocked chest, base.Init has already called
        // SetOpen with fromInit true, which leaves the lock alone.
        Locker.InitState(loot.UnlockModel.IsUnlocked);
    }

    public override void SetOpen(bool fromInit)
    {
        base.SetOpen(fromInit);
        if (!fromInit)
            Locker.UpdateState(Location, open: true);
    }
}

public sealed class PetLocationChestContainer : LocationChestContainer
{
    public List<Transform> Waypoints { get; } = [];
}

/// <summary>Loot that a pet digs up after walking along waypoints.</summary>
public class PetLocationChestController : LocationChestController
{
    public override string ControllerTag => "pet_loot";

    public override void SetPosition(Vector3 position, Quaternion rotation, Vector3 scale)
    {
        base.SetPosition(position, rotation, scale);
        // Follows the base call, so that the model gets the waypoints once the chest has been
        // placed.
        LootModel.SetWaypoints(((PetLocationChestContainer)Container).Waypoints);
    }
}
