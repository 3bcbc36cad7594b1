/*
 * Delivers log messages to one or more destinations. The composite hands each message and the
 * service locator to its sinks in order, so an exception from one keeps the message from those
 * after it. The console and file sinks ignore the locator.
 */
namespace Emberhold.Replication.Logging;

public interface ISink
{
    void Write(ServiceLocator services, string message);
}

public sealed class CompositeSink(params IEnumerable<ISink> sinks) : ISink
{
    public void Write(ServiceLocator services, string message)
    {
        foreach (var sink in sinks)
            sink.Write(services, message);
    }
}

public sealed class ConsoleSink : ISink
{
    public void Write(ServiceLocator services, string message) => Console.WriteLine(message + '\r');
}

/// <summary>Appends to a file and flushes every line. Thread-safe.</summary>
public sealed class FileSink(string path) : ISink, IDisposable
{
    readonly TextWriter writer = TextWriter.Synchronized(new StreamWriter(path, append: true) { AutoFlush = true });

    public void Write(ServiceLocator services, string message) => writer.WriteLine(message);

    public void Dispose() => writer.Dispose();
}
