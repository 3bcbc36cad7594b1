using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Players;

namespace Emberhold.Game.Model.Actions;

/// <summary>An action whose owner is a character.</summary>
public abstract class CharacterLocationAction<TDescription>(
    TDescription description,
    BattleContext context,
    CharacterModel owner,
    ILocationObject? target
) : LocationObjectAction<TDescription>(description, context, owner, target), ICharacterLocationAction
    where TDescription : LocationActionDescriptionBase
{
    public CharacterModel Character => (CharacterModel)Owner;

    public virtual ILocationObject? WorkTarget => null;

    /// <summary>True if the owner is the local player's character.</summary>
    public bool IsPlayer { get; } = owner == context.Player.Character;

    protected bool IsActive(string stateId) => Character.States[stateId].Activated;

    protected void Activate(params ReadOnlySpan<string> stateIds)
    {
        foreach (var id in stateIds)
            Character.States.Activate(id);
    }

    protected void Deactivate(params ReadOnlySpan<string> stateIds)
    {
        foreach (var id in stateIds)
            Character.States.Deactivate(id);
    }

    /// <summary>Completes the action on the next change of any of the states.</summary>
    protected void CompleteOnChange(params ReadOnlySpan<string> stateIds)
    {
        foreach (var id in stateIds)
            Observe(Character.States[id], Complete);
    }

    protected void CompleteIf(bool condition)
    {
        if (condition)
            Complete();
    }

    /// <summary>
    /// Calls the handler on every blow, shot or trap that hits the character, until the action completes. Cold, hunger, poison
    /// and loss of blood are no hits.
    /// </summary>
    protected void ObserveHits(Action handler)
    {
        CharacterModelHitHandler onHit = (character, _, _, _, _, _) =>
        {
            if (character.LastAilment is null)
                handler();
        };
        Character.OnHit += onHit;
        UnsubscribeLater(() => Character.OnHit -= onHit);
    }

    /// <summary>Calls the handler when a perk is put into either of the player's slots, until the action completes.</summary>
    protected void ObservePerkChanges(Action handler)
    {
        Action<PlayerPerkSlot, string> onSet = (_, _) => handler();
        foreach (var slot in (PlayerPerkSlot[])[Context.Player.PerkSlots.Left, Context.Player.PerkSlots.Right])
        {
            slot.Set += onSet;
            UnsubscribeLater(() => slot.Set -= onSet);
        }
    }

    /// <summary>Turns the character towards the target, if there is one.</summary>
    protected void FaceTarget()
    {
        if (Target is not null)
            Character.Face(Target.GetPosition());
    }
}
