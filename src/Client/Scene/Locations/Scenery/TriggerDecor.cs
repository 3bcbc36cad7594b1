using Emberhold.Game.Model.Actors;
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
