namespace Emberhold.Game.Net.Requests;

/// <summary>How a request ended: with the server's answer, or with what went wrong. The other text is empty.</summary>
public readonly record struct SocketRequestResult(bool Success, string Result, string Error);
