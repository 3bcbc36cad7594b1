namespace Emberhold.Game.Net.Social;

/// <summary>The system's sign-in service, by which a player finds his progress again on another device.</summary>
public interface ISocialSignIn
{
    /// <summary>Empty while nobody is signed in.</summary>
    string UserId { get; }

    string UserName { get; }

    /// <summary>Proves to the game server who is signed in; empty when there is no proof.</summary>
    string IdToken { get; }

    /// <param name="isManual">The player wants it, and may be asked.</param>
    /// <returns>Whether somebody is signed in now.</returns>
    Task<bool> SignIn(bool isManual);
}

/// <summary>For systems without such a service: nobody is ever signed in.</summary>
public sealed class NoSignIn : ISocialSignIn
{
    public string UserId => "";

    public string UserName => "";

    public string IdToken => "";

    public Task<bool> SignIn(bool isManual) => Task.FromResult(false);
}
