using System.Collections;
using System.Numerics;
using Emberhold.Game.Model.Locations.Loot;
using Emberhold.Platform.Animation;
using Emberhold.Platform.Drawing;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Locations.Objects;

public enum ConveyorType
{
    Rationing,
    Survival,
    Combat,
}

public sealed record ConveyorChest(ConveyorType Type, SceneObject Root, Transform Lid);

public sealed class LocationConveyorContainer : LocationChestContainer
{
    /// <summary>Has the triggers "Open" and "Close".</summary>
    public Animator GateAnimator { get; set; } = null!;

    /// <summary>Moves along the belt and carries the chest variants.</summary>
    public Transform ChestParent { get; set; } = null!;

    public Renderer BeltRenderer { get; set; } = null!;

    public Transform ChestStartPosition { get; set; } = null!;

    public Transform ChestEndPosition { get; set; } = null!;

    /// <summary>Maps the fraction of <see cref="WorkTime"/> to the progress of the ride.</summary>
    public Curve WorkTimerCurve { get; set; } = Curve.Line;

    /// <summary>Seconds.</summary>
    public float WorkTime { get; set; }

    /// <summary>Seconds of progress at which the gate opens.</summary>
    public float OpenTime { get; set; }

    public float CloseTime { get; set; }

    /// <summary>Texture offset of the belt at the end of the ride.</summary>
    public float BeltScrollDistance { get; set; }

    public List<ConveyorChest> Chests { get; } = [];

    /// <summary>Shows only the variants of this type and returns the last of them.</summary>
    public ConveyorChest? SetChest(ConveyorType type)
    {
        foreach (var chest in Chests)
            chest.Root.Active = chest.Type == type;
        return Chests.FindLast(chest => chest.Type == type);
    }
}

/// <summary>A chest that rides out on a belt once its unlock requirement holds, and is usable only after the ride.</summary>
public sealed class LocationConveyorController : LocationChestController
{
    const double PollInterval = 0.1;

    public ConveyorType Type { get; init; }

    public override string ControllerTag => "conveyor";

    public override bool CheckUse => Container.UseCollider.Enabled;

    LocationConveyorContainer Belt => (LocationConveyorContainer)Container;

    public override void Init(LocationController location, LootObjectModel loot)
    {
        if (Belt.SetChest(Type) is { } chest)
            Container.ChestLidTransform = chest.Lid;
        base.Init(location, loot);
        Container.UseCollider.Enabled = LootModel.CanUnlock(LocationModel);
        ShowProgress(CheckUse ? 1 : 0);
        if (!CheckUse)
            StartRoutine(Deliver());
    }

    IEnumerator Deliver()
    {
        while (!LootModel.CanUnlock(LocationModel))
            yield return Wait.Seconds(PollInterval);
        if (!LootModel.UnlockModel.IsUnlocked)
            Unlock();
        Location.PlaySound("sounds_bunker_conveyor");

        var gateSteps = new Queue<(float Time, string Trigger)>([(Belt.OpenTime, "Open"), (Belt.CloseTime, "Close")]);
        for (var time = 0f; time <= Belt.WorkTime; )
        {
            yield return null;
            time += World.Time.Delta;
            var progress = Belt.WorkTimerCurve.Evaluate(time / Belt.WorkTime);
            while (gateSteps.TryPeek(out var step) && step.Time <= progress * Belt.WorkTime)
                Belt.GateAnimator.SetTrigger(gateSteps.Dequeue().Trigger);
            ShowProgress(Math.Clamp(progress, 0, 1));
        }
        Container.UseCollider.Enabled = true;
    }

    void ShowProgress(float progress)
    {
        Belt.ChestParent.Position = Vector3.Lerp(
            Belt.ChestStartPosition.Position,
            Belt.ChestEndPosition.Position,
            progress
        );
        (Belt.BeltRenderer.Overrides ??= new()).Set(
            "_MainTex_ST",
            new Vector4(1, 1, 0, Belt.BeltScrollDistance * progress)
        );
    }
}
