using System.Diagnostics.CodeAnalysis;
using Emberhold.Framework.Codecs;
using Emberhold.Framework.Values;

namespace Emberhold.Game.Net.Session;

/// <summary>
/// The credential of a player as text, for the gateway and for saves. What is in it is the server's business.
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
