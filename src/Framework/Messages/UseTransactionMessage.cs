using Emberhold.Framework.Properties;

namespace Emberhold.Framework.Messages;

/// <summary>Tells that a purchase has been handed to the player.</summary>
public sealed class UseTransactionMessage : Message
{
    private readonly StringProperty _description = new("description");
    private readonly StringProperty _transaction = new("transaction");

    /// <param name="description">What was bought.</param>
    /// <param name="transaction">The order id of this one purchase.</param>
    public UseTransactionMessage(string? description = null, string? transaction = null)
        : base("use_transaction")
    {
        Data.AddProperty(_description);
        Data.AddProperty(_transaction);
        _description.Value = description;
        _transaction.Value = transaction;
    }

    public string? Description => _description.Value;

    public string? Transaction => _transaction.Value;
}
