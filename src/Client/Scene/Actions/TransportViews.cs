using Emberhold.Client.App;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Actions.Views;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Vehicles;

namespace Emberhold.Client.Scene.Actions;

/// <summary>The driver sometimes remarks on an enemy they have run down.</summary>
sealed class TransportToCharacterImpactReactionLocationActionView
    : LocationActionView<
        TransportToCharacterImpactReactionLocationAction,
        TransportToCharacterImpactReactionLocationActionViewDescription
    >
{
    protected override void OnActionComplete()
    {
        if (
            Action is { Target: { IsDead: true, Attitude: Attitude.Aggressive }, TransportModel.Driver: { } driver }
            && BattleController.Characters.TryGetValue(driver, out var view)
            && ViewDescription.KillEnemyPhrases is { Count: > 0 } phrases
            && RandomSource.Cosmetic.Range(0f, 1f) <= ViewDescription.SayPhraseAfterKillProbability
        )
            Ui.Speech(
                view.Transform,
                NotifyHudType.Good,
                NotifyHudPriority.Great,
                phrases[RandomSource.Cosmetic.Range(0, phrases.Count)],
                duration: 2,
                offset: 2,
                isTermTranslate: true
            );
    }
}

sealed class TransportViewTypes : TypeTable<ILocationActionView, LocationActionViewDescriptionBase>
{
    public TransportViewTypes() =>
        Add<TransportToCharacterImpactReactionLocationActionView>("transport_to_character_impact");
}
