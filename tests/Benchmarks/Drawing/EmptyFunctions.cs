using System.Runtime.InteropServices;

namespace Emberhold.Benchmarks.Drawing;

/// <summary>No-op OpenGL functions, so that only the game's CPU time is measured.</summary>
static unsafe class EmptyFunctions
{
    public static nint Get(string name) => (nint)(delegate* unmanaged<nint>)&Nothing;

    [UnmanagedCallersOnly]
    static nint Nothing() => 0;
}
