using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Combat.Traps;
using Emberhold.Game.Model.Locations.Generation;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Locations.Scenery;

/// <summary>
/// Decor whose box or sphere collider takes its size from the view record, and which sets the record's trigger when a listed
/// character enters and clears it when one leaves.
/// </summary>
public class LocationAreaTriggerController : LocationDecorController, ITriggerReceiver
{
    public override void Init(LocationController location, LocationDecorObjectView view)
    {
        base.Init(location, view);
        SetupCollider();
        // The trigger's value is saved, but the area is always empty at load.
        if (view.TriggerId != "" && LocationModel.CheckTrigger(view.TriggerId))
            LocationModel.SetTrigger(view.TriggerId, false);
    }

    public void TriggerEntered(Collider trigger, Collider other)
    {
        if (Listed(other) is { } character)
            TriggerEnter(character);
    }

    public void TriggerExited(Collider trigger, Collider other)
    {
        if (Listed(other) is { } character)
            TriggerExit(character);
    }

    protected virtual void SetupCollider()
    {
        if (Container.Collider is SphereCollider sphere)
            sphere.Radius = View.TriggerSize.X;
        else
            ((BoxCollider)Container.Collider!).Size = View.TriggerSize;
    }

    protected virtual void TriggerEnter(CharacterModel character) => LocationModel.SetTrigger(View.TriggerId, true);

    protected virtual void TriggerExit(CharacterModel character) => LocationModel.SetTrigger(View.TriggerId, false);

    CharacterModel? Listed(Collider other) =>
        IsInitialized
        && CharacterOf(other) is { } character
        && View.TriggerAvatars.Contains(character.AvatarDescription.Id)
            ? character
            : null;
}

/// <summary>Keeps its trigger set while any listed character is in any of its boxes. Writes at most once per frame.</summary>
public sealed class LocationMultiTriggerController : LocationAreaTriggerController, IUpdate
{
    int activeColliders;
    bool lastState;

    public void Update()
    {
        if (IsInitialized && activeColliders > 0 != lastState)
            LocationModel.SetTrigger(View.TriggerId, lastState = !lastState);
    }

    protected override void SetupCollider()
    {
        foreach (var box in ((LocationMultiTriggerView)View).Colliders)
            Object.AddComponent(
                new BoxCollider
                {
                    Center = box.Center,
                    Size = box.Size,
                    IsTrigger = true,
                }
            );
    }

    protected override void TriggerEnter(CharacterModel character) => activeColliders++;

    protected override void TriggerExit(CharacterModel character) => activeColliders = Math.Max(activeColliders - 1, 0);
}

/// <summary>Hurts a listed character once each time it enters.</summary>
public sealed class LocationDamageTriggerController : LocationAreaTriggerController
{
    protected override void TriggerEnter(CharacterModel character)
    {
        if (character.IsDead)
            return;
        Location.PlaySound(View.ActivationSound, Transform);
        character.Harm(View.Damage, CharacterDamageHit.Unowned(DamageDeliveryKind.Trap, View.Id, Transform.Position));
    }

    protected override void TriggerExit(CharacterModel character) { }
}

/// <summary>Keeps characters in a state while they are inside. The trap record with the decor's id configures it.</summary>
public sealed class LocationStateActivatorController : LocationDecorController, ITriggerReceiver
{
    readonly Dictionary<Collider, CharacterModel> inside = [];
    StateActivatorDescription description = null!;

    public override void Init(LocationController location, LocationDecorObjectView view)
    {
        description = location.Manager.References.Traps.Get<StateActivatorDescription>(view.Id);
        base.Init(location, view);
        Cleanup.Add(() => inside.Keys.ToList().ForEach(Release));
    }

    public void TriggerEntered(Collider trigger, Collider other)
    {
        if (
            IsInitialized
            && CharacterOf(other) is { } character
            && description.AvatarsFilter.Contains(character.AvatarDescription.Id)
        )
            (inside[other] = character).States.Activate(description.State);
    }

    public void TriggerExited(Collider trigger, Collider other) => Release(other);

    void Release(Collider collider)
    {
        if (inside.Remove(collider, out var character))
            character.States.Deactivate(description.State);
    }
}

/// <summary>Hides objects while the record's trigger is set.</summary>
public sealed class OnOffLocationDecorController : LocationDecorController
{
    public List<SceneObject> OnOffObjects { get; init; } = [];

    public override void Init(LocationController location, LocationDecorObjectView view)
    {
        base.Init(location, view);
        FollowTrigger(view.TriggerId, state => OnOffObjects.SetActive(!state));
        OnOffObjects.SetActive(!LocationModel.CheckTrigger(view.TriggerId));
    }
}
