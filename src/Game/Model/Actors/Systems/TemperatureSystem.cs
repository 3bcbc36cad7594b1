/*
 * Moves a character's cold stat up or down at a fixed rate and derives two states from it. Each
 * update computes the new cold value first, then deals damage if it is at the maximum, then
 * switches the cold and freezing states to match. Characters without the stat or either state are
 * skipped.
 */
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core.Ticking;
using Emberhold.Game.Model.Locations;
using Emberhold.Game.Model.Players.Resources;

namespace Emberhold.Game.Model.Actors.Systems;

/// <summary>Raises the cold stat in cold locations and lowers it near a fire or in warm locations.</summary>
public sealed class TemperatureSystem(LocationDescription location)
    : RateSystem<CharacterModel>("temperature", location.TemperatureRate)
{
    // Cold lost per second while warm.
    const double WarmUpRate = 5;

    protected override void Update(CharacterModel character, double deltaTime)
    {
        // Only avatars with a cold stat are affected.
        if (
            character.IsDead
            || !character.AvatarDescription.Stats.ContainsKey("cold")
            || !character.States.TryGetValue("cold", out var coldState)
            || !character.States.TryGetValue("freezing", out var freezingState)
        )
            return;
        // Unlike the two states above, "warming" is optional, and a character without it counts as
        // not warming.
        var isWarming = character.States.TryGetValue("warming", out var warming) && warming.Activated;
        var cold = character.Stats.Get<LimitedResource>("cold");
        // Change per second. A warm modifier above the location's strength makes it negative, so
        // cold falls even in a cold location.
        var strength =
            location.Cold && !isWarming
                ? location.ColdStrength - character.Stats["warm_modifier"].GetAmount()
                : -WarmUpRate;
        // Dividing by the updates per second gives the change per update: at a rate of 0.5,
        // warming removes 5 / 0.5 = 10. The clamp keeps the stat between 0 and its maximum.
        var target = Math.Clamp(
            (float)(strength / location.TemperatureRate + cold.GetAmount()),
            0,
            (float)cold.Maximum
        );
        if (target != cold.GetAmount())
            cold.SetAmount(target);

        var isFreezing = cold.GetAmount() >= cold.Maximum;
        // Damage is scaled to the update interval as well, so 3 per second at a rate of 0.5 deals
        // 6.
        if (isFreezing && location.Cold)
            character.Harm(
                (location.ColdDamage / location.TemperatureRate).ToInt(),
                CharacterDamageHit.Unowned(DamageDeliveryKind.Environment, "cold", character.Position) with
                {
                    Ailment = "cold",
                }
            );
        // The two states exclude each other. With a critical value of 60 and a maximum of 100, 70
        // is cold and 100 is only freezing.
        var isCold = !isFreezing && cold.GetAmount() >= character.AvatarDescription.StatCriticals["cold"];
        SetState(character, coldState, isCold);
        SetState(character, freezingState, isFreezing);
    }

    /// <summary>
    /// Switches only on a difference, so an unchanged state is not activated again on every update.
    /// </summary>
    static void SetState(CharacterModel character, IState state, bool isOn)
    {
        if (isOn && !state.Activated)
            state.Activate(character);
        else if (!isOn && state.Activated)
            state.Deactivate(character);
    }
}
