using System.Buffers.Text;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using Emberhold.Framework.Diagnostics;

namespace Emberhold.LocalServer;

/// <summary>File storage for players: one folder each, holding the account and the save with their checksums.</summary>
sealed class PlayerStore(string folder)
{
    const int UidLength = 32;

    /// <summary>Creates an account. The secret is returned once; only its hash is stored.</summary>
    public (string Uid, string Secret) Create()
    {
        var uid = RandomNumberGenerator.GetHexString(UidLength, lowercase: true);
        var secret = RandomNumberGenerator.GetHexString(64, lowercase: true);
        WriteAccount(uid, new Account(Hash(secret), []));
        return (uid, secret);
    }

    public bool VerifySecret(string uid, string secret)
    {
        if (ReadAccount(uid) is { } account)
            return CryptographicOperations.FixedTimeEquals(
                Encoding.ASCII.GetBytes(account.SecretHash),
                Encoding.ASCII.GetBytes(Hash(secret))
            );
        if (IsUid(uid))
            Log.Warning($"The account of player {uid} is missing or corrupt");
        return false;
    }

    /// <summary>
    /// Recreates a missing or corrupt account with the presented credential, so that local progress survives damage to
    /// the server's folder. Returns false if the account is intact or the credential is malformed.
    /// </summary>
    public bool TryRestoreAccount(string uid, string secret)
    {
        if (!IsUid(uid) || secret.Length < UidLength || ReadAccount(uid) is not null)
            return false;
        if (File.Exists(PathOf(uid, "account")))
            ChecksummedFile.Quarantine(PathOf(uid, "account"));
        WriteAccount(uid, new Account(Hash(secret), []));
        return true;
    }

    /// <summary>Returns the uploaded save, or null if there is none. A corrupt save is quarantined.</summary>
    public byte[]? ReadSave(string uid, out bool wasCorrupt)
    {
        var path = PathOf(uid, "save");
        wasCorrupt = false;
        if (!File.Exists(path))
            return null;
        if (ChecksummedFile.Read(path, file => Base64.IsValid(file)) is { } save)
            return save;
        ChecksummedFile.Quarantine(path);
        wasCorrupt = true;
        return null;
    }

    public void WriteSave(string uid, byte[] save) => ChecksummedFile.Write(PathOf(uid, "save"), save);

    /// <summary>Returns the consumed purchases: product id to order id to timestamp.</summary>
    public Dictionary<string, Dictionary<string, long>> ReadPurchases(string uid) => ReadAccount(uid)?.Purchases ?? [];

    /// <summary>Marks a purchase as consumed. Idempotent: the first timestamp is kept.</summary>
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

    // All access starts here, so this validates the untrusted id against path traversal.
    Account? ReadAccount(string uid)
    {
        if (!IsUid(uid) || !File.Exists(PathOf(uid, "account")))
            return null;
        return ChecksummedFile.Read(PathOf(uid, "account"), file => file[0] == '{') is { } json ? Parse(json) : null;
    }

    static Account? Parse(byte[] json)
    {
        try
        {
            return JsonSerializer.Deserialize<Account>(json) is { SecretHash: not null, Purchases: not null } account
                ? account
                : null;
        }
        catch (JsonException)
        {
            return null;
        }
    }

    void WriteAccount(string uid, Account account) =>
        ChecksummedFile.Write(PathOf(uid, "account"), JsonSerializer.SerializeToUtf8Bytes(account));

    sealed record Account(string SecretHash, Dictionary<string, Dictionary<string, long>> Purchases);
}
