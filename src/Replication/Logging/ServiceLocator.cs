using System.Globalization;

namespace Emberhold.Replication.Logging;

/// <summary>Named services for sinks that need outside objects.</summary>
public sealed class ServiceLocator
{
    readonly Dictionary<string, object> services = [];

    public void Register<T>(string key, T service)
        where T : notnull => services.Add(key, service);

    public T Get<T>(string key) => (T)services[key];
}

public sealed record AppInfo(string Name, int Process, string Version, string Environment);

/// <summary>Converts to the current local time in the given pattern.</summary>
public sealed class TimeFormatter(string pattern)
{
    public override string ToString() => DateTime.Now.ToString(pattern, CultureInfo.InvariantCulture);
}
