using Emberhold.Framework.Data;
using Emberhold.Game.Core;
using Emberhold.Game.Model.Flags;
using Emberhold.Game.Model.Randoms;
using Emberhold.Game.Model.Resources;

namespace Emberhold.Game.Model;

public sealed partial class References
{
    public Descriptions<BoolFlagsDescription> BoolFlags { get; } = Family.Records<BoolFlagsDescription>("bool_flags");

    public Descriptions<RandomModelsDescription> RandomModelsDescription { get; } =
        Family.Records<RandomModelsDescription>("randoms");

    /// <summary>The numbers of a player: currencies, experience, counters.</summary>
    public Descriptions<IResourceDescription> ResourceDescriptions { get; } =
        Family.TypedRecords<IResourceDescription>("resources");

    public Descriptions<ResourceViewDescription> ResourceViewDescriptions { get; } =
        Family.Records<ResourceViewDescription>("resources_view");

    /// <summary>The numbers of a character: health, needs, skills.</summary>
    public Descriptions<IResourceDescription> Stats { get; } = Family.TypedRecords<IResourceDescription>("stats");

    /// <summary>The save of a player who begins.</summary>
    public DataNode NewPlayerNode => newPlayerNode.Value;

    readonly SingleFamily<DataNode> newPlayerNode = new("player", node => node);

    /// <summary>How saves of older versions become saves of this one.</summary>
    public DataNode Migrations => migrations.Value;

    readonly SingleFamily<DataNode> migrations = new("migrations", node => node);
}
