namespace Emberhold.Game.Persistence;

/// <summary>Knows whether anything changed since the last save.</summary>
public static class CryptoManager
{
    static long lastChange;

    /// <summary>There is something to save.</summary>
    public static bool Dirty { get; set; }

    /// <summary>Counts the changes, so that a save can tell whether one came while it was written.</summary>
    public static long LastChangeTs => Interlocked.Read(ref lastChange);

    /// <summary>Every model calls this after every change of what it saves.</summary>
    public static void MarkDirtyAndBumpVersion()
    {
        Dirty = true;
        BumpVersion();
    }

    /// <summary>For changes that go into the next save, and are not worth one of their own.</summary>
    public static void BumpVersion() => Interlocked.Increment(ref lastChange);
}
