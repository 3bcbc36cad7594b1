using System.Collections.Concurrent;
using System.Security.Cryptography;
using System.Text;

namespace Emberhold.LocalServer;

/// <summary>
/// The keys that the gateway hands out and the user connection asks for. A player's newest key holds until the next
/// one or until the server stops, for a client that lost its connection comes back with the same.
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
