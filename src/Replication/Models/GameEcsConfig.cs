/*
 * Tells the framework how to build the game's models and descriptions and which names stand for
 * them. Factory registers the builders, and Type binds string names to types. Decoder, Encoder and
 * Field fill the typed factories passed to them. A new model normally needs an entry in both
 * Factory and Type, under the same type argument.
 */
using Emberhold.Framework.Codecs;
using Emberhold.Framework.Core;
using Emberhold.Replication.Ecs;
using Emberhold.Replication.Registry;
using Emberhold.Replication.StaticData;

namespace Emberhold.Replication.Models;

/// <summary>Registers the game's models, entity filters, writers, readers and codecs.</summary>
public sealed class GameEcsConfig : SubConfig
{
    public override void Factory(IRegisterFactories factories)
    {
        RegisterDescriptions(factories);
        // These factories pair an interface with its class, so the model is requested by
        // interface: asking for ILong builds a Long. Type has to name the interface too, or the
        // name would lead to a type without a factory.
        factories.Register(new InjectModelFactory<IBoolModel, BoolModel>());
        factories.Register(new InjectModelFactory<IByte, Byte>());
        factories.Register(new InjectModelFactory<IShort, Short>());
        factories.Register(new InjectModelFactory<ILong, Long>());
        factories.Register(new InjectModelFactory<IData, Data>());
        // These models are registered under their concrete class. Their constructors take just an
        // id and the owning entity.
        factories.Register(new ModelFactory<ValueModel>());
        factories.Register(new ModelFactory<Vector2Model>());
        factories.Register(new ModelFactory<TransformModel>());
        factories.Register(new ModelFactory<StringSetModel>());
        factories.Register(new ModelFactory<StringDualDictionary>());
        factories.Register(new ModelFactory<History>());
        factories.Register(new ModelFactory<Stats>());
        factories.Register(new ModelFactory<SelectedEntity>());
        // Described models take a description as a third constructor argument, so the description
        // types need factories too; RegisterDescriptions supplies them.
        factories.Register(new InjectDescribedModelFactory<IState, State>());
        factories.Register(new DescribedModelFactory<Transactions>());
        factories.Register(new DescribedModelFactory<SimpleExpiringResource>());

        // In a typed factory, the registered name chooses the builder, and the builder receives
        // the description node.
        var vectors = AddTyped<IVector2Description>(factories);
        // The node must hold at least two numbers: [3, 4] gives the point (3, 4), and a shorter
        // list throws when the description is built.
        vectors.Register("", node => new SimpleVector2Description(node.AsFloatList()));
        vectors.Register("position", _ => new PositionVector2Description());

        var filters = AddTyped<IEntityFilterDescription>(factories);
        filters.Register("", _ => new SimpleEntityFilterDescription());
        filters.Register("alive", _ => new AliveEntityFilterDescription());
        filters.Register("or", node => new OrEntityFilterDescription(node));
        filters.Register("and", node => new AndEntityFilterDescription(node));
        filters.Register("entity", node => new EntityEntityFilterDescription(node));

        // Writer names mirror the reader names below. Adding a kind of writer without a reader of
        // the same kind leaves its output with nothing to apply it.
        var writers = AddTyped<IEntityWriter>(factories);
        writers.Register("composite", node => new CompositeEntityWriter(node));
        // The field name is read once, when the writer is built, and is then used for each entity
        // written.
        writers.Register("health", node => new HealthEntityWriter(node.GetNode("field").AsString()));
        writers.Register("long", node => new LongEntityWriter(node.GetNode("field").AsString()));

        var readers = AddTyped<IEntityReader>(factories);
        readers.Register("composite", node => new CompositeEntityReader(node));
        readers.Register("health", node => new HealthEntityReader(node.GetNode("field").AsString()));
        readers.Register("long", node => new LongEntityReader(node.GetNode("field").AsString()));
    }

