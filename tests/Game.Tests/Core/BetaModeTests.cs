using Emberhold.Game.Core;
using Emberhold.Platform.Preferences;
using Xunit;

namespace Emberhold.Game.Tests.Core;

public class BetaModeTests
{
    // SHA-256 of "1.2:salt".
    const string Token = "59c9e5f050e0eda51c6d5903a8bbf091743d1da19e3a04fd4a2c4026423638f7";

    readonly PreferenceStore options = new();

    [Fact]
    public void TokenIsValidForOneVersionAndSalt()
    {
        Assert.False(BetaMode.TryActivate(Token, "1.3", "salt", options));
        Assert.False(BetaMode.TryActivate(Token, "1.2", "", options));
        Assert.False(BetaMode.TryActivate(Token[1..], "1.2", "salt", options));
        Assert.Equal(ResolveStatus.None, BetaMode.StatusOf("1.2", "salt", options));

        Assert.True(BetaMode.TryActivate(Token.ToUpperInvariant(), "1.2", "salt", options));
        Assert.Equal(ResolveStatus.Active, BetaMode.StatusOf("1.2", "salt", options));
        Assert.Equal(ResolveStatus.Mismatch, BetaMode.StatusOf("1.3", "salt", options));
        Assert.Equal(ResolveStatus.BetaUnavailable, BetaMode.StatusOf("1.2", "", options));

        options.SetText(BetaMode.PrefsKey, Token[1..]);
        Assert.Equal(ResolveStatus.Corrupted, BetaMode.StatusOf("1.2", "salt", options));
        BetaMode.Deactivate(options);
        Assert.Equal(ResolveStatus.None, BetaMode.StatusOf("1.2", "salt", options));
    }
}
