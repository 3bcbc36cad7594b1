using System.Collections;
using System.Numerics;
using Emberhold.Client.App;
using Emberhold.Platform.Physics;
using Emberhold.Platform.Scenes;

namespace Emberhold.Client.Scene.Construction.Structures;

/// <summary>A gate that swings open while the player is in its trigger. A swing always finishes before it reverses.</summary>
public sealed class BuilderBikeGarageGatewayController : Component, ITriggerReceiver
{
    public const float SwingSeconds = 1.6f;

    int playersNear;
    bool isSwinging;

    public required Transform Leaf { get; init; }

    public required Vector3 OpenAngles { get; init; }

    /// <summary>Blocks the passage unless the gate is fully open.</summary>
    public required SceneObject Blocker { get; init; }

    public string OpenSound { get; init; } = "sounds_garage_door_open";

    public string CloseSound { get; init; } = "sounds_garage_door_open";

    public bool IsOpen { get; private set; }

    public void TriggerEntered(Collider trigger, Collider other)
    {
        if (BuilderHatchController.PlayerOf(other) is { IsDead: false })
            Count(1);
    }

    // Also counts a player who died in the gateway, or it would stay open.
    public void TriggerExited(Collider trigger, Collider other)
    {
        if (BuilderHatchController.PlayerOf(other) is not null)
            Count(-1);
    }

    protected override void OnEnabled()
    {
        (playersNear, isSwinging, IsOpen) = (0, false, false);
        Leaf.LocalAngles = default;
        Blocker.Active = true;
    }

    void Count(int change)
    {
        playersNear = Math.Max(0, playersNear + change);
        if (IsOn && !isSwinging)
            StartRoutine(Swing());
    }

    IEnumerator Swing()
    {
        isSwinging = true;
        while (IsOpen != playersNear > 0)
        {
            IsOpen = !IsOpen;
            Blocker.Active = true;
            GameManager.Instance?.SoundManager?.PlaySound(IsOpen ? OpenSound : CloseSound, Transform);
            for (var progress = 0f; progress < 1; )
            {
                yield return null;
                progress = Math.Min(1, progress + World.Time.Delta / SwingSeconds);
                var eased = progress * progress * (3 - 2 * progress);
                Leaf.LocalAngles = OpenAngles * (IsOpen ? eased : 1 - eased);
            }
            Blocker.Active = !IsOpen;
        }
        isSwinging = false;
    }
}
