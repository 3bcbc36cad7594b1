using System.Collections.Concurrent;
using System.Security.Cryptography;
using System.Text;

namespace Emberhold.LocalServer;

/// <summary>
/// Connection tokens, issued by the gateway and checked on the user connection. A player's token stays valid until the
/// next one is issued or the server stops, because reconnects reuse it.
/// </summary>
sealed class Channels
{
    readonly ConcurrentDictionary<string, byte[]> tokens = new();

    public string Open(string uid)
    {
        var token = RandomNumberGenerator.GetHexString(32, lowercase: true);
        tokens[uid] = Encoding.UTF8.GetBytes(token);
        return token;
    }

    public bool Check(string uid, string token) =>
        tokens.TryGetValue(uid, out var known)
        && CryptographicOperations.FixedTimeEquals(known, Encoding.UTF8.GetBytes(token));
}
