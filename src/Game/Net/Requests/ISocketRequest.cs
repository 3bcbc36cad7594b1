using Emberhold.Framework.Core;
using Emberhold.Framework.Properties;

namespace Emberhold.Game.Net.Requests;

/// <summary>A request on the user connection.</summary>
public interface ISocketRequest
{
    Message Message { get; }

    ICallbacks Callbacks { get; }

    double MaxTime { get; }

    string Url { get; }

    string RequestId { get; }

    /// <summary>Returns true if the request must not be sent for this user.</summary>
    bool CheckFail(string uid);

    /// <summary>Called after the request has been sent.</summary>
    void Load();

    bool CheckLoaded();

    void CallFinish();

    /// <summary>The error reported to the caller on failure.</summary>
    string GetErrorFail();
}
