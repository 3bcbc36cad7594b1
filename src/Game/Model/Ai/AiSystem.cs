using Emberhold.Game.Core;
using Emberhold.Game.Core.Ticking;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Locations.Objects;

namespace Emberhold.Game.Model.Ai;

/// <summary>Steps the behaviours of the living characters ten times a second.</summary>
public sealed class AiSystem(BattleContext context) : RateSystem<CharacterModel>("ai", Rate)
{
    const float Rate = 10;

    /// <summary>
    /// Splits long frames. One update runs at most one step, so creatures would be slower than the player below 10 FPS.
    /// </summary>
    public override void Update(double deltaTime)
    {
        const double Period = 1 / Rate;
        for (; deltaTime > Period; deltaTime -= Period)
            base.Update(Period);
        base.Update(deltaTime);
    }

    protected override void Update(CharacterModel character, double deltaTime)
    {
        try
        {
            character.Behaviour.Update(deltaTime, new Agent(context, character));
        }
        catch (Exception exception)
        {
            // The character idles for the rest of the visit; it keeps its behaviour in the save.
            Remove(character);
            AnalyticsService.TrackExceptionWithLog(
                exception,
                $"The behaviour of \"{character.AvatarDescription.DescriptionId}\" failed and was stopped"
            );
        }
    }
}
