using Emberhold.Game.Net;
using Emberhold.Game.Net.Session;

namespace Emberhold.Game.Tests.Net;

/// <summary>Records the dialogs that would be shown.</summary>
public sealed class TestDialogs : IConnectionDialogs
{
    public List<string> Shown { get; } = [];

    public void Follow(IBtlConnectManager btlConnectManager) => Shown.Add("follows");

    public void ShowConnectionNotFound(string failCode) => Shown.Add($"no connection {failCode}");

    public void ShowUpdateGame() => Shown.Add("update");

    public void ShowMessage(string caption, string text) => Shown.Add(text);
}
