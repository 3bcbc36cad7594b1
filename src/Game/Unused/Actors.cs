using System.Numerics;
using Emberhold.Framework.Data;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Actors.Avatars;
using Emberhold.Game.Model.Actors.Pets;
using Emberhold.Game.Model.Actors.Rules;
using Emberhold.Game.Model.Items.Storage;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Model.Rules.Amounts;

namespace Emberhold.Game.Unused;

public sealed class SameAvatarDeathAnimationsViewDescription(string id, DataNode node)
    : AvatarDeathAnimationsViewDescription(id, node)
{
    [DslField("animation")]
    readonly string[] animations = [node.GetString("animation")];

    public override IReadOnlyList<string> GetDeathAnimations(string weapon) => animations;
}

public sealed class InBushNotVisibleState(IEntity entity, InBushNotVisibleStateDescription description, DataNode saved)
    : RequirementState<InBushNotVisibleStateDescription>(entity, description, saved);

public sealed class StatModifierState(IEntity entity, StatModifierStateDescription description, DataNode saved)
    : RequirementState<StatModifierStateDescription>(entity, description, saved)
{
    protected override void OnActivate(IEntity entity) => Change(entity, Description.Modifier);

    protected override void OnDeactivate(IEntity entity) => Change(entity, -Description.Modifier);

    void Change(IEntity entity, float modifier)
    {
        var stat = entity.Stat(Description.Stat);
        stat.SetAmount((float)stat.GetAmount() + modifier);
    }
}

/// <summary>Animates the held weapon.</summary>
public sealed class WeaponAnimationEffectViewDescription(string id, DataNode node) : EffectViewDescription(id, node)
{
    public string WeaponAnimationStartTrigger { get; } = node.GetString("weapon_animation_start_trigger");

    public string WeaponAnimationEndTrigger { get; } = node.GetString("weapon_animation_end_trigger");
}

/// <summary>The perk count of the pet in the workbench cell identified by the arguments.</summary>
[DslRequiresArgument("workbench", "inventories")]
public sealed class PetPerksAmount(DataNode node) : Amount(node)
{
    public override double Generate(IEntity entity, IArguments arguments) =>
        arguments.GetWorkbenchStack<IPetInventoryStackBase>()!.Perks.Count;
}

/// <summary>Records a parent colour, taken from the arguments, on a young pet.</summary>
[DslRequiresArgument("workbench", "inventories")]
public sealed class ChildPetArgumentColorReward(DataNode node)
    : WorkbenchInventoryStackReward<ChildPetInventoryStack>(node)
{
    readonly string colorArgument = node.GetString("color_argument");

    protected override void Change(ChildPetInventoryStack pet, IEntity entity, IArguments arguments) =>
        pet.AddParentColor(ResolveColor(entity, pet, arguments.GetString(colorArgument), pet.ParentColors));
}

/// <summary>Adds a pet box to the entity's bag. The box is lost if the bag is full.</summary>
public abstract class PetBoxReward(DataNode node) : Reward(node)
{
    [DslField(type: "inventory_stacks")]
    readonly string stack = node.GetString("stack");

    protected void Give(IEntity entity, string color, int gender, int rank, int maxRank)
    {
        var references = entity.Context.References;
        var box = references.InventoryStacks.Get<PetBoxInventoryStackDescription>(stack);
        var pet = references.InventoryStacks.Get<PetInventoryStackDescription>(box.Stack);
        var state = new DataNode
        {
            ["color"] = PetColorResolver.ResolveAndTrack(
                references.PetColorsView,
                color,
                null,
                stack,
                pet.Breed,
                $"{GetType().Name}.OnAward"
            ),
            ["gender"] = gender,
            ["rank"] = rank,
            ["max_rank"] = maxRank,
        };
        entity.Bag().Add(box.CreateStack(state));
    }
}

/// <summary>Creates a pet box with traits taken from the arguments.</summary>
public sealed class CreatePetBoxReward(DataNode node) : PetBoxReward(node)
{
    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        Give(entity, arguments.GetString("color"), Trait("gender"), Trait("rank"), Trait("max_rank"));
        return EmptyResult();

        int Trait(string name) => arguments.GetDouble(name).ToInt();
    }
}

public sealed class CustomCreatePetBoxReward(DataNode node) : PetBoxReward(node)
{
    [DslField(type: "pet_colors_view")]
    readonly string color = node.GetString("color");

