namespace Emberhold.Game.Net.Http;

/// <summary>The gateway API. Callbacks run inside <see cref="Update"/>.</summary>
public interface IHttpProtocol : IDisposable
{
    /// <summary>Creates an account.</summary>
    void Generate(IHttpCallbacks callbacks);

    /// <summary>Exchanges a legacy credential for an account.</summary>
    void Migrate(string uid, string authorizationInfo, IHttpCallbacks callbacks);

    /// <summary>Requests the game server's address and a connection token.</summary>
    void Channel(string uid, string authorizationInfo, IHttpCallbacks callbacks);

    void Update();
}
