using System.Diagnostics.CodeAnalysis;

namespace Emberhold.Platform.Scenes;

/// <summary>Base class of scene objects and components.</summary>
public abstract class Destroyable
{
    /// <summary>True once destroyed. Prefer <see cref="Existence.Exists"/>, which also handles null.</summary>
    public bool IsDestroyed { get; internal set; }
}

public static class Existence
{
    /// <summary>
    /// True if the reference is neither null nor destroyed; <c>?.</c> and <c>== null</c> do not detect destruction.
    /// Accepts any object because components are often held by interface.
    /// </summary>
    public static bool Exists([NotNullWhen(true)] this object? instance) =>
        instance is Destroyable destroyable ? !destroyable.IsDestroyed : instance is not null;
}
