using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Locations.Objects;

namespace Emberhold.Game.Model.Actions.Interaction;

/// <summary>
/// The approach-and-interact loop behind the use and attack buttons. Whenever the character is idle it interacts
/// with the target, whose resolvers start a walk or the real action, and it repeats while the button is held.
/// </summary>
public abstract class ObjectLocationActionBase(
    SimpleLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    ILocationObject? target
) : CharacterLocationAction<SimpleLocationActionDescription>(description, context, owner, target)
{
    // Interactions that happen even if the button was already released: the first, and the one after an approach.
    int guaranteedInteractions;

    /// <summary>The reasons why the last interaction was refused. The view shows them on completion.</summary>
    public IReasoner Reasoner { get; } = new Reasoner();

    /// <summary>True if the loop ended because the button was released.</summary>
    public bool IsReleased { get; private set; }

    /// <summary>The state that is active while the loop runs.</summary>
    protected abstract string ActionStateId { get; }

    /// <summary>The state that is active while the button is held.</summary>
    protected abstract string PressedStateId { get; }

    public override void Update(double deltaTime)
    {
        if (!IsActive(StateIds.Default))
            return;
        if (guaranteedInteractions > 0)
            guaranteedInteractions--;
        else if (!IsActive(PressedStateId))
        {
            IsReleased = true;
            Complete();
            return;
        }
        if (!Interact())
            Complete();
    }

    protected abstract bool CheckNeedToMove();

    /// <summary>Returns false if the target refuses.</summary>
    protected abstract bool Interact();

    protected override void OnInit()
    {
        Deactivate(StateIds.Auto);
        Activate(ActionStateId);
        guaranteedInteractions = CheckNeedToMove() ? 2 : 1;
        CompleteOnChange(StateIds.CancelAction);
    }

    protected override void Completed() => Deactivate(ActionStateId);
}

public sealed class UseObjectLocationAction(
    SimpleLocationActionDescription description,
    BattleContext context,
    CharacterModel owner,
    ILocationObject target
) : ObjectLocationActionBase(description, context, owner, target)
{
    protected override string ActionStateId => StateIds.Using;

    protected override string PressedStateId => StateIds.Pressed;

    protected override bool CheckNeedToMove() =>
        !Context
            .References.LocationObjectCheckers[Context.GetDescription(Target!).DistanceCheckerId]
            .Check(Context, Owner, Target, EmptyReasoner.Default);

    protected override bool Interact() => Target!.Events.CallUse(Owner, Reasoner);
}
