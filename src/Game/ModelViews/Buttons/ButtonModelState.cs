/*
 * Defines what an action button does in a given situation. ButtonViewModel checks its states and
 * keeps the chosen one as current; Resolve then hands one of that state's resolver lists to the
 * battle context, together with the target from GetTarget. The type table at the end links the
 * type names in the data to the state classes, including those that other code in this namespace
 * declares.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Game.Model.Players;

namespace Emberhold.Game.ModelViews.Buttons;

/// <summary>One behaviour of an action button: when it applies, and which resolvers its input tries.</summary>
public abstract class ButtonModelState(string id, DataNode node) : TypedDescription(id, node)
{
    const string Resolvers = "location_object_action_resolvers";

    /// <summary>Tried every frame. In each list, the first resolver whose checks pass is run.</summary>
    [DslField(type: Resolvers)]
    public List<string> UpdateResolverIds { get; } = node.GetStringList("update_resolver_ids");

    [DslField(type: Resolvers)]
    public List<string> PushResolverIds { get; } = node.GetStringList("push_resolver_ids");

    [DslField(type: Resolvers)]
    public List<string> UpResolverIds { get; } = node.GetStringList("up_resolver_ids");

    /// <summary>Tried when the state's controller is disposed.</summary>
    [DslField(type: Resolvers)]
    public List<string> DisposeResolverIds { get; } = node.GetStringList("dispose_resolver_ids");

    /// <summary>
    /// The priority view model skips this call for a state that does not outrank the best one so
    /// far, so an override can't count on running at each pick.
    /// </summary>
    public abstract bool Check(BattleContext context, CharacterModel character);

    /// <summary>
    /// With null, the resolvers are tried without a target. Resolve asks again on each call, so the
    /// target may change while the state stays current.
    /// </summary>
    public virtual ILocationObject? GetTarget(CharacterModel character) => null;

    /// <summary>Runs the first resolver that accepts; returns false if none does.</summary>
    public bool Resolve(
        BattleContext context,
        CharacterModel character,
        List<string> resolverIds,
        IReasoner reasoner
    ) => context.Resolve(resolverIds, character, GetTarget(character), reasoner);
}

/// <summary>Applies when one of its push resolvers accepts the enemy target.</summary>
public class AttackButtonModelState(string id, DataNode node) : ButtonModelState(id, node)
{
    /// <summary>
    /// Looks for a resolver with the same list and target that a push would use, but goes no
    /// further than finding it.
    /// </summary>
    public override bool Check(BattleContext context, CharacterModel character) =>
        context.FindResolver(PushResolverIds, character, GetTarget(character), EmptyReasoner.Default) is not null;

    public override ILocationObject? GetTarget(CharacterModel character) => character.EnemyTarget.Item;
}

public sealed class EmptyAttackButtonModelState(string id, DataNode node) : AttackButtonModelState(id, node)
{
    /// <summary>
    /// With an enemy targeted this fails before any resolver is searched. Otherwise the base check
    /// searches with a null target, so a push resolver must accept that.
    /// </summary>
    public override bool Check(BattleContext context, CharacterModel character) =>
        character.EnemyTarget.Item is null && base.Check(context, character);
}

/// <summary>Applies while a perk slot holds the perk that the state's type stands for.</summary>
public sealed class PerkButtonModelState(string id, DataNode node) : ButtonModelState(id, node)
{
    /// <summary>
    /// Keyed by state type. Types that share a slot exclude each other, as their perk ids differ:
    /// with "tumbling_active_perk" in the right slot, "roll" passes while "speed_up" and "sneak"
    /// fail.
    /// </summary>
    internal static readonly Dictionary<string, (string Slot, string PerkId, string Icon)> Perks = new()
    {
        ["auto"] = ("left", "auto_mode_perk", "UI/Icon_Auto"),
        ["healing"] = ("left", "regeneration_active_perk", "UI/Icon_Heal"),
        ["hunting"] = ("left", "setting_trap_active_perk", "UI/Icon_Fox"),
        ["zoom_out"] = ("left", "zoom_out_active_perk", "UI/Icon_Searching"),
        ["roll"] = ("right", "tumbling_active_perk", "UI/Icon_Somersault"),
        ["speed_up"] = ("right", "running_active_perk", "UI/Icon_speed"),
        ["sneak"] = ("right", "stealth_mode_perk", "UI/Icon_SneakingOn"),
    };

    public string Icon => Perks[Type].Icon;

    public PlayerPerkSlot GetSlot(Player player) => player.PerkSlots[Perks[Type].Slot];

    public override bool Check(BattleContext context, CharacterModel character) =>
        GetSlot(context.Player).CurrentPerkId == Perks[Type].PerkId;
}

sealed class ButtonModelStateTypes : TypeTable<ButtonModelState>
{
    public ButtonModelStateTypes()
    {
        Add<AttackButtonModelState>("attack");
        Add<EmptyAttackButtonModelState>("empty_attack");
        // Registers each key of the table, so a new row there needs no line here. It also ensures
        // that the lookups by Type find their row.
        Add<PerkButtonModelState>([.. PerkButtonModelState.Perks.Keys]);
        Add<UseDefaultButtonModelState>("use_default");
        Add<UseTargetButtonModelState>("use_target");
        Add<UseSiegeButtonModelState>("use_siege");
        Add<UseDefecateNormalButtonModelState>("use_defecate_normal");
        Add<UseDefecateCriticalButtonModelState>("use_defecate_critical");
        Add<SpeedLimitModelState>("speed_limit");
        // Names in one call share a class. The slot is read from the state's "slot" field, not
        // derived from the type name.
        Add<QuickEmptyButtonModelState>("quick_empty", "second_quick_empty", "crossbow_empty");
        Add<QuickDefaultButtonModelState>("quick_use_default", "second_quick_use_default");
        // Has its own class because it passes the enemy target to its resolvers, which the quick
        // default states don't.
        Add<CrossbowDefaultButtonModelState>("crossbow_use_default");
        Add<QuickUseDpadButtonModelState>("quick_use_dpad", "second_quick_use_dpad", "crossbow_use_dpad");
    }
}
