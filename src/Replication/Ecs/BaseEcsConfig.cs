using Emberhold.Framework.Codecs;
using Emberhold.Replication.Registry;
using Emberhold.Replication.StaticData;

namespace Emberhold.Replication.Ecs;

/// <summary>The built-in vocabulary of the static data.</summary>
/// <param name="contentFolder">The only folder that "file" loaders may read from.</param>
public sealed class BaseEcsConfig(string contentFolder = ".") : SubConfig
{
    readonly Activator activator = new();

    public override void Factory(IRegisterFactories factories)
    {
        factories.Register(
            new DescriptionFactory<Format>(node =>
                new(node.Id, node.GetNode("decoder").Build<IDecoder>(), node.GetNode("encoder").Build<IEncoder>())
            )
        );
        factories.Register(
            new DescriptionFactory<IEntityDescription>(node => new EntityDescription(
                node.Id,
                Replication(node),
                node.GetNode("fields").BuildDictionary<IField>()
            ))
        );
        factories.Register(
            new DescriptionFactory<IStringDescription>(node => new StringDescription(
                node.Id,
                node.GetNode("max_len").AsInt()
            ))
        );
        factories.Register(new InjectDescribedModelFactory<IRandom, Random>());
        factories.Register(new InjectDescribedModelFactory<IString, String>());
    }

    public override void Type(IRegisterTypes types)
    {
        types.Register<Format>("format");
        types.Register<ISystemDescription>("system_description");
        types.Register<IEntityDescription>("entity_description");
        types.Register<IResourceDescription>("resource_description");
        types.Register<ISeed>("seed");
        types.Register<IRandomDescription>("random_description");
        types.Register<IStringDescription>("string_description");
        types.Register<IRandom>("random");
        types.Register<IString>("string");
        types.Register<IResource>("resource");
    }

    public override void RawReference(TypedDescriptionFactory<IRawReference> factory)
    {
        factory.Register(
            "load",
            node => new LoadRawReference(
                node.Id,
                Class(node),
                activator,
                node.GetNode("loader").Build<ILoader>(),
                node.GetNode("decoder").Build<IDecoder>()
            )
        );
        factory.Register("data", node => new DataRawReference(node.Id, Class(node), activator, node.GetNode("data")));
    }

    public override void Loader(TypedDescriptionFactory<ILoader> factory) =>
        factory.Register("file", node => new FileLoader(contentFolder, node.GetNode("path").AsString()));

    public override void Field(TypedDescriptionFactory<IField> factory)
    {
        factory.Register("model", node => new ModelField(node.Id, Class(node)));
        factory.Register(
            "described_model",
            node => new DescribedModelField(
                node.Id,
                Reference(node),
                node.GetNode("description").AsString(),
                Class(node)
            )
        );
        factory.Register(
            "models",
            node => new ModelsField(node.Id, Reference(node), Class(node), activator, Replication(node))
        );
        factory.Register(
            "proxy_models",
            node => new ProxyModelsField(
                node.Id,
                Reference(node),
                Class(node),
                node.GetNode("description").AsType(),
                activator,
                node.GetNode("keys").AsStringList(),
                Replication(node)
            )
        );
        factory.Register(
            "indexed",
            node => new IndexedModelsField(
                node.Id,
                Reference(node),
                Class(node),
                node.GetNode("description").AsType(),
                activator
            )
        );
    }

    public override void Strategy(TypedDescriptionFactory<IStrategy> factory)
    {
        factory.Register("", _ => new EmptyStrategy());
        factory.Register("empty", _ => new EmptyStrategy());
        factory.Register("all", _ => new AllKeysStrategy());
        factory.Register("keys", node => new KeysStrategy(node.GetNode("keys").AsStringList()));
        factory.Register(
            "definition",
            node => new DefinitionStrategy(node.TryGetNode("definitions").BuildDictionary<IStrategy>())
        );
    }

    public override void SystemDescription(TypedDescriptionFactory<ISystemDescription> factory) =>
        factory.Register("empty", node => new EmptySystemDescription(node.Id, "empty"));

    public override void System(DescribedFactory<ISystem, EntityContext> factory) =>
        factory.Register<EmptySystem>("empty");

    public override void Seed(TypedDescriptionFactory<ISeed> factory) =>
        factory.Register("random", node => new RandomSeed(node.GetNode("min").AsInt(), node.GetNode("max").AsInt()));

    public override void RandomDescription(TypedDescriptionFactory<IRandomDescription> factory) =>
        factory.Register(
            "sin",
            node => new SinRandomDescription(node.Id, "sin", node.GetNode("seed").AsItem<ISeed>("seeds"))
        );

    static Type Class(DescriptionReader node) => node.GetNode("class").AsType();

    static string Reference(DescriptionReader node) => node.GetNode("reference").AsString();

    static IStrategy Replication(DescriptionReader node) => node.TryGetNode("replication").Build<IStrategy>();
}
