/*
 * Models that stand at an event's point on the map and are reused through a pool. Init places a
 * model and activates it; Prepare clears its icons and deactivates it, so a reused model shows
 * again only after another Init. One variant adds a line to the map's origin, and another swaps
 * two objects to show the state of a raid.
 */
using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Client.Common.Pools;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.WorldMap;

/// <summary>The pooled model at an event's point.</summary>
public class EventPoint3dController : SinglePoolItemController
{
    public required ColliderButton ColliderButton { get; init; }

    public GlobalMapPointWorldIconsOverlay? IconsOverlay { get; init; }

    public virtual void Init(GameManager manager, Vector3 position)
    {
        ManagerInit(manager);
        Transform.Position = position;
        Object.Active = true;
    }

    public override void Prepare()
    {
        IconsOverlay?.Clear();
        Object.Active = false;
    }
}

/// <summary>Draws a line between the model and the map's origin.</summary>
public sealed class RevengeEventPoint3DController : EventPoint3dController
{
    public required LineRenderer Line { get; init; }

    /// <summary>The line starts at the model.</summary>
    public bool Inverse { get; init; }

    public override void Init(GameManager manager, Vector3 position)
    {
        base.Init(manager, position);
        Line.SetPoints(Inverse ? [position, Vector3.Zero] : [Vector3.Zero, position]);
        Line.Enabled = true;
    }

    public override void Prepare()
    {
        base.Prepare();
        // Init enables the line and Prepare leaves it enabled, so emptying its points is what
        // removes the old event's line.
        Line.SetPoints([]);
    }
}

public sealed class StartRaidEventPoint3DController : EventPoint3dController
{
    public required SceneObject DefaultGo { get; init; }

    public required SceneObject RaidedGo { get; init; }

    /// <summary>
    /// Sets both objects together, so exactly one of them is active after a call.
    /// </summary>
    public void SetStarted(bool isStarted) => (RaidedGo.Active, DefaultGo.Active) = (isStarted, !isStarted);
}
