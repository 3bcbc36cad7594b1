using Emberhold.Framework.Core;
using Emberhold.Framework.Properties;

namespace Emberhold.Game.Net.Requests;

/// <summary>One request on the user connection, from the queue to its caller.</summary>
public interface ISocketRequest
{
    Message Message { get; }

    ICallbacks Callbacks { get; }

    double MaxTime { get; }

    string Url { get; }

    string RequestId { get; }

    /// <summary>True when it must not be sent for this user.</summary>
    bool CheckFail(string uid);

    /// <summary>Called when it has been sent.</summary>
    void Load();

    bool CheckLoaded();

    void CallFinish();

    /// <summary>What the caller is told when it failed.</summary>
    string GetErrorFail();
}
