using Emberhold.Client.App;
using Emberhold.Client.Scene.Actors;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actions;
using Emberhold.Game.Model.Actions.Views;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Combat.Abilities;

namespace Emberhold.Client.Scene.Actions;

/// <summary>Shows how the target of an action takes it.</summary>
public abstract class ReactionLocationActionView<TAction>(
    GameManager manager,
    BattleController battleController,
    TAction action,
    CharacterModel target
) : LocationActionView<TAction, ReactionLocationActionViewDescription>(manager, battleController, action)
    where TAction : ILocationAction
{
    protected CharacterController? TargetView => BattleController.Characters.GetValueOrDefault(target);

    protected override void OnInit()
    {
        var record = ViewDescription;
        if (!record.RunAnimation)
            return;
        target.CallAnimation(record.AnimationHash, record.AnimationIndex, record.Sound, record.Fx);
        UntilEnd.Add(() => TargetView?.AnimatorController.StopActionStance());
    }
}

public sealed class StunCharacterLocationActionView(
    GameManager manager,
    BattleController battleController,
    StunCharacterLocationAction action
) : ReactionLocationActionView<StunCharacterLocationAction>(manager, battleController, action, action.Target);

/// <summary>Moves the pushed character with its mover, so that walls stop it.</summary>
public sealed class PushCharacterLocationActionView(
    GameManager manager,
    BattleController battleController,
    PushCharacterLocationAction action
) : ReactionLocationActionView<PushCharacterLocationAction>(manager, battleController, action, action.Target)
{
    protected override void OnInit()
    {
        base.OnInit();
        ObserveUpdate(seconds => TargetView?.Move(Action.Shift / (float)seconds));
    }
}

sealed class ReactionViewTypes : TypeTable<ILocationActionView>
{
    public ReactionViewTypes()
    {
        Add<StunCharacterLocationActionView>("stun_character");
        Add<PushCharacterLocationActionView>("push_character");
    }
}
