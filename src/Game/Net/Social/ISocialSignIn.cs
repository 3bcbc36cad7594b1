namespace Emberhold.Game.Net.Social;

/// <summary>The platform's sign-in service, used to recover progress on another device.</summary>
public interface ISocialSignIn
{
    /// <summary>Empty while signed out.</summary>
    string UserId { get; }

    string UserName { get; }

    /// <summary>ID token for the game server; empty if unavailable.</summary>
    string IdToken { get; }

    /// <summary>Signs in.</summary>
    /// <param name="isManual">The player requested it, so a prompt may be shown.</param>
    /// <returns>True if signed in.</returns>
    Task<bool> SignIn(bool isManual);
}

/// <summary>Null object for platforms without a sign-in service.</summary>
public sealed class NoSignIn : ISocialSignIn
{
    public string UserId => "";

    public string UserName => "";

    public string IdToken => "";

    public Task<bool> SignIn(bool isManual) => Task.FromResult(false);
}
