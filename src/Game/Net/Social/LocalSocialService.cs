namespace Emberhold.Game.Net.Social;

/// <summary>A sign-in without a platform: always signed in, but with no identity to link progress to.</summary>
public sealed class LocalSocialService : ISocialSignIn
{
    public bool IsAvailable => true;

    public bool IsSignedIn => true;

    public string CheckedKey => "social_local_id_checked";

    public string UserId => "";

    public string UserName => "local";

    public string IdToken => "";

    /// <summary>The silent sign-in succeeds; there is no prompt to show for a manual one.</summary>
    public Task<SignInStatus> SignIn(bool isManual) =>
        Task.FromResult(isManual ? SignInStatus.Unavailable : SignInStatus.Success);
}
