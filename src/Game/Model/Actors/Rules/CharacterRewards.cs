using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Model.Rules.Amounts;

namespace Emberhold.Game.Model.Actors.Rules;

/// <summary>Damages a character. Inside an effect, the damage is credited to the effect's source.</summary>
[DslEntityScope(EntityScope.Character)]
public sealed class DamageReward(DataNode node) : Reward(node)
{
    readonly IAmount amount = node.GetAmount("amount");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        var character = (CharacterModel)entity;
        if (!character.IsDead)
            character.Harm(
                amount.Generate(entity, arguments).ToInt(),
                CharacterDamageHit.FromAttribution(arguments.GetDamageAttribution(), character.Position, 0) with
                {
                    Ailment = arguments.ContainsKey(DamageArguments.Effect)
                        ? arguments.GetString(DamageArguments.Effect)
                        : null,
                }
            );
        return EmptyResult();
    }
}

/// <summary>Deals self-inflicted damage.</summary>
[DslEntityScope(EntityScope.Character)]
public sealed class SelfHitReward(DataNode node) : Reward(node)
{
    readonly IAmount amount = node.GetAmount("amount");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        var character = (CharacterModel)entity;
        if (!character.IsDead)
            character.HarmSelf(amount.Generate(entity).ToInt());
        return EmptyResult();
    }
}

/// <summary>Adds to a behaviour variable.</summary>
[DslEntityScope(EntityScope.Character)]
public sealed class SetBehaviourVarReward(DataNode node) : Reward(node)
{
    public string Key { get; } = node.GetString("key");

    public IAmount Value { get; } = node.GetAmount("value");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        var character = (CharacterModel)entity;
        character.SetVar(Key, character.GetVar(Key) + Value.Generate(entity));
        return EmptyResult();
    }
}

/// <summary>Sets a point that a behaviour refers to, such as the post at which a guard stands, "home".</summary>
[DslEntityScope(EntityScope.Character)]
public sealed class SetPointOfInterestReward(DataNode node) : Reward(node)
{
    readonly string key = node.GetString("key");
    readonly Vector3 position = node.GetFloatList("position").GetVector3();

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        ((CharacterModel)entity).SetPointOfInterest(key, position);
        return EmptyResult();
    }
}

sealed class CharacterRewardTypes : TypeTable<IReward>
{
    public CharacterRewardTypes()
    {
        Add<DamageReward>("damage");
        Add<SelfHitReward>("self_hit");
        Add<SetBehaviourVarReward>("set_behaviour_var");
        Add<SetPointOfInterestReward>("set_point_of_interest");
    }
}
