namespace Emberhold.Framework.Core;

public interface IIdentified
{
    string Id { get; }
}

/// <summary>The type chooses the kind of thing; the empty one is a family's default kind.</summary>
public interface ITyped
{
    string Type { get; }
}

public abstract class Identified(string id) : IIdentified
{
    public string Id => id;
}
