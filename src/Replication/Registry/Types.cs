namespace Emberhold.Replication.Registry;

public interface ITypes
{
    Type Get(string key);
}

public interface IRegisterTypes : ITypes
{
    void Register<T>(string key);
}

/// <summary>Maps the type names used in static data to classes. The last registration of a name wins.</summary>
public sealed class Types : IRegisterTypes
{
    readonly Dictionary<string, Type> types = [];

    public void Register<T>(string key) => types[key] = typeof(T);

    public Type Get(string key) => types[key];
}