    readonly int gender = node.GetInt("gender");
    readonly int rank = node.GetInt("rank");
    readonly int maxRank = node.GetInt("max_rank");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        Give(entity, color, gender, rank, maxRank);
        return EmptyResult();
    }
}

/// <summary>Met if the "breed" argument equals the given breed.</summary>
[DslRequiresArgument("breed")]
public sealed class PetBreedRequirement(DataNode node) : Requirement(node)
{
    readonly string breed = node.GetString("breed");

    public override bool Check(IEntity entity, IArguments arguments) => arguments.GetString("breed") == breed;
}

public sealed class PetColorRareRequirement(DataNode node) : Requirement(node)
{
    /// <summary>Name of the argument that holds the colour id.</summary>
    readonly string colorArgument = node.GetString("color_argument");

    public override bool Check(IEntity entity, IArguments arguments) =>
        entity.Context.References.PetColors[arguments.GetString(colorArgument)].IsRare;
}

/// <summary>Passes if the character was last damaged by the weapon, or by a weapon with the tag.</summary>
[DslEntityScope(EntityScope.Character)]
public sealed class LastHitWeaponRequirement(DataNode node) : Requirement(node)
{
    [DslField(type: "weapons")]
    readonly string weaponId = node.GetString("weapon_id");

    [DslField(type: "item_tags")]
    readonly string weaponTag = node.GetString("weapon_tag");

    public override bool Check(IEntity entity, IArguments arguments) =>
        ((CharacterModel)entity).SourceWeaponId is { Length: > 0 } weapon
        && (
            weaponId != ""
                ? weapon == weaponId
                : entity.Context.References.InventoryStacks.TryGetValue(weapon, out var stack)
                    && stack.Tags.Contains(weaponTag)
        );
}

/// <summary>Passes if the character, or the player's character, has an enemy target.</summary>
[DslEntityScope(EntityScope.Player | EntityScope.Character)]
public sealed class IsEnemyTargetSelectedRequirement(DataNode node) : Requirement(node)
{
    public override bool Check(IEntity entity, IArguments arguments) =>
        entity.CharacterOf().EnemyTarget.Item is not null;
}

/// <summary>Overrides whether one need advances.</summary>
[DslEntityScope(EntityScope.Player | EntityScope.Character)]
public sealed class SetConsumableOverrideReward(DataNode node) : Reward(node)
{
    [DslField(type: "stats"), DslEntityScope(EntityScope.Character)]
    readonly string resource = node.GetString("resource");

    readonly ConsumableOverrideMode mode = ConsumablesModel.ParseOverrideMode(node.GetString("mode"));

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        entity.CharacterOf().Consumables.SetOverride(resource, mode);
        return EmptyResult();
    }
}

/// <summary>Sets the default mode of needs without an override.</summary>
[DslEntityScope(EntityScope.Player | EntityScope.Character)]
public sealed class SetConsumablesModeReward(DataNode node) : Reward(node)
{
    readonly ConsumablesMode mode = ConsumablesModel.ParseMode(node.GetString("mode"));

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        entity.CharacterOf().Consumables.SetMode(mode);
        return EmptyResult();
    }
}

/// <summary>Passes if the player is within the radius of the first character with the avatar id.</summary>
[DslRequiresArgument("location")]
public sealed class AvatarRadiusDetectorWithPlayer(DataNode node) : Requirement(node)
{
    readonly float radius = node.GetFloat("radius");

    [DslField(type: "avatars")]
    readonly string avatarId = node.GetString("avatar_id");

    public override bool Check(IEntity entity, IArguments arguments) =>
        arguments.GetEntity("location")!.FindCharacter(avatarId) is { } character
        && character.IsWithin(radius, entity.Character());
}

/// <summary>A view cone fixed to the "base_angle" stat instead of the body's rotation.</summary>
public sealed class BaseAngleDetectorRequirement(DataNode node) : ConeDetectorRequirement(node)
{
    protected override float GetRotation(CharacterModel source) => (float)source.Stat("base_angle").GetAmount();
}

/// <summary>Passes if "target" is inside a ground rectangle.</summary>
[DslRequiresArgument("target")]
public sealed class BoundsDetectorRequirement(DataNode node) : Requirement(node)
{
    /// <summary>Minimum x, minimum z, width and depth.</summary>
    readonly Vector4 bounds = node.GetFloatList("bounds").GetVector4();

    public override bool Check(IEntity entity, IArguments arguments)
    {
        var position = ((CharacterModel)arguments.GetEntity("target")!).Position;
        return position.X >= bounds.X
            && position.X <= bounds.X + bounds.Z
            && position.Z >= bounds.Y
            && position.Z <= bounds.Y + bounds.W;
    }
}

