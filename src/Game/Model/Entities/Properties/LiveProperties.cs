using Emberhold.Framework.Data;
using Emberhold.Platform.Scenes;

namespace Emberhold.Game.Model.Entities.Properties;

// Properties that the view updates through an updater while it is attached. The last value remains after it detaches.

/// <summary>A value that is not saved.</summary>
public class NonSerializableProperty<T>(T value) : PrimitiveProperty<T>(value)
{
    public sealed override bool IsSerializable => false;

    public sealed override void Serialize(ISerializeWriter writer) =>
        throw new NotSupportedException("This property is not saved.");
}

public sealed class BoundsProperty(Bounds value) : NonSerializableProperty<Bounds>(value);

/// <summary>Pulls its value from an updater on every read. With several updaters, the last one wins.</summary>
public sealed class ActualProperty<T>(T value) : NonSerializableProperty<T>(value)
{
    public event Func<T>? UpdateProperty;

    public override T Value
    {
        get => UpdateProperty is null ? Last : Last = UpdateProperty();
    }
}

/// <summary>Pulls its value from one updater on every read; others are ignored until that one is removed.</summary>
public sealed class UpdateProperty<T>(T value) : NonSerializableProperty<T>(value)
{
    Func<T>? updater;

    public override T Value
    {
        get => updater is null ? Last : Last = updater();
    }

    public void AddUpdater(Func<T> added) => updater ??= added;

    public void RemoveUpdater(Func<T> removed) => updater -= removed;
}

/// <summary>
/// A parameterized pull property, such as the position of a body part. Only one updater is active; others are ignored
/// until it is removed.
/// </summary>
public sealed class UpdateParamProperty<T, TParam>(T value)
{
    T last = value;
    Func<TParam, T>? updater;

    public bool HasUpdater => updater is not null;

    public T GetValue(TParam param) => updater is null ? last : last = updater(param);

    public void AddUpdater(Func<TParam, T> added) => updater ??= added;

    public void RemoveUpdater(Func<TParam, T> removed) => updater -= removed;
}
