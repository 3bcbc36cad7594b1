/*
 * Registers the four resource kinds twice under the same names: once to build a description from
 * static data, once to choose the model class for it. Each description also carries its name as
 * Type.
 */
using Emberhold.Replication.Ecs;
using Emberhold.Replication.StaticData;

namespace Emberhold.Replication.Resources;

public sealed class ResourceConfig : SubConfig
{
    public override void ResourceDescription(TypedDescriptionFactory<IResourceDescription> factory)
    {
        factory.Register("static", node => new StaticResourceDescription(node.Id, "static"));
        factory.Register("limited", node => new LimitedResourceDescription(node.Id, "limited", Maximum(node)));
        // Missing numbers throw when the description is built, not at registration.
        factory.Register(
            "renewable",
            node => new RenewableResourceDescription(
                node.Id,
                "renewable",
                node.GetNode("recovery_time").AsDouble(),
                node.GetNode("recovery_step").AsDouble(),
                Maximum(node)
            )
        );
        // A period of 0 gives a resource that never expires.
        factory.Register(
            "expiring",
            node => new ExpiringResourceDescription(
                node.Id,
                "expiring",
                Maximum(node),
                node.GetNode("begin").AsLong(),
                node.GetNode("period").AsLong()
            )
        );
    }

    /// <summary>
    /// Each class must accept the description record built under the same name above, since its
    /// constructor takes that exact type.
    /// </summary>
    public override void Resource(TypedModelFactory<IResource> factory)
    {
        factory.Register<StaticResource>("static");
        factory.Register<LimitedResource>("limited");
        factory.Register<RenewableResource>("renewable");
        factory.Register<ExpiringResource>("expiring");
    }

    static double Maximum(DescriptionReader node) => node.GetNode("maximum").AsDouble();
}
