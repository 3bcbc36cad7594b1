using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actions.Movement;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Ai;
using Emberhold.Game.Model.Ai.Behaviours;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Unused;

public sealed class ClosestEnemyTargetSelectorDescription(DataNode node) : EnemyTargetSelectorDescription(node)
{
    public bool AllAvatars { get; } = node.GetBool("all_avatars");

    public override bool Matches(CharacterModel character) => AllAvatars || base.Matches(character);
}

public sealed class ClosestEnemyTargetSelector(ClosestEnemyTargetSelectorDescription description)
    : TargetSelector<ClosestEnemyTargetSelectorDescription>(description)
{
    protected override CharacterModel? Select(Agent npc) => Description.FindClosestMatch(npc);
}

public class AttackBehaviourDescription(string id, DataNode node) : BehaviourDescription(id, node)
{
    public ITargetSelectorDescription Target { get; } = node.GetDescription<ITargetSelectorDescription>("target");

    public float SpeedModifier { get; } = node.GetFloat("speed_modifier", 1);

    [DslField(type: "states")]
    public List<string> ActivateStates { get; } = node.GetStringList("activate_states");
}

/// <summary>Picks a target, walks up to it and strikes, over and over.</summary>
public abstract class AttackPlayerBehaviour<TDescription>(TDescription description)
    : Behaviour<TDescription>(description)
    where TDescription : AttackBehaviourDescription
{
    const float ReachMargin = 0.3f;

    readonly ITargetSelector selector = AiBuilder.Build<ITargetSelector>(description.Target);
    Arguments? arguments;

    protected bool IsSkip { get; private set; }

    public override void Update(double deltaTime, Agent npc)
    {
        if (IsSkip)
            return;
        selector.Update(npc);
        if (selector.Target is not { } target)
            return;
        arguments ??= new() { ["source"] = npc.Owner, ["target"] = target };
        if (!CheckPlayerDetected(npc.Owner, target, arguments) || target.IsDead)
            npc.Context.CancelActions(npc.Owner);
        else if (!npc.IsIdle)
            return;
        else if (
            AttackRangeCheck.IsTargetInRange(
                npc.Position,
                target.Position,
                target.Bounds,
                npc.Owner.GetAttackRange() + ReachMargin
            )
        )
            MakeAttackAction(npc, target);
        else
            Chase(npc, target);
    }

    public override void Reset() => IsSkip = false;

    public override void Skip() => IsSkip = true;

    protected virtual bool CheckPlayerDetected(CharacterModel owner, CharacterModel target, Arguments arguments) =>
        true;

    protected virtual void PostAttackAction(CharacterModel owner) { }

    protected void MakeAttackAction(Agent npc, CharacterModel target)
    {
        if (target.IsDead)
            return;
        npc.Attack(target);
        PostAttackAction(npc.Owner);
    }

    void Chase(Agent npc, CharacterModel target) =>
        npc.Follow(
            target,
            Description.SpeedModifier,
            completed: action =>
            {
                if (((FollowTargetLocationAction)action).Followed)
                    MakeAttackAction(npc, target);
            }
        );
}

public sealed class DetectPlayerBehaviourDescription(string id, DataNode node) : AttackBehaviourDescription(id, node)
{
    public IRequirement DetectRequirement { get; } = node.GetDescription<IRequirement>("detect_requirement");

    public IReward DetectReward { get; } = node.GetDescription<IReward>("detect_reward");

    public IReward UndetectReward { get; } = node.GetDescription<IReward>("undetect_reward");
}

/// <summary>Attacks while a requirement holds. Awards one of two rewards on every step.</summary>
public sealed class DetectPlayerBehaviour(DetectPlayerBehaviourDescription description)
    : AttackPlayerBehaviour<DetectPlayerBehaviourDescription>(description)
{
    protected override bool CheckPlayerDetected(CharacterModel owner, CharacterModel target, Arguments arguments)
    {
        var detected = Description.DetectRequirement.Check(target, arguments);
        (detected ? Description.DetectReward : Description.UndetectReward).Award(owner, Arguments.None);
        return detected;
    }
}

/// <summary>Always knows where its target is.</summary>
public sealed class FollowPlayerBehaviour(AttackBehaviourDescription description)
    : AttackPlayerBehaviour<AttackBehaviourDescription>(description)
{
    bool statesActivated;

    public override void Update(double deltaTime, Agent npc)
    {
        if (!IsSkip && !statesActivated)
        {
            statesActivated = true;
            Description.ActivateStates.ForEach(npc.Owner.States.Activate);
        }
        base.Update(deltaTime, npc);
    }

    public override void Reset()
    {
        base.Reset();
        statesActivated = false;
    }
}

public class SwitchWeaponFollowBehaviourDescription(string id, DataNode node) : AttackBehaviourDescription(id, node)
{
    [DslField(type: "weapons")]
    public OrderedDictionary<string, float> Weapons { get; } = node.GetWeights("weapons");
}

/// <summary>Draws a new default weapon after every strike.</summary>
public class SwitchWeaponFollowBehaviour(SwitchWeaponFollowBehaviourDescription description)
    : AttackPlayerBehaviour<SwitchWeaponFollowBehaviourDescription>(description)
{
    protected override void PostAttackAction(CharacterModel owner) => owner.SwitchWeaponByWeight(Description.Weapons);
}

public sealed class SwitchWeaponDetectBehaviourDescription(string id, DataNode node)
    : SwitchWeaponFollowBehaviourDescription(id, node)
{
    public IRequirement DetectRequirement { get; } = node.GetDescription<IRequirement>("detect_requirement");

    public IReward DetectReward { get; } = node.GetDescription<IReward>("detect_reward");
}

public sealed class SwitchWeaponDetectBehaviour(SwitchWeaponDetectBehaviourDescription description)
    : SwitchWeaponFollowBehaviour(description)
{
    protected override bool CheckPlayerDetected(CharacterModel owner, CharacterModel target, Arguments arguments)
    {
        if (!description.DetectRequirement.Check(target, arguments))
            return false;
        description.DetectReward.Award(owner, Arguments.None);
        return true;
    }
}

/// <summary>Stands still and strikes at the player from any distance.</summary>
public sealed class SwitchWeaponFollowAttackBehaviour(SwitchWeaponFollowBehaviourDescription description)
    : SwitchWeaponFollowBehaviour(description)
{
    public override void Update(double deltaTime, Agent npc)
    {
        if (!IsSkip && npc.IsIdle)
            MakeAttackAction(npc, npc.PlayerCharacter);
    }
}

sealed class UnusedTargetSelectorTypes : TypeTable<ITargetSelector, ITargetSelectorDescription>
{
    public UnusedTargetSelectorTypes()
    {
        Add<ClosestEnemyTargetSelector>("closest_enemy");
    }
}
