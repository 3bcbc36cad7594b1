/*
 * Links the emotions wheel to the player's character. Init hands the wheel the emotions of the
 * character's avatar and subscribes to the button and to two character states, pairing each
 * subscription with its removal in UntilDisposed. A choice on the wheel arrives in Play, which
 * turns it into an action of the character, while the state handlers close the wheel so that a
 * later release chooses nothing.
 */
using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Scene;
using Emberhold.Client.Scene.Actors;
using Emberhold.Game.Model.Actors;
using Emberhold.Game.Model.Locations.Objects;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Hud.Emotions;

public sealed class EmotionsContainer : Component
{
    /// <summary>Shown and hidden with the HUD.</summary>
    public required SceneObject Root { get; set; }

    public required EmotionsButton Button { get; set; }
}

/// <summary>Plays the emotion that is chosen on the wheel, and closes the wheel when the character gets busy.</summary>
public sealed class EmotionsController : ControllerBase
{
    BattleContext context = null!;
    CharacterModel character = null!;
    CharacterController view = null!;
    IUiController ui = null!;

    public EmotionsContainer Container { get; set; } = null!;

    public void Init(GameManager manager, BattleController scene)
    {
        (context, character, view) = (scene.BattleContext, scene.Character, scene.PlayerView);
        ui = scene.BattleUiController;
        var emotions = context.References.AvatarsView[character.AvatarDescription.Id].Emotions;
        // An avatar without emotions gets no button; the rest of the setup still runs with an
        // empty list.
        Container.Button.Object.Active = emotions.Count > 0;
        UntilDisposed.Add(Container.Button).Init(manager, context, emotions);
        Container.Button.OnSelect += Play;
        UntilDisposed.Add(() => Container.Button.OnSelect -= Play);
        Container.Button.OnShortPress += ExplainWheel;
        UntilDisposed.Add(() => Container.Button.OnShortPress -= ExplainWheel);
        character.States[StateIds.Pressed].Changed += OnUsePressedChanged;
        UntilDisposed.Add(() => character.States[StateIds.Pressed].Changed -= OnUsePressedChanged);
        character.States[StateIds.Default].Changed += OnDefaultChanged;
        UntilDisposed.Add(() => character.States[StateIds.Default].Changed -= OnDefaultChanged);
        CallInited();
    }

    void ExplainWheel() =>
        ui.FollowNotify(World.Texts.Translate("notify_hold_emotions"), NotifyHudType.Neutral, isLimited: true);

    void Play(string emotionId)
    {
        // A choice made outside the default state is dropped without notice.
        if (!character.States[StateIds.Default].Activated)
            return;
        view.SetStealthState(false);
        // Cancelling comes before AddAction, so that the new emotion is not among the cancelled
        // actions.
        context.CancelActions(character);
        character.States.Deactivate(StateIds.Auto);
        context.AddAction(emotionId, character);
    }

    void OnUsePressedChanged(IState state)
    {
        if (state.Activated)
            Container.Button.TurnOff();
    }

    void OnDefaultChanged(IState state)
    {
        // Play demands this same state, so the wheel closes as soon as a choice could no longer
        // count.
        if (!state.Activated)
            Container.Button.TurnOff();
    }
}
