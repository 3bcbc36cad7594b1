using System.Text;
using System.Text.Json;
using Emberhold.Framework.Codecs;
using Emberhold.Framework.Compression;
using Emberhold.Framework.Diagnostics;
using Emberhold.Framework.Messages;
using Emberhold.Framework.Properties;
using Emberhold.Framework.Values;

namespace Emberhold.LocalServer;

/// <summary>
/// Handles the requests of authorized players. Every request gets a response, because the client disconnects on a
/// timeout.
/// </summary>
sealed class PlayerRequests(PlayerStore players, ServerClock clock)
{
    /// <summary>The game's own ids have up to 50 characters.</summary>
    const int MaxPurchaseIdLength = 200;

    static readonly (bool, IValue) Ok = (true, new StringValue("ok"));

    /// <summary>Returns the response or the rejection reason.</summary>
    public (bool IsAck, IValue Value) Handle(string uid, IValue request)
    {
        try
        {
            return request.TryGetNode(0).AsString("") switch
            {
                "google_get" => (true, Load(uid)),
                "google_set" => Save(uid, Read(new GoogleSetMessage(), request)),
                "use_transaction" => UseTransaction(uid, Read(new UseTransactionMessage(), request)),
                "google_get_binding" => Reject("not_found"),
                _ => Reject("unknown_request"),
            };
        }
        catch (Exception exception)
        {
            Log.Error($"Request from player {uid} failed", exception);
            return Reject("server_error");
        }
    }

    static (bool, IValue) Reject(string reason) => (false, new StringValue(reason));

    IValue Load(string uid)
    {
        var save = players.ReadSave(uid, out var isUnreadable);
        var purchases = players.ReadPurchases(uid);
        if (save == null && purchases.Count == 0 && !isUnreadable)
            return new NullValue();

        var response = new OrderedDictionary<string, IValue>
        {
            ["transactions"] = Map(purchases, orders => Map(orders, time => new LongValue(time))),
            ["unused_transactions"] = new DictionaryValue([]),
        };
        if (save != null)
            response["data"] = new StringValue(Encoding.UTF8.GetString(WithoutCredential(save)));
        // Without this flag a client that has no local save would silently start a new game.
        if (isUnreadable)
            response["save_damaged"] = new BoolValue(true);
        return new DictionaryValue(response);
    }

    /// <summary>Saves from earlier versions of the game contain the account's credential.</summary>
    static byte[] WithoutCredential(byte[] save)
    {
        try
        {
            var json = SavePacker.Unpack(save, SavePacker.MaxForeignSize);
            if (!SavePacker.EraseCredential(json))
                return save;
            var packed = Array.Empty<byte>();
            var length = new SavePacker().Pack(json, ref packed);
            return packed[..length];
        }
        catch (Exception exception) when (exception is InvalidDataException or JsonException)
        {
            return save;
        }
    }

    static DictionaryValue Map<T>(Dictionary<string, T> items, Func<T, IValue> convert) =>
        new(
            new OrderedDictionary<string, IValue>(
                items.Select(item => KeyValuePair.Create(item.Key, convert(item.Value)))
            )
        );

    (bool, IValue) Save(string uid, SetMessage message)
    {
        // An empty save would load as a new player.
        if (message.SetData is not { Length: > 0 } save || Crc32.Compute(save) != message.Checksum)
            return Reject("damaged");
        players.WriteSave(uid, save);
        return Ok;
    }

    (bool, IValue) UseTransaction(string uid, UseTransactionMessage message)
    {
        return
            message.Description is { Length: <= MaxPurchaseIdLength } id
            && message.Transaction is { Length: <= MaxPurchaseIdLength } orderId
            && players.TryUsePurchase(uid, id, orderId, clock.UnixMilliseconds / 1000)
            ? Ok
            : Reject("wrong_params");
    }

    static T Read<T>(T message, IValue request)
        where T : Message
    {
        message.From(request);
        return message;
    }
}
