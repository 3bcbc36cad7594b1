/*
 * Answers whether an action is possible at the moment, judging by activated states, perk slots,
 * the attack cooldown and a character stat. The perk checkers read the slots of the player, while
 * the state tests beside them read the owner of the check; ManualMoveChecker reads the player's
 * character instead. Except for the roll checker, which filters its speech, the classes supply
 * just a condition and leave the reporting to the base class. StateCheckerTypes maps the type
 * names in data to the classes.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Locations.Objects;

namespace Emberhold.Game.Model.Locations.Checkers;

/// <summary>
/// Tests the owner. The subclass below reuses the state field but asks the target.
/// </summary>
public class StateActiveChecker(string id, DataNode node) : LocationObjectCheckerBase(id, node)
{
    [DslField("state", "states")]
    protected string StateId { get; } = node.GetString("state");

    protected override bool OnCheck(in CheckArgs args) => args.IsOwnerIn(StateId);
}

public sealed class TargetStateActiveChecker(string id, DataNode node) : StateActiveChecker(id, node)
{
    /// <summary>
    /// Replaces the owner test entirely; a null target throws in RequiredTarget.
    /// </summary>
    protected override bool OnCheck(in CheckArgs args) => args.RequiredTarget.GetStates()[StateId].Activated;
}

/// <summary>Tests the player's character, whichever object is the owner.</summary>
public sealed class ManualMoveChecker(string id, DataNode node) : LocationObjectCheckerBase(id, node)
{
    protected override bool OnCheck(in CheckArgs args) => args.Player.Character.States[StateIds.ManualMove].Activated;
}

public sealed class LocationActionAutoChecker(string id, DataNode node) : LocationObjectCheckerBase(id, node)
{
    /// <summary>
    /// Accepts whichever perk is in the left slot, unlike the healing and hunting checkers, which
    /// want a particular one.
    /// </summary>
    protected override bool OnCheck(in CheckArgs args) => args.Player.PerkSlots.Left.CheckUsePerk();
}

public sealed class CharacterSneakChecker(string id, DataNode node) : LocationObjectCheckerBase(id, node)
{
    protected override bool OnCheck(in CheckArgs args) => args.Player.PerkSlots.Right.CheckUsePerk();
}

public sealed class HealingChecker(string id, DataNode node) : LocationObjectCheckerBase(id, node)
{
    /// <summary>
    /// The perk id is compared first, so a usable but different perk in the left slot fails.
    /// </summary>
    protected override bool OnCheck(in CheckArgs args) =>
        args.Player.PerkSlots.Left is { CurrentPerkId: "regeneration_active_perk" } slot && slot.CheckUsePerk();
}

public sealed class HuntingChecker(string id, DataNode node) : LocationObjectCheckerBase(id, node)
{
    protected override bool OnCheck(in CheckArgs args) =>
        args.Player.PerkSlots.Left is { CurrentPerkId: "setting_trap_active_perk" } slot && slot.CheckUsePerk();
}

public sealed class ZoomOutChecker(string id, DataNode node) : LocationObjectCheckerBase(id, node)
{
    /// <summary>
    /// The perk belongs to the player, but the busy state is that of the owner.
    /// </summary>
    protected override bool OnCheck(in CheckArgs args) =>
        args.Player.PerkSlots.Left.CheckUsePerk() && !args.IsOwnerIn(StateIds.Busy);
}

public sealed class SpeedUpChecker(string id, DataNode node) : LocationObjectCheckerBase(id, node)
{
    /// <summary>
    /// Also fails while the speed-up state is active, so that it is not started again before it
    /// ends.
    /// </summary>
    protected override bool OnCheck(in CheckArgs args) =>
        args.Player.PerkSlots.Right.CheckUsePerk()
        && !args.IsOwnerIn(StateIds.Busy)
        && !args.IsOwnerIn(StateIds.SpeedUp);
}

/// <summary>Its speech is shown only when the weapon is what prevents the roll.</summary>
public sealed class CharacterRollChecker(string id, DataNode node) : LocationObjectCheckerBase(id, node)
{
    /// <summary>
    /// Ids of weapons that prevent a roll. With an empty list no weapon does.
    /// </summary>
    [DslField(type: "weapons")]
    readonly List<string> disabledRollWeapons = node.GetStringList("disabled_roll_weapons");

    protected override bool OnCheck(in CheckArgs args) =>
        IsReady(args) && !disabledRollWeapons.Contains(args.Character.Weapon.Id);

    protected override void AddSpeech(in CheckArgs args, string term)
    {
        // The check has failed by now. If the perk and the owner are ready, the weapon is the one
        // cause left.
        if (IsReady(args))
            base.AddSpeech(args, term);
    }

    /// <summary>
    /// Shared by OnCheck and AddSpeech, so that the two cannot differ on what counts as ready.
    /// </summary>
    static bool IsReady(in CheckArgs args) =>
        args.Player.PerkSlots.Right.CheckUsePerk() && !args.IsOwnerIn(StateIds.Busy);
}

/// <summary>Passes once the owner's attack cooldown has ended.</summary>
public sealed class CooldownCompletedChecker(string id, DataNode node) : LocationObjectCheckerBase(id, node)
{
    /// <summary>
    /// The end of the cooldown is inclusive: with NextAttackTs at 50, the check fails at 49 and
    /// passes at 50.
    /// </summary>
    protected override bool OnCheck(in CheckArgs args) => args.Context.PlayClock.Now >= args.Character.NextAttackTs;
}

/// <summary>
/// Passes once the stat has reached the critical value of the avatar; being equal to it is enough.
/// </summary>
public sealed class CheckNormalDefecateTime(string id, DataNode node) : LocationObjectCheckerBase(id, node)
{
    protected override bool OnCheck(in CheckArgs args) =>
        args.Character.Stats[StatIds.Defecate].GetAmount()
        >= args.Character.AvatarDescription.StatCriticals[StatIds.Defecate];
}

sealed class StateCheckerTypes : TypeTable<ILocationObjectChecker>
{
    public StateCheckerTypes()
    {
        Add<StateActiveChecker>("state_active");
        Add<TargetStateActiveChecker>("target_state_active");
        Add<ManualMoveChecker>("manual_move");
        Add<LocationActionAutoChecker>("character_auto");
        Add<CharacterSneakChecker>("character_sneak");
        Add<HealingChecker>("character_healing");
        Add<HuntingChecker>("character_hunting");
        Add<ZoomOutChecker>("character_zoom_out");
        Add<SpeedUpChecker>("character_speed_up");
        Add<CharacterRollChecker>("character_roll");
        Add<CooldownCompletedChecker>("cooldown_completed_checker", "now_time_to_attack");
        Add<CheckNormalDefecateTime>("check_normal_defecate_time");
    }
}
