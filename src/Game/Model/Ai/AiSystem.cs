using Emberhold.Game.Core;
using Emberhold.Game.Core.Ticking;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Locations.Objects;

namespace Emberhold.Game.Model.Ai;

/// <summary>Steps the behaviours of the living characters ten times a second.</summary>
public sealed class AiSystem(BattleContext context) : RateSystem<CharacterModel>("ai", rate: 10)
{
    protected override void Update(CharacterModel character, double deltaTime)
    {
        if (!character.IsAiDriven.Value)
            return;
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
