/*
 * Builds the entity context that the tests run against. The constructor fills the factories and
 * types, lays the JSON document over them as references, and joins both with a settable clock into
 * one context. Tests take entities of the "lite" description from it, build single descriptions
 * from JSON text, and use the static helpers to turn values into JSON or bytes. Entities from one
 * instance share its context and therefore its clock, so setting the clock moves time for both
 * ends of a source and mirror pair.
 */
using System.Text;
using Emberhold.Framework.Codecs;
using Emberhold.Framework.Core;
using Emberhold.Framework.Properties;
using Emberhold.Framework.Values;
using Emberhold.Replication.Ecs;
using Emberhold.Replication.Ecs.Collections;
using Emberhold.Replication.Models;
using Emberhold.Replication.Registry;
using Emberhold.Replication.Resources;
using Emberhold.Replication.StaticData;

namespace Emberhold.Replication.Tests;

/// <summary>An entity context built from a small document that uses every field kind.</summary>
sealed class Fixture
{
    /// <summary>
    /// Names the "owner" definition of "lite", whose type is "all", so data written with it covers
    /// fields such as "level" that the "others" definition leaves out.
    /// </summary>
    public static readonly ReplicationSettings Settings = new("owner");

    /// <summary>
    /// Tests depend on the order and number of entries here, not just on the names. The random
    /// edits in the mirror tests pick "amounts" by position 0 to 3, "states" by 0 to 2 and "sts" by
    /// 0 to 1, so removing an entry puts those picks out of range. Seed "one" has equal bounds,
    /// which makes the "loot" draws repeatable. "stolen" can stand here because it is loaded when a
    /// test asks for it, not when the fixture is built.
    /// </summary>
    const string Document = """
        {"version": "1", "references": {
            "seeds": {"type": "data", "class": "seed", "data": {"one": {"type": "random", "min": 1, "max": 1}}},
            "randoms": {"type": "data", "class": "random_description", "data": {"loot": {"type": "sin", "seed": "one"}}},
            "strings": {"type": "data", "class": "string_description", "data": {"name": {"max_len": 8}}},
            "states": {"type": "data", "class": "state_description", "data": {
                "asleep": {"default_value": false}, "visible": {"default_value": true}, "wet": {"default_value": false}
            }},
            "amounts": {"type": "data", "class": "resource_description", "data": {
                "gold": {"type": "static"},
                "health": {"type": "limited", "maximum": 100},
                "energy": {"type": "renewable", "recovery_time": 60000, "recovery_step": 1, "maximum": 10},
                "daily": {"type": "expiring", "maximum": 5, "begin": 0, "period": 1000}
            }},
            "stolen": {"type": "load", "class": "seed", "loader": {"type": "file", "path": "../secret"}, "decoder": {"type": "json"}},
            "entities": {"type": "data", "class": "entity_description", "data": {
                "lite": {
                    "replication": {"type": "definition", "definitions": {
                        "owner": {"type": "all"}, "others": {"type": "keys", "keys": ["t"]}
                    }},
                    "fields": {
                        "level": {"type": "model", "class": "long_model"},
                        "note": {"type": "model", "class": "value_model"},
                        "online": {"type": "model", "class": "bool"},
                        "rank": {"type": "model", "class": "byte_model"},
                        "t": {"type": "model", "class": "transform"},
                        "tags": {"type": "model", "class": "string_set"},
                        "history": {"type": "model", "class": "history"},
                        "friends": {"type": "model", "class": "string_dual_dictionary"},
                        "stats": {"type": "model", "class": "stats"},
                        "counters": {"type": "model", "class": "counters"},
                        "h": {"type": "described_model", "reference": "amounts", "description": "health", "class": "resource"},
                        "loot": {"type": "described_model", "reference": "randoms", "description": "loot", "class": "random"},
                        "mood": {"type": "selected_model", "reference": "states", "class": "state_description"},
                        "amounts": {"type": "models", "reference": "amounts", "class": "resource", "replication": {"type": "all"}},
                        "str": {"type": "models", "reference": "strings", "class": "string", "replication": {"type": "all"}},
                        "sts": {
                            "type": "proxy_models", "reference": "states", "class": "state", "description": "state_description",
                            "keys": ["visible", "asleep"], "replication": {"type": "all"}
                        },
                        "effects": {"type": "indexed", "reference": "states", "class": "state", "description": "state_description"}
                    }
                },
                "lite_battle": {"fields": {}}, "friends": {"fields": {}}, "lite_temp": {"fields": {}},
                "clan": {"fields": {}}, "party": {"fields": {}}
            }}
        }}
        """;

    /// <summary>
    /// The order matters: the references receive the factories and types, so both are filled first.
    /// Clock is set by its property initializer, which runs before this body, and can therefore be
    /// handed to the timers.
    /// </summary>
    public Fixture()
    {
        var (factories, types) = (new Factories(), new Types());
        new Configs(
            factories,
            types,
            [new EcsConfig(new BaseEcsConfig(), new ResourceConfig(), new GameEcsConfig())]
        ).Init();
        // The "counters" field names a class that is added here by hand: the type under that name,
        // and the factory for the same closed generic type.
        types.Register<AnyKeysModels<ILong>>("counters");
        factories.Register(new ModelFactory<AnyKeysModels<ILong>>());
        var references = new DescribedReferences(factories, types, Json(Document));
        // The two null arguments are services that code reached through this context has to do
        // without.
        Context = new(factories, references, null!, null!, new(), new UpdateTimers(Clock), new Engine());
    }

    public SetNow Clock { get; } = new();

    public EntityContext Context { get; }

    /// <summary>
    /// Looks the family up on each access. Tests index the result by id, as in States["wet"], and
    /// by position, as in States[0].
    /// </summary>
    public IReadOnlyCollection<StateDescription> States => Context.References.Get<StateDescription>("states");

    /// <summary>
    /// Each call makes a separate entity with the same id and description, so two calls give a
    /// matching source and mirror.
    /// </summary>
    public Entity NewEntity() => new("hero", Context.References.Get<IEntityDescription>("entities")["lite"], Context);

    /// <summary>
    /// The reader shares the fixture's factories and references but gets its own Types, not the
    /// instance that the constructor filled.
    /// </summary>
    public T Build<T>(string json) =>
        new DescriptionReader(new(Context.Factories, Context.References, new Types()), Json(json)).Build<T>();

    public static IValue Json(string text) => new JsonDecoder().Decode(Encoding.UTF8.GetBytes(text));

    public static string Json(IValue value) => Encoding.UTF8.GetString(new JsonEncoder().Encode(value));

    /// <summary>
    /// Runs the writer against a new stream with the shared Settings, so the returned array holds
    /// that one message and nothing from earlier calls.
    /// </summary>
    public static byte[] Bytes(Action<ReplicationSettings, BinaryWriteStream> write)
    {
        var stream = new BinaryWriteStream();
        write(Settings, stream);
        return stream.ToArray();
    }
}
