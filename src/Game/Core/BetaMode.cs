using System.Buffers;
using System.Security.Cryptography;
using System.Text;
using Emberhold.Platform.Preferences;

namespace Emberhold.Game.Core;

/// <summary>
/// Beta tester mode, which uses separate saves that are never uploaded. A token from a deep link enables it for one
/// game version, starting with the next launch.
/// </summary>
public static class BetaMode
{
    public const string PrefsKey = "beta.token";

    const int TokenLength = 64;

    static readonly SearchValues<char> HexDigits = SearchValues.Create("0123456789abcdefABCDEF");

    public static bool IsActive
    {
        get => LastStatus == ResolveStatus.Active;
        internal set => GameStatics.Current.BetaStatus = value ? ResolveStatus.Active : null;
    }

    /// <summary>The game version the token was issued for; empty when beta mode is off.</summary>
    public static string ActivatedForVersion => GameStatics.Current.BetaVersion;

    /// <summary>Null until <see cref="ResolveCachedState"/> has run.</summary>
    public static ResolveStatus? LastStatus => GameStatics.Current.BetaStatus;

    /// <summary>Stores the token for the next launch if it matches this version and salt.</summary>
    public static bool TryActivate(string token, string appVersion, string salt, PreferenceStore options)
    {
        if (salt == "" || !Matches(token, appVersion, salt))
            return false;
        options.SetText(PrefsKey, token);
        options.Save();
        return true;
    }

    /// <summary>Deletes the token, so the next launch is a normal one.</summary>
    public static void Deactivate(PreferenceStore options)
    {
        options.Delete(PrefsKey);
        options.Save();
    }

    /// <summary>Resolves the mode from the stored token. Later calls are ignored.</summary>
    public static void ResolveCachedState(string appVersion, string salt, PreferenceStore options)
    {
        if (LastStatus is not null)
            return;
        GameStatics.Current.BetaStatus = StatusOf(appVersion, salt, options);
        if (IsActive)
            GameStatics.Current.BetaVersion = appVersion;
    }

    public static bool IsValidHex64(string text) =>
        text.Length == TokenLength && !text.AsSpan().ContainsAnyExcept(HexDigits);

    public static string ComputeExpectedToken(string appVersion, string salt) => Hash($"{appVersion}:{salt}");

    /// <summary>Identifies a beta cycle in reports without revealing the salt.</summary>
    public static string ComputeCycleId(string salt) => Hash(salt)[..8];

    internal static ResolveStatus StatusOf(string appVersion, string salt, PreferenceStore options)
    {
        var token = options.GetText(PrefsKey);
        return salt == "" ? ResolveStatus.BetaUnavailable
            : !options.Has(PrefsKey) ? ResolveStatus.None
            : !IsValidHex64(token) ? ResolveStatus.Corrupted
            : Matches(token, appVersion, salt) ? ResolveStatus.Active
            : ResolveStatus.Mismatch;
    }

    static string Hash(string text) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(text)));

    static bool Matches(string token, string appVersion, string salt) =>
        token.Equals(ComputeExpectedToken(appVersion, salt), StringComparison.OrdinalIgnoreCase);
}

public enum ResolveStatus
{
    /// <summary>No token is stored.</summary>
    None,
    Active,

    /// <summary>The token is for another version or salt.</summary>
    Mismatch,

    /// <summary>The stored token is malformed.</summary>
    Corrupted,

    /// <summary>The server offers no beta.</summary>
    BetaUnavailable,
}