/// <summary>Spawns a corpse at the position given in the arguments.</summary>
[DslEntityScope(EntityScope.Location)]
[DslRequiresArgument("player")]
public sealed class LocationDeadAvatarReward(DataNode node) : Reward(node)
{
    [DslField(type: "avatars_and_variants")]
    readonly string avatar = node.GetString("avatar");

    readonly string xArgument = node.GetString("x_argument");
    readonly string yArgument = node.GetString("y_argument");
    readonly string zArgument = node.GetString("z_argument");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        var position = new Vector3(
            (float)arguments.GetDouble(xArgument),
            (float)arguments.GetDouble(yArgument),
            (float)arguments.GetDouble(zArgument)
        );
        entity.Characters().CreateDeadAvatar(avatar, position, arguments.GetEntity("player")!);
        return EmptyResult();
    }
}

/// <summary>A stat of the character's current weapon.</summary>
[DslEntityScope(EntityScope.Character)]
public sealed class CharacterWeaponStatAmount(DataNode node) : Amount(node)
{
    [DslField(type: "weapon_stat_amounts")]
    readonly string statAmount = node.GetString("stat_amount");

    public override double Generate(IEntity entity, IArguments arguments)
    {
        var character = (CharacterModel)entity;
        return entity
            .Context.References.WeaponStatAmounts[statAmount]
            .Generate(character.Weapon, character.WeaponStack);
    }
}

/// <summary>Adds a new state to the entity.</summary>
[DslEntityScope(EntityScope.Character)]
public sealed class AddStateReward(DataNode node) : Reward(node)
{
    readonly string stateId = node.GetString("state_id");
    readonly DataNode stateDescription = node.GetNode("state_description");
    readonly DataNode stateInitNode = node.GetNode("state_init_node");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        var description = Description.BuildTypedDescription<IStateDescription>(stateId, stateDescription);
        entity
            .States()
            .AddState(FactoryManager.Factory.Build<IState>(description.Type, entity, description, stateInitNode));
        return EmptyRewardResult.Instance;
    }
}

[DslEntityScope(EntityScope.Character)]
public sealed class RemoveStateReward(DataNode node) : Reward(node)
{
    readonly string stateId = node.GetString("state_id");

    public override IRewardResult Award(IEntity entity, IArguments arguments)
    {
        var states = entity.States();
        if (states.ContainsKey(stateId))
        {
            states.Deactivate(stateId);
            states.RemoveState(stateId);
        }
        return EmptyRewardResult.Instance;
    }
}

/// <summary>Passes if the entity has the state, active or not.</summary>
[DslEntityScope(EntityScope.Character)]
public sealed class ContainStateRequirement(DataNode node) : Requirement(node)
{
    readonly string state = node.GetString("state");

    public override bool Check(IEntity entity, IArguments arguments) => entity.States().ContainsKey(state);
}

/// <summary>Passes if the character's use target has the location object id.</summary>
public sealed class UseTargetIsRequirement(DataNode node) : Requirement(node)
{
    [DslField(type: "location_objects")]
    readonly string locationObjectId = node.GetString("location_object_id");

    /// <summary>Legacy name of "location_object_id".</summary>
    [DslField(type: "location_objects")]
    readonly string useTargetId = node.GetString("use_target_id");

    public override bool Check(IEntity entity, IArguments arguments)
    {
        var wanted = locationObjectId == "" ? useTargetId : locationObjectId;
        var character = entity as CharacterModel ?? entity.TryCharacter();
        return wanted != "" && character?.UseTarget.Item?.LocationObjectId == wanted;
    }
}

/// <summary>Observes the use or enemy target of the player's character.</summary>
public sealed class TargetRequirementObserver(IEntity player, IRequirement requirement)
    : RequirementObserver<IRequirement>(player, requirement)
{
    protected override Action? Subscribe()
    {
        if (Player.TryCharacter() is not { } character)
            return null;
        var target = Requirement is UseTargetIsRequirement ? character.UseTarget : character.EnemyTarget;
        target.Selected += OnSelected;
        return () => target.Selected -= OnSelected;
    }

    void OnSelected(Selection<ILocationObject> selection, ILocationObject? oldItem, ILocationObject? newItem) =>
        NotifyIfChanged();
}

