using System.Buffers;
using System.Security.Cryptography;
using System.Text;
using Emberhold.Platform.Preferences;

namespace Emberhold.Game.Core;

/// <summary>
/// Whether this is the game of a tester, who keeps saves of his own that never reach the server. A token from a link turns it
/// on for one version of the game, from the next start on; the mode does not change while the game runs.
/// </summary>
public static class BetaMode
{
    public const string PrefsKey = "beta.token";

    const int TokenLength = 64;

    static readonly SearchValues<char> HexDigits = SearchValues.Create("0123456789abcdefABCDEF");

    public static bool IsActive { get; internal set; }

    /// <summary>The version that the token was made for; empty when the mode is off.</summary>
    public static string ActivatedForVersion { get; private set; } = "";

    /// <summary>None until the mode was decided.</summary>
    public static ResolveStatus? LastStatus { get; private set; }

    /// <summary>Keeps the token for the next start if it belongs to this version and salt.</summary>
    public static bool TryActivate(string token, string appVersion, string salt, PreferenceStore options)
    {
        if (salt == "" || !Fits(token, appVersion, salt))
            return false;
        options.SetText(PrefsKey, token);
        options.Save();
        return true;
    }

    /// <summary>Forgets the token; the next start is one of the normal game.</summary>
    public static void Deactivate(PreferenceStore options)
    {
        options.Delete(PrefsKey);
        options.Save();
    }

    /// <summary>Decides the mode by the token that was kept. Only the first call counts.</summary>
    public static void ResolveCachedState(string appVersion, string salt, PreferenceStore options)
    {
        if (LastStatus is not null)
            return;
        LastStatus = StatusOf(appVersion, salt, options);
        IsActive = LastStatus == ResolveStatus.Active;
        if (IsActive)
            ActivatedForVersion = appVersion;
    }

    public static bool IsValidHex64(string text) =>
        text.Length == TokenLength && !text.AsSpan().ContainsAnyExcept(HexDigits);

    public static string ComputeExpectedToken(string appVersion, string salt) => Hash($"{appVersion}:{salt}");

    /// <summary>Tells tests from each other in reports, without giving the salt away.</summary>
    public static string ComputeCycleId(string salt) => Hash(salt)[..8];

    internal static ResolveStatus StatusOf(string appVersion, string salt, PreferenceStore options)
    {
        var token = options.GetText(PrefsKey);
        return salt == "" ? ResolveStatus.BetaUnavailable
            : !options.Has(PrefsKey) ? ResolveStatus.None
            : !IsValidHex64(token) ? ResolveStatus.Corrupted
            : Fits(token, appVersion, salt) ? ResolveStatus.Active
            : ResolveStatus.Mismatch;
    }

    static string Hash(string text) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(text)));

    static bool Fits(string token, string appVersion, string salt) =>
        token.Equals(ComputeExpectedToken(appVersion, salt), StringComparison.OrdinalIgnoreCase);
}

public enum ResolveStatus
{
    /// <summary>There is no token.</summary>
    None,
    Active,

    /// <summary>The token is for another version or salt.</summary>
    Mismatch,

    /// <summary>What was kept is no token.</summary>
    Corrupted,

    /// <summary>The server offers no beta.</summary>
    BetaUnavailable,
}
