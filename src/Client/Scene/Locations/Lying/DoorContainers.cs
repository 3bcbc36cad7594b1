using Emberhold.Client.Common.Sounds;
using Emberhold.Client.Common.Tweens;
using Emberhold.Client.Scene.Effects;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Locations.Lying;

/// <summary>A container that animates while the player uses it.</summary>
public interface IUseFeedbackContainer
{
    void PlayFeedback();

    void StopFeedback();
}

/// <summary>A container with parts for an open and a closed state.</summary>
public abstract class TwoStateContainer : LyingObjectContainer, ILyingObjectTriggerContainer
{
    public Animator? Animator { get; set; }

    public List<SceneObject> OpennedObjects { get; } = [];

    public List<SceneObject> ClosedObjects { get; } = [];

    public bool IsOpen { get; private set; }

    public abstract void InitTrigger(bool state);

    public abstract void UpdateTrigger(bool state);

    protected void SetOpened(bool opened)
    {
        IsOpen = opened;
        ClosedObjects.SetActive(!opened);
        OpennedObjects.SetActive(opened);
    }
}

/// <summary>A door that animates only when it opens. An animator takes precedence over the tween.</summary>
public class SimpleDoorContainer : TwoStateContainer
{
    ISoundUnit? sound;

    public TweenVector3Animation? TweenAnimation { get; set; }

    public string OpenSound { get; init; } = "sounds_builder_door_open";

    public string CloseSound { get; init; } = "sounds_builder_door_close";

    public string AnimatorTriggerOpen { get; init; } = "open";

    public string AnimatorTriggerOpened { get; init; } = "opened";

    public override void InitTrigger(bool state) => Show(state, immediately: true);

    public override void UpdateTrigger(bool state)
    {
        if (state == IsOpen)
            return;
        Show(state, immediately: false);
        PlaySound(state ? OpenSound : CloseSound);
    }

    protected virtual void CloseAnimation(bool immediately) { }

    protected void PlaySound(string id)
    {
        sound?.Stop();
        sound = Location.PlaySound(id, Transform);
    }

    protected override void OnDestroyed() => sound?.Stop();

    void Show(bool open, bool immediately)
    {
        SetOpened(open);
        if (!open)
            CloseAnimation(immediately);
        else if (Animator is not null)
            Animator.SetTrigger(immediately ? AnimatorTriggerOpened : AnimatorTriggerOpen);
        else
            TweenAnimation?.PlayTowards(end: true, immediately);
    }
}

public sealed class OpenCloseDoorContainer : SimpleDoorContainer
{
    protected override void CloseAnimation(bool immediately)
    {
        if (Animator is not null)
            Animator.SetTrigger(immediately ? "closed" : "close");
        else
            TweenAnimation?.PlayTowards(end: false, immediately);
    }
}

/// <summary>A door with a lock type. Without a locker it accepts the type and shows nothing of it.</summary>
public sealed class PerkLockedDoorContainer : SimpleDoorContainer, ILocationDataItemContainer<sbyte>
{
    public LockerObjectContainer? Locker { get; set; }

    public void InitValue(sbyte lockType) => Locker?.InitType(lockType);

    public override void InitTrigger(bool state)
    {
        base.InitTrigger(state);
        Locker?.InitState(state);
    }

    public override void UpdateTrigger(bool state)
    {
        base.UpdateTrigger(state);
        Locker?.UpdateState(Location, state);
    }
}

/// <summary>A barricade that shakes when hit and breaks when its trigger is set.</summary>
public sealed class DestoyableDoorContainer : TwoStateContainer, ILocationDataItemContainer<int>
{
    public string SfxDestroyId { get; init; } = "";

    public string DestroySound { get; init; } = "sounds_destroy_wood_stone_metal";

    /// <summary>Seconds between the break and the swap of parts.</summary>
    public float DelayTime { get; init; }

    public override void InitTrigger(bool state)
    {
        SetOpened(state);
        if (state)
            Animator?.SetTrigger("opened");
    }

    public override void UpdateTrigger(bool state)
    {
        if (state == IsOpen)
            return;
        this.After(DelayTime, () => SetOpened(state));
        if (!state)
            return;
        Animator?.SetTrigger("open");
        SfxDissolveController.Create(SfxDestroyId, Transform, explode: true);
        Location.PlaySound(DestroySound);
    }

    public void UpdateValue(int oldHealth, int health)
    {
        if (health > 0)
            Animator?.SetTrigger("hit");
    }
}

/// <param name="Key">The lock type in the location's data item.</param>
/// <param name="Sound">Played when the lock opens.</param>
/// <param name="AnimatedTemplate">Has a clip player that plays when the lock opens.</param>
public sealed record LockerType(
    int Key,
    string Sound,
    Mesh? OpenMesh,
    Mesh? ClosedMesh,
    Template? AnimatedTemplate = null
);

/// <summary>The lock on a door or chest. It appears once both its type and its state are known.</summary>
public sealed class LockerObjectContainer : Component
{
    LockerType? type;
    bool? isOpen;
    ClipPlayer? animation;

    public MeshRenderer? MeshFilter { get; init; }

    public List<LockerType> Lockers { get; init; } = [];

    public void InitType(int lockType)
    {
        type = Lockers.FindLast(locker => locker.Key == lockType);
        CompleteSetup();
    }

    public void InitState(bool open)
    {
        isOpen = open;
        CompleteSetup();
    }

    public void UpdateState(LocationController location, bool open)
    {
        if (isOpen == open)
            return;
        isOpen = open;
        Show(open);
        if (open && type is not null)
            location.PlaySound(type.Sound);
    }

    void CompleteSetup()
    {
        if (type is null || isOpen is not { } open)
            return;
        animation ??= type.AnimatedTemplate?.Create<ClipPlayer>(Object);
        Show(open);
    }

    void Show(bool open)
    {
        MeshFilter?.Mesh = open ? type?.OpenMesh : type?.ClosedMesh;
        if (open)
            animation?.Play();
    }
}
