using Emberhold.Framework.Data;
using Emberhold.Game.Core;

namespace Emberhold.Game.Model.Entities.Properties;

public delegate void PropertyHandler(IProperty property);

/// <summary>An observable value of an entity, saved under its name if serializable.</summary>
public interface IProperty : IModel
{
    event PropertyHandler? Changed;
}

public interface IPrimitiveProperty<T> : IProperty
{
    /// <summary>Every write raises Changed, even if the value is unchanged.</summary>
    T Value { get; set; }
}

public abstract class PrimitiveProperty<T>(T value) : IPrimitiveProperty<T>
{
    public event PropertyHandler? Changed;

    public virtual bool IsSerializable => true;

    public virtual T Value
    {
        get => Last;
        set
        {
            Last = value;
            Changed?.Invoke(this);
        }
    }

    protected T Last { get; set; } = value;

    public abstract void Serialize(ISerializeWriter writer);
}
