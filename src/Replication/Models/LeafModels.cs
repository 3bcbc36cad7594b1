/*
 * Defines the small models that hold a single value, plus a few built from them. The interfaces
 * let registrations and callers name a kind of value without its class, while each class supplies
 * the property and its starting value. State adds a description that sets its default, and Stats
 * groups several numbers in one array property. SelectedEntity differs from the rest in keeping
 * its value in plain memory.
 */
using Emberhold.Framework.Core;
using Emberhold.Framework.Properties;
using Emberhold.Framework.Values;
using Emberhold.Replication.Ecs;
using Emberhold.Replication.Properties;

namespace Emberhold.Replication.Models;

public interface IBoolModel : ILeafModel<bool>;

public sealed class BoolModel(string id, IEntity entity)
    : LeafModel<bool>(entity, new BoolProperty(id, false)),
        IBoolModel;

public interface IByte : ILeafModel<byte>;

public sealed class Byte(string id, IEntity entity) : LeafModel<byte>(entity, new ByteProperty(id, 0)), IByte;

public interface IShort : ILeafModel<short>;

public sealed class Short(string id, IEntity entity) : LeafModel<short>(entity, new ShortProperty(id, 0)), IShort;

public interface ILong : ILeafModel<long>;

public sealed class Long(string id, IEntity entity) : LeafModel<long>(entity, new LongProperty(id, 0)), ILong;

public interface IData : ILeafModel<byte[]?>;

public sealed class Data(string id, IEntity entity) : LeafModel<byte[]?>(entity, new ByteArrayProperty(id)), IData;

/// <summary>
/// Holds a value of any kind, or null. Reads and writes go directly to the property, and the model
/// adds no event.
/// </summary>
public sealed class ValueModel(string id, IEntity entity) : Model<ValueProperty>(entity, new(id))
{
    public IValue? Value => Data.Value;

    public void Set(IValue? value) => Data.Value = value;
}

public sealed record StateDescription(string Id, bool DefaultValue) : IIdentified;

public interface IState : ILeafModel<bool>, IDescribedModel<StateDescription>;

/// <summary>
/// The flag is a child named "value" inside a dictionary property that carries the model's id.
/// Dictionary snapshots omit children at their defaults, so both ends need the same DefaultValue: a
/// state that is true by default may be left out of the snapshot, and the receiver relies on its
/// own description.
/// </summary>
public sealed class State(string id, IEntity entity, StateDescription description)
    : LeafModel<bool>(entity, new BoolProperty("value", description.DefaultValue), new DictionaryProperty(id)),
        IState
{
    public StateDescription Description => description;
}

/// <summary>A local selection, which is not replicated.</summary>
public sealed class SelectedEntity(string id, IEntity entity) : Model(id, entity)
{
    /// <summary>Raised with the old and the new entity on every write.</summary>
    public event Action<SelectedEntity, IEntity?, IEntity?>? EntityChanged;

    public IEntity? Entity
    {
        get;
        set
        {
            // Saved before the write because handlers run afterwards, when Entity already returns
            // the new one.
            var old = field;
            field = value;
            CallEntityChanged(old, value);
        }
    }

    public void CallEntityChanged(IEntity? oldEntity, IEntity? newEntity) =>
        EntityChanged?.Invoke(this, oldEntity, newEntity);
}

/// <summary>
/// The properties expose the same instances that were added to Data, so setting CritChance.Value
/// changes the replicated child directly. BlockArmor is a long; the others are shorts and hold at
/// most 32767.
/// </summary>
public sealed class Stats : Model<ArrayProperty>
{
    public Stats(string id, IEntity entity)
        : base(entity, new(id))
    {
        // Children are created directly rather than through the context's factories, so a
        // different IShort or ILong registration has no effect on them. These calls also fix the
        // order in which children join the array.
        AccuracyPenalty = Data.AddProperty(new Short("accuracy_penalty", entity));
        CritChance = Data.AddProperty(new Short("crit_chance", entity));
        CritModifier = Data.AddProperty(new Short("crit_modifier", entity));
        BlockChance = Data.AddProperty(new Short("block_chance", entity));
        BlockArmor = Data.AddProperty(new Long("block_armor", entity));
        DodgeChance = Data.AddProperty(new Short("dodge_chance", entity));
        DamageBoost = Data.AddProperty(new Short("damage_boost", entity));
    }

    public IShort AccuracyPenalty { get; }
    public IShort CritChance { get; }
    public IShort CritModifier { get; }
    public IShort BlockChance { get; }
    public ILong BlockArmor { get; }
    public IShort DodgeChance { get; }
    public IShort DamageBoost { get; }
}
