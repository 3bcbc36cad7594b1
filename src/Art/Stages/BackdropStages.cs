/*
 * Defines play stages that frame a place at a chosen hour for use as a background picture. View
 * turns each row of the list into a stage with two callbacks: one moves the game to a place and
 * sets the hour, the other arranges the scene and then calls Frame. Frame hides interface,
 * silhouettes and names, and fixes the camera on the focus point. It restores none of this
 * afterwards, so the battle is left in its picture state.
 */
using System.Numerics;
using Emberhold.Art.Construction;
using Emberhold.Art.Kit;
using Emberhold.Art.Pets;
using Emberhold.Client.App;
using Emberhold.Client.Scene.Actors;
using Emberhold.Client.Scene.Effects;

namespace Emberhold.Art.Stages;

/// <summary>
/// Stages that produce the pictures behind full screens (<see cref="ScreenBackdrop"/>), of events and of the ending; see
/// <c>tools/take-pictures</c>.
/// </summary>
static class BackdropStages
{
    public static IReadOnlyList<Stage> List { get; } =
    [
        View("camp", 20.3f, new(-0.6f, 0, -7.4f), 13, 30, static battle => battle.Location.Campfires.First().Light()),
        View("workshop", 19.2f, new(0, 0, 1), 18, 40, static battle => HomeStages.BuildHouse(battle)),
        View("kennel", 18.8f, new(-1.8f, 0, 1.8f), 12, 34, static battle => PetStages.ShowPen(new PlayScreens(battle))),
        View("post", 18.4f, new(8, 0, -2), 13, 34, static battle => PetStages.ShowPen(new PlayScreens(battle))),
        View("woods", 18.5f, new(1, 0, 1), 20, 24, place: "Trees_01_1"),
        View("ferry", 19.8f, new(2.3f, 0, 6.7f), 17, 26, place: "ferry_landing"),
        View("notices", 19.8f, new(4.6f, 0, 2.4f), 12, 24, place: "ferry_landing"),
        View("stalls", 19.8f, new(-1, 0, 4.6f), 12, 26, place: "ferry_landing"),
        View("tent", 20, new(1, 0, 0.5f), 9, 24, place: "herbwife_tent"),
        View("fell", 19, new(0, 0, 2), 22, 30, place: "wolf_fell"),
        View("vault", 20, new(2, 0, 1), 22, 24, place: "seed_vault"),
        View(
            "horde",
            18.4f,
            new(1, 0, -7.5f),
            19,
            30,
            static battle => battle.StartRoutine(RaidStages.StartStampede(battle, distance: 9))
        ),
        View("stockade", 18.3f, new(0, 0, -12), 22, 30, RaidStages.ChopGate, "reaver_stockade"),
        View("doorstep", 7.6f, new(-0.6f, 0, 1.8f), 9, 24, HomeStages.ShowParcel),
        View("hearth", 18.9f, new(-4.2f, 0, -3.4f), 20, 34, HomeStages.ShowHearth),
    ];

    /// <summary>
    /// Prefixes the name, so "camp" becomes the stage "backdrop_camp". Without an arrangement the
    /// scene is shown as it is, and without a place no move is made.
    /// </summary>
    static PlayStage View(
        string name,
        float hour,
        Vector3 focus,
        float distance,
        float pitch,
        Action<BattleController>? arrange = null,
        string? place = null
    ) =>
        new(
            $"backdrop_{name}",
            battle =>
            {
                // Runs before framing, because Frame hides only the silhouettes and names that
                // exist when it searches for them; views that the arrangement creates at once are
                // thus included.
                arrange?.Invoke(battle);
                Frame(battle, focus, distance, pitch);
            },
            game =>
            {
                if (place is not null)
                    RaidStages.GoTo(game, place);
                // Comes after the move, so that this hour has the last word.
                HomeStages.SetHour(game, hour);
            }
        );

    /// <summary>Shows the place without interface, markers and names.</summary>
    public static void Frame(BattleController battle, Vector3 focus, float distance, float pitch)
    {
        battle.BattleUiController.EnableUi(false);
        battle.BattleUiController.Container.WindowVitals.Object.Active = false;
        battle.BattleUiController.Container.HudCanvas.Object.Active = false;
        battle.BattleUiController.Container.NotificationController.Enabled = false;
        battle.PlayerView.UseTargetChecker.SetActiveVisual(false);
        battle.EnemyTargetController.Object.Active = false;
        foreach (var silhouettes in battle.Object.GetComponentsInChildren<XRayReplacement>())
            silhouettes.Object.Active = false;
        // A character without a name label is skipped, as the null-conditional assignment then
        // does nothing.
        foreach (var view in battle.LocationController.Object.GetComponentsInChildren<CharacterController>())
            view.CharacterContainer.TextName?.Object.Active = false;
        var camera = battle.CameraSystemController;
        // The camera object must carry a Cutaway; without one this line throws.
        camera.Object.GetComponent<Cutaway>()!.Enabled = false;
        // Lowered before the distance is set, so that the minimum does not stand in the way of
        // close views such as the tent at 9.
        camera.MinimumCameraDistance = 0;
        camera.SetCameraDistance(distance);
        (camera.PitchAngle, camera.FollowPosition) = (pitch, focus);
        // The camera should hold the focus point given above rather than track a transform.
        battle.Manager.ModelView.CameraModelView.FollowTransform = false;
    }
}
