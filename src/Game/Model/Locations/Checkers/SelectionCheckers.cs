/*
 * Decides which characters and objects can be selected or used as a target.
 * UseCharacterSelectionChecker holds the rule for corpses that its subclasses share, and they
 * supply their own condition through CheckUse. The checkers read the state of the target, the
 * player or the owner and add no reasons themselves, so a refusal is explained by the speech of
 * the record at most. SelectionCheckerTypes maps the type names in data to the classes.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Locations.Objects;

namespace Emberhold.Game.Model.Locations.Checkers;

/// <summary>Passes for a corpse with loot.</summary>
public sealed class CharacterDefaultUseChecker(string id, DataNode node) : LocationObjectCheckerBase(id, node)
{
    /// <summary>
    /// Unlike the selection checker below, this one does not ask the avatar's view whether use
    /// after death is allowed.
    /// </summary>
    protected override bool OnCheck(in CheckArgs args) =>
        args.TargetCharacter is { IsDead: true, Inventories.IsEmpty: false };
}

/// <summary>Selects a corpse with loot. It and its subclasses fail for a corpse whose view forbids use after death.</summary>
public class UseCharacterSelectionChecker(string id, DataNode node) : LocationObjectCheckerBase(id, node)
{
    protected sealed override bool OnCheck(in CheckArgs args)
    {
        var target = args.TargetCharacter;
        // The view is looked up for corpses only; a living target goes straight to CheckUse. The
        // method is sealed so that no subclass can get around this rule.
        return (!target.IsDead || args.Context.References.AvatarsView[target.AvatarDescription.Id].UseAfterDeath)
            && CheckUse(args.Player, target);
    }

    /// <summary>
    /// Runs after the corpse rule, so a dead target that arrives here has a view that allows use
    /// after death.
    /// </summary>
    protected virtual bool CheckUse(Player player, CharacterModel target) =>
        target is { IsDead: true, Inventories.IsEmpty: false };
}

public sealed class UseTraderCharacterSelectionChacker(string id, DataNode node)
    : UseCharacterSelectionChecker(id, node)
{
    /// <summary>
    /// Besides a living target, it takes a trader model with a recipe and at least one price item.
    /// A missing trader model fails the pattern instead of throwing.
    /// </summary>
    protected override bool CheckUse(Player player, CharacterModel target) =>
        !target.IsDead && player.PlayerTraderModel is { RecipeId: not "", RecipePriceItems.Count: > 0 };
}

public sealed class UseMechanicCharacterSelectionChacker(string id, DataNode node)
    : UseCharacterSelectionChecker(id, node)
{
    /// <summary>
    /// Adds no condition of its own: living targets pass, and corpses pass if their view allows it.
    /// </summary>
    protected override bool CheckUse(Player player, CharacterModel target) => true;
}

public sealed class UseHealerSelectionChecker(string id, DataNode node) : UseCharacterSelectionChecker(id, node)
{
    /// <summary>
    /// Inclusive limit: an aggression level of 2 still passes, 3 does not.
    /// </summary>
    const int MaxToleratedAttacks = 2;

    /// <summary>
    /// The requirement is tested last and against the player; a dead or too aggressive target is
    /// refused without evaluating it.
    /// </summary>
    protected override bool CheckUse(Player player, CharacterModel target) =>
        !target.IsDead
        && target.AggressionLevel <= MaxToleratedAttacks
        && player.References.Requirements["healer_check_use"].Check(player);
}

public sealed class TargetIsAliveChecker(string id, DataNode node) : LocationObjectCheckerBase(id, node)
{
    protected override bool OnCheck(in CheckArgs args) => !args.TargetCharacter.IsDead;
}

/// <summary>Passes for the enemy that the owner has already selected.</summary>
public sealed class CurrentEnemyChecker(string id, DataNode node) : LocationObjectCheckerBase(id, node)
{
    /// <summary>
    /// Compares with the selected enemy without a test for null, so a null target passes only if
    /// Item is null as well.
    /// </summary>
    protected override bool OnCheck(in CheckArgs args) => args.Character.EnemyTarget.Item == args.Target;
}

public sealed class UseTerminalWatchtowerChecker(string id, DataNode node) : LocationObjectCheckerBase(id, node)
{
    protected override bool OnCheck(in CheckArgs args) => args.RequiredTarget.GetValue<bool>(PropertyKeys.Usable);
}

sealed class SelectionCheckerTypes : TypeTable<ILocationObjectChecker>
{
    public SelectionCheckerTypes()
    {
        Add<CharacterDefaultUseChecker>("character_use_default");
        Add<UseCharacterSelectionChecker>("character_use_default_selection");
        Add<UseTraderCharacterSelectionChacker>("use_trader_selection");
        Add<UseMechanicCharacterSelectionChacker>("mechanic_selection");
        Add<UseHealerSelectionChecker>("use_healer_selection");
        Add<TargetIsAliveChecker>("target_is_alive", "target_character_is_live");
        Add<CurrentEnemyChecker>("current_enemy");
        Add<UseTerminalWatchtowerChecker>("use_terminal_watch_tower");
    }
}
