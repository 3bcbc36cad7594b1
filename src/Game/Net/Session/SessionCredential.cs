using System.Diagnostics.CodeAnalysis;
using Emberhold.Framework.Codecs;
using Emberhold.Framework.Values;

namespace Emberhold.Game.Net.Session;

/// <summary>
/// Converts an opaque server credential to and from the Base64 token used in gateway calls and saves.
/// </summary>
public static class SessionCredential
{
    static readonly EtfEncoder Encoder = new();
    static readonly EtfDecoder Decoder = new();

    public static string ToToken(IValue credential) => Convert.ToBase64String(Encoder.Encode(credential));

    public static bool TryRead(string token, [NotNullWhen(true)] out IValue? credential)
    {
        credential = null;
        var bytes = new byte[token.Length];
        return Convert.TryFromBase64String(token, bytes, out var length)
            && Decoder.TryDecode(bytes.AsSpan(0, length), out credential);
    }
}
