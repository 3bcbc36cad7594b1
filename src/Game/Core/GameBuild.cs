namespace Emberhold.Game.Core;

/// <summary>Which build of the game this is, as servers know it, and where it asks for them.</summary>
/// <param name="StartUrls">Addresses of the same start configuration: the first that answers is taken.</param>
public sealed record GameBuild(IReadOnlyList<string> StartUrls)
{
    public int Version { get; init; } = 1;

    /// <summary>The configuration knows two platforms. The desktop goes by the rules of this one.</summary>
    public string Platform { get; init; } = "android";

    /// <summary>The check value that goes with every load and save, so that a server can refuse an old build.</summary>
    public int SpecInfo { get; init; } = 0x0E3B_0001;
}
