/*
 * Declares the tables of flags, random models, resources and stats, and keeps two parts of the
 * document as raw nodes: the new player's save and the migrations. Build passes a table one record
 * at a time, so a bad resource is merely missing afterwards. A raw node is loaded in one piece.
 */
using Emberhold.Framework.Data;
using Emberhold.Game.Core.Data;
using Emberhold.Game.Model.Players.Resources;
using Emberhold.Game.Model.Rules.Flags;
using Emberhold.Game.Model.Rules.Randoms;

namespace Emberhold.Game.Model;

public sealed partial class References
{
    public Descriptions<BoolFlagsDescription> BoolFlags { get; } = Family.Records<BoolFlagsDescription>("bool_flags");

    /// <summary>
    /// Build goes by the key "randoms" and not by the property's name.
    /// </summary>
    public Descriptions<RandomModelsDescription> RandomModelsDescription { get; } =
        Family.Records<RandomModelsDescription>("randoms");

    /// <summary>Player resources: currencies, experience and counters.</summary>
    public Descriptions<IResourceDescription> ResourceDescriptions { get; } =
        Family.TypedRecords<IResourceDescription>("resources");

    public Descriptions<ResourceViewDescription> ResourceViewDescriptions { get; } =
        Family.Records<ResourceViewDescription>("resources_view");

    /// <summary>Character stats: health, needs and skills.</summary>
    public Descriptions<IResourceDescription> Stats { get; } = Family.TypedRecords<IResourceDescription>("stats");

    /// <summary>The initial save of a new player.</summary>
    public DataNode NewPlayerNode => newPlayerNode.Value;

    /// <summary>
    /// The conversion returns the node itself. Build then sets the document's "player" entry to
    /// null, which drops the document's reference but not this one.
    /// </summary>
    readonly SingleFamily<DataNode> newPlayerNode = new("player", node => node);

    /// <summary>Migrations that upgrade older saves.</summary>
    public DataNode Migrations => migrations.Value;

    readonly SingleFamily<DataNode> migrations = new("migrations", node => node);
}
