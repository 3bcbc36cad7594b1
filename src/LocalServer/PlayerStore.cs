using System.Buffers.Text;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using Emberhold.Framework.Diagnostics;
using Emberhold.Framework.Files;

namespace Emberhold.LocalServer;

/// <summary>File storage for players: one folder each, holding the account and the save with their checksums.</summary>
sealed class PlayerStore(string folder)
{
    const int UidLength = 32;

    /// <summary>Limits the account's file, which is read and written for each purchase. Far above normal use.</summary>
    const int MaxPurchases = 10_000;

    /// <summary>Paths of all uploaded saves.</summary>
    public string[] Saves =>
        Directory.Exists(folder) ? Directory.GetFiles(folder, "save", SearchOption.AllDirectories) : [];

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
    /// Recreates an account with the presented credential, so that local progress survives damage to the server's folder.
    /// Returns false if the account is intact or the credential is malformed.
    /// </summary>
    /// <param name="replaceUnreadable">Also replaces an account that exists but cannot be read. Anyone who knows the id
    /// could claim it.</param>
    public bool TryRestoreAccount(string uid, string secret, bool replaceUnreadable)
    {
        if (!IsUid(uid) || secret.Length < UidLength || ReadAccount(uid) is not null)
            return false;
        if (Path.Exists(PathOf(uid, "account")) && !replaceUnreadable)
            return false;
        WriteAccount(uid, new Account(Hash(secret), []), isDamaged: _ => true);
        return true;
    }

    /// <summary>Returns the uploaded save, or null if there is none or it is unreadable.</summary>
    public byte[]? ReadSave(string uid, out bool isUnreadable)
    {
        var path = PathOf(uid, "save");
        var save = Path.Exists(path) ? ReadSaveFile(path) : null;
        isUnreadable = save is null && Path.Exists(path);
        return save;
    }

    /// <summary>Replaces the uploaded save. A damaged one is renamed.</summary>
    public void WriteSave(string uid, byte[] save) => Write(uid, "save", save, path => ReadSaveFile(path) is null);

    /// <summary>Returns the consumed purchases: product id to order id to timestamp.</summary>
    public Dictionary<string, Dictionary<string, long>> ReadPurchases(string uid) => ReadAccount(uid)?.Purchases ?? [];

    /// <summary>
    /// Marks a purchase as consumed. Idempotent: the first timestamp is kept. Returns false if the account is full.
    /// </summary>
    public bool TryUsePurchase(string uid, string id, string orderId, long time)
    {
        var account = ReadAccount(uid) ?? throw new InvalidDataException($"Player {uid} has no account");
        if (!account.Purchases.TryGetValue(id, out var orders))
            account.Purchases[id] = orders = [];
        if (!orders.TryAdd(orderId, time))
            return true;
        if (account.Purchases.Values.Sum(orders => orders.Count) > MaxPurchases)
            return false;
        WriteAccount(uid, account);
        return true;
    }

    static string Hash(string secret) => Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(secret)));

    static bool IsUid(string uid) => uid.Length == UidLength && uid.All(char.IsAsciiHexDigitLower);

    static byte[]? ReadSaveFile(string path) => ChecksummedFile.Read(path, file => Base64.IsValid(file));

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

    void WriteAccount(string uid, Account account, Predicate<string>? isDamaged = null) =>
        Write(uid, "account", JsonSerializer.SerializeToUtf8Bytes(account), isDamaged);

    /// <summary>Returns once the file survives a power cut, because the player is then told that it is stored.</summary>
    void Write(string uid, string file, byte[] content, Predicate<string>? isDamaged = null)
    {
        var isNew = !Directory.Exists(PathOf(uid, ""));
        ChecksummedFile.Write(PathOf(uid, file), content, isDamaged);
        AtomicFile.FlushFolder(PathOf(uid, ""));
        if (isNew)
            AtomicFile.FlushFolder(folder);
    }

    sealed record Account(string SecretHash, Dictionary<string, Dictionary<string, long>> Purchases);
}
