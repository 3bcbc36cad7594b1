using Emberhold.Game.Net;
using Emberhold.Game.Net.Session;

namespace Emberhold.Game.Tests.Net;

/// <summary>Notes what the player would see.</summary>
public sealed class TestDialogs : IConnectionDialogs
{
    public List<string> Shown { get; } = [];

    public void Follow(IBtlConnectManager btlConnectManager) => Shown.Add("follows");

    public void ShowConnectionNotFound(string failCode) => Shown.Add($"no connection {failCode}");

    public void ShowUpdateGame() => Shown.Add("update");

    public void ShowMessage(string caption, string text) => Shown.Add(text);
}
