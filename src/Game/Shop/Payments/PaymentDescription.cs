/*
 * Reads the configured payment methods of packs and builds the matching payment objects. Build
 * passes the type name to the factory together with the description itself, so the payment can
 * read its own settings from it. Composite and requirement descriptions contain further
 * descriptions, which their payments build in turn with the same host and arguments.
 */
using Emberhold.Framework.Core;
using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model;
using Emberhold.Game.Model.Rules;

namespace Emberhold.Game.Shop.Payments;

/// <summary>The payment method of a pack.</summary>
public class PaymentDescription(DataNode node) : ITyped
{
    /// <summary>
    /// Must be one of the names registered in PaymentTypes, since Build chooses the payment class
    /// by it.
    /// </summary>
    public string Type { get; } = node.GetString("type");

    [DslField(type: "actions")]
    public string ActionId { get; } = node.GetString("action_id");

    /// <summary>Null for a composite payment.</summary>
    public virtual ActionDescription? ActionDescription(Player player, IArguments arguments) =>
        player.References.Actions[ActionId];

    /// <summary>Creates and initializes the payment. The caller must dispose it.</summary>
    public IPayment Build(IShopHost host, IArguments? arguments = null) =>
        FactoryManager.Factory.Build<IPayment>(Type, host, this, arguments ?? Arguments.None);
}

/// <summary>A store purchase. The action id is also the product and transaction id.</summary>
public sealed class TransactionPaymentDescription(DataNode node) : PaymentDescription(node)
{
    /// <summary>
    /// Decides whether the pack is on sale. An ActionPayment takes this from its action instead.
    /// </summary>
    public IRequirement Requirement { get; } = node.TryGetDescription<IRequirement>("requirement");
}

public sealed class CompositePaymentDescription(DataNode node) : PaymentDescription(node)
{
    public IRequirement Requirement { get; } = node.TryGetDescription<IRequirement>("requirement");

    [DslField("payments")]
    public List<PaymentDescription> PaymentDescriptions { get; } =
        node.GetDescriptionList<PaymentDescription>("payments");

    public override ActionDescription? ActionDescription(Player player, IArguments arguments) => null;
}

public sealed class RequirementPaymentDescription(DataNode node) : PaymentDescription(node)
{
    [DslField("requirement")]
    public IRequirement SelectionRequirement { get; } = node.GetDescription<IRequirement>("requirement");

    [DslField("true_payment")]
    public PaymentDescription TruePaymentDescription { get; } = node.GetDescription<PaymentDescription>("true_payment");

    [DslField("false_payment")]
    public PaymentDescription FalsePaymentDescription { get; } =
        node.GetDescription<PaymentDescription>("false_payment");

    /// <summary>
    /// Tests the same requirement as RequirementPayment, so with equal arguments and player state
    /// the action belongs to the branch that is paid. A nested requirement description is resolved
    /// the same way.
    /// </summary>
    public override ActionDescription? ActionDescription(Player player, IArguments arguments) =>
        (
            SelectionRequirement.Check(player, arguments) ? TruePaymentDescription : FalsePaymentDescription
        ).ActionDescription(player, arguments);
}

/// <summary>
/// Ties each type name to a payment class and the description class its constructor expects. A new
/// payment method needs an entry here.
/// </summary>
sealed class PaymentTypes : TypeTable<IPayment, PaymentDescription>
{
    public PaymentTypes()
    {
        Add<ActionPayment, PaymentDescription>("action");
        Add<TransactionPayment, TransactionPaymentDescription>("transaction");
        Add<CompositePayment, CompositePaymentDescription>("composite");
        Add<RequirementPayment, RequirementPaymentDescription>("requirement");
    }
}
