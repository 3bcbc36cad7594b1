/*
 * Moves the player's marker over the world map. The controller listens to the trip model's events
 * and passes them on to the marker container and the road; the container then reads the model on
 * each update until the trip ends. Attach must run first, since it initialises the road and the
 * marker, and Dispose removes the handlers and hides the marker. The container's road field tells
 * its two states apart: null while the marker stands, set while it travels.
 */
using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Client.Common.Following;
using Emberhold.Client.Common.Kit;
using Emberhold.Client.Ui.WorldMap;
using Emberhold.Framework.Numbers;
using Emberhold.Game.Core;
using Emberhold.Game.Model.WorldMap;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.WorldMap;

/// <summary>The player's marker. It stands on the current point, or follows the road and shows the time left.</summary>
public sealed class GlobalMapPlayerContainer : Component, IUpdate
{
    GlobalMapMovement movement = null!;
    RoadController roadController = null!;
    GlobalMapRoad? road;
    /// <summary>
    /// The number last written to the label, so that the text is built only when it changes.
    /// </summary>
    int shownSeconds;

    public required SceneObject Root { get; init; }

    /// <summary>Mirrored to face the direction of travel.</summary>
    public required Transform IconTransform { get; init; }

    public required SceneObject TimeRoot { get; init; }

    public required CustomText TimeLabel { get; init; }

    /// <summary>The marker's area, which labels leave free.</summary>
    public required RectTransform PinArea { get; init; }

    public required FollowPoint FollowPoint { get; init; }

    public required GoInButtonController GoInButtonController { get; init; }

    public void Init(Camera camera, GlobalMapMovement mapMovement, RoadController roads)
    {
        (movement, roadController) = (mapMovement, roads);
        FollowPoint.Init(camera);
    }

    /// <summary>
    /// Drops the road whether showing or hiding, so a trip under way needs StartMove again after
    /// this call.
    /// </summary>
    public void SetActive(bool active)
    {
        (Root.Active, TimeRoot.Active, road) = (active, false, null);
        FollowPoint.Stop();
    }

    public void SetPosition(Vector3 position) => FollowPoint.Follow(position with { Y = RoadController.Height });

    public void StartMove()
    {
        var points = movement.MapPoints;
        var (from, to) = (
            points.GetV3Position(movement.LastGlobalMapPointId),
            points.GetV3Position(movement.GlobalMapPointId)
        );
        // Must run before Positions is read below, because the marker follows the points laid out
        // here.
        roadController.Generate(from, to, movement.SignA, movement.SignB, movement.IsBoosted);
        road = new GlobalMapRoad(roadController.Positions);
        IconTransform.LocalScale = new Vector3(to.X > from.X ? 1 : -1, 1, 1);
        TimeRoot.Active = true;
        // Places the marker at once; for a trip already under way that is partway along the road,
        // not at its start.
        Update();
    }

    /// <summary>Shows the road as run or walked.</summary>
    public void BoostMovement(bool isBoosted) => roadController.SetState(isBoosted);

    public void Update()
    {
        if (road is null)
            return;
        // Position 30 on a distance of 120 gives 0.25. A finished trip or a zero distance gives 1,
        // which avoids a division by zero and puts the marker on the end of the road before the
        // road is dropped below.
        var fraction =
            movement.IsMoving && movement.GetDistance() is > 0 and var distance ? movement.Position / distance : 1;
        SetPosition(road.GetPosition(fraction));
        roadController.SetProgress(fraction);
        if (!movement.IsMoving)
        {
            (road, TimeRoot.Active) = (null, false);
        }
        else if (movement.TimeLast.ToInt() + 1 is var seconds && seconds != shownSeconds)
        {
            // The added one makes the label read 1, not 0, while the whole seconds left are 0.
            shownSeconds = seconds;
            TimeLabel.Text = TextHelper.ParsTimeDigits(seconds);
        }
    }
}

/// <summary>Keeps the player's marker and the road in step with the trip.</summary>
public sealed class GlobalMapPlayerController(GlobalMapController map) : IDisposable
{
    readonly GlobalMapMovement movement = map.Movement;
    readonly GlobalMapPlayerContainer marker = map.Container.PlayerPoint;
    readonly RoadController road = map.Container.RoadController;

    public void Attach()
    {
        road.Init(tierId => MapTiers.IsOpen(map.Manager.Player!, tierId));
        marker.Init(map.UiController.MainCamera, movement, road);
        marker.GoInButtonController.Init(map);
        // Must come before the marker is placed, since SetActive drops the road and stops the
        // follow point.
        marker.SetActive(true);
        movement.MoveStarted += OnMoveStarted;
        movement.Arrived += OnArrived;
        movement.ChangeSpeed += OnChangeSpeed;
        // A trip may have begun before the map was attached, in which case its MoveStarted was not
        // heard here.
        if (movement.IsMoving)
            MovePlayer();
        else
            marker.SetPosition(movement.MapPoints.GetV3Position(movement.GlobalMapPointId));
    }

    public void Dispose()
    {
        movement.MoveStarted -= OnMoveStarted;
        movement.Arrived -= OnArrived;
        movement.ChangeSpeed -= OnChangeSpeed;
        marker.GoInButtonController.Dispose();
        marker.SetActive(false);
    }

    public void MovePlayer() => marker.StartMove();

    void OnMoveStarted(GlobalMapMovement _) => MovePlayer();

    void OnArrived(GlobalMapMovement _)
    {
        road.Clear();
        map.CameraDrag.Reveal(movement.MapPoints.GetV3Position(movement.GlobalMapPointId));
        map.Manager.PlaySound("sounds_interfce_drop");
    }

    void OnChangeSpeed(GlobalMapMovement _) => marker.BoostMovement(movement.IsBoosted);
}
