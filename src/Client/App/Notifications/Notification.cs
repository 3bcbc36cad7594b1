namespace Emberhold.Client.App.Notifications;

/// <summary>Something that the player wants to hear of while the game is closed. The texts are terms.</summary>
/// <param name="Category">Players switch these on and off.</param>
public abstract record Notification(string Category, string Id, string Title, string Text)
{
    /// <summary>It will come to pass.</summary>
    public abstract bool Check();

    /// <summary>From now on.</summary>
    public abstract TimeSpan GetDelay();
}

/// <summary>The laboratory can be entered anew.</summary>
public sealed record BunkerResetNotification(GameManager Manager)
    : Notification("bunker", "bunker", "notification_laboratory_reset_title", "notification_laboratory_reset_text")
{
    double SecondsLeft =>
        Manager.Player!.Resources.TryGetValue("laboratory_location_reset", out var reset)
            ? reset.GetAmount() - Manager.TsNow.Now
            : 0;

    public override bool Check() => SecondsLeft > 0;

    public override TimeSpan GetDelay() => TimeSpan.FromSeconds(SecondsLeft);
}
