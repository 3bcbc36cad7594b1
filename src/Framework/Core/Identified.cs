namespace Emberhold.Framework.Core;

public interface IIdentified
{
    string Id { get; }
}

/// <summary>The type chooses the kind of thing; the empty one is a family's default kind.</summary>
public interface ITyped : IIdentified
{
    string Type { get; }
}

public interface IDescribed<out T> : IIdentified
{
    T Description { get; }
}

public abstract class Identified(string id) : IIdentified
{
    public string Id { get; } = id;
}

public abstract class Typed(string id, string type) : Identified(id), ITyped
{
    public string Type { get; } = type;
}

public abstract class Described<T>(string id, T description) : Identified(id), IDescribed<T>
{
    public T Description { get; } = description;
}
