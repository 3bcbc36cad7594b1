using Emberhold.Framework.Properties;

namespace Emberhold.Framework.Messages;

/// <summary>Reports that a purchase has been granted to the player.</summary>
public sealed class UseTransactionMessage : Message
{
    readonly StringProperty description = new("description");
    readonly StringProperty transaction = new("transaction");

    /// <summary>Creates the message.</summary>
    /// <param name="description">Product id.</param>
    /// <param name="transaction">Order id of the purchase.</param>
    public UseTransactionMessage(string? description = null, string? transaction = null)
        : base("use_transaction")
    {
        Data.AddProperty(this.description);
        Data.AddProperty(this.transaction);
        this.description.Value = description;
        this.transaction.Value = transaction;
    }

    public string? Description => description.Value;

    public string? Transaction => transaction.Value;
}
