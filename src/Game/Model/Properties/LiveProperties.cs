using Emberhold.Framework.Data;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Model.Properties;

// The scene tells many of these: it hangs in an updater while it shows the entity. The last value stays.

/// <summary>A value that is not saved.</summary>
public class NonSerializableProperty<T>(T value) : PrimitiveProperty<T>(value)
{
    public sealed override bool IsSerializable => false;

    public sealed override void Serialize(ISerializeWriter writer) =>
        throw new NotSupportedException("This property is not saved.");
}

public sealed class BoundsProperty(Bounds value) : NonSerializableProperty<Bounds>(value);

/// <summary>Asks for its value whenever it is read; of several updaters the last one counts.</summary>
public sealed class ActualProperty<T>(T value) : NonSerializableProperty<T>(value)
{
    public event Func<T>? UpdateProperty;

    public override T Value
    {
        get => UpdateProperty is null ? Last : Last = UpdateProperty();
    }
}

/// <summary>
/// A value that depends on what is asked for, such as the position of a part of the body. It has one updater at a time: a
/// second one is ignored until the first has left.
/// </summary>
public sealed class UpdateParamProperty<T, TParam>(T value)
{
    T last = value;
    Func<TParam, T>? updater;

    public T GetValue(TParam param) => updater is null ? last : last = updater(param);

    public void AddUpdater(Func<TParam, T> added) => updater ??= added;

    public void RemoveUpdater(Func<TParam, T> removed) => updater -= removed;
}
