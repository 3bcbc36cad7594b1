/*
 * Runs a routine that speaks the lines set for the player's current map location. Init starts it
 * only if the location has a view; Speak then repeatedly filters the unsaid lines by their
 * requirements, draws one and waits, until the lines or SpeechMax run out. Disposal stops it.
 */
using System.Collections;
using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Rules.Randoms;
using Emberhold.Game.Model.WorldMap;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Hud.Notices;

/// <summary>Lets the player's character remark on the place, with lines drawn by weight and said at most once a visit.</summary>
public sealed class CharacterSpeechController : ControllerBase
{
    static readonly Wait Poll = Wait.Seconds(0.5);

    public void Init(BattleController battle)
    {
        CallInited();
        var movement = battle.BattleContext.Player.GlobalMapMovement;
        var places = battle.Manager.References.GlobalMapsView[movement.GlobalMapDescription.Id].Locations;
        if (places.TryGetValue(movement.GlobalMapLocationDescription.Id, out var place))
            StartRoutine(Speak(battle, place));
    }

    protected override void OnDispose() => StopRoutines();

    static IEnumerator Speak(BattleController battle, GlobalMapLocationViewDescription place)
    {
        List<LocationSpeechDescription> unsaid = [.. place.Speeches];
        var arguments = battle.BattleContext.CreateArguments();
        // The lines said are the total less the unsaid: with 5 lines and a SpeechMax of 2, the
        // loop ends once 3 are left.
        while (unsaid.Count > 0 && place.Speeches.Count - unsaid.Count < place.SpeechMax)
        {
            var fitting = unsaid.FindAll(line => line.Requirement.Check(battle.BattleContext.Player, arguments));
            // Comes before the check for an empty list, or the loop would spin without yielding
            // while no line fits.
            yield return Poll;
            if (fitting.Count == 0)
                continue;
            var speech = fitting[Weights.Pick(fitting, static line => line.Weight, RandomSource.Cosmetic.Value)];
            // Counts as said from here on, even if the character is dead after the interval and
            // the line is skipped.
            unsaid.Remove(speech);
            yield return Wait.Seconds(place.SpeechInterval);
            if (!battle.Character.IsDead)
                battle.PlayerView.Say(speech.Text, NotifyHudType.Neutral, speech.Duration, NotifyHudPriority.Low);
            yield return Wait.Seconds(speech.Duration);
        }
    }
}
