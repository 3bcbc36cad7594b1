using System.Numerics;
using Emberhold.Framework.Data;

namespace Emberhold.Game.Model.Entities.Properties;

public sealed class BoolProperty(bool value) : PrimitiveProperty<bool>(value)
{
    public override void Serialize(ISerializeWriter writer) => writer.WriteValue(Value);
}

public sealed class IntProperty(int value) : PrimitiveProperty<int>(value)
{
    public override void Serialize(ISerializeWriter writer) => writer.WriteValue(Value);
}

public sealed class StringProperty(string value) : PrimitiveProperty<string>(value)
{
    public override void Serialize(ISerializeWriter writer) => writer.WriteValue(Value);
}

public sealed class Vector2Property(Vector2 value) : PrimitiveProperty<Vector2>(value)
{
    public override void Serialize(ISerializeWriter writer) => writer.WriteValue([Value.X, Value.Y]);
}

public sealed class Vector3Property(Vector3 value) : PrimitiveProperty<Vector3>(value)
{
    public override void Serialize(ISerializeWriter writer) => writer.WriteValue(Value);
}