    /// <summary>
    /// Binds names to types. A name need not resemble its class: Long is reached through ILong as
    /// "long_model", while IState is plain "state". Data that refers to a type by name depends on
    /// these strings, so renaming a class is harmless here but changing a string is not.
    /// </summary>
    public override void Type(IRegisterTypes types)
    {
        types.Register<TransactionDescription>("transaction_description");
        types.Register<StateDescription>("state_description");
        types.Register<IEntityFilterDescription>("entity_filter_description");
        types.Register<SimpleExpiringResourceDescription>("simple_expiring_resource_description");
        types.Register<Transactions>("transactions_model");
        types.Register<ILong>("long_model");
        types.Register<IData>("data_model");
        types.Register<StringSetModel>("string_set");
        types.Register<IByte>("byte_model");
        types.Register<TransformModel>("transform");
        types.Register<Vector2Model>("vector2");
        types.Register<IBoolModel>("bool");
        types.Register<IState>("state");
        types.Register<History>("history");
        types.Register<StringDualDictionary>("string_dual_dictionary");
        types.Register<SimpleExpiringResource>("simple_expiring_resource");
        types.Register<ValueModel>("value_model");
        types.Register<IShort>("short_model");
        types.Register<Stats>("stats");
        types.Register<SelectedEntity>("selected_entity");
    }

    /// <summary>
    /// Uses the same format names as Encoder, so one name selects a matching pair of codecs.
    /// </summary>
    public override void Decoder(TypedDescriptionFactory<IDecoder> factory) =>
        ShareCodecs(factory, new JsonDecoder(), new EtfDecoder(), new MessagePackDecoder(), new BinaryDecoder());

    public override void Encoder(TypedDescriptionFactory<IEncoder> factory) =>
        ShareCodecs(factory, new JsonEncoder(), new EtfEncoder(), new MessagePackEncoder(), new BinaryEncoder());

    /// <summary>
    /// Lets a field of kind "selected_model" supply its own model-building code through
    /// SelectedModelFieldDescription.
    /// </summary>
    public override void Field(TypedDescriptionFactory<IField> factory) =>
        factory.Register("selected_model", node => new SelectedModelFieldDescription(node));

    static void RegisterDescriptions(IRegisterFactories factories)
    {
        // A missing "exp_bonus" node becomes 0.
        factories.Register(
            new DescriptionFactory<TransactionDescription>(node => new(node.Id, node.TryGetNode("exp_bonus").AsLong(0)))
        );
        // The position is built through the typed IVector2Description factory, so it may be a
        // fixed point or the entity's current position. A missing rotation becomes 0.
        factories.Register(
            new DescriptionFactory<TransformDescription>(node =>
                new(node.GetNode("position").Build<IVector2Description>(), node.TryGetNode("rotation").AsFloat(0))
            )
        );
        factories.Register(
            new DescriptionFactory<StateDescription>(node => new(node.Id, node.GetNode("default_value").AsBool()))
        );
        // The three numbers are read without defaults. They follow the record's parameter order,
        // and since all are longs, the compiler would not notice a swap.
        factories.Register(
            new DescriptionFactory<SimpleExpiringResourceDescription>(node =>
                new(
                    node.Id,
                    node.GetNode("maximum").AsLong(),
                    node.GetNode("start").AsLong(),
                    node.GetNode("period").AsLong()
                )
            )
        );
    }

    /// <summary>
    /// Registers the factory while it is still empty and returns the same instance, which the
    /// caller then fills.
    /// </summary>
    static TypedDescriptionFactory<T> AddTyped<T>(IRegisterFactories factories)
    {
        var factory = new TypedDescriptionFactory<T>();
        factories.Register(factory);
        return factory;
    }

    /// <summary>
    /// Each lambda returns the instance it captured and ignores the node. All users of a format
    /// share one codec, so a codec must not carry state from one message to the next.
    /// </summary>
    static void ShareCodecs<T>(TypedDescriptionFactory<T> factory, T json, T etf, T messagePack, T binary)
    {
        factory.Register("json", _ => json);
        factory.Register("etf", _ => etf);
        factory.Register("message_pack", _ => messagePack);
        factory.Register("binary", _ => binary);
    }
}

/// <summary>A field whose model selects one record of a family.</summary>
public sealed class SelectedModelFieldDescription(DescriptionReader node) : Identified(node.Id), IField
{
    readonly string reference = node.GetNode("reference").AsString();
    /// <summary>
    /// The record class is known only from the description, so the generic type is closed at run
    /// time.
    /// </summary>
    readonly Type type = typeof(SelectedModel<>).MakeGenericType(node.GetNode("class").AsType());

    /// <summary>
    /// The reference is looked up per entity, in that entity's context, so one field description
    /// can serve many entities. The constructor arguments are passed by position at run time;
    /// changing the SelectedModel constructor will not cause a compile error here.
    /// </summary>
    public IModel Build(IEntity entity) =>
        (IModel)new Activator().CreateInstance(type, Id, entity, entity.Context.References.Get(reference));
}
