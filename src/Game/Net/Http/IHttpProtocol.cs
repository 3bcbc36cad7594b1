namespace Emberhold.Game.Net.Http;

/// <summary>What the gateway can be asked. Answers come out of <see cref="Update"/>.</summary>
public interface IHttpProtocol : IDisposable
{
    /// <summary>A new account.</summary>
    void Generate(IHttpCallbacks callbacks);

    /// <summary>An account for an old credential.</summary>
    void Migrate(string uid, string authorizationInfo, IHttpCallbacks callbacks);

    /// <summary>Where to connect, and with which key.</summary>
    void Channel(string uid, string authorizationInfo, IHttpCallbacks callbacks);

    void Update();
}
