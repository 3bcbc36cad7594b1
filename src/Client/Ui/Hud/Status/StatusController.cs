/*
 * Connects the widgets floating over the player and the pet to the game model. Init walks the
 * Needs table and binds one StatusItemController to each stat, then starts the stealth indicator,
 * the two followers and the notices, registering them to be disposed with this controller. The
 * pet's row stays outside that table, because AttachDog and DetachDog decide when it lives. Init
 * has to run before AttachDog, which uses the player, transform and speech stored there.
 */
using Emberhold.Client.App;
using Emberhold.Client.Common;
using Emberhold.Client.Common.Following;
using Emberhold.Client.Ui.Hud.Notices;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Actors;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Interface;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Ui.Hud.Status;

/// <summary>
/// Carries references only; StatusController starts these widgets and ends them.
/// </summary>
public sealed class StatusContainer : Component
{
    public required FollowUi PlayerFollowUi { get; set; }

    /// <summary>
    /// Gets its camera in StatusController.Init, but a target only once a pet is attached.
    /// </summary>
    public required FollowUi DogFollowUi { get; set; }

    public required Group StatusCanvasGroup { get; set; }

    public required StatusItemController HungerStatusController { get; set; }

    public required StatusItemController ThirstStatusController { get; set; }

    public required StatusItemController DefecateStatusController { get; set; }

    public required StatusItemController CleanlinessStatusController { get; set; }

    public required StatusItemController ColdStatusController { get; set; }

    /// <summary>
    /// Missing from the Needs table on purpose of lifetime: it is bound to its resource only while
    /// a pet is attached.
    /// </summary>
    public required StatusItemController DogWearinessStatusController { get; set; }

    public required FollowNotifyController FollowNotifyController { get; set; }

    public required StealthStatusController StealthStatusController { get; set; }
}

/// <summary>The widgets that float over the player: pressing needs, the stealth indicator and notices.</summary>
public sealed class StatusController : ControllerBase
{
    /// <summary>In metres above the followed transform.</summary>
    internal const float Height = 2;

    /// <summary>
    /// The weariness is kept among the player's resources, so this id finds both the amount and its
    /// critical limit there.
    /// </summary>
    const string PetWeariness = "pet_weariness";

    Player player = null!;
    Transform playerTransform = null!;
    SpeechController speech = null!;
    /// <summary>
    /// Read each time Needs is evaluated, to pick the critical line for cold.
    /// </summary>
    bool hasCampfire;

    public StatusContainer Container { get; set; } = null!;

    (StatusItemController Row, string Stat, string CriticalTerm, string DamageTerm)[] Needs =>
        [
            (Container.DefecateStatusController, "defecate", "player_condition_pee", "player_condition_pissing"),
            (
                Container.CleanlinessStatusController,
                "cleanliness",
                "player_condition_stink",
                "player_condition_stinking"
            ),
            (Container.HungerStatusController, "hunger", "player_condition_hungry", "player_condition_starving"),
            (
                Container.ThirstStatusController,
                "thirst",
                "player_condition_thirsty",
                "player_condition_dying_of_thirst"
            ),
            (
                Container.ColdStatusController,
                "cold",
                hasCampfire ? "player_condition_cold" : "player_condition_cold_without_campfire",
                "player_condition_freeze"
            ),
        ];

    /// <param name="characters">The characters of the current location.</param>
    public void Init(
        GameManager manager,
        Transform playerTransform,
        SpeechController speech,
        Camera camera,
        Characters characters,
        CharacterModel playerCharacter
    )
    {
        (player, this.playerTransform, this.speech) = (manager.Player!, playerTransform, speech);
        // Has to be set before the loop below, because Needs reads it while building the row for
        // cold. A missing current location counts as having no campfire, since null == true is
        // false.
        hasCampfire = manager.LocationsManager.Current?.Campfires.Any() == true;
        foreach (var (row, stat, criticalTerm, damageTerm) in Needs)
        {
            // The terms come before Init, because Init evaluates the present amount at once and
            // may already start a bubble with them.
            row.SetSpeech(criticalTerm, damageTerm);
            UntilDisposed
                .Add(row)
                .Init(playerTransform, playerCharacter.Stats[stat], playerCharacter.CriticalAmount(stat), speech);
        }
        UntilDisposed.Add(Container.StealthStatusController).Init(manager, characters, playerCharacter);
        UntilDisposed.Add(Container.DogFollowUi).Init(camera);
        UntilDisposed.Add(Container.PlayerFollowUi).Init(camera);
        // The player's widgets follow from the start; the pet's follower waits for AttachDog.
        Container.PlayerFollowUi.Follow(playerTransform, Height);
        UntilDisposed.Add(Container.FollowNotifyController).Init();
        CallInited();
    }

    /// <summary>Shows the pet's weariness over the pet. The player does the talking.</summary>
    public void AttachDog(Transform root)
    {
        var row = Container.DogWearinessStatusController;
        row.SetSpeech("dog_condition_tired", "dog_condition_tired_stops_attack");
        // Init disposes the row's previous binding first, so attaching another pet replaces the
        // old subscription instead of adding to it. The speaker is the player's transform,
        // although the icon follows the pet.
        row.Init(
            playerTransform,
            player.Resources[PetWeariness],
            player.Character.CriticalAmount(PetWeariness),
            speech
        );
        Container.DogFollowUi.Follow(root, Height);
    }

    public void DetachDog()
    {
        // Ends the subscription to the weariness, stops a pending remark and hides the icon,
        // before the follower lets go of the pet.
        Container.DogWearinessStatusController.Dispose();
        Container.DogFollowUi.Stop();
    }

    /// <summary>Only fades the group: the rows keep following their needs, and keep speaking.</summary>
    public void SetVisible(bool state) => Container.StatusCanvasGroup.Alpha = state ? 1 : 0;

    public void Notify(string text, NotifyHudType type, bool isLimited) =>
        Container.FollowNotifyController.Notify(text, type, isLimited);

    /// <summary>
    /// The pet's row is not registered in UntilDisposed, so it has to be released here.
    /// </summary>
    protected override void OnDispose() => DetachDog();
}
