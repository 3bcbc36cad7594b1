using Emberhold.Framework.Diagnostics;
using Emberhold.Game.Telemetry;

namespace Emberhold.Game.Tests;

/// <summary>Starts the reporting services and records the log, including analytics events, until disposed.</summary>
public sealed class CapturedLog : IDisposable
{
    public CapturedLog()
    {
        CloudServicesAdapter.Instance.Init();
        Log.Written += Record;
    }

    public List<string> Lines { get; } = [];

    public void Dispose()
    {
        Log.Written -= Record;
        CloudServicesAdapter.Instance = new CloudServicesAdapter();
    }

    void Record(LogLevel level, string text) => Lines.Add(text);
}
