using Emberhold.Framework.Data;
using Emberhold.Game.Core;

namespace Emberhold.Game.Model.Properties;

public delegate void PropertyHandler(IProperty property);

/// <summary>A value of an entity that others follow. Its owner saves it under its name, unless it is not serializable.</summary>
public interface IProperty : IModel
{
    event PropertyHandler? Changed;
}

public interface IPrimitiveProperty<T> : IProperty
{
    /// <summary>Every write is told, also that of the value which is already there.</summary>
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
