using Emberhold.Client.Scene.Actors;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actions;
using Emberhold.Game.Model.Actions.Views;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Combat.Abilities;

namespace Emberhold.Client.Scene.Actions;

/// <summary>Shows how the target of an action takes it.</summary>
public abstract class ReactionLocationActionView<TAction>
    : LocationActionView<TAction, ReactionLocationActionViewDescription>
    where TAction : ILocationAction
{
    protected abstract CharacterModel Target { get; }

    protected CharacterController? TargetView => BattleController.Characters.GetValueOrDefault(Target);

    protected void Animate()
    {
        var record = ViewDescription;
        if (!record.RunAnimation)
            return;
        Target.CallAnimation(record.AnimationHash, record.AnimationIndex, record.Sound, record.Fx);
        UntilEnd.Add(() => TargetView?.AnimatorController.StopActionStance());
    }
}

public sealed class StunCharacterLocationActionView : ReactionLocationActionView<StunCharacterLocationAction>
{
    protected override CharacterModel Target => Action.Target;

    protected override void OnInit() => Animate();
}

/// <summary>Moves the pushed character with its mover, so that walls stop it.</summary>
public sealed class PushCharacterLocationActionView : ReactionLocationActionView<PushCharacterLocationAction>
{
    const double AnimationDelay = 0.1;

    double elapsed;
    bool isAnimated;

    protected override CharacterModel Target => Action.Target;

    protected override void OnInit()
    {
        if (ViewDescription.RunAnimation)
            TargetView?.AnimatorController.StopActionStance();
        ObserveUpdate(Push);
    }

    void Push(double seconds)
    {
        TargetView?.Move(Action.Shift / (float)seconds);
        elapsed += seconds;
        if (isAnimated || elapsed <= AnimationDelay)
            return;
        isAnimated = true;
        Animate();
    }
}

sealed class ReactionViewTypes : TypeTable<ILocationActionView, LocationActionViewDescriptionBase>
{
    public ReactionViewTypes()
    {
        Add<StunCharacterLocationActionView>("stun_character");
        Add<PushCharacterLocationActionView>("push_character");
    }
}
