/*
 * Declares the tables of amounts, prices, rewards, requirements, actions, gifts and deep links,
 * which Build fills by key and whose records other data can name by id.
 */
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Rules;
using Emberhold.Game.Model.Rules.Amounts;
using Emberhold.Game.Model.WorldMap;

namespace Emberhold.Game.Model;

public sealed partial class References
{
    public Descriptions<IAmount> Amounts { get; } = Family.Rules<IAmount>("amounts");

    public Descriptions<IPrice> Prices { get; } = Family.Rules<IPrice>("prices");

    /// <summary>
    /// The steps of a reward track are ids of this table. RewardTrackResolver hands such an id on
    /// without checking that it exists here.
    /// </summary>
    public Descriptions<IReward> Rewards { get; } = Family.Rules<IReward>("rewards");

    public Descriptions<IRequirement> Requirements { get; } = Family.Rules<IRequirement>("requirements");

    /// <summary>
    /// Gifts has the same record type but its own table, so a lookup here does not search the
    /// gifts.
    /// </summary>
    public Descriptions<ActionDescription> Actions { get; } = Family.Records<ActionDescription>("actions");

    /// <summary>Actions run at login for every player who meets their requirement.</summary>
    public Descriptions<ActionDescription> Gifts { get; } = Family.Records<ActionDescription>("gifts");

    /// <summary>Handlers of external links.</summary>
    public Descriptions<DeepLink> DeepLinks { get; } = Family.TypedRecords<DeepLink>("deep_links");
}
