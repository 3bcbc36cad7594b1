namespace Emberhold.Game.Core;

/// <summary>Identifies this build to servers.</summary>
/// <param name="StartUrls">Mirrors of the start configuration; the first to respond is used.</param>
public sealed record GameBuild(IReadOnlyList<string> StartUrls)
{
    public int Version { get; init; } = 1;

    /// <summary>
    /// True if the server runs in this process. It cannot be unreachable, but a busy machine can delay its answers.
    /// </summary>
    public bool IsServerEmbedded { get; init; }

    /// <summary>The platform section of the start configuration that the desktop build uses.</summary>
    public string Platform { get; init; } = "android";

    /// <summary>
    /// Build signature sent with every load and save, so that a server can reject an outdated client.
    /// </summary>
    public int SpecInfo { get; init; } = 0x0E3B_0001;
}
