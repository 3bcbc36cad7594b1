namespace Emberhold.Game.Net.Social;

public enum SignInStatus
{
    Success,
    Canceled,
    NetworkError,
    Unavailable,
}

/// <summary>The platform's sign-in service, used to recover progress on another device.</summary>
public interface ISocialSignIn
{
    /// <summary>False on platforms without the service.</summary>
    bool IsAvailable { get; }

    bool IsSignedIn => UserId != "";

    /// <summary>Preference that remembers the account whose link was last checked.</summary>
    string CheckedKey => "social_gpgs_id_checked";

    /// <summary>Empty while signed out.</summary>
    string UserId { get; }

    string UserName { get; }

    /// <summary>ID token for the game server; empty if unavailable.</summary>
    string IdToken { get; }

    /// <summary>Signs in.</summary>
    /// <param name="isManual">The player requested it, so a prompt may be shown.</param>
    Task<SignInStatus> SignIn(bool isManual);
}

/// <summary>Null object for platforms without a sign-in service.</summary>
public sealed class NoSignIn : ISocialSignIn
{
    public bool IsAvailable => false;

    public string UserId => "";

    public string UserName => "";

    public string IdToken => "";

    public Task<SignInStatus> SignIn(bool isManual) => Task.FromResult(SignInStatus.Unavailable);
}
