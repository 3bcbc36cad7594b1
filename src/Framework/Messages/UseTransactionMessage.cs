using Emberhold.Framework.Properties;

namespace Emberhold.Framework.Messages;

/// <summary>Tells that a purchase has been handed to the player.</summary>
public sealed class UseTransactionMessage : Message
{
    readonly StringProperty description = new("description");
    readonly StringProperty transaction = new("transaction");

    /// <param name="description">What was bought.</param>
    /// <param name="transaction">The order id of this one purchase.</param>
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
