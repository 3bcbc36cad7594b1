using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Locations.Objects;

namespace Emberhold.Game.Model.Actions;

/// <summary>Completes as soon as it starts. Any visible effect belongs to its view.</summary>
public sealed class SimpleLocationAction(
    SimpleLocationActionDescription description,
    BattleContext context,
    ILocationObject owner,
    ILocationObject? target
) : LocationObjectAction<SimpleLocationActionDescription>(description, context, owner, target)
{
    protected override void OnStart() => Complete();
}

/// <summary>An instant action that turns the character to its target. The character is busy only during Init and Start.</summary>
public sealed class SimpleCharacterLocationAction(
    SimpleLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    ILocationObject? target
) : CharacterLocationAction<SimpleLocationActionDescription>(description, context, owner, target)
{
    public CharacterModel OwnerCharacter => Character;

    protected override void OnInit()
    {
        Deactivate(StateIds.Default);
        Activate(StateIds.Busy);
        FaceTarget();
        Deactivate(StateIds.Stealth);
    }

    protected override void OnStart() => Complete();

    protected override void Completed()
    {
        Activate(StateIds.Default);
        Deactivate(StateIds.Busy);
    }
}
