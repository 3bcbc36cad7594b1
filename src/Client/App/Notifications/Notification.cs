using Emberhold.Game.Model.WorldMap;

namespace Emberhold.Client.App.Notifications;

/// <summary>A local notification, shown while the game is closed. Title and text are localization terms.</summary>
/// <param name="Category">Players can toggle each category.</param>
public abstract record Notification(string Category, string Id, string Title, string Text)
{
    /// <summary>Returns true if it should be scheduled.</summary>
    public abstract bool Check();

    /// <summary>Time from now until it fires.</summary>
    public abstract TimeSpan GetDelay();
}

/// <summary>Fires when a walk on the map ends.</summary>
public sealed record MapWalkNotification(GameManager Manager)
    : Notification("map_walk", "map_walk", "notification_map_walk_title", "notification_map_walk_text")
{
    GlobalMapMovement Movement => Manager.Player!.GlobalMapMovement;

    public override bool Check() => Movement is { IsMoving: true, IsBoosted: false };

    public override TimeSpan GetDelay() =>
        TimeSpan.FromSeconds(Movement.GetArriveTime(Movement.WalkSpeed) - Manager.TsNow.Now);
}

/// <summary>Fires when a code lock closes, after which the next entry finds its levels refilled.</summary>
public sealed record BunkerResetNotification(GameManager Manager)
    : Notification("bunker", "bunker", "notification_laboratory_reset_title", "notification_laboratory_reset_text")
{
    double SecondsLeft =>
        Manager
            .Player!.GlobalMapMovement.CodeLocationsCollection.Values.Where(static code => code.CheckUnlocked())
            .Select(static code => code.SecondsLeft)
            .DefaultIfEmpty()
            .Min();

    public override bool Check() => SecondsLeft > 0;

    public override TimeSpan GetDelay() => TimeSpan.FromSeconds(SecondsLeft);
}
