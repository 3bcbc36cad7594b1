/*
 * Passes only for a character whose current default weapon has the id read from the node's
 * "weapon" field. An entity of another kind fails the check rather than throwing. The type table
 * binds this class to the key "weapon".
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Model.Combat.Weapons;

/// <summary>Passes if this is the character's current unarmed weapon.</summary>
public sealed class WeaponRequirement(DataNode node) : Requirement(node)
{
    [DslField(type: "weapons", Required = true)]
    readonly string weapon = node.GetString("weapon");

    public override bool Check(IEntity entity, IArguments arguments) =>
        entity is CharacterModel character && character.CurrentDefaultWeaponDescription.Id == weapon;
}

sealed class WeaponRequirementTypes : TypeTable<IRequirement>
{
    public WeaponRequirementTypes() => Add<WeaponRequirement>("weapon");
}
