using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using Emberhold.Framework.Files;

namespace Emberhold.LocalServer;

/// <summary>
/// The players in the data folder. Each has a folder of its own with two files: the account, and the save exactly as the
/// client sent it.
/// </summary>
sealed class PlayerStore(string folder)
{
    const int UidLength = 32;

    /// <summary>Makes a new player. The secret is told once: only its hash is kept.</summary>
    public (string Uid, string Secret) Create()
    {
        var uid = RandomNumberGenerator.GetHexString(UidLength, lowercase: true);
        var secret = RandomNumberGenerator.GetHexString(64, lowercase: true);
        WriteAccount(uid, new Account(Hash(secret), []));
        return (uid, secret);
    }

    public bool Check(string uid, string secret) =>
        ReadAccount(uid) is { } account
        && CryptographicOperations.FixedTimeEquals(
            Encoding.ASCII.GetBytes(account.SecretHash),
            Encoding.ASCII.GetBytes(Hash(secret))
        );

    /// <summary>
    /// Takes in a player whom nobody here knows any more, with the credential that he brings: his own machine may still
    /// hold his progress after the server's folder was lost. False for one who is known, or who brings nothing of use.
    /// </summary>
    public bool TakeIn(string uid, string secret)
    {
        if (!IsUid(uid) || secret.Length < UidLength || ReadAccount(uid) is not null)
            return false;
        WriteAccount(uid, new Account(Hash(secret), []));
        return true;
    }

    /// <summary>The save as it came, or nothing for a player who never saved.</summary>
    public byte[]? ReadSave(string uid)
    {
        var path = PathOf(uid, "save");
        return File.Exists(path) ? File.ReadAllBytes(path) : null;
    }

    public void WriteSave(string uid, byte[] save) => SafeFile.Write(PathOf(uid, "save"), save);

    /// <summary>The purchases that were used: order ids with their times, by what was bought.</summary>
    public Dictionary<string, Dictionary<string, long>> ReadPurchases(string uid) => ReadAccount(uid)?.Purchases ?? [];

    /// <summary>Notes a purchase as used; once noted it keeps its time.</summary>
    public void UsePurchase(string uid, string id, string orderId, long time)
    {
        var account = ReadAccount(uid) ?? throw new InvalidDataException($"Player {uid} has no account");
        if (!account.Purchases.TryGetValue(id, out var orders))
            account.Purchases[id] = orders = [];
        if (orders.TryAdd(orderId, time))
            WriteAccount(uid, account);
    }

    static string Hash(string secret) => Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(secret)));

    static bool IsUid(string uid) => uid.Length == UidLength && uid.All(char.IsAsciiHexDigitLower);

    string PathOf(string uid, string file) => Path.Combine(folder, uid, file);

    // Everything about a player begins here, so this is where an id from outside must not become a path of its own.
    Account? ReadAccount(string uid) =>
        IsUid(uid) && File.Exists(PathOf(uid, "account"))
            ? JsonSerializer.Deserialize<Account>(File.ReadAllBytes(PathOf(uid, "account")))
            : null;

    void WriteAccount(string uid, Account account) =>
        SafeFile.Write(PathOf(uid, "account"), JsonSerializer.SerializeToUtf8Bytes(account));

    sealed record Account(string SecretHash, Dictionary<string, Dictionary<string, long>> Purchases);
}