/// <summary>Unlike the other states, it does not load without a requirement.</summary>
public sealed class InBushNotVisibleStateDescription(string id, DataNode node)
    : RequirementStateDescription(
        id,
        node.ContainsKey("requirement") ? node : throw new ArgumentException($"\"{id}\" needs a requirement.")
    );

/// <summary>Adds to a stat.</summary>
public sealed class StatModifierStateDescription(string id, DataNode node) : RequirementStateDescription(id, node)
{
    public float Modifier { get; } = node.GetFloat("modifier");

    [DslField(type: "stats")]
    public string Stat { get; } = node.GetString("stat");
}

sealed class UnusedEffectViewDescriptionTypes : TypeTable<EffectViewDescription>
{
    public UnusedEffectViewDescriptionTypes()
    {
        Add<WeaponAnimationEffectViewDescription>("weapon_animation");
    }
}

sealed class UnusedStateTypes : TypeTable<IState, IStateDescription>
{
    public UnusedStateTypes()
    {
        Add<StatModifierState>("stat_modifier");
        Add<InBushNotVisibleState>("in_bush_not_visible");
    }
}

sealed class UnusedStateRewardTypes : TypeTable<IReward>
{
    public UnusedStateRewardTypes()
    {
        Add<AddStateReward>("add_state");
        Add<RemoveStateReward>("remove_state");
    }
}

sealed class UnusedStateRequirementTypes : TypeTable<IRequirement>
{
    public UnusedStateRequirementTypes()
    {
        Add<ContainStateRequirement>("contain_state");
    }
}

sealed class UnusedCharacterRequirementTypes : TypeTable<IRequirement>
{
    public UnusedCharacterRequirementTypes()
    {
        Add<LastHitWeaponRequirement>("last_hit_weapon");
        Add<IsEnemyTargetSelectedRequirement>("is_enemy_target_selected");
    }
}

sealed class UnusedCharacterRewardTypes : TypeTable<IReward>
{
    public UnusedCharacterRewardTypes()
    {
        Add<SetConsumableOverrideReward>("set_consumable_override");
        Add<SetConsumablesModeReward>("set_consumables_mode");
    }
}

sealed class UnusedLocationCharacterRewardTypes : TypeTable<IReward>
{
    public UnusedLocationCharacterRewardTypes()
    {
        Add<LocationDeadAvatarReward>("location_dead_avatar");
    }
}

sealed class UnusedLocationCharacterAmountTypes : TypeTable<IAmount>
{
    public UnusedLocationCharacterAmountTypes()
    {
        Add<CharacterWeaponStatAmount>("character_weapon_stat");
    }
}

sealed class UnusedDetectorRequirementTypes : TypeTable<IRequirement>
{
    public UnusedDetectorRequirementTypes()
    {
        Add<AvatarRadiusDetectorWithPlayer>("avatar_radius_detector_with_player");
        Add<BaseAngleDetectorRequirement>("base_angle_detector");
        Add<BoundsDetectorRequirement>("bounds_detector");
    }
}

sealed class UnusedTargetRequirementTypes : TypeTable<IRequirement>
{
    public UnusedTargetRequirementTypes()
    {
        Add<UseTargetIsRequirement>("is_use_target_selected");
    }
}

sealed class UnusedTargetRequirementObserverTypes : TypeTable<IRequirementObserver>
{
    public UnusedTargetRequirementObserverTypes()
    {
        Add<TargetRequirementObserver>("is_use_target_selected", "is_enemy_target_selected");
    }
}

sealed class UnusedPetRewardTypes : TypeTable<IReward>
{
    public UnusedPetRewardTypes()
    {
        Add<ChildPetArgumentColorReward>("child_pet_argument_color");
        Add<CreatePetBoxReward>("create_pet_box");
        Add<CustomCreatePetBoxReward>("custom_create_pet_box");
    }
}

sealed class UnusedPetAmountTypes : TypeTable<IAmount>
{
    public UnusedPetAmountTypes()
    {
        Add<PetPerksAmount>("pet_perks_count");
    }
}

sealed class UnusedPetRequirementTypes : TypeTable<IRequirement>
{
    public UnusedPetRequirementTypes()
    {
        Add<PetBreedRequirement>("pet_breed");
        Add<PetColorRareRequirement>("pet_color_rare");
    }
}

sealed class UnusedAvatarDeathAnimationsTypes : TypeTable<AvatarDeathAnimationsViewDescription>
{
    public UnusedAvatarDeathAnimationsTypes()
    {
        Add<SameAvatarDeathAnimationsViewDescription>("same");
    }
}
