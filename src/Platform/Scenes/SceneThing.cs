using System.Diagnostics.CodeAnalysis;

namespace Emberhold.Platform.Scenes;

/// <summary>What lives in a world and can be destroyed: objects and their components.</summary>
public abstract class SceneThing
{
    /// <summary>True once it is gone for good. Ask <see cref="Existence.Exists"/> instead, which also covers null.</summary>
    public bool IsDestroyed { get; internal set; }
}

public static class Existence
{
    /// <summary>
    /// The one test for "is it there": not null and not destroyed. C#'s <c>?.</c> and <c>== null</c> do not see that a
    /// thing was destroyed. Takes any reference, since callers often hold a component by its interface.
    /// </summary>
    public static bool Exists([NotNullWhen(true)] this object? thing) =>
        thing is SceneThing scenic ? !scenic.IsDestroyed : thing is not null;
}
