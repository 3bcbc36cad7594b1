/*
 * Builds the factories that the entity model shares and collects the modules' registrations in
 * them. EcsConfig.Factory creates one factory per kind, registers it and passes it to the matching
 * hook of each module, so modules are visited once per kind rather than once overall. The modules'
 * own Factory hooks run last, when the shared factories are registered and filled. Type
 * registrations take a separate path through EcsConfig.Type.
 */
using Emberhold.Framework.Codecs;
using Emberhold.Replication.Registry;
using Emberhold.Replication.StaticData;

namespace Emberhold.Replication.Ecs;

/// <summary>A module's registrations. In every registry the last registration of a name wins.</summary>
public abstract class SubConfig
{
    /// <summary>
    /// Runs after the typed hooks of every module, not just those of this one.
    /// </summary>
    public virtual void Factory(IRegisterFactories factories) { }

    public virtual void Type(IRegisterTypes types) { }

    /// <summary>
    /// This hook and those below have empty bodies, so a module overrides only the kinds it
    /// contributes to. A new hook also needs its own Fill line in EcsConfig.Factory, or it is not
    /// called.
    /// </summary>
    public virtual void RawReference(TypedDescriptionFactory<IRawReference> factory) { }

    public virtual void Loader(TypedDescriptionFactory<ILoader> factory) { }

    public virtual void Decoder(TypedDescriptionFactory<IDecoder> factory) { }

    public virtual void Encoder(TypedDescriptionFactory<IEncoder> factory) { }

    public virtual void Field(TypedDescriptionFactory<IField> factory) { }

    public virtual void Strategy(TypedDescriptionFactory<IStrategy> factory) { }

    public virtual void SystemDescription(TypedDescriptionFactory<ISystemDescription> factory) { }

    public virtual void System(DescribedFactory<ISystem, EntityContext> factory) { }

    public virtual void UpdateSystem(DescribedFactory<IUpdateSystem, EntityContext> factory) { }

    public virtual void Seed(TypedDescriptionFactory<ISeed> factory) { }

    public virtual void RandomDescription(TypedDescriptionFactory<IRandomDescription> factory) { }

    public virtual void ResourceDescription(TypedDescriptionFactory<IResourceDescription> factory) { }

    public virtual void Resource(TypedModelFactory<IResource> factory) { }
}

/// <summary>Creates the shared factories of the entity model and lets every module fill them.</summary>
public sealed class EcsConfig(params IEnumerable<SubConfig> configs) : CompositeConfig<SubConfig>(configs)
{
    public override void Factory(IRegisterFactories factories)
    {
        // With modules A and B the calls run A.RawReference, B.RawReference, A.Loader, B.Loader
        // and so on, so a hook can't count on a later kind being filled.
        Fill<TypedDescriptionFactory<IRawReference>>(factories.Register, config => config.RawReference);
        Fill<TypedDescriptionFactory<ILoader>>(factories.Register, config => config.Loader);
        Fill<TypedDescriptionFactory<IDecoder>>(factories.Register, config => config.Decoder);
        Fill<TypedDescriptionFactory<IEncoder>>(factories.Register, config => config.Encoder);
        Fill<TypedDescriptionFactory<IField>>(factories.Register, config => config.Field);
        Fill<TypedDescriptionFactory<IStrategy>>(factories.Register, config => config.Strategy);
        Fill<TypedDescriptionFactory<ISystemDescription>>(factories.Register, config => config.SystemDescription);
        Fill<DescribedFactory<ISystem, EntityContext>>(factories.Register, config => config.System);
        Fill<DescribedFactory<IUpdateSystem, EntityContext>>(factories.Register, config => config.UpdateSystem);
        Fill<TypedDescriptionFactory<ISeed>>(factories.Register, config => config.Seed);
        Fill<TypedDescriptionFactory<IRandomDescription>>(factories.Register, config => config.RandomDescription);
        Fill<TypedDescriptionFactory<IResourceDescription>>(factories.Register, config => config.ResourceDescription);
        Fill<TypedModelFactory<IResource>>(factories.Register, config => config.Resource);
        foreach (var config in Configs)
            config.Factory(factories);
    }

    public override void Type(IRegisterTypes types)
    {
        foreach (var config in Configs)
            config.Type(types);
    }

    /// <summary>
    /// The instance is registered first and filled afterwards, so code that resolves it during the
    /// filling may see it incomplete. The hook selector binds the method to each config in turn,
    /// which makes that module's override run.
    /// </summary>
    void Fill<TFactory>(Action<TFactory> register, Func<SubConfig, Action<TFactory>> hook)
        where TFactory : new()
    {
        var factory = new TFactory();
        register(factory);
        foreach (var config in Configs)
            hook(config)(factory);
    }
}
