namespace Emberhold.Framework.Core;

public interface IIdentified
{
    string Id { get; }
}

/// <summary>Has a type key that selects its class. The empty key selects the family's default class.</summary>
public interface ITyped
{
    string Type { get; }
}

public abstract class Identified(string id) : IIdentified
{
    public string Id => id;
}
