namespace Emberhold.Game.Net.Requests;

/// <summary>Outcome of a request: the response or the error. The unused string is empty.</summary>
public readonly record struct SocketRequestResult(bool Success, string Result, string Error);
