using Emberhold.Framework.Data;
using Emberhold.Game.Core;

namespace Emberhold.Game.Net.Social;

public enum SubExtractFailure
{
    None,
    MalformedToken,
    MissingSub,
}

/// <summary>Reads the "sub" claim of a JSON Web Token. Only the server verifies the token.</summary>
public static class IdTokenSubExtractor
{
    /// <summary>The subject is empty on failure.</summary>
    public static (string Sub, SubExtractFailure Failure) Extract(string idToken)
    {
        try
        {
            if (
                idToken.Split('.') is not [_, var payload, ..]
                || TextHelper.Base64UrlDecodeToString(payload) is not { } json
            )
                return ("", SubExtractFailure.MalformedToken);
            return JsonReader.ReadNode(json).GetValue("sub")?.ToString() is { Length: > 0 } sub
                ? (sub, SubExtractFailure.None)
                : ("", SubExtractFailure.MissingSub);
        }
        catch (FormatException)
        {
            return ("", SubExtractFailure.MalformedToken);
        }
    }
}
